#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// For developers: how many frames and steps of the physics a second has, each over the last 30, and the memory in use.
class FpsCounter : public runtime::Sprite {
public:
    FpsCounter();
    void frame() { frames_.count(); }
    void step();

private:
    class Rate {
    public:
        bool count();  // true: here is a new average
        double average() const { return average_; }

    private:
        int count_ = 0;
        double since_ = 0, average_ = 0;
    };

    Rate frames_, steps_;
    Ref<LocaleTextField> text_;
};

}  // namespace zantalia

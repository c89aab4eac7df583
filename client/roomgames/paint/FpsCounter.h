#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// For developers: how many frames and steps of the physics a second has, each over the last 30, and the memory in use.
class FpsCounter : public runtime::Sprite {
public:
    FpsCounter();
    void frame() { m_frames.count(); }
    void step();

private:
    class Rate {
    public:
        bool count();  // true: here is a new average
        double average() const { return m_average; }

    private:
        int m_count = 0;
        double m_since = 0, m_average = 0;
    };

    Rate m_frames, m_steps;
    Ref<LocaleTextField> m_text;
};

}  // namespace zantalia

#pragma once
#include <functional>
#include <string>

#include "client/core/helpers/Delayer.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// Makes a click of a tap during which the finger slipped off the object: only of the one that took the press, while it
// is on the stage, and never after a scroll.
class TouchClickHacker : public runtime::Shared {
public:
    using DebugClickTouch = std::function<void(const std::string&)>;
    explicit TouchClickHacker(DebugClickTouch debugClickTouch = nullptr) : debug_(std::move(debugClickTouch)) {}
    void enable();

private:
    void onPress(runtime::Event& event);
    void onRelease(runtime::Event& event);
    void onClick();
    void note(const std::string& text) const;

    DebugClickTouch debug_;
    runtime::Weak<runtime::DisplayObject> pressed_;
    double pressedAt_ = 0;
    bool fEnabled_ = false;
};

}  // namespace zantalia

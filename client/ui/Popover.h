#pragma once
#include "runtime/Callback.h"
#include "runtime/Event.h"

namespace runtime {
class DisplayObject;
}

namespace zantalia {

// Watches what has opened over the screen for one choice: a list, a menu, a picker, a help text. Escape closes it, and
// so do a press beside it, the wheel there, and the end of its owner, whose own presses don't count: he decides
// himself. It watches for as long as it is held.
class Popover : public runtime::Shared {
public:
    using Function = runtime::Callback<void()>;
    Popover(runtime::DisplayObject& open, runtime::DisplayObject& owner, Function close);
    // Something larger opens, without a press: a menu below the resting pointer.
    static void closeAll();

private:
    static constexpr char kCloseAll[] = "closePopovers";
    void onPress(runtime::Event& event);

    const runtime::Weak<runtime::DisplayObject> open_, owner_;
    const Function close_;
};

}  // namespace zantalia

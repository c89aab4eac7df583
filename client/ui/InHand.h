#pragma once
#include "runtime/Stage.h"

namespace zantalia {

using runtime::Ref;

// A thing that the player holds at the pointer until he taps a place that is for it; whatever else he presses meanwhile
// does what it always does. Points are in the space of stage2d. Whoever starts one holds it.
class InHand : public runtime::Shared {
public:
    using Function = runtime::Callback<void(runtime::Point at)>;
    using Takes = runtime::Callback<bool(const runtime::DisplayObject& pressed)>;

    InHand(Function onMove, Function onTap, Takes takes);
    ~InHand() override;
    void takePress();  // the one that is under way
    void stop();       // calls nothing

private:
    void onPress(runtime::MouseEvent& event);
    void onMove(runtime::MouseEvent& event);
    void onRelease(runtime::MouseEvent& event);
    void setListening(bool fOn);

    Function move_, tap_;
    Takes takes_;
    runtime::Weak<runtime::Stage> stage_;
    bool fPressed_ = false;
};

}  // namespace zantalia

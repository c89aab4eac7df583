#pragma once
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/SpriteTextBubble.h"

namespace zantalia {

// A hint beside what it is about. It goes after a tap or a few seconds, and raises "close".
class DialogSmall : public SpriteTextBubble {
public:
    DialogSmall(const std::string& text, double width);

    void animateIn(double yTail);
    void animateOut();  // and is gone

private:
    Ref<TweenHelper> motion_;
    Ref<Cancellable> patience_;
};

}  // namespace zantalia

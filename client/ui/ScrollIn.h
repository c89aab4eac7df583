#pragma once
#include "client/core/tweening/ValueTween.h"

namespace zantalia {

using runtime::Ref;

class ScrollerDob;

// Slides the content into place from beyond its end, in milliseconds. It goes on by itself: stop it before the next.
Ref<ValueTween> scrollIn(ScrollerDob& scroller, int duration, int delay = 0, bool fToBottom = false);

}  // namespace zantalia

#pragma once
#include "client/core/tweening/ValueTween.h"

namespace zantalia {

class ScrollerDob;

// Slides the content into place from beyond its end, in milliseconds. It goes on for as long as it is kept.
Ref<ValueTween> scrollIn(ScrollerDob& scroller, int duration, int delay = 0, bool fToBottom = false);

}  // namespace zantalia

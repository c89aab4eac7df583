#include "client/ui/ScrollIn.h"

#include "client/ui/Scroller.h"

namespace zantalia {

// The delay is measured on the eased value.
Ref<ValueTween> scrollIn(ScrollerDob& scroller, int duration, int delay, bool fToBottom) {
    const int total = scroller.duContent(), visible = scroller.duVisible();
    const auto move = [=, &scroller](double progress) {
        const double place = fToBottom ? total - visible + (1 - progress) * visible : (1 - progress) * total;
        scroller.setDuScrollFree(int(place));
    };
    move(0);
    return runtime::make<ValueTween>(
        ValueTween::Function(&scroller, [=](double value) { move(value < delay ? 0 : (value - delay) / duration); }),
        ValueTween::Function(&scroller, [=](double) { move(1); }), 0, duration + delay, duration + delay);
}

}  // namespace zantalia

#include "client/videopoker/DialogSmall.h"

#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"

namespace zantalia {

DialogSmall::DialogSmall(const std::string& text, double width)
    : SpriteTextBubble(width, 0, FS(text), {.font = Klocalefont::BOLD, .size = 15, .color = Colors::Ink}) {
    setButtonMode(true);
    listen("click", this, &DialogSmall::animateOut);
}

void DialogSmall::animateIn(double yTail) {
    constexpr double kBelow = 30, kRise = 300, kPatience = 5000;
    const double y = yTail - height();
    motion_ =
        runtime::make<TweenHelper>(Ref<DisplayObject>(this), "y", y + kBelow, y, kRise, Easing::out(&Easing::backIn));
    motion_->start();
    patience_ = Delayer::call(kPatience, {this, &DialogSmall::animateOut});
}

void DialogSmall::animateOut() {
    constexpr double kFade = 200;
    if (!patience_) return;
    std::exchange(patience_, nullptr)->cancel();
    setTouchable(false);
    motion_ = runtime::make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, kFade);
    motion_->start(0, true);
    dispatchEvent(runtime::Event("close"));
}

}  // namespace zantalia

#include "client/prizes/wheel/PrizeDisplay.h"

#include "client/core/text/StringUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kMiddleOfWords = 196, kWordsWidth = 164, kPictureX = 25, kPictureY = 22;

PrizeDisplay::PrizeDisplay() {
    setName("won");
    setTouchable(false);
    setClipRect(Rect{0, 0, kWidth, kHeight});
    line_ = addChild(TextHelper::buildDialogText(
        FS(""), TextFormat{.font = Klocalefont::BOLD, .size = TextHelper::legible(12), .color = Colors::GoldLight}));
    name_ = addChild(TextHelper::buildWrappedText(
        {.font = Klocalefont::BOLD, .size = TextHelper::legible(16), .color = Colors::White}, FS(""), kWordsWidth));
    FilterHelper::setFiltersFor(name_.get(), {Filter::glow(Colors::Ink, 0.8, 6, 6, 2)});
}

void PrizeDisplay::slide(const Ref<DisplayObject>& object, double x, double duration, double delay) {
    auto tween = make<TweenHelper>(object, "x", object->x(), x, duration);
    tween->start(delay);
    slides_.push_back(tween);
}

void PrizeDisplay::showPrize(const Ref<Item>& item) {
    for (const auto& tween : std::exchange(slides_, {})) tween->stop(false, true);
    line_->setText(LS(item->isMoney() ? "prizewheel.youwonmoney" : "prizewheel.youwonitem"));
    name_->setText(FS(StringUtils::trim(item->getName())));
    const double x = kMiddleOfWords - name_->textWidth() / 2;
    line_->setPosition(kWidth, 30);
    name_->setPosition(kWidth, line_->y() + line_->height());
    slide(line_, x, 300);
    slide(name_, x, 300, 120);

    if (picture_) picture_->removeFromParent();
    picture_ = item->getImage();
    if (!picture_) return;
    addChild(picture_);
    picture_->setScale(1);
    picture_->setPosition(kPictureX + picture_->width() / 2, kPictureY + picture_->height() / 2);
    picture_->setScale(0.1);
    growing_ = make<ScaleHelper>(picture_, 1, 300);
    growing_->listen("complete", this, [this] { pulse(0, 0.7); });
    growing_->start();
}

// Brightens, then fades to a faint light that stays.
void PrizeDisplay::pulse(double from, double to) {
    const auto shine = [this](double alpha) {
        if (picture_) {
            FilterHelper::setFiltersFor(picture_.get(), {Filter::glow(Colors::Glow, std::min(alpha, 0.5), 24, 24)});
        }
    };
    glow_ = make<ValueTween>(
        ValueTween::Function(this, shine),
        ValueTween::Function(this,
                             [this, shine, to](double end) {
                                 shine(end);
                                 if (to == 0.7) pulse(0.7, 0.15);
                             }),
        from, to, 800);
}

void PrizeDisplay::hide(bool fAnimate) {
    if (!parent()) return;
    if (glow_) glow_->stop();
    if (!fAnimate || !picture_) {
        if (picture_) picture_->removeFromParent();
        picture_ = nullptr;
        return removeFromParent();
    }
    slide(line_, line_->x() - kWidth, 400);
    slide(name_, name_->x() - kWidth, 400);
    slide(picture_, picture_->x() - kWidth / 2, 300);
    slides_.back()->listen("complete", this, [this] { hide(false); });
}

}  // namespace zantalia

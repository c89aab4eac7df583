#include "client/prizes/bubbler/BubblerMessage.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/time/Delayer.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia::bubbler {

using namespace runtime;

BubblerMessage::BubblerMessage(const FString& title, const FString& text, double duration) {
    constexpr double kTop = 16, kMargin = 16, kGap = 12;
    addChild(ArtLibrary::create("introDialog"));
    const Point size = ArtLibrary::size("introDialog");
    auto heading =
        TextHelper::buildCenteredLabel({.font = Klocalefont::BOLD, .size = 26, .color = Colors::White}, title, size.x);
    heading->setY(kTop);
    addChild(heading);
    auto words = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::NORMAL, .size = TextHelper::legible(14), .color = Colors::White}, text,
        size.x - 2 * kMargin);
    words->setPosition(kMargin, (size.y + heading->textHeight() + kGap) / 2 - words->height() / 2);
    addChild(words);
    setMouseChildren(false);
    listen("click", this, &BubblerMessage::close);
    if (duration > 0) Delayer::call(duration, {this, &BubblerMessage::close});
}

void BubblerMessage::close() {
    if (fader_) fader_->stop(false, true);
    fader_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, 300);
    fader_->start(0, true);
}

void BubblerMessage::center() {
    setPosition((PrizeDispenser::kFrameWidth - width()) / 2, (PrizeDispenser::kFrameHeight - height()) / 2);
}

}  // namespace zantalia::bubbler

#include "client/videopoker/CardHold.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::Container;

CardHold::CardHold(runtime::Sprite& spriteCard)
    : spriteCard_(spriteCard),
      spriteBack_(spriteCard.addChildAt(ArtLibrary::create("MC_Hold_Back"), 0)),
      spriteFront_(spriteCard.addChildAt(ArtLibrary::create("MC_Hold_Front"), 1)),
      mcBubble_(dynamic_cast<Container&>(*dynamic_cast<Container&>(*spriteFront_).childByName("bubble"))) {
    const auto word = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 17, .color = Colors::White}, LS("vpoker.hold"), 70);
    word->setY(3);
    mcBubble_.addChild(word);
    show(0);
}

void CardHold::raise(double end) {
    constexpr double kRise = 200;
    if (raised_ == end) return;
    if (motion_) motion_->stop();
    const ValueTween::Function show(this, &CardHold::show);
    motion_ = runtime::make<ValueTween>(show, show, raised_, end, kRise);
}

void CardHold::show(double part) {
    constexpr double kHidden = 50, kTopOfCard = -66;
    const bool fUp = part == 1;
    raised_ = part;
    for (const auto& layer : {spriteBack_, spriteFront_}) {
        layer->setVisible(part > 0);
        layer->setAlpha(std::min(1.0, 2 * part));
        layer->setY(kTopOfCard + kHidden * (1 - part));
    }
    spriteCard_.setChildIndex(spriteFront_.get(), fUp ? spriteCard_.numChildren() - 1 : 1);
    mcBubble_.setVisible(fUp);
}

}  // namespace zantalia

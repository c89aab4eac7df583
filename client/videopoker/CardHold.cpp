#include "client/videopoker/CardHold.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::Container;

CardHold::CardHold(runtime::Sprite& spriteCard)
    : m_spriteCard(spriteCard),
      m_spriteBack(spriteCard.addChildAt(ArtLibrary::create("MC_Hold_Back"), 0)),
      m_spriteFront(spriteCard.addChildAt(ArtLibrary::create("MC_Hold_Front"), 1)),
      m_mcBubble(dynamic_cast<Container&>(*dynamic_cast<Container&>(*m_spriteFront).childByName("bubble"))) {
    const auto word = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 17, .color = Colors::White}, LS("vpoker.hold"), 70);
    word->setY(3);
    m_mcBubble.addChild(word);
    show(0);
}

void CardHold::raise(double end) {
    constexpr double kRise = 200;
    if (m_raised == end) return;
    if (m_motion) m_motion->stop();
    const ValueTween::Function show(this, &CardHold::show);
    m_motion = runtime::make<ValueTween>(show, show, m_raised, end, kRise);
}

void CardHold::show(double part) {
    constexpr double kHidden = 50, kTopOfCard = -66;
    const bool fUp = part == 1;
    m_raised = part;
    for (const auto& layer : {m_spriteBack, m_spriteFront}) {
        layer->setVisible(part > 0);
        layer->setAlpha(std::min(1.0, 2 * part));
        layer->setY(kTopOfCard + kHidden * (1 - part));
    }
    m_spriteCard.setChildIndex(m_spriteFront.get(), fUp ? m_spriteCard.numChildren() - 1 : 1);
    m_mcBubble.setVisible(fUp);
}

}  // namespace zantalia

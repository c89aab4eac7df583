#pragma once
#include "client/core/tweening/ValueTween.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The paw that holds a card, and says so. It comes from behind the card; once it is up it takes hold of it.
class CardHold : public runtime::Shared {
public:
    explicit CardHold(runtime::Sprite& spriteCard);

    void addToCard() { raise(1); }
    void removeFromCard() { raise(0); }

private:
    void raise(double end);
    void show(double part);

    runtime::Sprite& m_spriteCard;  // which owns it
    Ref<runtime::DisplayObject> m_spriteBack, m_spriteFront;
    runtime::Container& m_mcBubble;
    Ref<ValueTween> m_motion;
    double m_raised = 0;  // how far it is up
};

}  // namespace zantalia

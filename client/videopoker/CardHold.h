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

    runtime::Sprite& spriteCard_;  // which owns it
    Ref<runtime::DisplayObject> spriteBack_, spriteFront_;
    runtime::Container& mcBubble_;
    Ref<ValueTween> motion_;
    double raised_ = 0;  // how far it is up
};

}  // namespace zantalia

#pragma once
#include "client/model/SMessengerItemTrading.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class SpriteOfferPanel;

// Somebody lists a thing for trade: what would one give for it?
class DialogMakeTradeOffer : public DialogBase2 {
public:
    explicit DialogMakeTradeOffer(const Ref<Item>& itemInitialSelling);

private:
    void look();
    void build(Player& seller);
    // Who trades near the market price only gets nothing else. Empty: it is fine.
    FString rangeFault() const;
    void checkRange();
    void send();
    void onSent(ParamsMakeTradeOffer& answer);

    Ref<Item> item_;
    Ref<Player> seller_;
    Ref<SpriteOfferPanel> theirs_, mine_;
    StaysTrue true_{*this, {this, &DialogMakeTradeOffer::look}};  // by now the seller may take any price
};

}  // namespace zantalia

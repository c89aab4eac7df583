#pragma once
#include <map>

#include "client/contests/runway/RoomInventory.h"
#include "client/model/RoomMessages.h"
#include "client/ui/InHand.h"

namespace zantalia {

class Catwalk;

// Tomatoes and roses: they are taken from the bar, carried with the pointer, and thrown where it lets go. Whoever buys
// some, buys them for the whole room.
class CatwalkThrowing : public runtime::Shared {
public:
    using Labels = std::map<int, Ref<runtime::Sprite>>;
    CatwalkThrowing(Catwalk& catwalk, const Labels& labels);
    ~CatwalkThrowing() override;

    void askForItems();
    void onMessage(const Message& message);
    void end();

private:
    void onUse();
    void carry(runtime::Point at);
    void release(runtime::Point at);
    void letGo();
    void onBuy();
    void lookIntoPurse();
    void onBought(Kserror kserror);
    void onRoomBuys(const Echo& echo);
    void addBuyItemToNameLabel(int userid, const RoomItem& item);

    Catwalk& catwalk_;  // its owner
    const Labels& labels_;
    Ref<CatwalkInventory> inventory_;
    Ref<RoomItem> itemToThrow_, buying_;
    Ref<runtime::DisplayObject> cursor_;
    runtime::Point pointTouch_;
    bool fArmed_ = false;
    std::uint32_t gems_ = 0;  // before he bought
    Ref<InHand> hand_;
};

}  // namespace zantalia

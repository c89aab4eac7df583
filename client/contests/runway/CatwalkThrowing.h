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

    Catwalk& m_catwalk;  // its owner
    const Labels& m_labels;
    Ref<CatwalkInventory> m_inventory;
    Ref<RoomItem> m_itemToThrow, m_buying;
    Ref<runtime::DisplayObject> m_cursor;
    runtime::Point m_pointTouch;
    bool m_fArmed = false;
    std::uint32_t m_gems = 0;  // before he bought
    Ref<InHand> m_hand;
};

}  // namespace zantalia

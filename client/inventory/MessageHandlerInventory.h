#pragma once
#include "client/model/ItemList.h"
#include "client/model/Kinventory.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

class Player;
class WaitBox;

// The server's side of one open inventory: sells, uses and wears, and hears what changes the player's things. Raises
// EventInvcapChanged, EventCancelMarket (the answer) and EventReceivedItemNotification.
class MessageHandlerInventory : public MessageHandler {
public:
    // What was lost or gained elsewhere makes the host load its things again.
    MessageHandlerInventory(Kinventory kinventory, Ref<Player> player, runtime::Callback<void()> onSetDirty);
    // Something could not be sold or used, or the connection was lost before the answer came.
    static constexpr char REFUSED[] = "refused";

    [[nodiscard]] bool sellItem(const Item& item);
    [[nodiscard]] bool useItem(const Item& item, int userid);
    // Sends what has changed.
    void updateClothes(int userid, const ItemList& items, bool fRequestChangedClothesResponse = true);
    [[nodiscard]] bool cancelMarket(const Ref<Item>& item);  // one at a time
    void saveDefaultOutfit();

    bool receivedMessage(Message& message) override;
    bool fSeveral() const override { return true; }

private:
    void receivedCancelMarket(const Message& message);
    void receivedOutcome(const Message& message);
    void onLost();
    void endUse();
    void lookAnew();

    Ref<Player> player_;
    runtime::Callback<void()> setDirty_;
    Ref<Item> itemCancelling_;
    Ref<WaitBox> using_;
    int unanswered_ = 0;
};

}  // namespace zantalia

#pragma once
#include "client/model/Item.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

class MysPlatinum;

// Carries one purchase to the game server. Raises EventBuyItems with the answer, or "lost" when none will come.
class MessageHandlerBuyItem : public MessageHandler {
public:
    MessageHandlerBuyItem();

    // False when nothing could be sent. For somebody else it is a present, and wrapped.
    bool buyItemsFromStore(KshoppingMethod kshoppingmethod, const Item::List& rgitem, int useridGiftedTo = 0,
                           const WonJackpot& jackpot = {});
    bool buyItemsFromPlatinum(const Item& item, const MysPlatinum& offer);
    bool buyTotemFromStore(const Item& charm);
    bool buyItemFromMarket(const Item& item, int useridSelling);
    bool receivedMessage(Message& message) override;
    void term();  // leaves the connection

private:
    void onLost(const std::string& type);
};

// Asks which items are the same thing in another look. Raises EventReceivedRelatedItems for each answer.
class MessageHandlerDialogBuyItems : public MessageHandler {
public:
    MessageHandlerDialogBuyItems();

    void requestRelatedItems(int itemid);
    bool receivedMessage(Message& message) override;
    void term();
};

}  // namespace zantalia

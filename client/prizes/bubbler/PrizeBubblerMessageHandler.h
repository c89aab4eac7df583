#pragma once
#include "client/model/PrizeMessages.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia::bubbler {

class PrizeBubbler;
class PrizeItem;

// Asks for bubbles, opens them and sells what was in them.
class PrizeBubblerMessageHandler : public MessageHandler {
public:
    PrizeBubblerMessageHandler(Ref<ClientSocket> socket, PrizeBubbler* bubbler, int userid);
    ~PrizeBubblerMessageHandler() override;

    void requestBubbles(bool fCoinOnly = false);
    [[nodiscard]] bool openPrizeBubble(int position, int price, int prizeID);
    [[nodiscard]] bool sellItem(const PrizeItem& item);
    bool receivedMessage(Message& message) override;

private:
    void receivedBubbles(const BubblePrizes& news);
    void receivedOpened(const BubbleOpened& news);
    void receivedInventory(const AboutUser& news);
    void receivedFurniture();

    runtime::Weak<PrizeBubbler> bubbler_;
    int userID_;
};

}  // namespace zantalia::bubbler

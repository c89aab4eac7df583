#pragma once
#include "client/protocol/MessageHandler.h"

namespace zantalia::bubbler {

class PrizeBubbler;
class PrizeItem;

// Asks for bubbles, opens them and sells what was in them.
class PrizeBubblerMessageHandler : public MessageHandler {
public:
    PrizeBubblerMessageHandler(Ref<ClientSocket> socket, PrizeBubbler* bubbler, int userID);
    ~PrizeBubblerMessageHandler() override;

    void requestBubbles(bool fCoinOnly = false);
    void openPrizeBubble(int position, int price, int prizeID);
    void sellItem(const PrizeItem& item);
    bool receivedMessage(Message& message) override;

private:
    runtime::Weak<PrizeBubbler> bubbler_;
    int userID_;
};

}  // namespace zantalia::bubbler

#include "client/prizes/bubbler/PrizeBubblerMessageHandler.h"

#include "client/prizes/PrizeWheelError.h"
#include "client/prizes/bubbler/PrizeBubbler.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia::bubbler {

PrizeBubblerMessageHandler::PrizeBubblerMessageHandler(Ref<ClientSocket> socket, PrizeBubbler* bubbler, int userID)
    : MessageHandler(std::move(socket)), bubbler_(bubbler), userID_(userID) {}
PrizeBubblerMessageHandler::~PrizeBubblerMessageHandler() = default;

void PrizeBubblerMessageHandler::requestBubbles(bool fCoinOnly) {
    send(MsgTag::kTagMessagePopulatePrizeBubbler, PopulatePrizeBubbler(fCoinOnly));
}

void PrizeBubblerMessageHandler::openPrizeBubble(int position, int price, int prizeID) {
    send(MsgTag::kTagMessageOpenPrizeBubble, OpenPrizeBubble(position, price, prizeID));
}

void PrizeBubblerMessageHandler::sellItem(const PrizeItem& item) {
    constexpr int kSell = 2;
    auto message = createMessage(MsgTag::kTagMessageSellItems);
    message->addInteger(Tag::kTagAction, kSell);
    message->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, item.getID());
    sendMessage(*message);
}

bool PrizeBubblerMessageHandler::receivedMessage(Message& message) {
    const MsgTag kind = message.getTag();
    const bool fMine = kind == MsgTag::kTagMessagePopulatePrizeBubbler || kind == MsgTag::kTagMessageOpenPrizeBubble ||
                       kind == MsgTag::kTagMessageInventory || kind == MsgTag::kTagMessageFurniture;
    Ref<PrizeBubbler> bubbler = bubbler_.lock();
    if (!fMine || !bubbler) return fMine;
    const MessageBody& body = message.getBody();
    if (kind == MsgTag::kTagMessagePopulatePrizeBubbler) {
        bubbler->readFromMessage(body);
    } else if (kind == MsgTag::kTagMessageFurniture || kind == MsgTag::kTagMessageInventory) {
        const bool fOthers = kind == MsgTag::kTagMessageInventory && body.getInteger(Tag::kTagUser) != userID_;
        if (!fOthers) bubbler->clearPrizes();
    } else if (body.getBoolean(Tag::kTagInvalid)) {
        bubbler->invalidBubble(PrizeWheelError::fromValue(body.getInteger(Tag::kTagDetails)));
    } else {
        bubbler->readOpenBubbleFromMessage(body);
    }
    return true;
}

}  // namespace zantalia::bubbler

#include "client/prizes/bubbler/PrizeBubblerMessageHandler.h"

#include "client/prizes/bubbler/PrizeBubbler.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia::bubbler {

PrizeBubblerMessageHandler::PrizeBubblerMessageHandler(Ref<ClientSocket> socket, PrizeBubbler* bubbler, int userid)
    : MessageHandler(std::move(socket)), bubbler_(bubbler), userID_(userid) {}
PrizeBubblerMessageHandler::~PrizeBubblerMessageHandler() = default;

void PrizeBubblerMessageHandler::requestBubbles(bool fCoinOnly) {
    ask(MsgTag::kTagMessagePopulatePrizeBubbler, PopulatePrizeBubbler(fCoinOnly));
}

bool PrizeBubblerMessageHandler::openPrizeBubble(int position, int price, int prizeID) {
    return send(MsgTag::kTagMessageOpenPrizeBubble, OpenPrizeBubble(position, price, prizeID));
}

bool PrizeBubblerMessageHandler::sellItem(const PrizeItem& item) {
    constexpr int kSell = 2;
    return send(MsgTag::kTagMessageSellItems, SellPrize{kSell, {item.getID()}});
}

bool PrizeBubblerMessageHandler::receivedMessage(Message& message) {
    using H = PrizeBubblerMessageHandler;
    static const MessageTable<H> table = {
        {MsgTag::kTagMessagePopulatePrizeBubbler, &H::receivedBubbles},
        {MsgTag::kTagMessageOpenPrizeBubble, &H::receivedOpened},
        {MsgTag::kTagMessageInventory, &H::receivedInventory},
        {MsgTag::kTagMessageFurniture, &H::receivedFurniture},
    };
    return table.hand(*this, message);
}

void PrizeBubblerMessageHandler::receivedBubbles(const BubblePrizes& news) {
    if (const Ref<PrizeBubbler> bubbler = bubbler_.lock()) bubbler->fill(news);
}

void PrizeBubblerMessageHandler::receivedOpened(const BubbleOpened& news) {
    if (const Ref<PrizeBubbler> bubbler = bubbler_.lock()) bubbler->opened(news);
}

void PrizeBubblerMessageHandler::receivedInventory(const AboutUser& news) {
    if (news.userid == userID_) receivedFurniture();
}

void PrizeBubblerMessageHandler::receivedFurniture() {
    if (const Ref<PrizeBubbler> bubbler = bubbler_.lock()) bubbler->clearPrizes();
}

}  // namespace zantalia::bubbler

#include "client/prizes/PrizeMessageHandler.h"

#include "client/model/NativeProperties.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/protocol/MessageTable.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

static constexpr int kLevelOfConversion = 4;

PrizeMessageHandler::PrizeMessageHandler(PrizeDispenser& module, std::string sessionID, Accepted onAccepted)
    : InfoMessageHandler(nullptr, std::move(onAccepted), std::move(sessionID)), module_(module) {}

bool PrizeMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    static const MessageTable<PrizeMessageHandler> table = {
        {MsgTag::kTagMessageLevelUp, &PrizeMessageHandler::receivedLevelUp},
        {MsgTag::kTagMessageJackpotStatus, &PrizeMessageHandler::receivedJackpotStatus},
        {MsgTag::kTagMessageJackpotTry, &PrizeMessageHandler::receivedJackpotTry},
    };
    table.hand(*this, message);
    return passToNextHandler(message);
}

void PrizeMessageHandler::receivedLevelUp(const LevelUp& news) {
    Item::List items;
    for (const Goods& gifts : news.gifts) {
        for (const ItemRecord& item : gifts.items) items.push_back(runtime::make<Item>(item));
    }
    module_.levelUp(news.level, news.coins, items);
    if (news.level == kLevelOfConversion) trackConversion();
}

// Whoever brought the player here learns that he has stayed. Without an address nobody does.
void PrizeMessageHandler::trackConversion() {
    const std::string& host = NativeProperties::urlConversion;
    if (host.empty()) return;
    tracking_ = runtime::make<runtime::HttpRequest>(host + "/pixel");
    tracking_->setVariables({{"oidh", NativeProperties::kConversionOffer}});
    tracking_->start();
}

void PrizeMessageHandler::receivedJackpotStatus(const Jackpots& news) {
    Jackpots::heard(news);
    module_.updateJackpot();
}

void PrizeMessageHandler::receivedJackpotTry(const JackpotTried& result) {
    Jackpots::heard({.last = result.prize});
    module_.jackpotResults(result);
    module_.updateJackpot();
}

}  // namespace zantalia

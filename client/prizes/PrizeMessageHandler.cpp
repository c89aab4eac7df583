#include "client/prizes/PrizeMessageHandler.h"

#include "client/model/Jackpot.h"
#include "client/model/NativeProperties.h"
#include "client/prizes/PrizeDispenser.h"
#include "runtime/Clock.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

static constexpr int kLevelOfConversion = 4;

PrizeMessageHandler::PrizeMessageHandler(PrizeDispenser& module, std::string sessionID, Accepted onAccepted)
    : InfoMessageHandler(nullptr, std::move(onAccepted), std::move(sessionID)), module_(module) {}

bool PrizeMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageLevelUp) receivedLevelUp(readRecord<LevelUp>(message));
    if (kind == MsgTag::kTagMessageJackpotStatus) receivedJackpotStatus(message.getBody());
    if (kind == MsgTag::kTagMessageJackpotTry) receivedJackpotTry(message.getBody());
    return passToNextHandler(message);
}

void PrizeMessageHandler::receivedLevelUp(const LevelUp& news) {
    Item::List items;
    for (const ItemRecord& item : news.gifts.items) items.push_back(runtime::make<Item>(item));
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

void PrizeMessageHandler::receivedJackpotStatus(const MessageBody& body) {
    for (Tag tag : {Tag::kTagLast, Tag::kTagResident, Tag::kTagTourist}) {
        if (const MessageBody* jackpot = body.getChildByTag(tag)) Jackpot().readFromMessage(*jackpot);
    }
    module_.updateJackpot();
}

void PrizeMessageHandler::receivedJackpotTry(const MessageBody& body) {
    Jackpot prize;
    if (const MessageBody* won = body.getChildByTag(Tag::kTagPrize)) prize.readFromMessage(*won);
    const double next = double(runtime::Clock::date()) + 1000 * body.getLong(Tag::kDBJackpotTry).toNumber();
    module_.jackpotResults(body.getBoolean(Tag::kTagStatus), prize, body.getInteger(Tag::kTagToken), next);
    module_.updateJackpot();
}

}  // namespace zantalia

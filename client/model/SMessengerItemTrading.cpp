#include "client/model/SMessengerItemTrading.h"

#include "client/core/PlayerReset.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

using runtime::make;

namespace {

const Ref<ServerRequestQueue>& tradeRequests() {
    static auto& requests = *new Ref<ServerRequestQueue>(makeCacheQueue());
    return requests;
}

const PlayerReset::Entry kForgetTrades([] { tradeRequests()->failAll(); });

}  // namespace

SMessengerItemTrading::SMessengerItemTrading() : SMessengerBase(tradeRequests()) {}

void SMessengerItemTrading::sendMakeTradeOffer(Ref<Tradeoffer> tradeoffer,
                                               Callback<void(ParamsMakeTradeOffer*)> callback) {
    ask(std::move(callback), [tradeoffer] { return MessageHandlerCaches::instance().sendMakeTradeOffer(*tradeoffer); });
}

void SMessengerItemTrading::sendVerifyTradeOffer(Ref<Tradeoffer> tradeoffer,
                                                 Callback<void(ParamsVerifyTradeOffer*)> callback) {
    ask(
        std::move(callback),
        [tradeoffer] { return MessageHandlerCaches::instance().sendVerifyTradeOffer(*tradeoffer); },
        Repeat::AfterReconnect);
}

void SMessengerItemTrading::requestTradeOffers(Callback<void(ParamsRequestTradeOffers*)> callback) {
    ask(
        std::move(callback), [] { return MessageHandlerCaches::instance().requestTradeOffers(); },
        Repeat::AfterReconnect);
}

void SMessengerItemTrading::sendUpdateTradeOffer(Ref<Tradeoffer> tradeoffer, bool fAccept,
                                                 Callback<void(ParamsAcceptTradeOffer*)> callback) {
    ask(std::move(callback),
        [=] { return MessageHandlerCaches::instance().sendAcceptTradeOffer(*tradeoffer, fAccept); });
}

void SMessengerItemTrading::receiveMakeTradeOffer(const StatusReply& news) {
    tradeRequests()->complete(make<ParamsMakeTradeOffer>(news));
}

void SMessengerItemTrading::receiveVerifyTradeOffer(const OfferVerified& news) {
    tradeRequests()->complete(make<ParamsVerifyTradeOffer>(news));
}

void SMessengerItemTrading::receiveTradeOffers(const OpenOffers& news) {
    std::vector<Ref<Tradeoffer>> offers;
    for (const OpenOffer& offer : news.offers) offers.push_back(Tradeoffer::fromRecord(offer));
    tradeRequests()->complete(make<ParamsRequestTradeOffers>(std::move(offers)));
}

void SMessengerItemTrading::receiveAcceptTradeOffer(const StatusReply& news) {
    tradeRequests()->complete(make<ParamsAcceptTradeOffer>(news));
}

}  // namespace zantalia

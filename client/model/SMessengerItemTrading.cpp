#include "client/model/SMessengerItemTrading.h"

#include "client/core/PlayerReset.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

namespace {

const Ref<ServerRequestQueue>& tradeRequests() {
    static auto& requests = *new Ref<ServerRequestQueue>(makeCacheQueue());
    return requests;
}

// Takes the oldest request for this kind of result.
template <class Result, class... Arguments>
void completeTrade(Arguments&&... arguments) {
    if (auto request = tradeRequests()->take<ServerRequestFor<Result>>()) {
        request->doCallback(runtime::make<Result>(std::forward<Arguments>(arguments)...).get());
    }
}

const PlayerReset::Entry kForgetTrades([] { tradeRequests()->failAll(); });

}  // namespace

SMessengerItemTrading::SMessengerItemTrading() : SMessengerBase(tradeRequests()) {}

void SMessengerItemTrading::sendMakeTradeOffer(Ref<Tradeoffer> tradeoffer,
                                               Callback<void(ParamsMakeTradeOffer*)> functionCallback) {
    addServerRequest(runtime::make<ServerRequestFor<ParamsMakeTradeOffer>>(std::move(functionCallback)),
                     [tradeoffer] { return MessageHandlerCaches::instance().sendMakeTradeOffer(*tradeoffer); });
}

void SMessengerItemTrading::sendVerifyTradeOffer(Ref<Tradeoffer> tradeoffer,
                                                 Callback<void(ParamsVerifyTradeOffer*)> functionCallback) {
    addServerRequest(
        runtime::make<ServerRequestFor<ParamsVerifyTradeOffer>>(std::move(functionCallback)),
        [tradeoffer] { return MessageHandlerCaches::instance().sendVerifyTradeOffer(*tradeoffer); },
        Repeat::AfterReconnect);
}

void SMessengerItemTrading::requestTradeOffers(Callback<void(ParamsRequestTradeOffers*)> functionCallback) {
    addServerRequest(
        runtime::make<ServerRequestFor<ParamsRequestTradeOffers>>(std::move(functionCallback)),
        [] { return MessageHandlerCaches::instance().requestTradeOffers(); }, Repeat::AfterReconnect);
}

void SMessengerItemTrading::sendUpdateTradeOffer(Ref<Tradeoffer> tradeoffer, bool fAccept,
                                                 Callback<void(ParamsAcceptTradeOffer*)> functionCallback) {
    addServerRequest(runtime::make<ServerRequestFor<ParamsAcceptTradeOffer>>(std::move(functionCallback)),
                     [=] { return MessageHandlerCaches::instance().sendAcceptTradeOffer(*tradeoffer, fAccept); });
}

void SMessengerItemTrading::receiveMakeTradeOffer(const StatusReply& news) {
    completeTrade<ParamsMakeTradeOffer>(news.kserror);
}

void SMessengerItemTrading::receiveVerifyTradeOffer(const OfferVerified& news) {
    completeTrade<ParamsVerifyTradeOffer>(news.seller, news.id, news.fGood);
}

void SMessengerItemTrading::receiveTradeOffers(const OpenOffers& news) {
    std::vector<Ref<Tradeoffer>> offers;
    for (const OpenOffer& offer : news.offers) offers.push_back(Tradeoffer::fromRecord(offer));
    completeTrade<ParamsRequestTradeOffers>(std::move(offers));
}

void SMessengerItemTrading::receiveAcceptTradeOffer(const StatusReply& news) {
    completeTrade<ParamsAcceptTradeOffer>(news.kserror);
}

}  // namespace zantalia

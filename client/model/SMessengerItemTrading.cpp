#include "client/model/SMessengerItemTrading.h"

#include "client/core/PlayerReset.h"
#include "client/model/MessageHandlerCaches.h"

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

void SMessengerItemTrading::receiveMakeTradeOffer(const MessageBody& body) {
    completeTrade<ParamsMakeTradeOffer>(body.getKserror());
}

void SMessengerItemTrading::receiveVerifyTradeOffer(const MessageBody& body) {
    completeTrade<ParamsVerifyTradeOffer>(body.getInteger(Tag::kTagUser), body.getLong(Tag::kDBOfferID),
                                          body.getBoolean(Tag::kDBApproved));
}

void SMessengerItemTrading::receiveTradeOffers(const MessageBody& body) {
    std::vector<Ref<Tradeoffer>> offers;
    for (const MessageBody* child : body.children()) {
        if (child->getTag() == Tag::kDBOffer) offers.push_back(Tradeoffer::fromMessage(*child));
    }
    completeTrade<ParamsRequestTradeOffers>(std::move(offers));
}

void SMessengerItemTrading::receiveAcceptTradeOffer(const MessageBody& body) {
    completeTrade<ParamsAcceptTradeOffer>(body.getKserror());
}

}  // namespace zantalia

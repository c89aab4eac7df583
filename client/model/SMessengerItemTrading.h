#pragma once
#include "client/model/Tradeoffer.h"
#include "client/protocol/Kserror.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

struct ParamsMakeTradeOffer : ParamsOf<StatusReply> {
    using ParamsOf::ParamsOf;
};
struct ParamsAcceptTradeOffer : ParamsOf<StatusReply> {
    using ParamsOf::ParamsOf;
};
using ParamsVerifyTradeOffer = ParamsOf<OfferVerified>;
struct ParamsRequestTradeOffers : Params {
    explicit ParamsRequestTradeOffers(std::vector<Ref<Tradeoffer>> offers) : rgtradeoffer(std::move(offers)) {}
    std::vector<Ref<Tradeoffer>> rgtradeoffer;
};

// Trade offers between players. None in place of a result: no answer will come.
class SMessengerItemTrading : public SMessengerBase {
public:
    SMessengerItemTrading();

    void sendMakeTradeOffer(Ref<Tradeoffer> tradeoffer, Callback<void(ParamsMakeTradeOffer*)> callback);
    void sendVerifyTradeOffer(Ref<Tradeoffer> tradeoffer, Callback<void(ParamsVerifyTradeOffer*)> callback);
    void requestTradeOffers(Callback<void(ParamsRequestTradeOffers*)> callback);
    void sendUpdateTradeOffer(Ref<Tradeoffer> tradeoffer, bool fAccept,
                              Callback<void(ParamsAcceptTradeOffer*)> callback);

    static void receiveMakeTradeOffer(const StatusReply& news);
    static void receiveVerifyTradeOffer(const OfferVerified& news);
    static void receiveTradeOffers(const OpenOffers& news);
    static void receiveAcceptTradeOffer(const StatusReply& news);
};

}  // namespace zantalia

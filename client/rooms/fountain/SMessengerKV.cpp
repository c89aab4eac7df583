#include "client/rooms/fountain/SMessengerKV.h"

#include "client/protocol/PlainMessages.h"

namespace zantalia {

constinit const Klotto Klotto::Unknown{-1};
constinit const Klotto Klotto::WishFountain{1};
const Klotto& Klotto::fromValue(int value) { return lookup<Klotto>(value, {&Unknown, &WishFountain}); }

class SreqLotteryStatus : public SreqFor<ParamsLotteryStatus> {
public:
    explicit SreqLotteryStatus(const Klotto& klotto)
        : SreqFor(MsgTag::kTagMessageLotteryStatus, Ksocket::Info, Repeat::AfterReconnect) {
        write(LotteryStatusWish(klotto.dbvalue()));
    }
};

class SreqBuyLotteryTickets : public SreqFor<ParamsBuyLotteryTickets> {
public:
    SreqBuyLotteryTickets(int coins, const Klotto& klotto)
        : SreqFor(MsgTag::kTagMessageBuyLotteryTickets, Ksocket::Info) {
        write(BuyLotteryTickets(klotto.dbvalue(), coins));
    }
};

void SMessengerKV::requestLotteryStatus(const Klotto& klotto, StatusFunction function) {
    runtime::make<SreqLotteryStatus>(klotto)->send(std::move(function));
}

void SMessengerKV::buyLotteryTickets(int coins, const Klotto& klotto, TicketsFunction function) {
    runtime::make<SreqBuyLotteryTickets>(coins, klotto)->send(std::move(function));
}

}  // namespace zantalia

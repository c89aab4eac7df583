#pragma once
#include "client/core/helpers/Kenum.h"
#include "client/model/Lottery.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

class Klotto : public Kenum {
public:
    using Kenum::Kenum;
    static const Klotto Unknown, WishFountain;
    static const Klotto& fromValue(int value);
    int dbvalue() const { return int(number()); }
};

using ParamsLotteryStatus = SretvalOf<LotteryStatus>;
using ParamsBuyLotteryTickets = SretvalOf<LotteryPurchase>;

// Asks about lotteries and throws coins into them. Callbacks get none when no answer will come.
class SMessengerKV {
public:
    using StatusFunction = Callback<void(ParamsLotteryStatus*)>;
    using TicketsFunction = Callback<void(ParamsBuyLotteryTickets*)>;

    static void requestLotteryStatus(const Klotto& klotto, StatusFunction function);
    static void buyLotteryTickets(int coins, const Klotto& klotto, TicketsFunction function);
};

}  // namespace zantalia

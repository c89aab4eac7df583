#pragma once

namespace zantalia {

// Which of an item's prices is meant.
enum class Kprice { None, Buy, Sellback, TradeIn, MarketAverage, MarketLast };

constexpr bool fMarketPrice(Kprice kprice) { return kprice == Kprice::MarketAverage || kprice == Kprice::MarketLast; }

}  // namespace zantalia

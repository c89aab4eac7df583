#pragma once
#include <vector>

namespace zantalia {

// The stakes of card tables: what one may bring along, and the small blind; the big one is twice that. A table tells
// its most, and by that the program knows which one it is. ZT: Zantalia, QV: Dazmora.
struct PokerRoomData {
    static constexpr int SEATS = 6;  // at each table

    static constexpr int ZT_TUNA_STAKES_ID = 0, ZT_TUNA_STAKES_MIN_BUYIN = 200, ZT_TUNA_STAKES_MAX_BUYIN = 4000,
                         ZT_TUNA_STAKES_BLIND = 10;
    static constexpr int ZT_SHARK_STAKES_ID = 1, ZT_SHARK_STAKES_MIN_BUYIN = 2000, ZT_SHARK_STAKES_MAX_BUYIN = 40000,
                         ZT_SHARK_STAKES_BLIND = 100;
    static constexpr int ZT_WHALE_STAKES_ID = 2, ZT_WHALE_STAKES_MIN_BUYIN = 5000, ZT_WHALE_STAKES_MAX_BUYIN = 200000,
                         ZT_WHALE_STAKES_BLIND = 500;
    static constexpr int ZT_OTHER_STAKES_MIN_BUYIN = 400000, ZT_OTHER_STAKES_MAX_BUYIN = 8000000;
    static constexpr int QV_SMALL_STAKES_ID = 7, QV_SMALL_STAKES_MIN_BUYIN = 1000, QV_SMALL_STAKES_MAX_BUYIN = 20000,
                         QV_SMALL_STAKES_BLIND = 50;
    static constexpr int QV_LARGE_STAKES_ID = 8, QV_LARGE_STAKES_MIN_BUYIN = 100000,
                         QV_LARGE_STAKES_MAX_BUYIN = 2000000, QV_LARGE_STAKES_BLIND = 5000;

    // From so many coins on, the lobby sends a player to the next level when he doesn't choose one.
    static constexpr int ZT_DEFAULT_THRESHOLD_TO_TUNA = 10000, ZT_DEFAULT_THRESHOLD_TO_WHALE = 50000,
                         QV_DEFAULT_THRESHOLD_TO_LARGE_STAKES = 1000000;
    // Who may not gamble plays at the same levels, for free chips: their ids are so much higher.
    static constexpr int FREE_CHIPS = 3;

    using Buyins = std::vector<int>;
    static inline const Buyins ZT_TUNA_STAKES_TABLES{
        ZT_TUNA_STAKES_MIN_BUYIN, 1000, 2000, 3000, ZT_TUNA_STAKES_MAX_BUYIN};
    static inline const Buyins ZT_SHARK_STAKES_TABLES{
        ZT_SHARK_STAKES_MIN_BUYIN, 10000, 20000, 30000, ZT_SHARK_STAKES_MAX_BUYIN};
    static inline const Buyins ZT_WHALE_STAKES_TABLES{
        ZT_WHALE_STAKES_MIN_BUYIN, 40000, 80000, 120000, 160000, ZT_WHALE_STAKES_MAX_BUYIN};
    static inline const Buyins ZT_OTHER_STAKES_TABLES{
        ZT_OTHER_STAKES_MIN_BUYIN, 1000000, 2000000, 5000000, ZT_OTHER_STAKES_MAX_BUYIN};
    static inline const Buyins QV_SMALL_STAKES_TABLES{
        QV_SMALL_STAKES_MIN_BUYIN, 5000, 10000, 15000, QV_SMALL_STAKES_MAX_BUYIN};
    static inline const Buyins QV_LARGE_STAKES_TABLES{
        QV_LARGE_STAKES_MIN_BUYIN, 500000, 1000000, 1500000, QV_LARGE_STAKES_MAX_BUYIN};
};

}  // namespace zantalia

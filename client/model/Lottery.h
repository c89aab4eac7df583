#pragma once
#include "client/core/time/Time.h"
#include "client/protocol/Fields.h"

namespace zantalia {

struct LotteryWinner {
    int userid = 0, coins = 0;
    std::string name, thumbnail;  // folder of his pictures
    void fields(const auto& field) {
        field(Tag::kDBUserId, userid, Tag::kDBTotal, coins, Tag::kDBName, name, Tag::kDBThumbnailURL, thumbnail);
    }
};

// One lottery, as the server tells it to one player. Times are milliseconds since 1970.
struct LotteryStatus {
    static constexpr int kSecondPrize = 2037868;     // the stone swan
    static constexpr int kLeastCoins = 100;          // in the purse of whoever may throw any
    static constexpr double kClosesBefore = kHours;  // the draw

    int kind = 0;
    int coinTotal = 0;  // in the pot
    std::int64_t dateEnd = 0, dateNow = 0;
    int coinTotalBought = 0;  // the player's own
    bool fClosed = false;     // to him: he may not play for coins
    std::optional<LotteryWinner> last;

    double getMillisecondsLeft() const { return double(dateEnd - dateNow); }
    bool isOpen() const { return getMillisecondsLeft() >= kClosesBefore; }
    void fields(const auto& field) {
        field(Tag::kDBType, kind, Tag::kDBTotal, coinTotal, Tag::kDBEnd, dateEnd, Tag::kTagTime, dateNow);
        field(Tag::kDBCoins, coinTotalBought);
        field.ifSet(Tag::kTagClosed, fClosed);
        field.first(Tag::kDBUsers, last);
    }
};

struct LotteryPurchase {
    Kserror kserror = Kserror::Success;
    int coinTotal = 0;  // that were taken
    void fields(const auto& field) { field(Tag::kTagStatus, kserror, Tag::kDBTotal, coinTotal); }
};

}  // namespace zantalia

#pragma once
#include "client/core/time/Time.h"
#include "client/protocol/Fields.h"

namespace zantalia {

// Those of which the player's record makes something else.
RECORD(PlayerBets, (int, wins, kDBCount), (int, bets, kDBTotal))
RECORD(CoinAccounts, (Long, residentBonus, kDBResidentBonus))
RECORD(PlayerBoost, (int, id, kDBPropertyID), (int, value, kDBValue))
RECORD(PlayerGift, (int, itemid, kDBItemID), (int, count, kDBCount))
struct PlayerMore {
    std::int64_t time = 0;
    int canShop = 0, canBeAsked = 0, secretQuestion = 0, partyTheme = 0, readyToChange = 0, unlockMethod = 0,
        tutorial = 0, hotelCurrent = 0, hotelMax = 0;
    Long lockedFeatures, jackpotTry, flags;
    Long canDo, canDoMultiValue, canDoBinaryValue;
    std::string title, locale;
    std::optional<PlayerBets> bets;
    std::optional<CoinAccounts> accounts;
    std::vector<PlayerBoost> boosts;
    std::vector<PlayerGift> gifts;

    void fields(const auto& field) {
        field(Tag::kDBTime, time, Tag::kDBCanShop, canShop, Tag::kDBCanBeAsked, canBeAsked);
        field(Tag::kDBLockedFeatures, lockedFeatures, Tag::kDBPartyTheme, partyTheme, Tag::kDBFlags, flags);
        field(Tag::kDBCanDo, canDo, Tag::kDBCanDoMultiValue, canDoMultiValue);
        field(Tag::kDBCanDoBinaryValue, canDoBinaryValue);
        field.ifSet(Tag::kTagSecretQuestion, secretQuestion, Tag::kDBEvolutionNotifications, readyToChange);
        field.ifSet(Tag::kDBTitleName, title, Tag::kDBLocale, locale, Tag::kDBJackpotTry, jackpotTry);
        field.ifSet(Tag::kDBUnlockMethod, unlockMethod, Tag::kDBTutorial, tutorial);
        field.ifSet(Tag::kDBHotelCurrent, hotelCurrent, Tag::kDBHotelMax, hotelMax);
        field(Tag::kDBBet, bets, Tag::kDBCoinAccounts, accounts, Tag::kDBUserBoosts, boosts, Tag::kDBGift, gifts);
    }
};

// What a server tells of a player: also the fields of PlayerFields.def that travel as they are. Each of these is
// written if it is set.
struct PlayerDetails : PlayerMore {
    using Coins = Long;
#define PLAYER_Made(line)
#define PLAYER_Always(line) line
#define PLAYER_Present(line) line
#define PLAYER_Own(line) line
#define PLAYER_OwnPresent(line) line
#define PLAYER(access, type, name, initial, merge, when, tag) PLAYER_##when(std::optional<type> name;)
#include "client/model/PlayerFields.def"
#undef PLAYER
    void fields(const auto& field) {
#define PLAYER(access, type, name, initial, merge, when, tag) PLAYER_##when(field(Tag::tag, name);)
#include "client/model/PlayerFields.def"
#undef PLAYER
        PlayerMore::fields(field);
    }
};

// None of somebody who doesn't exist.
RECORD(DetailsOf, (int, userid, kTagUser), (std::optional<PlayerDetails>, details, kDBUsers, first))

}  // namespace zantalia

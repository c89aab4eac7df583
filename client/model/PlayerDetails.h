#pragma once
#include "client/core/helpers/Time.h"
#include "client/protocol/Fields.h"

namespace zantalia {

// What a server tells of a player: the fields of PlayerFields.def that travel as they are. Each is written if it is
// set.
struct PlayerDetails {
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
    }
};

RECORD(DetailsOf, (int, userid, kTagUser), (PlayerDetails, details, kDBUsers))

// And those of which the record makes something else.
RECORD(PlayerMore, (std::int64_t, time, kDBTime), (int, canShop, kDBCanShop), (int, canBeAsked, kDBCanBeAsked),
       (Long, lockedFeatures, kDBLockedFeatures), (int, secretQuestion, kTagSecretQuestion, ifSet),
       (int, partyTheme, kDBPartyTheme), (int, readyToChange, kDBEvolutionNotifications, ifSet),
       (std::string, title, kDBTitleName, ifSet), (Long, jackpotTry, kDBJackpotTry, ifSet),
       (int, unlockMethod, kDBUnlockMethod, ifSet), (int, tutorial, kDBTutorial, ifSet))

}  // namespace zantalia

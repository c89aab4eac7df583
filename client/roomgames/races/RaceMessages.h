#pragma once
#include <array>
#include <cstdint>

#include "client/protocol/Fields.h"

namespace zantalia {

// How far a race is, by the numbers that travel.
enum class RaceState { Unknown = -1, Waiting, PlaceBets, Started, Finished, RaceResults };

// How the races and the server talk: what the messages and tags of games mean here.
struct RaceMessages {
    static constexpr MsgTag kCustomMessagePlaceFlag = MsgTag::kTagMessageCustomGame1;
    static constexpr MsgTag kCustomMessageRaceStatus = MsgTag::kTagMessageCustomGame2;
    static constexpr MsgTag kCustomMessageFreeze = MsgTag::kTagMessageCustomGame3;
    static constexpr MsgTag kCustomMessageRaceStart = MsgTag::kTagMessageCustomGame4;
    static constexpr MsgTag kCustomMessageRaceFinish = MsgTag::kTagMessageCustomGame5;

    static constexpr Tag kCustomTagFlag = Tag::kTagCustomGame5;

    static constexpr int kLanes = 6;
    // Milliseconds.
    static constexpr double kIceFlight = 400, kBetweenRaces = 5000;
    // Each has a race of its own, and a colour for its name.
    static constexpr std::array<int, 3> FlagItemIDs = {3001497, 3001498, 3001499};
    static constexpr std::array<std::uint32_t, 3> FlagColors = {0xF0B07A, 0xD5DCE8, 0xFFC547};

    static constexpr char kPlace[] = "districts/pier/the_races";
    static constexpr char kIceItem[] = "i/avatars/ministores/shell/throw/ice";

    static RaceState stateOf(int value) {
        return value >= 0 && value <= int(RaceState::RaceResults) ? RaceState(value) : RaceState::Unknown;
    }
};

inline namespace messages {

// Times are milliseconds after the start, 0 before it.
RECORD(RacerNews, (int, lane, kTagSlot), (int, familiar, kTagCustomGame6), (int, finishTime, kTagCustomGame3),
       (int, noFreezeTime, kTagCustomGame2), (int, seed, kTagCustomGame7), (int, place, kTagPosition),
       (int, userid, kTagUser))
RECORD(RacePrizeNews, (int, coins, kTagSize), (int, itemid, kDBItemID), (std::string, url, kDBItemURL, ifSet),
       (std::string, name, kDBName, ifSet))
// A free flag wins none of the prizes, and whoever has one hears of none.
RECORD(RaceStatus, (int, state, kTagGameState), (std::int64_t, start, kTagStart), (int, flag, kTagCustomGame5),
       (std::vector<RacerNews>, racers, kTagCustomGame1), (std::vector<RacePrizeNews>, prizes, kTagPrize),
       (bool, fFree, kTagCustomGame8, ifSet))

// Where somebody puts his flag, or throws his ice.
RECORD(RaceWish, (int, lane, kTagSlot), (int, flag, kTagCustomGame5, ifSet))
// The answer: to him alone if he may not, else to all. Ice holds a crab up for so long.
RECORD(FlagPlaced, (int, userid, kTagUser), (int, lane, kTagSlot), (Kserror, kserror, kTagStatus),
       (int, time, kTagTime, ifSet))
RECORD(IceThrown, (Kserror, kserror, kTagStatus), (int, userid, kTagUser), (int, lane, kTagSlot), (int, time, kTagTime))

}  // namespace messages
}  // namespace zantalia

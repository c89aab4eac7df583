#pragma once
#include <array>
#include <cstdint>

#include "client/protocol/Message.h"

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

    static constexpr Tag kCustomTagRacer = Tag::kTagCustomGame1;
    static constexpr Tag kCustomTagNoFreezeTime = Tag::kTagCustomGame2;
    static constexpr Tag kCustomTagFinishTime = Tag::kTagCustomGame3;
    static constexpr Tag kCustomTagFlag = Tag::kTagCustomGame5;
    static constexpr Tag kCustomTagFamiliar = Tag::kTagCustomGame6;
    static constexpr Tag kCustomTagSeed = Tag::kTagCustomGame7;

    static constexpr int kLanes = 6;
    // Each has a race of its own, and a colour for its name.
    static constexpr std::array<std::int32_t, 3> FlagItemIDs = {3001497, 3001498, 3001499};
    static constexpr std::array<std::uint32_t, 3> FlagColors = {0xF0B07A, 0xD5DCE8, 0xFFC547};

    static constexpr char kPlace[] = "districts/pier/the_races";
    static constexpr char kIceItem[] = "i/avatars/ministores/shell/throw/ice";

    static RaceState stateOf(int value) {
        return value >= 0 && value <= int(RaceState::RaceResults) ? RaceState(value) : RaceState::Unknown;
    }
};

}  // namespace zantalia

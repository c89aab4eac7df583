#pragma once
#include "client/model/RoomMessages.h"

namespace zantalia {
inline namespace messages {

// A shift begins, or the game with the cups: then `start` is the one that hides the bean, from 0. Milliseconds.
RECORD(StartWork, (std::optional<int>, duration, kTagDuration), (std::optional<int>, start, kTagStart),
       (std::optional<int>, least, kTagMin), (std::optional<int>, most, kTagMax), (std::optional<int>, time, kTagTime),
       (std::optional<int>, jobID, kTagJobID))
// `time` is 0 for the game.
RECORD(WorkStarted, (int, userid, kTagUser), (std::optional<int>, start, kTagStart),
       (std::optional<int>, duration, kTagDuration), (std::optional<int>, gameID, kTagGameID), (int, time, kTagTime),
       (std::optional<int>, jobID, kTagJobID))
RECORD(EndWork, (std::optional<int>, start, kTagStart), (std::optional<int>, gameID, kTagGameID),
       (std::optional<int>, jobID, kTagJobID))

// Milliseconds that a guest waits for what he has ordered, and between his reports on the way.
constexpr int kWaitsForCake = 121000, kWaitsForFood = 123000, kReportsEvery = 30000;
// Somebody has waited in vain: so much off the shift.
RECORD(WorkPenalty, (int, userid, kTagUser, ifSet), (int, duration, kTagDuration), (int, jobID, kTagJobID),
       (std::string, text, kTagText, ifSet))
// One of the room's lines, for the player to say.
RECORD(RoomLine, (int, userid, kTagUser), (int, line, kTagID))

// A drink comes to the bar, from the machine if it is fresh. An echo, told apart by room and text.
RECORD(DrinkPoured, (int, userid, kTagUser), (std::string, room, kTagRoomName), (std::string, text, kTagText),
       (int, x, kTagX), (int, y, kTagY), (int, z, kTagZ), (bool, fFresh, kTagAnimation))
inline constexpr char kBarRoom[] = "shipwreck", kPourDrink[] = "pour-drink";

}  // namespace messages
}  // namespace zantalia

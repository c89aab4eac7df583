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

// Milliseconds: how long a guest waits for what he has ordered, how often he complains meanwhile, from when on, and how
// often the thought over his head reddens a little.
constexpr int kWaitsForCake = 121000, kWaitsForFood = 123000;
constexpr int kReportsEvery = 30000, kFirstReport = 60000, kReddensEvery = 550;
// Whoever lets a colleague serve so many guests in a row is not needed in the diner.
constexpr int kTooManyInARow = 5;
// Somebody has waited in vain: so much off the shift.
RECORD(WorkPenalty, (int, userid, kTagUser, ifSet), (int, duration, kTagDuration), (int, jobID, kTagJobID),
       (std::string, text, kTagText, ifSet))
// One of the room's lines, for the player to say.
RECORD(RoomLine, (int, userid, kTagUser), (int, line, kTagID))

// The café's game with cups and a bean, in milliseconds: the barista shows the bean and lowers the cup, the cups change
// places, and somebody has to guess; the others may join him.
struct CupGame {
    static constexpr int kMoves = 10, kSteps = 7, kStep = 75;  // of the room's list, and of each at the most
    static constexpr int kShowsBean = 4000, kLowersCup = 1000, kShuffles = kMoves * kSteps * kStep + 250;
    static constexpr int kPatience = 10000, kOthersMayGuess = 5000, kOnItsWay = 500;
    static constexpr int kLongest = kShowsBean + kLowersCup + kShuffles + kPatience + kLowersCup + kOnItsWay;
};

constexpr double kBarOfMusic = 2400;  // in the garage, as tools/sound/jobs.py plays it
constexpr int kSpeedOnIce = 16000;    // of players; townspeople take their time

// A drink comes to the bar, from the machine if it is fresh. An echo, told apart by room and text.
RECORD(DrinkPoured, (int, userid, kTagUser), (std::string, room, kTagRoomName), (std::string, text, kTagText),
       (int, x, kTagX), (int, y, kTagY), (int, z, kTagZ), (bool, fFresh, kTagAnimation))
inline constexpr char kBarRoom[] = "shipwreck", kPourDrink[] = "pour-drink";

}  // namespace messages
}  // namespace zantalia

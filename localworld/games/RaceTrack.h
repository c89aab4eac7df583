#pragma once
#include <array>
#include <vector>

#include "client/roomgames/races/RaceMessages.h"
#include "localworld/Room.h"
#include "runtime/Json.h"

namespace localworld {

using zantalia::RaceMessages;
using zantalia::RaceState;
class World;
struct Item;

// The crab races for one kind of flag. Once a flag stands, the crabs soon run, and the owners of the first two lanes
// win, whether they are still there or not. Townspeople bet, too, and throw ice, as everybody may once. Who may not
// play for coins has his flag for nothing, and wins nothing.
class RaceTrack : public runtime::Shared {
public:
    static constexpr int kStartAfterFlag = 20000, kFreezeTime = 1500;  // milliseconds

    // `plan` is content/races.json.
    RaceTrack(World& world, const Item& flag, const runtime::Json& plan);

    void arrived(const Ref<Room>& room);
    void left();

    void tellStatus(const Person& person) const;
    Kserror placeFlag(const Person& player, int lane);  // the room hears of it when it went well
    Kserror freeze(int thrower, int lane);              // likewise

private:
    static constexpr int kLanes = RaceMessages::kLanes;
    struct Lane {
        int crab = 0;
        int seed = 0;
        int finish = 0, noFreeze = 0;  // milliseconds after the start; 0 before it
        int owner = 0;
        bool fFree = false;  // the flag
        bool fHasThrown = false;
        double frozenUntil = 0;
    };

    // --- the race, step by step ---
    void newRacers();
    void openBets();
    void plant(int user, int lane);
    void countDown();
    void start();
    void waitForLast();
    void finish();
    void payOut(const Lane& lane) const;
    void rest();
    int placeOf(const Lane& lane) const;  // 0 before it has arrived
    int prizeFor(int place) const;
    bool isFree(const Person& player) const;  // his flag, or the one that he may plant

    // --- townspeople ---
    void invite();
    const Spot* freeSeat() const;
    void sendHome();
    void letTownspeopleBet(double within);
    void bet(int who);
    void throwIce(int who);
    void cheer(int who);
    bool hasPlayers() const;

    void after(double milliseconds, void (RaceTrack::*step)());
    void after(double milliseconds, std::function<void()> what);  // only if the same race is still on
    void tell(MsgTag kind, const auto& news) const {
        if (room_) room_->tell(*messageWith(kind, news));
    }
    void tellStatus() const;

    World& world_;
    const Item& flag_;
    const runtime::Json& plan_;
    const std::string wager_;
    Ref<Room> room_;  // none: nobody watches
    RaceState state_ = RaceState::Waiting;
    std::array<Lane, kLanes> lanes_;
    std::int64_t start_ = 0;  // date, 0 while nobody has bet
    double started_ = 0;
    int race_ = 0;
    std::uint64_t next_ = 0;
};

}  // namespace localworld

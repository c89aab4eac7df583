// At Lowtide Beach two townspeople swim while somebody is there to see it, and now and then one of them dives.
#include "client/model/RoomMessages.h"
#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Timer.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using runtime::Loop;

constexpr char kBeach[] = "districts/boardwalk/beach";
constexpr int kSwimmers[] = {96149, 96143};
constexpr const char* kDives[] = {"dive_flip", "dive_cannonball", "dive_pencil"};
constexpr double kStroke = 7000, kFirstDive = 20000, kBetweenDives = 120000;

class Pool : public runtime::Shared {
public:
    explicit Pool(World& world)
        : world_(world), timer_(runtime::make<runtime::Timer>(kStroke, 0, runtime::Listener(this, &Pool::next))) {}

    void open(const Ref<Room>& room) {
        constexpr double kLongestEvening = kHours;
        if (room_ || !room->plan().spots.contains("pool")) return;
        room_ = room;
        nextDive_ = Clock::now() + kFirstDive;
        for (const int who : kSwimmers) {
            const Spot place = spot("pool");
            world_.inhabitants().goOut(who, room_, Clock::now() + kLongestEvening, &place);
        }
        timer_->start();
    }

private:
    Spot spot(const std::string& name) const { return room_->plan().spots.at(name).somewhere(); }

    void next() {
        constexpr int kSwimming = 2500;
        if (std::ranges::none_of(room_->people(), &Person::fPlayer)) return close();
        if (!room_->person(diver_)) diver_ = 0;  // somebody has called him away
        for (const int who : kSwimmers) {
            Person* swimmer = room_->person(who);
            if (!swimmer || who == diver_) continue;
            if (!diver_ && Clock::now() >= nextDive_) {
                dive(*swimmer);
            } else if (Chance::part() < 0.6) {
                swimmer->walk(spot("pool"), kSwimming);
            }
        }
    }

    // To the ladder, up, to the end of the board, and off.
    void dive(Person& who) {
        constexpr int kClimbing = 2500;
        constexpr double kBreath = 900, kUnderWater = 4000;
        diver_ = who.id();
        nextDive_ = Clock::now() + kBetweenDives;
        double time = go(who, 0, "ladder", zantalia::kWalkingSpeed);
        time = go(who, time, "board_top", kClimbing);
        time = go(who, time, "board_end", 4000) + kBreath;
        after(time, [this](Person& diver) {
            const char* jump = Chance::oneOf(kDives);
            room_->tell(*messageWith(MsgTag::kTagMessageStartAnimation,
                                     zantalia::StartAnimation{.userid = diver.id(), .animation = jump, .degrees = 90}));
        });
        after(time + kUnderWater, [this](Person& diver) {
            diver.put(spot("dive_finish"));  // every program has seen him come up there
            diver_ = 0;
        });
    }

    // After so many milliseconds; tells when he is there.
    double go(const Person& who, double time, const std::string& place, int speed) {
        const Spot to = spot(place);
        const Spot from = time == 0 ? who.at() : last_;
        after(time, [to, speed](Person& diver) { diver.walk(to, speed); });
        last_ = to;
        return time + walkTime(from.distance(to), speed) + 200;
    }

    void after(double milliseconds, const std::function<void(Person&)>& what) {
        Loop::get().callAt(Clock::now() + milliseconds, {this, [this, what] {
                                                             Person* diver = room_ ? room_->person(diver_) : nullptr;
                                                             if (diver) what(*diver);
                                                         }});
    }

    void close() {
        timer_->stop();
        for (const int who : kSwimmers) {
            if (room_->person(who)) world_.inhabitants().comeHome(who);
        }
        diver_ = 0;
        room_ = nullptr;
    }

    World& world_;
    Ref<runtime::Timer> timer_;
    Ref<Room> room_;  // none: nobody is there to see it
    double nextDive_ = 0;
    int diver_ = 0;
    Spot last_;
};

}  // namespace

static const World::Entry kPoolAnswers([](World& world) {
    world.onArrival([pool = runtime::make<Pool>(world)](Person& person) {
        if (person.room()->path() == kBeach) pool->open(Ref<Room>(person.room()));
    });
});

}  // namespace localworld

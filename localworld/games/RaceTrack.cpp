#include "localworld/games/RaceTrack.h"

#include <algorithm>
#include <numeric>

#include "client/core/text/StringUtils.h"
#include "client/model/RoomMessages.h"
#include "client/roomgames/races/RaceLanes.h"
#include "localworld/Catalogue.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Person.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Players.h"
#include "localworld/games/Wagers.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;
using runtime::Clock;
using runtime::Json;
using runtime::Loop;
static constexpr double kShortestRun = 14000, kLongestRun = 19000;
static constexpr double kLastQuarter = 0.16;  // of the slowest run: much less, and crabs would run backwards
static constexpr double kResultsAfterLast = 2000, kNewRacersAfter = 1000,
                        kBetsAfter = zantalia::RaceMessages::kBetweenRaces - kNewRacersAfter;
static constexpr std::size_t kTownspeople = 3;

RaceTrack::RaceTrack(World& world, const Item& flag, const Json& plan)
    : world_(world), flag_(flag), plan_(plan), wager_("races " + std::to_string(flag.id)) {
    newRacers();
    state_ = RaceState::PlaceBets;
}

void RaceTrack::arrived(const Ref<Room>& room) {
    if (room_) return;
    room_ = room;
    invite();
    if (state_ == RaceState::PlaceBets) openBets();
}

void RaceTrack::left() {
    if (!room_ || hasPlayers()) return;
    sendHome();
    room_ = nullptr;
}

bool RaceTrack::hasPlayers() const {
    return room_ && std::ranges::any_of(room_->people(), [](const Ref<Person>& one) { return one->fPlayer; });
}

// --- the race, step by step ---

void RaceTrack::newRacers() {
    std::vector<int> crabs;
    for (const Json& crab : plan_["crabs"]) crabs.push_back(int(crab.integer()));
    ++race_;
    start_ = 0;
    for (Lane& lane : lanes_) {
        const auto chosen = crabs.begin() + Chance::below(std::ssize(crabs));
        lane = {.crab = *chosen, .seed = 1 + Chance::below(1 << 30)};
        crabs.erase(chosen);
    }
}

void RaceTrack::openBets() {
    constexpr double kTownspeopleWait = 25000;
    state_ = RaceState::PlaceBets;
    tellStatus();
    if (!room_) return;
    invite();
    if (!start_) letTownspeopleBet(kTownspeopleWait);
}

Kserror RaceTrack::placeFlag(const Person& player, int lane) {
    if (state_ != RaceState::PlaceBets) return Kserror::TooLate;
    if (lane < 0 || lane >= kLanes) return Kserror::UnexpectedError;
    if (std::ranges::count(lanes_, player.id(), &Lane::owner)) return Kserror::NotPossible;
    if (lanes_[std::size_t(lane)].owner) return Kserror::InUse;
    const bool fFree = isFree(player);
    if (!fFree && !world_.wagers().take(player.id(), wager_, flag_.coins)) return Kserror::InsufficientMoney;
    world_.store().putsBack(lanes_);
    lanes_[std::size_t(lane)].fFree = fFree;
    plant(player.id(), lane);
    return Kserror::Success;
}

void RaceTrack::plant(int user, int lane) {
    lanes_[std::size_t(lane)].owner = user;
    tell(RaceMessages::kCustomMessagePlaceFlag, FlagPlaced{user, lane});
    world_.store().whenKept([this] { countDown(); });
}

// The time runs from the first flag on.
void RaceTrack::countDown() {
    constexpr double kOthersFollow = 3000;
    if (start_) return;
    start_ = Clock::date() + kStartAfterFlag;
    tellStatus();
    after(kStartAfterFlag, &RaceTrack::start);
    letTownspeopleBet(kOthersFollow);
}

void RaceTrack::start() {
    std::array<double, kLanes> runs;
    for (double& run : runs) run = Chance::between(kShortestRun, kLongestRun);
    const double lastQuarter = kLastQuarter * std::ranges::max(runs);
    for (std::size_t i = 0; i < lanes_.size(); ++i) {
        lanes_[i].finish = int(runs[i]);
        lanes_[i].noFreeze = int(runs[i] - lastQuarter);
    }
    state_ = RaceState::Started;
    started_ = Clock::now();
    tellStatus();
    waitForLast();
    for (const Lane& lane : lanes_) {
        const Person* owner = world_.person(lane.owner);
        if (!owner || owner->fPlayer) continue;
        after(Chance::between(2500, 8000), [this, who = lane.owner] { throwIce(who); });
        after(Chance::between(4000, 13000), [this, who = lane.owner] { cheer(who); });
    }
}

void RaceTrack::waitForLast() {
    const int last = std::ranges::max(lanes_, {}, &Lane::finish).finish;
    after(started_ + last + kResultsAfterLast - Clock::now(), &RaceTrack::finish);
}

int RaceTrack::placeOf(const Lane& lane) const {
    const bool fArrived = lane.finish && Clock::now() >= started_ + lane.finish;
    if (!fArrived) return 0;
    return 1 + int(std::ranges::count_if(lanes_, [&](const Lane& other) { return other.finish < lane.finish; }));
}

// Of what all six flags cost, somewhat more than half comes back. Ice in the right moment does the rest, but hardly
// more: two friends who throw theirs as well as one can still lose a little, and a few coins are all that others with
// free flags can win for somebody.
int RaceTrack::prizeFor(int place) const {
    return place == 1 ? flag_.coins * 11 / 5 : place == 2 ? flag_.coins * 6 / 5 : 0;
}

bool RaceTrack::isFree(const Person& player) const {
    const auto own = std::ranges::find(lanes_, player.id(), &Lane::owner);
    return own == lanes_.end() ? !mayGamble(world_, player.account) : own->fFree;
}

// One change. Where it can't be kept, as the disk is full, the race ends once there is room.
void RaceTrack::finish() {
    constexpr double kTriesAgain = 5000;
    after(kTriesAgain, &RaceTrack::finish);
    world_.store().together([this] {
        state_ = RaceState::Finished;
        tellStatus();
        for (const Lane& lane : lanes_) payOut(lane);
    });
    after(kNewRacersAfter, &RaceTrack::rest);
}

void RaceTrack::payOut(const Lane& lane) const {
    if (!world_.accounts().find(lane.owner)) return;
    const int place = placeOf(lane), coins = lane.fFree ? 0 : prizeFor(place);
    world_.wagers().pay(lane.owner, wager_, coins);
    if (room_ && room_->person(lane.owner)) return;  // he has seen it
    const std::string crab = world_.texts(lane.owner).text(world_.catalogue().item(lane.crab)->name);
    tellNews(world_, lane.owner, coins ? "races.told.won" : "races.told",
             {crab, std::to_string(place), zantalia::StringUtils::formatInteger(coins, ",")});
}

void RaceTrack::rest() {
    newRacers();
    state_ = RaceState::Waiting;
    tellStatus();
    after(kBetsAfter, &RaceTrack::openBets);
}

Kserror RaceTrack::freeze(int thrower, int lane) {
    const auto own = std::ranges::find(lanes_, thrower, &Lane::owner);
    if (state_ != RaceState::Started || lane < 0 || lane >= kLanes || own == lanes_.end() || own->fHasThrown)
        return Kserror::UnexpectedError;
    Lane& hit = lanes_[std::size_t(lane)];
    if (&hit == &*own || Clock::now() < hit.frozenUntil) return Kserror::InUse;
    if (Clock::now() >= started_ + hit.noFreeze) return Kserror::TooLate;
    own->fHasThrown = true;
    hit.frozenUntil = Clock::now() + kFreezeTime;
    hit.finish += kFreezeTime;
    hit.noFreeze += kFreezeTime;
    tell(RaceMessages::kCustomMessageFreeze, IceThrown{Kserror::Success, thrower, lane, kFreezeTime});
    tellStatus();
    waitForLast();
    return Kserror::Success;
}

// --- townspeople ---

void RaceTrack::invite() {
    constexpr double kLongestStay = kHours;
    std::size_t here = 0;
    for (const Json& one : plan_["people"]) here += room_->person(int(one["user"].integer())) ? 1 : 0;
    for (const Json& one : plan_["people"]) {
        const int who = int(one["user"].integer());
        if (here >= kTownspeople) return;
        if (room_->person(who)) continue;
        here += world_.inhabitants().goOut(who, room_, Clock::now() + kLongestStay, freeSeat()) ? 1 : 0;
    }
}

// Half of them are left to players.
const Spot* RaceTrack::freeSeat() const {
    std::vector<int> seats(room_->slots().size());
    std::iota(seats.begin(), seats.end(), 0);
    const auto free = std::size_t(std::ranges::count(room_->slots(), 0));
    const int seat = 2 * free > seats.size() ? room_->roomiestOf(seats, nullptr) : -1;
    return seat < 0 ? nullptr : &room_->plan().slots[std::size_t(seat)].at;
}

void RaceTrack::sendHome() {
    for (const Json& one : plan_["people"]) {
        const int who = int(one["user"].integer());
        if (room_->person(who)) world_.inhabitants().comeHome(who);
    }
}

// The first of them at that time, the others soon after.
void RaceTrack::letTownspeopleBet(double within) {
    std::size_t betting = 0;
    for (const Json& one : plan_["people"]) {
        const int who = int(one["user"].integer());
        if (!room_ || !room_->person(who) || betting == kTownspeople) continue;
        after(within + Chance::between(3500, 5000) * double(betting++), [this, who] { bet(who); });
    }
}

void RaceTrack::bet(int who) {
    std::vector<int> free;
    for (int lane = 0; lane < kLanes; ++lane) {
        if (!lanes_[std::size_t(lane)].owner) free.push_back(lane);
    }
    const auto hasOne = [this](int user) { return std::ranges::count(lanes_, user, &Lane::owner) > 0; };
    if (state_ != RaceState::PlaceBets || !room_ || !room_->person(who) || hasOne(who)) return;
    // Players who are here may still want one. If none of them plants, there is a race all the same.
    const auto players = std::ranges::count_if(
        room_->people(), [&](const Ref<Person>& one) { return one->fPlayer && !hasOne(one->id()); });
    if (std::ssize(free) > std::clamp(int(players), 1, kLanes - 1)) plant(who, Chance::oneOf(free));
}

void RaceTrack::throwIce(int who) {
    std::vector<int> targets;
    for (int lane = 0; lane < kLanes; ++lane) {
        const Lane& target = lanes_[std::size_t(lane)];
        const bool fInTime = Clock::now() + RaceMessages::kIceFlight < started_ + target.noFreeze;
        if (target.owner != who && fInTime && Clock::now() >= target.frozenUntil) targets.push_back(lane);
    }
    if (!room_ || !room_->person(who) || targets.empty()) return;
    const int lane = Chance::oneOf(targets);
    const runtime::Point from = zantalia::RaceLanes::getStart(lane), to = zantalia::RaceLanes::getEnd(lane);
    const double way = 0.75 * (Clock::now() - started_) / lanes_[std::size_t(lane)].noFreeze;
    tell(MsgTag::kTagMessageEcho,
         zantalia::Echo{
             .userid = who,
             .text = "throw",
             .url = RaceMessages::kIceItem,
             .x = int(from.x + way * (to.x - from.x)),
             .y = int(to.y),
             .count = 1});
    freeze(who, lane);
}

void RaceTrack::cheer(int who) {
    const Person* fan = room_ ? room_->person(who) : nullptr;
    const auto lane = std::ranges::find(lanes_, who, &Lane::owner);
    if (!fan || lane == lanes_.end()) return;
    const Json& cheers = plan_["cheers"];
    std::string line = Chance::oneOf(cheers).text();
    const std::string crab = world_.texts().text(world_.catalogue().item(lane->crab)->name);
    if (const std::size_t at = line.find("{0}"); at != line.npos) line.replace(at, 3, crab);
    fan->chat(line);
}

// --- telling and waiting ---

void RaceTrack::tellStatus() const {
    if (!room_) return;
    for (const Ref<Person>& one : room_->people()) tellStatus(*one);
}

void RaceTrack::tellStatus(const Person& person) const {
    if (!person.town) return;
    RaceStatus status{int(state_), start_, flag_.id};
    for (int i = 0; i < kLanes; ++i) {
        const Lane& lane = lanes_[std::size_t(i)];
        status.racers.push_back({i, lane.crab, lane.finish, lane.noFreeze, lane.seed, placeOf(lane), lane.owner});
    }
    status.fFree = isFree(person);
    if (!status.fFree) {
        for (int place : {1, 2}) status.prizes.push_back({prizeFor(place)});
    }
    person.town->send(*messageWith(RaceMessages::kCustomMessageRaceStatus, status));
}

void RaceTrack::after(double milliseconds, void (RaceTrack::*step)()) {
    Loop::get().cancel(next_);
    next_ = Loop::get().callAt(Clock::now() + milliseconds, {this, step});
}

void RaceTrack::after(double milliseconds, std::function<void()> what) {
    Loop::get().callAt(Clock::now() + milliseconds, {this, [this, what = std::move(what), race = race_] {
                                                         if (race == race_) what();
                                                     }});
}

}  // namespace localworld

// The room in which a contest is voted on.
#include "localworld/answers/Runway.h"

#include <algorithm>
#include <cmath>

#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/Rooms.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;
using runtime::Clock;
using runtime::Loop;
using zantalia::Candidates;
using zantalia::ContestRecord;
using zantalia::ContestVote;
using zantalia::ContestVotes;
using zantalia::Echo;

namespace {

constexpr const char* kRunway = "districts/soho/catwalk";
constexpr std::string_view kForAll = "buyroom:";
constexpr double kVoting = 1000 * Candidates::kTimeBetweenCandidatesInSeconds, kEmptyStage = 4000;
constexpr double kFirstPair = 5000, kPopcornAfter = 14000, kLongestEvening = 2 * kHours;
constexpr double kGoodTaste = 0.7;

}  // namespace

Runway::Runway(World& world, Ref<Contests> contests, Ref<Room> room)
    : world_(world),
      contests_(std::move(contests)),
      room_(std::move(room)),
      contest_(
          room_->details().has(Tag::kDBContestID) && contests_->exists(room_->details().getInteger(Tag::kDBContestID))
              ? room_->details().getInteger(Tag::kDBContestID)
              : contests_->voting()) {
    const Spot seat = room_->plan().entry("");  // programs seat the audience themselves
    for (const runtime::Json& who : contests_->plan()["audience"]) {
        world_.inhabitants().goOut(int(who.integer()), room_, Clock::now() + kLongestEvening, &seat);
    }
    Loop::get().callAt(Clock::now() + kFirstPair, {this, &Runway::next});
}

bool Runway::hasPlayers() const {
    return std::ranges::any_of(room_->people(), [](const Ref<Person>& one) { return one->fPlayer; });
}

void Runway::close() {
    if (std::exchange(fOver_, true)) return;
    for (const runtime::Json& who : contests_->plan()["audience"]) {
        if (room_->person(int(who.integer()))) world_.inhabitants().comeHome(int(who.integer()));
    }
}

// The audience is free for the next show.
void Runway::left() {
    if (!hasPlayers()) close();
}

// Somebody is always generous.
void Runway::arrived(const Person& player) {
    waiting_.insert(player.id());
    tellStatus(&player);
    // Who comes between two pairs sees the next one soon.
    constexpr double kTimeToVote = 5000;
    if (Clock::now() < pairUntil_ - kTimeToVote) tellPair(player);
    Loop::get().callAt(
        Clock::now() + kPopcornAfter,
        {this, [this, user = player.id(), came = Clock::now()] {
             constexpr double kSitsDown = 5000;
             if (given_ > came + kSitsDown) return;  // with those who came just before him
             const auto& people = room_->people();
             const auto giver = std::ranges::find_if(people, [](const auto& one) { return !one->fPlayer; });
             if (!room_->person(user) || giver == people.end()) return;
             given_ = Clock::now();
             const std::string text = std::string(kForAll) + std::to_string(zantalia::kRunwayPopcorn);
             room_->tell(*messageWith(MsgTag::kTagMessageEcho, Echo{(*giver)->id(), text}));
         }});
}

void Runway::tellStatus(const Person* only) {
    const zantalia::ContestNews news{contests_->now(), {contests_->record(contest_)}};
    const Ref<Message> status = messageWith(MsgTag::kTagMessageVotingContestStatus, news);
    if (!only) {
        room_->tell(*status);
    } else if (only->town) {
        only->town->send(*status);
    }
}

// --- pairs ---

void Runway::next() {
    if (!hasPlayers()) return close();
    contests_->goOn();
    const ContestRecord record = contests_->record(contest_);
    if (std::exchange(round_, record.dbRound) != record.dbRound || record.dbStatus != ContestRecord::kVoting)
        tellStatus();
    if (record.dbStatus != ContestRecord::kVoting) return;
    choosePair();
    Loop::get().callAt(Clock::now() + kVoting + kEmptyStage, {this, &Runway::next});
}

// Who has come to see himself, sees himself soon.
void Runway::choosePair() {
    std::vector<Contests::Entry> all = contests_->alive(contest_);
    if (all.size() < 2) return;
    Chance::shuffle(all, Chance::series());
    const auto own = std::ranges::find_if(all, [&](const auto& one) { return waiting_.contains(one.player); });
    if (own > all.begin() + 1 && own != all.end()) std::swap(all[0], *own);
    waiting_.clear();
    votes_.clear();
    std::copy_n(all.begin(), 2, pair_);
    pairUntil_ = Clock::now() + kVoting;
    for (const Ref<Person>& one : room_->people()) tellPair(*one);
    letThemVote();
}

void Runway::tellPair(const Person& to) const {
    if (!to.town) return;
    const zantalia::EntrantPair pair{{contests_->entrant(pair_[0], to.id()), contests_->entrant(pair_[1], to.id())}};
    const int secondsLeft = int(std::ceil((pairUntil_ - Clock::now()) / 1000));
    to.town->send(*messageWith(MsgTag::kTagMessageGetCandidates, Candidates{contest_, 1, {pair}, secondsLeft}));
}

void Runway::letThemVote() {
    const bool fFirstBetter = pair_[0].charm > pair_[1].charm;
    for (const Ref<Person>& one : room_->people()) {
        if (one->fPlayer) continue;
        const bool fFirst = (Chance::part() < kGoodTaste) == fFirstBetter;
        const std::int64_t plus = pair_[fFirst ? 0 : 1].id;
        Loop::get().callAt(Clock::now() + Chance::between(0.15 * kVoting, 0.75 * kVoting),
                           {this, [this, who = one->id(), plus] {
                                if (!room_->person(who)) return;
                                count(who, plus);
                                tellVote(who, plus);
                            }});
    }
}

// --- votes ---

// The last one counts. Nobody judges himself.
void Runway::count(int voter, std::int64_t plus) {
    const bool fOwn = std::ranges::count(pair_, voter, &Contests::Entry::player) > 0;
    const auto other = [&](std::int64_t one) { return one == pair_[0].id ? pair_[1].id : pair_[0].id; };
    const auto [vote, fNew] = votes_.try_emplace(voter, 0);
    if (vote->second && !fOwn) contests_->vote(other(vote->second), vote->second);
    vote->second = plus;
    if (plus && !fOwn) contests_->vote(plus, other(plus));
}

void Runway::tellVote(int voter, std::int64_t plus) const {
    ContestVote vote{.userid = voter};
    if (plus) vote.plus = {Long::from64(plus)};
    room_->tell(*messageWith(MsgTag::kTagMessageVoteInContest, ContestVotes{contest_, plus != 0, {vote}}));
}

void Runway::vote(Person& voter, const ContestVotes& asked) {
    if (asked.votes.empty() || asked.contest != contest_ || !pair_[0].id) return;
    const ContestVote& vote = asked.votes[0];
    const std::int64_t plus = asked.fForOne.value_or(false) && vote.plus ? vote.plus->id.to64() : 0;
    if (plus && plus != pair_[0].id && plus != pair_[1].id) return;
    const bool fFirst = !votes_.contains(voter.id());
    count(voter.id(), plus);
    tellVote(voter.id(), plus);
    if (fFirst) world_.did(voter, "contest(vote)");
}

// --- all rooms ---

Runways::Runways(World& world, Ref<Contests> contests) : world_(world), contests_(std::move(contests)) {
    world.onRoom(kRunway, &World::asWished);
    world.onArrival({[this](Person& player) { arrived(player); }});
    world.onDeparture([this](Person&, Room& room) {
        if (const auto show = shows_.find(&room); show != shows_.end()) show->second->left();
    });
    world.onDeed("pay", [this](Person& player, int pack) {
        world_.store().putsBack(packs_);
        ++packs_[{player.id(), pack}];
    });
    // A round for all is announced by who has paid it.
    world.on(kRunway, MsgTag::kTagMessageEcho, [this](Connection& by, const Question<Echo>& asked) {
        if (asked.text.starts_with(kForAll)) {
            int& paid = packs_[{by.person()->id(), std::atoi(asked.text.c_str() + kForAll.size())}];
            if (asked.userid != by.person()->id() || paid == 0) return;
            --paid;
        }
        relayEcho(world_, by, asked);
        // Nothing else tells of what is thrown from its own bar.
        const bool fRose = asked.text == "throw" && asked.url.ends_with("rose");
        if (fRose && asked.userid == by.person()->id()) world_.did(*by.person(), "throw(2026500)");
    });
}

void Runways::arrived(Person& player) {
    std::erase_if(shows_, [](const auto& show) { return show.second->isOver(); });
    if (player.room()->path() != kRunway) return;
    Ref<Runway>& show = shows_[player.room()];
    if (!show) show = runtime::make<Runway>(world_, contests_, Ref<Room>(player.room()));
    show->arrived(player);
}

void Runways::vote(Person& voter, const ContestVotes& asked) {
    const auto show = shows_.find(voter.room());
    if (show != shows_.end()) show->second->vote(voter, asked);
}

void Runways::tellStatus() {
    for (const auto& [room, show] : shows_) show->tellStatus();
}

}  // namespace localworld

#pragma once
#include <map>
#include <set>

#include "localworld/Contests.h"
#include "localworld/Person.h"

namespace localworld {

// The show in one room: pair after pair, some people who watch, and everybody's votes.
class Runway : public runtime::Shared {
public:
    Runway(World& world, Ref<Contests> contests, Ref<Room> room);

    void arrived(const Person& player);
    void left();
    void vote(Person& voter, const zantalia::ContestVotes& asked);
    void tellStatus(const Person* only = nullptr);
    bool isOver() const { return fOver_; }

private:
    void next();
    void choosePair();
    void tellPair(const Person& to) const;
    void letThemVote();
    void count(int voter, std::int64_t plus);
    void tellVote(int voter, std::int64_t plus) const;
    void close();
    bool hasPlayers() const;

    World& world_;
    Ref<Contests> contests_;
    const Ref<Room> room_;
    const int contest_;
    int round_ = 0;
    Contests::Entry pair_[2];
    double pairUntil_ = 0;
    double given_ = 0;                   // popcorn for all
    std::map<int, std::int64_t> votes_;  // on this pair: 0 for neither
    std::set<int> waiting_;              // players who have not seen themselves yet
    bool fOver_ = false;
};

class Runways : public runtime::Shared {
public:
    Runways(World& world, Ref<Contests> contests);
    void vote(Person& voter, const zantalia::ContestVotes& asked);
    void tellStatus();

private:
    void arrived(Person& player);

    World& world_;
    Ref<Contests> contests_;
    std::map<const Room*, Ref<Runway>> shows_;
    std::map<std::pair<int, int>, int> packs_;  // paid for the whole room, by player and item
};

}  // namespace localworld

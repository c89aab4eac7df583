#pragma once
#include <optional>
#include <vector>

#include "client/protocol/MessageField.h"

namespace zantalia {

class CasinoGameCat;
class KunlockGroup;
class Player;

// One of the stakes that a casino game is played for, in coins.
class BetRange {
public:
    enum Groups { All = 1, Levels = 2, Both = 3 };  // to which unlock groups it is offered

    constexpr BetRange(int number, int min, int max, int lock, Groups groups = Both, int detail = -1)
        : min(min), max(max), lock(lock), number_(number), groups_(groups), detail_(detail < 0 ? number : detail) {}

    int min, max;
    int lock;  // the bet limit from which it is within reach

    int number() const { return number_; }
    int detail() const { return detail_; }
    bool isAvailableToGroup(const KunlockGroup* group) const;
    bool isLocked(const CasinoGameCat& category, const Player& player) const;
    double coinsNeeded(const CasinoGameCat& category) const;  // in the purse, while it is locked
    bool isLockedByMoney(double amount) const;
    // A tenth of the purse.
    static double getBetLimit(const Player& player);

private:
    friend class GameLock;
    int number_;
    Groups groups_;
    int detail_;
};

// From which level, and for which stakes, a casino game is open.
class GameLock {
public:
    static const std::vector<GameLock>& all();
    static const GameLock* fromGameid(int id);  // the first of that number, or none

    int getMinLevel() const { return levelMin_; }
    std::vector<const BetRange*> getBetRanges(const Player& player) const;
    bool isLocked(const CasinoGameCat& category, const Player& player) const;
    bool isBetLimitLocked(const Player& player) const;
    bool isLevelLocked(const Player& player) const;
    // What the game's room reads from its place details; some need none.
    std::optional<MessageField> detailOf(const BetRange& range) const;

    // What the room is told of a stake: the number of its list of bets, its price, the kind of table.
    enum class Told { List, Price, LongPrice, Table, Nothing };
    GameLock(int gameid, int levelMin, std::vector<BetRange> betRanges, Told told = Told::List)
        : gameid_(gameid), levelMin_(levelMin), betRanges_(std::move(betRanges)), told_(told) {}

private:
    int gameid_, levelMin_;
    std::vector<BetRange> betRanges_;
    Told told_;
};

}  // namespace zantalia

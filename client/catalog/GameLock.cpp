#include "client/catalog/GameLock.h"

#include <algorithm>

#include "client/catalog/CasinoGameCat.h"
#include "client/model/KunlockGroup.h"
#include "client/model/Player.h"

namespace zantalia {

// --- the ladders ---

using Told = GameLock::Told;
struct Ladder {
    Ladder(std::initializer_list<BetRange> ranges = {}, Told told = Told::List) : ranges(ranges), told(told) {}
    std::vector<BetRange> ranges;
    Told told;
};
static constexpr BetRange::Groups A = BetRange::All, B = BetRange::Levels;

static const Ladder kA = {{5, 500, 1000, 500, A},      {6, 2000, 4000, 4000, A}, {7, 5000, 10000, 10000, A},
                          {1, 10000, 20000, 10000, B}, {2, 30000, 50000, 50000}, {3, 50000, 100000, 100000, B},
                          {4, 150000, 250000, 250000}};
static const Ladder kATest = {{6, 500, 1000, 500, A, 5},   {7, 2000, 4000, 4000, A, 6}, {8, 5000, 10000, 10000, A, 7},
                              {1, 10000, 20000, 10000, B}, {2, 30000, 50000, 50000, B}, {3, 50000, 100000, 100000},
                              {4, 150000, 250000, 250000}};
static const Ladder kB = {{6, 500, 1000, 500, A},      {1, 1500, 2500, 1500, B},      {7, 2000, 4000, 4000, A},
                          {2, 3000, 5000, 5000, B},    {8, 5000, 10000, 10000, A},    {3, 10000, 20000, 20000, B},
                          {9, 30000, 50000, 50000, A}, {4, 50000, 100000, 100000, B}, {5, 150000, 250000, 250000}};
static const Ladder kC = {{1, 500, 1000, 500},
                          {2, 2000, 4000, 4000},
                          {3, 5000, 10000, 10000},
                          {4, 30000, 50000, 50000},
                          {5, 150000, 250000, 250000}};
static const Ladder kCEasy = {{1, 500, 1000, 500},
                              {2, 2000, 4000, 4000},
                              {3, 5000, 10000, 10000},
                              {4, 30000, 50000, 50000},
                              {5, 150000, 250000, 150000}};
static const Ladder kD = {{5, 500, 1000, 500, A},     {6, 2000, 4000, 4000, A}, {1, 5000, 10000, 5000, B},
                          {1, 5000, 10000, 10000, A}, {2, 30000, 50000, 50000}, {3, 50000, 100000, 100000, B},
                          {4, 150000, 250000, 250000}};
static const Ladder kE = {{5, 500, 1000, 500, A},        {6, 2000, 4000, 4000, A},    {1, 3000, 5000, 3000, B},
                          {7, 5000, 10000, 10000, A},    {2, 10000, 20000, 20000, B}, {8, 30000, 50000, 50000, A},
                          {3, 50000, 100000, 100000, B}, {4, 150000, 250000, 250000}};
static const Ladder kF = {{5, 500, 1000, 500, A},  {1, 2000, 4000, 2000, B}, {1, 2000, 4000, 4000, A},
                          {2, 5000, 10000, 10000}, {3, 30000, 50000, 50000}, {4, 150000, 250000, 250000}};
static const Ladder kFSix = {{6, 500, 1000, 500, A, 5}, {1, 2000, 4000, 2000, B}, {1, 2000, 4000, 4000, A},
                             {2, 5000, 10000, 10000},   {3, 30000, 50000, 50000}, {4, 150000, 250000, 250000}};
static const Ladder kFLow = {{1, 500, 1000, 500, A},  {2, 2000, 4000, 2000, B}, {2, 2000, 4000, 4000, A},
                             {3, 5000, 10000, 10000}, {4, 30000, 50000, 50000}, {5, 150000, 250000, 250000}};
static const Ladder kJewel = {{5, 450, 900, 450, A}, {1, 1800, 3600, 1800, B}, {1, 1800, 3600, 3600, A},
                              {2, 4500, 9000, 9000}, {3, 27000, 45000, 45000}, {4, 135000, 225000, 225000}};
static const Ladder kMermaid = {{5, 450, 900, 450, A},      {6, 1800, 3600, 3600, A}, {7, 4500, 9000, 9000, A},
                                {1, 9000, 18000, 9000, B},  {2, 27000, 45000, 45000}, {3, 45000, 90000, 90000, B},
                                {4, 135000, 225000, 225000}};
static const Ladder kFishing = {{5, 450, 900, 450, A},      {6, 1800, 3600, 3600, A}, {1, 3000, 6000, 3000, B},
                                {7, 4500, 9000, 9000, A},   {2, 27000, 45000, 45000}, {3, 75000, 105000, 105000, B},
                                {4, 135000, 225000, 225000}};
static const Ladder kLostRuins = {{5, 450, 900, 450, A},      {6, 1800, 3600, 3600, A}, {1, 4500, 9000, 4500, B},
                                  {1, 4500, 9000, 9000, A},   {2, 27000, 45000, 45000}, {3, 45000, 90000, 90000, B},
                                  {4, 135000, 225000, 225000}};
static const Ladder kSugar = {{1, 450, 900, 450},
                              {2, 1800, 3600, 3600},
                              {3, 4500, 9000, 9000},
                              {4, 27000, 45000, 45000},
                              {5, 135000, 225000, 225000}};
// The last number is what the room is told.
static constexpr auto Both = BetRange::Both;
static const Ladder kVideo({{1, 1000, 5000, 1000, Both, 1000},
                            {2, 10000, 50000, 50000, Both, 10000},
                            {3, 100000, 500000, 500000, Both, 100000}},
                           Told::Price);
static const Ladder kVideoHigh({{1, 2000, 10000, 2000, Both, 2000},
                                {2, 20000, 100000, 100000, Both, 20000},
                                {3, 200000, 1000000, 1000000, Both, 200000}},
                               Told::Price);
static const Ladder kTables({{1, 100, 250000, 100, Both, 0}, {2, 5000, 1000000, 1000000, Both, 1}}, Told::Table);
static const Ladder kTablesSolo({{1, 100, 250000, 100, Both, 2}, {2, 5000, 1000000, 1000000, Both, 3}}, Told::Table);
static const Ladder kCards({{1, 10000, 200000, 10000, Both, 6}}, Told::Table);
static const Ladder kSolo({{1, 1000, 5000000, 1000}}, Told::Nothing);
static const Ladder kBingo({{1, 1000, 1000, 1000, Both, 1000},
                            {2, 5000, 5000, 5000, Both, 5000},
                            {3, 25000, 25000, 25000, Both, 25000},
                            {4, 125000, 125000, 125000, Both, 125000}},
                           Told::LongPrice);
static const Ladder kPixies({{1, 2000, 1000000, 2000, Both, 2000}}, Told::LongPrice);
static const Ladder kSports({{1, 5000, 5000, 1500, Both, 5000},
                             {2, 50000, 50000, 50000, Both, 50000},
                             {3, 1000000, 1000000, 1000000, Both, 1000000}},
                            Told::LongPrice);
static const Ladder kRoz({{1, 100, 1000000000, 1000}}, Told::Nothing);
static const Ladder kDaily({{1, 10000, 10000000, 1500}}, Told::Nothing);
static const Ladder kNone;

// The same stakes, counted from 1.
static Ladder numbered(const Ladder& ladder) {
    Ladder counted;
    for (const BetRange& range : ladder.ranges) {
        const BetRange::Groups groups = !range.isAvailableToGroup(&KunlockGroup::ByLevel)       ? A
                                        : !range.isAvailableToGroup(&KunlockGroup::AllUnlocked) ? B
                                                                                                : Both;
        counted.ranges.emplace_back(int(counted.ranges.size()) + 1, range.min, range.max, range.lock, groups);
    }
    return counted;
}

const std::vector<GameLock>& GameLock::all() {
    static std::vector<GameLock> all;
    if (!all.empty()) return all;
    const auto add = [](int game, int level, const Ladder& ladder) {
        if (level) all.emplace_back(game, level, ladder.ranges, ladder.told);
    };
#define LOCK(game, level, ladder) add(game, level, ladder);
#define CASINO(row, id, flags, world, table, name, icon, status, multiplier, rank, room, cat, editions, level, ladder, \
               ...)                                                                                                    \
    add(id, level, ladder);
#include "client/model/Games.def"
    return all;
}

// --- one range ---

bool BetRange::isAvailableToGroup(const KunlockGroup* group) const {
    if (group == &KunlockGroup::AllUnlocked) return groups_ & All;
    return group == &KunlockGroup::ByLevel && (groups_ & Levels);
}

double BetRange::getBetLimit(const Player& player) {
    constexpr double kAlways = 1000;
    return std::max(kAlways, player.money.toNumber() / 10);
}

// To the card table one brings chips, and keeps what is left of them.
bool BetRange::isLocked(const CasinoGameCat& category, const Player& player) const {
    return lock > (category == CasinoGameCat::kPoker() ? player.money.toNumber() : getBetLimit(player));
}

// Its name says the opposite of what whoever looks for the largest stake expects: true when the amount is enough.
bool BetRange::isLockedByMoney(double amount) const {
    return amount >= min;
}

// --- one game ---

const GameLock* GameLock::fromGameid(int id) {
    auto found = std::ranges::find(all(), id, &GameLock::_gameid);
    return found == all().end() ? nullptr : &*found;
}

std::vector<const BetRange*> GameLock::getBetRanges(const Player& player) const {
    std::vector<const BetRange*> ranges;
    for (const BetRange& range : _betRanges) {
        if (range.isAvailableToGroup(player.unlockGroup())) ranges.push_back(&range);
    }
    return ranges;
}

bool GameLock::isLocked(const CasinoGameCat& category, const Player& player) const {
    return std::ranges::all_of(getBetRanges(player),
                               [&](const BetRange* range) { return range->isLocked(category, player); });
}

bool GameLock::isBetLimitLocked(const Player& player) const {
    return std::ranges::all_of(getBetRanges(player),
                               [&](const BetRange* range) { return range->lock > BetRange::getBetLimit(player); });
}

bool GameLock::isLevelLocked(const Player& player) const {
    return _levelMin > int(player.level);
}

std::optional<MessageField> GameLock::detailOf(const BetRange& range) const {
    switch (told_) {
        case Told::List:
            return MessageField{Tag::kTagLevel, Types::INTEGER, range.detail_};
        case Told::Price:
            return MessageField{Tag::kTagMoney, Types::INTEGER, range.detail_};
        case Told::LongPrice:
            return MessageField{Tag::kTagMoney, Types::LONG, Long::fromInt(range.detail_)};
        case Told::Table:
            return MessageField{Tag::kTagCustomGame2, Types::INTEGER, range.detail_};
        case Told::Nothing:
            return std::nullopt;
    }
    return std::nullopt;
}

}  // namespace zantalia

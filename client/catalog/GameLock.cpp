/*
 * Builds one table of the casino games with their least level and their stakes, and answers what
 * is within a player's reach. all() reads the ladders of bets, goes through Games.def and gives
 * each game the ladder that its row names. The questions about stakes first pick the ranges
 * offered to the player's unlock group and then hold their locks against his money. The pointers
 * handed out lead into that table, so it must not change once it is built.
 */
#include "client/catalog/GameLock.h"

#include <algorithm>
#include <stdexcept>

#include "client/catalog/CasinoGameCat.h"
#include "client/core/helpers/ListFile.h"
#include "client/model/KunlockGroup.h"
#include "client/model/Player.h"
#include "client/poker/PokerRoomData.h"
#include "client/videopoker/VideoPokerMessages.h"
#include "runtime/Files.h"
#include "runtime/Json.h"

namespace zantalia {

using runtime::Json;

// --- the ladders of bets: data/bets.json ---

template <class Value, std::size_t kCount>
static Value named(const std::pair<const char*, Value> (&names)[kCount], const std::string& name) {
    // A word that is not in the table throws, so a slip in the data shows up at loading instead of
    // passing for a default.
    const auto found = std::ranges::find(names, name, &std::pair<const char*, Value>::first);
    if (found == std::end(names)) throw std::runtime_error("data/bets.json: " + name);
    return found->second;
}

// The card table and the puppy's machine know their stakes themselves.
static GameLock lockOfCards(int game, int level) {
    using Cards = PokerRoomData;
    // The least buy-in serves as the lock too: whoever can pay it may sit down.
    constexpr int kLeast = Cards::QV_SMALL_STAKES_MIN_BUYIN, kKindOfTable = 6;
    return {game,
            level,
            {{1, kLeast, Cards::QV_LARGE_STAKES_MAX_BUYIN, kLeast, BetRange::Both, kKindOfTable}},
            GameLock::Told::Table};
}

static GameLock lockOfPuppy(int game, int level) {
    std::vector<BetRange> ranges;
    for (const int price : VideoPokerMessages::creditPrices(true)) {
        const int most = VideoPokerMessages::kMostCredits * price;
        // The first price is its own lock, and the others are locked by their highest bet. With 5
        // credits at most and prices of 10 and 20, the ranges would be 10 to 50 with lock 10, and
        // 20 to 100 with lock 100.
        ranges.emplace_back(int(ranges.size()) + 1, price, most, ranges.empty() ? price : most, BetRange::Both, price);
    }
    return {game, level, std::move(ranges), GameLock::Told::Price};
}

static GameLock lockFor(int game, int level, const std::string& name, const Json& ladder) {
    // These two names are settled before the ladder is looked at, so it need not hold anything for
    // them.
    if (name == "Cards") return lockOfCards(game, level);
    if (name == "Puppy") return lockOfPuppy(game, level);
    using Told = GameLock::Told;
    static constexpr std::pair<const char*, Told> kTold[] = {
        {"list", Told::List},
        {"price", Told::Price},
        {"long price", Told::LongPrice},
        {"table", Told::Table},
        {"nothing", Told::Nothing}};
    static constexpr std::pair<const char*, BetRange::Groups> kGroups[] = {
        {"all", BetRange::All}, {"levels", BetRange::Levels}, {"both", BetRange::Both}};
    std::vector<BetRange> ranges;
    for (const Json& bet : ladder["bets"]) {
        // A missing number reads as -1, which for the last column makes BetRange use its own
        // number as the detail. So [3, 100, 500, 1000] is offered to both groups with detail 3.
        const auto number = [&](std::size_t column) { return int(bet[column].integer(-1)); };
        ranges.emplace_back(number(0), number(1), number(2), number(3), named(kGroups, bet[4].text("both")), number(5));
    }
    return {game, level, std::move(ranges), named(kTold, ladder["told"].text("list"))};
}

const std::vector<GameLock>& GameLock::all() {
    static std::vector<GameLock> all;
    // The file is read at the first call; later calls return the finished table.
    if (!all.empty()) return all;
    const Json ladders = readListFile(runtime::Files::shippedFolder() + "/bets.json");
    const auto add = [&](int game, int level, const char* ladder) {
        // A game with level 0 gets no entry, so fromGameid finds none for it.
        if (level) all.push_back(lockFor(game, level, ladder, ladders[ladder]));
    };
// Each row of Games.def becomes one call of add. The parameters follow the columns there, so the
// two must be changed together.
#define LOCK(game, level, ladder) add(game, level, ladder);
#define CASINO(                                                                                                  \
    row, id, flags, world, table, name, icon, status, multiplier, rank, room, cat, editions, level, ladder, ...) \
    add(id, level, ladder);
#include "client/model/Games.def"
    return all;
}

// --- one range ---

bool BetRange::isAvailableToGroup(const KunlockGroup* group) const {
    // Both is 3, the bits of All and Levels together. Any other group, or none, is offered
    // nothing.
    if (group == &KunlockGroup::AllUnlocked) return groups_ & All;
    return group == &KunlockGroup::ByLevel && (groups_ & Levels);
}

static constexpr double kPartOfPurse = 10;

double BetRange::getBetLimit(const Player& player) { return player.money.toNumber() / kPartOfPurse; }

// To the card table one brings chips, and keeps what is left of them.
bool BetRange::isLocked(const CasinoGameCat& category, const Player& player) const {
    constexpr double kAlwaysOpen = 1000;
    const bool fChips = category == CasinoGameCat::kPoker();
    // Outside poker a tenth of the purse counts, but at least 1000: with 2,000 coins a lock of 800
    // is open, while a lock of 5,000 takes 50,000 coins. At poker the whole purse counts.
    return lock > (fChips ? player.money.toNumber() : std::max(kAlwaysOpen, getBetLimit(player)));
}

double BetRange::coinsNeeded(const CasinoGameCat& category) const {
    // The reverse of isLocked: a lock of 5,000 needs 5,000 coins at poker and 50,000 elsewhere.
    return category == CasinoGameCat::kPoker() ? lock : lock * kPartOfPurse;
}

// Its name says the opposite of what whoever looks for the largest stake expects: true when the amount is enough.
bool BetRange::isLockedByMoney(double amount) const { return amount >= min; }

// --- one game ---

const GameLock* GameLock::fromGameid(int id) {
    auto found = std::ranges::find(all(), id, &GameLock::gameid_);
    return found == all().end() ? nullptr : &*found;
}

std::vector<const BetRange*> GameLock::getBetRanges(const Player& player) const {
    std::vector<const BetRange*> ranges;
    for (const BetRange& range : betRanges_) {
        if (range.isAvailableToGroup(player.unlockGroup())) ranges.push_back(&range);
    }
    return ranges;
}

bool GameLock::isLocked(const CasinoGameCat& category, const Player& player) const {
    // With no range for the player's group, all_of is true and the game counts as locked.
    return std::ranges::all_of(
        getBetRanges(player), [&](const BetRange* range) { return range->isLocked(category, player); });
}

bool GameLock::isBetLimitLocked(const Player& player) const {
    // Stricter than isLocked, with neither the floor of 1000 nor the rule for poker: with 2,000
    // coins the limit is 200, and a lock of 800 counts as locked here.
    return std::ranges::all_of(
        getBetRanges(player), [&](const BetRange* range) { return range->lock > BetRange::getBetLimit(player); });
}

bool GameLock::isLevelLocked(const Player& player) const { return levelMin_ > int(player.level); }

std::optional<MessageField> GameLock::detailOf(const BetRange& range) const {
    // The same detail goes out under the tag and type that the room reads; the two kinds of price
    // differ only in the type.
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

#include "localworld/games/Tourneys.h"

#include <algorithm>

#include "client/core/text/StringUtils.h"
#include "client/slots/SlotLines.h"
#include "client/slots/SlotMessages.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/World.h"
#include "runtime/Clock.h"

namespace localworld {

Tourneys::Tourneys(World& world) : world_(world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS tourneys (player INTEGER, tourney INTEGER, created INTEGER, done INTEGER, credits "
        "INTEGER CHECK (credits >= 0), status INTEGER, prize INTEGER, score INTEGER, PRIMARY KEY (player, tourney))");
}

std::int64_t Tourneys::now() { return std::int64_t(runtime::Clock::date()) / kLasts; }
std::int64_t Tourneys::startOf(std::int64_t tourney) { return tourney * kLasts; }

bool Tourneys::isOpen(std::int64_t tourney) {
    return tourney == now() && std::int64_t(runtime::Clock::date()) < endOf(tourney) - kLastEntry;
}

static std::vector<Tourneys::Entry> readEntries(Store& store, const std::string& which,
                                                const std::vector<Cell>& values) {
    std::vector<Tourneys::Entry> found;
    for (const auto& [tourney, created, done, credits, status, prize, score] :
         store.rows<std::int64_t, std::int64_t, std::int64_t, int, int, int, std::int64_t>(
             "SELECT tourney, created, done, credits, status, prize, score FROM tourneys WHERE player = ? " + which,
             values)) {
        found.push_back({tourney, created, done, credits, status, prize, score});
    }
    return found;
}

std::optional<Tourneys::Entry> Tourneys::entry(int player, std::int64_t tourney) {
    const std::vector<Entry> found = readEntries(world_.store(), "AND tourney = ?", {player, tourney});
    return found.empty() ? std::nullopt : std::optional(found[0]);
}

std::vector<Tourneys::Entry> Tourneys::entries(int player, int most) {
    return readEntries(world_.store(), "ORDER BY tourney DESC LIMIT ?", {player, std::clamp(most, 0, 100)});
}

bool Tourneys::enter(int player, std::int64_t tourney) {
    Account* account = world_.accounts().find(player);
    if (!account || !isOpen(tourney) || entry(player, tourney)) return false;
    bool fPaid = false;
    world_.store().together([&] {
        fPaid = changePurse(world_, *account, -kFee, 0, "tournaments");
        if (!fPaid) return;
        world_.store().run("INSERT INTO tourneys VALUES (?, ?, ?, 0, ?, ?, 0, 0)",
                           {player, tourney, std::int64_t(runtime::Clock::date()), kCredits, int(kEntered)});
    });
    return fPaid;
}

bool Tourneys::take(int player, std::int64_t tourney, int credits) {
    const auto held = entry(player, tourney);
    if (!held || tourney != now() || held->status != kEntered || credits <= 0 || held->credits < credits) return false;
    world_.store().run(
        "UPDATE tourneys SET credits = credits - ? WHERE player = ? AND tourney = ?", {credits, player, tourney});
    return true;
}

void Tourneys::score(int player, std::int64_t tourney, std::int64_t won, int leastStake) {
    world_.store().run(
        "UPDATE tourneys SET score = score + ? WHERE player = ? AND tourney = ?", {won, player, tourney});
    world_.store().run(
        "UPDATE tourneys SET status = ?, done = ? WHERE player = ? AND tourney = ? AND credits < ? AND status = ?",
        {int(kUsedAllCredits), std::int64_t(runtime::Clock::date()), player, tourney, leastStake, int(kEntered)});
}

// The people of the town play by the same rules: some dare all that one may at a time, others play longer. The
// tournament's number decides how lucky each of them is.
std::vector<Tourneys::Place> Tourneys::places(std::int64_t tourney) {
    std::vector<Place> places;
    if (tourney < 0 || tourney > now()) return places;
    for (const SlotRules& rules : SlotRules::read(world_.content())) {
        if (rules.game() != kMachine) continue;
        SlotRules::Chance chance{std::uint64_t(tourney)};
        constexpr std::size_t kDared = 3;
        const std::vector<int> bets = zantalia::betsOfTournament(kFee);
        const double part = std::min(1.0, double(runtime::Clock::date() - double(startOf(tourney))) / kLasts);
        for (int who = 0; who < kTownspeople; ++who) {
            Place place{.user = -1 - who};
            const int bet = bets[bets.size() - kDared + std::size_t(who) % kDared];
            for (int play = 0; play < int(kCredits / (int(zantalia::kSlotLines.size()) * bet) * part); ++play) {
                const SlotRules::Play played = rules.play(chance);
                for (const SlotRules::Spin& spin : played.spins) place.score += std::int64_t(spin.pays()) * bet;
                if (played.bonus) place.score += std::int64_t(played.bonus->pays) * played.bonus->times * bet;
            }
            places.push_back(place);
        }
    }
    for (const auto& [player, score] :
         world_.store().rows<int, std::int64_t>("SELECT player, score FROM tourneys WHERE tourney = ?", {tourney})) {
        places.push_back({player, score});
    }
    std::ranges::stable_sort(places, std::greater(), &Place::score);
    return places;
}

void Tourneys::settle() {
    const auto over = world_.store().rows<std::int64_t>(
        "SELECT DISTINCT tourney FROM tourneys WHERE tourney < ? AND status IN (?, ?)",
        {now(), int(kEntered), int(kUsedAllCredits)});
    for (const auto& [tourney] : over) {
        const std::vector<Place> all = places(tourney);
        world_.store().together([&] {
            for (std::size_t i = 0; i < all.size(); ++i) {
                Account* player = all[i].user > 0 ? world_.accounts().find(all[i].user) : nullptr;
                if (!player) continue;
                const int prize = i < std::size(kPrizes) && all[i].score > 0 ? kPrizes[i] : 0;
                const bool fPlayed = entry(player->id, tourney)->status == kUsedAllCredits || prize > 0;
                world_.store().run("UPDATE tourneys SET status = ?, prize = ? WHERE player = ? AND tourney = ?",
                                   {int(fPlayed ? kPaid : kRanOutOfTime), prize, player->id, tourney});
                if (prize) changePurse(world_, *player, prize, 0, "tournaments");
                tellNews(world_, player->id, prize ? "tourney.told.won" : "tourney.told",
                         {std::to_string(i + 1), std::to_string(all.size()),
                          zantalia::StringUtils::formatInteger(prize, ",")});
            }
        });
    }
}

}  // namespace localworld

// Two jackpots grow by the hour, one for residents and one for everybody else. A try costs a token, and few win.
#include <algorithm>

#include "client/model/Jackpot.h"
#include "client/model/PlayerDetails.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using zantalia::Jackpot;

constexpr std::int64_t kBetweenTries = kHours, kTownWinsAfter = 2 * kDays;

// Until he may try again.
int secondsToJackpot(const Account& account) {
    const std::int64_t left = account.facts["jackpotNext"].integer() - Clock::date();
    return left > kBetweenTries ? 0 : int(std::max<std::int64_t>(0, left) / 1000);
}

struct Pot {
    bool fResident;
    int currency;
    int begins;
    std::int64_t grows;  // by `by`, each time this has passed
    int by;
};

class Jackpots : public runtime::Shared {
public:
    explicit Jackpots(World& world)
        : world_(world),
          plan_(world.plan("prizes")["jackpots"]),
          pots_{potFrom(plan_["coins"], false, Jackpot::kCoins), potFrom(plan_["gems"], true, Jackpot::kGems)} {
        Store& store = world_.store();
        store.run("CREATE TABLE IF NOT EXISTS jackpots (resident INTEGER PRIMARY KEY, since INTEGER)");
        store.run(
            "CREATE TABLE IF NOT EXISTS jackpotWinners (won INTEGER, resident INTEGER, amount INTEGER, player INTEGER, "
            "name TEXT, picture TEXT)");
        for (const Pot& pot : pots_) {
            store.run("INSERT OR IGNORE INTO jackpots VALUES (?, ?)", {int(pot.fResident), Clock::date()});
        }
        told_ = amounts();
    }

    void status(Connection& by, const Message& asked);
    void play(Connection& by, const Message& asked);
    void letTownWin();
    void tellGrowth();

private:
    static Pot potFrom(const runtime::Json& plan, bool fResident, int currency) {
        return {fResident, currency, int(plan["begins"].integer()), plan["hours"].integer() * kHours,
                int(plan["grows"].integer())};
    }
    const Pot& potOf(bool fResident) const { return pots_[fResident ? 1 : 0]; }
    int worth(const Pot& pot, std::int64_t age) const;
    int amount(const Pot& pot);
    std::vector<int> amounts();
    void note(const Pot& pot, const Account& winner, int amount, std::int64_t when);
    void win(const Pot& pot, const Account& winner);
    Jackpot waiting(bool fResident);
    std::optional<Jackpot> last();
    zantalia::Jackpots all() { return {last(), waiting(true), waiting(false)}; }
    void tellPlayers(const Message& news, int except) const;
    void tellWin(int winner);

    World& world_;
    const runtime::Json& plan_;
    const Pot pots_[2];
    std::vector<int> told_;  // what everybody knows of
};

int Jackpots::worth(const Pot& pot, std::int64_t age) const {
    const int amount = pot.begins + int(age / pot.grows) * pot.by;
    return pot.currency == Jackpot::kCoins ? int(coinsHere(world_, amount)) : amount;
}

int Jackpots::amount(const Pot& pot) {
    const std::int64_t since =
        world_.store().one("SELECT since FROM jackpots WHERE resident = ?", {int(pot.fResident)}).number();
    return worth(pot, std::max<std::int64_t>(0, Clock::date() - since));
}

std::vector<int> Jackpots::amounts() { return {amount(pots_[0]), amount(pots_[1])}; }

Jackpot Jackpots::waiting(bool fResident) {
    const Pot& pot = potOf(fResident);
    return {.type = pot.currency, .waiting = amount(pot), .fJackpot = true, .fResident = fResident};
}

// None before the first was won.
std::optional<Jackpot> Jackpots::last() {
    const auto rows = world_.store().rows<std::int64_t, bool, int, int, std::string, std::string>(
        "SELECT won, resident, amount, player, name, picture FROM jackpotWinners WHERE won <= ? "
        "ORDER BY won DESC, rowid DESC LIMIT 1",
        {Clock::date()});
    if (rows.empty()) return std::nullopt;
    const auto& [won, fResident, amount, player, name, picture] = rows[0];
    return Jackpot{
        .type = potOf(fResident).currency,
        .won = amount,
        .fJackpot = true,
        .fResident = fResident,
        .winner = player,
        .winnerName = name,
        .winnerThumbnail = picture,
        .timeWon = won};
}

void Jackpots::note(const Pot& pot, const Account& winner, int amount, std::int64_t when) {
    world_.store().run("INSERT INTO jackpotWinners VALUES (?, ?, ?, ?, ?, ?)",
                       {when, int(pot.fResident), amount, winner.id, winner.name, winner.picture});
}

void Jackpots::win(const Pot& pot, const Account& winner) {
    note(pot, winner, amount(pot), Clock::date());
    world_.store().run("UPDATE jackpots SET since = ? WHERE resident = ?", {Clock::date(), int(pot.fResident)});
}

// When no player has won for two days, somebody who lives here does. So there is always a latest winner.
void Jackpots::letTownWin() {
    const Cell last = world_.store().one("SELECT MAX(won) FROM jackpotWinners WHERE won <= ?", {Clock::date()});
    if (!last.isNull() && Clock::date() - last.number() < kTownWinsAfter) return;
    std::vector<const Account*> neighbours;
    for (const auto& [id, person] : world_.people()) {
        if (!person->fPlayer) neighbours.push_back(&person->account);
    }
    if (neighbours.empty()) return;
    const Account& winner = *Chance::oneOf(neighbours);
    if (last.isNull()) {  // yesterday, before anybody came
        const Pot& pot = potOf(false);
        return note(pot, winner, worth(pot, kDays), Clock::date() - kDays);
    }
    world_.store().together([&] { win(potOf(winner.isResident()), winner); });
    tellWin(winner.id);
}

void Jackpots::status(Connection& by, const Message& asked) {
    letTownWin();
    by.answer(asked, all());
}

void Jackpots::tellPlayers(const Message& news, int except) const {
    for (const auto& [id, person] : world_.people()) {
        if (person->fPlayer && id != except) world_.tell(id, news);
    }
}

// The winner's own machine still runs.
void Jackpots::tellWin(int winner) {
    constexpr double kLooks = 1000;
    told_ = amounts();
    tellPlayers(*messageWith(MsgTag::kTagMessageJackpot, zantalia::JackpotWon{last().value_or(Jackpot())}), winner);
    const Ref<Message> status = messageWith(MsgTag::kTagMessageJackpotStatus, all());
    tellPlayers(*status, winner);
    runtime::Loop::get().callAt(Clock::now() + Jackpot::kMachineRuns + kLooks,
                                {this, [this, winner, status] { world_.tell(winner, *status); }});
}

void Jackpots::tellGrowth() {
    if (std::exchange(told_, amounts()) == told_) return;
    tellPlayers(*messageWith(MsgTag::kTagMessageJackpotStatus, all()), 0);
}

void Jackpots::play(Connection& by, const Message& asked) {
    Person& person = *by.person();
    Account& account = person.account;
    const bool fMay = account.tokens() >= Jackpot::kTokensForTry && secondsToJackpot(account) == 0;
    const Pot& pot = potOf(account.isResident());
    const bool fWins = fMay && Chance::below(plan_["oneWinsIn"].integer()) == 0;
    zantalia::JackpotTried reply{.fTried = fMay};
    if (fMay) {
        spendTokens(world_, account, Jackpot::kTokensForTry);
        world_.accounts().change(
            account, [](Account& changed) { changed.facts.set("jackpotNext", Clock::date() + kBetweenTries); });
        const int won = fWins ? amount(pot) : int(coinsHere(world_, int(plan_["forTrying"].integer())));
        const bool fGems = fWins && pot.currency == Jackpot::kGems;
        if (fWins) win(pot, account);
        changePurse(world_, account, fGems ? 0 : won, fGems ? won : 0, "jackpots");
        reply.prize = fWins ? last() : Jackpot{.type = Jackpot::kCoins, .won = won};
        if (fWins) tellWin(account.id);
    }
    reply.tokens = account.tokens();
    reply.secondsToNext = Long::fromInt(secondsToJackpot(account));
    by.answer(asked, reply);
    tellMeter(world_, person, true);
}

}  // namespace

static const World::Entry kJackpotsAnswers([](World& world) {
    const auto jackpots = runtime::make<Jackpots>(world);
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        if (fOwn) details.jackpotTry = Long::fromInt(secondsToJackpot(account));
    });
    world.on(MsgTag::kTagMessageJackpotStatus, jackpots, &Jackpots::status);
    world.on(MsgTag::kTagMessageJackpotTry, jackpots, &Jackpots::play);
    world.onHeartbeat([jackpots] {
        jackpots->letTownWin();
        jackpots->tellGrowth();
    });
});

}  // namespace localworld

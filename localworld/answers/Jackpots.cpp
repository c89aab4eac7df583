// Two jackpots grow by the hour, one for residents and one for everybody else. A try costs a token, and few win.
#include <algorithm>

#include "client/protocol/Tag.h"
#include "localworld/Dates.h"
#include "localworld/Dice.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

using runtime::Clock;

constexpr int kGems = 1, kCoins = 2;
constexpr int kOneWins = 60, kForTrying = 10;
constexpr std::int64_t kBetweenTries = kHours, kTownWinsAfter = 2 * kDays;

struct Pot {
    bool fResident;
    int currency;
    int begins;
    std::int64_t grows;  // by `by`, each time this has passed
    int by;
};
constexpr Pot kPots[] = {{false, kCoins, 1000, kHours, 10}, {true, kGems, 20, 6 * kHours, 1}};

const Pot& potOf(bool fResident) {
    return kPots[fResident ? 1 : 0];
}

class Jackpots : public runtime::Shared {
public:
    explicit Jackpots(World& world) : world_(world) {
        Store& store = world_.store();
        store.run("CREATE TABLE IF NOT EXISTS jackpots (resident INTEGER PRIMARY KEY, since INTEGER)");
        store.run(
            "CREATE TABLE IF NOT EXISTS jackpotWinners (won INTEGER, resident INTEGER, amount INTEGER, player INTEGER, "
            "name TEXT, picture TEXT)");
        for (const Pot& pot : kPots) {
            store.run("INSERT OR IGNORE INTO jackpots VALUES (?, ?)", {int(pot.fResident), Clock::date()});
        }
        told_ = amounts();
    }

    void status(Connection& by, const Message& asked);
    void play(Connection& by, const Message& asked);
    void letTownWin();
    void tellGrowth();

private:
    int worth(const Pot& pot, std::int64_t age) const;
    int amount(const Pot& pot);
    std::vector<int> amounts();
    void note(const Pot& pot, const Account& winner, int amount, std::int64_t when);
    void win(const Pot& pot, const Account& winner);
    void addPot(MessageBody& body, const Pot& pot);
    bool addWinner(MessageBody& body);
    void addStatus(Message& message);
    void tellPlayers(const Message& news, int except) const;
    void tellWin(int winner);

    World& world_;
    Dice chance_;
    std::vector<int> told_;  // what everybody knows of
};

int Jackpots::worth(const Pot& pot, std::int64_t age) const {
    const int amount = pot.begins + int(age / pot.grows) * pot.by;
    return pot.currency == kCoins ? int(coinsHere(world_, amount)) : amount;
}

int Jackpots::amount(const Pot& pot) {
    const std::int64_t since =
        world_.store().one("SELECT since FROM jackpots WHERE resident = ?", {int(pot.fResident)}).number();
    return worth(pot, Clock::date() - since);
}

std::vector<int> Jackpots::amounts() {
    return {amount(kPots[0]), amount(kPots[1])};
}

void Jackpots::addPot(MessageBody& body, const Pot& pot) {
    body.addInteger(Tag::kTagType, pot.currency);
    body.addBoolean(Tag::kTagPrize, true);
    body.addBoolean(Tag::kTagResident, pot.fResident);
    body.addInteger(Tag::kTagDisplayText, amount(pot));
}

// The last one. False before the first.
bool Jackpots::addWinner(MessageBody& body) {
    const std::vector<Row> rows = world_.store().rows(
        "SELECT won, resident, amount, player, name, picture FROM jackpotWinners ORDER BY won DESC, rowid DESC LIMIT "
        "1");
    if (rows.empty()) return false;
    const Row& last = rows[0];
    body.addInteger(Tag::kTagType, potOf(last[1].number() != 0).currency);
    body.addInteger(Tag::kTagSize, int(last[2].number()));
    body.addBoolean(Tag::kTagPrize, true);
    body.addBoolean(Tag::kTagResident, last[1].number() != 0);
    body.addInteger(Tag::kTagUser, int(last[3].number()));
    body.addString(Tag::kTagName, last[4].text());
    body.addString(Tag::kDBThumbnailURL, last[5].text());
    body.addLong(Tag::kTagTime, Long::from64(last[0].number()));
    return true;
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
    const Cell last = world_.store().one("SELECT MAX(won) FROM jackpotWinners");
    if (!last.isNull() && Clock::date() - last.number() < kTownWinsAfter) return;
    std::vector<const Account*> neighbours;
    for (const auto& [id, person] : world_.people()) {
        if (!person->fPlayer) neighbours.push_back(&person->account);
    }
    if (neighbours.empty()) return;
    const Account& winner = *neighbours[std::size_t(chance_.between(0, double(neighbours.size())))];
    if (last.isNull()) {  // yesterday, before anybody came
        const Pot& pot = potOf(false);
        return note(pot, winner, worth(pot, kDays), Clock::date() - kDays);
    }
    world_.store().together([&] { win(potOf(winner.isResident()), winner); });
    tellWin(winner.id);
}

void Jackpots::addStatus(Message& message) {
    addWinner(message.createChild(Tag::kTagLast));
    addPot(message.createChild(Tag::kTagResident), potOf(true));
    addPot(message.createChild(Tag::kTagTourist), potOf(false));
}

void Jackpots::status(Connection& by, const Message& asked) {
    letTownWin();
    auto reply = by.reply(asked);
    addStatus(*reply);
    by.send(*reply);
}

void Jackpots::tellPlayers(const Message& news, int except) const {
    for (const auto& [id, person] : world_.people()) {
        if (person->fPlayer && id != except) world_.tell(id, news);
    }
}

// The winner's own machine still runs.
void Jackpots::tellWin(int winner) {
    constexpr double kMachineRuns = 5000;
    told_ = amounts();
    auto news = Message::makeMessage(MsgTag::kTagMessageJackpot);
    addWinner(news->createChild(Tag::kTagPrize));
    tellPlayers(*news, winner);
    auto status = Message::makeMessage(MsgTag::kTagMessageJackpotStatus);
    addStatus(*status);
    tellPlayers(*status, winner);
    runtime::Loop::get().callAt(Clock::now() + kMachineRuns,
                                {this, [this, winner, status] { world_.tell(winner, *status); }});
}

void Jackpots::tellGrowth() {
    if (std::exchange(told_, amounts()) == told_) return;
    auto status = Message::makeMessage(MsgTag::kTagMessageJackpotStatus);
    addStatus(*status);
    tellPlayers(*status, 0);
}

void Jackpots::play(Connection& by, const Message& asked) {
    Person& person = *by.person();
    Account& account = person.account;
    const bool fMay = account.facts["tokens"].integer() > 0 && secondsToJackpot(account) == 0;
    const Pot& pot = potOf(account.isResident());
    const bool fWins = fMay && int(chance_.between(0, kOneWins)) == 0;
    auto reply = by.reply(asked);
    if (fMay) {
        spendTokens(world_, account, 1);
        world_.accounts().change(
            account, [](Account& changed) { changed.facts.set("jackpotNext", Clock::date() + kBetweenTries); });
        const int won = fWins ? amount(pot) : int(coinsHere(world_, kForTrying));
        const bool fGems = fWins && pot.currency == kGems;
        if (fWins) win(pot, account);
        changePurse(world_, account, fGems ? 0 : won, fGems ? won : 0, "jackpots");
        MessageBody& prize = reply->createChild(Tag::kTagPrize);
        if (fWins) {
            addWinner(prize);
            tellWin(account.id);
        } else {
            prize.addInteger(Tag::kTagType, kCoins);
            prize.addInteger(Tag::kTagSize, won);
        }
    }
    reply->addBoolean(Tag::kTagStatus, fMay);
    reply->addInteger(Tag::kTagToken, account.facts["tokens"].integer());
    reply->addLong(Tag::kDBJackpotTry, Long::fromInt(secondsToJackpot(account)));
    by.send(*reply);
    tellMeter(world_, person, true);
}

}  // namespace

int secondsToJackpot(const Account& account) {
    return int(std::max<std::int64_t>(0, account.facts["jackpotNext"].integer() - runtime::Clock::date()) / 1000);
}

void addJackpots(World& world) {
    const auto jackpots = runtime::make<Jackpots>(world);
    world.on(MsgTag::kTagMessageJackpotStatus,
             [jackpots](Connection& by, const Message& asked) { jackpots->status(by, asked); });
    world.on(MsgTag::kTagMessageJackpotTry,
             [jackpots](Connection& by, const Message& asked) { jackpots->play(by, asked); });
    world.onHeartbeat([jackpots] {
        jackpots->letTownWin();
        jackpots->tellGrowth();
    });
}

}  // namespace localworld

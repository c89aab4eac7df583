// The slot machines of the Comet Palace. A play is decided and paid as a whole, with its free spins, its bonus game and
// the safe; what the program asks afterwards only tells it what was in them.
#include <algorithm>
#include <deque>
#include <map>

#include "client/core/text/StringUtils.h"
#include "client/slots/SlotLines.h"
#include "client/slots/SlotMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/World.h"
#include "localworld/answers/Charms.h"
#include "localworld/answers/Players.h"
#include "localworld/games/HostedSlots.h"
#include "localworld/games/SlotRules.h"
#include "localworld/games/Tourneys.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Chance;

namespace {

using namespace zantalia;

constexpr char kHall[] = "slotmachine";
constexpr int kSlotLineCount = int(kSlotLines.size());
constexpr int kMeterAPlay = 2;
constexpr int kTokensForPot = 20;  // where it was played for chips, which are worth nothing else
constexpr double kGuestsStay = 20 * kMinutes;

class SlotHall : public runtime::Shared {
public:
    explicit SlotHall(World& world)
        : world_(world), machines_(SlotRules::read(world.content())), stakes_(SlotStakes::read(world.content())) {
        world.store().run("CREATE TABLE IF NOT EXISTS slot_pots (game INTEGER PRIMARY KEY, hundredths INTEGER)");
        chance_.seed(Chance::series()());
    }

    void details(Connection& by, const Question<SlotMachineWish>& asked);
    void play(Connection& by, const Question<SlotMachineBet>& asked);
    void buyTokens(Connection& by, const Question<BuyJackpotTokens>& asked);
    void powerUp(Connection& by, const Question<SlotPowerUpWish>& asked);
    void arrived(const Person& person);
    void left(const Person& person);
    void wish(Person& person, const std::string& play);

private:
    // What has been paid already and waits to be shown.
    struct Visit {
        int game = 0;
        std::int64_t tourney = 0;
        bool fCoins = false;
        std::optional<SlotPowerUp> bonus = {};
        std::int64_t doubling = 0;  // of a hosted game's bonus: what one may still lose
        int doubled = 0;
        std::deque<SlotPowerUp> safes = {};
        std::int64_t shown = 0;  // what the bonus game pays that was begun last
        double since = runtime::Clock::now();
    };

    const SlotRules* machine(int game) const {
        const auto found = std::ranges::find(machines_, game, &SlotRules::game);
        return found == machines_.end() ? nullptr : &*found;
    }
    int scale() const { return world_.isDazmora() ? 100 : 1; }

    // --- what the world remembers ---
    static std::string tokensOf(int game) { return "slotTokens." + std::to_string(game); }
    int tokens(const Account& account, int game) const { return int(account.facts[tokensOf(game)].integer()); }
    void setTokens(Account& account, int game, int count) {
        world_.accounts().change(account, [&](Account& changed) { changed.facts.set(tokensOf(game), count); });
    }
    std::int64_t pot(int game) {
        const Cell kept = world_.store().one("SELECT hundredths FROM slot_pots WHERE game = ?", {game});
        return kept.isNull() ? std::int64_t(stakes_.potBegins) * scale() * 100 : kept.number();
    }
    void setPot(int game, std::int64_t hundredths) {
        world_.store().run("INSERT OR REPLACE INTO slot_pots VALUES (?, ?)",
                           {game, std::min<std::int64_t>(hundredths, std::int64_t(stakes_.potEnds) * scale() * 100)});
    }

    SlotPowerUp hostedBonus(Account& account, Visit& visit, int action);
    SlotRules::Play draw(const SlotRules& rules, int player, const std::function<bool()>& fPot);
    std::string betsFor(const SlotRules& rules, const Account& account) const;
    bool isBet(const SlotRules& rules, int bet, bool fTourney) const;
    static std::string paysOf(const SlotRules& rules);
    static std::int64_t paysOf(const SlotPowerUp& game) { return game.coins.value_or(0) * game.multiplier.value_or(1); }
    std::int64_t pearls(Account& account, const SlotRules& rules, const SlotRules::Play& play, int bet, Visit& visit);
    DataSpinResult told(const SlotRules::Spin& spin, int bet, std::int64_t pot, int luck) const;
    void cheer(const Person& player) const;

    World& world_;
    std::vector<SlotRules> machines_;
    const SlotStakes stakes_;
    SlotRules::Chance chance_;
    Tourneys tourneys_{world_};
    std::map<int, Visit> visits_;
    std::vector<int> guests_;
    std::map<int, std::string> wishes_;  // of developers, for their next play
};

// --- a machine ---

// The largest five of which a play costs at most a hundredth of the purse, and always the smallest.
std::string SlotHall::betsFor(const SlotRules& rules, const Account& account) const {
    if (world_.isDazmora()) return rules.dazmoraBets();
    std::vector<int> bets;
    for (int bet : stakes_.bets) {
        const bool fOffered = std::int64_t(bet) * kSlotLineCount * stakes_.partOfPurse <= account.coins;
        if (fOffered || bets.empty()) bets.push_back(bet);
    }
    if (int(bets.size()) > stakes_.shown) bets.erase(bets.begin() + 1, bets.end() - (stakes_.shown - 1));
    std::string text;
    for (int bet : bets) text += (text.empty() ? "" : ",") + std::to_string(bet);
    return text;
}

bool SlotHall::isBet(const SlotRules& rules, int bet, bool fTourney) const {
    if (fTourney) return std::ranges::count(betsOfTournament(Tourneys::kFee), bet) > 0;
    if (!world_.isDazmora()) return std::ranges::count(stakes_.bets, bet) > 0;
    std::string offered = "," + rules.dazmoraBets() + ",";
    std::ranges::replace(offered, '|', ',');
    return offered.find("," + std::to_string(bet) + ",") != std::string::npos;
}

std::string SlotHall::paysOf(const SlotRules& rules) {
    std::string text;
    const auto add = [&](const std::string& symbol, int length, int pays) {
        for (int i = 0; i < length; ++i) text += (i ? "|" : "") + symbol;
        text += ":" + std::to_string(pays) + ":" + std::to_string(DataPayout::TYPE_COINS) + ";";
    };
    for (const auto& [symbol, pays] : rules.lines()) {
        for (int i = 0; i < 3; ++i) add(std::to_string(symbol), i + 3, pays[i]);
    }
    add("4,5,6,7,8", SlotRules::kReels, rules.mixed());
    for (int i = 0; i < int(rules.freeSpins().size()); ++i) {
        text += std::to_string(i + 3) + ":" + KposType::Scatter.toString() + ":" +
                std::to_string(rules.freeSpins()[i]) + ":" + std::to_string(DataPayout::TYPE_SPINS) + ";";
    }
    text.pop_back();
    return text;
}

void SlotHall::details(Connection& by, const Question<SlotMachineWish>& asked) {
    Account& account = by.person()->account;
    const SlotRules* rules = machine(asked.gameID);
    SlotMachineDetails reply;
    reply.gameID = asked.gameID;
    if (!rules) {
        reply.error = Kserror::Missing;
        return by.answer(asked, reply);
    }
    Visit& visit = visits_[account.id];
    // The player was told that another machine doesn't take his tokens.
    if (visit.game && visit.game != rules->game() && tokens(account, visit.game)) setTokens(account, visit.game, 0);
    visit = {.game = rules->game()};
    if (std::exchange(by.person()->machine, visit.game) != visit.game)
        world_.did(*by.person(), "machine(" + std::to_string(visit.game) + ")");
    if (const auto entry = tourneys_.entry(account.id, asked.tourney)) {
        visit.tourney = entry->tourney;
        reply.tournamentCredits = entry->credits;
        reply.tournamentScore = entry->score;
    }
    reply.progressiveJackpot = pot(rules->game()) / 100;
    const std::string bets = betsFor(*rules, account);
    reply.details = rules->letters().empty() ? paysOf(*rules) : HostedSlots::details(*rules, bets);
    for (int reel = 0; reel < SlotRules::kReels; ++reel) {
        std::string symbols;
        for (int symbol : rules->reels()[reel]) symbols += (symbols.empty() ? "" : ",") + std::to_string(symbol);
        reply.samples.push_back({reel, symbols});
    }
    reply.betRangesText = bets;
    if (rules->fHasSafe() && !visit.tourney) reply.retention = int(account.facts["slotPearls"].integer());
    by.answer(asked, reply);

    by.send(*messageWith(
        MsgTag::kTagMessageBuyJackpotTokens, JackpotTokens{Kserror::Success, tokens(account, rules->game())}));
}

// --- a play ---

static std::vector<DataScatter::Location> placesOf(const SlotRules::Spin& spin, const KposType& symbol) {
    std::vector<DataScatter::Location> places;
    for (int reel = 0; reel < SlotRules::kReels; ++reel) {
        for (int row = 0; row < SlotRules::kRows; ++row) {
            if (spin.window[reel][row] == symbol.id()) places.push_back({reel, row});
        }
    }
    return places;
}

DataSpinResult SlotHall::told(const SlotRules::Spin& spin, int bet, std::int64_t pot, int luck) const {
    DataSpinResult result;
    result.multiplier = spin.times;
    for (int reel = 0; reel < SlotRules::kReels; ++reel) {
        const auto& rows = spin.window[reel];
        result.rgreel.push_back(
            {reel, std::to_string(rows[0]) + "," + std::to_string(rows[1]) + "," + std::to_string(rows[2])});
    }
    const auto line = [&](int id, int type, std::int64_t amount, int length, int symbol) {
        DataPayline win;
        win.id = id;
        win.type = type;
        win.amount = amount;
        win.patternLength = length;
        if (symbol) win.symbol = symbol;
        result.winningPaylines.push_back(win);
    };
    if (spin.potLine >= 0) line(spin.potLine, DataPayout::TYPE_JACKPOT, pot, SlotRules::kReels, KposType::Jackpot.id());
    for (const SlotRules::LineWin& win : spin.lines) {
        const std::int64_t pays = withLuck(std::int64_t(win.pays) * spin.times * bet, luck);
        line(win.line, DataPayout::TYPE_COINS, pays, win.length, win.symbol);
    }
    const auto scatter = [&](int type, std::int64_t amount, std::vector<DataScatter::Location> places) {
        DataScatter win;
        win.type = type;
        win.amount = amount;
        win.locations = std::move(places);
        if (amount) result.winningScatters.push_back(std::move(win));
    };
    scatter(DataPayout::TYPE_SPINS, spin.freeSpins, placesOf(spin, KposType::Scatter));
    scatter(DataPayout::TYPE_BONUS_GAME, spin.fBonus,
            placesOf(spin, spin.bonusLine < 0 ? KposType::Scatter : KposType::BonusGame));
    scatter(DataPayout::TYPE_RETENTION, spin.count(KposType::Retention.id()), placesOf(spin, KposType::Retention));
    return result;
}

static std::int64_t wonOnLines(const DataSpinResult& spin) {
    std::int64_t won = 0;
    for (const DataPayline& win : spin.winningPaylines) won += win.type == DataPayout::TYPE_COINS ? win.amount : 0;
    return won;
}

// Pearls stay with him, and what he had bet when they came. Says what the safes pay that they open.
std::int64_t SlotHall::pearls(Account& account, const SlotRules& rules, const SlotRules::Play& play, int bet,
                              Visit& visit) {
    int found = 0;
    for (const SlotRules::Spin& spin : play.spins) found += spin.count(KposType::Retention.id());
    if (!found) return 0;
    double count = account.facts["slotPearls"].number() + found;
    double bets = account.facts["slotPearlBets"].number() + double(found) * bet;
    const int luck = luckOf(world_, account);
    std::int64_t won = 0;
    while (count >= SlotMachineDetails::kPearlsForSafe) {
        const double mean = bets / count;
        const SlotRules::Safe safe = rules.crack(chance_);
        SlotPowerUp shown{.action = SlotPowerUp::kLottery};
        shown.coins = withLuck(std::lround(safe.pays * mean), luck);
        shown.jackpot = std::int64_t(std::lround(rules.mostOfSafe() * mean));
        shown.prizeRank = safe.rank;
        won += *shown.coins;
        visit.safes.push_back(shown);
        count -= SlotMachineDetails::kPearlsTaken;
        bets -= SlotMachineDetails::kPearlsTaken * mean;
    }
    world_.accounts().change(account, [&](Account& changed) {
        changed.facts.set("slotPearls", std::int64_t(count));
        changed.facts.set("slotPearlBets", bets);
    });
    return won;
}

void SlotHall::play(Connection& by, const Question<SlotMachineBet>& asked) {
    Person& person = *by.person();
    Account& account = person.account;
    const SlotRules* rules = machine(asked.gameID);
    const int bet = asked.betPerLine;
    const std::int64_t stake = std::int64_t(bet) * kSlotLineCount;
    SlotMachinePlay reply;
    reply.coinTotal = account.coins;
    const std::int64_t tourney = visits_[account.id].tourney;
    const bool fKnown = rules && asked.paylines == kSlotLineCount && isBet(*rules, bet, tourney != 0);
    const bool fCoins = mayGamble(world_, account) && !tourney;  // else for chips: worth nothing, they never run out
    if (!fKnown || (fCoins && stake > account.coins)) {
        reply.error = fKnown ? Kserror::InsufficientMoney : Kserror::NotPossible;
        return by.answer(asked, reply);
    }
    if (tourney && !tourneys_.take(account.id, tourney, int(stake))) {
        reply.error = Kserror::InsufficientMoney;
        return by.answer(asked, reply);
    }
    world_.store().putsBack(visits_);
    const bool fPearls = fCoins && rules->fHasSafe();  // what chips bring would open a safe with coins later
    const bool fJackpotSpin = !tourney && asked.fPlayingForProgressive && tokens(account, rules->game()) > 0;
    const int luck = tourney ? 0 : luckOf(world_, account);
    std::int64_t won = 0;
    world_.store().together([&] {
        const int game = rules->game();
        Visit visit{.game = game, .tourney = tourney, .fCoins = fCoins};
        std::int64_t pot = this->pot(game) + (fCoins ? stake * stakes_.potGrowsPercent : 0);
        int tokens = this->tokens(account, game);
        const double potWithPrize = double(pot) / 100 + double(rules->fiveJackpots()) * bet;
        const double chance = double(stake) / (stakes_.potStakes * scale()) * double(pot) / 100 / potWithPrize;
        // Free spins take a token each, whatever play brought them.
        const SlotRules::Play play = draw(*rules, account.id, [&, fPlays = fJackpotSpin]() mutable {
            const bool fToken = std::exchange(fPlays, !tourney) && tokens > 0;
            if (fToken) --tokens;
            return fToken && Chance::part(chance_) < chance;
        });
        for (const SlotRules::Spin& spin : play.spins) {
            const bool fPot = spin.potLine >= 0;
            reply.spinResults.push_back(told(spin, bet, pot / 100, luck));
            if (!fPearls) {
                std::erase_if(reply.spinResults.back().winningScatters, [](const DataScatter& win) {
                    return win.type == DataPayout::TYPE_RETENTION;
                });
            }
            won += wonOnLines(reply.spinResults.back()) + (fPot ? pot / 100 : 0);
            const auto things = fPot && fCoins ? world_.accounts().owned(account.id) : std::vector<Owned>();
            if (const Owned* charm = luckyCharmOf(account, things)) {  // it brings the same again
                reply.benefit = zantalia::JackpotBenefit{
                    .type = 2, .userId = account.id, .charmId = charm->item->id, .id = charm->rank};
                promiseSecondCharm(world_, account);
                reply.benefitCoins += pot / 100;
                won += pot / 100;
            }
            if (fPot && fCoins) pot = std::int64_t(stakes_.potBegins) * scale() * 100;
            if (fPot && !fCoins) {
                earnTokens(world_, account, kTokensForPot);
                tellMeter(world_, person, true);
            }
        }
        if (play.bonus) {
            SlotPowerUp shown{.action = SlotPowerUp::kBonusGame};
            shown.coins = withLuck(std::int64_t(play.bonus->pays) * bet, luck);
            shown.kind = DataPayout::TYPE_COINS;
            shown.multiplier = play.bonus->times;
            won += *shown.coins * play.bonus->times;
            visit.bonus = shown;
        }
        if (fPearls) won += pearls(account, *rules, play, bet, visit);
        setPot(game, pot);
        if (tokens != this->tokens(account, game)) setTokens(account, game, tokens);
        if (fCoins) changePurse(world_, account, won - stake, 0, "slots");
        for (std::size_t i = 0; i < play.spins.size() && !rules->letters().empty(); ++i) {
            reply.spinResults[i].multislot = HostedSlots::result(
                *rules, play.spins[i], wonOnLines(reply.spinResults[i]), int(play.spins.size() - i) - 1, account.coins);
        }
        if (tourney) {
            const int leastStake = betsOfTournament(Tourneys::kFee).front() * kSlotLineCount;
            tourneys_.score(account.id, tourney, won, leastStake);
        }
        visits_[account.id] = std::move(visit);
    });
    if (const auto entry = tourney ? tourneys_.entry(account.id, tourney) : std::nullopt) {
        reply.tournamentCredits = entry->credits;
        reply.tournamentScore = entry->score;
    }
    reply.coinTotal = account.coins;
    reply.progressiveJackpot = pot(rules->game()) / 100;
    by.answer(asked, reply);
    const int counts = kMeterAPlay + (fCoins || tourney ? 0 : int(won / stake));  // chips are worth nothing else
    earnToken(world_, person, counts, fJackpotSpin ? 2 : 1);
    if (won >= stake * SlotMachinePlay::kBigWin) cheer(person);
}

// With "pearls" the next one opens the safe, once the machine has been chosen anew.
void SlotHall::wish(Person& person, const std::string& play) {
    wishes_[person.id()] = play;
    if (play != "pearls") return;
    world_.accounts().change(person.account, [](Account& changed) {
        changed.facts.set("slotPearls", SlotMachineDetails::kPearlsForSafe - 1);
        changed.facts.set("slotPearlBets", SlotMachineDetails::kPearlsForSafe - 1);
    });
}

// A play that a developer has asked for is drawn until it comes by itself.
SlotRules::Play SlotHall::draw(const SlotRules& rules, int player, const std::function<bool()>& fPot) {
    const std::string wish = std::exchange(wishes_[player], "");
    if (wish == "jackpot") {
        return rules.play(chance_, [fFirst = true, &fPot]() mutable { return fPot() || std::exchange(fFirst, false); });
    }
    const auto isWished = [&](const SlotRules::Play& play) {
        const int pays = play.spins[0].pays();
        return wish == "bonus"    ? play.bonus.has_value()
               : wish == "free"   ? play.spins.size() > 1
               : wish == "big"    ? pays >= SlotMachinePlay::kBigWin * kSlotLineCount
               : wish == "small"  ? pays > 0 && pays < kSlotLineCount
               : wish == "pearls" ? play.spins[0].count(KposType::Retention.id()) > 0
               : wish == "none"   ? pays == 0 && !play.bonus && play.spins.size() == 1
                                  : true;
    };
    SlotRules::Play play = rules.play(chance_, fPot);
    for (int tries = 0; tries < 20000 && !isWished(play); ++tries) play = rules.play(chance_);
    return play;
}

// One keeps what the bonus round has brought, or plays for twice as much of it, three times at most.
SlotPowerUp SlotHall::hostedBonus(Account& account, Visit& visit, int action) {
    constexpr int kMostDoublings = 3;
    SlotPowerUp shown{.action = action};
    if (const auto bonus = std::exchange(visit.bonus, std::nullopt)) {
        visit.doubling = *bonus->coins * *bonus->multiplier;
        visit.doubled = 0;
    } else if (action == SlotPowerUp::kDoubleOrNothing && visit.doubling > 0) {
        // The purse is looked at before the coin falls: nobody tries again for nothing.
        if (visit.fCoins && account.coins < visit.doubling) {
            return {.error = Kserror::InsufficientMoney, .action = action};
        }
        const bool fWon = Chance::below(2, chance_);
        if (visit.fCoins) changePurse(world_, account, fWon ? visit.doubling : -visit.doubling, 0, "slots");
        visit.doubling *= fWon ? 2 : 0;
        ++visit.doubled;
    }
    const bool fMore = action != SlotPowerUp::kKeep && visit.doubling > 0 && visit.doubled < kMostDoublings;
    shown.details = HostedSlots::bonus(visit.doubling, fMore);
    if (action == SlotPowerUp::kKeep) shown.coinTotal = account.coins;
    if (!fMore) visit.doubling = 0;
    return shown;
}

void SlotHall::powerUp(Connection& by, const Question<SlotPowerUpWish>& asked) {
    world_.store().putsBack(visits_);
    Visit& visit = visits_[by.person()->id()];
    const int action = asked.action;
    const SlotRules* rules = machine(asked.gameID);
    if (rules && !rules->letters().empty() && rules->game() == visit.game) {
        return by.answer(asked, hostedBonus(by.person()->account, visit, action));
    }
    SlotPowerUp shown{.error = Kserror::NotPossible, .action = action};
    if (action == SlotPowerUp::kBonusGame && visit.bonus) {
        shown = *std::exchange(visit.bonus, std::nullopt);
    } else if (action == SlotPowerUp::kLottery && !visit.safes.empty()) {
        shown = visit.safes.front();
        visit.safes.pop_front();
    }
    visit.shown = paysOf(shown);
    visit.since = runtime::Clock::now();
    by.answer(asked, shown);
}

void SlotHall::buyTokens(Connection& by, const Question<BuyJackpotTokens>& asked) {
    Account& account = by.person()->account;
    const SlotRules* rules = machine(asked.gameID);
    const int wanted = asked.numTokens, gems = asked.priceGems;
    JackpotTokens reply{Kserror::NotPossible, rules ? tokens(account, rules->game()) : 0};
    if (rules && gems == 1 && wanted == TOKENS_PER_GEM) {
        const bool fPaid = changePurse(world_, account, 0, -gems, "slots");
        if (fPaid) setTokens(account, rules->game(), reply.tokens + wanted);
        reply = {fPaid ? Kserror::Success : Kserror::InsufficientMoney, reply.tokens + (fPaid ? wanted : 0)};
    }
    by.answer(asked, reply);
}

// --- life ---

// Two people of the town come along and are glad with whoever wins.
void SlotHall::arrived(const Person& person) {
    if (!person.fPlayer || !person.room() || person.room()->path() != kHall) return;
    visits_.erase(person.id());
    const auto isThere = [&](int guest) {
        const Person* there = world_.person(guest);
        return there && there->room() == person.room();
    };
    if (std::erase_if(guests_, [&](int guest) { return !isThere(guest); }), !guests_.empty()) return;
    std::vector<int> neighbours;
    for (const auto& [id, neighbour] : world_.people()) {
        if (!neighbour->fPlayer) neighbours.push_back(id);
    }
    Chance::shuffle(neighbours, chance_);
    for (int guest : neighbours) {
        const auto spot = person.room()->plan().spots.find(guests_.empty() ? "stand1" : "stand3");
        if (guests_.size() == 2 || spot == person.room()->plan().spots.end()) return;
        const Spot at = spot->second.somewhere();
        if (world_.inhabitants().goOut(guest, Ref<Room>(person.room()), runtime::Clock::now() + kGuestsStay, &at)) {
            guests_.push_back(guest);
        }
    }
}

// Whose program ends in the middle of a bonus game has its prize all the same, and hears of it.
void SlotHall::left(const Person& person) {
    constexpr double kLongestGame = 3 * kMinutes;
    world_.store().putsBack(visits_);
    const Visit visit = std::exchange(visits_[person.id()], {});
    if (!visit.fCoins || runtime::Clock::now() - visit.since > kLongestGame) return;
    std::int64_t coins = visit.shown + visit.doubling;
    if (visit.bonus) coins += paysOf(*visit.bonus);
    for (const SlotPowerUp& safe : visit.safes) coins += paysOf(safe);
    if (coins) tellNews(world_, person.id(), "slotmachine.told", {StringUtils::formatInteger(double(coins))});
}

void SlotHall::cheer(const Person& player) const {
    for (int guest : guests_) {
        const Person* there = world_.person(guest);
        if (there && there->room() == player.room()) there->animate("cheer");
    }
}

}  // namespace

static const World::Entry kSlotsAnswers([](World& world) {
    const auto hall = runtime::make<SlotHall>(world);
    world.on(kHall, MsgTag::kTagMessageGetSlotMachineDetails, hall, &SlotHall::details);
    world.on(kHall, MsgTag::kTagMessagePlaySlotMachine, hall, &SlotHall::play);
    world.on(kHall, MsgTag::kTagMessageBuyJackpotTokens, hall, &SlotHall::buyTokens);
    world.on(kHall, MsgTag::kTagMessageSlotMachinePowerUp, hall, &SlotHall::powerUp);
    world.onArrival([hall](Person& person) { hall->arrived(person); });
    world.onPresence([hall](Person& person, bool fHere) {
        if (!fHere) hall->left(person);
    });
    world.onCommand("slots", [hall](Person& person, const std::string& play) { hall->wish(person, play); });
});

}  // namespace localworld

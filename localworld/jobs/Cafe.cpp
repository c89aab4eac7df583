// The café's guests fetch their coffee and sit down with it. When the barista hides the bean, three of them guess.
#include <algorithm>
#include <ranges>

#include "localworld/World.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;

constexpr int kCoinsForCoffee = 5;
constexpr double kBrews = 7000;
enum Line {
    kMaking = 1,
    kReady,
    kThanks,
    kHidden,
    kNobody = 6,
    kMyGuess = 6,
    kGuessNow = 10,
    kThere = 10,
    kKnewIt = 14
};

// A cup goes from fBrews_ to fReady_ to a carrier, driven by the words in onEcho(), whether a
// player or the colleague makes it. The bean game runs beside it: onStart() works out the last cup
// and plans the guesses, and decideLater() ends it. game_ and guesses_ number the planned steps,
// so that an outdated one does nothing.
class Cafe : public Workplace {
public:
    using Workplace::Workplace;

    void cameIn(Person& player) override {
        Workplace::cameIn(player);
        // Whoever already carries a cup says so again, for the one who has just come in.
        for (int carrier : carriers_) {
            if (here(carrier)) echo(carrier, "WearingCoffeeGloves");
        }
    }

    void hideBean(int barista, int cup) override {
        if (games_.empty()) return;
        const int game = Chance::oneOf(games_).integer("id");
        room_.tell(*messageWith(MsgTag::kTagMessageStart, WorkStarted{barista, cup, CupGame::kLongest, game}));
    }

protected:
    // Coffee is on its way, or a bean is hidden.
    bool isBusy() const override {
        // Brewing counts as busy for 14 seconds from its start, twice the colleague's 7, even if
        // the cup never gets ready.
        return fReady_ || Clock::now() < lastCoffee_ + 2 * kBrews || Clock::now() < gameEnds_;
    }

    void onCame(Guest& guest) override {
        guest.wants = "coffee";
        seat(guest);
    }

    void onClosed() override { carriers_.clear(); }

    void onSecond() override {
        std::erase_if(carriers_, [this](int one) { return !here(one); });
        if (!worker()) return;
        bring();
        if (colleagueServes()) helpOut(*colleague());
    }

    void onHired(int, int user) override {
        fReady_ = fBrews_ = false;
        maker_ = user;
        // Set back by 50 seconds, so the colleague's first coffee and first game come that much
        // sooner than after a full wait.
        lastCoffee_ = lastGame_ = Clock::now() - 50000;
    }

    // Who still waits goes without, and nobody guesses any more.
    void onLeft(int slot, int user) override {
        fReady_ = fBrews_ = false;
        maker_ = 0;
        gameEnds_ = 0;
        // New numbers make the guesses and the answer still planned for the old game do nothing.
        ++game_;
        ++guesses_;
        knewIt_.clear();
        if (!isColleague(user)) {
            if (Person* tansy = colleague()) {
                walk(*tansy, room_.plan().slots[std::size_t(slot)].at);
            }
        }
        for (const Guest& guest : guests_) {
            if (!guest.wants.empty()) sendAway(guest.id, Chance::between(3000, 15000));
        }
    }

    void onEcho(int user, const Words& words) override {
        if (words[0] == "IsCoffeeBrewed" && fReady_ && isColleague(maker_)) echo(maker_, "CoffeeCupReady");
        // The colleague may brew beside a player; anybody else must be at work.
        if (words[0] == "StartedMakingCoffee" && (user == worker() || isColleague(user))) {
            maker_ = user;
            fBrews_ = true;
            lastCoffee_ = Clock::now();
        }
        if (words[0] == "CoffeeCupReady" && std::exchange(fBrews_, false)) {  // else a newcomer is told
            fReady_ = true;
            after(Chance::between(3000, 8000), [this] { fetch(); });
        }
        // Only the first to take the cup counts, as fReady_ is false for the next.
        if (words[0] == "CoffeeTaken" && std::exchange(fReady_, false)) {
            carriers_.insert(user);
            if (user != maker_) served(maker_, kCoinsForCoffee);
        }
        // Each guess, whoever makes it, puts off the answer anew.
        if (game_ && words.size() == 2 && (words[0] == "first" || words[0] == "second" || words[0] == "third")) {
            decideLater();
        }
    }

    void onStart(const WorkStarted& game) override {
        constexpr double kGuessNowAfter = CupGame::kShowsBean + CupGame::kLowersCup + CupGame::kShuffles;
        if (Clock::now() < gameEnds_) return;  // that was a tap on a cup while the guests guess
        // The longest it may last; decideLater() ends it sooner once the guesses stop.
        gameEnds_ = Clock::now() + CupGame::kLongest;
        const int number = ++game_;
        // The message counts cups from 0, bean_ from 1.
        bean_ = whereItEnds(game.start.value_or(0) + 1, game.gameID.value_or(0));
        if (Person* barista = colleagueAtWork()) {
            say(*barista, kHidden);
            after(kGuessNowAfter, [this] {
                if (Person* still = colleagueAtWork()) say(*still, kGuessNow);
            });
        }
        std::vector<int> players;
        for (const Ref<Person>& one : room_.people()) {
            if (!one->fPlayer && one->id() != worker()) players.push_back(one->id());
        }
        players.resize(std::min<std::size_t>(players.size(), 3));
        for (std::size_t i = 0; i < players.size(); ++i) {
            after(kGuessNowAfter + 2500 + 1500 * double(i), [this, number, who = players[i], i] {
                // With the bean under cup 3 they name 3, 1 and 2, so the first of them is right.
                // If a new game has begun or somebody has left the job since, number is outdated.
                if (game_ == number) guess(who, (bean_ - 1 + int(i)) % 3 + 1);  // each another cup
            });
        }
    }

private:
    Person* colleagueAtWork() const { return isColleague(worker()) ? here(worker()) : nullptr; }

    void fetch() {
        const auto guest = std::ranges::find_if(guests_, [](const Guest& one) { return !one.wants.empty(); });
        if (!fReady_ || !worker()) return;
        // Nobody wants coffee just now: asks again until somebody does or the cup is gone.
        if (guest == guests_.end()) return after(2000, [this] { fetch(); });
        leaveSeat(*guest);
        walk(*here(guest->id), spot("pickUp"), [this, id = guest->id] {
            Guest* guest = guestOf(id);
            const Person* who = here(id);
            if (!fReady_ || !guest || !who) return;  // somebody was quicker
            // Cleared only now, so whoever comes too late still waits for the next cup.
            guest->wants.clear();
            echo(id, "CoffeeTaken");
            say(*who, kThanks);
            // He gave up his seat to fetch the cup, so he needs one again.
            after(1500, [this, id] {
                if (Guest* happy = guestOf(id)) seat(*happy);
            });
            sendAway(id, Chance::between(20000, 45000));
        });
    }

    // --- Tansy at work ---

    void helpOut(const Person& tansy) {
        if (!fReady_ && Clock::now() - lastCoffee_ > kMinutes) {
            echo(tansy.id(), "StartedMakingCoffee");
            say(tansy, kMaking);
            after(kBrews, [this, id = tansy.id()] {
                // Somebody's leaving the job or a player's own cup may have changed maker_
                // meanwhile: then this brew is dropped.
                if (maker_ != id || !here(id)) return;
                echo(id, "CoffeeCupReady");
                say(*here(id), kReady);
            });
        } else if (isColleague(worker()) && Clock::now() - lastGame_ > 2 * kMinutes) {
            lastGame_ = Clock::now();
            hideBean(tansy.id(), Chance::below(3));
        }
    }

    // --- the cups ---

    int whereItEnds(int place, int game) const {
        for (const runtime::Xml& one : games_) {
            if (one.integer("id") != game) continue;
            for (const runtime::Xml& move : one.children("Move") | std::views::take(CupGame::kMoves)) {
                const int a = move.integer("index1"), b = move.integer("index2");
                // A move swaps two cups, and their sum less the one gives the other: with 1 and 3,
                // a bean at 3 goes to 1 + 3 - 3 = 1.
                if (place == a || place == b) place = a + b - place;
            }
        }
        // A game that isn't in the list leaves the bean where it was hidden.
        return place;
    }

    void guess(int who, int place) {
        static constexpr const char* kWords[] = {"", "first", "second", "third"};
        const Person* guesser = here(who);
        if (!guesser) return;
        echo(who, std::string(kWords[place]) + ":" + std::to_string(place));
        say(*guesser, kMyGuess + place);
        if (place == bean_) knewIt_.push_back(who);
    }

    // As in the players' programs: some time after the last guess.
    void decideLater() {
        const int number = ++guesses_;
        after(CupGame::kOthersMayGuess, [this, number] {
            // A later guess has its own timer, and after onLeft() no answer is wanted.
            if (number != guesses_) return;
            gameEnds_ = 0;
            if (const Person* barista = colleagueAtWork()) say(*barista, kThere + bean_);
            // Emptied as it is read, so that the next game starts without winners.
            for (int who : std::exchange(knewIt_, {})) {
                if (const Person* guesser = here(who)) say(*guesser, kKnewIt);
            }
        });
    }

    const std::vector<runtime::Xml> games_ = description_.child("CupGames").children("Game");
    bool fReady_ = false, fBrews_ = false;
    int maker_ = 0;  // of the last cup
    std::set<int> carriers_;
    double lastCoffee_ = 0, lastGame_ = 0, gameEnds_ = 0;
    int game_ = 0, bean_ = 0, guesses_ = 0;
    std::vector<int> knewIt_;
};

}  // namespace

Ref<Workplace> makeCafe(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Cafe>(world, room, plan);
}

}  // namespace localworld

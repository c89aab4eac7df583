// The bar: each drink that stands on it finds somebody who is thirsty.
#include <algorithm>
#include <cmath>

#include "localworld/World.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;

constexpr int kCoinsForDrink = 3;
enum BarLine { kPouring = 2, kCheers };

// place_ carries a drink through the class: onEchoMessage() sets it when a fresh one is announced,
// fetch() sends a thirsty guest for it, and onThing() clears it once the drink's slot is freed.
// While it isn't 0, the colleague pours no fresh one.
class Bar : public Workplace {
public:
    using Workplace::Workplace;

    void cameIn(Person& player) override {
        if (player.id() == hadShift_) hadShift_ = 0;  // a new visit
        Workplace::cameIn(player);
    }

protected:
    // Whoever has had his shift gets another one once somebody else has poured.
    bool wantsColleague() const override { return Workplace::wantsColleague() || here(hadShift_); }

    void onLookedRound(int) override {
        // Repeats the drink that already stands there. It isn't fresh, so onEchoMessage() starts
        // neither the clock nor a second fetch().
        if (place_ && isColleague(worker())) pour(place_, false);
    }

    bool isBusy() const override { return place_ > 0; }

    void onCame(Guest& guest) override {
        guest.wants = "drink";
        seat(guest);
    }

    void onSecond() override {
        constexpr double kBetweenDrinks = 20000;
        if (!worker()) return;
        bring();
        // poured_ is set by any fresh drink, a player's too, so the colleague waits 20 seconds
        // after that as well.
        if (place_ || !colleagueServes() || Clock::now() < poured_ + kBetweenDrinks) return;
        pour(1 + Chance::below(numberOf("drink")), true);
        say(*colleague(), kPouring);
    }

    void onEchoMessage(const Message& echo) override {
        const auto drink = readRecord<DrinkPoured>(echo);
        if (drink.text != kPourDrink || !drink.fFresh) return;
        poured_ = Clock::now();
        pouredBy_ = drink.userid;
        for (int place = 1; place <= numberOf("drink"); ++place) {
            // The message has coordinates but no place number, so the place is found by its x,
            // rounded as in pour(): a spot at 120.4 matches 120. Without a match place_ stays as
            // it was.
            if (std::lround(spot("drink" + std::to_string(place)).x) == drink.x) place_ = place;
        }
        after(Chance::between(2500, 6000), [this] { fetch(); });
    }

    // Also when a player takes it.
    void onThing(int slot, int user, bool fTaken) override {
        if (slot != slotOf("drink") || fTaken) return;
        // Whoever drinks what he poured himself earns nothing by it.
        if (place_ && user != pouredBy_) served(pouredBy_, kCoinsForDrink);
        place_ = 0;
    }

    // What somebody else has left there is his now.
    void onHired(int, int user) override {
        pouredBy_ = user;
        // An earlier fetch() ended for good if nobody was at work, so the drink left there needs a
        // new one.
        if (place_) after(2000, [this] { fetch(); });
    }

    void onLeft(int, int user) override {
        // While that player is here, his id keeps wantsColleague() true.
        hadShift_ = isColleague(user) ? 0 : user;
        for (const Guest& guest : guests_) {
            if (!guest.wants.empty()) sendAway(guest.id, Chance::between(3000, 15000));
        }
    }

private:
    void pour(int place, bool fFresh) {
        const Spot at = spot("drink" + std::to_string(place));
        const auto whole = [](double place) { return int(std::lround(place)); };
        const DrinkPoured drink{colleague()->id(), kBarRoom, kPourDrink, whole(at.x), whole(at.y), whole(at.z), fFresh};
        room_.tell(*messageWith(MsgTag::kTagMessageEcho, drink));
    }

    void fetch() {
        const int slot = slotOf("drink");
        const auto guest =
            std::ranges::find_if(guests_, [](const Guest& one) { return !one.wants.empty() && one.seat >= 0; });
        if (!place_ || !worker() || holderOf(slot)) return;  // somebody was quicker
        // Nobody seated is thirsty yet: asks again every two seconds while the drink stands and
        // somebody works.
        if (guest == guests_.end()) return after(2000, [this] { fetch(); });
        Person& who = *here(guest->id);
        // The slot is his before he sets out, so another fetch() stops at holderOf() meanwhile.
        if (!room_.takeSlot(slot, who)) return;
        // No longer thirsty, so neither the next fetch() nor onLeft() picks him.
        guest->wants.clear();
        const Spot seat = who.at();
        walk(who, spot("customer" + std::to_string(place_)), [this, slot, seat, id = who.id()] {
            // He may have left during the walk, so he is looked up again by his id.
            Person* drinker = here(id);
            if (!drinker) return;
            room_.freeSlot(slot, *drinker);
            say(*drinker, kCheers);
            after(1000, [this, seat, id] {
                if (Person* back = here(id)) walk(*back, seat);
            });
            sendAway(id, Chance::between(25000, 50000));
        });
    }

    int place_ = 0;     // of the drink on the bar, from 1
    int hadShift_ = 0;  // the player who worked last; 0 once the colleague has
    int pouredBy_ = 0;
    double poured_ = 0;
};

}  // namespace

Ref<Workplace> makeBar(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Bar>(world, room, plan);
}

}  // namespace localworld

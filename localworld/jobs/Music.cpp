// Where a player makes music, guests come. Most dance; in the garage two play along, and at the lounge two skate. He is
// paid by the minute, if anybody listens.
#include <algorithm>

#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;

constexpr double kMinuteOfMusic = 60000;
constexpr int kCoinsForMinute = 5;
constexpr const char* kOnIce = "ice";  // what a skater wants

class Music : public Workplace {
public:
    using Workplace::Workplace;

protected:
    void onSecond() override {
        if (playerAtWork()) bring();
    }

    void onCame(Guest& guest) override {
        walk(*here(guest.id), danceFloor(guest.id), [this, id = guest.id] { dance(id); });
    }

    void onHired(int, int user) override {
        if (here(user)->fPlayer) playing_.try_emplace(user);  // from another instrument his minute goes on
    }
    void onLeft(int, int user) override {
        playing_.erase(user);
        if (playerAtWork()) return;
        for (const Guest& guest : guests_) {
            if (guest.wants != kOnIce) sendAway(guest.id, Chance::between(3000, 12000));
        }
    }

    // A tune goes on until it is stopped; whoever plays single notes is paid for the minutes that have some.
    void onEcho(int user, const Words& words) override {
        const auto music = playing_.find(user);
        if (words[0] != "PlaySound" || music == playing_.end() || music->second > 0) return;
        music->second = Clock::now();
        payLater(user, music->second);
    }

    std::string movement(const Person& who, const std::string& name) const {
        return std::string("i/avatars/animation/") + (who.account.fMale ? "male/" : "female/") + name;
    }

private:
    void payLater(int user, double since) {
        after(kMinuteOfMusic, [this, user, since] {
            const auto music = playing_.find(user);
            if (music == playing_.end() || music->second != since) return;
            if (room_.people().size() > 1) served(user, kCoinsForMinute);
            music->second = plan_["tunes"].flag() ? Clock::now() : 0;
            if (music->second > 0) payLater(user, music->second);
        });
    }

    // Each has room for his arms: the first place that nobody has.
    Spot danceFloor(int guest) {
        constexpr int kPlaces = 4, kBetween = 330;
        std::erase_if(places_, [this](const auto& place) { return !guestOf(place.first); });
        const auto isTaken = [&](int number) {
            return std::ranges::any_of(places_, [&](const auto& place) { return place.second == number; });
        };
        int number = 0;
        while (isTaken(number)) ++number;
        places_[guest] = number;
        Spot place = spot("dance");
        place.x += (1.5 - number % kPlaces) * kBetween + Chance::between(-80, 80);
        place.y += Chance::between(-120, 120);
        return place;
    }

    void dance(int guest) {
        const Person* dancer = here(guest);
        if (!dancer || !guestOf(guest)) return;
        dancer->animate(movement(*dancer, Chance::part() < 0.5 ? "dance_001" : "dance_002"));
        after(Chance::between(5000, 9000), [this, guest] { dance(guest); });
    }

    std::map<int, double> playing_;  // since when; 0: not yet
    std::map<int, int> places_;      // on the dance floor
};

// --- the garage ---

class Garage : public Music {
public:
    using Music::Music;

protected:
    void onLookedRound(int) override {
        for (const Guest& guest : guests_) {
            if (!guest.wants.empty()) echo(guest.id, "PlaySound:" + guest.wants);
        }
    }

    // One instrument is for the next player.
    void onSecond() override {
        Music::onSecond();
        const auto musician = std::ranges::find_if(guests_, [this](const Guest& one) { return jobOf(one.id) >= 0; });
        if (musician == guests_.end() || countFree() > 0) return;
        musician->wants.clear();
        leaveSeat(*musician);
        Music::onCame(*musician);
    }

    void onCame(Guest& guest) override {
        constexpr int kBand = 2;
        const auto plays = [this](const Guest& one) { return jobOf(one.id) >= 0; };
        if (std::ranges::count_if(guests_, plays) >= kBand || countFree() < 2) return Music::onCame(guest);
        Person& who = *here(guest.id);
        for (const runtime::Xml& one : instruments_) {
            const int slot = slotOf(one["name"]);
            if (slot < 0 || !room_.takeSlot(slot, who)) continue;
            guest.seat = slot;
            return walk(who, room_.plan().slots[std::size_t(slot)].at, [this, id = who.id(), one] { play(id, one); });
        }
        Music::onCame(guest);
    }

private:
    int countFree() const {
        int free = 0;
        for (int slot = 0; slot < int(room_.slots().size()); ++slot) free += isJob(slot) && !holderOf(slot);
        return free;
    }

    void play(int id, const runtime::Xml& instrument) {
        Guest* guest = guestOf(id);
        if (!guest || jobOf(id) < 0) return;
        guest->wants = Chance::oneOf(instrument.child("MusicURL").children("URL"))["name"];
        echo(id, "pickUpInstrument:" + instrument["name"]);
        echo(id, "PlaySound:" + guest->wants);
        move(id, instrument);
    }

    void move(int id, const runtime::Xml& instrument) {
        const Person* who = here(id);
        if (!who || jobOf(id) < 0) return;
        who->animate(movement(*who, instrument["AnimationURL"]));
        after(kBarOfMusic, [this, id, instrument] { move(id, instrument); });
    }

    const std::vector<runtime::Xml> instruments_ = description_.child("Instruments").children("Instrument");
};

// --- the lounge ---

class Lounge : public Music {
public:
    using Music::Music;

protected:
    void onCame(Guest& guest) override { isIceEmpty() ? putOnSkates(guest) : Music::onCame(guest); }

    // Behind the desk programs lift whoever says that he is there.
    void toWork(Person& colleague, int slot) override {
        walk(colleague, room_.plan().slots[std::size_t(slot)].at, [this, slot, id = colleague.id()] {
            if (jobOf(id) == slot) echo(id, "TryOnDJClothes:" + std::to_string(slot));
        });
    }

    // Programs lift her no more, so she would hardly be seen there.
    void onLeft(int slot, int user) override {
        Music::onLeft(slot, user);
        if (isColleague(user) && here(user)) walk(*here(user), spot("aside"));
    }

    void onSecond() override {
        if (isIceEmpty() || playerAtWork()) bring();
        if (isColleague(worker()) && Clock::now() > next_) play(worker());
    }

private:
    // The ice is never empty for long while somebody could see it.
    bool isIceEmpty() const {
        constexpr int kSkaters = 2;
        return std::ranges::count(guests_, kOnIce, &Guest::wants) < kSkaters;
    }

    void putOnSkates(Guest& guest) {
        guest.wants = kOnIce;
        walk(*here(guest.id), spot("boots"), [this, id = guest.id] {
            Person* skater = here(id);
            if (!skater || !guestOf(id)) return;
            changeShoes(*skater);
            skate(id);
        });
    }

    // Skaters keep their skates on until they are home, where everybody finds his own shoes.
    void changeShoes(Person& skater) {
        constexpr int kSkates = 3880;
        const Item* skates = world_.catalogue().item(kSkates);
        std::erase_if(skater.outfit, [](const Item* one) { return one->location == "shoe"; });
        skater.outfit.push_back(skates);
        tellClothes(world_, skater);
    }

    void skate(int id) {
        constexpr int kGlides = kSpeedOnIce * 3 / 4;
        Person* skater = here(id);
        if (!skater || !guestOf(id)) return;
        const Spot to = spot("ice" + std::to_string(2 + Chance::below(numberOf("ice") - 2)));
        walk(*skater, to, [this, id] { skate(id); }, kGlides);
    }

    // The colleague's hands, when nobody else has any.
    void play(int colleague) {
        const runtime::Json& sounds = plan_["sounds"];
        if (sounds.size() == 0) return;
        next_ = Clock::now() + Chance::between(1200, 3600);
        echo(colleague, "PlaySound:" + Chance::oneOf(sounds).text());
    }

    double next_ = 0;
};

}  // namespace

Ref<Workplace> makeGarage(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Garage>(world, room, plan);
}
Ref<Workplace> makeLounge(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Lounge>(world, room, plan);
}

}  // namespace localworld

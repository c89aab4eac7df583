// Where somebody plays, guests come and dance. A musician is paid by the minute, if anybody listens.
#include "localworld/Dice.h"
#include "localworld/World.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

using runtime::Clock;

constexpr double kMinuteOfMusic = 60000;
constexpr int kCoinsForMinute = 3;

Dice rhythm;

class Music : public Workplace {
public:
    using Workplace::Workplace;

protected:
    void onSecond() override {
        const int musician = worker();
        if (musician && !isColleague(musician)) {
            if (const Guest* guest = bring())
                walk(*here(guest->id), danceFloor(), [this, id = guest->id] { dance(id); });
        }
        if (isColleague(musician) && Clock::now() > next_) play(musician);
    }

    void onHired(int, int user) override { playing_[user] = {}; }
    void onLeft(int, int user) override {
        playing_.erase(user);
        if (worker()) return;
        for (const Guest& guest : guests_) sendAway(guest.id, rhythm.between(3000, 12000));
    }

    // A tune goes on until it is stopped; whoever plays single notes is paid for the minutes that have some.
    void onEcho(int user, const Words& words) override {
        const auto music = playing_.find(user);
        if (words[0] != "PlaySound" || music == playing_.end() || music->second > 0) return;
        music->second = Clock::now();
        payLater(user, music->second);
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

    Spot danceFloor() const {
        Spot place = spot("dance");
        place.x += rhythm.between(-500, 500);
        place.y += rhythm.between(-120, 120);
        return place;
    }

    void dance(int guest) {
        const Person* dancer = here(guest);
        if (!dancer || !guestOf(guest)) return;
        const std::string folder = dancer->account.fMale ? "male" : "female";
        dancer->animate("i/avatars/animation/" + folder + (rhythm.between(0, 1) < 0.5 ? "/dance_001" : "/dance_002"));
        after(rhythm.between(5000, 9000), [this, guest] { dance(guest); });
    }

    // The colleague's hands, when nobody else has any.
    void play(int colleague) {
        const runtime::Json& sounds = plan_["sounds"];
        if (sounds.size() == 0) return;
        next_ = Clock::now() + rhythm.between(1200, 3600);
        echo(colleague, "PlaySound:" + sounds[std::size_t(rhythm.between(0, double(sounds.size())))].text());
    }

    std::map<int, double> playing_;  // since when; 0: not yet
    double next_ = 0;
};

}  // namespace

Ref<Workplace> makeMusic(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Music>(world, room, plan);
}

}  // namespace localworld

// In the theatre that somebody visits, a townsperson stands on the stage, and two others clap.
#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"
#include "runtime/Json.h"
#include "runtime/Timer.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Json;

constexpr const char* kTheatre = "sideshow";
constexpr double kBetweenLines = 8000, kLongestShow = 60 * 60000;

class Theatre : public runtime::Shared {
public:
    explicit Theatre(World& world)
        : world_(world),
          plan_(world.plan("theatre")),
          timer_(runtime::make<runtime::Timer>(kBetweenLines, 0, runtime::Listener(this, &Theatre::next))) {}

    // The company has one stage at a time.
    void open(const Ref<Room>& room) {
        const Json& show = plan_["shows"][room->details().getString(Tag::kTagCategory)];
        const auto stage = room->plan().spots.find("stage");
        if (room_ && !isWatched()) close();  // they have all gone on to this one
        if (room_ || show["lines"].size() == 0 || stage == room->plan().spots.end()) return;
        room_ = room;
        show_ = show;
        line_ = 0;
        send(plan_["actor"], stage->second.corner);
        for (std::size_t i = 0; i < plan_["audience"].size(); ++i) {
            send(plan_["audience"][i], room->plan().slots.at(std::size_t(plan_["seats"][i].integer())).at);
        }
        timer_->start();
    }

private:
    void send(const Json& who, const Spot& place) {
        world_.inhabitants().goOut(int(who.integer()), room_, Clock::now() + kLongestShow, &place);
    }

    bool isWatched() const {
        return std::ranges::any_of(room_->people(), [](const Ref<Person>& one) { return one->fPlayer; });
    }

    void next() {
        if (!isWatched()) return close();
        const Json& lines = show_["lines"];
        const Person* actor = room_->person(int(plan_["actor"].integer()));
        if (!actor) return close();
        if (line_ == lines.size()) {
            move(*actor, show_["move"].text());
            applaud();
            line_ = 0;
        } else {
            actor->chat(lines[line_++].text());
        }
    }

    void applaud() const {
        for (std::size_t i = 0; i < plan_["audience"].size(); ++i) {
            const Person* guest = room_->person(int(plan_["audience"][i].integer()));
            if (guest) guest->chat(plan_["applause"][i].text());
        }
    }

    static void move(const Person& who, const std::string& name) {
        who.animate(std::string("i/avatars/animation/") + (who.account.fMale ? "male/" : "female/") + name);
    }

    void close() {
        timer_->stop();
        const auto sendHome = [this](const Json& who) {  // but for those who have gone somewhere else
            if (room_->person(int(who.integer()))) world_.inhabitants().comeHome(int(who.integer()));
        };
        sendHome(plan_["actor"]);
        for (const Json& who : plan_["audience"]) sendHome(who);
        room_ = nullptr;
    }

    World& world_;
    const Json plan_;
    Ref<runtime::Timer> timer_;
    Ref<Room> room_;
    Json show_;
    std::size_t line_ = 0;
};

}  // namespace

static const World::Entry kTheatreAnswers([](World& world) {
    world.onArrival([theatre = runtime::make<Theatre>(world)](Person& person) {
        if (person.room()->path() == kTheatre) theatre->open(Ref<Room>(person.room()));
    });
});

}  // namespace localworld

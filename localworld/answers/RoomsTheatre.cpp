// In each theatre that somebody visits, a townsperson stands on the stage; in the first one two others clap.
#include <algorithm>
#include <vector>

#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Json.h"
#include "runtime/Timer.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Json;

constexpr const char* kTheatre = "sideshow";
constexpr double kBetweenLines = 8000, kLongestShow = kHours;

class Theatre : public runtime::Shared {
public:
    explicit Theatre(World& world)
        : world_(world),
          plan_(world.plan("theatre")),
          timer_(runtime::make<runtime::Timer>(kBetweenLines, 0, runtime::Listener(this, &Theatre::next))) {}

    void open(const Ref<Room>& room) {
        timer_->start();
        closeLeft();  // they have all gone on to this one
        const Json& show = plan_["shows"][room->details().getString(Tag::kTagCategory)];
        const auto stage = room->plan().spots.find("stage");
        const auto isHere = [&](const Stage& one) { return one.room == room; };
        if (show["lines"].size() == 0 || stage == room->plan().spots.end() || std::ranges::any_of(stages_, isHere)) {
            return;
        }
        const auto comes = [&](const Json& actor) { return send(actor, room, stage->second.corner); };
        const Json& actors = plan_["actors"];
        const Json* actor = std::find_if(actors.begin(), actors.end(), comes);
        if (actor == actors.end()) return;  // all are out: the next line is time to ask again
        stages_.push_back({room, show, int(actor->integer())});
        for (std::size_t i = 0; i < plan_["audience"].size(); ++i) {
            send(plan_["audience"][i], room, room->plan().slots.at(std::size_t(plan_["seats"][i].integer())).at);
        }
    }

private:
    // Each show that somebody watches has its own.
    struct Stage {
        Ref<Room> room;
        Json show;
        int actor = 0;
        std::size_t line = 0;
    };

    bool send(const Json& who, const Ref<Room>& room, const Spot& place) const {
        return world_.inhabitants().goOut(int(who.integer()), room, Clock::now() + kLongestShow, &place);
    }

    void next() {
        closeLeft();
        for (Stage& stage : stages_) goOn(stage);
        bool fWatched = false;
        for (const auto& [id, person] : world_.people()) {
            if (!person->fPlayer || !person->room() || person->room()->path() != kTheatre) continue;
            fWatched = true;
            open(Ref<Room>(person->room()));
        }
        if (!fWatched) timer_->stop();
    }

    void goOn(Stage& stage) const {
        const Json& lines = stage.show["lines"];
        const Person& actor = *stage.room->person(stage.actor);
        if (stage.line < lines.size()) return actor.chat(lines[stage.line++].text());
        move(actor, stage.show["move"].text());
        applaud(*stage.room);
        stage.line = 0;
    }

    void applaud(const Room& room) const {
        for (std::size_t i = 0; i < plan_["audience"].size(); ++i) {
            const Person* guest = room.person(int(plan_["audience"][i].integer()));
            if (guest) guest->chat(plan_["applause"][i].text());
        }
    }

    static void move(const Person& who, const std::string& name) {
        who.animate(std::string("i/avatars/animation/") + (who.account.fMale ? "male/" : "female/") + name);
    }

    // Those that nobody watches, or whose actor has left.
    void closeLeft() {
        std::erase_if(stages_, [this](const Stage& stage) {
            const auto isPlayer = [](const Ref<Person>& one) { return one->fPlayer; };
            if (stage.room->person(stage.actor) && std::ranges::any_of(stage.room->people(), isPlayer)) return false;
            const auto sendHome = [&](int who) {  // but for those who have gone somewhere else
                if (stage.room->person(who)) world_.inhabitants().comeHome(who);
            };
            sendHome(stage.actor);
            for (const Json& who : plan_["audience"]) sendHome(int(who.integer()));
            return true;
        });
    }

    World& world_;
    const Json plan_;
    Ref<runtime::Timer> timer_;
    std::vector<Stage> stages_;
};

}  // namespace

static const World::Entry kTheatreAnswers([](World& world) {
    // Who comes through the foyer's door has chosen none: he sees the first one.
    const std::string first = world.plan("theatre")["shows"].members().at(0).name;
    world.onRoom(kTheatre, [first](const Person&, RoomDetails wished) {
        if (!wished.has(Tag::kTagCategory)) wished.add({Tag::kTagCategory, zantalia::Types::STRING, first});
        return wished;
    });
    world.onArrival([theatre = runtime::make<Theatre>(world)](Person& person) {
        if (person.room()->path() == kTheatre) theatre->open(Ref<Room>(person.room()));
    });
});

}  // namespace localworld

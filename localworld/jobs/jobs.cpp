// Rooms where people work: what the players' programs ask of them.
#include "localworld/World.h"
#include "localworld/jobs/Workplace.h"

namespace localworld {

namespace {

struct Kind {
    const char* room;
    WorkplaceMaker make;
};
constexpr Kind kWorkplaces[] = {
    {"cafe", &makeCafe},
    {"districts/wonderland/vira_varur_int", &makeBakery},
    {"districts/electric_avenue/vinyl", &makeDiner},
    {"districts/pier/snaps", &makeBooth},
    {"districts/pier/shipwreck", &makeBar},
    {"districts/boardwalk/starlight_lounge", &makeLounge},
    {"districts/electric_avenue/garage", &makeGarage},
};

// The game with the cups goes to all, and says that one plays at least; a shift only concerns who begins it.
void start(Connection& by, const Question<StartWork>& asked) {
    constexpr int kJob = 1, kLastCup = 2;
    const Person& person = *by.person();
    auto* work = dynamic_cast<Workplace*>(person.room()->life.get());
    if (!work || !work->isAtWork(person.id())) return;
    if (asked.least == 1) return work->hideBean(person.id(), std::clamp(asked.start.value_or(0), 0, kLastCup));
    const int time = std::max(asked.time.value_or(0), asked.duration.value_or(0));
    by.answer(asked, WorkStarted{.userid = person.id(), .time = time, .jobID = kJob});
}

void skip(Connection& by, const Question<WorkPenalty>& asked) {
    by.answer(asked, WorkPenalty{by.person()->id(), asked.duration, asked.jobID, asked.text});
}

void speak(Connection& by, const Question<RoomLine>& asked) {
    const Room& room = *by.person()->room();
    if (room.life) static_cast<Workplace&>(*room.life).say(*by.person(), asked.line);
}

}  // namespace

static const World::Entry kJobsAnswers([](World& world) {
    const auto plans = world.plan("jobs");
    for (const Kind& kind : kWorkplaces) {
        const World::Answer nothing = [](Connection&, const Message&) {};
        world.on(kind.room, MsgTag::kTagMessageStart, &start);
        world.on(kind.room, MsgTag::kTagMessageSkip, &skip);
        world.on(kind.room, MsgTag::kTagMessageEnd, nothing);
        world.on(kind.room, MsgTag::kTagMessageRoomChat, &speak);
    }
    world.onArrival([&world, plans](Person& player) {
        Room& room = *player.room();
        const auto kind = std::ranges::find(kWorkplaces, room.path(), &Kind::room);
        if (kind == std::end(kWorkplaces)) return;
        if (!room.life) room.life = kind->make(world, room, plans[room.path()]);
        static_cast<Workplace&>(*room.life).cameIn(player);
    });
});

}  // namespace localworld

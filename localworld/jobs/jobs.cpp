// Rooms where people work: what the players' programs ask of them.
#include "localworld/Dice.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Files.h"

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

Dice games;

// A game goes to all; a shift only concerns who begins it.
void start(Connection& by, const Message& asked) {
    constexpr int kJob = 1;
    const Person& person = *by.person();
    const Room& room = *person.room();
    if (!room.life || !static_cast<Workplace&>(*room.life).isAtWork(person.id())) return;
    constexpr int kLastCup = 2;
    if (asked.getInteger(Tag::kTagMin) == 1)
        return startCupGame(room, person.id(), std::clamp(asked.getInteger(Tag::kTagStart), 0, kLastCup));
    auto shift = by.reply(asked);
    shift->addInteger(Tag::kTagUser, person.id());
    shift->addInteger(Tag::kTagTime, std::max(asked.getInteger(Tag::kTagTime), asked.getInteger(Tag::kTagDuration)));
    shift->addInteger(Tag::kTagJobID, kJob);
    by.send(*shift);
}

void skip(Connection& by, const Message& asked) {
    auto penalty = by.reply(asked);
    penalty->addInteger(Tag::kTagUser, by.person()->id());
    penalty->addInteger(Tag::kTagDuration, asked.getInteger(Tag::kTagDuration));
    penalty->addInteger(Tag::kTagJobID, asked.getInteger(Tag::kTagJobID));
    penalty->addString(Tag::kTagText, asked.getString(Tag::kTagText));
    by.send(*penalty);
}

void speak(Connection& by, const Message& asked) {
    const Room& room = *by.person()->room();
    if (room.life) static_cast<Workplace&>(*room.life).say(*by.person(), asked.getInteger(Tag::kTagID));
}

}  // namespace

void startCupGame(const Room& room, int barista, int cup) {
    constexpr int kLength = 22000, kGames = 10;
    auto game = Message::makeMessage(MsgTag::kTagMessageStart);
    game->addInteger(Tag::kTagUser, barista);
    game->addInteger(Tag::kTagStart, cup);
    game->addInteger(Tag::kTagDuration, kLength);
    game->addInteger(Tag::kTagGameID, 1 + int(games.between(0, kGames)));
    game->addInteger(Tag::kTagTime, 0);
    room.tell(*game);
}

void addJobs(World& world) {
    const auto plans = runtime::Json::parse(runtime::Files::readAnywhere(world.content() + "/jobs.json").value_or(""));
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
}

}  // namespace localworld

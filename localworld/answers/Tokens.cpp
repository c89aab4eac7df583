// Prize tokens: whoever moves, talks and throws fills a meter, and a full meter is a token.
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

// Between two lines that count: a talk does, not its single letters.
constexpr double kBetweenLines = 5000;

}  // namespace

void addTokens(World& world) {
    world.onArrival([&world](Person& person) { tellMeter(world, person, true); });
    // What the program reports of dances, games and work.
    world.on(MsgTag::kTagMessageRoomActivity,
             [&world](Connection& by, const Message&) { earnToken(world, *by.person(), 2); });
    world.onDeed([&world, lines = std::map<int, double>()](Person& person, const std::string& deed) mutable {
        if (deed == "earn()") return earnToken(world, person, 12);
        if (deed.starts_with("throw(")) return earnToken(world, person, 6);
        if (!deed.starts_with("say(")) return;
        auto [last, fFirst] = lines.try_emplace(person.id(), runtime::Clock::now());
        if (!fFirst && runtime::Clock::now() - last->second < kBetweenLines) return;
        last->second = runtime::Clock::now();
        earnToken(world, person, 4);
    });
}

}  // namespace localworld

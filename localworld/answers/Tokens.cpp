// Prize tokens: whoever moves, talks and throws fills a meter, and a full meter is a token.
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

// Between two lines that count: a talk does, not its single letters.
constexpr double kBetweenLines = 5000;
constexpr int kOfNewcomers = 5, kEachDay = 3;

// With the first visit of a day. False: he has them.
bool bringTokens(World& world, Account& account) {
    const std::int64_t day = dayNow();
    const runtime::Json before = account.facts["tokenDay"];
    if (before.integer() == day) return false;
    world.accounts().change(account, [&](Account& changed) { changed.facts.set("tokenDay", day); });
    earnTokens(world, account, before.isNull() ? kOfNewcomers : kEachDay);
    return true;
}

}  // namespace

static const World::Entry kTokensAnswers([](World& world) {
    world.onPresence([&world](Person& person, bool fHere) {
        if (fHere) bringTokens(world, person.account);
    });
    world.onArrival([&world](Person& person) { tellMeter(world, person, true); });
    world.onReturn([&world](Person& person) { tellMeter(world, person, true); });
    world.onDay([&world](Person& person) {
        if (bringTokens(world, person.account)) tellMeter(world, person, true);
    });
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
});

}  // namespace localworld

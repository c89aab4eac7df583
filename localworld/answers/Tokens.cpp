// Prize tokens: whoever moves, talks and throws fills a meter, and a full meter is a token.
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

constexpr const char *kTokens = "tokens", *kMeter = "tokenMeter";
constexpr double kBetweenLines = 5000;

void tellMeter(const World& world, const Person& person, bool fTokens) {
    const runtime::Json& facts = person.account.facts;
    if (fTokens) {
        auto tokens = Message::makeMessage(MsgTag::kTagMessagePowerball);
        tokens->addInteger(Tag::kTagUser, person.id());
        tokens->addInteger(Tag::kTagToken, facts[kTokens].integer());
        world.tell(person.id(), *tokens);
    }
    auto meter = Message::makeMessage(MsgTag::kTagMessageRoomActivity);
    meter->addInteger(Tag::kTagUser, person.id());
    meter->addInteger(Tag::kTagPowerBar, facts[kMeter].integer());
    world.tell(person.id(), *meter);
}

void earn(World& world, Person& person, int percent) {
    runtime::Json& facts = person.account.facts;
    const auto meter = facts[kMeter].integer() + percent;
    const bool fToken = meter >= 100;
    facts.set(kMeter, meter % 100);
    if (fToken) facts.set(kTokens, facts[kTokens].integer() + 1);
    world.accounts().save(person.account);
    tellMeter(world, person, fToken);
}

}  // namespace

void addTokens(World& world) {
    world.onArrival([&world](Person& person) { tellMeter(world, person, true); });
    world.onDeed([&world, lines = std::map<int, double>()](Person& person, const std::string& deed) mutable {
        if (deed == "earn()") return earn(world, person, 12);
        if (deed.starts_with("throw(")) return earn(world, person, 6);
        if (!deed.starts_with("say(")) return;
        // A talk counts, not its single letters.
        auto [last, fFirst] = lines.try_emplace(person.id(), runtime::Clock::now());
        if (!fFirst && runtime::Clock::now() - last->second < kBetweenLines) return;
        last->second = runtime::Clock::now();
        earn(world, person, 4);
    });
}

}  // namespace localworld

#include "localworld/Economy.h"

#include <algorithm>

#include "localworld/Dates.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

constexpr int kWagesADay = 500, kTokensADay = 30, kPercentAMinute = 20;
constexpr int kCoinsOfLevel = 20, kGemsOfLevel = 3;
constexpr double kMinute = 60000;

// A sum of today, by its name: it begins anew each day.
std::int64_t today(const Account& account, const std::string& name) {
    const runtime::Json& sum = account.facts["today." + name];
    return sum["day"].integer() == runtime::Clock::date() / kDays ? sum["sum"].integer() : 0;
}
void addToday(Account& account, const std::string& name, std::int64_t amount) {
    runtime::Json sum;
    sum.set("sum", today(account, name) + amount);
    sum.set("day", runtime::Clock::date() / kDays);
    account.facts.set("today." + name, sum);
}

void addGems(Account& account, int gems) {
    if (gems > 0)
        account.facts.set("gemsOfMonth",
                          runtime::Json::object({{"month", monthNow()}, {"sum", gemsThisMonth(account) + gems}}));
    account.gems += gems;
}

void tellOwner(World& world, const Account& account) {
    if (const Person* person = world.person(account.id)) tellOwnDetails(world, *person);
}

void tellLevel(World& world, const Account& account) {
    auto news = Message::makeMessage(MsgTag::kTagMessageLevelUp);
    news->addInteger(Tag::kTagUser, account.id);
    news->addInteger(Tag::kTagLevel, account.level);
    news->addLong(Tag::kDBLockedFeatures, Long::from64(lockedFeatures(account.level)));
    news->addInteger(Tag::kDBMaxChildren, 1);
    news->addLong(Tag::kTagMoney, Long::from64(account.coins));
    world.tell(account.id, *news);
    const Person* person = world.person(account.id);
    if (!person) return;
    if (person->room()) person->room()->tell(*news);
    tellOthers(world, *person, true);
}

}  // namespace

int gemsThisMonth(const Account& account) {
    const runtime::Json& gems = account.facts["gemsOfMonth"];
    return gems["month"].integer() == monthNow() ? int(gems["sum"].integer()) : 0;
}

bool changePurse(World& world, Account& account, int coins, int gems) {
    if (account.coins + coins < 0 || account.gems + gems < 0) return false;
    world.accounts().change(account, [&](Account& changed) {
        changed.coins += coins;
        addGems(changed, gems);
    });
    tellOwner(world, account);
    return true;
}

int wages(World& world, Account& account, int coins) {
    const int paid = std::clamp(coins, 0, kWagesADay - int(today(account, "wages")));
    if (paid == 0) return 0;
    world.accounts().change(account, [&](Account& changed) {
        changed.coins += paid;
        addToday(changed, "wages", paid);
    });
    tellOwner(world, account);
    return paid;
}

void gainExperience(World& world, Account& account, int points) {
    const int before = account.level;
    world.accounts().change(account, [&](Account& changed) {
        changed.experience += points;
        changed.facts.set("lifetimeExperience", changed.facts["lifetimeExperience"].integer() + points);
        while (changed.experience >= changed.experienceOfLevel()) {
            changed.experience -= changed.experienceOfLevel();
            ++changed.level;
            changed.coins += kCoinsOfLevel * changed.level;
            addGems(changed, kGemsOfLevel);
        }
    });
    if (account.level > before) tellLevel(world, account);
    tellOwner(world, account);
}

// --- prize tokens ---

void tellMeter(const World& world, const Person& person, bool fTokens) {
    const runtime::Json& facts = person.account.facts;
    if (fTokens) {
        auto tokens = Message::makeMessage(MsgTag::kTagMessagePowerball);
        tokens->addInteger(Tag::kTagUser, person.id());
        tokens->addInteger(Tag::kTagToken, facts["tokens"].integer());
        world.tell(person.id(), *tokens);
    }
    auto meter = Message::makeMessage(MsgTag::kTagMessageRoomActivity);
    meter->addInteger(Tag::kTagUser, person.id());
    meter->addInteger(Tag::kTagPowerBar, facts["tokenMeter"].integer());
    world.tell(person.id(), *meter);
}

void earnToken(World& world, Person& person, int percent) {
    const std::int64_t minute = std::int64_t(runtime::Clock::now() / kMinute);
    const runtime::Json& facts = person.account.facts;
    const auto inMinute = facts["meterMinute"].integer() == minute ? facts["meterInMinute"].integer() : 0;
    const int counts = std::clamp(percent, 0, int(kPercentAMinute - inMinute));
    if (counts == 0 || today(person.account, "tokens") >= kTokensADay) return;
    bool fToken = false;
    world.accounts().change(person.account, [&](Account& changed) {
        const auto meter = changed.facts["tokenMeter"].integer() + counts;
        fToken = meter >= 100;
        changed.facts.set("tokenMeter", meter % 100);
        changed.facts.set("meterMinute", minute);
        changed.facts.set("meterInMinute", inMinute + counts);
        if (!fToken) return;
        changed.facts.set("tokens", changed.facts["tokens"].integer() + 1);
        addToday(changed, "tokens", 1);
    });
    tellMeter(world, person, fToken);
}

}  // namespace localworld

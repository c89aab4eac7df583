#include "localworld/Economy.h"

#include <algorithm>
#include <cmath>

#include "client/model/VeskBoost.h"
#include "client/protocol/LockedFeatures.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Letters.h"
#include "localworld/Rates.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Boosts.h"
#include "localworld/games/PrizeGoods.h"

namespace localworld {
namespace {

void tellOwner(World& world, const Account& account) {
    if (const Person* person = world.person(account.id)) tellOwnDetails(world, *person);
}

// The account keeps what its last level has paid.
constexpr char kLevelPaid[] = "levelPaid";
constexpr char kLifetimeExperience[] = "lifetimeExperience";

Ref<Message> newsOfLevel(const World& world, const Account& account) {
    const zantalia::Goods gifts{{giftOfLevel(world, account.level).record(world.texts(account.id))}};
    return messageWith(
        MsgTag::kTagMessageLevelUp,
        zantalia::LevelUp{
            .userid = account.id,
            .level = account.level,
            .maxChildren = 1,
            .coins = int(account.facts[kLevelPaid].integer()),
            .gifts = {gifts}});
}

void tellLevel(World& world, const Account& account) {
    const Ref<Message> news = newsOfLevel(world, account);
    world.tell(account.id, *news);
    const Person* person = world.person(account.id);
    if (!person) return;
    if (person->town) person->town->send(*news);  // nobody else: it says what is open to him
    tellOthers(world, *person, true);
}

// How much of it a limit lets through. One that was set lower since takes nothing back from who has had more already.
int below(std::int64_t limit, std::int64_t had, std::int64_t more) {
    return int(std::clamp<std::int64_t>(more, 0, std::max<std::int64_t>(0, limit - had)));
}

}  // namespace

std::int64_t coinsHere(const World& world, std::int64_t coins) {
    return world.isDazmora() ? coins * rates().sisterTimes : coins;
}

std::int64_t coinsForSaving(const World& world) {
    return world.isDazmora() ? rates().saving.sisterCoins : rates().saving.coins;
}

std::int64_t today(const Account& account, const std::string& name) {
    const runtime::Json& sum = account.facts["today." + name];
    return sum["day"].integer() == dayNow() ? sum["sum"].integer() : 0;
}
void addToday(Account& account, const std::string& name, std::int64_t amount) {
    runtime::Json sum;
    sum.set("sum", today(account, name) + amount);
    sum.set("day", dayNow());
    account.facts.set("today." + name, sum);
}

bool changePurse(World& world, Account& account, std::int64_t coins, std::int64_t gems, std::string_view why) {
    if (!world.accounts().book(account, why, coins, gems)) return false;
    tellOwner(world, account);
    return true;
}

int wages(World& world, Account& account, int coins) {
    const std::int64_t most = coinsHere(world, rates().work.coinsADay);
    const int paid = below(most, today(account, "wages"), coinsHere(world, coins));
    if (paid == 0) return 0;
    world.store().together([&] {
        world.accounts().change(account, [&](Account& changed) { addToday(changed, "wages", paid); });
        changePurse(world, account, paid, 0, "work");
    });
    return paid;
}

void learnAtWork(World& world, Account& account, int things) {
    const int counts = below(rates().work.experienceADay, today(account, "things"), things);
    if (counts == 0) return;
    world.accounts().change(account, [&](Account& changed) { addToday(changed, "things", counts); });
    gainExperience(world, account, counts);
}

void tellMissedLevel(World& world, Account& account) {
    if (!account.facts[kLevelPaid].isNull()) world.tell(account.id, *newsOfLevel(world, account));
}

void forgetMissedLevel(World& world, Account& account) {
    if (account.facts[kLevelPaid].isNull()) return;
    world.accounts().change(account, [](Account& changed) { changed.facts.remove(kLevelPaid); });
}

std::int64_t coinsOfLevel(const World& world, int level) {
    return coinsHere(world, std::int64_t(rates().levels.coins) * level);
}

void gainExperience(World& world, Account& account, int points) {
    const int before = account.level;
    std::int64_t coins = 0;
    world.store().together([&] {
        world.accounts().change(account, [&](Account& changed) {
            changed.experience += points;
            changed.facts.set(kLifetimeExperience, changed.facts[kLifetimeExperience].integer() + points);
            while (changed.experience >= changed.experienceOfLevel()) {
                changed.experience -= changed.experienceOfLevel();
                coins += coinsOfLevel(world, ++changed.level);
            }
            if (changed.level > before) changed.facts.set(kLevelPaid, coins);
        });
        world.accounts().book(account, "levels", coins, rates().levels.gems * (account.level - before));
    });
    if (account.level > before) {
        giveWon(world, account, giftOfLevel(world, account.level));
        tellLevel(world, account);
        const bool fBonus = account.level > zantalia::kLevelCap;
        const std::string level = std::to_string(std::min(account.level, zantalia::kLevelCap));
        sendLetter(
            world,
            {.to = account.id,
             .subject =
                 world.texts(account.id).text(fBonus ? "prizewheel.levelbonus" : "letter.level.subject", {level}),
             .system = 1,
             .meta = "<meta><level lvl=\"" + level + (fBonus ? "\" bonus=\"true" : "") + "\" item=\"" +
                     std::to_string(giftOfLevel(world, account.level).id()) + "\"/></meta>",
             .kind = Letter::kNotice});
    }
    tellOwner(world, account);
}

static const World::Entry kLevelDetails([](World& world) {
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool) {
        details.expToNextLevel_ = account.experienceToNextLevel();
        details.totalExpToLevel = account.experienceOfLevel();
        details.lifetimeExp_ = account.facts[kLifetimeExperience].integer();
    });
});

// --- prize tokens ---

void earnTokens(World& world, Account& account, int tokens) {
    world.accounts().change(account, [&](Account& changed) { changed.addTokens(tokens); });
}

void spendTokens(World& world, Account& account, int tokens) {
    earnTokens(world, account, -tokens);
    gainExperience(world, account, tokens * zantalia::kExperienceOfToken);
}

void tellMeter(const World& world, const Person& person, bool fTokens) {
    if (fTokens) {
        world.tell(
            person.id(),
            *messageWith(MsgTag::kTagMessagePowerball, zantalia::TokenNews{person.id(), person.account.tokens()}));
    }
    world.tell(
        person.id(),
        *messageWith(
            MsgTag::kTagMessageRoomActivity,
            BoardStateReply{.userid = person.id(), .powerBar = int(person.account.facts["tokenMeter"].integer())}));
}

void earnToken(World& world, Person& person, int percent, int times) {
    const std::int64_t minute = std::int64_t(runtime::Clock::now() / kMinutes);
    const runtime::Json& facts = person.account.facts;
    const auto inMinute = facts["meterMinute"].integer() == minute ? facts["meterInMinute"].integer() : 0;
    const int counts = below(rates().tokens.percentAMinute, inMinute, percent);
    if (counts == 0 || today(person.account, "tokens") >= rates().tokens.aDay) return;
    const double filled = counts * times * (100 + boostOf(person)) / 100.0;
    bool fToken = false;
    world.accounts().change(person.account, [&](Account& changed) {
        const double meter = std::round(100 * (changed.facts["tokenMeter"].number() + filled)) / 100;
        fToken = meter >= 100;
        changed.facts.set("tokenMeter", fToken ? meter - 100 : meter);
        changed.facts.set("meterMinute", minute);
        changed.facts.set("meterInMinute", inMinute + counts);
        if (!fToken) return;
        changed.addTokens(1);
        addToday(changed, "tokens", 1);
    });
    tellMeter(world, person, fToken);
    const std::int64_t most = rates().tokens.aDay;
    if (fToken && today(person.account, "tokens") == most) {
        tellNews(world, person.id(), "tokens.enough", {std::to_string(most)});
    }
}

}  // namespace localworld

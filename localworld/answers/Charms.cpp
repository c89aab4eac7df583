// Charms of the sister world: bought for oneself, worn, and worn by themselves.
#include "localworld/answers/Charms.h"

#include <algorithm>

#include "client/catalog/CharmAutoEquip.h"
#include "client/catalog/CharmStars.h"
#include "client/model/PlayerDetails.h"
#include "client/party/PartyRecord.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Receipt.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

using runtime::Json;
using zantalia::FirstCharms;

// Which of his things he wears as charms.
constexpr const char* kWorn = "charms.worn";
// What he has been shown, a bit for each.
constexpr const char* kTutorials = "tutorials";

void buy(World& world, Connection& by, const Question<BuyCharm>& asked) {
    Account& account = by.person()->account;
    const Item* charm = world.catalogue().item(asked.itemid);
    const Receipt receipt(account);
    std::vector<Owned> bought;
    const std::vector<Wish> wishes{{charm, 1, 0}};
    Kserror status =
        !charm || !charm->fCharm() ? Kserror::Missing
        : charm->gems != asked.gems
            ? Kserror::InvalidPrice
            : mayHave(world, account, wishes);
    if (status.fSuccess()) status = statusOf(world.accounts().buy(account, wishes, &bought));
    giveSecondCharm(world, account, bought);
    receipt.send(by, asked, status, bought);
}

void wear(World& world, Connection& by, const Question<zantalia::OwnedThings>& asked) {
    Account& account = by.person()->account;
    const std::vector<Owned> things = world.accounts().owned(account.id);
    std::vector<Json> worn;
    for (const zantalia::OwnedThing& one : asked.items) {
        const auto thing = std::ranges::find(things, one.rank, &Owned::rank);
        if (thing != things.end() && thing->item->fCharm() && int(worn.size()) < zantalia::kCharmsWorn)
            worn.emplace_back(one.rank);
    }
    world.accounts().change(account, [&](Account& changed) { changed.facts.set(kWorn, Json::list(std::move(worn))); });
    by.send(*by.reply(asked));
}

void autoEquip(World& world, Connection& by, const Question<zantalia::CharmAutoEquip>& asked) {
    constexpr const char* kKept = "charms.never";
    Account& account = by.person()->account;
    zantalia::CharmAutoEquip settings = asked;
    if (settings.action == zantalia::CharmAutoEquip::kWrite) {
        std::vector<Json> never;
        for (const auto& one : settings.never) never.emplace_back(one.itemid);
        world.accounts().change(
            account, [&](Account& changed) { changed.facts.set(kKept, Json::list(std::move(never))); });
    }
    settings.never.clear();
    for (const Json& id : account.facts[kKept]) settings.never.push_back({int(id.integer())});
    settings.groupSize = settings.largestGroup = 1;
    by.answer(asked, settings);
}

// Lists charms that are eaten up, too.
void listHistory(World& world, Connection& by, const Message& asked) {
    zantalia::Goods charms;
    for (const int id : world.accounts().everHad(by.person()->id())) {
        const Item* item = world.catalogue().item(id);
        if (item && !item->stamp.empty()) charms.items.push_back(item->record());
    }
    by.answer(asked, charms);
}

constexpr int kFirstParty = 2;  // among what somebody has been shown

// What somebody has been shown; the house of the first charm party gives him some.
void endTutorial(World& world, Connection& by, const Question<TutorialWish>& asked) {
    constexpr int kMost = 10;
    Account& account = by.person()->account;
    const int which = asked.tutorial;
    const std::int64_t seen = account.facts[kTutorials].integer();
    const std::int64_t bit = which > 0 && which <= kMost ? std::int64_t(1) << (which - 1) : 0;
    const bool fNew = bit && !(seen & bit), fFirstParty = fNew && which == kFirstParty;
    if (fNew) world.accounts().change(account, [&](Account& changed) { changed.facts.set(kTutorials, seen | bit); });
    if (fFirstParty) {
        for (int i = 0; i < FirstCharms::kOfEach; ++i) {
            for (const auto& charm : FirstCharms::kCharms)
                world.accounts().give(account.id, *world.catalogue().item(charm.itemid));
        }
        by.send(*Message::makeMessage(MsgTag::kTagMessagePartyGiftReceived));
    }
    by.answer(asked, StatusReply{fNew ? Kserror::Success : Kserror::AlreadyHas});
    if (fFirstParty) world.did(*by.person(), "party(guest)");
}

// The time of charms that he was given while he was away begins now, or he would never see them.
void keepFresh(World& world, Person& person, bool fHere) {
    constexpr const char* kLeft = "charms.left";
    if (!world.isDazmora() || !person.fPlayer) return;
    const std::int64_t now = runtime::Clock::date(), left = person.account.facts[kLeft].integer();
    if (!fHere) {
        return world.accounts().change(person.account, [now](Account& changed) { changed.facts.set(kLeft, now); });
    }
    if (!left) return;
    for (const auto& [rank, id] : world.store().rows<int, int>(
             "SELECT rank, item FROM things WHERE player = ? AND since >= ?", {person.id(), left})) {
        const Item* item = world.catalogue().item(id);
        if (item && item->fCharm()) world.accounts().setSince(rank, now);
    }
}

}  // namespace

bool hasHadParty(const Account& account, const std::string& place) {
    return place == "party_intro" && (account.facts[kTutorials].integer() >> (kFirstParty - 1) & 1);
}

bool wearsCharm(const Account& account, int rank) {
    return std::ranges::any_of(account.facts[kWorn], [&](const Json& one) { return one.integer() == rank; });
}

int luckOf(World& world, const Account& account) {
    if (account.facts[kWorn].size() == 0) return 0;
    int luck = 0;
    for (const Owned& thing : world.accounts().owned(account.id)) {
        const bool fFoodBox = thing.item->type == "food" || thing.item->type == "elfd";
        if (thing.item->fCharm() && wearsCharm(account, thing.rank)) {
            luck += zantalia::charmStars(thing.item->gems, fFoodBox);
        }
    }
    return luck;
}

const Owned* luckyCharmOf(const Account& account, const std::vector<Owned>& things) {
    const auto charm = std::ranges::find_if(
        things, [&](const Owned& thing) { return thing.item->fCharm() && wearsCharm(account, thing.rank); });
    return charm == things.end() ? nullptr : &*charm;
}

static constexpr const char* kSecondCharm = "secondCharm";

void promiseSecondCharm(World& world, Account& account) {
    world.accounts().change(account, [](Account& changed) { changed.facts.set(kSecondCharm, true); });
}

void giveSecondCharm(World& world, Account& account, std::vector<Owned>& bought) {
    if (!account.facts[kSecondCharm].flag() || bought.empty() || !bought[0].item->fCharm()) return;
    world.store().together([&] {
        world.accounts().change(account, [](Account& changed) { changed.facts.set(kSecondCharm, false); });
        bought.push_back(world.accounts().give(account.id, *bought[0].item));
    });
}

static const World::Entry kCharmsAnswers([](World& world) {
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        if (fOwn) details.tutorial = int(account.facts[kTutorials].integer());
    });
    world.on(MsgTag::kTagMessageBuyCharm, &buy);
    world.on(MsgTag::kTagMessageGetTotemHistory, &listHistory);
    world.on(MsgTag::kTagMessageSetActiveTotems, &wear);
    world.on(MsgTag::kTagMessageCharmAutoEquip, &autoEquip);
    world.on(MsgTag::kTagMessageTutorial, &endTutorial);
    world.onPresence([&world](Person& person, bool fHere) { keepFresh(world, person, fHere); });
});

}  // namespace localworld

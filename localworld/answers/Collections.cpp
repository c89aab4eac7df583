// Outfits that pay coins every day once all their clothes are there, and a prize for each stage of them.
#include "localworld/answers/Collections.h"

#include <set>

#include "client/model/CollectionRecords.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"

namespace localworld {
namespace {

using runtime::Json;
using zantalia::Klock;

// For coins or for gems, it is the same thing.
const std::string& lookOf(const World& world, std::int64_t item) { return world.catalogue().item(int(item))->url; }

// What a player has, and how far that takes him.
class Wardrobe {
public:
    Wardrobe(World& world, int player) : world_(world) {
        for (const Owned& thing : world.accounts().owned(player)) looks_.insert(thing.item->url);
        // Of townspeople one only knows what they wear.
        if (const Person* person = world.person(player)) {
            for (const Item* item : person->outfit) looks_.insert(item->url);
        }
    }
    bool has(int item) const { return looks_.contains(lookOf(world_, item)); }
    int count(const Json& collection) const {
        return int(std::ranges::count_if(collection["items"], [&](const Json& id) { return has(int(id.integer())); }));
    }
    bool fComplete(const Json& collection) const { return count(collection) == int(collection["items"].size()); }
    bool fWhole(const Json& stage) const {
        return std::ranges::all_of(stage["collections"], [&](const Json& one) { return fComplete(one); });
    }

private:
    const World& world_;
    std::set<std::string> looks_;
};

class Collections : public runtime::Shared {
public:
    explicit Collections(World& world) : world_(world), stages_(world.plan("collections")) {}

    void list(Connection& by, const Question<AboutUser>& asked);
    void describe(Connection& by, const Question<GetCollection>& asked);
    void owns(Person& person, int item);  // or not any more
    void payDay(const Person& person);

private:
    int coinsPerDay(const Wardrobe& wardrobe) const;
    bool hasAward(const Account& account, const Json& stage) const {
        return account.facts["award." + stage["id"].text()].flag();
    }
    int award(Account& account, const Json& stage);  // what was given, 0 for nothing
    void payFirstDay(Account& account, const Json& collection);
    void payWhatIsWhole(Account& account, const Wardrobe& wardrobe);

    World& world_;
    const Json& stages_;
};

int Collections::coinsPerDay(const Wardrobe& wardrobe) const {
    int coins = 0;
    for (const Json& stage : stages_) {
        for (const Json& one : stage["collections"])
            coins += wardrobe.fComplete(one) * int(coinsHere(world_, one["coins"].integer()));
    }
    return coins;
}

void Collections::list(Connection& by, const Question<AboutUser>& asked) {
    zantalia::CollectionList list{.userid = asked.userid};
    const Account* account = world_.account(asked.userid);
    if (!account) return by.answer(asked, list);
    const Wardrobe wardrobe(world_, asked.userid);
    if (asked.userid == by.person()->id()) payWhatIsWhole(by.person()->account, wardrobe);
    bool fBefore = true;  // all stages before this one are whole
    for (const Json& stage : stages_) {
        const Item* award = world_.catalogue().item(int(stage["award"].integer()));
        const bool fWhole = wardrobe.fWhole(stage);
        const Klock status = fWhole ? Klock::Completed : fBefore ? Klock::Unlocked : Klock::UnlockedNext;
        const std::int64_t group = stage["id"].integer();
        list.stages.push_back(
            {Long::from64(group), int(group), status, award->id, award->url, award->name, hasAward(*account, stage)});
        fBefore = fBefore && fWhole;
        for (const Json& one : stage["collections"]) {
            list.outfits.push_back(
                {Long::from64(one["id"].integer()), Long::from64(group), wardrobe.count(one), int(one["items"].size()),
                 wardrobe.fComplete(one) ? Klock::Completed : Klock::Unlocked,
                 int(coinsHere(world_, one["coins"].integer())), "i/collections/" + one["art"].text() + ".svg",
                 world_.texts(by.person()->id()).text("collection." + one["art"].text())});
        }
    }
    by.answer(asked, list);
}

void Collections::describe(Connection& by, const Question<GetCollection>& asked) {
    const Wardrobe wardrobe(world_, asked.userid);
    zantalia::CollectionThings contents{.userid = asked.userid};
    for (const Json& stage : stages_) {
        for (const Json& one : stage["collections"]) {
            if (one["id"].integer() != asked.collectionID.to64()) continue;
            for (const Json& thing : one["items"]) {
                const int id = int(thing.integer());
                contents.things.push_back({id, wardrobe.has(id), id});
            }
        }
    }
    by.answer(asked, contents);
}

// --- what changes ---

int Collections::award(Account& account, const Json& stage) {
    const Item* item = world_.catalogue().item(int(stage["award"].integer()));
    world_.store().together([&] {
        world_.accounts().change(
            account, [&](Account& changed) { changed.facts.set("award." + stage["id"].text(), true); });
        world_.accounts().give(account.id, *item);
    });
    const Texts& texts = world_.texts(account.id);
    sendLetter(
        world_,
        {.to = account.id,
         .subject = texts.text("collection.letter.subject", {stage["id"].text()}),
         .text = texts.text("collection.letter", {stage["id"].text(), texts.text(item->name)}),
         .system = 1,
         .meta = "<meta><collection/></meta>",
         .kind = Letter::kNotice});
    return item->id;
}

void Collections::owns(Person& person, int item) {
    const Wardrobe wardrobe(world_, person.id());
    zantalia::CollectionChanges news;
    for (const Json& stage : stages_) {
        int award = 0;
        if (wardrobe.fWhole(stage) && !hasAward(person.account, stage)) award = this->award(person.account, stage);
        for (const Json& one : stage["collections"]) {
            const bool fHere = std::ranges::any_of(
                one["items"], [&](const Json& id) { return lookOf(world_, id.integer()) == lookOf(world_, item); });
            if (!fHere) continue;
            news.changes.push_back({Long::from64(one["id"].integer()), wardrobe.count(one), wardrobe.fComplete(one),
                                    std::exchange(award, 0)});
            if (wardrobe.fComplete(one)) payFirstDay(person.account, one);
        }
    }
    if (news.changes.empty()) return;
    news.ccoinPerDay = coinsPerDay(wardrobe);
    world_.tell(person.id(), *messageWith(MsgTag::kTagMessageCollectionChanged, news));
}

// The day on which an outfit is whole counts already.
void Collections::payFirstDay(Account& account, const Json& collection) {
    const std::string paid = "whole." + collection["id"].text();
    if (account.facts[paid].flag()) return;
    world_.accounts().change(account, [&](Account& changed) { changed.facts.set(paid, true); });
    changePurse(world_, account, coinsHere(world_, collection["coins"].integer()), 0, "collections");
}

// The last piece may have been a present, or have come out of a box.
void Collections::payWhatIsWhole(Account& account, const Wardrobe& wardrobe) {
    for (const Json& stage : stages_) {
        if (wardrobe.fWhole(stage) && !hasAward(account, stage)) award(account, stage);
        for (const Json& one : stage["collections"]) {
            if (wardrobe.fComplete(one)) payFirstDay(account, one);
        }
    }
}

// With the first visit of each day.
void Collections::payDay(const Person& person) {
    const std::int64_t today = dayNow();
    Account& account = person.account;
    if (account.facts["collectionsPaid"].integer() == today) return;
    const Wardrobe wardrobe(world_, account.id);
    payWhatIsWhole(account, wardrobe);
    const int coins = coinsPerDay(wardrobe);
    world_.accounts().change(account, [&](Account& changed) { changed.facts.set("collectionsPaid", today); });
    if (coins) changePurse(world_, account, coins, 0, "collections");
}

}  // namespace

bool isCollected(const World& world, int item) {
    const auto has = [item](const Json& one) {
        return std::ranges::any_of(one["items"], [item](const Json& id) { return id.integer() == item; });
    };
    return std::ranges::any_of(
        world.plan("collections"), [&](const Json& stage) { return std::ranges::any_of(stage["collections"], has); });
}

static const World::Entry kCollectionsAnswers([](World& world) {
    auto collections = runtime::make<Collections>(world);
    world.on(MsgTag::kTagMessageCollections, collections, &Collections::list);
    world.on(MsgTag::kTagMessageGetCollection, collections, &Collections::describe);
    world.onDay([collections](Person& person) { collections->payDay(person); });
    for (const char* deed : {"buy", "sell"}) {
        world.onDeed(deed, [collections](Person& person, int item) { collections->owns(person, item); });
    }
});

}  // namespace localworld

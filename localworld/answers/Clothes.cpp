// What people wear, and the moves they know.
#include "localworld/answers/Clothes.h"

#include <algorithm>

#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using zantalia::ClothesMessage;
using zantalia::OutfitEntry;

OutfitEntry describeWorn(const Owned& thing) {
    const Item& item = *thing.item;
    OutfitEntry entry{item.url, item.location, item.id, thing.rank, item.category, "w", item.seconds};
    if (item.seconds > 0 && thing.firstWorn) entry.worn = (runtime::Clock::date() - thing.firstWorn) / 1000;
    entry.move = item.move;
    return entry;
}

std::vector<Owned> wornBy(World& world, const Account& account) {
    const Person* here = world.person(account.id);
    std::vector<Owned> worn;
    if (here && !here->fPlayer) {
        for (const Item* item : here->outfit) worn.push_back({0, item, "w"});
        return worn;
    }
    for (const Owned& thing : world.accounts().owned(account.id)) {
        if (thing.fWorn() && thing.item->fClothes()) worn.push_back(thing);
    }
    return worn;
}

namespace {

ClothesMessage clothesOf(World& world, int user) {
    ClothesMessage clothes{user};
    if (const Account* account = world.account(user)) {
        for (const Owned& thing : wornBy(world, *account)) clothes.items.push_back(describeWorn(thing));
        clothes.looks = looksOf(*account);
    }
    return clothes;
}

void showClothes(World& world, Person& person) {
    const auto news = messageWith(MsgTag::kTagMessageChangedClothes, clothesOf(world, person.id()));
    person.fChangedOutside = !person.room();
    if (person.room()) person.room()->tell(*news);
    world.tell(person.id(), *news);
}

}  // namespace

void tellClothes(World& world, Person& person) {
    constexpr double kMoment = 200;
    const double now = runtime::Clock::now();
    if (person.clothesTold > now) return;  // they will be
    const bool fAgain = now - person.clothesTold < kMoment;
    person.clothesTold = fAgain ? person.clothesTold + kMoment : now;
    if (!fAgain) return showClothes(world, person);
    runtime::Loop::get().callAt(person.clothesTold, {&person, [&world, &person] { showClothes(world, person); }});
}

namespace {

void updateClothes(World& world, Connection& by, const Question<zantalia::UpdateClothes>& asked) {
    Person& person = *by.person();
    const std::vector<Owned> things = world.accounts().owned(person.id());
    for (const zantalia::ClothesChange& change : asked.items) {
        const bool fOwned = std::ranges::find(things, change.rank, &Owned::rank) != things.end();
        if (fOwned && (change.status == "w" || change.status == "c")) {
            world.accounts().setStatus(person.id(), change.rank, change.status);
        }
    }
    by.answer(asked, zantalia::InvcapReply{.invcap = roomForThings(world, person.account)});
    // Who saves an outfit changes nothing, and what he has on for a while, such as a cake, stays on.
    if (asked.fTellAll && !asked.items.empty()) tellClothes(world, person);
}

// Townspeople know them all.
void listMoves(World& world, Connection& by, const Question<UserFields>& asked) {
    const Person* person = world.person(asked.userid);
    zantalia::Belongings moves{.userid = asked.userid};
    const auto add = [&](const Item& item) {
        if (item.category == "a") moves.items.push_back(item.record());
    };
    if (person && !person->fPlayer) {
        for (const auto& [id, item] : world.catalogue().items()) {
            if (item.wear & person->account.bodyType()) add(item);
        }
    } else {
        for (const Owned& thing : world.accounts().owned(asked.userid)) add(*thing.item);
    }
    by.answer(asked, moves);
}

}  // namespace

static const World::Entry kClothesAnswers([](World& world) {
    // His figure hears of a change outside only when he arrives.
    world.onArrival([&world](Person& person) {
        if (person.fChangedOutside) showClothes(world, person);
    });
    world.on(MsgTag::kTagMessageClothes, [](World& world, Connection& by, const Question<UserFields>& asked) {
        by.answer(asked, clothesOf(world, asked.userid));
    });
    world.on(MsgTag::kTagMessageUpdateClothes, &updateClothes);
    world.on(MsgTag::kTagMessageTryClothes, [](Connection& by, const Question<ClothesMessage>& asked) {
        if (asked.userid == by.person()->id()) by.person()->tellLooks(asked.message, asked.items.size());
    });
    world.on(MsgTag::kTagMessageRemoveExpired,
             [&world](Connection& by, const Message&) { world.accounts().forgetExpired(by.person()->id()); });
    world.on(MsgTag::kTagMessageAnimations, &listMoves);
});

}  // namespace localworld

// What people wear, and the moves they know.
#include <algorithm>

#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"

namespace localworld {

void addWorn(MessageBody& body, const Owned& thing) {
    const Item& item = *thing.item;
    MessageBody& entry = body.createChild(Tag::kDBItems);
    entry.addString(Tag::kDBItemURL, item.url);
    entry.addString(Tag::kDBLocation, item.location);
    entry.addInteger(Tag::kDBItemID, item.id);
    entry.addString(Tag::kDBStatus, "w");
    entry.addString(Tag::kDBCategory, item.category);
    entry.addInteger(Tag::kDBRank, thing.rank);
    if (item.seconds > 0) {
        entry.addInteger(Tag::kDBDuration, item.seconds);
        entry.addLong(Tag::kDBWorn, Long::from64((runtime::Clock::date() - thing.since) / 1000));
    }
    if (!item.move.empty()) entry.addString(Tag::kTagAnimation, item.move);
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

void addClothesTo(World& world, Message& message, int user) {
    message.addInteger(Tag::kTagUser, user);
    const Account* account = world.account(user);
    if (!account) return;
    for (const Owned& thing : wornBy(world, *account)) addWorn(message.getBody(), thing);
    MessageBody& looks = message.createChild(Tag::kDBCharacters);
    const auto colour = [&](const char* channel) {
        return int(account->facts[std::string("colour.") + channel].integer());
    };
    looks.addInteger(Tag::kDBSkinColor, colour("skin"));
    looks.addInteger(Tag::kDBEyeColor, colour("eye"));
    looks.addInteger(Tag::kDBHairColor, colour("hair"));
    looks.addInteger(Tag::kDBEyebrowColor, colour("brow"));
    addProportions(looks, *account);
}

}  // namespace

void tellClothes(World& world, const Person& person) {
    auto news = Message::makeMessage(MsgTag::kTagMessageChangedClothes);
    addClothesTo(world, *news, person.id());
    if (person.room()) person.room()->tell(*news);
    world.tell(person.id(), *news);
}

namespace {

void updateClothes(World& world, Connection& by, const Message& asked) {
    Person& person = *by.person();
    const std::vector<Owned> things = world.accounts().owned(person.id());
    for (const MessageBody* change : asked.children()) {
        const int rank = change->getInteger(Tag::kDBRank);
        const std::string status = change->getString(Tag::kDBStatus);
        const bool fOwned = std::any_of(things.begin(), things.end(), [&](const Owned& t) { return t.rank == rank; });
        if (fOwned && (status == "w" || status == "c")) world.accounts().setStatus(person.id(), rank, status);
    }
    by.answer(asked, zantalia::InvcapReply{.invcap = roomForThings(world, person.account)});
    if (asked.getBoolean(Tag::kTagClothes)) tellClothes(world, person);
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

void addClothes(World& world) {
    world.on(MsgTag::kTagMessageClothes, [&world](Connection& by, const Question<UserFields>& asked) {
        auto reply = by.reply(asked);
        addClothesTo(world, *reply, asked.userid);
        by.send(*reply);
    });
    world.on(MsgTag::kTagMessageUpdateClothes,
             [&world](Connection& by, const Message& asked) { updateClothes(world, by, asked); });
    world.on(MsgTag::kTagMessageTryClothes, [](Connection& by, const Message& asked) {
        const Person& person = *by.person();
        if (!person.room() || asked.getInteger(Tag::kTagUser) != person.id()) return;
        person.room()->relay(asked);
    });
    world.on(MsgTag::kTagMessageRemoveExpired,
             [&world](Connection& by, const Message&) { world.accounts().forgetExpired(by.person()->id()); });
    world.on(MsgTag::kTagMessageAnimations, &listMoves);
}

}  // namespace localworld

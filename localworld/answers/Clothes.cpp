// What people wear, and the moves they know.
#include <algorithm>

#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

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
    for (Tag scale : {Tag::kDBScaleUpperLeg, Tag::kDBScaleLowerLeg, Tag::kDBScaleUpperArm, Tag::kDBScaleLowerArm,
                      Tag::kDBScaleOverall, Tag::kDBScaleWidth, Tag::kDBEyeScale}) {
        looks.addInteger(scale, 1000);
    }
}

void addCapacity(Message& reply, int used) {
    const std::pair<Tag, int> counts[] = {{Tag::kTagClothes, used}, {Tag::kTagFurniture, 0}, {Tag::kTagPhoto, 0}};
    for (const auto& [tag, count] : counts) {
        MessageBody& child = reply.createChild(tag);
        child.addInteger(Tag::kTagValue, count);
        child.addInteger(Tag::kTagMax, 500);
    }
}

void updateClothes(World& world, Connection& by, const Message& asked) {
    Person& person = *by.person();
    const std::vector<Owned> things = world.accounts().owned(person.id());
    world.store().together([&] {
        for (const MessageBody* change : asked.children()) {
            const int rank = change->getInteger(Tag::kDBRank);
            const std::string status = change->getString(Tag::kDBStatus);
            const bool fOwned =
                std::any_of(things.begin(), things.end(), [&](const Owned& t) { return t.rank == rank; });
            if (fOwned && (status == "w" || status == "c")) world.accounts().setStatus(person.id(), rank, status);
        }
    });
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagStatus, 0);
    addCapacity(*reply, int(things.size()));
    by.send(*reply);
    if (!asked.getBoolean(Tag::kTagClothes) || !person.room()) return;
    auto news = Message::makeMessage(MsgTag::kTagMessageChangedClothes);
    addClothesTo(world, *news, person.id());
    person.room()->tell(*news);
}

// An outfit is kept as the list of its ranks.
void keepOutfit(World& world, const Person& person, int slot, const std::string& name) {
    runtime::Json ranks = runtime::Json::list();
    for (const Owned& thing : wornBy(world, person.account)) ranks.append(thing.rank);
    world.store().run("INSERT OR REPLACE INTO outfits VALUES (?, ?, ?, ?)", {person.id(), slot, name, ranks.write()});
}

void addOutfit(World& world, Message& reply, int user, int slot) {
    reply.addInteger(Tag::kTagType, 1);
    reply.addInteger(Tag::kTagSlot, slot);
    reply.addInteger(Tag::kTagUser, user);
    MessageBody& items = reply.createChild(Tag::kTagItems);
    const auto ranks = runtime::Json::parse(
        world.store().one("SELECT ranks FROM outfits WHERE player = ? AND slot = ?", {user, slot}).text());
    const std::vector<Owned> things = world.accounts().owned(user);
    for (const runtime::Json& rank : ranks) {
        auto thing =
            std::find_if(things.begin(), things.end(), [&](const Owned& t) { return t.rank == rank.integer(); });
        if (thing != things.end()) addWorn(items, *thing);
    }
}

void listOutfits(World& world, Connection& by, const Message& asked) {
    auto reply = by.reply(asked);
    MessageBody& group = reply->createChild(Tag::kTagGroup);
    for (const Row& row :
         world.store().rows("SELECT slot, name FROM outfits WHERE player = ? AND slot < 99 ORDER BY slot",
                            {asked.getInteger(Tag::kTagUser)})) {
        MessageBody& outfit = group.createChild(Tag::kTagItems);
        outfit.addString(Tag::kDBName, row[1].text());
        outfit.addInteger(Tag::kDBType, 1);
        outfit.addInteger(Tag::kDBSlot, row[0].number());
        outfit.addLong(Tag::kDBID, Long::from64(row[0].number()));
    }
    by.send(*reply);
}

void saveOutfit(World& world, Connection& by, const Message& asked) {
    constexpr int kSlots = 10;
    const int user = by.person()->id();
    const auto rows =
        world.store().rows("SELECT slot FROM outfits WHERE player = ? AND slot < 99 ORDER BY slot", {user});
    int slot = 1;
    for (const Row& row : rows) slot += row[0].number() == slot;
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagStatus, slot > kSlots ? Kserror::InsufficientInventorySpace.code() : 0);
    reply->addInteger(Tag::kTagSlot, slot);
    if (slot <= kSlots) keepOutfit(world, *by.person(), slot, asked.getString(Tag::kTagName).substr(0, 60));
    by.send(*reply);
}

void listMoves(World& world, Connection& by, const Message& asked) {
    const int user = asked.getInteger(Tag::kTagUser);
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagUser, user);
    for (const Owned& thing : world.accounts().owned(user)) {
        if (thing.item->category != "a") continue;
        MessageBody& move = reply->createChild(Tag::kDBItems);
        thing.item->addTo(move);
    }
    by.send(*reply);
}

}  // namespace

void addClothes(World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS outfits (player INTEGER, slot INTEGER, name TEXT, ranks TEXT, PRIMARY KEY (player, "
        "slot))");
    world.on(MsgTag::kTagMessageClothes, [&world](Connection& by, const Message& asked) {
        auto reply = by.reply(asked);
        addClothesTo(world, *reply, asked.getInteger(Tag::kTagUser));
        by.send(*reply);
    });
    world.on(MsgTag::kTagMessageUpdateClothes,
             [&world](Connection& by, const Message& asked) { updateClothes(world, by, asked); });
    world.on(MsgTag::kTagMessageTryClothes, [](Connection& by, const Message& asked) {
        const Person& person = *by.person();
        if (!person.room() || asked.getInteger(Tag::kTagUser) != person.id()) return;
        person.room()->tell(*Message::makeMessageFromBody(asked.getBody().share()));
    });
    world.on(MsgTag::kTagMessageRemoveExpired,
             [&world](Connection& by, const Message&) { world.accounts().forgetExpired(by.person()->id()); });
    world.on(MsgTag::kTagMessageGetDefaultOutfit, [&world](Connection& by, const Message& asked) {
        auto reply = by.reply(asked);
        addOutfit(world, *reply, by.person()->id(), 99);
        by.send(*reply);
    });
    world.on(MsgTag::kTagMessageSaveDefaultOutfit,
             [&world](Connection& by, const Message&) { keepOutfit(world, *by.person(), 99, ""); });
    world.on(MsgTag::kTagMessageGetOutfitNames,
             [&world](Connection& by, const Message& asked) { listOutfits(world, by, asked); });
    world.on(MsgTag::kTagMessageGetOutfits, [&world](Connection& by, const Message& asked) {
        auto reply = by.reply(asked);
        addOutfit(world, *reply, by.person()->id(), asked.getInteger(Tag::kTagSlot));
        by.send(*reply);
    });
    world.on(MsgTag::kTagMessageSaveOutfit,
             [&world](Connection& by, const Message& asked) { saveOutfit(world, by, asked); });
    world.on(MsgTag::kTagMessageDeleteOutfit, [&world](Connection& by, const Message& asked) {
        world.store().run("DELETE FROM outfits WHERE player = ? AND slot = ?",
                          {by.person()->id(), asked.getInteger(Tag::kTagSlot)});
        by.send(*by.reply(asked));
    });
    world.on(MsgTag::kTagMessageAnimations,
             [&world](Connection& by, const Message& asked) { listMoves(world, by, asked); });
}

}  // namespace localworld

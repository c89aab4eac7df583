// Outfits that players keep under a name, and the one that the world keeps for who has nothing on.
#include <set>

#include "client/avatar/SavedOutfit.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Homes.h"
#include "localworld/Letters.h"
#include "localworld/Market.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/Homes.h"

namespace localworld {
namespace {

using zantalia::OutfitMessage;
using zantalia::SavedOutfit;
using zantalia::SaveOutfitReply;

constexpr int kClothing = OutfitMessage::kClothing, kFurniture = OutfitMessage::kFurniture;
constexpr int kFirstArrangement = 101;

// Arrangements belong to a home, which may be a crew's; 0: he may not keep any there.
int ownerOf(World& world, const Person& person, int type, int owner) {
    if (type != kFurniture) return person.id();
    return world.homes().mayFurnish(person, owner) ? owner : 0;
}

// Faces and hair are no part of an outfit.
bool fFace(const Owned& thing) { return thing.item->category == "s"; }

// As the list of its ranks, without what lasts for a while only.
std::string ranksWornBy(World& world, const Person& person) {
    runtime::Json ranks = runtime::Json::list();
    for (const Owned& thing : wornBy(world, person.account)) {
        if (!fFace(thing) && !thing.item->seconds) ranks.append(thing.rank);
    }
    return ranks.write();
}

// With the face that he has now, and without what only his other body can wear. Nothing when none of its things are
// left.
std::vector<zantalia::OutfitEntry> thingsOf(World& world, int user, const std::string& kept) {
    const std::vector<Owned> things = world.accounts().owned(user);
    const Account* account = world.account(user);
    const int body = account ? account->bodyType() : 0;
    std::vector<zantalia::OutfitEntry> face, clothes;
    for (const runtime::Json& rank : runtime::Json::parse(kept)) {
        const auto thing = std::ranges::find(things, int(rank.integer()), &Owned::rank);
        const bool fWears = thing != things.end() && !fFace(*thing) && thing->item->wear & body;
        if (fWears) clothes.push_back(describeWorn(*thing));
    }
    const bool fHair = std::ranges::count(clothes, "hair", &zantalia::OutfitEntry::location);
    for (const Owned& thing : things) {
        const bool fHidden = fHair && thing.item->location == "hair";
        if (fFace(thing) && thing.fWorn() && !fHidden) face.push_back(describeWorn(thing));
    }
    if (!clothes.empty()) clothes.insert(clothes.begin(), face.begin(), face.end());
    return clothes;
}

// --- the usual one ---

void keepDefault(World& world, Connection& by, const Message&) {
    world.store().run(
        "INSERT OR REPLACE INTO default_outfits VALUES (?, ?)", {by.person()->id(), ranksWornBy(world, *by.person())});
}

void tellDefault(World& world, Connection& by, const Message& asked) {
    const int user = by.person()->id();
    const std::string kept = world.store().one("SELECT ranks FROM default_outfits WHERE player = ?", {user}).text();
    by.answer(asked, OutfitMessage{.userid = user, .items = {{thingsOf(world, user, kept)}}});
}

// --- those with names ---

// Of his own, and of homes that he may furnish.
void listOutfits(World& world, Connection& by, const Question<GetOutfitNames>& asked) {
    zantalia::OutfitNames names;
    if (!world.homes().mayFurnish(*by.person(), asked.userid)) return by.answer(asked, names);
    for (const auto& [id, slot, name, version] : world.store().rows<std::int64_t, int, std::string, std::int64_t>(
             "SELECT id, slot, name, version FROM saved_outfits WHERE player = ? ORDER BY slot", {asked.userid})) {
        SavedOutfit outfit{.name = name, .slot = slot, .id = id};
        outfit.type = slot < kFirstArrangement ? kClothing : kFurniture;
        if (version) outfit.picture = "outfit" + std::to_string(id) + ".png";
        outfit.version = std::to_string(version);
        names.group.outfits.push_back(std::move(outfit));
    }
    by.answer(asked, names);
}

void tellMissing(World& world, const Person& reader, int user, int slot, const std::string& key, int count) {
    const Cell name = world.store().one("SELECT name FROM saved_outfits WHERE player = ? AND slot = ?", {user, slot});
    tellNews(world, reader.id(), count == 1 ? key + ".one" : key, {name.text(), std::to_string(count)});
}

// What was sold or given away since is told once. What lies on the market may come back.
void forgetLost(World& world, const Person& reader, int user, int slot, const std::string& kept) {
    const bool fClothes = slot < kFirstArrangement;
    std::multiset<int> has;  // clothes by their ranks, pieces of a home by their kind
    if (fClothes) {
        for (const Owned& thing : world.accounts().owned(user)) has.insert(thing.rank);
    } else {
        for (const Piece& piece : world.homes().piecesOf(user)) has.insert(piece.item->id);
    }
    const std::vector<Listing> offered = world.market().listings(user);
    for (const Listing& listing : offered) has.insert(fClothes ? listing.rank : listing.item->id);
    runtime::Json left = runtime::Json::list();
    int lost = 0, onMarket = 0;
    for (const runtime::Json& entry : runtime::Json::parse(kept)) {
        const int id = int((fClothes ? entry : entry[0]).integer());
        onMarket += fClothes && std::ranges::count(offered, id, &Listing::rank);
        const Item* piece = fClothes ? nullptr : world.catalogue().item(id);
        // What lives in the garden stays out of it; a nest may be a better one by now.
        const bool fComesAndGoes = piece && (piece->fCritter() || piece->seconds || piece->subtype == "nest");
        const auto thing = has.find(id);
        if (thing == has.end() && !fComesAndGoes) {
            ++lost;
            continue;
        }
        if (thing != has.end()) has.erase(thing);
        left.append(entry);
    }
    if (onMarket) tellMissing(world, reader, user, slot, "outfit.offered", onMarket);
    if (!lost || !left.size()) return;  // of one that is all gone the program speaks
    world.store().run("UPDATE saved_outfits SET ranks = ? WHERE player = ? AND slot = ?", {left.write(), user, slot});
    tellMissing(world, reader, user, slot, "outfit.lost", lost);
}

void tellOutfit(World& world, Connection& by, const Question<GetOutfits>& asked) {
    const int user = asked.userid, slot = asked.slot;
    const bool fClothes = slot < kFirstArrangement;
    std::string kept;
    if (world.homes().mayFurnish(*by.person(), user)) {
        kept = world.store().one("SELECT ranks FROM saved_outfits WHERE player = ? AND slot = ?", {user, slot}).text();
        forgetLost(world, *by.person(), user, slot, kept);
    }
    by.answer(asked, OutfitMessage{fClothes ? kClothing : kFurniture,
                                   slot,
                                   user,
                                   {{fClothes ? thingsOf(world, user, kept) : arrangementFrom(world, kept)}}});
}

int firstFree(World& world, int user, int first, int most) {
    int free = first;
    for (const auto& [slot] : world.store().rows<int>(
             "SELECT slot FROM saved_outfits WHERE player = ? AND slot >= ? ORDER BY slot", {user, first})) {
        free += slot == free;
    }
    return free < first + most ? free : 0;
}

// The first free one, or the one asked for. 0: there is none.
int slotFor(World& world, int user, const zantalia::SaveOutfit& asked) {
    const int slot = asked.slot.value_or(0);
    if (asked.type == kFurniture) {
        const int place = slot - kFirstArrangement;
        if (!user || place < 0 || place >= zantalia::kMostArrangements) return 0;
        // Another member may have been quicker: his arrangement stays.
        const bool fTaken =
            isCrew(world, user) &&
            !world.store().one("SELECT 1 FROM saved_outfits WHERE player = ? AND slot = ?", {user, slot}).isNull();
        return fTaken ? firstFree(world, user, kFirstArrangement, zantalia::kMostArrangements) : slot;
    }
    if (!asked.fAnySlot) return slot >= 1 && slot <= zantalia::kMostOutfits ? slot : 0;
    return firstFree(world, user, 1, zantalia::kMostOutfits);
}

// The outfit's picture is the player's last one.
bool takePicture(World& world, int user, int slot) {
    const Cell id = world.store().one("SELECT id FROM saved_outfits WHERE player = ? AND slot = ?", {user, slot});
    const Cell bytes = world.store().one("SELECT bytes FROM pictures WHERE player = ? AND name = 'body.png'", {user});
    if (id.isNull() || bytes.isNull()) return false;
    world.store().together([&] {
        world.store().run("INSERT OR REPLACE INTO pictures VALUES (?, ?, ?)",
                          {user, "outfit" + std::to_string(id.number()) + ".png", bytes});
        world.store().run("UPDATE saved_outfits SET version = version + 1 WHERE id = ?", {id});
    });
    return true;
}

void saveOutfit(World& world, Connection& by, const Question<zantalia::SaveOutfit>& asked) {
    const int user = ownerOf(world, *by.person(), asked.type, asked.userid), slot = slotFor(world, user, asked);
    const std::string name = upTo(zantalia::kLongestOutfitName, asked.name), marked = world.words().markedForAll(name);
    const std::string other = Words::rest(marked);  // that would do
    if (!marked.empty()) {
        return by.answer(asked, SaveOutfitReply{Kserror::BadWords, slot, other.empty() ? "Outfit" : other});
    }
    if (slot == 0) return by.answer(asked, SaveOutfitReply{Kserror::InsufficientInventorySpace, slot, name});
    const bool fClothes = slot < kFirstArrangement;
    world.store().run("DELETE FROM saved_outfits WHERE player = ? AND slot = ?", {user, slot});
    world.store().run("INSERT INTO saved_outfits (player, slot, name, ranks, version) VALUES (?, ?, ?, ?, 0)",
                      {user, slot, name, fClothes ? ranksWornBy(world, *by.person()) : arrangementOf(world, user)});
    if (fClothes && asked.fSaveImage) takePicture(world, user, slot);
    by.answer(asked, SaveOutfitReply{Kserror::Success, slot, name});
}

void deleteOutfit(World& world, Connection& by, const Question<DeleteOutfit>& asked) {
    const int user = ownerOf(world, *by.person(), asked.type, asked.userid), slot = asked.slot;
    const Cell id = world.store().one("SELECT id FROM saved_outfits WHERE player = ? AND slot = ?", {user, slot});
    if (!id.isNull()) {
        world.store().run("DELETE FROM pictures WHERE player = ? AND name = ?",
                          {user, "outfit" + std::to_string(id.number()) + ".png"});
        world.store().run("DELETE FROM saved_outfits WHERE id = ?", {id});
    }
    by.answer(asked, StatusReply{id.isNull() ? Kserror::NotPossible : Kserror::Success});
}

}  // namespace

static const World::Entry kOutfitsAnswers([](World& world) {
    world.store().run("CREATE TABLE IF NOT EXISTS default_outfits (player INTEGER PRIMARY KEY, ranks TEXT)");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS saved_outfits (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER, "
        "slot INTEGER, name TEXT, ranks TEXT, version INTEGER)");
    // Worlds of before kept both kinds in one table.
    world.store().together([&] {
        Store& store = world.store();
        store.run("CREATE TABLE IF NOT EXISTS outfits (player INTEGER, slot INTEGER, name TEXT, ranks TEXT)");
        store.run("INSERT OR IGNORE INTO default_outfits SELECT player, ranks FROM outfits WHERE slot = 99");
        store.run(
            "INSERT INTO saved_outfits (player, slot, name, ranks, version) "
            "SELECT player, slot, name, ranks, 0 FROM outfits WHERE slot < 99");
        store.run("DROP TABLE outfits");
    });
    world.on(MsgTag::kTagMessageGetDefaultOutfit, &tellDefault);
    world.on(MsgTag::kTagMessageSaveDefaultOutfit, &keepDefault);
    world.on(MsgTag::kTagMessageGetOutfitNames, &listOutfits);
    world.on(MsgTag::kTagMessageGetOutfits, &tellOutfit);
    world.on(MsgTag::kTagMessageSaveOutfit, &saveOutfit);
    world.on(MsgTag::kTagMessageDeleteOutfit, &deleteOutfit);
    world.on(MsgTag::kTagMessageUpdateOutfitImage,
             [](World& world, Connection& by, const Question<UpdateOutfitImage>& asked) {
                 const bool fDone = takePicture(world, by.person()->id(), asked.slot);
                 by.answer(asked, StatusReply{fDone ? Kserror::Success : Kserror::NotPossible});
             });
});

}  // namespace localworld

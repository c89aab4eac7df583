// Homes: their furniture, rooms and ratings, and who is in them.
#include "localworld/answers/Homes.h"

#include <algorithm>
#include <set>

#include "client/avatar/OutfitMessages.h"
#include "client/condo/HomeMessages.h"
#include "client/model/CondoRoomInfo.h"
#include "client/model/Kcart.h"
#include "client/model/PlayerDetails.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Garden.h"
#include "localworld/answers/Marketplace.h"

namespace localworld {
namespace {

using zantalia::CondoRoomInfo;
using zantalia::HomeRating;

constexpr int kSaveLayout = 1;

// With what they cost in gems.
using RoomForSale = std::pair<const CondoRoomInfo*, int>;
constexpr RoomForSale kRooms[] = {
    {&CondoRoomInfo::kRoom1, 5},  {&CondoRoomInfo::kRoom2, 10}, {&CondoRoomInfo::kRoom3, 15},
    {&CondoRoomInfo::kRoom4, 20}, {&CondoRoomInfo::kRoom5, 25}, {&CondoRoomInfo::kRoom6, 30}};

std::set<int> wishesOf(World& world, int player) {
    std::set<int> items;
    for (const auto& [item] : world.store().rows<int>(
             "SELECT item FROM carts WHERE user = ? AND kind = ?", {player, zantalia::Kcart::Wishlist.value()})) {
        items.insert(item);
    }
    return items;
}

// The owner sees all that he has; others what stands there, what they gave, and what would be given in vain: wishes
// that have come true, and that of which one is enough, such as the records that play.
void listFurniture(World& world, Connection& by, const Question<zantalia::BelongingsQuestion>& asked) {
    const int owner = asked.userid, asking = by.person()->id();
    const bool fAll = world.homes().mayFurnish(*by.person(), owner);
    const std::set<int> wishes = wishesOf(world, owner);
    zantalia::Belongings things{.userid = owner};
    keepEggs(world, owner);
    for (const Piece& piece : world.homes().piecesOf(owner)) {
        const bool fInVain =
            wishes.contains(piece.item->id) || std::ranges::count(zantalia::kEnoughOnce, piece.item->subtype) > 0;
        if (!fAll && !piece.fStands() && piece.giver != asking && !fInVain) continue;
        things.items.push_back(piece.record());
    }
    if (fAll) addListings(world, things, owner, true);
    if (asked.fMarketPrices) addMarketPrices(world, things);
    if (const Account* account = world.account(owner)) things.invcap = roomForThings(world, *account);
    by.answer(asked, things);
}

// Only critters are sold in this way: for all else SellItems pays, and only once.
void updateFurniture(World& world, Connection& by, const Question<zantalia::FurnitureUpdate>& asked) {
    const std::vector<Piece> pieces = world.homes().piecesOf(asked.owner);
    const Room* here = by.person()->room();
    const CondoRoomInfo* shown = here ? CondoRoomInfo::getRoomByURL(here->path()) : nullptr;
    int earned = 0;
    const bool fFurnishes = world.homes().mayFurnish(*by.person(), asked.owner);
    bool fElsewhere = false;  // his program tells only those who are in his room
    for (const zantalia::FurniturePlace& change : asked.items) {
        const Piece* known = world.homes().movable(pieces, *by.person(), asked.owner, change.rank_);
        if (known && known->item->fCritter()) {
            if (asked.owner == by.person()->id()) earned += tendCritter(world, *by.person(), *known, change);
            continue;
        }
        if (!known || (change.status_ != "h" && change.status_ != "a")) continue;
        Piece piece = *known;
        piece.status = change.status_;
        piece.a = change.a_, piece.b = change.b_, piece.c = change.c_;
        piece.facing = change.facing_;
        // Who gave a nest can't empty it.
        if (fFurnishes || piece.item->subtype != "nest") piece.state = change.state_;
        piece.room = change.room_;
        tendPlace(world, asked.owner, pieces, *known, piece);
        world.homes().place(piece);
        const bool fAllRooms = piece.item->location == "view";  // each has windows
        fElsewhere = fElsewhere || fAllRooms || (known->fStands() && shown && known->room != shown->index);
    }
    if (earned) changePurse(world, by.person()->account, earned, 0, "garden");
    if (earned || fElsewhere) tellHomeChanged(world, *by.person(), asked.owner);
}

void deleteItems(World& world, Connection& by, const Question<zantalia::OwnedThings>& asked) {
    for (const zantalia::OwnedThing& thing : asked.items) {
        world.store().run("DELETE FROM things WHERE rank = ? AND item = ? AND player = ?",
                          {thing.rank, thing.itemid, by.person()->id()});
    }
    tellHomeChanged(world, *by.person());
}

// For developers: how all rooms of a home are furnished, under a number.
void manageLayout(World& world, Connection& by, const Question<ManageRoomLayout>& asked) {
    const Person& person = *by.person();
    if (!person.account.moderator()) return;
    const std::string name = asked.id;
    if (asked.action == kSaveLayout) {
        world.store().run("DELETE FROM layouts WHERE owner = ? AND name = ?", {person.id(), name});
        for (const Piece& piece : world.homes().piecesOf(person.id())) {
            if (!piece.fStands()) continue;
            world.store().run(
                "INSERT INTO layouts VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
                {person.id(), name, piece.rank, piece.room, piece.a, piece.b, piece.c, piece.facing, piece.state});
        }
        return;
    }
    const auto rows = world.store().rows<int, int, int, int, int, int, std::int64_t>(
        "SELECT rank, room, a, b, c, facing, state FROM layouts WHERE owner = ? AND name = ?", {person.id(), name});
    if (rows.empty()) return;
    for (Piece& piece : world.homes().piecesOf(person.id())) {
        const auto row = std::ranges::find_if(rows, [&](const auto& one) { return std::get<0>(one) == piece.rank; });
        piece.status = row == rows.end() ? "a" : "h";
        if (row != rows.end()) {
            std::tie(std::ignore, piece.room, piece.a, piece.b, piece.c, piece.facing, piece.state) = *row;
        }
        world.homes().place(piece);
    }
}

// --- rooms ---

int roomsOf(const Account& account) { return std::max(1, int(account.facts["rooms"].integer())); }

void listRoomsForSale(World& world, Connection& by, const Message& asked) {
    zantalia::RoomOffers offers;
    for (const auto& [room, gems] : kRooms) {
        if (roomsOf(by.person()->account) & room->bit) continue;
        offers.rooms.push_back(
            {room->itemid, world.texts(by.person()->id()).text("condo.room." + std::to_string(room->index)), gems});
    }
    by.answer(asked, offers);
}

void buyRoom(World& world, Connection& by, const Question<BuyCondoRoom>& asked) {
    Account& account = by.person()->account;
    const int item = asked.itemid;
    const CondoRoomInfo* room = CondoRoomInfo::getRoomByID(item);
    const auto offer = std::ranges::find(kRooms, room, &RoomForSale::first);
    Kserror status = Kserror::Success;
    if (offer == std::end(kRooms)) {
        status = Kserror::NotPossible;
    } else if (roomsOf(account) & room->bit) {
        status = Kserror::AlreadyHas;
    } else if (account.gems < offer->second) {
        status = Kserror::InsufficientMoney;
    } else {
        world.accounts().book(account, "rooms", 0, -offer->second);
        world.accounts().change(
            account, [&](Account& changed) { changed.facts.set("rooms", roomsOf(changed) | room->bit); });
    }
    by.answer(asked, BuyCondoRoomReply{.itemid = item, .kserror = status});
    if (!status.fSuccess()) return;
    tellOwnDetails(world, *by.person());
    tellHomeChanged(world, *by.person());
}

void countPlayers(World& world, Connection& by, const Question<AboutUser>& asked) {
    const int owner = asked.userid;
    std::map<int, int> counts;
    for (const auto& [id, person] : world.people()) {
        const Room* room = person->room();
        const CondoRoomInfo* place =
            room && room->owner() == owner ? CondoRoomInfo::getRoomByURL(room->path()) : nullptr;
        if (place) ++counts[place->placeid];
    }
    zantalia::PlayersInHome players{owner};
    for (const auto& [place, count] : counts) players.rooms.push_back({place, count});
    by.answer(asked, players);
}

// --- ratings: one a visitor, in hundredths of a star ---

void rate(World& world, Connection& by, const Question<HomeRating>& asked) {
    const int rating = asked.hundredths.value_or(0), me = by.person()->id();
    if (asked.target != HomeRating::kHomes || asked.owner == me || rating < 100 ||
        rating > 100 * HomeRating::kMostStars || isBlocked(world, me, asked.owner))
        return;
    world.store().run("INSERT OR REPLACE INTO ratings VALUES (?, ?, ?, ?)", {asked.target, asked.owner, me, rating});
}

void tellRating(World& world, Connection& by, const Question<HomeRating>& asked) {
    const Cell average = world.store().one(
        "SELECT CAST(round(avg(rating)) AS INTEGER) FROM ratings WHERE target = ? AND owner = ?",
        {asked.target, asked.owner});
    by.answer(asked, HomeRating{asked.owner, int(average.number()), asked.target});
}

}  // namespace

std::string arrangementOf(World& world, int owner) {
    runtime::Json pieces = runtime::Json::list();
    for (const Piece& piece : world.homes().piecesOf(owner)) {
        if (!piece.fStands()) continue;
        runtime::Json row = runtime::Json::list();
        for (const std::int64_t part :
             {std::int64_t(piece.item->id), std::int64_t(piece.a), std::int64_t(piece.b), std::int64_t(piece.c),
              std::int64_t(piece.facing), piece.state, std::int64_t(piece.room)}) {
            row.append(part);
        }
        pieces.append(row);
    }
    return pieces.write();
}

std::vector<zantalia::OutfitEntry> arrangementFrom(const World& world, const std::string& kept) {
    std::vector<zantalia::OutfitEntry> pieces;
    for (const runtime::Json& row : runtime::Json::parse(kept)) {
        const auto number = [&](std::size_t i) { return int(row[i].integer()); };
        const Item* item = world.catalogue().item(number(0));
        if (!item) continue;
        zantalia::OutfitEntry& piece = pieces.emplace_back(item->url, item->location, item->id);
        piece.a = number(1);
        piece.b = number(2);
        piece.c = number(3);
        piece.facing = number(4);
        piece.state = number(5);
        piece.room = number(6);
    }
    return pieces;
}

// What somebody moves, the others in the room see, if it was his to move.
void relayFurniture(World& world, const Person& by, const Message& echo) {
    const auto moved = readRecord<zantalia::FurnitureEcho>(echo);
    const int owner = moved.owner;
    if (owner != by.room()->owner()) return;
    const std::vector<Piece> pieces = world.homes().piecesOf(owner);
    for (const zantalia::FurnitureRecord& one : moved.items) {
        const Piece* piece = world.homes().movable(pieces, by, owner, one.rank_);
        const auto critter = std::ranges::find(pieces, one.rank_, &Piece::rank);
        if (!piece && critter != pieces.end() && critter->egg && mayHatch(world, by, owner)) piece = &*critter;
        if (!piece || piece->item->url != one.baseURL_) return;
    }
    if (!by.room()->relay(echo)) tellHomeChanged(world, by, owner);  // hundreds of pieces at once
}

// What his program can't tell them, his visitors ask for anew, in whatever room.
void tellHomeChanged(World& world, const Person& by, int home) {
    const auto news = messageWith(MsgTag::kTagMessageEcho, zantalia::Echo{by.id(), "updateFurniture"});
    for (const auto& [id, person] : world.people()) {
        const bool fThere = person->room() && person->room()->owner() == (home ? home : by.id());
        if (fThere && person->town && id != by.id()) person->town->send(*news);
    }
}

static const World::Entry kHomesAnswers([](World& world) {
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool) {
        details.condoType = roomsOf(account);
    });
    world.store().run(
        "CREATE TABLE IF NOT EXISTS ratings (target INTEGER, owner INTEGER, visitor INTEGER, rating INTEGER, "
        "PRIMARY KEY (target, owner, visitor))");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS layouts (owner INTEGER, name TEXT, rank INTEGER, room INTEGER, a INTEGER, "
        "b INTEGER, c INTEGER, facing INTEGER, state INTEGER)");
    world.on(MsgTag::kTagMessageFurniture, &listFurniture);
    world.on(MsgTag::kTagMessageUpdateFurniture, &updateFurniture);
    world.on(MsgTag::kTagMessageDeleteItems, &deleteItems);
    world.on(MsgTag::kTagMessageManageRoomLayout, &manageLayout);
    world.on(MsgTag::kTagMessageGetCondoRoomsForSale, &listRoomsForSale);
    world.on(MsgTag::kTagMessageBuyCondoRoom, &buyRoom);
    world.on(MsgTag::kTagMessagePlayersInCondo, &countPlayers);
    world.on(MsgTag::kTagMessageSetRating, &rate);
    world.on(MsgTag::kTagMessageGetRating, &tellRating);
});

}  // namespace localworld

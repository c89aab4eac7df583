// What somebody owns: looking at it, using it, selling it, giving it away.
#include "localworld/answers/Belongings.h"

#include <set>
#include <sstream>

#include "client/mail/album/AlbumMessages.h"
#include "client/model/Kearnitem.h"
#include "client/model/PlayerDetails.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Market.h"
#include "localworld/Memberships.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Charms.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/Homes.h"
#include "localworld/answers/Marketplace.h"
#include "localworld/answers/Popularity.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Chance;

namespace {

using zantalia::Belongings;
using zantalia::BelongingsQuestion;
using zantalia::UseThings;

// Things for a home have a list of their own, and so have moves and what is counted.
bool fPersonal(const Item& item) {
    return item.category != "s" && item.category != "a" && !item.fCounted() && !item.fFee() && !item.fFurniture();
}

// How much somebody has, and how much he may have.
struct RoomForThings {
    RoomForThings(World& world, const Account& account)
        : mostClothes(capacity(account, "clothing")), mostFurniture(capacity(account, "furniture")) {
        for (const Owned& thing : world.accounts().owned(account.id)) add(*thing.item, 1);
        for (const Listing& listing : world.market().listings(account.id)) add(*listing.item, 1);
    }
    // What belongs to everybody takes no room, nor does what cost gems, nor what lives in the garden.
    void add(const Item& item, int count) {
        if (item.fFree() || item.gems || item.fCritter()) return;
        clothes += fPersonal(item) * count;
        furniture += item.fFurniture() * count;
    }

    int clothes = 0, furniture = 0, mostClothes, mostFurniture;
};

// --- looking ---

void list(World& world, Connection& by, const Question<BelongingsQuestion>& asked) {
    Belongings things{.userid = asked.userid};
    for (const Owned& thing : world.accounts().owned(asked.userid)) {
        if (!fPersonal(*thing.item)) continue;
        const Account* owner = thing.item->fCharm() ? world.account(asked.userid) : nullptr;
        zantalia::ItemRecord& record = things.items.emplace_back(thing.item->record());
        record.rank_ = thing.rank;
        record.status_ = owner && wearsCharm(*owner, thing.rank) ? "w" : thing.status;
        record.added_ = double(thing.since);
    }
    addListings(world, things, asked.userid, false);
    if (asked.fMarketPrices) addMarketPrices(world, things);
    if (const Account* account = world.account(asked.userid)) things.invcap = roomForThings(world, *account);
    by.answer(asked, things);
}

const Owned* find(const std::vector<Owned>& things, int rank) {
    const auto thing = std::ranges::find(things, rank, &Owned::rank);
    return thing == things.end() ? nullptr : &*thing;
}

std::vector<Owned> named(World& world, int player, const UseThings& asked) {
    const std::vector<Owned> things = world.accounts().owned(player);
    std::vector<Owned> found;
    for (const zantalia::OwnedThing& one : asked.items) {
        const Owned* thing = find(things, one.rank);
        // Nobody names a thing twice and is paid twice.
        if (thing && !find(found, thing->rank)) found.push_back(*thing);
    }
    return found;
}

// --- selling ---

// Known by what it is alone: the newest one that he doesn't wear.
void sellNewest(World& world, Connection& by, const Message& asked, int item) {
    Account& account = by.person()->account;
    const Owned* newest = nullptr;
    const std::vector<Owned> things = world.accounts().owned(account.id);
    for (const Owned& thing : things) {
        const bool fSells = thing.item->id == item && !thing.fWorn() && thing.item->sell > 0 && !thing.item->fCritter();
        if (fSells && (!newest || thing.rank > newest->rank)) newest = &thing;
    }
    if (newest) {
        if (newest->item->fCounted()) {
            world.accounts().useOne(account.id, *newest->item);
        } else {
            world.accounts().take(account.id, newest->rank);
        }
        changePurse(world, account, newest->item->sell, 0, "sales");
    }
    by.answer(asked, StatusReply{newest ? Kserror::Success : Kserror::NotPossible});
    if (newest) world.did(*by.person(), "sell(" + std::to_string(item) + ")");
}

// What its leader parts with brings nobody coins.
Kserror sellForCrew(World& world, const Person& leader, const UseThings& asked) {
    const CrewMember member = crewMember(world, leader.id());
    const std::vector<Piece> pieces = member.crew ? world.homes().piecesOf(member.crew) : std::vector<Piece>();
    const bool fAll = std::ranges::all_of(asked.items, [&](const zantalia::OwnedThing& one) {
        return std::ranges::find(pieces, one.rank, &Piece::rank) != pieces.end();
    });
    if (!fAll) return Kserror::Missing;
    if (member.rank != CrewMember::kLeads) return Kserror::InsufficientPrivilege;
    for (const zantalia::OwnedThing& one : asked.items) world.homes().takeFromCrew(member.crew, one.rank);
    tellHomeChanged(world, leader, member.crew);
    return Kserror::Success;
}

void sell(World& world, Connection& by, const Question<UseThings>& asked) {
    if (!asked.items.empty() && !asked.items[0].rank) return sellNewest(world, by, asked, asked.items[0].itemid);
    Account& account = by.person()->account;
    const std::vector<Owned> things = named(world, account.id, asked);
    if (things.empty() && !asked.items.empty()) {
        return by.answer(asked, StatusReply{sellForCrew(world, *by.person(), asked)});
    }
    const bool fGood = !things.empty() && std::ranges::all_of(things, [](const Owned& thing) {
        return thing.item->sell > 0 && !thing.item->fCritter();
    });
    if (fGood) {
        int coins = 0;
        for (const Owned& thing : things) {
            world.accounts().take(account.id, thing.rank);
            coins += thing.item->sell * thing.count;
        }
        changePurse(world, account, coins, 0, "sales");
        if (std::ranges::any_of(things, &Owned::fWorn)) tellClothes(world, *by.person());
        if (std::ranges::any_of(things, &Owned::fStands)) tellHomeChanged(world, *by.person());
    }
    by.answer(asked, StatusReply{fGood ? Kserror::Success : Kserror::NotPossible});
    if (!fGood) return;
    for (const Owned& thing : things) world.did(*by.person(), "sell(" + std::to_string(thing.item->id) + ")");
}

// --- using ---

struct Action {
    std::string verb;
    std::vector<std::string> words;
    int number(std::size_t i) const { return i < words.size() ? std::atoi(words[i].c_str()) : 0; }
};

// "inv(clothing, 700)"
Action actionOf(const Item& item) {
    Action action;
    const std::size_t open = item.action.find('(');
    action.verb = item.action.substr(0, open);
    if (open == std::string::npos) return action;
    std::istringstream words(item.action.substr(open + 1, item.action.rfind(')') - open - 1));
    for (std::string word; std::getline(words >> std::ws, word, ',');) action.words.push_back(word);
    return action;
}

// What comes out of it; nothing when it can't be used.
std::vector<const Item*> contents(World& world, int player, const Action& action) {
    std::vector<const Item*> items;
    const auto add = [&](int id) {
        if (const Item* item = world.catalogue().item(id)) items.push_back(item);
    };
    if (action.verb == "mystery" || action.verb == "set") {
        for (std::size_t i = 0; i < action.words.size(); ++i) add(action.number(i));
    }
    if (action.verb == "mystery" && !items.empty()) {
        // Rather something that he doesn't have yet: what cost gems, nobody takes back.
        std::set<std::string> has;
        for (const Owned& thing : world.accounts().owned(player)) has.insert(thing.item->url);
        std::vector<const Item*> others = items;
        std::erase_if(others, [&](const Item* item) { return has.contains(item->url); });
        items = {Chance::oneOf(others.empty() ? items : others)};
    } else if (action.verb == "anniversary-box") {
        add(action.number(1));
    }
    return items;
}

// Two of a kind are one entry.
void tellContents(Connection& by, const Message& asked, bool fSet, const std::vector<Owned>& got) {
    enum { kMysteryBox = 1, kSetBox };
    zantalia::ItemNotification news{.type = fSet ? kSetBox : kMysteryBox};
    for (const Owned& thing : got) {
        const auto same = std::ranges::find(news.things, thing.item->id, &zantalia::FoundThing::itemid);
        if (same == news.things.end()) {
            news.things.push_back({thing.item->id, thing.rank, thing.count});
        } else {
            same->count += thing.count;
        }
    }
    by.send(*messageWith(MsgTag::kTagMessageItemNotification, news, asked.getSender()));
}

// A box that lies in a clubhouse: who leads the crew opens it, and what was in it lies there, too.
void useForCrew(World& world, Connection& by, const Question<UseThings>& asked) {
    const Person& leader = *by.person();
    const int crew = asked.userid;
    const CrewMember member = crewMember(world, leader.id());
    const std::vector<Piece> pieces = world.homes().piecesOf(crew);
    const auto box = std::ranges::find(pieces, asked.items.empty() ? 0 : asked.items[0].rank, &Piece::rank);
    Kserror status = box == pieces.end() ? Kserror::Missing : Kserror::Success;
    if (member.crew != crew || member.rank != CrewMember::kLeads) status = Kserror::InsufficientPrivilege;
    const auto items = status.fSuccess() ? contents(world, crew, actionOf(*box->item)) : std::vector<const Item*>();
    if (status.fSuccess() && items.empty()) status = Kserror::NotPossible;
    std::vector<Owned> got;
    world.store().together([&] {
        if (status.fSuccess()) world.homes().takeFromCrew(crew, box->rank);
        for (const Item* item : items) got.push_back({world.homes().give(crew, *item, "a"), item, "a", 1});
    });
    by.answer(asked, StatusReply{status});
    if (!status.fSuccess()) return;
    tellContents(by, asked, actionOf(*box->item).verb == "set", got);
    tellHomeChanged(world, leader, crew);
}

void use(World& world, Connection& by, const Question<UseThings>& asked) {
    if (isCrew(world, asked.userid)) return useForCrew(world, by, asked);
    Account& account = by.person()->account;
    const std::vector<Owned> things = named(world, account.id, asked);
    std::vector<Owned> got;
    bool fUsed = false, fSet = false;
    if (things.size() == 1) {
        const Action action = actionOf(*things[0].item);
        const std::vector<const Item*> items = contents(world, account.id, action);
        // What would change nothing is kept for later, or for somebody else.
        const bool fRoom =
            action.verb == "inv" && action.words.size() == 2 && action.number(1) > capacity(account, action.words[0]);
        const bool fPass = action.verb == "resident" && action.words.size() == 1 && !account.isInClub();
        fSet = action.verb == "set";
        fUsed = fRoom || fPass || !items.empty();
        if (fUsed) {
            world.accounts().take(account.id, things[0].rank);
            for (const Item* item : items) {
                got.push_back(world.accounts().give(account.id, *item, 1, item->fFurniture() ? "a" : "c"));
            }
            if (fPass) extendMembership(world, account, Membership::Resident, action.number(0), 0);
            if (fRoom) {
                world.accounts().change(account, [&](Account& changed) {
                    changed.facts.set("capacity." + action.words[0], action.number(1));
                });
            }
        }
    }
    by.answer(asked, StatusReply{fUsed ? Kserror::Success : things.empty() ? Kserror::Missing : Kserror::NotPossible});
    if (fUsed) tellContents(by, asked, fSet, got);  // without anything new there is more room
}

}  // namespace

int capacity(const Account& account, const std::string& kind) {
    const int usual =
        kind == "album"       ? zantalia::kUsualAlbum
        : kind == "furniture" ? zantalia::Invcap::kUsualFurniture
                              : zantalia::Invcap::kUsualClothes;
    return int(account.facts["capacity." + kind].integer(usual));
}

zantalia::Invcap roomForThings(World& world, const Account& account) {
    const RoomForThings room(world, account);
    return {room.clothes, room.mostClothes, room.furniture, room.mostFurniture, 0, capacity(account, "album")};
}

Kserror mayHave(World& world, const Account& receiver, const std::vector<Wish>& things,
                const std::vector<Wish>& leaving) {
    const RoomForThings before(world, receiver);
    RoomForThings room = before;
    for (const Wish& thing : leaving) room.add(*thing.item, -thing.count);
    for (const Wish& thing : things) {
        if (!thing.item) return Kserror::Missing;
        if (thing.item->wear && !(thing.item->wear & receiver.bodyType())) return Kserror::NotPossible;
        if (thing.item->level > receiver.level) return Kserror::InvalidStats;
        room.add(*thing.item, thing.count);
    }
    const bool fFits = room.clothes <= std::max(before.clothes, room.mostClothes) &&
                       room.furniture <= std::max(before.furniture, room.mostFurniture);
    return fFits ? Kserror::Success : Kserror::InsufficientInventorySpace;
}

bool hasGotSince(World& world, int player, const Item& item, std::int64_t when) {
    return item.fClothes() && std::ranges::any_of(world.accounts().owned(player), [&](const Owned& thing) {
               return thing.item == &item && thing.since > when;
           });
}

// "Lemonade for everybody": what it is a round of.
static const Item* roundOf(const World& world, const Item& gift) {
    constexpr std::string_view kForEverybody = "i/qv/partygifts/";
    return gift.url.starts_with(kForEverybody)
               ? world.catalogue().itemAt("i/qv/totems/" + gift.url.substr(kForEverybody.size()))
               : nullptr;
}

// New members may not put it where it is seen.
static void tellWhoLeads(World& world, const Person& giver, int crew, const Item& gift) {
    const int leader = crewMembers(world, crew).front().player;
    if (leader == giver.id() || !world.accounts().find(leader)) return;
    tellNews(
        world, leader, "crew.gift", {giver.account.name, crewName(world, crew), world.texts(leader).text(gift.name)});
}

void noteGift(World& world, const Person& giver, int receiver, const Owned& thing) {
    world.store().run("INSERT INTO gifts VALUES (?, ?, ?, ?, ?)",
                      {receiver, giver.id(), thing.item->id, thing.rank, runtime::Clock::date()});
    if (isCrew(world, receiver)) return tellWhoLeads(world, giver, receiver, *thing.item);
    noteKindness(world, giver.id(), receiver, Kindness::Present);
    if (!world.accounts().find(receiver)) {
        return world.inhabitants().whisper(receiver, giver, world.inhabitants().lineFor("present", giver.account));
    }
    const std::string category = thing.item->fCharm() || roundOf(world, *thing.item) ? "tote" : thing.item->category;
    sendLetter(
        world,
        {.to = receiver,
         .from = giver.id(),
         .meta = "<meta><gift item=\"" + std::to_string(thing.item->id) + "\" rank=\"" + std::to_string(thing.rank) +
                 "\" category=\"" + category + "\" action=\"" + actionOf(*thing.item).verb + "\"/></meta>"});
}

// The receiver has one, and whoever is with him; of a crew all members. Who has blocked the giver takes none.
static void treatEverybody(World& world, int giver, int receiver, const Item& treat) {
    const Person* host = world.person(receiver);
    std::set<int> guests = {receiver};
    if (host && host->room()) {
        for (const Ref<Person>& one : host->room()->people()) guests.insert(one->id());
    }
    for (const CrewMember& member : crewMembers(world, receiver)) guests.insert(member.player);
    for (int guest : guests) {
        if (!world.accounts().find(guest) || !mayReach(world, giver, guest, Way::Meet).fSuccess()) continue;
        world.accounts().give(guest, treat);
        world.tell(guest, *messageWith(MsgTag::kTagMessageEarnItem, zantalia::WardrobeNews{treat.id, true}));
    }
}

void deliver(World& world, const Person& giver, int receiver, const std::vector<Owned>& things) {
    for (const Owned& thing : things) {
        world.market().handOver(thing.rank, giver.id(), receiver);
        noteGift(world, giver, receiver, thing);
        const bool fPlayer = world.accounts().find(receiver),
                   fKept = thing.item->fFurniture() || isCrew(world, receiver);
        if (const Item* treat = roundOf(world, *thing.item)) {
            treatEverybody(world, giver.id(), receiver, *treat);
            if (fPlayer) world.accounts().take(receiver, thing.rank);  // it was drunk
        } else if (!fPlayer && fKept) {
            world.homes().keepGift(receiver, thing);
        }
    }
}

static const World::Entry kBelongingsAnswers([](World& world) {
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        if (fOwn) details.inventoryCapacity_ = std::uint32_t(capacity(account, "clothing"));
    });
    world.on(MsgTag::kTagMessageInventory, &list);
    world.on(MsgTag::kTagMessageSellItems, &sell);
    world.on(MsgTag::kTagMessageUseItem, &use);
});

}  // namespace localworld

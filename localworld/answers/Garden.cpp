// What lives in gardens: eggs go into nests and ripen, critters are sold, flowers bloom and make rare ones likelier.
#include "localworld/answers/Garden.h"

#include <algorithm>

#include "client/condo/HomeMessages.h"
#include "client/model/CondoRoomInfo.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Letters.h"
#include "localworld/Plan.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Homes.h"
#include "localworld/answers/Receipt.h"
#include "localworld/answers/Tally.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Xml;

using zantalia::kSaleBonus;

enum State { kEgg = 0, kHatched = 3, kRemoved = 5, kHatchedAlone = 6 };
constexpr int kFirstOfCritters = 3;  // a nest's state below that is a word
constexpr int kHatch = 1, kPlant = 2;

const Piece* withRank(const std::vector<Piece>& pieces, int rank) {
    auto found = std::ranges::find(pieces, rank, &Piece::rank);
    return found == pieces.end() ? nullptr : &*found;
}

bool isHatched(const Piece& critter) { return critter.state == kHatched || critter.state == kHatchedAlone; }

bool isRipe(const Piece& critter) {
    const std::int64_t age = runtime::Clock::date() - critter.since, ripens = critter.egg->seconds * 1000LL;
    return age >= ripens && age < zantalia::kEggsWait * ripens;
}

int countBloom(const std::vector<Piece>& garden) {
    const auto blooms = [now = runtime::Clock::date()](const Piece& piece) {
        const std::int64_t age = now - piece.since;
        return piece.item->subtype == "flwr" && piece.fStands() && piece.state &&
               age >= zantalia::kBloomFrom * 1000LL && age < piece.item->seconds * 1000LL;
    };
    return std::min(zantalia::kMostFlowers, int(std::ranges::count_if(garden, blooms)));
}

// --- the garden's rules, as its room.xml tells them to the program as well ---

const Xml& rules(const World& world) {
    static const Xml rules = readXmlPlan(world.content() + "/i/world/condos/garden1/room.xml").child("Hatchlings");
    return rules;
}

// The highest level's nests, and those that one can add.
int mostNests(const World& world) {
    int ofLevel = 0, more = 0;
    for (const Xml& row : rules(world).child("Levels").children()) ofLevel = std::max(ofLevel, row.integer("nests"));
    for (const Xml& row : rules(world).child("Upgrades").children()) more = std::max(more, row.integer("nests"));
    return ofLevel + more;
}

// The one that a nest becomes.
int nextNest(const World& world, int nest) {
    for (const Xml& row : rules(world).child("Nests").children("Nest")) {
        std::istringstream chain(row["itemid"] + "," + row["upgrades"]);
        for (std::string id; std::getline(chain, id, ',');) {
            if (std::atoi(id.c_str()) == nest) return std::getline(chain, id, ',') ? std::atoi(id.c_str()) : 0;
        }
    }
    return 0;
}

// --- an egg into a nest ---

bool hasRoom(const World& world, const std::vector<Piece>& garden) {
    const auto ripens = [](const Piece& piece) {
        return piece.egg && !isHatched(piece) && piece.state != kRemoved &&
               runtime::Clock::date() - piece.since < zantalia::kEggsWait * 1000LL * piece.egg->seconds;
    };
    return std::ranges::count_if(garden, ripens) < mostNests(world);
}

// "nest(97,1,2,0)": how many in a hundred are as usual, black, white and odd.
const Item* whoHatches(const World& world, const Item& nest, const Item& egg, int bloom) {
    constexpr int kFolders[] = {8, 7, 9};
    int usual = 0, rare[3] = {};
    std::sscanf(nest.action.c_str(), "nest(%d,%d,%d,%d)", &usual, &rare[0], &rare[1], &rare[2]);
    double chance = Chance::between(0, 100);
    int folder = 1;
    for (int i = 0; i < 3 && folder == 1; ++i) {
        chance -= rare[i] * (1 + bloom / double(zantalia::kMostFlowers));
        if (chance < 0) folder = kFolders[i];
    }
    return world.catalogue().itemAt(egg.url + "/hatch" + std::to_string(folder));
}

int levelOf(const Item& nest) { return std::clamp(nest.url.back() - '0', 0, int(std::size(kSaleBonus)) - 1); }

void combine(World& world, Connection& by, const Question<zantalia::CombineItems>& asked) {
    const int owner = by.person()->id();
    const std::vector<Piece> garden = world.homes().piecesOf(owner);
    const Piece *egg = nullptr, *nest = nullptr;
    for (const zantalia::OwnedThing& thing : asked.items) {
        const Piece* piece = withRank(garden, thing.rank);
        if (piece && piece->item->subtype == "egg") egg = piece;
        if (piece && piece->item->subtype == "nest") nest = piece;
    }
    const bool fGood = egg && nest && hasRoom(world, garden);
    zantalia::CombinedItems reply{fGood ? Kserror::Success : Kserror::NotPossible};
    if (fGood) {
        Piece critter;
        critter.item = whoHatches(world, *nest->item, *egg->item, countBloom(garden));
        critter.status = "h";
        critter.room = zantalia::CondoRoomInfo::kGarden.index;
        critter.a = egg->item->id;
        critter.b = int(critter.item->sell * (1 + kSaleBonus[levelOf(*nest->item)]) + 0.5) - egg->item->coins;
        world.accounts().take(owner, egg->rank);
        critter.rank = world.homes().give(owner, *critter.item, "h");
        world.homes().place(critter);
        Piece taken = *nest;
        taken.state = critter.rank;
        world.homes().place(taken);
        reply.critter = {critter.item->id, critter.rank};
    }
    by.answer(asked, reply);
    if (fGood) tellHomeChanged(world, *by.person());
}

// --- hatching and planting ---

// Townspeople own no things: of their critters only this is kept.
void hatch(World& world, int owner, Piece critter) {
    critter.state = kHatched;
    if (world.accounts().find(owner)) {
        world.homes().place(critter);
    } else {
        world.homes().hatch(critter);
    }
}

void write(World& world, int owner, const Person& guest, const Piece& critter) {
    if (!world.accounts().find(owner)) return;
    const std::string name = world.texts(owner).text(critter.item->name);
    sendLetter(world, {.to = owner,
                       .from = guest.id(),
                       .subject = world.texts(owner).text("condo.hatch.letter.subject"),
                       .text = world.texts(owner).text("condo.hatch.letter", {name}),
                       .kind = Letter::kNotice});
}

// For the owner's tasks it counts, too, when a friend helps him.
void creditOwner(World& world, int owner, const char* deed) {
    if (world.accounts().find(owner)) didPerhapsAway(world, owner, deed);
}

// It grows from now on, and keeps its looks.
void plant(World& world, int owner, const Piece& seed, std::int64_t looks) {
    Piece flower = seed;
    flower.state = looks;
    world.homes().place(flower);
    world.accounts().setSince(seed.rank, runtime::Clock::date());
    creditOwner(world, owner, "plant()");
}

void changeEgg(World& world, Connection& by, const Question<zantalia::ChangeEgg>& asked) {
    const int action = asked.action, owner = asked.owner;
    const std::vector<Piece> garden = world.homes().piecesOf(owner);
    const Piece* piece = withRank(garden, asked.rank);
    Kserror status = Kserror::NotPossible;
    if (piece && action == kHatch && piece->egg && mayHatch(world, *by.person(), owner)) {
        if (piece->state == kEgg && isRipe(*piece)) {
            hatch(world, owner, *piece);
            creditOwner(world, owner, "hatch()");
            if (asked.fMail.value_or(false)) write(world, owner, *by.person(), *piece);
            status = Kserror::Success;
        }
    } else if (piece && action == kPlant && piece->item->subtype == "flwr") {
        // Programs report the flowers that they find, visitors' too.
        const std::uint32_t looks = std::uint32_t(asked.state);
        const bool fMay = world.homes().movable(garden, *by.person(), owner, piece->rank);
        if (fMay && !piece->state && looks) plant(world, owner, *piece, looks);
        status = Kserror::Success;
    }
    zantalia::ChangeEgg reply = asked;
    reply.fMail.reset();
    reply.kserror = status;
    by.answer(asked, reply);
}

// --- better nests ---

void upgradeNest(World& world, Connection& by, const Question<zantalia::NestUpgradeWish>& asked) {
    if (asked.nests.size() < 2) return by.answer(asked, zantalia::NestUpgrade{Kserror::NotPossible});
    Account& account = by.person()->account;
    const auto [old, rank] = asked.nests[0];
    const std::vector<Piece> garden = world.homes().piecesOf(account.id);
    const Piece* nest = withRank(garden, rank);
    const Item* better = world.catalogue().item(asked.nests[1].itemid);
    Kserror status = Kserror::Success;
    if (!nest || !better || nest->item->id != old || nextNest(world, old) != better->id) {
        status = Kserror::NotPossible;
    } else if (!changePurse(world, account, better->gems ? 0 : -better->coins, -better->gems, "garden")) {
        status = Kserror::InsufficientMoney;
    } else {
        world.accounts().become(rank, *better);
    }
    by.answer(asked, zantalia::NestUpgrade{status, status.fSuccess() ? better->id : 0, rank});
    if (status.fSuccess()) tellHomeChanged(world, *by.person());
}

}  // namespace

void keepEggs(World& world, int owner) {
    if (!world.accounts().find(owner)) return;
    const std::int64_t now = runtime::Clock::date();
    for (const Piece& piece : world.homes().piecesOf(owner)) {
        if (!piece.egg || piece.state != kEgg) continue;
        const std::int64_t since = std::clamp<std::int64_t>(piece.since, now - piece.egg->seconds * 1000LL, now);
        if (since != piece.since) world.accounts().setSince(piece.rank, since);
    }
}

bool mayHatch(World& world, const Person& person, int owner) {
    if (person.id() == owner) return true;
    const std::vector<Piece> garden = world.homes().piecesOf(owner);
    const bool fGate = std::ranges::any_of(
        garden, [](const Piece& piece) { return piece.item->id == zantalia::kFriendsGate && piece.fStands(); });
    return fGate && areFriends(world, person.id(), owner);
}

int gardenLevel(const World& world, std::int64_t experience) {
    int level = 1;
    for (const Xml& row : rules(world).child("Levels").children()) {
        if (row.integer("exp") <= experience) level = std::max(level, row.integer("id"));
    }
    return level;
}

void buyPet(World& world, Connection& by, const Message& asked, const Item* pet) {
    Account& account = by.person()->account;
    std::vector<Piece> critters = world.homes().piecesOf(account.id);
    std::erase_if(critters, [&](const Piece& piece) {
        return !pet || !piece.egg || piece.item->pet != pet->id || !isHatched(piece);
    });
    const Receipt receipt(account);
    std::vector<Owned> bought;
    Kserror status = critters.empty() ? Kserror::Missing : mayHave(world, account, {{pet}});
    if (status.fSuccess() && account.gems < pet->gems) status = Kserror::InsufficientMoney;
    if (status.fSuccess()) {
        world.accounts().book(account, "garden", 0, -pet->gems);
        bought = {world.accounts().give(account.id, *pet)};
        // Of several critters his program says who it was. It may not hear this: nobody pays for the same one again.
        if (critters.size() == 1) world.accounts().take(account.id, critters[0].rank);
    }
    receipt.send(by, asked, status, bought);
}

// For each player a few hatch before their time: he is being shown how it goes, perhaps with several nests.
int tendCritter(World& world, Person& person, Piece critter, const zantalia::FurniturePlace& change) {
    if (!critter.egg) return 0;
    constexpr int kInLesson = 3;
    const int state = int(change.state_), early = int(person.account.facts["hatched"].integer());
    const bool fRipe = isRipe(critter);
    if (!isHatched(critter) && state == kHatched && (fRipe || early < kInLesson)) {
        critter.state = kHatched;
        world.homes().place(critter);
        if (!fRipe) {
            world.accounts().change(person.account, [&](Account& account) { account.facts.set("hatched", early + 1); });
        }
        world.did(person, "hatch()");
    }
    if (change.status_ != "s") {
        if (state == kRemoved) {
            critter.state = kRemoved;
            world.homes().place(critter);
        }
        return 0;
    }
    if (!isHatched(critter) || critter.worth() <= 0) return 0;
    world.accounts().take(person.id(), critter.rank);
    return critter.worth();
}

// A program that heard late of a new critter must not forget it.
void tendPlace(World& world, int owner, const std::vector<Piece>& garden, const Piece& known, Piece& changed) {
    if (known.item->subtype == "flwr") {
        if (!known.state && changed.state) plant(world, owner, known, changed.state);
        if (known.state) changed.state = known.state;
    } else if (known.item->subtype == "nest" && changed.state >= kFirstOfCritters) {
        const Piece* content = withRank(garden, int(changed.state));
        if (!content || !content->item->fCritter()) changed.state = known.state;
    }
}

static const World::Entry kGardenAnswers([](World& world) {
    world.on(MsgTag::kTagMessageCombineItems, &combine);
    world.on(MsgTag::kTagMessageChangeEgg, &changeEgg);
    world.on(MsgTag::kTagMessageUpgradeItem, &upgradeNest);
});

}  // namespace localworld

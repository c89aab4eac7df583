#include "localworld/Homes.h"

#include <algorithm>

#include "client/model/CondoRoomInfo.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Dates.h"
#include "localworld/Plan.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Json;

namespace {

constexpr int kSlotBits = 6, kMostSlots = 60;
constexpr int kPlaneShift = 28;
// The townspeople's pieces have numbers that no player's thing gets.
constexpr int kRanksOfOne = 1000;
constexpr int kFirstOfCrews = 1900000000;
constexpr int kGardenFrom = 250, kCrittersFrom = 500;  // of those
constexpr int kHatched = 3;

}  // namespace

int Piece::worth() const { return egg && egg->coins ? b + egg->coins : 0; }

zantalia::ItemRecord Piece::record() const {
    zantalia::ItemRecord record = item->record();
    if (item->subtype == "flwr" && state) {  // it grows, and is no seed any more
        record.nameBase_ += ".planted";
        record.description_ = record.nameBase_ + ".about";
    }
    if (egg) {
        record.durationInSeconds_ = egg->seconds;
        record.buyPriceCoins_ = egg->coins;
        record.buyPriceGems_ = egg->gems;
        record.sellPriceCoins_ = worth();
    }
    record.rank_ = rank;
    record.status_ = status;
    record.a_ = a, record.b_ = b, record.c_ = c;
    record.facing_ = facing;
    record.state_ = std::int32_t(state);
    record.room_ = room;
    record.giftedFrom_ = giver;
    record.upgrade_ = item->pet;
    record.added_ = double(since);
    return record;
}

Homes::Homes(World& world) : world_(world), homes_(world.plan("homes")) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS homes (rank INTEGER PRIMARY KEY, room INTEGER, a INTEGER, b INTEGER, c INTEGER, "
        "facing INTEGER, state INTEGER)");
    world.store().run("CREATE TABLE IF NOT EXISTS furnished (owner INTEGER PRIMARY KEY)");
    world.store().run("CREATE TABLE IF NOT EXISTS hatchedByVisitors (rank INTEGER PRIMARY KEY, since INTEGER)");
    // Things belong to players; what stands in a clubhouse, to all of its crew.
    world.store().run(
        "CREATE TABLE IF NOT EXISTS clubhouses (rank INTEGER PRIMARY KEY AUTOINCREMENT, crew INTEGER, "
        "item INTEGER, status TEXT, since INTEGER)");
    world.store().run(
        "INSERT INTO sqlite_sequence (name, seq) SELECT 'clubhouses', ? "
        "WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'clubhouses')",
        {kFirstOfCrews});
}

// A seat has a number of the room; programs that deal them out themselves would put people on different chairs.
int Homes::seatsOf(const Item& item) const {
    if (item.location != "seat") return 0;
    const auto known = seats_.find(item.id);
    if (known != seats_.end()) return known->second;
    const auto seats = readXmlPlanIfAny(world_.content() + "/" + item.url + "/item.xml").children("seat");
    return seats_[item.id] = std::max(1, int(seats.size()));
}

std::vector<Piece> Homes::read(const std::string& home) const {
    std::vector<Piece> pieces;
    int slot = 1;
    for (const Json& row : homes_[home]) {
        const auto number = [&](std::size_t i) { return int(row[i].integer()); };
        Piece piece;
        piece.item = world_.catalogue().itemAt("i/furniture/" + row[0].text());
        if (!piece.item) continue;
        piece.status = "h";
        piece.a = number(1);
        piece.b = number(2);
        piece.c = number(3);
        piece.facing = std::int32_t(std::uint32_t(number(5)) << kPlaneShift | std::uint32_t(number(4)));
        for (int seat = 0; seat < seatsOf(*piece.item) && slot < kMostSlots; ++seat) {
            piece.state |= std::int64_t(slot++) << (seat * kSlotBits);
        }
        if (piece.item->subtype == "ster") piece.state = 1;  // the jukebox plays
        pieces.push_back(piece);
    }
    return pieces;
}

// Each critter is an egg, ripens, sits there for a while, and then another egg lies in its nest.
std::vector<Piece> Homes::readGarden(int owner, const std::string& name) const {
    const Json& garden = gardens()[name];
    const int room = zantalia::CondoRoomInfo::kGarden.index;
    const int first = owner * kRanksOfOne + kGardenFrom;
    const std::int64_t now = runtime::Clock::date();
    std::vector<Piece> pieces, critters;
    for (const Json& row : garden["pieces"]) {
        Piece piece{.rank = first + int(pieces.size()), .status = "h", .since = now - 3 * kHours, .room = room};
        piece.item = world_.catalogue().itemAt("i/furniture/" + row[0].text());
        piece.a = int(row[1].integer());
        piece.b = int(row[2].integer());
        piece.state = row[3].integer();  // a flower's looks
        if (piece.item->subtype == "nest") {
            const std::string url = "i/garden/eggs/hatchling_" + row[3].text();
            Piece critter{.rank = piece.rank + kCrittersFrom, .item = world_.catalogue().itemAt(url), .status = "h"};
            critter.egg = world_.catalogue().itemAt(url.substr(0, url.rfind('/')));
            critter.room = room;
            critter.a = critter.egg->id;
            critter.b = critter.item->sell - critter.egg->coins;
            const std::int64_t ripens = critter.egg->seconds * 1000LL, phase = row[4].integer() * kMinutes;
            critter.since = now - (now + phase) % (3 * ripens);
            const bool fByVisitor =
                !world_.store()
                     .one("SELECT 1 FROM hatchedByVisitors WHERE rank = ? AND since = ?", {critter.rank, critter.since})
                     .isNull();
            critter.state = fByVisitor || now - critter.since > ripens * 3 / 2 ? kHatched : 0;
            piece.state = critter.rank;
            critters.push_back(critter);
        }
        pieces.push_back(piece);
    }
    pieces.insert(pieces.end(), critters.begin(), critters.end());
    return pieces;
}

void Homes::hatch(const Piece& critter) {
    world_.store().run("INSERT OR REPLACE INTO hatchedByVisitors VALUES (?, ?)", {critter.rank, critter.since});
}

int Homes::give(int owner, const Item& item, const char* status) {
    if (!isCrew(world_, owner)) return world_.accounts().give(owner, item, 1, status).rank;
    world_.store().run("INSERT INTO clubhouses (crew, item, status, since) VALUES (?, ?, ?, ?)",
                       {owner, item.id, status, runtime::Clock::date()});
    return int(world_.store().lastId());
}

void Homes::furnish(int owner, const std::string& home) {
    world_.store().together([&] {
        world_.store().run("INSERT OR IGNORE INTO furnished VALUES (?)", {owner});
        if (world_.store().changedRows() == 0) return;
        for (Piece& piece : read(home)) {
            piece.rank = give(owner, *piece.item, "h");
            place(piece);
        }
        if (home == "clubhouse") return;
        for (const Json& name : homes_["waits"]) {
            const Item* item = world_.catalogue().itemAt("i/furniture/" + name.text());
            if (item) give(owner, *item, "a");
        }
    });
}

// A present is one as long as its receiver has it.
static std::string ownedBy(const char* owner, const char* table) {
    return std::string(
               "SELECT t.rank, t.item, status, since, room, a, b, c, facing, state, (SELECT giver FROM gifts WHERE "
               "gifts.rank = t.rank AND receiver = ?1 ORDER BY given DESC) FROM ") +
           table + " t LEFT JOIN homes ON homes.rank = t.rank WHERE " + owner + " = ?1 ORDER BY t.rank";
}

// Crews and inhabitants have no account that things could belong to.
void Homes::keepGift(int owner, const Owned& gift) {
    world_.store().run("INSERT INTO clubhouses (rank, crew, item, status, since) VALUES (?, ?, ?, ?, ?)",
                       {gift.rank, owner, gift.item->id, "a", runtime::Clock::date()});
}

void Homes::takeFromCrew(int crew, int rank) {
    world_.store().run("DELETE FROM clubhouses WHERE crew = ? AND rank = ?", {crew, rank});
    if (world_.store().changedRows() == 1) world_.store().run("DELETE FROM homes WHERE rank = ?", {rank});
}

std::vector<Piece> Homes::piecesOf(int owner) {
    std::vector<Piece> pieces;
    const bool fCrew = isCrew(world_, owner);
    const Person* here = world_.person(owner);
    const bool fInhabitant = here && !here->fPlayer;
    if (fInhabitant) {
        pieces = read(here->account.picture);
        for (std::size_t i = 0; i < pieces.size(); ++i) pieces[i].rank = owner * kRanksOfOne + int(i);
        const std::vector<Piece> garden = readGarden(owner, here->account.picture);
        pieces.insert(pieces.end(), garden.begin(), garden.end());
    } else if (fCrew || world_.account(owner)) {
        furnish(owner, fCrew ? "clubhouse" : "newcomer");
    } else {
        return {};
    }
    for (const auto& [rank, id, status, since, room, a, b, c, facing, state, giver] :
         world_.store().rows<int, int, std::string, std::int64_t, int, int, int, int, int, std::int64_t, int>(
             fCrew || fInhabitant ? ownedBy("crew", "clubhouses") : ownedBy("player", "things"), {owner})) {
        const Item* item = world_.catalogue().item(id);
        if (!item || !item->fFurniture()) continue;
        pieces.push_back({rank, item, status == "h" ? "h" : "a", since, room, a, b, c, facing, state, giver,
                          item->subtype == "hatc" ? world_.catalogue().item(a) : nullptr});
    }
    return pieces;
}

std::vector<Spot> Homes::furnitureIn(const Room& room) {
    const zantalia::CondoRoomInfo* shown = room.owner() ? zantalia::CondoRoomInfo::getRoomByURL(room.path()) : nullptr;
    if (!shown) return {};
    std::vector<Spot> places;
    for (const Piece& piece : piecesOf(room.owner())) {
        const std::string& use = piece.item->location;
        const bool fUsed = use == "seat" || use == "tabl" || piece.item->subtype == "nest";
        if (fUsed && piece.fStands() && piece.room == shown->index) places.emplace_back(piece.a, piece.b);
    }
    return places;
}

void Homes::place(const Piece& piece) {
    for (const char* update :
         {"UPDATE clubhouses SET status = ? WHERE rank = ?", "UPDATE things SET status = ? WHERE rank = ?"}) {
        world_.store().run(update, {piece.status, piece.rank});
    }
    world_.store().run("INSERT OR REPLACE INTO homes VALUES (?, ?, ?, ?, ?, ?, ?)",
                       {piece.rank, piece.room, piece.a, piece.b, piece.c, piece.facing, piece.state});
}

bool Homes::mayFurnish(const Person& person, int owner) const {
    return owner == person.id() || mayInCrew(world_, person.id(), owner, CrewRanks::MOVE_FURNITURE);
}

const Piece* Homes::movable(const std::vector<Piece>& pieces, const Person& person, int owner, int rank) const {
    auto piece = std::ranges::find(pieces, rank, &Piece::rank);
    if (piece == pieces.end()) return nullptr;
    const bool fGave = piece->giver == person.id() && mayReach(world_, person.id(), owner, Way::Meet).fSuccess();
    return fGave || mayFurnish(person, owner) ? &*piece : nullptr;
}

}  // namespace localworld

#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/model/ItemRecord.h"
#include "localworld/messages.h"
#include "runtime/Json.h"

namespace localworld {

struct Account;
struct Item;
class Person;
class Room;
class World;
struct Spot;
struct Owned;

// One piece of furniture that a home holds, standing there or put away.
struct Piece {
    int rank = 0;
    const Item* item = nullptr;
    std::string status = "a";  // "a" attic, "h" home
    std::int64_t since = 0;
    int room = 0, a = 0, b = 0, c = 0, facing = 0;
    std::int64_t state = 0;
    int giver = 0;  // whose present it is
    // Of a critter: the egg that it came from. Its place is no place: a is the egg's number, b what is earned by
    // selling.
    const Item* egg = nullptr;

    bool fStands() const { return status == "h"; }
    int worth() const;  // what a critter sells for
    zantalia::ItemRecord record() const;
};

// What stands where in whose home. Players' things are in the store; how the townspeople live is told by
// content/homes.json, and so is with what a newcomer begins.
class Homes {
public:
    explicit Homes(World& world);

    std::vector<Piece> piecesOf(int owner);
    // The places where one sits down, puts something or taps.
    std::vector<Spot> furnitureIn(const Room& room);
    void place(const Piece& piece);
    void keepGift(int owner, const Owned& gift);
    void takeFromCrew(int crew, int rank);                            // it is gone
    int give(int owner, const Item& item, const char* status = "a");  // gives its number
    // The owner of a home may move what stands there, and who belongs to a crew in its clubhouse.
    bool mayFurnish(const Person& person, int owner) const;
    // Who gave the piece may move it, too.
    const Piece* movable(const std::vector<Piece>& pieces, const Person& person, int owner, int rank) const;

    // Furniture that visitors bring, and what they say with it.
    const runtime::Json& presents() const { return homes_["presents"]; }
    const runtime::Json& seeds() const { return homes_["seeds"]; }
    // Of the townspeople who have one, by their short names: what grows there, and how far they are.
    const runtime::Json& gardens() const { return homes_["gardens"]; }
    // Somebody has hatched a townsman's egg.
    void hatch(const Piece& critter);

private:
    void furnish(int owner, const std::string& home);
    std::vector<Piece> read(const std::string& home) const;
    std::vector<Piece> readGarden(int owner, const std::string& name) const;
    int seatsOf(const Item& item) const;

    World& world_;
    runtime::Json homes_;
    mutable std::map<int, int> seats_;  // by item
};

}  // namespace localworld

#pragma once
#include <cmath>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "localworld/messages.h"

namespace localworld {

using runtime::Ref;

// Across, depth and height, in the units of the rooms.
struct Spot {
    double x = 0, y = 0, z = 0;
    double distance(const Spot& other) const { return std::hypot(other.x - x, other.y - y, other.z - z); }
    bool operator==(const Spot&) const = default;
};

// What room.xml says of a room, as far as the world needs it.
struct RoomPlan {
    struct Area {
        Spot corner;
        double width = 0, depth = 0;
        Spot somewhere() const;
        bool holds(const Spot& spot) const;
        // 0: on it; 1: far enough from it, to one side or in depth.
        double spaceTo(const Spot& spot) const;
        static constexpr double kAcross = 400, kDeep = 500;
    };
    struct Entry {
        std::string from;  // the room that one comes from; empty: any
        Area area;
    };
    struct Slot {
        std::string type;
        Spot at;
        Spot beside = {};  // where one serves who sits there
    };
    std::string path;
    std::vector<Entry> entries;
    std::vector<Slot> slots;
    std::map<std::string, Area> spots;  // places by name; most are a point
    std::vector<Area> hides;            // where one would hide who sits or works, or one's words a sign
    std::vector<Spot> outline;
    std::vector<std::vector<Spot>> holes;
    Spot camera;
    double focalLength = 1000, focalY = 0;
    bool fKeyLies = false;  // the key of the day may lie here: on the runway or at tables nobody would see it

    // None when the content has no such room.
    static std::shared_ptr<const RoomPlan> read(const std::string& content, const std::string& path);

    Spot entry(const std::string& from) const;
    // Somewhere on the floor, reached from there in a straight line.
    Spot somewhereFrom(const Spot& from) const;
    bool fClear(const Spot& from, const Spot& to) const;
    bool fBehindFurniture(const Spot& spot) const;  // so near that it hides whoever stands there
    // That place, or where to turn on the way there when something stands between.
    Spot wayTo(const Spot& to, const Spot& from) const;
    // That point of the room's picture lies on somebody who stands there.
    bool fCovers(const Spot& person, double pictureX, double pictureY) const;
    // Whoever stands there sees the other place; where the room ends he sees farther inwards.
    bool fInPicture(const Spot& from, const Spot& other) const;
};

class Connection;
class Person;

// What goes on in a room by itself.
class RoomLife : public runtime::Shared {
public:
    virtual void heard(const Message& message) = 0;  // what all who are there are told
};

// One room with the people in it. Each home and each set of details is a room of its own.
class Room : public runtime::Shared {
public:
    Room(std::shared_ptr<const RoomPlan> plan, int owner, RoomDetails details);

    const RoomPlan& plan() const { return *plan_; }
    const std::string& path() const { return plan_->path; }
    int owner() const { return owner_; }
    const RoomDetails& details() const { return details_; }
    const std::vector<Ref<Person>>& people() const { return people_; }
    Person* person(int user) const;

    // To everybody here, whoever said it too; `except` hears nothing.
    void tell(const Message& message, const Person* except = nullptr) const;
    // What a player's program tells the others, as it came; nothing that would keep them busy for long.
    bool relay(const Message& asked, const Person* except = nullptr);
    // Everybody hears soon who is here; many changes make one message.
    void peopleChanged();
    Ref<Message> peopleList() const;

    // What players have said of late. Whoever comes back to a world that has begun anew hears it, since others were
    // back first.
    void keep(const Message& words);
    void tellKept(Connection& connection) const;

    // Somebody's words still stand over his head.
    bool hearsSomebody() const;
    void heardSomebody(const std::string& words);
    const std::string& lastSaid() const { return lastSaid_; }

    // Who holds each slot, 0 for nobody.
    const std::vector<int>& slots() const { return slots_; }
    // False when somebody else has it.
    bool takeSlot(int slot, const Person& person);
    void freeSlot(int slot, const Person& person);
    void freeSlots(const Person& person);

    // How far he stands there from everybody else. Nobody likes somebody's back before his face, or on his name: 1 is
    // enough.
    double spaceAt(const Spot& spot, const Person* who) const;
    // Of these slots the first free one with enough space, else the one with most. -1: all are taken. Where a player
    // has just got up nobody else sits down: he may come back.
    int roomiestOf(const std::vector<int>& slots, const Person* who) const;

    Ref<RoomLife> life;  // of few rooms

private:
    friend class World;
    void add(Ref<Person> person);
    void remove(Person& person);
    void announce();
    void tellSlot(int slot, int user, bool fTaken) const;

    std::shared_ptr<const RoomPlan> plan_;
    int owner_;
    RoomDetails details_;
    std::vector<Ref<Person>> people_;
    std::vector<int> slots_;
    std::map<int, double> keptUntil_;  // slots that players have left
    std::uint64_t announcement_ = 0;
    bool fToldAhead_ = false;
    double quietAt_ = 0;
    std::string lastSaid_;
    std::deque<std::pair<double, std::string>> kept_;  // since when, and the frame
};

}  // namespace localworld

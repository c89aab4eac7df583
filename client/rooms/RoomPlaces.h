#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/Xml.h"

namespace zantalia {

// Of a room's lengths to a pixel of the drawings: people are 560 high here and 170 there.
inline constexpr double kRoomUnit = 3.3;

// How a room's description says where something is, and which way it looks: angles are degrees there.
Position readPosition(const runtime::Xml& xml);
double readAngle(const runtime::Xml& xml, const char* attribute = "angle");

struct RoomPosition {
    Position position;
    double angle = 0;
    int slot = 0;
};

// Where people arrive who come from a certain room.
class RoomEntryLocation {
public:
    // Stands for no position everywhere: who has it is not shown.
    static const Position INVALID;

    explicit RoomEntryLocation(const runtime::Xml& person);

    const std::string& from() const { return from_; }
    const Position& getPosition() const { return landing_; }  // chosen once; INVALID when it has slots
    Position getRandomPosition() const;
    double getAngle() const { return angle_; }
    int getScrollX() const { return scrollX_; }  // 0: none
    int getScrollY() const { return scrollY_; }
    const std::string& getAction() const { return action_; }

    bool useSlots() const { return !slots_.empty(); }
    bool hasSlot(int slot) const { return getSlot(slot); }
    const RoomPosition* getSlot(int slot) const;  // none

private:
    Position corner_, size_, landing_;
    std::string from_, action_;
    double angle_;
    int scrollX_, scrollY_;
    std::vector<RoomPosition> slots_;
};

inline const Position RoomEntryLocation::INVALID{-1, -1, -1};

// A chair for people who only watch.
struct RoomSeat {
    explicit RoomSeat(const runtime::Xml& seat);
    bool isTaken() const { return occupantID != 0; }
    void take(int userid) { occupantID = userid; }
    void release() { occupantID = 0; }

    Position position;
    double angle;
    int chatOffsetX;
    int occupantID = 0;
};

// The room's numbered places, which the server hands out.
class RoomSlots {
public:
    void readFromXML(const runtime::Xml& slots);
    int count() const { return int(slots_.size()); }

    const std::string& getSlotType(int slot) const;  // "position", "seat", a job's ...
    bool isJobSlot(int slot) const;
    bool isSlotTaken(int slot) const { return at(slot).fTaken; }
    int getUserForSlot(int slot) const { return at(slot).userid; }
    const Position& getSlotPosition(int slot) const { return at(slot).position; }
    double getSlotAngle(int slot) const { return at(slot).angle; }
    void setSlotPosition(int slot, const Position& position);
    void setSlotStatus(int slot, int userid, bool fTaken);
    void takeSlot(int slot, int userid) { setSlotStatus(slot, userid, true); }
    void releaseSlotsForUser(int userid);

    std::vector<int> getSlotsForUser(int userid, const std::string& type) const;
    bool doesUserHaveSlotType(int userid, const std::string& type) const;
    int getFirstAvailableSlot(const std::string& type) const { return getNextAvailableSlot(type, -1); }
    int getNextAvailableSlot(const std::string& type, int previous) const;  // -1: none

private:
    struct Slot {
        std::string type;
        Position position;
        double angle = 0;
        int userid = 0;
        bool fTaken = false;
    };
    const Slot& at(int slot) const;

    std::vector<Slot> slots_;
};

}  // namespace zantalia

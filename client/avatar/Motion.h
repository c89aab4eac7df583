#pragma once
#include <cstdint>
#include <string>

#include "client/model/RoomMessages.h"
#include "client/rooms/Position.h"
#include "runtime/Ref.h"

namespace zantalia {

// One straight leg of a walk: from where, to where, and how far along somebody is at a time. Times are those of the
// runtime's clock, speeds room units in ten seconds.
class Motion : public runtime::Shared {
public:
    static constexpr int TELEPORT = kInstantSpeed;
    static constexpr int MAXSPEED = kInstantSpeed - 1;

    explicit Motion(const Position* start = nullptr, const Position* destination = nullptr, int speed = 0);

    void readFromMessage(const MoveNews& move, double time);
    // The leg ends where a newer message begins.
    void adjustDestinationFromMessage(const MoveNews& move);
    void changeDestination(double x, double y, double z);  // at the same pace
    void changeSpeed(std::uint32_t speed);                 // from now on

    Position getPosition(double time);
    bool isMoveComplete(double /*time*/ = 0) const { return fDone_; }  // as the last position said

    Position getStart() const { return start_.position(); }
    Position getDestination() const { return destination_.position(); }
    double getStartX() const { return start_.x; }
    double getStartY() const { return start_.y; }
    double getStartZ() const { return start_.z; }
    double getDestX() const { return destination_.x; }
    double getDestY() const { return destination_.y; }
    double getDestZ() const { return destination_.z; }
    void setStartX(double x);
    void setStartY(double y);
    void setStartZ(double z);

    int getSpeed() const { return speed_; }
    int getDuration() const { return duration_; }
    std::uint32_t getEndTime() const { return std::uint32_t(startTime_ + duration_); }
    void updateStartTime(double delay = 0);  // it begins now
    void updateEndTime(std::uint32_t time);
    std::string toString() const;

private:
    struct Place {
        int x = 0, y = 0, z = 0;
        bool operator==(const Place&) const = default;
        Position position() const { return {double(x), double(y), double(z)}; }
        double distanceTo(const Place& other) const;
    };
    static Place whole(const Position& position);
    int durationAt(int speed) const;

    Place start_, destination_;
    int speed_;
    std::int64_t startTime_ = 0;
    int duration_ = 0;
    bool fDone_ = false;
};

}  // namespace zantalia

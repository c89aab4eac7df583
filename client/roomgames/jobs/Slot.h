#pragma once
#include <string>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/Sprite.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::Ref;

// A seat or a place to work, as the server has it, and the invisible shape that takes the taps on it.
class Slot : public runtime::Sprite {
public:
    // What the room's description says of it.
    struct Plan {
        explicit Plan(const runtime::Xml& slot);
        std::string type;
        runtime::Point tap;    // where its shape begins, on the screen
        Position person;       // where its holder is
        Position beside;       // and who serves him
        double angle = 0;      // and where he looks
        runtime::Xml outline;  // with its "coord" elements
    };
    Slot(const Plan& plan, int number);

    int UserID() const { return userID_; }  // 0: it is free
    const std::string& UserName() const { return userName_; }
    bool Status() const { return userID_ != 0; }
    void setHolder(int userid, const std::string& name = {});

    int SlotNum() const { return slotNum_; }
    const std::string& Type() const { return type_; }
    const Position& PersonPosition() const { return personPosition_; }
    const Position& BesidePosition() const { return beside_; }
    double SittingAngle() const { return sittingAngle_; }

    // With the pointer's look over it while it takes taps.
    void enable(bool fEnable, const std::string& cursor = "hand");

private:
    int userID_ = 0;
    std::string userName_;
    const int slotNum_;
    const Position personPosition_, beside_;
    const std::string type_;
    const double sittingAngle_;
};

}  // namespace zantalia

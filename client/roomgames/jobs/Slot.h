#pragma once
#include <string>
#include <vector>

#include "client/core/helpers/Position.h"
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

    int UserID() const { return m_userID; }  // 0: it is free
    const std::string& UserName() const { return m_userName; }
    bool Status() const { return m_userID != 0; }
    void setHolder(int userid, const std::string& name = {});

    int SlotNum() const { return m_slotNum; }
    const std::string& Type() const { return m_type; }
    const Position& PersonPosition() const { return m_personPosition; }
    const Position& BesidePosition() const { return m_beside; }
    double SittingAngle() const { return m_sittingAngle; }

    // With the pointer's look over it while it takes taps.
    void enable(bool fEnable, const std::string& cursor = "hand");

private:
    int m_userID = 0;
    std::string m_userName;
    const int m_slotNum;
    const Position m_personPosition, m_beside;
    const std::string m_type;
    const double m_sittingAngle;
};

}  // namespace zantalia

#pragma once
#include <string>

#include "runtime/Event.h"

namespace zantalia {

// Tells the add-ons of a room what somebody did: to which of its objects.
class RoomActionEvent : public runtime::Event {
public:
    static constexpr char ACTION[] = "action";
    static constexpr char TRIGGER[] = "trigger";
    static constexpr char THROW[] = "throw";

    explicit RoomActionEvent(runtime::EventType type, std::string target = {}, bool fBubbles = false,
                             bool fCancelable = false)
        : Event(type, fBubbles, fCancelable), actionTarget_(std::move(target)) {}
    std::unique_ptr<Event> clone() const override { return std::unique_ptr<Event>(new RoomActionEvent(*this)); }

    const std::string& getActionTarget() const { return actionTarget_; }

protected:
    RoomActionEvent(const RoomActionEvent&) = default;

private:
    std::string actionTarget_;
};

}  // namespace zantalia

#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/Ref.h"
#include "runtime/Xml.h"

namespace zantalia {

// What happens in a room when somebody taps a thing, arrives somewhere or takes a place, as its description says it.
class RoomActionDefinition : public runtime::Shared {
public:
    explicit RoomActionDefinition(const runtime::Xml& action);

    // "click", "mouseOver", "mouseOut", "mouseMove", "destination", "slot", "time"; empty: it is started by name.
    const std::string& getTriggerEventType() const { return trigger; }
    const std::string& getName() const { return name; }
    // What add-ons hear that it is about.
    const std::string& getTarget() const { return !target.empty() ? target : !object.empty() ? object : name; }
    bool contains(const Position& p) const;  // of the area that triggers it

    std::string name, object, subTarget, trigger, target;
    std::optional<Position> position;  // to walk to first
    // Then, one after another:
    std::vector<int> slots;  // a place to ask for: the free one nearest to the tap
    std::string animation;   // of the player
    std::string play;        // the object whose animation plays
    std::string sound, link, place;
    std::optional<Position> ride;  // glides there and can do nothing else meanwhile
    double duration = 0;           // of the ride, in milliseconds
    std::string then;              // the action that starts once all that has ended
    bool fCancel = true;           // another walk may end it
    double period = 0;             // "time": milliseconds

private:
    double width_, height_;
};

}  // namespace zantalia

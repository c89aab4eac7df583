#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class Room;
class RoomObject;
class PolygonObject;

// Puts the pointer of a quest hint on things and people of a room, or beside the stage's edge when they are not seen.
class RoomHints : public runtime::Shared {
public:
    using Shapes = std::map<std::string, Ref<PolygonObject>>;
    static constexpr char kHintNPC[] = "npc";
    static constexpr char kHintItem[] = "item(.+)";

    RoomHints(Room& room, const Shapes& shapes) : room_(&room), shapes_(shapes) {}

    // The text without blanks: a shape's name, "npc(12)", "item(sofa,7)".
    bool placeHint(const Ref<runtime::DisplayObject>& hint, const std::string& text);
    // A thing that was asked for may have come.
    bool isWaitingForItem() const { return fWaiting_; }
    void destroy();

private:
    bool placeOnPeople(runtime::DisplayObject& hint, const std::string& who);
    bool placeOnItem(const Ref<runtime::DisplayObject>& hint, const std::vector<std::string>& arguments);
    void placeAtEdge(const Ref<runtime::DisplayObject>& hint);
    void removeArrow();
    void onClick(runtime::Event& event);

    Room* room_;
    const Shapes& shapes_;
    Ref<runtime::Sprite> arrow_;
    runtime::Weak<runtime::DisplayObject> hint_;  // beside the arrow
    std::optional<Position> goal_;
    bool fWaiting_ = false;
};

}  // namespace zantalia

#pragma once
#include <map>
#include <optional>

#include "client/rooms/RoomActionDefinition.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

class Room;
class RoomObject;

// Carries out the actions of a room. One at a time has the player on the way.
class RoomActions : public runtime::Shared {
public:
    RoomActions(Room& room, const std::vector<runtime::Xml>& sections);

    // Replaces one of the same name.
    void setAction(const Ref<RoomActionDefinition>& action);
    void deleteAction(const std::string& name);
    // Those of a thing that came into the room or left it.
    void addActionsOf(const RoomObject& object);
    void removeActionsOf(const RoomObject& object);

    // False: it can't be started, or the present one goes on.
    bool startAction(const std::string& name, bool fCancelCurrent = false);
    bool hasCurrentAction() const { return bool(current_); }
    bool isDoingAction() const { return bool(current_); }
    bool cancelAction();  // false: it refuses
    // What was tapped, and where in the room. True when it had something to do.
    bool trigger(const std::string& event, const runtime::DisplayObject* target, runtime::Point at);

    void startCharacterDestinationAction(const Position& destination);
    void slotChanged(int slot);
    void update();
    void destroy();

    // The server's clock, from which timed actions go by.
    static void setServerTime(double milliseconds);
    static double serverTime();

private:
    using Action = Ref<RoomActionDefinition>;
    bool start(const Action& action, std::optional<runtime::Point> tap = {});
    void perform(const Action& action);
    void ride(const Action& action);
    void takeSlot(const RoomActionDefinition& action);
    void runTimed();

    Room* room_;
    std::map<std::string, Action> actions_;
    Action current_;
    Position goal_;
    std::optional<runtime::Point> tap_;
    double arrivedAt_ = 0;  // 0: on the way
    double timedUntil_ = 0;
    std::map<int, int> holders_;  // who sits where
};

}  // namespace zantalia

#pragma once
#include <string>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class IQuestHintDisplay;
class Room;
class RoomPerson;
class WorldClientInterface;

// What a room asks of the world client that shows it.
class RoomWorld {
public:
    virtual ~RoomWorld() = default;

    virtual runtime::Container& getApp() = 0;          // the view that holds the room
    virtual Room* getRoom() const { return nullptr; }  // the one that is shown
    virtual int getUserID() const = 0;
    virtual RoomPerson* getMe() const = 0;  // none until the player's avatar is there
    virtual RoomPerson* getPerson(int userid) const = 0;
    virtual std::vector<RoomPerson*> getPeople() const = 0;
    // That place, or one beside it where somebody else stands there.
    virtual Position freePlace(const Position& wanted) const { return wanted; }

    // As soon as the description was read.
    virtual void onRoomXMLLoaded(const runtime::Xml& /*xml*/) {}
    // For the add-ons.
    virtual runtime::Ref<WorldClientInterface> getInterface() { return nullptr; }
    virtual void gotoPlace(const std::string& /*place*/) {}
    virtual void showQuestHeads(bool /*fVisible*/) {}
    // The room answers quest hints of that name or pattern, or no longer does.
    virtual void registerHint(const std::string& /*pattern*/, IQuestHintDisplay& /*room*/) {}
    virtual void unregisterHint(const std::string& /*pattern*/, IQuestHintDisplay& /*room*/) {}
    virtual void updateHints() {}
    virtual void onHit(int /*userid*/) {}  // by what the player has thrown
    virtual void throwItem(int /*userid*/, const std::string& /*url*/, runtime::Point /*stage*/, int /*count*/,
                           const std::string& /*chat*/) {}
    virtual void grabGoldenKey() {}
    virtual void onSound(const std::string& /*name*/, bool /*fStarted*/) {}
};

}  // namespace zantalia

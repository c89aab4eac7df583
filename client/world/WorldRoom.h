/*
 * Declares the wrapper through which add-ons reach the current room. The static methods keep one
 * shared wrapper for the room loaded last; the others pass their calls on to the room behind it,
 * which is held weakly and may vanish at any time.
 */
#pragma once
#include <string>
#include <vector>

#include "client/core/helpers/Position.h"
#include "client/protocol/RoomDetails.h"
#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace zantalia {

// Declarations are enough for pointers and Refs. Whoever uses what these methods return must
// include the full headers.
class Room;
class RoomObject;
class RoomSound;
using runtime::Ref;

// The room as add-ons see it. Once it was left, there is nothing in it.
class WorldRoom : public runtime::Shared {
public:
    // The room that was loaded last, none before the first.
    static const Ref<WorldRoom>& currentRoom();
    static void setCurrentRoom(Room* room);
    static bool inPlayerCondo();  // the player's own home

    explicit WorldRoom(Room* room);
    // Null once the room is gone, so test it on each use.
    Room* room() const { return room_.get(); }

    std::string getURL() const;
    std::string getName() const;
    int getID() const;
    int getPlaceID() const { return getID(); }
    int getOwner() const;
    runtime::Xml getXML() const;
    RoomDetails getDetails() const;
    bool isRevealed() const;

    Ref<RoomObject> addItem(const Ref<runtime::DisplayObject>& item, const Position& position, int layer = 50);
    Ref<RoomObject> addItemXY(const Ref<runtime::DisplayObject>& item, int x, int y, int depth, int layer = 50);
    // A plain pointer that keeps nothing alive; don't store it.
    RoomObject* getItem(const std::string& name) const;
    void removeItem(const std::string& name);
    std::vector<RoomObject*> getAllItems() const;

    void scroll(const Position& position, int threshold = -1, int speed = 0);
    // Leaving y out moves the view to 0 vertically too: scrollTo(100) goes to 100, 0.
    void scrollTo(int x, int y = 0);
    double getScrollX() const;
    void enableScroll(bool fEnable);
    double getScale() const;
    void setScale(double scale);
    int getWidth() const;
    void setWidth(int width);
    int getHeight() const;
    void setHeight(int height);
    std::vector<Position> getPerimiter() const;
    void setPerimeter(std::vector<Position> vertices);
    runtime::Point globalToLocal(runtime::Point stage) const;
    runtime::Point localToGlobal(runtime::Point point) const;

    bool isSoundEnabled() const;
    void addJukeboxMusic(const std::string& name, const std::string& url, unsigned duration);
    Ref<RoomSound> playJukeboxMusic(const std::string& name, double volume);

private:
    // Weak, so that a wrapper kept by an add-on doesn't hold a room that was left.
    runtime::Weak<Room> room_;
};

}  // namespace zantalia

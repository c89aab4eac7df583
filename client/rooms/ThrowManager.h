#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/core/time/Time.h"
#include "client/rooms/Position.h"
#include "client/rooms/RoomPerson.h"

namespace runtime {
class Timer;
}

namespace zantalia {

using runtime::Ref;

class Room;
class RoomObject;
class RoomObject3D;
class RoomWorld;
class ThrowableItem;
struct ThrowAnimation;

// Everything that people throw at each other in a room: how it flies, what it hits, how long it lies there.
class ThrowManager : public runtime::Shared {
public:
    static constexpr double kLifetimeMax = kMinutes;
    static constexpr int kMaxThrowItems = 10;

    explicit ThrowManager(RoomWorld& world);
    ~ThrowManager() override;

    // One a second, to a point of the stage. The call comes when the first has ended its flight.
    void throwItem(RoomPerson& thrower, const std::string& itemURL, runtime::Point dest, int count = 1,
                   const runtime::Callback<void()>& onComplete = nullptr);
    // The thing flies back to whom it came from.
    void returnThrow(RoomPerson& thrower, const ThrowableItem& item, int count, const std::string& chat);
    static const ThrowAnimation& getThrowAnimation(const std::string& url);

    // What lies under a point of the stage: a thing that the room names as a target, else a person.
    RoomObject* getTarget(runtime::Point stage) const;
    RoomPerson* getTargetPerson(runtime::Point stage) const;
    // What a step from one position to the next meets.
    RoomPerson* getCharacterCollision(const Position& before, const Position& now, const RoomPerson* except) const;
    std::optional<Position> getVerticalCollision(const Position& before, const Position& now) const;
    std::optional<Position> getHorizontalCollision(const Position& before, const Position& now) const;
    int getBackDepth() const;
    int getFloorHeight() const;

    // The thing stays there for a while.
    Ref<RoomObject3D> addItemToRoom(const Ref<ThrowableItem>& item, const Position& position);
    void removeItemFromRoom(const Ref<ThrowableItem>& item);
    void removeThrownItems();

    void onHit(const RoomPerson& person, const RoomPerson& thrower);
    // Some things open others: a key its chest. Whose it is gets what is in there.
    bool opens(const std::string& itemURL, const RoomObject& object) const;
    void onOpened(const RoomObject& object, const RoomPerson* thrower);
    Room* getRoom() const;  // none between two rooms
    std::vector<RoomPerson*> getPeopleInRoom() const;
    // None when the thrower is in no crew.
    std::optional<std::vector<RoomPerson*>> getPeopleNotInCrew(const RoomPerson& thrower) const;

private:
    struct Repeat;
    void removeOld();
    void onTimer();

    RoomWorld& world_;
    std::vector<Ref<ThrowableItem>> items_;  // the oldest first
    std::vector<Ref<Repeat>> repeats_;
    Ref<runtime::Timer> timer_;
    bool fReturning_ = false;
    std::map<int, double> thrownAt_;  // by whom, when last
};

}  // namespace zantalia

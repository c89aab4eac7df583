#pragma once
#include <numbers>
#include <optional>
#include <string>

#include "client/rooms/Position.h"
#include "client/world/IDepth.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// What a room and what happens in it ask of an avatar.
class RoomPerson : public IDepth {
public:
    using WalkDone = runtime::Callback<void(int userid)>;

    virtual runtime::DisplayObject& display() = 0;  // stands among the room's things
    virtual int getUserID() const = 0;
    virtual bool isMe() const = 0;
    virtual bool isFemale() const { return false; }
    virtual std::string getName() const { return {}; }

    virtual Position getPosition() const = 0;
    virtual void setPosition(const Position& position) = 0;
    double getDepth() const override { return getPosition().b; }
    virtual unsigned getWalkSpeed() const = 0;
    // False: it refuses. Queued steps follow the present one. The callback comes on arrival.
    virtual bool walkTo(const Position& position, unsigned speed = 0, bool fQueue = false,
                        const WalkDone& onDone = nullptr) = 0;
    virtual bool stop() = 0;
    virtual void arriveHere() {}  // he stands where he wanted to go: as if he had walked there
    virtual void pathBlocked() {}
    virtual void rotateTo(double angle, bool fLock = false, double rate = 2 * std::numbers::pi) = 0;
    virtual void showCharacter() {}

    // The player's own asks the server; of others it only counts in the room's table.
    virtual void requestSlot(int /*slot*/) {}
    virtual void releaseSlot(int /*slot*/) {}

    virtual void enableAnimation(bool /*fEnabled*/) {}
    virtual void setWalkFrameRate(double /*framesPerSecond*/) {}
    // Under that name; the address gets the path of images in front. A sequence is played part by part.
    virtual void addRoomAnimation(const std::string& /*url*/, const std::string& /*name*/, bool /*fSequence*/) {}
    virtual void playAnimation(const std::string& /*name*/) {}
    virtual void setBrightness(double /*factor*/) {}  // 1: unchanged
    // A uniform, on and off again; nobody else's clothes change.
    virtual void wearForRoom(const std::string& /*url*/, const std::string& /*location*/) {}
    virtual void takeOffForRoom(const std::string& /*url*/) {}
    virtual bool isWearingItem(const std::string& /*url*/) const { return false; }

    virtual runtime::Point getStagePosition() const = 0;
    virtual runtime::Rect getPersonImageBounds(const runtime::DisplayObject* space) = 0;
    virtual std::optional<runtime::Rect> getHeadBounds(const runtime::DisplayObject* /*space*/) { return {}; }
    virtual int getCrewId() const { return 0; }
};

}  // namespace zantalia

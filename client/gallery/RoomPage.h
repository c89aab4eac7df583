#pragma once
#include <map>

#include "client/rooms/Room.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomWorld.h"
#include "runtime/InputEvents.h"

namespace zantalia {

class RoomTransition;
class ThrowManager;

// Stands, walks and sits as the room tells it.
class RoomPageFigure : public runtime::Sprite, public RoomPerson {
public:
    RoomPageFigure(int userid, const std::string& picture, Room& room);

    runtime::DisplayObject& display() override { return *this; }
    int getUserID() const override { return userid_; }
    bool isMe() const override { return userid_ == 1; }
    Position getPosition() const override { return position_; }
    void setPosition(const Position& position) override;
    unsigned getWalkSpeed() const override { return kWalkingSpeed; }
    bool walkTo(const Position& position, unsigned speed, bool fQueue, const WalkDone& onDone) override;
    bool stop() override;
    void rotateTo(double, bool, double) override {}
    void requestSlot(int slot) override;
    runtime::Point getStagePosition() const override;
    runtime::Rect getPersonImageBounds(const runtime::DisplayObject* space) override { return bounds(space); }
    const Ref<runtime::Sprite>& shadow() const { return shadow_; }
    void walkSomewhere();

private:
    void tick() override;

    int userid_;
    Room& room_;
    Ref<runtime::DisplayObject> body_;
    Ref<runtime::Sprite> shadow_;
    Position position_;
    std::vector<Position> way_;
    double speed_ = 600;
    double lastTick_;
};

// The plaza and the café from their descriptions. Tap the floor to walk, chairs to sit, doors to go
// through; T throws something at the pointer, G shows where people can walk, + and - zoom.
class RoomPage : public runtime::Sprite, public RoomWorld {
public:
    RoomPage();

    runtime::Container& getApp() override { return *this; }
    int getUserID() const override { return 1; }
    RoomPerson* getMe() const override { return getPerson(1); }
    RoomPerson* getPerson(int userid) const override;
    std::vector<RoomPerson*> getPeople() const override;
    void gotoPlace(const std::string& place) override;
    Room* getRoom() const override { return room_.get(); }
    void throwItem(int userid, const std::string& url, runtime::Point stage, int count,
                   const std::string& chat) override;

private:
    void load(const std::string& name);
    void leave();
    void onFrame();
    void reveal();
    void throwSomething();
    void onClick(runtime::MouseEvent& event);
    void onKey(runtime::KeyboardEvent& event);

    Ref<Room> room_, loading_;
    Ref<RoomTransition> transition_;
    Ref<ThrowManager> throws_;
    std::string from_, next_;
    std::vector<Ref<RoomPageFigure>> people_;
};

}  // namespace zantalia

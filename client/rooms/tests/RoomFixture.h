#pragma once
#include <map>

#include "client/rooms/Room.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomWorld.h"
#include "client/ui/tests/UiTest.h"
#include "client/world/WorldCamera.h"
#include "runtime/Network.h"

namespace zantalia {

// Notes where it is sent, and is there at once when asked to.
struct TestPerson : runtime::Sprite, RoomPerson {
    explicit TestPerson(int id, Position at = {}) : userid(id), position(at) {
        graphics().beginFill(0);
        graphics().drawRect(-50, -170, 100, 170);
    }
    runtime::DisplayObject& display() override { return *this; }
    int getUserID() const override { return userid; }
    bool isMe() const override { return userid == 1; }
    Position getPosition() const override { return position; }
    void setPosition(const Position& p) override {
        position = p;
        const Point at = WorldCamera::getCam()->getScreenCoords(p);
        DisplayObject::setPosition(at.x, at.y);
    }
    unsigned getWalkSpeed() const override { return 6000; }
    bool walkTo(const Position& p, unsigned withSpeed, bool fQueue, const WalkDone& onDone) override {
        if (!fQueue) way.clear();
        way.push_back(p);
        speed = withSpeed;
        done = onDone;
        return !fRefuses;
    }
    void arrive() {
        if (!way.empty()) setPosition(way.back());
        way.clear();
        std::exchange(done, nullptr)(userid);
    }
    bool stop() override { return way.clear(), true; }
    void rotateTo(double, bool, double) override {}
    void pathBlocked() override { fBlocked = true; }
    void requestSlot(int slot) override { asked.push_back(slot); }
    void enableAnimation(bool f) override { fAnimated = f; }
    Point getStagePosition() const override { return localToGlobal({}); }
    runtime::Rect getPersonImageBounds(const DisplayObject* space) override { return bounds(space); }

    int userid;
    Position position;
    std::vector<Position> way;
    std::vector<int> asked;
    unsigned speed = 0;
    WalkDone done;
    bool fRefuses = false, fBlocked = false, fAnimated = true;
};

// A room 2000 wide that is seen from (0, -1000, 500): the point (a, b, 0) shows at a / r, 500 / r with r = 1 + b /
// 1000.
struct RoomTest : UiTest, RoomWorld {
    RoomTest() {
        server = runtime::Server::http(runtime::Reach::Here, "localhost", 80, [this](auto& query, auto& answer) {
            auto file = files.find(query.path());
            answer(file == files.end() ? runtime::HttpReply(404, "") : runtime::HttpReply(200, file->second));
        });
        stage2d()->addChild(view);
    }
    ~RoomTest() override {
        if (room) room->destroy();
    }

    Room& load(const std::string& content, const std::string& attributes = "width='2000' height='658'") {
        files["/i/world/here/room.xml"] =
            "<room " + attributes + "><Camera focalY='0' focalLength='1000' x='0' y='-1000' z='500'/>" + content +
            "</room>";
        room = runtime::make<Room>(*this, "http://localhost/i/world/here", "here");
        room->load();
        step(100);
        return *room;
    }
    Room& show(const std::string& content, const std::string& attributes = "width='2000' height='658'") {
        load(content, attributes);
        view->addChild(room);
        room->addedToStage();
        return *room;
    }
    TestPerson& add(int userid, Position at = {}) {
        people.push_back(runtime::make<TestPerson>(userid, at));
        people.back()->setPosition(at);
        room->addPerson(*people.back());
        return *people.back();
    }

    runtime::Container& getApp() override { return *view; }
    Room* getRoom() const override { return room.get(); }
    int getUserID() const override { return 1; }
    RoomPerson* getMe() const override { return getPerson(1); }
    RoomPerson* getPerson(int userid) const override {
        for (auto& person : people) {
            if (person->userid == userid) return person.get();
        }
        return nullptr;
    }
    std::vector<RoomPerson*> getPeople() const override {
        std::vector<RoomPerson*> all;
        for (auto& person : people) all.push_back(person.get());
        return all;
    }
    void gotoPlace(const std::string& place) override { places.push_back(place); }

    void onSound(const std::string& name, bool fStarted) override { heard += (fStarted ? "+" : "-") + name + " "; }

    std::map<std::string, std::string> files;
    std::string heard;
    runtime::Ref<runtime::Server> server;
    Ref<runtime::Sprite> view = runtime::make<runtime::Sprite>();
    Ref<Room> room;
    std::vector<Ref<TestPerson>> people;
    std::vector<std::string> places;
};

// A floor from a -1000 to 1000 and b 0 to 1000 with squares of 50 and a block in its middle.
inline constexpr char kTestFloor[] =
    "<Layout gridsquare='50' max_mouseclick_distance='20'><Perimeter><Vertex x='-1000' y='0'/><Vertex x='1000' y='0'/>"
    "<Vertex x='1000' y='1000'/><Vertex x='-1000' y='1000'/></Perimeter><Hole><Vertex x='-100' y='0'/><Vertex x='100' "
    "y='0'/><Vertex x='100' y='800'/><Vertex x='-100' y='800'/></Hole></Layout>";

}  // namespace zantalia

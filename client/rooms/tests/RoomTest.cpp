#include "client/boot/Kenv.h"
#include "client/core/audio/Musicman.h"
#include "client/core/tests/wavFile.h"
#include "client/rooms/BuyFood.h"
#include "client/rooms/Camera3D.h"
#include "client/rooms/RadioSelector.h"
#include "client/rooms/RoomActions.h"
#include "client/rooms/RoomAssets.h"
#include "client/rooms/RoomGridComplex.h"
#include "client/rooms/tests/RoomFixture.h"
#include "client/ui/Kmascot.h"
#include "client/ui/MascotPath.h"
#include "client/world/RoomActionEvent.h"
#include "client/world/RoomObject3D.h"
#include "client/world/RoomSound.h"

namespace zantalia {
namespace {

using runtime::make;

static const char kSquare[] = "<svg xmlns='http://www.w3.org/2000/svg'><rect width='40' height='40' fill='red'/></svg>";

// --- loading ---

TEST_F(RoomTest, LoadsAndStacksWhatItsDescriptionLists) {
    files["/i/world/here/red.svg"] = kSquare;
    load(std::string(
             "<Assets>"
             "<Asset name='front' file='red.svg' layer='60'/>"
             "<Asset name='near' file='red.svg' layer='50' x='0' y='300' depth='100'/>"
             "<Asset name='far' file='red.svg' layer='50' x='0' y='300' depth='900'/>"
             "<Asset name='back' file='red.svg' layer='10'/>"
             "<Asset name='hud' file='red.svg' layer='ui' x='-5'/>"
             "<Asset name='broken' file='nothing.svg' layer='5'/>"
             "<Asset name='later' file='slow.svg' layer='70' required='false'/></Assets>") +
         kTestFloor);
    EXPECT_EQ(room->getLoadProgress(), 1);
    EXPECT_FALSE(room->hasFailed());

    std::string order;
    for (const auto& child : room->children()) order += child->name() + " ";
    EXPECT_EQ(order, "broken back grid shadows sorted dusk names bubbles front later ");
    EXPECT_EQ(room->getSorted().childAt(0)->name(), "far");
    EXPECT_EQ(room->getItemByName("hud")->x(), 490);
    // As large as the description says, wherever it stands, and at that place.
    for (const char* name : {"near", "far"}) {
        const runtime::Rect seen = room->getItemByName(name)->bounds(room.get());
        EXPECT_NEAR(seen.width, 40, 1e-6) << name;
        EXPECT_NEAR(seen.x, 0, 1e-6) << name;
        EXPECT_NEAR(seen.y, 300, 1e-6) << name;
    }
}

TEST_F(RoomTest, FailsWithoutADescription) {
    load("<Assets>");
    EXPECT_TRUE(room->hasFailed());
    auto missing = make<Room>(*this, "http://localhost/i/world/nowhere", "nowhere");
    missing->load();
    step(50);
    EXPECT_TRUE(missing->hasFailed());
    EXPECT_EQ(missing->getLoadProgress(), 0);
    missing->destroy();
    missing->destroy();
}

TEST_F(RoomTest, EntriesGoByTheRoomThatPeopleComeFrom) {
    auto at = [](int x) { return " x='" + std::to_string(x) + "' y='100'/>"; };
    load("<Person" + at(1) + "<Person from='plaza'" + at(2) + "<Person" + at(3) + "<Person from='plaza'" + at(4));
    const std::pair<const char*, double> cases[] = {{"plaza", 4}, {"park", 3}, {"default", 1}, {"", 3}};
    for (auto& [from, a] : cases) EXPECT_EQ(room->getEntryPosition(from).a, a) << from;
    EXPECT_EQ(room->setEntryPosition(nullptr).a, 1);
}

// --- walking ---

TEST_F(RoomTest, PeopleWalkTheShortestWayAroundThings) {
    show(kTestFloor);
    TestPerson& me = add(1, {-500, 100});
    ASSERT_TRUE(room->movePerson(me, {-300, 900}));
    EXPECT_EQ(me.way.size(), 1u);  // nothing is in the way

    ASSERT_TRUE(room->movePerson(me, {500, 100}));
    double length = 0;
    Position before = me.position;
    for (const Position& p : me.way) {
        length += std::hypot(p.a - before.a, p.b - before.b);
        before = p;
        EXPECT_TRUE(room->canMoveTo(p));
    }
    EXPECT_EQ(before, Position(500, 100));
    const double shortest = 2 * std::hypot(400, 700) + 200;  // along the block's corners
    EXPECT_GE(length, shortest);
    EXPECT_LT(length, shortest * 1.08);
}

TEST_F(RoomTest, SeatsBesideTheFloorAreReachedOverIt) {
    show(kTestFloor);
    TestPerson& me = add(1, {-500, 500});
    room->movePerson(me, {-500, 1300});
    ASSERT_EQ(me.way.size(), 2u);
    EXPECT_TRUE(room->canMoveTo(me.way[0]));
    EXPECT_EQ(me.way[1], Position(-500, 1300));

    room->getGrid()->setGridSquareRectState(-1000, 0, 1000, 1000, RoomGrid::kBlocked);
    EXPECT_FALSE(room->movePerson(me, {500, 500}));
    EXPECT_TRUE(me.fBlocked);
}

TEST_F(RoomTest, TapsBesideTheFloorCountWhenTheyAreNear) {
    show(kTestFloor);
    TestPerson& me = add(1, {-500, 500});
    const Point border = room->worldToScreen({-25, 975});  // the middle of a square at the edge
    const std::pair<double, bool> cases[] = {{0, true}, {-18, true}, {-22, false}};
    for (auto& [above, fWalks] : cases) {
        me.way.clear();
        room->movePersonTo(me, int(room->x() + border.x), int(std::ceil(border.y + above)));
        EXPECT_EQ(!me.way.empty(), fWalks) << above;
    }
}

TEST(RoomGridTest, RampsAndFloorsJoin) {
    auto floor = [](int b0, int c0, int b1, int c1) {
        auto corner = [](int a, int b, int c) {
            return "<Vertex x='" + std::to_string(a) + "' y='" + std::to_string(b) + "' z='" + std::to_string(c) +
                   "'/>";
        };
        return RoomGrid(runtime::Xml::parse(
            "<Layout gridsquare='10'><Perimeter>" + corner(0, b0, c0) + corner(100, b0, c0) + corner(100, b1, c1) +
            corner(0, b1, c1) + "</Perimeter></Layout>"));
    };
    auto camera = make<Camera3D>();
    camera->setPosition(0, -1000, 500);
    RoomGridComplex grids(*camera);
    grids.addGrid(floor(0, 0, 100, 0), {}, {50, 99, 0});
    grids.addGrid(floor(100, 0, 200, 50), {50, 101, 0}, {});
    EXPECT_EQ(grids.getGrid(1)->heightAt(50, 150), 25);
    const auto path = grids.getShortestPath({10, 10, 0}, {90, 190, 45});
    ASSERT_TRUE(path);
    EXPECT_EQ(path->back(), Position(90, 190, 45));
    const Position seen = grids.getGridPosition(camera->getScreenCoords(30, 150, 25));
    EXPECT_NEAR(seen.b, 150, 1e-6);
    EXPECT_NEAR(seen.c, 25, 1e-6);
}

// --- doors and seats ---

static const char kDoor[] =
    "<Shapes><Shape name='door' layer='40'><Vertex x='-600' y='900' z='300'/><Vertex x='-400' y='900' z='300'/><Vertex "
    "x='-400' y='900'/><Vertex x='-600' y='900'/></Shape></Shapes>"
    "<Actions><Action name='out' object='door' trigger='click' x='-500' y='800' goto='pier'/></Actions>";

TEST(CameraTest, ThereAndBack) {
    auto camera = make<Camera3D>();
    int changes = 0;
    camera->listen("onCameraChange", camera, [&] { ++changes; });
    camera->setPosition(10, -500, 120);
    camera->setFocalPoint(495, 300);
    for (double view : {0.0, 37.0}) {
        camera->setViewport(view, -view);
        Point screen = camera->getScreenCoords(80, 700, 30) - camera->getFocalPoint();
        for (Position p :
             {camera->get3DPosition(screen.x, screen.y, 700), camera->get3DPositionForC(screen.x, screen.y, 30),
              camera->get3DPositionForA(screen.x, screen.y, 80)}) {
            EXPECT_TRUE(p.isNearTo({80, 700, 30}, 1e-6));
        }
    }
    EXPECT_EQ(changes, 3);
    EXPECT_EQ(camera->get3DPositionForC(0, 0, 120), Position(0, 0, 120));
    EXPECT_TRUE(std::isnan(camera->get3DPositionForA(-500, 0, 80).b));
    EXPECT_EQ(camera->get3DPosition(5, 5, -600), Position(10, -600, 120));
}

TEST_F(RoomTest, ADoorTakesTheTapAndOpensWhenThePlayerIsThere) {
    show(std::string(kTestFloor) + kDoor);
    room->setCameraViewport({-500, 900});
    TestPerson& me = add(1, {-300, 100});
    int heard = 0;
    std::string target;
    view->listen("click", view, [&] { ++heard; });
    room->listen("action", view, [&](RoomActionEvent& event) { target = event.getActionTarget(); });

    const Point door = room->localToGlobal(room->worldToScreen({-500, 900, 150}));
    stage->click(door);
    step(20);
    EXPECT_EQ(heard, 0);
    EXPECT_EQ(me.way.back(), Position(-500, 800));
    EXPECT_TRUE(places.empty());
    me.arrive();
    step(20);
    EXPECT_EQ(places, std::vector<std::string>{"pier"});
    EXPECT_EQ(target, "door");

    // Whoever walks elsewhere meanwhile stays.
    me.setPosition({-300, 100});
    stage->click(door);
    room->movePersonTo(me, int(room->x() + room->worldToScreen({-300, 400}).x), 357);
    me.setPosition({-500, 800});
    step(20);
    EXPECT_EQ(places.size(), 1u);
    stage->click(room->localToGlobal({-300, 200}));
    EXPECT_EQ(heard, 1);  // the bare room leaves taps to the world
}

// A lamp lights up below the pointer, a bell rings when somebody sits down.
TEST_F(RoomTest, WhatOthersAndThePointerSetOffLeavesThePlayerOnHisWay) {
    show(std::string(kTestFloor) + kDoor +
         "<Slots><Slot type='seat' x='500' y='500'/></Slots><Shapes><Shape name='lamp' layer='40'><Vertex x='300' "
         "y='900' z='300'/><Vertex x='500' y='900' z='300'/><Vertex x='500' y='900'/><Vertex x='300' y='900'/></Shape>"
         "</Shapes><Actions><Action name='light' object='lamp' trigger='mouseOver'/>"
         "<Action name='bell' trigger='slot' slot='0' goto='cafe'/></Actions>");
    room->setCameraViewport({0, 900});
    TestPerson& me = add(1, {-300, 100});
    add(2, {500, 100});
    std::string heard;
    room->listen("action", view, [&](RoomActionEvent& event) { heard += event.getActionTarget() + " "; });
    stage->click(room->localToGlobal(room->worldToScreen({-500, 900, 150})));
    stage->pointerMoved(room->localToGlobal(room->worldToScreen({400, 900, 150})));
    room->setSlotStatus(0, 2, true);
    EXPECT_EQ(heard, "lamp bell ");
    EXPECT_TRUE(places.empty());
    me.arrive();
    step(20);
    EXPECT_EQ(places, std::vector<std::string>{"pier"});
    room->setSlotStatus(0, 2, false);
    for (int told = 0; told < 2; ++told) room->setSlotStatus(0, 1, true);  // again after a lost connection
    room->setSlotStatus(0, 0, false);  // the server has begun anew: he asks, and has it
    room->setSlotStatus(0, 1, true);
    EXPECT_EQ(places.size(), 2u);
    EXPECT_EQ(places.back(), "cafe");
}

TEST_F(RoomTest, ARideFollowsTheWalkAndTheNextActionTheRide) {
    show(std::string(kTestFloor) +
         "<Actions><Action name='up' x='500' y='500' ride='500 500 900' duration='3000' then='stop'/>"
         "<Action name='stop' target='lift stop'/></Actions>");
    TestPerson& me = add(1, {300, 500});
    std::string heard;
    room->listen("action", view, [&](RoomActionEvent& event) { heard += event.getActionTarget() + " "; });
    EXPECT_TRUE(room->startAction("up"));
    me.arrive();
    step(20);
    EXPECT_EQ(heard, "up ");
    EXPECT_EQ(me.way, std::vector{Position(500, 500, 900)});
    EXPECT_EQ(me.speed, 3000u);  // 900 in three seconds
    me.arrive();
    EXPECT_EQ(heard, "up lift stop ");
}

TEST_F(RoomTest, ANewSeatGivesUpTheOldOne) {
    show(std::string(kTestFloor) +
         "<Slots><Slot type='seat' x='-500' y='500'/><Slot type='seat' x='500' "
         "y='500'/><Slot type='waiter'/></Slots>");
    TestPerson& me = add(1, {-500, 100});
    EXPECT_TRUE(room->setSlotStatus(0, 1, true));
    EXPECT_EQ(me.way.back(), Position(-500, 500));
    EXPECT_FALSE(me.fAnimated);
    me.way.clear();
    EXPECT_TRUE(room->setSlotStatus(0, 1, true));
    EXPECT_TRUE(me.way.empty());  // confirmed twice
    EXPECT_TRUE(room->setSlotStatus(1, 1, true));
    EXPECT_FALSE(room->getSlots().isSlotTaken(0));
    EXPECT_TRUE(room->getSlots().isJobSlot(2));
    room->setSlotStatus(1, 0, false);  // forgotten while the connection was away
    EXPECT_EQ(me.asked, std::vector{1});
    room->setSlotStatus(1, 1, true);
    room->setSlotStatus(1, 1, false);
    EXPECT_TRUE(me.fAnimated);
    me.fRefuses = true;
    EXPECT_FALSE(room->setSlotStatus(0, 1, true));
    me.fRefuses = false;
    room->setSlotStatus(1, 1, true);
    me.setPosition({500, 500});
    me.way = {{0, 100}};  // he gets up, and sits down again before he has gone
    room->getSlots().setSlotStatus(1, 0, false);
    EXPECT_TRUE(room->setSlotStatus(1, 1, true));
    EXPECT_TRUE(me.way.empty());
}

TEST_F(RoomTest, ThePlayerAsksOnUntilAPositionIsFree) {
    show(
        "<Person><Position slot='1' x='10' y='100'/><Position slot='2' x='20' y='100'/></Person>"
        "<Slots><Slot type='position'/><Slot type='position'/><Slot type='position'/></Slots>");
    TestPerson& me = add(1);
    EXPECT_EQ(room->setEntryPosition(&me), RoomEntryLocation::INVALID);
    EXPECT_EQ(room->getPositionSlot(me), 1);
    room->setSlotStatus(1, 7, true);  // somebody was quicker
    EXPECT_EQ(me.asked, (std::vector{1, 2}));
    room->setSlotStatus(2, 1, true);
    EXPECT_EQ(me.position, Position(20, 100));
    room->setSlotStatus(2, 0, false);  // forgotten while the connection was away
    EXPECT_EQ(me.asked, (std::vector{1, 2, 2}));
    room->setSlotStatus(2, 8, true);  // now all are taken
    room->setSlotStatus(1, 0, false);
    EXPECT_EQ(me.asked, (std::vector{1, 2, 2, 1}));
}

// --- sounds ---

TEST_F(RoomTest, SoundsGoOnWhileTheRoomIsThere) {
    files["/i/audio/sea.wav"] = files["/i/world/here/song.wav"] = files["/i/world/here/next.wav"] = wavFile();
    show(
        "<Sounds><Sound name='sea' type='effect' loop='true' file='/i/audio/sea.wav'><Point x='0' vol='100'/><Point "
        "x='1000'/></Sound><Sound name='music' type='effect' loop='true' file='song.wav'/><Sound name='bell' "
        "type='effect' file='/i/audio/sea.wav?2'/><Sound name='gull' type='effect' "
        "file='/i/audio/sea.wav?3'/></Sounds>");
    room->initializeSounds();
    room->addJukeboxMusic("song", "song.wav", 2000);
    const Ref<RoomSound> song = room->playJukeboxMusic("song", 1);
    step(50);
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(song->isLoaded()) << "nobody hears it";
    room->enableSounds(true);
    step(50);
    EXPECT_EQ(heard, "+sea +song ");
    EXPECT_TRUE(song->isLoaded());
    EXPECT_TRUE(Musicman::hasMusic("room music"));
    EXPECT_FALSE(room->playSound("nobody"));
    EXPECT_EQ(room->playSound("bell", 0, 1, 50)->getVolume(), 0.5);
    const Ref<RoomSound> band = room->playSound("bell", 0, RoomSound::kEndless), gull = room->playSound("gull");
    for (const bool fOn : {false, true}) {
        room->enableSounds(fOn);
        step(50);
        EXPECT_EQ(band->getPosition() > 0, fOn);
        EXPECT_EQ(gull->getPosition(), 0) << "once is enough";
    }
    room->switchMusic("next.wav");
    EXPECT_TRUE(room->isSoundPlaying("music"));
    EXPECT_TRUE(room->playSound("music")->getURL().starts_with("http://localhost/i/world/here/next.wav"));
    room->destroy();
    EXPECT_FALSE(Musicman::hasMusic("room music"));
}

TEST_F(RoomTest, TheRadioPlaysOneStationOrNone) {
    files["/i/world/here/a.wav"] = files["/i/world/here/b.wav"] = wavFile();
    show("<Radio default='1'><Station name='a' file='a.wav'/><Station name='b' file='b.wav'/></Radio>");
    room->initializeSounds();
    room->enableSounds(true);
    step(500);
    const auto fPlays = [&](const char* file) {
        return room->isSoundPlaying(RoomAssets::addressOf(room->getURL(), file));
    };
    EXPECT_TRUE(fPlays("b.wav"));
    auto* radio = dynamic_cast<RadioSelector*>(room->childByName("radio_selector"));
    ASSERT_TRUE(radio);
    room->showRadioSelector();
    EXPECT_TRUE(radio->visible());
    radio->playStation(0);
    EXPECT_TRUE(fPlays("a.wav") && !fPlays("b.wav"));
    radio->playStation(2);  // off
    EXPECT_FALSE(fPlays("a.wav") || fPlays("b.wav"));
}

// --- view ---

TEST_F(RoomTest, ZoomEndsWhereTheRoomWouldBeNarrowerThanTheStage) {
    const std::pair<int, double> cases[] = {{2000, 0.5}, {1200, 0.825}, {1000, 1}};
    for (auto& [width, smallest] : cases) {
        show("", "width='" + std::to_string(width) + "' height='658'");
        for (int i = 0; i < 12; ++i) room->adjustScale(-0.05);
        EXPECT_DOUBLE_EQ(room->scaleX(), smallest) << width;
        stage->resize(1320, 658);
        room->onResize();
        EXPECT_DOUBLE_EQ(room->scaleX(), std::min(1.0, 1320.0 / width)) << width;
        stage->resize(990, 658);
        for (int i = 0; i < 12; ++i) room->adjustScale(0.05);
        EXPECT_DOUBLE_EQ(room->scaleX(), 1) << width;
        room->destroy();
        room->removeFromParent();
    }
}

TEST_F(RoomTest, ScrollsBeforeThePlayerReachesTheEdge) {
    show("");
    room->setCameraViewport({0, 0});
    EXPECT_EQ(room->getScrollX(), 495);
    room->scroll({100, 0});
    step(100);
    EXPECT_EQ(room->x(), 495);
    room->scroll({300, 0});
    double last = room->x();
    for (int i = 0; i < 200 && room->x() != 195; ++i) {
        step(10);
        EXPECT_LE(room->x(), last);
        EXPECT_GE(room->x(), last - 6.5);  // never faster than 600 pixels a second
        last = room->x();
    }
    EXPECT_EQ(room->x(), 195);
    room->scroll({900, 0});
    step(3000);
    EXPECT_EQ(room->x(), -10);  // the room's right side
}

TEST_F(RoomTest, OnePictureStandsInForTheBackground) {
    files["/i/world/here/red.svg"] = kSquare;
    show(
        "<Assets><Asset name='back' file='red.svg' layer='10'/><Asset name='far' file='red.svg' layer='50' "
        "depth='900'/><Asset name='near' file='red.svg' layer='50' depth='100'/></Assets>");
    room->replaceBackgroundWithBitmap(500);
    EXPECT_FALSE(room->getItemByName("back"));
    EXPECT_FALSE(room->getItemByName("far"));
    EXPECT_TRUE(room->getItemByName("near"));
    EXPECT_EQ(room->childAt(0)->name(), "back-snap");
    room->removeBackgroundBitmap();
    EXPECT_TRUE(room->getItemByName("back"));
    EXPECT_EQ(room->getSorted().childAt(0)->name(), "far");
}

}  // namespace
// The room's own menu lasts as long as the visit.
TEST(BuyFoodTest, ARoomServesItsOwnFood) {
    const MascotPaths guides{{"g1", "g2", "g3", "g4", "g5"}, "pumpkin", "sun"};
    MascotPath::clearPath();
    MascotPath::setPath(&guides);
    const auto read = [](const char* name, const char* food) {
        BuyFood::resetFoodRoom();
        BuyFood::readFromXML(runtime::Xml::parse(std::string("<room name='") + name + "'>" + food + "</room>"));
    };
    const auto usual = BuyFood::rgitemidToShow();
    read("Beach", "<FoodCharms><mascot url='sun'/><mascot url='g2'/></FoodCharms>");
    EXPECT_EQ(BuyFood::rgitemidToShow(), usual);
    EXPECT_TRUE(BuyFood::fHighlightPartyCharms());
    EXPECT_EQ(&BuyFood::kmascotToShow(), &Kmascot::summer);

    const char* menu = "<FoodCharms><item id='12000756'/><item id='7'/><label key='menu'/></FoodCharms>";
    read("Beach", menu);
    EXPECT_EQ(BuyFood::rgitemidToShow(), BuyFood::Items({12000756, 7}));
    EXPECT_EQ(BuyFood::stmessage().key(), "menu");
    Kenv::use(Kenv::QuessexCasino);
    read("Beach", menu);
    EXPECT_EQ(BuyFood::rgitemidToShow(), BuyFood::Items({12001429, 7}));
    Kenv::use(Kenv::Harrowfield);
    read("Beach", menu);
    EXPECT_EQ(BuyFood::rgitemidToShow(), GiftConstantsHF::rgitemidPoolside);
    Kenv::use(Kenv::Home);
    BuyFood::resetFoodRoom();
    EXPECT_EQ(BuyFood::rgitemidToShow(), usual);
    MascotPath::clearPath();
}

}  // namespace zantalia

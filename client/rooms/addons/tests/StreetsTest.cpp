#include "client/avatar/WorldPerson.h"
#include "client/avatar/WorldPersonImage.h"
#include "client/model/GoldenKey.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/rooms/addons/ChatRoom.h"
#include "client/rooms/addons/LayerSelect.h"
#include "client/shopping/store/SpriteStore.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/tests/WorldClientTest.h"
#include "localworld/Inhabitants.h"

namespace zantalia {
namespace {

struct StreetsTest : WorldClientTest {
    void listen() {
        world->getInterface()->listen(
            WorldEvent::SOUND_START, world, [this](WorldEvent& event) { sounds += event.getSound() + " "; });
    }
    DisplayObject* thing(const std::string& name) const { return SpriteHelper::getByName(world->getRoom(), name); }
    // Of the floor, where that is seen.
    Position floorUnder(const std::string& name) const {
        const runtime::Point middle = thing(name)->bounds(stage2d()).center();
        return *world->getInterface()->stageToWorldCoordinates(int(middle.x), int(middle.y));
    }
    // On the stage.
    template <class Part>
    double topOf() const {
        double y = -1;
        SpriteHelper::visitAllChildren(world.get(), [&](DisplayObject* part) {
            if (dynamic_cast<Part*>(part)) y = SpriteStage2d::mapCoordToGlobal(part, {}).y;
        });
        return y;
    }

    std::string sounds;
};

TEST_F(StreetsTest, WhoeverStandsOnAKeyPlaysItForEverybody) {
    constexpr int kLivesThere = 96149;
    server->inhabitants().goOut(kLivesThere, server->room("cafe"), runtime::Clock::now() + 60000);  // he may play, too
    visit("districts/electric_avenue/exterior");
    listen();
    world->getMe()->walkTo(floorUnder("key5"));
    step(4000);
    EXPECT_EQ(sounds, "key5 ");
    EXPECT_TRUE(thing("key5")->visible());
    EXPECT_FALSE(thing("key8")->visible());

    localworld::Visitor ben(server, "ben");
    ASSERT_TRUE(ben.signIn());
    ben.enter("districts/electric_avenue/exterior");
    const Position key = floorUnder("key8");
    ben.stand({key.a, key.b, 0});
    step(5000);
    ben.say(ben.town, MsgTag::kTagMessageStartAnimation, StartAnimation{ben.id, "piano_001"});
    step(1000);
    EXPECT_EQ(sounds, "key5 key8 ");
    EXPECT_TRUE(thing("key8")->visible());
    world->requestRoom("cafe");
    step(5000);
    EXPECT_EQ(room(), "cafe");
}

TEST_F(StreetsTest, WhoSignsOutEndsWhatTheRoomBegan) {
    visit("districts/wonderland/exterior");
    const Ref<RoomAddOn> meadow(dynamic_cast<RoomAddOn*>(
        dynamic_cast<runtime::Container*>(world->getInterface()->getItemInRoom("wonderland"))->childAt(0)));
    ASSERT_TRUE(meadow && meadow->isHere());
    world->getInterface()->dispatchEvent(runtime::Event(WorldEvent::LEAVE));
    EXPECT_FALSE(meadow->isHere()) << "its music would go on for who signs in next";
}

TEST_F(StreetsTest, TheLiftTakesItsRidersUpAndEverybodySeesIt) {
    visit("districts/wonderland/exterior");
    const runtime::Container& lift = *dynamic_cast<runtime::Container*>(
        dynamic_cast<runtime::Container*>(world->getInterface()->getItemInRoom("wonderland")->childAt(0))->childAt(0));
    const int empty = lift.numChildren();
    ASSERT_TRUE(world->getRoom()->startAction("lift up"));
    step(12000);
    EXPECT_EQ(world->getMe()->getPosition().c, 900);
    EXPECT_EQ(server->person(me)->at().z, 900);
    EXPECT_EQ(lift.numChildren(), empty);  // his own platform has brought him

    localworld::Visitor ben(server, "ben");
    ASSERT_TRUE(ben.signIn());
    ben.enter("districts/wonderland/exterior");
    step(5000);
    const auto tell = [&](const char* what) {
        ben.say(ben.town, MsgTag::kTagMessageEcho, Echo{ben.id, what});
        step(100);
    };
    tell("elevator up");
    tell("elevator up");  // the stop was lost
    EXPECT_EQ(lift.numChildren(), empty + 1);
    tell("elevator stop");
    EXPECT_EQ(lift.numChildren(), empty);
}

TEST_F(StreetsTest, WhoRidesUpBehindSomebodyStandsBesideHimThere) {
    visit("districts/wonderland/exterior");
    localworld::Visitor ben(server, "ben");
    ASSERT_TRUE(ben.signIn());
    ben.enter("districts/wonderland/exterior");
    step(5000);
    ben.say(ben.town, MsgTag::kTagMessageMoveRequest, WalkRequest{Destination{-1791, 685, 900, 500}});
    step(100);
    EXPECT_GE(std::abs(world->freePlace({-1791, 685, 900}).a + 1791), 149);
}

TEST_F(StreetsTest, WhoKnowsTheKeysShowsWhatTheyWinAlsoWhenSheHasBeenAway) {
    constexpr int kMistress = 96019;
    visit("districts/nevermore/exterior");
    server->inhabitants().goOut(kMistress, server->room("cafe"), runtime::Clock::now() + 60000);
    step(3000);
    ASSERT_FALSE(world->getPerson(kMistress));
    server->inhabitants().comeHome(kMistress);
    step(5000);
    ASSERT_TRUE(world->getPerson(kMistress));
    GoldenKey::getInstance().updateStatus(GoldenKey::kStatusPickedUp);
    world->getPerson(kMistress)->getPersonImage()->dispatchEvent(runtime::MouseEvent("click"));
    step(1000);
    bool fShown = false;
    SpriteHelper::visitAllChildren(world.get(), [&](DisplayObject* part) {
        auto* text = dynamic_cast<runtime::TextField*>(part);
        fShown |= text && text->text() == LS("nevermore.prizes").toString();
    });
    EXPECT_TRUE(fShown);
    GoldenKey::reset();
}

TEST_F(StreetsTest, AStoreOpensOnceItIsKnownWhoHasCome) {
    const auto isOpen = [this] {
        bool fOpen = false;
        SpriteHelper::visitAllChildren(
            world.get(), [&](DisplayObject* part) { fOpen |= dynamic_cast<SpriteStore*>(part) != nullptr; });
        return fOpen;
    };
    visit("store_enchantments");
    EXPECT_EQ(room(), "store_enchantments");
    EXPECT_FALSE(isOpen());
    Pcache::ensureInit();
    Pcache::hold(runtime::make<Player>(me, "Ann"));
    step(1000);
    EXPECT_TRUE(isOpen());
    Pcache::reset();
}

TEST_F(StreetsTest, ABattleStationExplainsItselfOnceItIsKnownWhoHasCome) {
    visit("districts/beat_street/battle_station");
    Pcache::ensureInit();
    Pcache::hold(runtime::make<Player>(me, "Ann"));
    step(1000);
    EXPECT_TRUE(UIFlag::BattleStationWelcome.fEnabled());
    Pcache::reset();
}

TEST_F(StreetsTest, WhatLiesOverARoomFitsTheBarOfASmallerWindow) {
    visit("districts/wonderland/skyscope");
    EXPECT_EQ(topOf<LayerSelect>(), 585);
    stage->resize(495, 329);
    EXPECT_EQ(topOf<LayerSelect>(), 552);
}

TEST_F(StreetsTest, ATalkShowsItsAnswersAndWhoComesWithoutOneGoesOn) {
    arrive();
    world->requestRoom("chat");
    for (int i = 0; i < 80 && room() != "chat"; ++i) step(100);
    const double top = topOf<ChatRoom>();
    stage->resize(495, 329);
    EXPECT_NEAR(topOf<ChatRoom>(), top, 2);
    step(8000);
    EXPECT_EQ(room(), "arcadia-boardwalk-exterior");

    auto panel =
        runtime::make<SpriteChatRoomUI>(UserEvent{.title = "Soup", .rgstAnswer = {{""}, {"Hot"}, {""}, {"Cold"}}}, 192);
    std::string texts;
    SpriteHelper::visitAllChildren(panel.get(), [&](DisplayObject* part) {
        if (auto* text = dynamic_cast<runtime::TextField*>(part)) texts += text->text() + "|";
    });
    EXPECT_NE(texts.find("\"Soup\"|"), texts.npos) << texts;
    EXPECT_NE(texts.find("|Hot|Cold|"), texts.npos) << texts;
}

}  // namespace
}  // namespace zantalia

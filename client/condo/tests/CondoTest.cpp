#include "client/condo/tests/CondoTest.h"

#include "client/assets/tests/KeptInMemory.h"
#include "client/avatar/OutfitMessages.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/condo/BackgroundFurnitureObject.h"
#include "client/condo/CondoDrawer.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoMap.h"
#include "client/condo/CondoRater.h"
#include "client/condo/CondoToolBar.h"
#include "client/condo/DecalFurnitureObject.h"
#include "client/condo/DoorUI.h"
#include "client/condo/SittableFurnitureObject.h"
#include "client/core/web/SystemLink.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClientInterface.h"
#include "localworld/Details.h"
#include "localworld/answers/Homes.h"

namespace zantalia {
namespace {

using localworld::Piece;
using localworld::Tag;

TEST_F(CondoTest, TheOwnerSitsDownAndMovesHisFurnitureWhichVisitorsSee) {
    arrive();
    visit(me);
    FurnitureObject* chair = piece("chair", 1);
    ASSERT_TRUE(chair);
    const Point seat = seen(chair->getPosition(), 160), other = seen(piece("chair", 0)->getPosition(), 160);
    const localworld::Person* mine = server->person(me);
    const auto seats = [&] { return std::ranges::count(mine->room()->slots(), me); };
    tap(seat);
    tap(seen({-900, 400, 0}));
    step(4000);
    EXPECT_EQ(seats(), 0) << "he has gone elsewhere";
    tap(seat);
    tap(other);
    step(4000);
    EXPECT_EQ(seats(), 1) << "he has a seat";

    localworld::Visitor guest(server, "another device");
    guest.signIn();
    guest.enter("condos/condo1", me);
    step(3000);
    ASSERT_EQ(server->person(guest.id)->room(), mine->room());

    stage->pointerMoved(seat);
    step(50);
    const int slot = dynamic_cast<SittableFurnitureObject&>(*chair).getAssignedSlots()[0];
    guest.say(guest.town, *messageWith(MsgTag::kTagMessageSlotChange, SlotChange{.slot = slot, .fTake = true}));
    stage->pointerPressed(seat);
    stage->pointerReleased(seat);
    step(4000);
    EXPECT_EQ(seats(), 1) << "the guest was quicker, and he stays where he sits";

    condo->setMode(Condo::kModeEdit);
    tap(seat);
    tap(seat);
    ASSERT_TRUE(guest.last(MsgTag::kTagMessageEcho));
    EXPECT_EQ(readRecord<Echo>(*guest.last(MsgTag::kTagMessageEcho)).text, "enableSlot " + std::to_string(slot))
        << "put down where it was, it is free for all";
    const Ref<FurnitureItem> lamp = item("floor_lamp");
    tap(seen(piece("floor_lamp")->getPosition(), 200));
    EXPECT_EQ(condo->getEditor()->getPlacingFurniture(), piece("floor_lamp"));
    tap(seen({-900, 400, 0}));
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture());
    const Piece now = kept(me, lamp->rank_);
    EXPECT_NEAR(now.a, -900, 100);
    EXPECT_NEAR(now.b, 400, 300);
    ASSERT_TRUE(guest.last(MsgTag::kTagMessageEcho));
    const auto echo = readRecord<FurnitureEcho>(*guest.last(MsgTag::kTagMessageEcho));
    EXPECT_EQ(echo.text, "furniture-update");
    ASSERT_EQ(echo.items.size(), 1u);
    EXPECT_EQ(echo.items[0].a_, now.a);

    FurnitureRecord vase;
    vase.rank_ = 7777;
    vase.baseURL_ = "i/furniture/vase";
    vase.status_ = "h";
    condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(vase)});
    EXPECT_TRUE(item("vase")->canEdit()) << "what a visitor puts up is the owner's at once";

    std::vector<OutfitEntry> arrangement;
    for (const Ref<FurnitureItem>& one : condo->getFurniture()) {
        if (one->status_ != FurnitureItem::kHome || one->rank_ < 0) continue;
        arrangement.push_back(
            {.url = one->getBaseURL().substr(Interface::imagePathOffset().size()),
             .a = one->a_,
             .b = one->b_,
             .c = one->c_,
             .facing = one->facing_,
             .state = int(one->getState()),
             .room = one->getRoom()});
    }
    condo->wearOutfit(arrangement);
    EXPECT_EQ(piece("chair", 1), chair) << "what an arrangement doesn't change stays, with whoever sits there";

    // Where one sits on this chair is only said for its front.
    auto& turned = dynamic_cast<SittableFurnitureObject&>(*chair);
    const auto plain = FurnitureSeat::readFromXML(turned, Xml::parse("<seat x='0' y='-40' z='71'/>"));
    turned.rotateTo(FurnitureObject::kViewFront);
    const double before = plain->getSeatPosition(turned)->b;
    turned.rotateTo(FurnitureObject::kViewRight);
    EXPECT_NEAR(std::abs(plain->getSeatPosition(turned)->a), std::abs(before), 1) << "it turns with the chair";
}

TEST_F(CondoTest, NothingIsPutDownInsideSomethingElse) {
    arrive();
    visit(me);
    condo->setMode(Condo::kModeEdit);
    const Position table = piece("table")->getPosition(), bed = piece("bed")->getPosition();
    tap(seen(table, 180));
    ASSERT_EQ(condo->getEditor()->getPlacingFurniture(), piece("table"));
    tap(seen(bed));
    EXPECT_TRUE(condo->getEditor()->getPlacingFurniture()) << "still in hand";
    condo->setMode(Condo::kModeNormal);
    step(500);
    EXPECT_EQ(kept(me, item("table")->rank_).status, "a") << "what is in hand goes to the drawer";
    EXPECT_FALSE(world->getRoom()->canMoveTo(bed));
    condo->getEditor()->removeFurnitureItem(item("bed"));
    EXPECT_TRUE(world->getRoom()->canMoveTo(bed)) << "he can walk where it stood";
}

TEST_F(CondoTest, WhatStandsOnATableRisesAndSinksWithIt) {
    arrive();
    visit(me);
    const FurnitureObject& table = *piece("table");
    condo->takeInHand(item("vase"));
    step(3000);
    tap(seen(table.getPosition(), table.getTop()));
    ASSERT_EQ(piece("vase")->getStackedOn(), &table);
    condo->setMode(Condo::kModeEdit);
    for (int key : {key::Up, key::Down, key::Down}) {
        tap(seen(table.getPosition(), 100));
        ASSERT_EQ(condo->getEditor()->getPlacingFurniture(), &table);
        for (int i = 0; i < 5; ++i) stage->keyPressed(key);
        tap(seen(table.getPosition(), 100));
        EXPECT_EQ(kept(me, item("vase")->rank_).c, table.getTop());
    }
}

TEST_F(CondoTest, WhatStoodOnATableThatIsGoneOrLargerByNowFallsOrRises) {
    arrive();
    for (const char* table : {"a", "h"}) {
        visit(me, "condos/garden1");
        for (Piece one : server->homes().piecesOf(me)) {
            const bool fVase = one.item->url.ends_with("/vase");
            if (!fVase && !one.item->url.ends_with("/table")) continue;
            one.status = fVase ? "h" : table;
            if (fVase) one.a = 60, one.b = 800, one.c = 204;
            if (!fVase) one.facing = 10 << 4;  // tenths of its size
            server->homes().place(one);
        }
        visit(me);
        const FurnitureObject* stands = piece("table");
        EXPECT_EQ(piece("vase")->getPosition().c, stands ? stands->getTop() : 0);
    }
    std::vector<OutfitEntry> arrangement;
    for (const char* name : {"vase", "table"}) {
        const FurnitureItem& one = *item(name);
        arrangement.push_back(
            {.url = std::string("i/furniture/") + name,
             .a = one.a_ + (one.c_ ? 0 : 20),
             .b = one.b_,
             .c = one.c_,
             .facing = one.facing_});
    }
    condo->wearOutfit(arrangement);
    step(3000);
    EXPECT_EQ(piece("vase")->getPosition().c, piece("table")->getTop()) << "the table has been moved a little";

    FurnitureRecord takenBack = item("table")->toRecord(), unknown = takenBack, instead = takenBack;
    takenBack.status_ = "a";
    unknown.rank_ = 7777;
    unknown.baseURL_ = "i/furniture/no_longer_there";
    instead.rank_ = 7778;
    instead.baseURL_ = "i/furniture/gong";
    instead.a_ = 900;
    condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(unknown)});
    step(3000);
    condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(takenBack), FurnitureItem::fromRecord(instead)});
    step(3000);
    EXPECT_EQ(kept(me, item("vase")->rank_).c, 0) << "a guest had given the table, and may not move the vase";
}

// Whichever table comes first: else two who may furnish move the vase up and down without end.
TEST_F(CondoTest, AVaseStaysOnTheHigherOfTwoTablesThatOverlap) {
    constexpr int kTable = 5010, kLowTable = 5011, kVase = 5035;
    arrive();
    visit(me, "condos/garden1");
    const auto put = [&](int thing, int a, int b, int c, int view) {
        Piece one = kept(me, server->homes().give(me, *server->catalogue().item(thing)));
        one.status = "h", one.a = a, one.b = b, one.c = c, one.facing = view;
        server->homes().place(one);
        return one.rank;
    };
    std::vector<int> vases;
    for (const auto& [a, fLowFirst] : {std::pair(-900, true), {900, false}}) {
        if (fLowFirst) put(kLowTable, a, 580, 0, 2);
        put(kTable, a, 500, 0, 0);
        if (!fLowFirst) put(kLowTable, a, 580, 0, 2);
        vases.push_back(put(kVase, a, 500, 204, 0));
    }
    visit(me);
    for (int vase : vases) EXPECT_EQ(kept(me, vase).c, 204);
}

TEST_F(CondoTest, AVaseFallsThoughSomethingElseInTheRoomCantBeShown) {
    arrive();
    visit(me);
    FurnitureRecord unknown;
    unknown.rank_ = 7777;
    unknown.baseURL_ = "i/furniture/no_longer_there";
    unknown.status_ = "h";
    condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(unknown)});
    condo->takeInHand(item("vase"));
    step(3000);
    tap(seen(piece("table")->getPosition(), piece("table")->getTop()));
    ASSERT_EQ(piece("vase")->getStackedOn(), piece("table"));
    condo->setMode(Condo::kModeEdit);
    tap(seen(piece("table")->getPosition(), 100));
    ASSERT_EQ(condo->getEditor()->getPlacingFurniture(), piece("table"));
    condo->getEditor()->remove();
    step(3000);
    EXPECT_EQ(kept(me, item("vase")->rank_).c, 0);
}

TEST_F(CondoTest, WhatFallsFromATableBeforeTheWallStaysInTheRoom) {
    arrive();
    visit(me, "condos/garden1");
    for (Piece one : server->homes().piecesOf(me)) {
        const bool fVase = one.item->url.ends_with("/vase"), fTable = one.item->url.ends_with("/table");
        one.status = fVase || fTable ? "h" : "a", one.a = 0, one.b = 1380, one.c = fVase ? 204 : 0;
        server->homes().place(one);
    }
    visit(me);
    condo->setMode(Condo::kModeEdit);
    const Position stands = piece("vase")->getPosition();
    ASSERT_EQ(stands.c, 204);
    tap(seen(stands, 40));
    ASSERT_EQ(condo->getEditor()->getPlacingFurniture(), piece("vase"));
    tap(seen({stands.a + 600, stands.b, stands.c}, 40));
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture());
    visit(me, "condos/garden1");
    visit(me);
    EXPECT_EQ(item("vase")->status_, FurnitureItem::kHome) << "behind the wall nobody could find it";
}

TEST_F(CondoTest, WhatOthersChangeAtOnceIsGoneOrChanged) {
    arrive();
    visit(me);
    FurnitureRecord gong;
    gong.rank_ = 7777;
    gong.baseURL_ = "i/furniture/gong";
    gong.b_ = 800;
    const auto tell = [&](const char* status) {
        gong.status_ = status;
        condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(gong)});
    };
    tell("h");
    tell("a");  // while it still loads
    step(3000);
    EXPECT_FALSE(piece("gong"));
    tell("h");
    step(3000);
    ASSERT_TRUE(piece("gong"));
    gong.a_ = 900;
    tell("h");
    gong.baseURL_ = "i/furniture/cake";  // while it glides there
    tell("h");
    step(3000);
    EXPECT_EQ(piece("cake")->getPosition().a, 900);
}

TEST_F(CondoTest, WhatHePutsAwayWhileItStillLoadsIsAway) {
    static const CondoDrawer::Maker usual = CondoDrawer::maker;
    static Ref<CondoDrawer> drawer;
    CondoDrawer::maker = [] { return drawer = usual(); };
    arrive();
    visit(me);
    const Ref<FurnitureItem> vase = item("vase");
    for (const int a : {500, 900}) condo->wearOutfit({{.url = "i/furniture/vase", .a = a, .b = 800}});
    step(3000);
    ASSERT_TRUE(piece("vase"));
    EXPECT_EQ(piece("vase")->getPosition().a, 900);
    condo->wearOutfit({{.url = "i/furniture/floor_lamp", .b = 800}});
    drawer->dispatchEvent(EventInventoryItemAction(EventInventoryItemAction::REMOVE, item("floor_lamp")));
    step(3000);
    EXPECT_FALSE(piece("floor_lamp"));
}

TEST_F(CondoTest, AGuestSeesAVaseFallOnceAlthoughItsOwnerIsOut) {
    localworld::Visitor owner(server, "another device");
    owner.signIn();
    owner.enter("cafe");
    arrive();
    for (Piece one : server->homes().piecesOf(owner.id)) {
        if (!one.item->url.ends_with("/vase")) continue;
        one.status = "h", one.a = 60, one.b = 400, one.c = 204;
        server->homes().place(one);
    }
    visit(owner.id);
    condo->takeInHand(item("floor_lamp"));  // as if it were his present
    tap(seen({-900, 400, 0}));
    ASSERT_FALSE(condo->getEditor()->getPlacingFurniture());
    localworld::tellHomeChanged(*server, *server->person(owner.id));
    for (int i = 0; i < 10; ++i) {
        step(200);
        EXPECT_EQ(piece("vase")->getPosition().c, 0);
    }
}

TEST_F(CondoTest, AWindowMayJumpFromOneSideWallToTheOther) {
    arrive();
    visit(me);
    condo->takeInHand(item("window"));
    step(3000);
    const FurnitureObject& window = *piece("window");
    for (const auto& [x, view] : {std::pair(1400, FurnitureObject::kViewLeft), {-1400, FurnitureObject::kViewRight}}) {
        stage->pointerMoved(seen({double(x), 400, 700}));
        EXPECT_EQ(window.getView(), view);
        EXPECT_NEAR(window.getPosition().a, x, 200);
    }
}

TEST_F(CondoTest, ARugLiesAsItWasTurned) {
    arrive();
    server->accounts().give(me, *server->catalogue().item(5061), 1, "a");
    visit(me);
    condo->takeInHand(item("rug_long"));
    step(3000);
    stage->keyPressed(key::Right);
    tap(seen({-300, 400, 0}));
    const localworld::Piece rug = kept(me, item("rug_long")->rank_);
    EXPECT_EQ(rug.status, "h");
    EXPECT_EQ(rug.facing & 15, 1);
    EXPECT_EQ(rug.facing >> 28, DecalFurnitureObject::kFloor);
}

TEST_F(CondoTest, OneDoorAtATimeAsksWhereItLeads) {
    constexpr int kDoor = 5046, kDoors = 2;
    arrive();
    for (int i = 0; i < kDoors; ++i) server->accounts().give(me, *server->catalogue().item(kDoor), 1, "a");
    visit(me);
    for (int i = 0; i < kDoors; ++i) {
        condo->takeInHand(item("arch_door", i));
        step(3000);
        tap(seen({i * 1800.0 - 900, 400, 0}));
        ASSERT_EQ(kept(me, item("arch_door", i)->rank_).status, "h");
    }
    condo->setMode(Condo::kModeNormal);
    step(600);
    for (int i = 0; i < kDoors; ++i) tap(seen(piece("arch_door", i)->getPosition(), 100));
    const auto fAsks = [](const Ref<DisplayObject>& one) { return bool(dynamic_cast<DoorUI*>(one.get())); };
    EXPECT_EQ(std::ranges::count_if(stage2d()->children(), fAsks), 1);
    SpriteModal::closeAll();
    EXPECT_EQ(std::ranges::count_if(stage2d()->children(), fAsks), 0);
    for (int i = 0; i < kDoors; ++i) EXPECT_EQ(piece("arch_door", i)->getState(), 0) << "nobody has chosen";
}

TEST_F(CondoTest, WallpaperKeepsItsSize) {
    arrive();
    server->accounts().give(me, *server->catalogue().item(5081), 1, "a");
    visit(me);
    condo->takeInHand(item("wall_leaves"));
    step(3000);
    stage->keyPressed(key::Up);
    step(3000);
    EXPECT_NE(kept(me, item("wall_leaves")->rank_).facing, 0);
}

TEST_F(CondoTest, WindowsShowWhatTheyDidOnceAnotherViewIsPutAway) {
    server->accounts().give(me, *server->catalogue().item(5101), 1, "a");
    arrive();
    visit(me);
    const auto shows = [&](const std::string& view) {
        const auto* background =
            dynamic_cast<BackgroundFurnitureObject*>(condo->getEditor()->getFurnitureObjectForItem(*item(view)));
        return background && !background->getImages().empty();
    };
    EXPECT_TRUE(shows("view_harbour"));
    const Ref<FurnitureItem> hills = item("view_hills");
    condo->takeInHand(hills);
    step(1000);
    EXPECT_TRUE(shows("view_hills") && !shows("view_harbour"));
    condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(hills->toRecord())});
    EXPECT_EQ(hills->status_, FurnitureItem::kHome) << "the same news once more";
    condo->getEditor()->removeFurnitureItem(hills);
    EXPECT_TRUE(shows("view_harbour"));

    visit(me, "condos/garden1");
    const auto* own = world->getRoom()->getItemByName("hills");
    EXPECT_EQ(own->numChildren(), 1);
    condo->takeInHand(item("view_hills"));
    step(1000);
    EXPECT_TRUE(shows("view_hills") && own->numChildren() == 0);
    condo->getEditor()->removeFurnitureItem(item("view_hills"));
    EXPECT_EQ(own->numChildren(), 1);
}

TEST_F(CondoTest, WhatAFingerHasTakenOutWaitsInSightUntilItTapsTheRoom) {
    arrive();
    stage->setFingerSize(44);
    visit(me);
    const Ref<FurnitureItem> vase = item("vase");
    condo->onBuyFromQuickShop(vase->toItem());
    step(3000);
    const FurnitureObject* held = condo->getEditor()->getPlacingFurniture();
    ASSERT_TRUE(held);
    const DisplayObject* room = held->parent();
    EXPECT_FALSE(held->bounds(room).intersects(piece("table")->bounds(room))) << "not behind the table";
    const Position shown = held->getPosition();
    EXPECT_EQ(kept(me, vase->rank_).a, int(shown.a)) << "there it stands for all";
    EXPECT_TRUE(condo->getToolBar()->childByName("inventory")) << "the next piece";
    stage->pointerMoved(seen(piece("bed")->getPosition()));  // a button lies there
    EXPECT_EQ(held->getPosition(), shown);
    tap(seen({-900, 400, 0}));
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture());
    EXPECT_NEAR(kept(me, vase->rank_).a, -900, 30);
}

TEST_F(CondoTest, APosterThatAFingerHasTakenOutHangsWhereItMayOnceItsPictureHasCome) {
    constexpr int kPoster = 5053;
    server->accounts().give(me, *server->catalogue().item(kPoster), 1, "a");
    arrive();
    stage->setFingerSize(44);
    visit(me);
    condo->takeInHand(item("poster_ship"));
    step(3000);
    const FurnitureObject* held = condo->getEditor()->getPlacingFurniture();
    ASSERT_TRUE(held);
    EXPECT_EQ(held->colorTransform().green, 1) << "else it is red";
    EXPECT_FALSE(held->bounds(nullptr).intersects(piece("window")->bounds(nullptr)));
}

TEST_F(CondoTest, WhatAFingerHasTakenOutStandsWhereItShowsWhenHeTakesAnotherOrGoes) {
    constexpr int kVase = 5035;
    for (int i = 0; i < 2; ++i) server->accounts().give(me, *server->catalogue().item(kVase), 1, "a");
    arrive();
    stage->setFingerSize(44);
    visit(me);
    const std::function<void()> ways[] = {
        [&] { condo->takeInHand(item("vase", 1)); },
        [&] {
            stage->setInBackground(true);
            stage->setInBackground(false);
        },
        [&] { visit(me, "condos/garden1"); }};
    for (int i = 0; i < int(std::size(ways)); ++i) {
        const int rank = item("vase", i)->rank_;
        if (!piece("vase", i)) condo->takeInHand(item("vase", i));
        step(3000);
        const Position shown = piece("vase", i)->getPosition();
        ways[i]();
        step(1000);
        EXPECT_EQ(kept(me, rank).status, "h") << i;
        EXPECT_NEAR(kept(me, rank).a, shown.a, 1) << i;
    }
}

TEST_F(CondoTest, WhatAFingerDropsBesideATableStandsOnItAndNothingIsLostOnAWall) {
    arrive();
    stage->setFingerSize(44);
    visit(me);
    condo->takeInHand(item("vase"));
    step(3000);
    const FurnitureObject& vase = *piece("vase");
    const Position shown = vase.getPosition();
    tap(seen(piece("window")->getPosition(), 150));
    EXPECT_EQ(condo->getEditor()->getPlacingFurniture(), &vase);
    EXPECT_EQ(vase.getPosition(), shown) << "it waits in sight again";
    const Rect table = piece("table")->bounds(stage.get());
    tap({table.center().x, table.y - 4});
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture());
    EXPECT_EQ(vase.getStackedOn(), piece("table"));
}

TEST_F(CondoTest, ATapOfAFingerTurnsAPieceWhereItStandsAndLeavesAWindowInItsWall) {
    arrive();
    stage->setFingerSize(44);
    visit(me);
    condo->setMode(Condo::kModeEdit);
    for (const char* name : {"window", "table"}) {
        const FurnitureObject& object = *piece(name);
        const Position stood = object.getPosition();
        const int view = object.getView();
        const Point finger = seen(stood, 150);
        stage->pointerMoved(finger);
        stage->pointerPressed(finger);
        step(200);
        stage->pointerMoved(finger + Point{4, 3});
        stage->pointerReleased(finger + Point{4, 3});
        step(1000);
        EXPECT_FALSE(condo->getEditor()->getPlacingFurniture()) << name;
        EXPECT_EQ(object.getView() == view, object.getPlacement() == FurnitureObject::kStackWall) << name;
        EXPECT_EQ(object.getPosition(), stood) << name;
    }
}

TEST_F(CondoTest, APieceStaysWhereItWasPutThoughThePointerIsLiftedOverABar) {
    arrive();
    visit(me);
    const auto bar = stage->addChild(make<Sprite>());
    bar->graphics().beginFill(0);
    bar->graphics().drawRect(0, 0, stage->stageWidth(), 40);
    const FurnitureObject& lamp = *piece("floor_lamp");
    const Point there = seen({-900, 400, 0}), onBar{there.x, 20};
    for (const bool fFinger : {false, true}) {
        stage->setFingerSize(fFinger ? 44 : 0);
        condo->setMode(Condo::kModeEdit);
        const Point taken = seen(lamp.getPosition(), 150);
        if (!fFinger) tap(taken);
        stage->pointerMoved(fFinger ? taken : there);
        stage->pointerPressed(fFinger ? taken : there);
        stage->pointerMoved(onBar);
        stage->pointerReleased(onBar);
        step(600);
        const Position stands = lamp.getPosition();
        tap(seen({900, 400, 0}));  // something else
        EXPECT_EQ(lamp.getPosition(), stands) << fFinger;
        condo->setMode(Condo::kModeNormal);
        step(600);
        ASSERT_EQ(kept(me, item("floor_lamp")->rank_).status, "h") << fFinger;
    }
}

TEST_F(CondoTest, APresentStandsWhereItWasPutThoughAnOlderListCameMeanwhile) {
    constexpr int kEbba = 97003;
    arrive();
    visit(me);
    const Ref<FurnitureItem> vase = item("vase");
    FurnitureRecord waiting = vase->toRecord();
    waiting.giftedFrom_ = kEbba;
    condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(waiting)});
    condo->takeInHand(vase);
    condo->onReceivedFurniture({FurnitureItem::fromRecord(waiting)});
    step(3000);
    tap(seen({-900, 400, 0}));
    EXPECT_EQ(kept(me, vase->rank_).status, "h");
}

TEST_F(CondoTest, WhoHasGivenAPieceIsToldOnlyBesideIt) {
    arrive();
    visit(me);
    condo->setMode(Condo::kModeInspect);
    item("armchair")->giftedFrom_ = server->accounts().newcomer(true, "another device").id;
    const auto looksAt = [this](const char* name) {
        SpriteModal::closeAll();
        piece(name)->dispatchEvent(MouseEvent("click"));
    };
    const auto fTold = [] { return textsIn(*stage2d()).find(", from ") != std::string::npos; };
    looksAt("armchair");
    looksAt("floor_lamp");
    step(3000);
    EXPECT_FALSE(fTold());
    looksAt("armchair");
    step(3000);
    EXPECT_TRUE(fTold());
}

TEST_F(CondoTest, WithTheLensNoPieceOffersWhatItDoes) {
    arrive();
    visit(me);
    condo->setMode(Condo::kModeInspect);
    condo->takeInHand(item("vase"));
    step(3000);
    EXPECT_EQ(piece("chair")->getCursor(), "wrench");
    tap(seen({-900, 400, 0}));
    ASSERT_FALSE(condo->getEditor()->getPlacingFurniture());
    EXPECT_EQ(piece("chair")->getCursor(), "pointer");
    condo->setMode(Condo::kModeNormal);
    EXPECT_EQ(piece("chair")->getCursor(), "chair");
}

TEST_F(CondoTest, GuestsRateAndSeeWhatTheOwnerMovesButMoveNothing) {
    localworld::Visitor owner(server, "another device");
    owner.signIn();
    arrive();
    visit(owner.id);
    EXPECT_FALSE(CondoInfo::canEdit());
    condo->setMode(Condo::kModeEdit);
    tap(seen(piece("floor_lamp")->getPosition(), 200));
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture());

    owner.enter("condos/condo1", owner.id);
    step(3000);
    const Ref<FurnitureItem> lamp = item("floor_lamp");
    const int from = kept(owner.id, lamp->rank_).a;
    FurnitureRecord moved = lamp->toRecord();
    moved.a_ = from - 600;
    owner.say(owner.town,
              *messageWith(MsgTag::kTagMessageEcho, FurnitureEcho{owner.id, owner.id, "furniture-update", {moved}}));
    step(150);
    const double halfWay = piece("floor_lamp")->getPosition().a;
    EXPECT_LT(halfWay, from);
    EXPECT_GT(halfWay, moved.a_) << "it glides";
    step(3000);
    EXPECT_EQ(piece("floor_lamp")->getPosition().a, moved.a_);

    FurnitureRecord vase = moved;
    vase.rank_ = 7777;
    vase.baseURL_ = "i/furniture/vase";
    const Position places[] = {{700, 1100, 0}, {-61, 888, 204}, {700, 1100, 0}};
    for (const Position& place : places) {
        vase.a_ = int(place.a), vase.b_ = int(place.b), vase.c_ = int(place.c);
        condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(vase)});
        step(3000);
        ASSERT_TRUE(piece("vase"));
        EXPECT_EQ(piece("vase")->getStackedOn(), place.c > 0 ? piece("table") : nullptr)
            << "else the table hides it, or it hides whoever stands before it";
        if (place.c > 0) EXPECT_LT(piece("vase")->getDepth(), piece("table")->getDepth());
    }
}

TEST_F(CondoTest, AChairIsFreeAgainOnceWhoeverHadItInHandHasGone) {
    localworld::Visitor owner(server, "another device");
    owner.signIn();
    arrive();
    visit(owner.id);
    owner.enter("condos/condo1", owner.id);
    const auto& chair = dynamic_cast<SittableFurnitureObject&>(*piece("chair", 1));
    owner.say(owner.town, MsgTag::kTagMessageEcho,
              Echo{owner.id, "disableSlot " + std::to_string(chair.getAssignedSlots()[0])});
    step(500);
    const auto seats = [&] { return std::ranges::count(server->person(me)->room()->slots(), me); };
    tap(seen(chair.getPosition(), 160));
    EXPECT_EQ(seats(), 0);
    owner.enter("cafe");
    step(500);
    tap(seen(chair.getPosition(), 160));
    EXPECT_EQ(seats(), 1);
}

template <class T>
T* findIn(const Container& parent) {
    for (const Ref<DisplayObject>& child : parent.children()) {
        if (auto* found = dynamic_cast<T*>(child.get())) return found;
        auto* container = dynamic_cast<Container*>(child.get());
        if (T* found = container ? findIn<T>(*container) : nullptr) return found;
    }
    return nullptr;
}

TEST_F(CondoTest, ARoomOfTheMapThatLedNowhereCanBeTappedAgain) {
    arrive();
    visit(me);
    int links = 0;
    SystemLink::reset();
    SystemLink::addHandler({world, [&](const std::string& link, const SystemLink::Parameter&) {
                                links += link.starts_with("place/condos/condo1");
                                return false;
                            }});
    const Point mapButton =
        findIn<CondoToolButton>(*findIn<CondoToolBar>(*condo->getUIParent()))->localToGlobal({19, 15});
    for (int visits : {1, 2}) {
        tap(mapButton);
        auto* livingRoom = findIn<CondoRoom>(*condo->getUIParent());
        ASSERT_TRUE(livingRoom);
        livingRoom->dispatchEvent(MouseEvent("click"));
        livingRoom->dispatchEvent(MouseEvent("click"));
        EXPECT_EQ(links, visits);
        tap(mapButton);
        EXPECT_FALSE(findIn<CondoRoom>(*condo->getUIParent()));
    }
    SystemLink::reset();
}

// The device takes the lamp for a bed, and has half a description of the chair and a network's page for the bed.
TEST_F(CondoTest, FurnitureThatTheDeviceKnowsIsNotAskedForAgain) {
    auto kept = make<KeptInMemory>();
    LocalCache::setImpl(kept);
    const auto description = [&](const std::string& name) -> std::string& {
        for (auto& [address, text] : kept->files) {
            if (address.find("/" + name + "/item.xml?v=") != address.npos) return text;
        }
        throw std::runtime_error("not kept: " + name);
    };
    arrive();
    visit(me);
    EXPECT_FALSE(dynamic_cast<SittableFurnitureObject*>(piece("floor_lamp")));
    const std::string chair = description("chair"), bed = description("bed");
    description("floor_lamp") = bed;
    description("chair") = chair.substr(0, chair.size() / 2);
    description("bed") = "<html>Please sign in</html>";
    visit(me, "condos/garden1");
    visit(me);
    EXPECT_TRUE(dynamic_cast<SittableFurnitureObject*>(piece("floor_lamp")));
    EXPECT_TRUE(piece("chair") && piece("bed"));
    EXPECT_EQ(description("chair") + description("bed"), chair + bed);
    LocalCache::setImpl(nullptr);
}

TEST_F(CondoTest, ACrewsHomeIsWider) {
    server->store().run("INSERT INTO crews VALUES (5000000, 'Night Owls', ?)", {me});
    server->store().run("INSERT INTO crewMembers VALUES (?, 5000000, 1)", {me});
    arrive();
    visit(me);
    const auto wall = [&] { return dynamic_cast<PlaneObject3D*>(world->getRoom()->getItemByName("back_wall")); };
    const double narrow = wall()->getPlaneWidth();
    visit(5000000);
    EXPECT_GT(wall()->getPlaneWidth(), narrow);
    EXPECT_EQ(CondoInfo::ownerID(), 5000000);
    EXPECT_TRUE(CondoInfo::isClubhouse());
    EXPECT_TRUE(world->getRoom()->canMoveTo({1800, 800, 0}));
}

TEST_F(CondoTest, APieceThatTwoMoveAtOnceShowsWhereTheSecondOneHasPutIt) {
    server->store().run("INSERT INTO crews VALUES (5000000, 'Night Owls', ?)", {me});
    arrive();
    localworld::Visitor other(server, "another device");
    other.signIn();
    for (int member : {me, other.id}) server->store().run("INSERT INTO crewMembers VALUES (?, 5000000, 1)", {member});
    visit(5000000);
    other.enter("condos/condo1", 5000000);
    step(3000);
    const Ref<FurnitureItem> table = item("low_table");
    const int stood = table->a_;
    FurnitureRecord moved = table->toRecord();
    moved.a_ = stood + 300;
    other.say(other.town,
              *messageWith(MsgTag::kTagMessageEcho, FurnitureEcho{other.id, 5000000, "furniture-update", {moved}}));
    table->a_ = stood - 300;
    condo->updateFurniture();
    step(3000);
    EXPECT_EQ(piece("low_table")->getPosition().a, stood - 300);
}

TEST_F(CondoTest, AVaseStaysWhereAnotherMemberExchangesItsTable) {
    constexpr int kCrew = 5000000, kTable = 5010, kVase = 5035;
    server->store().run("INSERT INTO crews VALUES (?, 'Night Owls', ?)", {kCrew, me});
    arrive();
    localworld::Visitor other(server, "another device");
    other.signIn();
    for (int member : {me, other.id}) server->store().run("INSERT INTO crewMembers VALUES (?, ?, 1)", {member, kCrew});
    const auto put = [&](int thing, const char* status, int c) {
        Piece one = kept(kCrew, server->homes().give(kCrew, *server->catalogue().item(thing), "a"));
        one.status = status, one.a = 900, one.b = 500, one.c = c;
        server->homes().place(one);
        return one.rank;
    };
    put(kTable, "h", 0);
    put(kTable, "a", 0);
    const int vase = put(kVase, "h", 204);
    visit(kCrew);
    other.enter("condos/condo1", kCrew);
    step(3000);
    condo->setMode(Condo::kModeEdit);
    tap(seen(piece("low_table")->getPosition(), 60));
    ASSERT_TRUE(condo->getEditor()->getPlacingFurniture());
    FurnitureEcho arranged{
        other.id, kCrew, "furniture-update", {item("table", 0)->toRecord(), item("table", 1)->toRecord()}};
    for (FurnitureRecord& table : arranged.items) table.status_ = table.status_ == "h" ? "a" : "h";
    other.say(other.town, *messageWith(MsgTag::kTagMessageEcho, arranged));
    step(300);
    tap(seen(piece("low_table")->getPosition(), 60));
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture()) << "put down meanwhile";
    step(5000);
    EXPECT_EQ(piece("vase")->getPosition().c, 204);
    EXPECT_EQ(kept(kCrew, vase).c, 204);
}

TEST_F(CondoTest, WhoLeavesTheCrewLetsGoOfItsFurniture) {
    server->store().run("INSERT INTO crews VALUES (5000000, 'Night Owls', ?)", {me});
    server->store().run("INSERT INTO crewMembers VALUES (?, 5000000, 1)", {me});
    arrive();
    visit(5000000);
    ASSERT_TRUE(CondoInfo::canEdit());
    condo->setMode(Condo::kModeEdit);
    FurnitureRecord moved = item("low_table")->toRecord();
    moved.a_ += 600;
    condo->onReceivedFurnitureUpdate({FurnitureItem::fromRecord(moved)});
    step(200);
    tap(seen(piece("low_table")->getPosition(), 60));
    ASSERT_TRUE(condo->getEditor()->getPlacingFurniture());
    const double held = piece("low_table")->getPosition().a;
    step(1500);
    EXPECT_EQ(piece("low_table")->getPosition().a, held) << "another member had just moved it";
    localworld::tellOwnDetails(*server, *server->person(me));
    step(1000);
    EXPECT_TRUE(condo->getEditor()->getPlacingFurniture()) << "they come with each purchase, too";
    server->store().run("DELETE FROM crewMembers");
    localworld::tellOwnDetails(*server, *server->person(me));
    step(2000);
    EXPECT_FALSE(CondoInfo::canEdit());
    EXPECT_EQ(condo->getMode(), Condo::kModeNormal);
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture());
    ASSERT_TRUE(piece("low_table"));
    EXPECT_TRUE(piece("low_table")->parent()) << "it stands where it stood";
}

TEST_F(CondoTest, InTheCasinoWorldAHostSeesSignsToHisPartyAndVisitorsOnlyThatToTheFood) {
    constexpr int kMarlo = 97001;
    Kworld::set(Kworld::Dazmora);
    arrive();
    const auto signs = [this] {
        std::string seen;
        for (const std::string name : {"party_sets", "create_party", "food_menu"}) {
            if (world->getInterface()->getItemInRoom("button_" + name)->visible()) seen += name + " ";
        }
        return seen;
    };
    visit(me);
    EXPECT_EQ(signs(), "party_sets create_party food_menu ");
    condo->setMode(Condo::kModeEdit);
    EXPECT_EQ(signs(), "") << "furniture may stand behind them";
    visit(kMarlo);
    EXPECT_EQ(signs(), "food_menu ");
    Kworld::reset();
}

}  // namespace
}  // namespace zantalia

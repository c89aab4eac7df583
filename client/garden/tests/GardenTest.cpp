#include "client/avatar/OutfitMessages.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoToolBar.h"
#include "client/condo/tests/CondoTest.h"
#include "client/garden/EggShop.h"
#include "client/garden/FlowerManager.h"
#include "client/garden/NestFurnitureObject.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Network.h"

namespace zantalia {
namespace {

constexpr int kFernEgg = 4101, kFernCritter = 4111, kNest = 4201;
constexpr int kGlimmerFox = 4161, kFoxEgg = 4106, kFoxToWear = 4181;
constexpr int kRake = 2031301, kGong = 2035447;
constexpr double kFernEggLeavesAfter = 12 * kMinutes;  // once it is ripe; nests look each minute, and Nella calls

struct GardenClientTest : CondoTest {
    // With room for eight nests, and a friend who has a garden too.
    GardenClientTest() {
        Loop::Display display;
        display.frame = &DisplayObject::tickAll;
        Loop::get().setDisplay(display);
        server->store().run("INSERT INTO scores VALUES (-1004, ?, 4, 900)", {me});
        neighbour = server->accounts().newcomer(true, "a device").id;
        server->store().run("INSERT INTO friends VALUES (?1, ?2), (?2, ?1)", {me, neighbour});
        arrive();
    }
    ~GardenClientTest() override { Loop::get().setDisplay({}); }
    int put(int item, int a, std::int64_t state = 0, const char* status = "h", int owner = 0) {
        const localworld::Item& kind = *server->catalogue().item(item);
        localworld::Piece piece{.rank = server->accounts().give(owner ? owner : me, kind, 1, status).rank};
        piece.status = status;
        piece.room = 1;
        piece.a = a;
        piece.b = 400;
        piece.state = state;
        server->homes().place(piece);
        return piece.rank;
    }
    // An egg that lies there since so long: 1 is the time that it takes.
    int putCritter(double age, int owner = 0, int critter = kFernCritter, int egg = kFernEgg, int state = 0) {
        const int rank = put(critter, egg, state, "h", owner);
        const double takes = server->catalogue().item(egg)->seconds * 1000.0;
        server->store().run("UPDATE homes SET b = 4 WHERE rank = ?", {rank});
        server->store().run(
            "UPDATE things SET since = ? WHERE rank = ?", {Clock::date() - std::int64_t(age * takes), rank});
        return rank;
    }
    void visitGarden(int owner = 0) {
        visit(owner ? owner : me);
        UIFlag::HatchlingTutorialFinished.setFEnabled(true);
        visit(owner ? owner : me, "condos/garden1");
        step(3000);
    }
    NestFurnitureObject& nest(int rank) const {
        for (const Ref<FurnitureItem>& item : condo->getFurniture()) {
            if (item->rank_ != rank) continue;
            return dynamic_cast<NestFurnitureObject&>(*condo->getEditor()->getFurnitureObjectForItem(*item));
        }
        throw std::runtime_error("no such nest");
    }
    void tapNest(int rank) {
        nest(rank).dispatchEvent(MouseEvent("click"));
        step(3000);
    }
    int stateOf(int rank) const { return int(kept(me, rank).state); }
    int neighbour = 0;
};

TEST_F(GardenClientTest, OneEggAfterTheOtherGoesWhereItIsTapped) {
    const int nests[] = {put(kNest, -900, 1), put(kNest, -500, 1), put(kNest, -100, 1)};
    visitGarden();
    Ref<Item> egg;
    Mcache::getItemInfo({kFernEgg}, {world, [&](ParamsGetItemInfo* info) { egg = info->item(); }});
    step(1000);
    ASSERT_TRUE(egg);
    const std::int64_t coins = server->account(me)->coins;
    EggShop::enableBuyOnClick(egg);
    step(500);
    for (int rank : nests) nest(rank).dispatchEvent(MouseEvent("click"));
    step(5000);
    EXPECT_EQ(server->account(me)->coins, coins - 3 * server->catalogue().item(kFernEgg)->coins);
    for (int rank : nests) {
        EXPECT_EQ(kept(me, stateOf(rank)).item->subtype, "hatc");
        EXPECT_TRUE(nest(rank).getHatchling());
    }
    EXPECT_FALSE(EggShop::buyOnClick_) << "there is no empty nest left";

    // The coins that the program counted on are gone.
    const int late = put(kNest, 300, 1), later = put(kNest, -900, 1);
    condo->requestFurniture();
    step(2000);
    localworld::Account& account = *server->accounts().find(me);
    server->accounts().book(account, "test", 5 - account.coins);
    EggShop::enableBuyOnClick(egg);
    tapNest(late);
    tapNest(later);
    EXPECT_FALSE(EggShop::buyOnClick_);
    EXPECT_EQ(nest(late).getState(), NestBehavior::kStatePrepared) << "it takes the next egg";
    EXPECT_EQ(Pcache::playerMe()->money.to64(), 5);
}

TEST_F(GardenClientTest, TheNestThatHeTappedLastBecomesABetterOne) {
    const int before = put(kNest, -900, 1), last = put(kNest, -500, 1);
    visitGarden();
    for (int rank : {before, last}) nest(rank).dispatchEvent(MouseEvent("click"));
    step(3000);
    for (const char* button : {"Upgrade", "Yes"}) {
        const DisplayObject* found = labelled(*stage2d(), button);
        ASSERT_TRUE(found) << button << " is not in " << textsIn(*stage2d());
        tap(found->bounds(nullptr).center());
        step(2000);
    }
    EXPECT_EQ(kept(me, before).item->id, kNest);
    EXPECT_NE(kept(me, last).item->id, kNest);
}

TEST_F(GardenClientTest, ThatThereIsNoRoomGoesWithTheNestStore) {
    for (int i = 0; i < 8; ++i) put(kNest, i * 300 - 1100);
    const auto reads = [] { return textsIn(*stage2d()).find("No room for more nests") != std::string::npos; };
    const auto openStore = [this] {
        visitGarden();
        tap(SpriteHelper::getAllByName(stage2d(), "nest").at(0)->localToGlobal({10, 10}));
        step(1000);
    };
    openStore();
    EXPECT_TRUE(reads());
    visit(me);
    EXPECT_FALSE(reads());
    for (int places : {4221, 4222}) put(places, 0, 0, "a");
    openStore();
    EXPECT_TRUE(labelled(*stage2d(), LS("condo.hatch.nest_cap", 12).toString())) << "he has paid for four more";
}

TEST_F(GardenClientTest, ThatThereIsNoRoomIsSaidOnce) {
    for (int i = 0; i < 8; ++i) put(kNest, i * 300 - 1100);
    const int spare = put(kNest, 0, 0, "a");
    visitGarden();
    const auto rank = [](const Ref<FurnitureItem>& one) { return one->rank_; };
    const Ref<FurnitureItem> another = *std::ranges::find(condo->getFurniture(), spare, rank);
    for (int i = 0; i < 2; ++i) {
        condo->takeInHand(another);
        step(3000);
    }
    const std::string title = LS("condo.hatch.nest_cap_reached").toString(), texts = textsIn(*stage2d());
    EXPECT_NE(texts.find(title), texts.npos);
    EXPECT_EQ(texts.find(title), texts.rfind(title));
}

TEST_F(GardenClientTest, ANestInHandStaysWhenSomethingElseIsTaken) {
    const int critter = putCritter(0), full = put(kNest, -900, critter);
    visitGarden();
    condo->setMode(Condo::kModeEdit);
    tap(seen(nest(full).getPosition(), 60));
    ASSERT_EQ(condo->getEditor()->getPlacingFurniture(), &nest(full));
    condo->getEditor()->addFurnitureItem(item("armchair"), true);
    step(3000);
    EXPECT_EQ(condo->getEditor()->getPlacingFurniture(), piece("armchair"));
    EXPECT_EQ(kept(me, full).status, "h");
    EXPECT_EQ(nest(full).getPosition().a, -900);
    EXPECT_TRUE(nest(full).getHatchling());
}

TEST_F(GardenClientTest, WhatALostConnectionLeftUndoneIsDoneAtTheNextVisit) {
    const int egg = put(kFernEgg, 0, 0, "a"), loose = put(kFernEgg, 0, 0, "a");
    const int critter = putCritter(0), forgotten = putCritter(0);
    const int uncombined = put(kNest, -900, egg), buying = put(kNest, -500, 2), twin = put(kNest, -100, critter),
              other = put(kNest, 300, critter), nobody = put(kNest, 700, 99999);
    visitGarden();
    EXPECT_EQ(kept(me, egg).item, nullptr);
    EXPECT_EQ(kept(me, stateOf(uncombined)).item->subtype, "hatc");
    EXPECT_EQ(kept(me, loose).item, nullptr);
    int homes = 0;
    for (int rank : {uncombined, buying, twin, other, nobody}) {
        const localworld::Piece content = kept(me, stateOf(rank));
        if (content.item)
            ++homes;
        else
            EXPECT_EQ(stateOf(rank), 1) << "it takes an egg";
    }
    EXPECT_EQ(homes, 3) << "each critter has one nest";
    EXPECT_EQ(kept(me, forgotten).item, nullptr);
}

TEST_F(GardenClientTest, WhatALostConnectionLeftUntoldIsSeenWhenItIsBack) {
    // The world hears the tap, but nobody hears the world.
    const auto tapWithoutAnswer = [this](int rank) {
        nest(rank).dispatchEvent(MouseEvent("click"));
        Loop::get().post([this] { info->getSocket()->close(); });
        step(2000);
        startup->reconnect(false);
        step(5000);
    };
    const int ripe = putCritter(1.1), full = put(kNest, -900, ripe), free = put(kNest, -500, 1);
    visitGarden();
    tapWithoutAnswer(full);
    EXPECT_EQ(stateOf(ripe), 3);
    EXPECT_EQ(nest(full).getHatchling()->getState(), HatchlingState::kHatched);

    Ref<Item> egg;
    Mcache::getItemInfo({kFernEgg}, {world, [&](ParamsGetItemInfo* found) { egg = found->item(); }});
    step(1000);
    EggShop::enableBuyOnClick(egg);
    step(500);
    tapWithoutAnswer(free);
    EXPECT_EQ(kept(me, stateOf(free)).item->subtype, "hatc") << "it is paid for";
    EXPECT_TRUE(nest(free).getHatchling());
    EXPECT_TRUE(nest(full).getHatchling()) << "and has driven nobody out";

    // What lay there has become somebody, and only the world knows it.
    const int hatched = putCritter(0);
    server->accounts().take(me, stateOf(free));
    localworld::Piece taken = kept(me, free);
    taken.state = hatched;
    server->homes().place(taken);
    info->getSocket()->close();
    step(2000);
    startup->reconnect(false);
    step(5000);
    EXPECT_TRUE(kept(me, hatched).item) << "nobody is sent away";
    EXPECT_TRUE(nest(free).getHatchling());

    server->accounts().take(me, hatched);
    info->getSocket()->close();
    step(2000);
    startup->reconnect(false);
    step(5000);
    EXPECT_FALSE(nest(free).getHatchling()) << "it was kept as a pet";

    tapNest(free);
    EXPECT_NE(textsIn(*stage2d()).find("Fern egg"), std::string::npos);
    put(kFernEgg, 0, 0, "a");  // which he has paid for, and heard nothing of
    info->getSocket()->close();
    step(2000);
    startup->reconnect(false);
    step(5000);
    EXPECT_TRUE(nest(free).getHatchling());
    EXPECT_EQ(textsIn(*stage2d()).find("Fern egg"), std::string::npos) << "he is offered a second one for that nest";

    const std::int64_t coins = server->account(me)->coins;
    tapNest(full);
    const auto sell = SpriteHelper::getAllByName(stage2d(), "sellCritter");
    ASSERT_FALSE(sell.empty());
    nest(full).setPosition({-900.5, 400, 0});  // as a hand puts it down
    info->getSocket()->close();
    tap(sell[0]->localToGlobal({20, 10}));
    startup->reconnect(false);
    step(5000);
    EXPECT_EQ(kept(me, ripe).item, nullptr);
    EXPECT_EQ(server->account(me)->coins, coins + server->catalogue().item(kFernCritter)->sell)
        << "who is sold meanwhile is paid for";
}

TEST_F(GardenClientTest, WhoHatchesAsTheConnectionBreaksCountsOnce) {
    const int full = put(kNest, -900, putCritter(1.1));
    visitGarden();
    nest(full).dispatchEvent(MouseEvent("click"));
    step(300);
    const auto points = [this] { return server->store().one("SELECT value FROM scores WHERE type = 4").number(); };
    const std::int64_t ofOne = points();
    EXPECT_GT(ofOne, 0);
    info->getSocket()->close();
    step(2000);
    startup->reconnect(false);
    step(5000);
    EXPECT_EQ(points(), ofOne);
}

TEST_F(GardenClientTest, WhoHatchesAndLeavesBeforeTheAnswerGetsHisPointsAtTheNextVisit) {
    const int full = put(kNest, -900, putCritter(1.1));
    const auto points = [this] {
        return server->store().one("SELECT value FROM scores WHERE player = ? AND type = 4", {me}).number();
    };
    const std::int64_t before = points();
    visitGarden();
    nest(full).dispatchEvent(MouseEvent("click"));
    condo->removeFromParent();
    visitGarden();
    const std::int64_t after = points();
    EXPECT_GT(after, before);
    visitGarden();
    EXPECT_EQ(points(), after);
}

TEST_F(GardenClientTest, WhoHatchesWithoutALineIsSeenOnceItIsBack) {
    bool fAway = true;
    const auto art = Server::http(Reach::Here, "art.test", 8080, [&](const HttpQuery&, const HttpAnswer& reply) {
        reply(fAway ? HttpReply(503, "") : HttpReply(200, "<svg><g data-frames='1'><g data-frame='1'/></g></svg>"));
    });
    const auto item = make<FurnitureItem>();
    item->baseURL_ = "http://art.test:8080/eggs/fern/hatch1";
    const auto critter = make<Hatchling>(item);
    step(1000);
    critter->hatch(true);
    step(5000);
    EXPECT_FALSE(critter->canSell());
    fAway = false;
    step(5000);
    EXPECT_TRUE(critter->canSell());
}

TEST_F(GardenClientTest, ACritterWithoutAPictureHatchesAllTheSame) {
    int asked = 0;
    const auto art = Server::http(Reach::Here, "art.test", 8080, [&](const HttpQuery&, const HttpAnswer& reply) {
        ++asked;
        reply(HttpReply(404, ""));
    });
    const auto item = make<FurnitureItem>();
    item->baseURL_ = "http://art.test:8080/eggs/fern/hatch1";
    const auto critter = make<Hatchling>(item);
    step(1000);
    critter->hatch(true);
    step(30000);
    EXPECT_TRUE(critter->canSell());
    EXPECT_LT(asked, 10);
}

TEST_F(GardenClientTest, TheGongWakesAll) {
    const int ripe = putCritter(1.1), alsoRipe = putCritter(1.2), young = putCritter(0.2);
    const int first = put(kNest, -900, ripe), second = put(kNest, -500, alsoRipe), third = put(kNest, -100, young);
    put(kGong, 900);
    visitGarden();
    tap(SpriteHelper::getAllByName(stage2d(), "stats").at(0)->localToGlobal({10, 10}));
    tapNest(third);
    EXPECT_EQ(stateOf(young), 0) << "it only jumps";
    tapNest(first);
    EXPECT_EQ(stateOf(ripe), 3);
    EXPECT_EQ(stateOf(alsoRipe), 3);
    EXPECT_EQ(stateOf(young), 0);
    EXPECT_EQ(nest(second).getHatchling()->getState(), HatchlingState::kHatched);
    EXPECT_TRUE(labelled(*stage2d(), LS("condo.hatch.stats.hatched", 2).toString())) << "the open book counts along";
}

TEST_F(GardenClientTest, AnEggWaitsForWhoComesAndLeavesBeforeHisEyes) {
    const int nest = put(kNest, 300, putCritter(200));
    visitGarden();
    const auto isReady = [&] { return this->nest(nest).getHatchling()->getState() == HatchlingState::kReadyToHatch; };
    EXPECT_TRUE(isReady());
    const Ref<Hatchling> egg = this->nest(nest).getHatchling();
    egg->hurry(true);
    EXPECT_TRUE(isReady()) << "the lesson goes on with it";
    egg->hurry(false);
    Clock::advance(kFernEggLeavesAfter);
    step(5000);
    EXPECT_TRUE(isReady()) << "his phone was asleep";
    info->getSocket()->close();
    step(2000);
    Clock::advance(kFernEggLeavesAfter);
    startup->reconnect(false);
    step(5000);
    EXPECT_TRUE(isReady()) << "he was in the cellar";
    step(kFernEggLeavesAfter);
    EXPECT_TRUE(this->nest(nest).isUnprepared());
    tapNest(nest);
    EXPECT_EQ(this->nest(nest).getState(), 1);
    EXPECT_EQ(stateOf(nest), 1);
}

TEST_F(GardenClientTest, ANestIsMovedWithTheEggThatLiesInIt) {
    const int egg = putCritter(0.2), home = put(kNest, -900, egg);
    visitGarden();
    condo->setMode(Condo::kModeEdit);
    const Position before = nest(home).getPosition();
    tap(seen(before, 60));
    ASSERT_EQ(condo->getEditor()->getPlacingFurniture(), &nest(home));
    tap(seen({before.a + 300, 900, 0}));
    EXPECT_FALSE(condo->getEditor()->getPlacingFurniture());
    condo->setMode(Condo::kModeNormal);
    step(3000);
    EXPECT_GT(kept(me, home).b, 600);
    EXPECT_EQ(stateOf(home), egg);
    EXPECT_EQ(stateOf(egg), 0);
    EXPECT_TRUE(nest(home).getHatchling());
    visitGarden();
    EXPECT_TRUE(nest(home).getHatchling()) << "and the next day";
}

TEST_F(GardenClientTest, TheRakeClearsAllNestsAsSoonAsItStandsThere) {
    const int one = put(kNest, -900), other = put(kNest, -500), rake = put(kRake, 900, 0, "a");
    const int left = put(kNest, -100, putCritter(2.1));
    visitGarden();
    step(kFernEggLeavesAfter);
    for (const Ref<FurnitureItem>& item : condo->getFurniture()) {
        if (item->rank_ == rake) condo->setItemStatus(*item, FurnitureItem::kHome);
    }
    tapNest(one);
    EXPECT_EQ(stateOf(one), 1);
    EXPECT_EQ(stateOf(other), 1);
    EXPECT_EQ(stateOf(left), 1) << "somebody has escaped from it";
}

TEST_F(GardenClientTest, WhoIsKeptAsAPetLeavesItsNest) {
    const int fox = putCritter(1.1, me, kGlimmerFox, kFoxEgg, 3), nest = put(kNest, -900, fox);
    const auto fHasPet = [&] {
        return std::ranges::any_of(
            server->accounts().owned(me), [](const auto& one) { return one.item->id == kFoxToWear; });
    };
    visitGarden();
    tapNest(nest);
    EXPECT_FALSE(fHasPet());
    const auto keep = SpriteHelper::getAllByName(stage2d(), "keepCritter");
    ASSERT_FALSE(keep.empty());
    tap(keep[0]->localToGlobal({20, 10}));
    step(3000);
    EXPECT_TRUE(fHasPet());
    EXPECT_EQ(stateOf(nest), 0);
    EXPECT_EQ(kept(me, fox).rank, 0);
}

TEST_F(GardenClientTest, WhomHeTicksOffIsNotSoldWithTheOthers) {
    constexpr int kSellsAll = 2034151;
    const int critters[] = {
        putCritter(1.1, me, kFernCritter, kFernEgg, 3), putCritter(1.1, me, kFernCritter, kFernEgg, 3)};
    put(kNest, -900, critters[0]);
    const int nest = put(kNest, -500, critters[1]);
    put(kSellsAll, 900);
    visitGarden();
    tapNest(nest);
    const LString price = LS("condo.hatch.sell_price", server->catalogue().item(kFernCritter)->sell);
    for (const std::string& text : {price.toString(), LS("store.item_display.button.sell").toString()}) {
        DisplayObject* label = labelled(*stage2d(), text);
        ASSERT_TRUE(label) << text;
        tap(label->localToGlobal({5, 5}));
    }
    step(3000);
    EXPECT_EQ(std::ranges::count_if(critters, [&](int rank) { return kept(me, rank).item != nullptr; }), 1);
}

TEST_F(GardenClientTest, AnArrangementWithACritterWakesNoEgg) {
    const int egg = putCritter(0.1);
    put(kNest, -900, egg);
    visitGarden();
    condo->wearOutfit(
        {{.url = server->catalogue().item(kFernCritter)->url, .a = kFernEgg, .b = 4, .state = 3, .room = 1}});
    step(3000);
    EXPECT_EQ(stateOf(egg), 0);
}

TEST_F(GardenClientTest, FriendsHatchWhereAGateStandsForThem) {
    const auto hatches = [&] {
        const int egg = putCritter(1.1, neighbour), nest = put(kNest, -900, egg, "h", neighbour);
        visitGarden(neighbour);
        tapNest(nest);
        return kept(neighbour, egg).state == 3;
    };
    EXPECT_FALSE(hatches());
    put(kFriendsGate, 900, 0, "h", neighbour);
    EXPECT_TRUE(hatches());

    const int ripe = putCritter(1.1), mine = put(kNest, -900, ripe);
    visitGarden();
    localworld::Piece hatched = kept(me, ripe);
    hatched.state = 3;
    server->homes().place(hatched);
    tapNest(mine);
    EXPECT_EQ(nest(mine).getHatchling()->getState(), HatchlingState::kHatched) << "a friend was quicker";
}

TEST_F(GardenClientTest, FlowersGrowByTheHourAndAreMovedWithoutBeingPicked) {
    constexpr int kSeed = 2029645;
    const int planted = put(kSeed, -900, 173016251);
    server->store().run("UPDATE things SET since = ? WHERE rank = ?", {Clock::date(), planted});
    visitGarden();
    const Ref<FurnitureItem> item =
        this->item("seed_normal", 0)->rank_ == planted ? this->item("seed_normal", 0) : this->item("seed_normal", 1);
    auto& flower = dynamic_cast<FlowerFurnitureObject&>(*condo->getEditor()->getFurnitureObjectForItem(*item));
    const std::tuple<double, Growth, double> stages[] = {
        {15, Growth::Sprout, 0.25}, {25, Growth::Leaf, 25. / 60},     {50, Growth::Bud, 50. / 60},
        {70, Growth::Bloom, 1},     {24 * 60 + 5, Growth::Wither, 1}, {25 * 60 + 5, Growth::Dead, 1}};
    for (const auto& [minutes, growth, height] : stages) {
        item->timeAdded_ = double(Clock::date()) - minutes * kMinutes;
        step(2100);
        EXPECT_EQ(flower.look.growth, growth) << minutes;
        EXPECT_NEAR(flower.look.hPct, height, 0.01) << minutes;
    }
    const int boxesBefore = stage2d()->numChildren();
    condo->setMode(Condo::kModeEdit);
    flower.dispatchEvent(MouseEvent("click"));
    EXPECT_EQ(stage2d()->numChildren(), boxesBefore);
    condo->setMode(Condo::kModeNormal);
    flower.dispatchEvent(MouseEvent("click"));
    EXPECT_GT(stage2d()->numChildren(), boxesBefore) << "it asks whether to pick it";
    const int seed = put(kSeed, 0, 0, "a");
    visitGarden();
    EXPECT_FALSE(labelled(*stage2d(), "Pick this flower?")) << "somebody had called him away";
    condo->removeAll();
    step(2000);
    EXPECT_TRUE(kept(me, seed).item) << "it waits in the drawer";
}

}  // namespace
}  // namespace zantalia

#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitMessages.h"
#include "client/avatar/tests/AvatarTest.h"
#include "client/condo/HomeMessages.h"
#include "client/inventory/SpriteCondoInventory.h"
#include "client/inventory/SpriteInventory2.h"
#include "client/inventory/outfits/HelperSetBox.h"
#include "client/inventory/outfits/KeptOutfits.h"
#include "client/model/Pcache.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/shopping/store/Outft.h"
#include "client/signin/Startup.h"
#include "client/ui/SpriteNav.h"
#include "localworld/Catalogue.h"

namespace zantalia {
namespace {

constexpr int kRaincoat = 3018, kBox = 6001;

struct InventoryTest : ShellTest {
    Ref<SpriteInventory2> open(Kinventory kinventory = Kinventory::Personal) {
        auto bar = make<SpriteNav>(false, 100, true);
        auto things = make<SpriteInventory2>(SpriteInventory2::Options{
            .kinventory = kinventory,
            .spriteNav = bar,
            .player = Pcache::playerMe(),
            .width = 430,
            .height = 470,
            .fProfile3 = true});
        bar->listen(EventNpathNav::NPATH_NAVIGATION, things, [things = things.get()](EventNpathNav& event) {
            things->navigate(event.npath);
        });
        bar->navigate(make<Npath>(Npath::Nodes{make<Npe>()}), false);
        stage2d()->addChild(things);
        step(1000);
        return things;
    }
    int give(int item) { return world->accounts().give(me, *world->catalogue().item(item)).rank; }
    static Ref<Item> find(const SpriteInventory2& things, int rank) {
        return ItemList::findByRank(things.getItemList()->items(), rank);
    }
    static int coins() { return int(Pcache::playerMe()->money.to64()); }
};

TEST_F(InventoryTest, WhatIsSoldIsPaidOnceAndWhatIsRefusedComesBack) {
    const int rank = give(kRaincoat);
    const int before = coins(), worth = world->catalogue().item(kRaincoat)->sell;
    auto things = open();
    things->showItem(*find(*things, rank));
    step(500);
    press("Sell");
    for (int i = 0; i < 5; ++i) stage->keyPressed(key::Tab);  // past the market's field, and that for a trade
    press("Sell");
    EXPECT_EQ(coins(), before + worth);
    EXPECT_FALSE(find(*things, rank));

    const int gone = give(kRaincoat), stays = give(kRaincoat);
    things->requestInventory();
    step(500);
    world->accounts().take(me, gone);  // from another device
    things->showItem(*find(*things, gone));
    step(500);
    press("Sell");  // the older one, below
    press("Sell");
    EXPECT_EQ(coins(), before + worth) << "nobody pays for what isn't there";
    EXPECT_TRUE(find(*things, stays));
    press("Close");  // he has read why
    press("Sell");
    press("Sell");
    EXPECT_EQ(coins(), before + 2 * worth);
    EXPECT_FALSE(find(*things, stays));
}

TEST_F(InventoryTest, WhatIsSoldStaysAwayWhenTheListComesAnew) {
    auto things = open();
    for (const bool fBefore : {true, false}) {
        const int rank = give(kRaincoat);
        things->requestInventory();
        step(500);
        things->showItem(*find(*things, rank));
        step(500);
        press("Sell");
        things->requestInventory();
        if (fBefore) step(500);
        press("Sell");
        step(500);
        EXPECT_FALSE(find(*things, rank)) << (fBefore ? "came while he was asked" : "was on its way as he sold it");
    }
}

TEST_F(InventoryTest, WhatIsPutAwayStaysSoWhenTheListWasOnItsWay) {
    auto things = open(Kinventory::Condo);
    auto home = make<InfoMessageHandler>();
    auto line = make<Startup>(home.get());
    step(500);
    const Ref<Item> placed = *std::ranges::find_if(things->getItemList()->items(), &Item::isWorn);
    const int rank = placed->getRank();
    things->requestInventory();
    things->setStatus(*placed, "a");
    FurnitureUpdate update{me};
    update.items.emplace_back();
    update.items[0].rank_ = rank;
    update.items[0].itemID_ = placed->getItemID();
    update.items[0].status_ = "a";
    EXPECT_TRUE(home->send(MsgTag::kTagMessageUpdateFurniture, update));
    step(500);
    EXPECT_FALSE(find(*things, rank)->isWorn());
}

TEST_F(InventoryTest, WhatWasBoughtAsTheLineBrokeIsThere) {
    auto things = open();
    auto outfit = make<Outft>(*Pcache::playerMe(), [] { return nullptr; });
    outfit->followInventory(Kinventory::Personal, {});
    step(500);
    const int rank = give(kRaincoat);
    world->person(me)->info->end("");
    step(15000);
    EXPECT_TRUE(find(*things, rank));
    EXPECT_TRUE(outfit->fItemOwnedGet(kRaincoat)) << "the shop marks it";
}

TEST_F(InventoryTest, OnlyWhoOpenedABoxSeesWhatIsInIt) {
    auto other = open();
    other->setVisible(false);
    auto things = open();
    const Ref<Item> box = ItemList::buildMpItemid_Item(things->getItemList()->items())[kBox];
    things->showItem(*box);
    step(500);
    press("Box of clothes");
    press("Use");
    press("Open");
    step(3000);
    EXPECT_TRUE(labelled(*stage2d(), "Buy one more"));
    press("Close");
    EXPECT_FALSE(labelled(*stage2d(), "Close")) << "no second dialog from the other one";
    for (const auto& inventory : {things, other}) EXPECT_FALSE(find(*inventory, box->getRank()));
}

TEST_F(InventoryTest, AnOutfitThatIsGoneUndressesNobody) {
    struct Mirror : Outfitter {
        bool isOutfitEmpty() const override { return false; }
        void wearOutfit(const std::vector<OutfitEntry>&) override { ++changes; }
        void tellServer(const Callback<void()>& onTold) override { onTold(); }
        int changes = 0;
    };
    auto mirror = make<Mirror>();
    KeptOutfits& kept = KeptOutfits::of(Koutfit::Clothing, me);
    for (const char* name : {"Monday", "Sunday"}) {
        kept.save(name, {mirror});
        step(500);
    }
    ASSERT_EQ(kept.outfits().size(), 2u);
    kept.wear(0, {mirror}, false);
    step(500);
    EXPECT_EQ(mirror->changes, 1);
    world->store().run("DELETE FROM saved_outfits WHERE slot = 1");  // on another device
    kept.wear(0, {mirror}, false);
    step(500);
    EXPECT_EQ(mirror->changes, 1);
    EXPECT_TRUE(labelled(*stage2d(), "It is gone"));
    EXPECT_EQ(kept.outfits().size(), 1u);

    kept.refresh();
    kept.remove(1);
    kept.listen("change", mirror.get(), [&] { EXPECT_TRUE(kept.outfits().empty()) << "the list was on its way"; });
    step(500);
}

TEST_F(InventoryTest, TheDrawerOfAHomeSlidesInAndOut) {
    auto drawer = make<SpriteCondoInventory>();
    drawer->setPlayer(*Pcache::playerMe());
    const int parts = drawer->numChildren();
    drawer->setPlayer(*Pcache::playerMe());
    EXPECT_EQ(drawer->numChildren(), parts);
    stage2d()->addChild(drawer);
    drawer->open();
    step(250);
    EXPECT_LT(drawer->x(), 10);
    step(300);
    EXPECT_EQ(drawer->x(), 10);
    press("New");
    press("Furniture");
    drawer->close();
    EXPECT_FALSE(drawer->mouseChildren());
    EXPECT_TRUE(drawer->isOpen());
    step(600);
    EXPECT_FALSE(drawer->isOpen());
    drawer->destroy();
}

TEST_F(AvatarTest, ASweetGoesOnUnderAnotherOutfitOnceItsTimeRuns) {
    auto person = make<Person>(Person::kFemale);
    auto clothing = make<ClothingManager>(*person);
    const OutfitEntry tee{"tee", "top", 1, 11, "c", "w"}, jeans{"jeans", "bott", 2, 12, "c", "w"};
    clothing->readFromClothesMessage(
        messageWith(
            MsgTag::kTagMessageClothes,
            ClothesMessage{7,
                           {tee, jeans, {"cap", "hats", 3, 13, "c", "w"}, {"taffy", "canh", 4, 14, "c", "w", 600, 10}},
                           OutfitLooks()})
            ->getBody());
    load();
    make<ClothesOutfitter>(clothing, 7)->wearOutfit({tee, jeans});
    load();
    EXPECT_FALSE(clothing->isWearing(url("cap")));
    EXPECT_TRUE(clothing->isWearing(url("taffy")));
    clothing->destroy();
    person->destroy();
}

TEST(HelperSetBoxTest, AnOutfitIsCalledAfterItsBox) {
    const std::pair<const char*, const char*> cases[] = {
        {"Deluxe Pirate Captain Costume Set", "Deluxe Pirate Captain"},
        {"Sunset Gown Set", "Sunset Gown Set"},
        {"Harlequin-of-the-harbour-lights Set", "Harlequin-of-the-harbour-light"},
        {"", ""},
    };
    for (const auto& [box, outfit] : cases) EXPECT_EQ(HelperSetBox::outfitName(box), outfit);
}

}  // namespace
}  // namespace zantalia

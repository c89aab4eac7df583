#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/tests/TickTest.h"
#include "client/menus/ActionButton.h"
#include "client/menus/ActionFavorites.h"
#include "client/menus/DropDownMenu.h"
#include "client/menus/LiveHelp.h"
#include "client/menus/ShellExpander.h"
#include "client/menus/SpriteActionBar.h"
#include "client/menus/Toasters.h"
#include "client/menus/TopBarButton.h"
#include "client/menus/VeskMeter.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Inspector.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using namespace runtime;

struct MenusTest : TickTest, Shared {
    MenusTest() { SpriteStage2d::init(stage.get(), true); }
    ~MenusTest() override {
        stage2d()->removeChildren();
        SpriteStage2d::reset();
    }
    void press(int key) {
        stage->keyPressed(key, 0);
        stage->keyReleased(key, 0);
    }

    Ref<Stage> stage = make<Stage>(990, 658);
};

TEST_F(MenusTest, ATokenFillsTheMeterAndGivesItBack) {
    const struct {
        double before, after;
    } cases[] = {{0.4, 0.4}, {0.9, 0}};  // nearly full, it begins anew before it could go back
    for (const auto& [before, after] : cases) {
        auto meter = stage2d()->addChild(make<VeskMeter>());
        meter->setVeskLevel(before);
        step(10000);
        meter->setVeskTokens(1);
        meter->setVeskTokens(1);  // servers repeat themselves
        EXPECT_EQ(meter->getVeskLevel(), 1);
        step(1000);
        EXPECT_EQ(meter->getVeskLevel(), 1) << before;
        step(1500);
        EXPECT_EQ(meter->getVeskLevel(), after) << before;
        meter->setVeskTokens(2);
        meter->setVeskLevel(0.05);  // what is left over for the next one
        step(5000);
        EXPECT_EQ(meter->getVeskLevel(), 0.05);
        meter->setVeskTokens(0);
        EXPECT_EQ(meter->getVeskLevel(), 0.05) << "what is spent is not celebrated";
        meter->removeFromParent();
        step(30000);
    }
}

TEST_F(MenusTest, PresentsTakeAPlaceInTheBarButNotThatOfTheFlower) {
    constexpr int kDance = 2026173, kHeart = 26000, kFlower = 2026500, kStarfish = 2026501, kCake = 2026502;
    const ActionItem::Ids before = std::exchange(ActionItem::kThrowItemIDs, {kFlower, kStarfish, kCake});
    const auto action = [](int id, int coins) {
        auto item = make<Item>(id);
        item->buyPriceCoins_ = coins;
        return make<ActionItem>(item);
    };
    std::vector<Ref<ActionItem>> items = {action(kDance, 0), action(kFlower, 0)};
    auto bar = stage2d()->addChild(make<ActionFavorites>(88, int(items.size())));
    bar->update(items, true);
    for (const int present : {kStarfish, kCake}) {
        items.push_back(action(present, 10));
        items.back()->setCount(10);
        bar->update(items, true);
        EXPECT_TRUE(SpriteHelper::getByName(bar.get(), std::to_string(present)));
        EXPECT_TRUE(SpriteHelper::getByName(bar.get(), std::to_string(kFlower)));
    }
    bar = stage2d()->addChild(make<ActionFavorites>(88, bar->getNumFavorites()));
    bar->update({items[0], items[1]}, false);  // nobody has counted his presents yet
    std::swap(items[2], items[3]);
    bar->update(items, true);
    EXPECT_TRUE(SpriteHelper::getByName(bar.get(), std::to_string(kCake))) << "the next day, too";

    ShellLocalStorage::write("favorites.filled", "");
    items.insert(items.begin(), action(kHeart, 0));
    bar = stage2d()->addChild(make<ActionFavorites>(132, 3));
    for (const bool fCounted : {false, true}) bar->update(items, fCounted);
    EXPECT_TRUE(SpriteHelper::getByName(bar.get(), std::to_string(kStarfish))) << "on another device, too";
    bar->replaceFavorite(0, items[0]);
    bar = stage2d()->addChild(make<ActionFavorites>(132, 3));
    for (const bool fCounted : {false, true}) bar->update(items, fCounted);
    EXPECT_TRUE(SpriteHelper::getByName(bar.get(), std::to_string(kHeart))) << "he has put it there himself";
    bar->replaceFavorite(2, items[1]);
    bar->resize(88, 2);
    bar->update(items, true);
    bar->replaceFavorite(1, items[2]);
    bar->resize(132, 3);
    bar->update(items, true);
    EXPECT_TRUE(bar->childByName(std::to_string(items[1]->getItemID()))) << "there was no room for it in between";
    ActionItem::kThrowItemIDs = before;
}

TEST_F(MenusTest, ATipInTheBarIsInTheLanguageOfNow) {
    ResourceBundle& texts = *GlobalStringResources::bundleGlobal();
    texts.update("coat", "Coat");
    const auto item = make<Item>(1);
    item->setNameBase("coat");
    stage2d()->addChild(make<ActionButton>(make<ActionItem>(item), 36));
    texts.update("coat", "Mantel");
    stage->pointerMoved({20, 20});
    step(1000);
    EXPECT_NE(Inspector::tree(*stage).find("Mantel"), std::string::npos);
}

TEST_F(MenusTest, ADrawerShowsWhatLiesBelow) {
    auto drawer = stage2d()->addChild(make<ShellExpander>(300, 100));
    drawer->setScrollEnabled(true);
    drawer->setContentHeight(400);
    drawer->setPosition(0, 200);
    drawer->setVisible(true);
    stage->pointerMoved({50, 250});
    stage->wheelTurned(-1);
    EXPECT_GT(drawer->getScrollPosition(), 0);
    EXPECT_EQ(drawer->getContentContainer()->scrollRect()->y, drawer->getScrollPosition());
}

TEST_F(MenusTest, OnPhonesAQuestionForAVolunteerStandsAboveTheBar) {
    constexpr double kOnPhones = 1.3, kBar = 600;
    auto moves = stage2d()->addChild(make<Sprite>());
    moves->setScale(kOnPhones);
    auto tabs = stage2d()->addChild(make<SpriteActionBar>());
    const auto help = make<LiveHelp>(*moves);
    help->addTab(tabs);
    tabs->setX(900);
    tabs->setBaseY(kBar);
    help->setHelperStatus(97001, "Tilly Marrow", "Where can I dance?");
    EXPECT_LT(moves->bounds(nullptr).bottom(), kBar);
}

TEST_F(MenusTest, NoticesPushEachOtherDownAndGoWithTheNewest) {
    auto layer = stage2d()->addChild(make<Sprite>());
    const Ref<Toasters> holder = make<Toasters>(layer);
    Toasters& toasts = *holder;
    toasts.setPosition(980, 110);
    toasts.setMinPriority(1);
    EXPECT_FALSE(toasts.showToast({.text = "Too small a matter"}));
    toasts.setMinPriority(2);
    EXPECT_TRUE(toasts.showToast({.text = "a new level", .priority = 1}));
    EXPECT_EQ(layer->numChildren(), 0);
    toasts.setMinPriority(0);
    toasts.wait(false);
    EXPECT_EQ(layer->numChildren(), 1) << "what matters is told, if late";
    step(10000);
    for (const char* text : {"one", "two", "three"}) {
        EXPECT_TRUE(toasts.showToast({.text = text}, 60000));
        step(1000);
    }
    ASSERT_EQ(layer->numChildren(), 3);
    const Ref<DisplayObject> newest(layer->childAt(2));
    EXPECT_NEAR(newest->y() * layer->scaleY(), 110, 0.01);
    EXPECT_GT(layer->childAt(1)->y(), newest->y() + 50);
    toasts.wait(true);
    int asked = 0;
    EXPECT_TRUE(toasts.showToast({.text = "four", .isTrue = [&asked] { return ++asked > 0; }}, 60000));
    EXPECT_EQ(layer->numChildren(), 0) << "while a window is open";
    toasts.wait(false);
    EXPECT_EQ(layer->numChildren(), 1) << "then one after the other";
    EXPECT_EQ(asked, 2) << "the newest first";
    static_cast<ToasterMessage*>(layer->childAt(0))->hide();
    step(1500);
    EXPECT_EQ(layer->numChildren(), 0);
    for (const char* text : {"an offer", "a party"}) toasts.showToast({.text = text});
    EXPECT_EQ(layer->numChildren(), 1) << "what comes at once is read one by one";
    step(10000);
    toasts.wait(false);
    EXPECT_EQ(layer->numChildren(), 1);
}

TEST_F(MenusTest, ANoticeThatIsFollowedOrReadDoesNotComeAgainInTheNextRoom) {
    auto layer = stage2d()->addChild(make<Sprite>());
    const Ref<Toasters> toasts = make<Toasters>(layer);
    const auto isThereAfter = [&](double time, bool fFollowed) {
        toasts->showToast({.text = "Nella asks for you"});
        if (fFollowed) static_cast<ToasterMessage*>(layer->childAt(0))->hide();
        step(time);
        toasts->wait(true);
        toasts->wait(false);
        return layer->numChildren() > 0;
    };
    EXPECT_FALSE(isThereAfter(0, true));
    EXPECT_FALSE(isThereAfter(2500, false));
    EXPECT_TRUE(isThereAfter(1000, false));
}

TEST_F(MenusTest, ANoticeThatMakesWayNeedsItsRoomAgain) {
    const Ref<Toasters> toasts = make<Toasters>(stage2d()->addChild(make<Sprite>()));
    const Point usual = toasts->size();
    toasts->showToast(
        {.text = "Four lines are more than a notice has, and below it lies somebody's window, with a cross"});
    const Point there = toasts->size();
    EXPECT_GT(there.y, usual.y);
    toasts->wait(true);
    EXPECT_EQ(toasts->size(), there);
}

TEST_F(MenusTest, WhatMattersStaysUntilSomebodyLooksAsLongAsItIsTrue) {
    auto layer = stage2d()->addChild(make<Sprite>());
    const Ref<Toasters> toasts = make<Toasters>(layer);
    const auto nobodyLooks = [&](int seconds) {
        for (int i = 0; i < 4 * seconds; ++i) {
            toasts->stay(true);
            toasts->wait(false);
            step(250);
        }
    };
    bool fGoesOn = true;
    toasts->showToast({.text = "a party", .priority = 1, .isTrue = [&] { return fGoesOn; }});
    nobodyLooks(60);
    EXPECT_EQ(layer->numChildren(), 1);
    EXPECT_FALSE(toasts->showToast({.text = "an offer"}));
    toasts->showToast({.text = "a sale", .priority = 1});
    nobodyLooks(60);
    EXPECT_EQ(layer->numChildren(), 1) << "the newest";
    toasts->stay(false);
    step(10000);
    EXPECT_EQ(layer->numChildren(), 0);
    nobodyLooks(60);
    EXPECT_EQ(layer->numChildren(), 1) << "the party has had no reader yet";
    fGoesOn = false;
    nobodyLooks(2);
    EXPECT_EQ(layer->numChildren(), 0);

    for (int letters = 0; letters < 3; ++letters) {
        toasts->showToast({.text = "Mail from Ada", .link = "profile/email", .priority = 1});
        nobodyLooks(60);
    }
    toasts->stay(false);
    step(10000);
    toasts->wait(false);
    EXPECT_EQ(layer->numChildren(), 0) << "he reads it once";
}

TEST_F(MenusTest, KeysChooseARow) {
    auto menu = stage2d()->addChild(make<DropDownMenu>());
    for (const char* name : {"first", "third"}) menu->addMenuItem({.name = name, .text = name});
    menu->addMenuItem({.name = "second", .text = "second"}, menu->getItem("third"));
    std::string heard;
    for (const char* type : {"close", "select"}) {
        menu->listen(type, this, [&heard, type] { heard += std::string(type) + " "; });
    }
    menu->open();
    press(key::Enter);
    EXPECT_EQ(heard, "");
    press(key::Up);
    press(key::Down);
    press(key::Down);
    press(key::Enter);
    EXPECT_EQ(menu->getSelectedItem(), "second");
    EXPECT_EQ(heard, "close select ");
    stage2d()->addChild(menu)->open();
    press(key::Up);
    press(key::Tab);
    press(key::Enter);
    EXPECT_EQ(menu->getSelectedItem(), "first") << "the one that Tab has marked";
}

TEST_F(MenusTest, RestingOnAButtonIsAClickAndOpensTheNeighbours) {
    Plat::init(PlatDevice::Android, {.fMouseOnly = true});
    std::string heard;
    Ref<TopBarButton> buttons[2];
    for (int i = 0; i < 2; ++i) {
        const auto hear = [&heard, i](Event& event) { heard += std::to_string(i) + " " + event.type().text() + ", "; };
        buttons[i] = stage2d()->addChild(make<TopBarButton>(100, false, Listener(this, hear)));
        buttons[i]->setX(i * 101);
    }
    const auto rest = [&](double x, double time) {
        stage->pointerMoved({x, 18});
        step(time);
    };
    rest(50, 250);
    rest(60, 250);
    EXPECT_EQ(heard, "") << "it has not rested yet";
    step(100);
    stage->pointerPressed({60, 18});
    stage->pointerReleased({60, 18});
    EXPECT_EQ(heard, "0 hoverOver, ") << "the click that follows belongs to it";
    rest(150, 50);
    EXPECT_EQ(heard, "0 hoverOver, 1 hoverOver, ");
    rest(150, 1000);
    rest(160, 1000);
    EXPECT_EQ(heard, "0 hoverOver, 1 hoverOver, ") << "once a visit";
    rest(600, 1000);
    rest(150, 200);
    stage->pointerPressed({150, 18});
    stage->pointerReleased({150, 18});
    step(1000);
    EXPECT_EQ(heard, "0 hoverOver, 1 hoverOver, 1 click, ") << "who has pressed waits no more";
    Plat::init(PlatDevice::Android);
}

}  // namespace
}  // namespace zantalia

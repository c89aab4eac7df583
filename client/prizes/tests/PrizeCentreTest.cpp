#include "client/core/text/StringUtils.h"
#include "client/model/Jackpot.h"
#include "client/model/Pcache.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/prizes/bubbler/PrizesWon.h"
#include "client/prizes/wheel/PrizeDisplay.h"
#include "client/prizes/wheel/PrizeWheel.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/WaitBox.h"
#include "client/world/tests/WorldClientTest.h"

namespace zantalia {
namespace {

// The prize centre of a newcomer, with the local world behind it.
struct PrizeCentreTest : WorldClientTest {
    PrizeCentreTest() {
        Loop::Display display;
        display.frame = [] { DisplayObject::tickAll(); };
        Loop::get().setDisplay(std::move(display));
        step(3000);
        Pcache::ensurePlayer({me}, nullptr, true);
        centre->initComponent();
        step(3000);
        centre->updatePlayerInfo(5);
        stage2d()->addChild(centre);
    }
    ~PrizeCentreTest() override { Loop::get().setDisplay({}); }
    void tap(const char* name) {
        DisplayObject* object = SpriteHelper::getByName(centre.get(), name);
        ASSERT_TRUE(object && object->stage()) << name;
        stage->click(object->bounds(nullptr).center());
    }
    bool shows(const std::string& text) {
        bool fFound = false;
        SpriteHelper::visitAllChildren(centre.get(), [&](DisplayObject* object) {
            auto* field = dynamic_cast<TextField*>(object);
            fFound |= field && field->stage() && field->text() == text;
        });
        return fFound;
    }
    std::string consolation() {
        const std::int64_t coins = server->plan("prizes")["jackpots"]["forTrying"].integer();
        return LS("prizewheel.jackpot.losetitle", coins).toString();
    }
    std::int64_t tokens() { return server->accounts().find(me)->tokens(); }

    Ref<InfoMessageHandler> info = make<InfoMessageHandler>();
    Ref<Startup> startup = make<Startup>(info.get());
    Ref<PrizeDispenser> centre = make<PrizeDispenser>();
};

TEST_F(PrizeCentreTest, AMissIsToldAfterFourSecondsAndNothingCanBeTappedBefore) {
    int closed = 0;
    centre->listen("close", centre, [&] { ++closed; });
    const std::int64_t before = tokens();
    tap("jackpot");
    step(3800);
    tap("closePrizes");
    stage->keyReleased(key::Escape);
    EXPECT_EQ(closed, 0);
    EXPECT_FALSE(shows(consolation()));
    step(300);
    EXPECT_TRUE(shows(consolation()));
    EXPECT_EQ(tokens(), before - 1);
    tap("closePrizes");
    EXPECT_EQ(closed, 1);
    tap("jackpotBack");
    EXPECT_TRUE(shows("Later"));
    Clock::advance(3600 * 1000);
    step(100);
    EXPECT_TRUE(shows("Try"));
}

TEST_F(PrizeCentreTest, NobodyReadsThatHeHasWonWhileTheMachineRuns) {
    const Jackpot won{
        .type = Jackpot::kCoins,
        .won = 1234,
        .fJackpot = true,
        .winner = me,
        .winnerName = "Wren",
        .timeWon = std::int64_t(Clock::date())};
    server->on(MsgTag::kTagMessageJackpotTry, [won](localworld::Connection& by, const Message& asked) {
        by.answer(asked, JackpotTried{.prize = won, .fTried = true});
    });
    const std::string latest = "Wren\n" + LS("prize.coins", "1,234").toString();
    tap("jackpot");
    step(3800);
    EXPECT_FALSE(shows(latest));
    step(300);
    tap("jackpotBack");
    EXPECT_TRUE(shows(latest));
}

TEST_F(PrizeCentreTest, ResidentsSeeTheirOwnJackpot) {
    const auto& [last, resident, tourist] = Jackpots::known();
    ASSERT_TRUE(resident && tourist && resident->waiting != tourist->waiting);
    Pcache::playerMe()->isMember = true;
    Pcache::changed().notifyObservers();
    EXPECT_TRUE(shows(StringUtils::formatInteger(resident->waiting)));
    EXPECT_FALSE(shows(StringUtils::formatInteger(tourist->waiting)));
}

TEST_F(PrizeCentreTest, OpenedAgainInASmallerWindowItHasLargerLetters) {
    const auto letters = [this] {
        double all = 0;
        SpriteHelper::visitAllChildren(centre.get(), [&all](DisplayObject* object) {
            if (auto* field = dynamic_cast<TextField*>(object)) all += field->textFormat().size.value_or(0);
        });
        return all;
    };
    stage->resize(990, 658);
    const double before = letters();
    stage->resize(495, 329);
    stage2d()->removeChild(centre);
    stage2d()->addChild(centre);
    EXPECT_GT(letters(), before);
}

TEST_F(PrizeCentreTest, WhoGoesElsewhereMeanwhileHearsTheResultWhenHeIsBack) {
    tap("jackpot");
    step(1000);
    stage2d()->removeChild(centre);
    step(5000);
    stage2d()->addChild(centre);
    EXPECT_TRUE(shows(consolation()));
    EXPECT_TRUE(centre->mouseChildren());
}

TEST_F(PrizeCentreTest, ATryWithoutAnAnswerLeadsBack) {
    server->on(MsgTag::kTagMessageJackpotTry, [](localworld::Connection&, const Message&) {});
    tap("jackpot");
    step(WaitBox::kPatience - 200);
    EXPECT_FALSE(centre->mouseChildren());
    step(300);
    EXPECT_TRUE(centre->mouseChildren());
    EXPECT_TRUE(shows("What shall it be?"));
}

TEST_F(PrizeCentreTest, ASpinWithoutAnAnswerDoesNotEndTheEvening) {
    server->on(MsgTag::kTagMessageRequestSpin, [](localworld::Connection&, const Message&) {});
    tap("wheel");
    step(1000);
    tap("spinWheel");
    step(WaitBox::kPatience - 200);
    EXPECT_FALSE(SpriteHelper::getByName(centre.get(), "spinWheel")->visible());
    step(300);
    EXPECT_TRUE(SpriteHelper::getByName(centre.get(), "spinWheel")->visible());
}

TEST_F(PrizeCentreTest, TheWonCardStopsInFrontAndTheNextSpinWaitsForIt) {
    tap("wheel");
    step(1000);
    auto* wheel = dynamic_cast<Wheel*>(SpriteHelper::getByName(centre.get(), "ring"));
    ASSERT_TRUE(wheel);
    const std::int64_t before = tokens();
    for (int spin = 1; spin <= 3; ++spin) {
        tap("spinWheel");
        step(200);
        EXPECT_TRUE(wheel->isSpinning());
        step(7000);
        EXPECT_FALSE(wheel->isSpinning());
        const Prize& won = *wheel->getPrize(wheel->getPrizePosition());
        for (int i = 0; i < wheel->getNumberPrizes(); ++i) EXPECT_LE(wheel->getPrize(i)->getZ(), won.getZ());
        step(1500);
        EXPECT_EQ(tokens(), before - spin);
        EXPECT_FALSE(Kmoneylock::fAnyLock()) << "his purse shows what he has won";
    }
}

TEST_F(PrizeCentreTest, ManyCoinsStandWholeBesideWhatIsSaidOfThem) {
    for (int amount : {10, 200, 3000, 50000}) {
        auto display = stage2d()->addChild(make<PrizeDisplay>());
        auto item = make<Item>();
        item->setCategory(Item::kCategoryMoney);
        item->setNameBase(std::to_string(amount) + " coins");
        item->setImage(Prize::makeMoneyPrizeImage(amount));
        display->showPrize(item);
        step(1000);
        const Rect coins = item->getImage()->bounds(display.get());
        EXPECT_GE(coins.x, 0) << amount;
        for (int i = 0; i < 2; ++i) EXPECT_LT(coins.right(), display->childAt(i)->x()) << amount;
    }
}

// A full wardrobe: the token comes back, and so does the button.
TEST_F(PrizeCentreTest, ARefusedSpinCostsNothing) {
    server->on(MsgTag::kTagMessageRequestSpin, [this](localworld::Connection& by, const Message&) {
        by.send(*messageWith(MsgTag::kTagMessageSpin, Spin{.userid = me, .fRefused = true, .why = 1}));
    });
    tap("wheel");
    step(1000);
    tap("spinWheel");
    step(500);
    EXPECT_TRUE(shows("Your wardrobe is full"));
    EXPECT_FALSE(SpriteHelper::getByName(centre.get(), "spinWheel")->visible());
    centre->updatePlayerInfo(5);
    EXPECT_FALSE(SpriteHelper::getByName(centre.get(), "spinWheel")->visible()) << "the box lies there";
    stage->keyReleased(key::Escape);
    EXPECT_TRUE(SpriteHelper::getByName(centre.get(), "spinWheel")->visible());
}

// Whoever wants coins instead can have them, and more than one.
TEST_F(PrizeCentreTest, AFullWardrobeRefusesOnlyThePrizesOfThatMoment) {
    server->on(MsgTag::kTagMessageOpenPrizeBubble, [fFull = true](localworld::Connection& by, const Message&) mutable {
        by.send(*messageWith(MsgTag::kTagMessageOpenPrizeBubble,
                             BubbleOpened{.fRefused = std::exchange(fFull, false), .why = 1, .tokens = 4}));
    });
    const auto inView = [this] {
        std::vector<DisplayObject*> bubbles;
        SpriteHelper::visitAllChildren(centre.get(), [&](DisplayObject* object) {
            const bool fSeen = object->y() > 50 && object->y() < 350;
            if (object->name() == "bubble1" && object->touchable() && fSeen) bubbles.push_back(object);
        });
        return bubbles;
    };
    const auto pop = [&] {
        ASSERT_FALSE(inView().empty());
        stage->click(inView().back()->bounds(nullptr).center());
        step(2000);
    };
    tap("bubbler");
    step(9000);
    pop();
    EXPECT_TRUE(shows("Your wardrobe is full"));
    EXPECT_TRUE(inView().empty());
    tap("coinsOnly");
    step(9000);
    EXPECT_FALSE(shows("Your wardrobe is full"));
    pop();
    EXPECT_FALSE(inView().empty());
}

TEST_F(PrizeCentreTest, TheTrayHasThirteenPlacesAndCountsCoins) {
    using bubbler::PrizeItem;
    auto tray = make<bubbler::PrizesWon>(630, 45, nullptr);
    stage2d()->addChild(tray);
    const auto win = [&](const std::string& name, const std::string& url) {
        auto item = make<PrizeItem>(BubbleThing{1, name, url, 5});
        item->setStart({300, -200});
        item->setDest(item->isCoins() ? tray->getCoinPosition() : tray->getNextPosition());
        tray->addPrize(item);
        item->start();
        return item;
    };
    const auto first = win("Hat", "i/hat");
    for (int i = 0; i < 12; ++i) win("Hat", "i/hat");
    step(1500);
    EXPECT_EQ(tray->getPrizes().size(), 13u);
    EXPECT_EQ(first->getImage()->x(), 70);
    win("Shoe", "i/shoe");
    EXPECT_EQ(tray->getPrizes().size(), 13u) << "it takes the first one's place";
    EXPECT_FALSE(first->getImage());
    win("100 Coins", "i/money/100");
    win("250 Coins", "i/money/250");
    step(2000);
    EXPECT_EQ(tray->getCoinTotal(), 350);
    tray->removeAllPrizes();
    EXPECT_EQ(tray->getCoinTotal(), 350);
    EXPECT_EQ(tray->getNextPosition().x, 70);
}

}  // namespace
}  // namespace zantalia

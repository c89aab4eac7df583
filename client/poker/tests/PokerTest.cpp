#include <gtest/gtest.h>

#include "client/poker/PokerChipDisplay.h"
#include "client/poker/PokerEvents.h"
#include "client/poker/PokerRaise.h"
#include "client/poker/PokerState.h"
#include "client/poker/ZantaliaPokerCore.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/Inspector.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

using Amounts = std::vector<int>;

TEST(PokerRaiseTest, Ladders) {
    const struct {
        int min, max;
        Amounts ladder;
    } cases[] = {
        {20, 4000, {20, 30, 40, 60, 80, 120, 160, 240, 250, 500, 1000, 2000, 4000}},
        {100, 2000, {100, 150, 200, 300, 400, 600, 800, 1200, 1600, 2000}},
        {40, 3960, {40, 60, 80, 120, 160, 240, 320, 480, 640, 960, 1000, 2000, 3960}},
        {500, 7300, {500, 750, 1000, 1500, 2000, 3000, 4000, 6000, 7300}},
        {1234, 50000, {1800, 2400, 3000, 4000, 7000, 9000, 14000, 19000, 29000, 39000, 50000}},
        {20, 90, {20, 30, 40, 60, 80, 90}},
        {20, 480, {20, 30, 40, 60, 80, 120, 160, 240, 320, 480}},
    };
    for (const auto& [min, max, ladder] : cases) EXPECT_EQ(computePokerValues(min, max), ladder) << min << " " << max;
}

TEST(PokerStateTest, NobodyBetsMoreThanTheNextOneHas) {
    const struct {
        int stakes[3], call, minRaise, maxRaise, allIn, max;
    } cases[] = {
        {{5000, 3000, 1200}, 100, 200, 4700, 2800, 2700},
        {{5000, 400, 300}, 100, 200, 4700, 200, 200},
        {{5000, 6000, 300}, 100, 200, 4700, 4800, 4700},  // somebody has more
        {{1000, 1000, 300}, 0, 20, 1000, 4800, 1000},     // or as much
    };
    for (const auto& [stakes, call, minRaise, maxRaise, allIn, max] : cases) {
        auto game = runtime::make<PokerGameCore>(PokerGameCore::Countdown());
        for (int i = 0; i < 3; ++i)
            game->apply(poker::PlayerNews{i + 1, "Player", i, {i == 0 ? 200 : 0, stakes[i]}, "n/a", "1"});
        game->currentSeat = 0;
        game->apply(poker::ValidTurns{2, {call, minRaise, maxRaise, 20, 4800}});
        PokerState state;
        state.setup(*game, false, false, {}, true, nullptr, false);
        EXPECT_EQ(state.allInAmount, allIn);
        EXPECT_EQ(state.maxRaiseAmount, max);
    }
}

// Her program begins anew after somebody has called with 50 more: that is no big blind.
TEST(PokerStateTest, WhoComesToAHandTakesNoCallForABlind) {
    const struct {
        int paid[3];
        bool fOnlyBlinds;
    } cases[] = {{{0, 50, 100}, true}, {{0, 50, 30}, true}, {{0, 100, 100}, false}, {{100, 50, 100}, false}};
    for (const auto& [paid, fOnlyBlinds] : cases) {
        auto game = runtime::make<PokerGameCore>(PokerGameCore::Countdown());
        for (int i = 0; i < 3; ++i) game->apply(poker::PlayerNews{i + 1, "Player", i, {paid[i], 3000}, "n/a", "1"});
        game->currentTable.smallBlind = 50;
        game->currentRound = 0;
        PokerState state;
        state.setup(*game, false, true, {}, true, nullptr, false);
        EXPECT_EQ(state.hasOnlyBlinds(), fOnlyBlinds) << paid[0] << " " << paid[1] << " " << paid[2];
    }
}

struct CardTableTest : UiTest {
    CardTableTest() {
        table->setup(gateway);
        stage2d()->addChild(table);
        table->apply(poker::Login{1, "Tom"});
        table->apply(poker::PlayerNews{1, "Tom", 0, {0, 200}, "n/a", "1"});
        table->apply(poker::Turn{0, 30, 15, 0});
    }
    const Ref<GatewayZantalia> gateway = runtime::make<GatewayZantalia>();
    const Ref<ZantaliaPokerCore> table = runtime::make<ZantaliaPokerCore>();
};

TEST_F(CardTableTest, EachCardShowsItsSuit) {
    table->apply(poker::YourCards{{PlayingCard::of(PlayingCard::Ten, PlayingCard::Hearts), {3}}});
    gateway->dispatchEvent(PokerMessageReceivedEvent(R"(<messages><message type="round"/></messages>)"));
    for (const auto& [card, suit] : {std::pair("card0", "mcHearts"), std::pair("card1", "mcClubs")})
        EXPECT_TRUE(SpriteHelper::getByName(SpriteHelper::getByName(table.get(), card), suit)->visible()) << suit;
}

// Whose time ran out, or who has lost all his chips, has two minutes to say that he goes on.
TEST_F(CardTableTest, WhoGoesOnKeepsHisSeat) {
    const struct {
        const char* what;
        std::function<void()> does;
        bool fStays;
    } cases[] = {
        {"he stays", [this] { table->clearTimeout(); }, true},
        {"he buys chips", [this] { table->checkBackIn(); }, true},
        {"he has bought chips for the next hand", [this] { table->buyinNextRound(), table->buyinCheck(); }, true},
        {"he says nothing", [] {}, false},
    };
    for (const auto& [what, does, fStays] : cases) {
        what == cases[0].what ? table->apply(poker::TurnTimeout{}) : table->playerOutOfChips();
        step(60000);
        does();
        step(70000);
        EXPECT_EQ(runtime::Inspector::tree(*stage).find("your seat is free") == std::string::npos, fStays) << what;
    }
}

TEST_F(CardTableTest, WhoHasNoCoinsForChipsIsAskedOnce) {
    constexpr int kHands = 3;
    const auto page = stage2d()->addChild(runtime::make<runtime::Sprite>());  // that he reads meanwhile
    page->graphics().beginFill(0);
    page->graphics().drawRect(0, 0, 990, 658);
    for (int hand = 0; hand < kHands; ++hand) {
        table->playerOutOfChips();
        step(20000);
    }
    const std::string seen = runtime::Inspector::tree(*stage), title = LS("poker.noCoins").toString();
    EXPECT_NE(seen.find(title), seen.npos);
    EXPECT_EQ(seen.find(title), seen.rfind(title));

    // The menu opens over the next question, which waits at the table however many hands end.
    stage->click(runtime::Script::find(*stage, LS("poker.getCoins").toString())->at);
    for (int hand = 0; hand < kHands; ++hand) {
        EXPECT_NE(runtime::Inspector::tree(*stage).find(LS("poker.noChips").toString()), seen.npos) << hand;
        EXPECT_EQ(stage->objectAt({495, 330}), page.get()) << hand;
        table->playerOutOfChips();
        step(20000);
    }
}

TEST(PokerChipDisplayTest, Stacks) {
    PokerChipDisplay chips;
    chips.setConstants(2, 1, 1, 0.5, 0.5, 10, {1, 5, 25, 100, 500, 1000});
    chips.calculateChipDisplay(1234);
    EXPECT_EQ(chips.leftStackArray(), (Amounts{500, 100, 100, 100, 100}));
    EXPECT_EQ(chips.rightStackArray(), (Amounts{100, 5, 1, 1, 1}));
    chips.calculateChipDisplay(7);
    EXPECT_EQ(chips.backStackArray(), (Amounts{1, 1, 1, 1}));
    EXPECT_EQ(chips.rightStackArray(), (Amounts{1}));
}

}  // namespace
}  // namespace zantalia

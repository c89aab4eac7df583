#include "client/slots/SlotLines.h"
#include "client/slots/ziziruraz/ZizirUraz.h"
#include "client/slots/vodedudo/VodedudoJackpot.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

struct Host : ISlotHost {
    bool isTournament() const override { return false; }
    double credits() const override { return purse; }
    bool canAffordBet(double total) const override { return purse >= total; }
    double getProgressive() const override { return 500; }
    int getTotalSlotPlays() const override { return 1; }
    void playSlotMachine(int, int bet, bool progressive) override {
        log += "play " + std::to_string(bet) + (progressive ? "! " : " ");
    }
    void powerUp(SlotPowerUp::Action action) override { log += "ask " + std::to_string(action) + " "; }
    void buyJackpotTokens(int, int) override {}
    void popUpWinnings(double winnings, bool) override { log += "so far " + std::to_string(int(winnings)) + " "; }
    void hideWinnings() override {}
    void animateChipsWon(double winnings, bool fJackpot) override {
        log += "won " + std::to_string(int(winnings)) + (fJackpot ? "! " : " ");
    }
    void showBonusGame(const Ref<BonusGame>& game) override {
        log += "game ";
        shown = game;
        stage->addChild(game);
    }
    void popUpNoCoins() override { log += "broke "; }
    void popUpTourneyEntryComplete() override {}
    void onSpinsComplete() override { log += "over "; }

    double purse = 1000;
    std::string log;
    Ref<BonusGame> shown;
    runtime::Container* stage = nullptr;
};

struct SlotMachineTest : UiTest {
    SlotMachineTest() {
        host.stage = stage2d();
        machine = runtime::make<VodedudoJackpot>();
        machine->setParentFrame(host);
        stage2d()->addChild(machine);
        SlotMachineDetails details;
        details.betRangesText = "1,5,10|100";
        for (int reel = 0; reel < 5; ++reel) details.samples.push_back({reel, "4,5,6,7,8,9,1,13,25"});
        machine->updateSlotMachineFromMessage(details, 1);
        machine->setUIEnabled(true);
    }
    static DataSpinResult spin(int coins, int type = 0, int amount = 0) {
        DataSpinResult result;
        result.multiplier = 1;
        for (int reel = 0; reel < 5; ++reel) result.rgreel.push_back({reel, "4,5,6"});
        if (coins) {
            DataPayline line;
            line.amount = coins;
            line.patternLength = 3;
            result.winningPaylines.push_back(line);
        }
        if (type) {
            DataScatter scatter;
            scatter.type = type;
            scatter.amount = amount;
            result.winningScatters.push_back(scatter);
        }
        return result;
    }
    void answer(std::vector<DataSpinResult> spins) {
        SlotMachinePlay play;
        play.spinResults = std::move(spins);
        machine->completeReelSpin(play);
    }

    Host host;
    Ref<SlotMachine> machine;
};

TEST_F(SlotMachineTest, FreeSpinsFollowByThemselvesAndAllIsPaidAtTheEnd) {
    machine->setJackpotTokens(2);
    machine->onPressSpin();
    machine->onPressSpin();  // too soon
    answer({spin(10, DataPayout::TYPE_SPINS, 3), spin(0), spin(40), spin(0, DataPayout::TYPE_JACKPOT, 500)});
    step(25000);
    EXPECT_EQ(host.log, "play 10 so far 10 so far 10 so far 50 won 550! over ");
    EXPECT_FALSE(machine->isSpinning());
    EXPECT_EQ(machine->getJackpotTokens(), 0);  // each free spin takes one, while there are some
}

TEST_F(SlotMachineTest, TheSafeComesBeforeTheDrawersAndEachOnce) {
    machine->onPressSpin();
    DataSpinResult both = spin(10, DataPayout::TYPE_RETENTION, 25);
    both.winningScatters.push_back(spin(0, DataPayout::TYPE_BONUS_GAME, 1).winningScatters[0]);
    answer({both});
    step(8000);
    EXPECT_EQ(host.log, "play 10 so far 10 ask 2 ");
    machine->onPowerUp({.action = 2, .coins = 300, .jackpot = 15000, .prizeRank = 0});
    host.shown->animateOut();
    step(2500);
    EXPECT_EQ(host.log, "play 10 so far 10 ask 2 game so far 310 ask 1 ");
    machine->onPowerUp({.action = 1, .coins = 1000, .kind = 1, .multiplier = 2});
    host.shown->animateOut();
    step(2500);
    EXPECT_EQ(host.log, "play 10 so far 10 ask 2 game so far 310 ask 1 game won 2310 over ");
}

TEST_F(SlotMachineTest, AfterARefusalOneMayPlayAgainAndBetsFitThePurse) {
    machine->onPressSpin();
    step(3000);
    machine->stopReels();
    host.purse = 50;
    machine->setChipCount(host.purse);
    machine->onPressSpin();
    EXPECT_EQ(host.log, "play 10 over play 5 ");
    host.purse = 5;
    answer({spin(0)});
    step(5000);
    EXPECT_EQ(host.log, "play 10 over play 5 over broke ");
    EXPECT_FALSE(machine->isSpinning());
}

// As long as two scatters leave room for a third, the rest of the reels keep the player waiting.
TEST_F(SlotMachineTest, ReelsStopFromTheLeftAndWaitForTheThirdScatter) {
    const auto timeOf = [&](const char* reels) {
        machine->onPressSpin();
        DataSpinResult result = spin(0);
        for (int reel = 0; reel < 2; ++reel) result.rgreel[std::size_t(reel)].symbols = reels;
        answer({result});
        int steps = 0;
        for (; machine->isSpinning() && steps < 200; ++steps) step(100);
        return steps * 100;
    };
    EXPECT_NEAR(timeOf("4,5,6"), 600 + 5 * 250 + 400, 250);
    EXPECT_NEAR(timeOf("4,1,6"), 600 + 2 * 250 + 3 * 1600 + 400, 250);
}

}  // namespace
}  // namespace zantalia

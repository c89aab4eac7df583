#include "client/slots/SlotMachine.h"

#include "client/slots/SlotLines.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

struct Host : ISlotHost {
    bool canAffordBet(double total) const override { return purse >= total; }
    double coins() const override { return purse; }
    void play(int, int bet, bool fForJackpot) override {
        log += "play " + std::to_string(bet) + (fForJackpot ? "! " : " ");
    }
    void askBonus(SlotPowerUp::Action action) override { log += "ask " + std::to_string(action) + " "; }
    void buyTokens() override {}
    void noCoins() override { log += "broke "; }
    void showWinnings(double winnings, double) override { log += "won " + std::to_string(int(winnings)) + " "; }
    void hideWinnings() override {}
    void spinOver() override { log += "over "; }
    void wonJackpot(double) override { log += "jackpot "; }
    bool fSpinsItself() const override { return false; }
    bool isTournament() const override { return false; }
    void showBonusGame(const Ref<BonusGame>& game) override {
        log += "game ";
        shown = game;
        stage->addChild(game);
    }
    double purse = 1000;
    std::string log;
    Ref<BonusGame> shown;
    runtime::Container* stage = nullptr;
};

struct SlotMachineTest : UiTest {
    SlotMachineTest() {
        host.stage = stage2d();
        machine = runtime::make<SlotMachine>(SlotTheme::VodedudoJackpot(), host);
        stage2d()->addChild(machine);
        SlotMachineDetails details;
        details.betRangesText = "1,5,10";
        for (int reel = 0; reel < 5; ++reel) details.samples.push_back({reel, "4,5,6,7,8,9,1,13,25"});
        machine->setDetails(details);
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
    machine->onPressSpin(false);
    machine->onPressSpin(false);  // too soon
    answer({spin(10, DataPayout::TYPE_SPINS, 2), spin(0), spin(40)});
    step(20000);
    EXPECT_EQ(host.log, "play 10 won 50 over ");
    EXPECT_FALSE(machine->isSpinning());
}

TEST_F(SlotMachineTest, TheSafeComesBeforeTheDrawersAndEachOnce) {
    machine->onPressSpin(false);
    DataSpinResult both = spin(10, DataPayout::TYPE_RETENTION, 25);
    both.winningScatters.push_back(spin(0, DataPayout::TYPE_BONUS_GAME, 1).winningScatters[0]);
    answer({both});
    step(8000);
    EXPECT_EQ(host.log, "play 10 ask 2 ");
    machine->onBonusResult({.action = 2, .coins = 300, .jackpot = 15000, .prizeRank = 0});
    host.shown->animateOut();
    step(2000);
    EXPECT_EQ(host.log, "play 10 ask 2 game ask 1 ");
    machine->onBonusResult({.action = 1, .coins = 1000, .kind = 1, .multiplier = 2});
    host.shown->animateOut();
    step(2000);
    EXPECT_EQ(host.log, "play 10 ask 2 game ask 1 game won 2310 over ");
}

TEST_F(SlotMachineTest, AfterARefusalOneMayPlayAgainAndBetsFitThePurse) {
    machine->onPressSpin(false);
    step(3000);
    machine->giveUp();
    host.purse = 50;
    machine->onPressSpin(false);
    EXPECT_EQ(host.log, "play 10 over broke ");
    host.purse = 5;
    answer({spin(0)});  // comes late
    step(5000);
    EXPECT_FALSE(machine->isSpinning());
}

}  // namespace
}  // namespace zantalia

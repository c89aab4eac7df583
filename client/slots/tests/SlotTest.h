#pragma once
#include "client/slots/BonusGame.h"
#include "client/slots/SlotMachine.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {

// Holds the money, and notes what the machine asks of it.
struct SlotHost : ISlotHost {
    bool isTournament() const override { return fTourney; }
    double credits() const override { return purse; }
    bool canAffordBet(double total) const override { return purse >= total; }
    double getProgressive() const override { return 500; }
    bool isTimeToOfferTokens() override { return false; }
    bool canSend() const override { return fLine; }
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
    void payChips(double winnings) override { log += "paid " + std::to_string(int(winnings)) + " "; }
    void showBonusGame(const Ref<BonusGame>& game) override {
        log += "game ";
        shown = game;
        stage->addChild(game);
    }
    void popUpNoCoins() override { log += "broke "; }
    void popUpTourneyEntryComplete() override {}
    void onSpinsComplete() override { log += "over "; }

    double purse = 1000;
    bool fTourney = false, fLine = true;
    std::string log;
    Ref<BonusGame> shown;
    runtime::Container* stage = nullptr;
};

// A machine whose server is the test itself.
struct SlotTest : UiTest {
    SlotTest() { host.stage = stage2d(); }

    // Reels that show an ace, a king and a queen, and what they brought.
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

    SlotHost host;
    Ref<SlotMachine> machine;
};

}  // namespace zantalia

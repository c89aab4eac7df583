#pragma once
#include <map>

#include "client/assets/SADLoader.h"
#include "client/slots/DataSlotMachine.h"
#include "client/slots/SlotMachine.h"
#include "client/slots/multislot/IEmbeddedGame.h"

namespace runtime {
class HttpRequest;
}

namespace zantalia {

// The place on the cabinet where games of others are played: it loads one, answers what it asks for, and takes its bets
// to the server like those of any machine. The game draws everything itself.
class MultislotMachine : public SlotMachine, public IEmbeddingHost {
public:
    struct Loading {
        Callback<void()> loaded;
        Callback<void(double part)> progress;
        Callback<void()> failed;
    };
    MultislotMachine();
    ~MultislotMachine() override;
    void loadSlotMachine(const std::string& address, const DataMultislotMachine& game, const Loading& loading);

    bool isMultislot() const override { return true; }
    void updateSlotMachineFromMessage(const SlotMachineDetails& details, int betRange) override;
    void setTournamentUI(bool fTournament) override;
    void setChipCount(double chips, bool animate = true) override;
    void onPressSpin() override;
    void onPowerUp(const SlotPowerUp& result) override;
    void stopReels() override;
    int getBet() const override { return msBet_; }
    int getPaylines() const override { return msPaylines_; }
    void prepareForUnload(const Callback<void()>& onReady) override;

    // --- for the game ---
    void GameAction(const std::string& game, const std::string& page, const std::string& data) override;
    void ReadyForUnload() override;
    void PlaceYourBets() override;
    bool CanAfford(double bet) const override { return frame().canAffordBet(bet); }
    void InsufficientFunds() override;

private:
    using Form = std::map<std::string, std::string>;
    void onLoaded();
    void getLangXml(const Form& data);
    void spin(const Form& data);
    void bonusRound(const Form& data);
    void answer(const std::string& text);
    void animateNextResult(bool fSpedUp) override;

    Ref<SADLoader> gameLoader_;
    Ref<IEmbeddedGame> slotmachine_;
    Ref<runtime::HttpRequest> words_;
    DataMultislotMachine game_;
    Loading loading_;
    Callback<void()> onUnloadReady_;
    std::string details_, bonus_;  // as the server told them
    int msPaylines_ = 1, msBet_ = 1;
    double coins_ = 0;
    double won_ = 0, bonusWon_ = 0;  // in this play
};

}  // namespace zantalia

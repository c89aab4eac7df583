#pragma once
#include <set>

#include "client/poker/GatewayZantalia.h"
#include "client/poker/PokerGameCore.h"
#include "client/poker/PokerMessaging.h"
#include "client/poker/PokerState.h"
#include "runtime/Sprite.h"

namespace zantalia {

class PokerMessageReceivedEvent;
class ZantaliaUserEnterEvent;
class ZantaliaUserExitEvent;

// The controller of a card table: takes what the server sends, hands the screen a snapshot for each batch, and sends
// what the player does.
class ZantaliaPokerCore : public runtime::Sprite, public IPokerReceiver {
public:
    using People = std::set<std::int32_t>;
    void setup(const Ref<GatewayZantalia>& gateway, People present = {});
    void onRoomReveal();
    void onMyEntry();
    void end();
    const People& present() const { return present_; }

    // --- for the screen ---
    void pokerCall() { act(0, 0); }
    void pokerFold() { act(0, 1); }
    void pokerRaise(int amount) { act(amount, 0); }
    void pokerAutoplay(const std::string& kind, const PokerState& state);
    void getSeatsForBuyin();
    void checkBackIn();
    void buyinNextRound() { fBuyinNextRound_ = true; }
    bool getBuyinNextRound() const { return fBuyinNextRound_; }
    void buyinCheck();
    void playerOutOfChips();
    void clearTimeout();
    void leaveTable();
    void moveTorch();
    void hideTorch() { gateway_->setTorch(-1); }
    void setTorchFrame(int frame) { gateway_->setTorchFrame(frame); }
    void playSound(const std::string& name) { gateway_->playSound(name); }
    void playAnimation(const std::string& name, int userid) { gateway_->playAnimation(name, userid); }
    void showVolcano() { gateway_->showVolcano(); }
    void updateAvatarLocations();
    void clearRound();
    void clearHand() { game_->clearHand(); }
    int getDefaultBuyin() const { return game_->currentTable.defaultBuyin; }
    bool isForCoins() const { return game_->underAgeMode == 0; }
    int playerStake() const { return game_->playerStake(); }
    int playerMinipot() const { return game_->playerMinipot(); }
    int playerSeat() const { return game_->playerSeat(); }
    bool currentlyShowingTimeoutUI() const { return fTimeoutWindow_; }

    // --- IPokerReceiver ---
    void sessionReceived(int userID, const std::string& userName) override;
    void tableDataReceived(int tableID, int smallBlind, int defaultBuyin, int mode) override;
    void seatsAvailableReceived(const std::vector<runtime::Xml>& seats) override;
    void playerDataReceived(int userID, const std::string& playerName, int seat, int minipot, int stake,
                            const std::string& clientStatus, const std::string& gameStatus) override;
    void playerActionReceived(int userID, int raise, int fold, int call, int allin) override;
    void playerLeftReceived(int userID, int seat) override { game_->playerLeftReceived(userID, seat); }
    void roundDataReceived(int dealer, int currentRound) override;
    void turnDataReceived(int inTurn, int pot, int timeout, int currentRound) override;
    void yourCardsReceived(const Cards& cards) override { game_->yourCardsReceived(cards); }
    void communityCardsReceived(const Cards& cards) override { game_->communityCardsReceived(cards); }
    void validTurnsDataReceived(int timeout, int call, int minRaise, int maxRaise, int step, int allin) override;
    void showdownReceived(int userID, int rank, const Cards& cards, const Cards& hand, int numRelevant,
                          int pot) override;
    void resultReceived(int userID, int take, int minipot) override { game_->resultReceived(userID, take, minipot); }
    // No table asks for these two.
    void gameMessageReceived(int, const std::string&, int, int, const std::vector<PokerGameTable>&) override {}
    void resetGame() override {}
    void playerTimedOut() override;
    void outOfChipsMessageReceived() override { fOutOfChips_ = true; }
    void loginFailed(const std::string& text) override { serverError(text); }
    void serverError(const std::string& text) override;

private:
    void messageReceived(PokerMessageReceivedEvent& event);
    void handleBatch(const std::string& text);
    void userEnterReceived(ZantaliaUserEnterEvent& event);
    void userExitReceived(ZantaliaUserExitEvent& event);
    void seatAvatars(std::optional<std::int32_t> only);
    void act(int raise, int fold);
    void doBuyin();
    void timeoutUpdateFunction(int ticks, int total);
    void onTimeout();
    void stopAllTimers();

    Ref<GatewayZantalia> gateway_;
    Ref<PokerGameCore> game_;
    Ref<ZantaliaPokerGameUI> screen_;
    PokerMessaging messaging_{*this};
    Ref<runtime::Timer> autoBoot_, cashOut_;
    People present_, placed_;
    PokerState::Actions actions_;
    bool fMoneySpent_ = false, fOutOfChips_ = false, fNewRound_ = false;
    int lastRound_ = -1;
    bool fRevealed_ = false, fBuyinShown_ = false, fBuyinComplete_ = false, fTimesUpPlayed_ = false,
         fTimeoutWindow_ = false, fBuyinNextRound_ = false;
};

}  // namespace zantalia

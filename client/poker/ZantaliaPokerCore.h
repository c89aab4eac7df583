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
class ZantaliaPokerCore : public runtime::Sprite {
public:
    using People = std::set<int>;
    void setup(const Ref<GatewayZantalia>& gateway, People present = {}, bool fHadSeat = false);
    void onRoomReveal();
    void onMyEntry();
    void end();
    const People& present() const { return present_; }
    bool hasSeat() const { return fHadSeat_ || playerSeat() >= 0; }

    // --- for the screen ---
    void pokerCall() { act(0, 0); }
    void pokerFold() { act(0, 1); }
    void pokerRaise(int amount) { act(amount, 0); }
    void pokerAutoplay(const std::string& kind, const PokerState& state);
    void getSeatsForBuyin();
    void checkBackIn();
    void buyinNextRound() { fBuyinNextRound_ = true; }
    // New chips count only once that is over.
    bool playsHand() const { return game_->currentRound >= 0 && game_->playerStatus() > poker::Player::kWaiting; }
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
    runtime::Sprite& pages() const { return gateway_->pages(); }
    void updateAvatarLocations();
    void clearRound();
    void clearHand() { game_->clearHand(); }
    int getDefaultBuyin() const { return game_->currentTable.defaultBuyin; }
    bool isForCoins() const { return game_->underAgeMode == 0; }
    int playerStake() const { return game_->playerStake(); }
    int playerMinipot() const { return game_->playerMinipot(); }
    int playerSeat() const { return game_->playerSeat(); }
    bool currentlyShowingTimeoutUI() const { return fTimeoutWindow_; }

    // --- what the table tells ---
    void apply(const poker::Login& news);
    void apply(const poker::FreeSeats& news);
    void apply(const PokerStatus& action);
    void apply(const poker::Round& news);
    void apply(const poker::Turn& news);
    void apply(const poker::ShownCards& news);
    void apply(const poker::TurnTimeout& news);
    void apply(const poker::OutOfChips&) { fOutOfChips_ = true; }
    void apply(const poker::Error& news);
    void apply(const auto& news) { game_->apply(news); }

private:
    void messageReceived(PokerMessageReceivedEvent& event);
    void handleBatch(const std::string& text);
    template <class... News>
    void parsePokerMessage(const runtime::Xml& message);
    void userEnterReceived(ZantaliaUserEnterEvent& event);
    void userExitReceived(ZantaliaUserExitEvent& event);
    void seatAvatars(std::optional<int> only);
    void act(int raise, int fold);
    void doBuyin();
    void sitDown();
    void timeoutUpdateFunction(int ticks, int total);
    void onTimeout();
    void stopAllTimers();
    void tellStoodUp(const runtime::Callback<void()>& then = {});

    Ref<GatewayZantalia> gateway_;
    Ref<PokerGameCore> game_;
    Ref<ZantaliaPokerGameUI> screen_;
    PokerMessaging messaging_;
    Ref<runtime::Timer> autoBoot_, cashOut_;
    People present_, placed_;
    PokerState::Actions actions_;
    bool fMoneySpent_ = false, fOutOfChips_ = false, fNewRound_ = false;
    int lastRound_ = -1;
    bool fRevealed_ = false, fBuyinShown_ = false, fBuyinComplete_ = false, fTimesUpPlayed_ = false,
         fTimeoutWindow_ = false, fBuyinNextRound_ = false;
    bool fHadSeat_ = false;  // before his line broke
};

}  // namespace zantalia

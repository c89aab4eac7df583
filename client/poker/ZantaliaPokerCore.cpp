/*
 * Runs the player's side of the card table between the gateway, the game model and the screen.
 * Each batch from the server is applied to game_ message by message, and then the screen is given
 * the result once. Sitting down takes several rounds of seat news, steered by fRevealed_,
 * fBuyinShown_ and fBuyinComplete_. The player's actions and his timeouts go back through
 * messaging_ and the gateway. setup must come first, as it makes the game, timers and screen which
 * the other methods use without a check.
 */
#include "client/poker/ZantaliaPokerCore.h"

#include "client/boot/Interface.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/time/Time.h"
#include "client/diag/Output.h"
#include "client/poker/PokerEvents.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/ui/DialogBase2.h"
#include "client/world/WorldDataStore.h"

namespace zantalia {

using runtime::Listener;
using runtime::make;
using runtime::Xml;

static constexpr double kPatienceWithPlayer = 2 * kMinutes;

void ZantaliaPokerCore::setup(const Ref<GatewayZantalia>& gateway, People present, bool fHadSeat) {
    gateway_ = gateway;
    present_ = std::move(present);
    fHadSeat_ = fHadSeat;
    messaging_.setTableID(0);
    game_ = make<PokerGameCore>(PokerGameCore::Countdown(this, &ZantaliaPokerCore::timeoutUpdateFunction));
    gateway_->listen(PokerMessageReceivedEvent::MESSAGE, this, &ZantaliaPokerCore::messageReceived);
    gateway_->listen(ZantaliaUserEnterEvent::ENTER, this, &ZantaliaPokerCore::userEnterReceived);
    gateway_->listen(ZantaliaUserExitEvent::EXIT, this, &ZantaliaPokerCore::userExitReceived);
    // Both timers end the same way: he leaves the table and is told so. autoBoot_ runs after a
    // missed turn, cashOut_ after he has run out of chips.
    const Listener expired(this, [this] {
        leaveTable();
        tellStoodUp();
    });
    autoBoot_ = make<runtime::Timer>(kPatienceWithPlayer, 1, expired);
    cashOut_ = make<runtime::Timer>(kPatienceWithPlayer, 1, expired);
    screen_ = make<ZantaliaPokerGameUI>();
    screen_->setup(*this);
    addChild(screen_);
    screen_->addActivity("Setup Called");
    gateway_->setUIPoker(screen_.get());
}

// --- what the server sends ---

void ZantaliaPokerCore::messageReceived(PokerMessageReceivedEvent& event) {
    // An exception ends the batch, but messages applied before it stay applied. fNewRound_ also
    // stays set then, so a later batch can still tell the screen.
    try {
        handleBatch(event.messageContents);
    } catch (const std::exception& error) {
        screen_->addActivity("GATEWAY ERROR: " + event.messageContents);
        Output::warn(std::string("Card table: ") + error.what());
    }
}

// A type that nobody knows is passed over.
template <class... News>
void ZantaliaPokerCore::parsePokerMessage(const Xml& message) {
    // The fold below compares this type with each News in the list, and reads and applies the one
    // that matches.
    const std::string type = message["type"];
    ((type == News::kType ? apply(poker::read<News>(message)) : void()), ...);
}

void ZantaliaPokerCore::handleBatch(const std::string& text) {
    // These two belong to one batch. fNewRound_ is cleared at the end instead, once the screen has
    // had it.
    fMoneySpent_ = fOutOfChips_ = false;
    const Xml batch = Xml::parse(text);
    if (!batch) throw std::runtime_error("no XML");
    screen_->addMessaging("\n\n\n\n" + text);
    actions_.clear();
    const std::vector<Xml> messages = batch.children("message");
    // Actions are gathered in a pass of their own, wherever they stand in the batch, before the
    // other news changes the game.
    for (const Xml& message : messages) parsePokerMessage<PokerStatus>(message);
    bool fTurn = false;
    for (const Xml& message : messages) {
        parsePokerMessage<poker::Login, poker::TableNews, poker::FreeSeats, poker::PlayerNews, poker::PlayerLeft,
                          poker::Round, poker::Turn, poker::YourCards, poker::CommunityCards, poker::ValidTurns,
                          poker::ShownCards, poker::Result, poker::TurnTimeout, poker::OutOfChips, poker::Error>(
            message);
        fTurn |= message["type"] == poker::Turn::kType;
    }
    if (!messages.empty()) screen_->updateGraphics(*game_, fMoneySpent_, fNewRound_, actions_, fTurn, fOutOfChips_);
    fNewRound_ = false;
}

void ZantaliaPokerCore::apply(const poker::Login& news) {
    game_->initializePlayer(news.userID, news.userName);
    // The messaging needs the player's ID before the request below is made.
    messaging_.setPlayerID(news.userID);
    messaging_.setSessionID(std::to_string(news.userID));
    gateway_->sendPokerMessage(messaging_.requestTableInformation());
    screen_->addActivity("Session received: " + std::to_string(news.userID));
}

void ZantaliaPokerCore::apply(const PokerStatus& action) {
    const bool fOwn = action.playerID == game_->playerID();
    fMoneySpent_ = action.costsChips();
    if (action.kind() == PokerStatus::Kind::Fold && !fOwn) playSound("fold");
    if (action.kind() == PokerStatus::Kind::Raise && !fOwn) playSound("raise");
    actions_.push_back(action);
}

void ZantaliaPokerCore::apply(const poker::Round& news) {
    game_->apply(news);
    // Only a change of number begins a round, so a repeated message does nothing. clearRound sets
    // lastRound_ to -1, which lets the next hand begin with any round.
    if (std::exchange(lastRound_, news.currentRound) != news.currentRound) fNewRound_ = true;
}

void ZantaliaPokerCore::apply(const poker::Turn& news) {
    game_->apply(news);
    // Lets the warning sound play once more, for this turn.
    fTimesUpPlayed_ = false;
}

void ZantaliaPokerCore::apply(const poker::ShownCards& news) {
    game_->apply(news);
    // Stays set until clearRound.
    screen_->fInShowdown = true;
    screen_->setTotalPotText(news.pot);
    game_->clearCards();
}

void ZantaliaPokerCore::apply(const poker::Error& news) {
    const std::string& text = news.error;
    // Too few coins is something the player can be shown in a window; any other error goes to the
    // output.
    for (const char* poor : {"do not have enough coins to buy", "do not have enough coins to rebuy"}) {
        const std::size_t at = text.find(poor);
        if (at != text.npos && at > 0)
            return SpriteFirstOutOfCoins::show({screen_.get(), &ZantaliaPokerGameUI::showCantBuyinWindow});
    }
    Output::warn("ZantaliaPokerCore::ERROR::" + text, true);
}

// --- sitting down ---

void ZantaliaPokerCore::onRoomReveal() {
    // Must be set before the seats are asked for, because the seat news won't show the buy-in
    // without it.
    fRevealed_ = true;
    present_.insert(Interface::userID());  // he was there before the table
    for (const int id : present_) gateway_->hideStanding(id);
    getSeatsForBuyin();
}

// The room may have shown before the connection was back: nobody heard what the table was asked then.
void ZantaliaPokerCore::onMyEntry() {
    // Before the reveal onRoomReveal will ask anyway, and once the buy-in is shown there is
    // nothing to repeat.
    if (!fRevealed_ || fBuyinShown_) return;
    gateway_->hideStanding(Interface::userID());
    getSeatsForBuyin();
}

void ZantaliaPokerCore::getSeatsForBuyin() {
    WorldDataStore::addItem("pokerbuyin", game_->playerID());
    screen_->addActivity("Get seats again");
    gateway_->sendPokerMessage(messaging_.requestTableInformation());
}

void ZantaliaPokerCore::apply(const poker::FreeSeats& news) {
    game_->apply(news);
    screen_->addActivity("Seats available received: " + std::to_string(news.seat.size()));
    // Seat news can come many times, and the flags decide which step it triggers: taking up an old
    // seat, showing the buy-in, or buying in with the chosen chips.
    if (!fBuyinComplete_ && game_->playerSeat() >= 0) {  // he sat here before his line broke for a moment
        fBuyinShown_ = fBuyinComplete_ = true;
        sitDown();
        screen_->showRebuy();
    } else if (!fBuyinShown_) {
        screen_->addActivity("Info is null, show buyin");
        screen_->addActivity(fRevealed_ ? "Room revealed; showing buyin" : "Waiting to show buyin");
        // fBuyinShown_ is still false here, so the seat news after the reveal comes through this
        // branch again.
        if (!fRevealed_) return;
        fBuyinShown_ = true;
        const runtime::Callback<void()> askForChips(screen_.get(), &ZantaliaPokerGameUI::showBuyin);
        // If he had a seat before, he is told first that he lost it, and the buy-in follows when
        // that box closes. The exchange makes sure he is told once.
        std::exchange(fHadSeat_, false) ? tellStoodUp(askForChips) : askForChips();
    } else if (!fBuyinComplete_ && screen_->getChipBuyinCount() >= 0) {
        screen_->addActivity("Buy in amount: " + std::to_string(screen_->getChipBuyinCount()));
        doBuyin();
        fBuyinComplete_ = true;
    }
}

void ZantaliaPokerCore::doBuyin() {
    const auto& free = game_->currentTable.seatAvailableArray;
    // The first free seat is taken; -1 means there is none, and then no buy-in is sent.
    const int seat = free.empty() ? -1 : free.front(), mode = game_->underAgeMode;
    screen_->addActivity("Buyin to seat: " + std::to_string(seat) + " mode: " + std::to_string(mode));
    sitDown();
    if (seat == -1) return;
    gateway_->sendPokerMessage(messaging_.playerBuyin(game_->playerName(), seat, screen_->getChipBuyinCount()));
}

void ZantaliaPokerCore::sitDown() {
    if (isForCoins()) {
        screen_->showCashOut();
        gateway_->hideExitButton();
    }
    if (stage()) screen_->stageReady();
}

void ZantaliaPokerCore::userEnterReceived(ZantaliaUserEnterEvent& event) {
    present_.insert(event.userID);
    // Others wait until the screen has its seats ready; updateAvatarLocations places those who
    // came earlier.
    if (event.userID == game_->playerID() || screen_->seatArrayReady) seatAvatars(event.userID);
}

void ZantaliaPokerCore::updateAvatarLocations() { seatAvatars(std::nullopt); }

void ZantaliaPokerCore::seatAvatars(std::optional<int> only) {
    for (const auto& player : game_->playerArray) {
        const int id = player->playerID;
        const int spot = screen_->positionOf(player->playerSeat);
        // The insert must stay last: it marks the player as placed, and would do so wrongly if a
        // test after it failed. Its second is false for somebody already placed, who is not moved
        // again.
        if (spot < 0 || (only && *only != id) || !present_.contains(id) || !placed_.insert(id).second) continue;
        gateway_->setCharacter(id, spot);
        screen_->addActivity(
            (only ? "UserEnter: " : "UpdateAvatar: ") + std::to_string(id) + " placed at: " + std::to_string(spot));
    }
}

void ZantaliaPokerCore::userExitReceived(ZantaliaUserExitEvent& event) {
    present_.erase(event.userID);
    // Forgotten here, so that he is placed afresh if he comes back.
    placed_.erase(event.userID);
    screen_->addActivity("User Exit: " + std::to_string(event.userID));
    if (event.userID == game_->playerID()) stopAllTimers();
}

// --- what the player does ---

void ZantaliaPokerCore::act(int raise, int fold) {
    // The countdown must stop and the seat be cleared before the action goes out, or his time
    // could still run out on a turn he has played.
    game_->resetTimeout();
    game_->clearSeat();
    gateway_->sendPokerMessage(messaging_.sendPlayerAction(raise, fold));
    gateway_->addVesk();
}

void ZantaliaPokerCore::pokerAutoplay(const std::string& kind, const PokerState& state) {
    // A check that would cost chips becomes a fold: with callAmount 0 this sends raise 0 and fold
    // 0, with 30 it sends fold 1.
    if (kind == "buttonCheck") return act(0, state.callAmount == 0 ? 0 : 1);
    if (kind == "buttonCallAny") return act(0, 0);
    // allInAmount can include the call, which is no part of a raise. With 480 and a maximum raise
    // of 450, 450 is sent.
    if (kind == "buttonAllIn") return act(std::min(state.allInAmount, state.maxRaiseAmount), 0);
    gateway_->addVesk();
}

void ZantaliaPokerCore::timeoutUpdateFunction(int ticks, int total) {
    constexpr double kTimesUp = 0.8;
    const double part = double(ticks) / total;
    // Both seats are -1 when nobody is in turn and he isn't seated, hence the second test.
    const bool fOwn = game_->currentSeat == game_->playerSeat() && game_->playerSeat() >= 0;
    // His own turn also ends as soon as the screen shows the time as used up, even if ticks are
    // left.
    if (ticks == total || (fOwn && screen_->displayedTimeoutPercent(part) >= 1)) {
        if (!fOwn) return;
        // With nothing to pay he calls for free instead of timing out.
        if (game_->callAmount == 0) return screen_->clickCall();
        game_->resetTimeout();
        game_->clearSeat();
        gateway_->sendPokerMessage(messaging_.sendPlayerTimeout());
        onTimeout();
        return screen_->timeoutExpired();
    }
    screen_->timeoutUpdate(part);
    // The warning sounds once a turn, for him alone, from 0.8 of the time as the screen displays
    // it.
    if (ticks == 0 || fTimesUpPlayed_ || !fOwn || screen_->displayedTimeoutPercent(part) < kTimesUp) return;
    playSound("timesup");
    fTimesUpPlayed_ = true;
}

void ZantaliaPokerCore::apply(const poker::TurnTimeout&) {
    // The server's word may follow his own countdown, so onTimeout can run twice for one turn.
    if (game_->playerSeat() >= 0 && game_->currentSeat == game_->playerSeat()) onTimeout();
    screen_->timeoutExpired();
}

void ZantaliaPokerCore::onTimeout() {
    // The flag keeps a second timeout from opening another window, while the reset below gives him
    // the full two minutes again.
    if (!std::exchange(fTimeoutWindow_, true)) screen_->showTimeoutWindow();
    autoBoot_->reset();
    autoBoot_->start();
}

void ZantaliaPokerCore::clearTimeout() {
    // The next timeout may open its window again, and he is no longer due to be removed.
    fTimeoutWindow_ = false;
    autoBoot_->reset();
    screen_->closeTimeoutWindow();
}

// Others may end hand after hand meanwhile: his time runs from the first one.
void ZantaliaPokerCore::playerOutOfChips() {
    cashOut_->start();
    screen_->showOutOfChips();
    screen_->addActivity("Showing out of chips");
}

void ZantaliaPokerCore::checkBackIn() {
    // Both timers stop first, or he could be put out although he has come back.
    cashOut_->reset();
    autoBoot_->reset();
    gateway_->sendPokerMessage(messaging_.reBuyin(screen_->getChipCountRebuy()));
}

void ZantaliaPokerCore::buyinCheck() {
    // The exchange uses up the wish, so one request buys in once.
    if (!std::exchange(fBuyinNextRound_, false)) return;
    cashOut_->reset();  // he may have lost his last chips meanwhile
    gateway_->sendPokerMessage(messaging_.reBuyin(screen_->getChipCountRebuy()));
}

void ZantaliaPokerCore::stopAllTimers() {
    cashOut_->reset();
    autoBoot_->reset();
    game_->resetTimeout();
    screen_->stopRebuyinTimer();
}

void ZantaliaPokerCore::end() {
    stopAllTimers();
    screen_->closeDialogs();
}

void ZantaliaPokerCore::leaveTable() {
    // Stopped before leaving, so that no timer acts for a table he has left.
    stopAllTimers();
    gateway_->leaveTable();
}

// Who was away for minutes finds himself outside, or without a seat.
void ZantaliaPokerCore::tellStoodUp(const runtime::Callback<void()>& then) {
    const auto box = make<DialogMessageBox>(LS("poker.told.subject"), LS("poker.stoodUp"));
    box->listen("close", this, [then] { then(); });
    box->showModal();
}

void ZantaliaPokerCore::moveTorch() {
    const runtime::Callback<void()> done(screen_.get(), &ZantaliaPokerGameUI::torchComplete);
    // With fewer than two players the torch belongs to no seat, which -1 stands for.
    if (game_->playerArray.size() < 2) return gateway_->setTorch(-1, done);
    const int spot = screen_->positionOf(game_->currentSeat);
    // A seat without a place on the screen moves nothing, but the screen still gets its
    // torchComplete.
    if (spot < 0) return done();
    gateway_->setTorch(spot, done);
}

void ZantaliaPokerCore::clearRound() {
    screen_->fInShowdown = false;
    lastRound_ = -1;
}

}  // namespace zantalia

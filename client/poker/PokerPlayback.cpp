// The card table's screen: it plays the snapshots of the table, one after another.
#include "client/core/web/SystemLink.h"
#include "client/poker/ZantaliaPokerCore.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/ui/Kmoneylock.h"
#include "runtime/Meant.h"

namespace zantalia {

using poker::Player;
using runtime::make;

// Queues the snapshot and starts playback only when none is running; otherwise
// checkForNextPokerState reaches it once the snapshot being shown has gone through its stages.
// Entries stay in queue_ after they have been played, since current() and previous() look them up
// by index.
void ZantaliaPokerGameUI::updateGraphics(const PokerGameCore& game, bool fMoneySpent, bool fNewRound,
                                         const PokerState::Actions& actions, bool fHasTurn, bool fOutOfChips) {
    auto state = make<PokerState>();
    state->setup(game, fMoneySpent, fNewRound, actions, fHasTurn, this, fOutOfChips);
    queue_.push_back(state);
    if (!fPlaying_) checkForNextPokerState();
}

// currentState_ is negative until the first snapshot is played, and then there is nothing to
// return. The pointer is borrowed: queue_ owns the snapshot.
PokerState* ZantaliaPokerGameUI::current() const {
    return currentState_ < 0 ? nullptr : queue_[std::size_t(currentState_)].get();
}
const PokerState* ZantaliaPokerGameUI::previous() const {
    return currentState_ < 1 ? nullptr : queue_[std::size_t(currentState_) - 1].get();
}

// The step from one snapshot to the next. It is reached from updateGraphics, from the Idle stage,
// from snapshots that need no stages, and from the resultHold_ timer. The timer is reset first, so
// that a hold still running can't skip a snapshot later on.
void ZantaliaPokerGameUI::checkForNextPokerState() {
    resultHold_->reset();
    if (currentState_ + 1 < int(queue_.size())) {
        fPlaying_ = true;
        ++currentState_;
        return executeNextPokerState();
    }
    // With the flag cleared, the next updateGraphics starts playback itself.
    fPlaying_ = false;
    // Somebody who is left alone sees the table wait.
    PokerState* state = current();
    // When one player is left and the last snapshot had a winner, that snapshot is played again
    // without him, so that showHand draws the waiting table. Clearing winningPlayer also ends the
    // recursion: on the way back this condition returns.
    if (!state || state->playerArray.size() != 1 || !state->winningPlayer) return;
    state->winningPlayer = nullptr;
    executeNextPokerState();
}

void ZantaliaPokerGameUI::executeNextPokerState() {
    constexpr char kBets[] = "notifyBetPlaced?dBetsPlaced=7";
    // There must be a current snapshot: both callers see to that, one by advancing the index, the
    // other by testing for null.
    PokerState& state = *current();
    if (state.containsTurnMessage) fRaiseClicked_ = false;  // else somebody only came or went
    checkRebuyinFlash(state);
    if (state.playerArray.size() == 1) turnText_->setText(LS("poker.waitingForPlayers"));
    if (state.newRound) {
        if (state.playerStatus > Player::kWaiting) Kmoneylock::TexasHoldEm.lock(this);
        SystemLink::navigateTo(kBets);
    }
    if (!state.winningPlayer) return showHand(state);
    // A further snapshot with a winner is passed over once its result has been shown; showHand
    // clears the flag when play goes on.
    if (fResultShown_) return checkForNextPokerState();
    showResult(state);
}

// Turns a seat number of the table into a place on the screen, the index in shiftedSeats_. With
// own seat 4 of six the list is 4, 5, 0, 1, 2, 3, so seat 0 stands at position 2. The result is -1
// for a negative seat and while the list is empty.
int ZantaliaPokerGameUI::positionOf(int seat) const {
    const auto found = std::ranges::find(shiftedSeats_, seat);
    return found == shiftedSeats_.end() || seat < 0 ? -1 : int(found - shiftedSeats_.begin());
}

void ZantaliaPokerGameUI::showHand(PokerState& state) {
    const PokerState* before = previous();
    fResultShown_ = false;
    // Must come before the stage is chosen, because it sets fCardsRevealed_.
    showTableCards(state);
    if (state.newRound) {
        stage_ = Stage::ShowText;
        setAutoPlay(kManual);
    } else if (state.moneySpent) {
        // Only the first stage is picked here. A new round that also spent money begins with
        // ShowText, and findNextState leads on to the money and the cards.
        stage_ = Stage::ThrowMoney;
    } else if (fCardsRevealed_) {
        stage_ = Stage::ShowCards;
    } else {
        // The torch moves when the turn or the betting round has changed; without an earlier
        // snapshot to compare, it counts as moved.
        const bool fMoved =
            !before || before->currentSeat != state.currentSeat || before->currentRound != state.currentRound;
        stage_ = fMoved ? Stage::MoveTorch : Stage::Idle;
    }
    // Without a seat of one's own the list stays empty, positionOf gives -1 for everybody, and
    // showSeats leaves the seats hidden.
    shiftedSeats_.clear();
    if (const int own = controller_->playerSeat(); own != -1) {
        for (int i = 0; i < kSeats; ++i) shiftedSeats_.push_back((own + i) % kSeats);
        seatArrayReady = true;
        controller_->updateAvatarLocations();
    }
    setDealerIcon(state.dealerSeat);
    if (state.containsTurnMessage && state.currentSeat < 0) {
        // Everybody is all in, or has folded.
        turnText_->setText("");
        controller_->hideTorch();
    }
    showSeats(state);
    if (!fInShowdown) setNumber(*table_, "txtTotalPot", state.totalPot);
    autoPlay_->setVisible(false);
    countCashout();
    // Both seats may be -1, when nobody is in turn and the player has no seat, hence the test for
    // a seat.
    const bool fMyTurn = state.playerSeat >= 0 && state.playerSeat == state.currentSeat;
    // In one's own turn a snapshot without a turn message leaves the amount on the call button as
    // it was.
    if (!fMyTurn || state.containsTurnMessage) {
        textOf(*actions_, "txtCallAmount")->setText("");
        callChip_->setVisible(false);
    }
    if (fMyTurn && state.containsTurnMessage) {
        showMyTurn(state);
    } else if (state.playerMinipot > 0 && state.playerStatus != Player::kFolded) {
        fAutoPlayAllowed_ = true;
        autoPlay_->setVisible(buttons_ != Buttons::Animating && buttons_ != Buttons::Enabled);
    }
    // A player whose status isn't above 0 gets the drawn table but no stages; playback goes
    // straight on.
    if (state.playerStatus > 0) return doNextState();
    checkForNextPokerState();
}

// tableCards_ counts the cards already open. If it is 3 and the snapshot has 4, cards 0 to 2 are
// opened at once, card 3 stays on its back, and fCardsRevealed_ asks for the ShowCards stage to
// turn it.
void ZantaliaPokerGameUI::showTableCards(const PokerState& state) {
    static constexpr double kHeights[] = {324.5, 324.3, 324.1, 324.3, 324.5};
    const int count = int(state.communityCards.size());
    // A new hand begins with none; who came in late sees those that lie there.
    tableCards_ = std::min(tableCards_, count);
    for (int i = 0; i < kTableCards; ++i) {
        const std::string number = std::to_string(i);
        const Ref<Clip> card = partOf(*table_, "cardCommunity" + number);
        initCard(*card);
        // The heights matter only as differences from the first card: the middle one lies 0.4
        // higher than cardsTop_.
        card->setY(cardsTop_ + kHeights[i] - kHeights[0]);
        if (i >= tableCards_) continue;
        showMyCard(card.get(), state.communityCards[std::size_t(i)]);
        const Ref<Clip> flying = partOf(*table_, "communitySkew" + number);
        flying->stop();
        flying->setVisible(false);
    }
    fCardsRevealed_ = count > tableCards_;
    tableCards_ = count;
}

// On the backs of others' cards stands what they did.
static constexpr runtime::ColorTransform kBelowWords{.red = 0.5, .green = 0.5, .blue = 0.5};

// Puts every seat back to empty first, then fills those in playerArray, so a player who has left
// disappears without being named. The cards' scale and height are set anew too, so that nothing an
// animation did to them carries over.
void ZantaliaPokerGameUI::showSeats(PokerState& state) {
    for (Seat& seat : seats_) {
        seat.playerID = 0;
        for (const Ref<Clip>& card : seat.cards) {
            card->setVisible(false);
            card->setScale(1.51, 1.58);
            card->setY(110);
        }
        seat.cards[0]->setX(-51);
        partOf(*seat.clip, "mcResult")->setVisible(false);
        seat.clip->setVisible(false);
    }
    for (const auto& player : state.playerArray) {
        const int position = positionOf(player->playerSeat);
        if (position >= 0) showPlayer(state, position, *player);
    }
}

void ZantaliaPokerGameUI::showPlayer(PokerState& state, int position, const Player& player) {
    Seat& seat = seats_[std::size_t(position)];
    TextField* amount = textOf(*seat.clip, "txtRaiseAmount");
    const Ref<Clip> display = partOf(*seat.clip, "mcDisplay");
    const bool fInTurn = player.playerSeat == state.currentSeat;
    const int status = player.playerGameStatus;
    // The labels outlive a snapshot: within a hand they keep telling what a player did, until a
    // new round empties them.
    if (state.newRound) {
        seat.status->setText("");
        seat.status->setVisible(true);
        seat.raise->setVisible(false);
        amount->setVisible(false);
    }
    seat.playerID = player.playerID;
    const std::string name = player.playerNameDisplay();
    const LString turn = LS("poker.turnWithPlayer", name);
    // The player may have saved his character meanwhile, under another name.
    if (turnText_->text() == LS("poker.turnWithPlayer", seat.name->text()).toString()) turnText_->setText(turn);
    // Only now, because the comparison above still needs the old name from this label.
    seat.name->setText(FS(name));
    for (const Ref<Clip>& card : seat.cards) initCard(*card);
    // The blinds are told by their amount: with a small blind of 10, a minipot of 10 gets the
    // small blind's label and 20 the large one's. Once there is more than blinds on the table, no
    // such label is set.
    for (const int blind : {1, 2}) {
        if (!state.hasOnlyBlinds() || player.playerMinipot != blind * state.tableSmallBlind) continue;
        seat.status->setVisible(false);
        seat.raise->setText(LS(blind == 1 ? "poker.smallBlindShort" : "poker.largeBlindShort"));
        seat.raise->setVisible(true);
        setNumber(*seat.clip, "txtRaiseAmount", player.playerMinipot);
    }
    // Position 0 is the player's own seat, the only one whose cards are opened here.
    if (position == 0) {
        for (std::size_t i = 0; i < std::min<std::size_t>(2, state.yourCards.size()); ++i)
            showMyCard(seat.cards[i].get(), state.yourCards[i]);
    }
    if (status == Player::kWaiting) {
        seat.status->setText(LS("poker.waiting"));
        seat.status->setVisible(true);
        seat.raise->setVisible(false);
        amount->setVisible(false);
        display->gotoAndStop("waiting");
    } else {
        // Who has just come to a hand hears who plays in it, not what they did.
        if (seat.status->text() == LS("poker.waiting").toString())
            seat.status->setText(status == Player::kFolded ? FString(LS("poker.fold")) : FString());
        if (fInTurn) state.currentSeatShifted = position;
        if (fInTurn && state.containsTurnMessage) {
            display->gotoAndStop("turn");
            turnText_->setText(turn);
            seat.status->setText(LS("poker.turn"));
            seat.status->setVisible(true);
            seat.raise->setText("");
            amount->setText("");
        } else if (!fInTurn && status != Player::kFolded && status != Player::kGone) {
            display->gotoAndStop("normal");
        }
        for (const PokerStatus& action : state.playerStatusArray) {
            if (action.playerID == player.playerID) addPlayerStatus(position, action);
        }
    }
    // What was put in during this round is taken off the stake: 1000 with a minipot of 50 shows
    // 950.
    setNumber(*seat.clip, "txtStake", player.playerStake - player.playerMinipot);
    const bool fFolded = status == Player::kFolded, fCards = status != Player::kWaiting;
    for (const Ref<Clip>& card : seat.cards) {
        // Others' cards vanish when they fold; one's own stay, but pale.
        card->setVisible(fCards && (!fFolded || position == 0));
        card->setAlpha(fFolded ? 0.7 : 1);
        setMeant(*card, runtime::Meant::Pale, fFolded);
        if (position > 0) card->setColorTransform(kBelowWords);
    }
    seat.clip->setVisible(true);
}

void ZantaliaPokerGameUI::showMyTurn(PokerState& state) {
    controller_->playSound("turn");
    // A call amount of -1 leaves the buttons as they are.
    if (playByItself(state) || state.callAmount == -1) return;
    const bool fCheck = state.callAmount == 0;
    partOf(*actions_, "buttonCheck")->setVisible(fCheck);
    partOf(*actions_, "buttonCall")->setVisible(!fCheck);
    callChip_->setVisible(!fCheck);
    // A call can't cost more than the player has: 500 to call with 300 left shows 300.
    if (!fCheck) setNumber(*actions_, "txtCallAmount", std::min(state.callAmount, state.allInAmount));
}

// What the player chose beforehand answers one turn. Whose time ran out folds until he says that he is there.
bool ZantaliaPokerGameUI::playByItself(PokerState& state) {
    const std::string choice = getAutoPlaySelected();
    if (choice == kManual && !controller_->currentlyShowingTimeoutUI()) return false;
    const int call = state.callAmount, most = std::min(state.allInAmount, state.maxRaiseAmount);
    // Tells the MoveTorch stage not to enable the buttons for a turn that has been answered
    // already.
    state.bAutoPlayed = true;
    setAutoPlay(kManual);
    if (choice == kManual) {
        controller_->pokerFold();
        addInstantStatus(0, 1, 0, 0);
        return true;
    }
    controller_->pokerAutoplay(choice, state);
    // This choice checks when that is free and folds otherwise.
    if (choice == "buttonCheck") {
        addInstantStatus(0, call == 0 ? 0 : 1, 0, 0);
        controller_->playSound(call == 0 ? "check" : "fold");
    } else if (choice == "buttonAllIn" || call >= state.allInAmount) {
        // Calling any amount becomes an all in once the call reaches all the player has. The
        // amount is capped by maxRaiseAmount: with 300 left and a cap of 200 it is 200; if the cap
        // leaves nothing, the call amount is used.
        addInstantStatus(most > 0 ? most : call, 0, 0, 1);
        controller_->showVolcano();
        controller_->playSound("allin");
    } else {
        addInstantStatus(0, 0, call, 0);
        controller_->playSound(call == 0 ? "check" : "call");
    }
    return true;
}

// --- the stages of one snapshot ---

void ZantaliaPokerGameUI::doNextState() {
    // Starts one stage and returns. A stage that takes time reports its end later, as
    // torchComplete does, and findNextState then picks the next; Idle ends the snapshot.
    switch (stage_) {
        case Stage::ShowText:
            return showText();
        case Stage::ThrowMoney:
            return showChipAnimation(moneyPosition_);
        case Stage::ShowCards:
            return showCardAnimation();
        case Stage::MoveTorch: {
            const PokerState& state = *current();
            // Cleared before anything starts, since the stage ends only when both the torch and
            // the buttons are done. In another player's turn, or one played automatically, there
            // is nothing to wait for at the buttons.
            fTorchDone_ = fButtonsDone_ = false;
            const bool fMine = state.playerSeat == state.currentSeat && !state.bAutoPlayed;
            if (fMine) {
                setUIState(Buttons::Enabled, true);
            } else {
                fButtonsDone_ = true;
                setUIState(Buttons::Disabled, false);
            }
            return controller_->moveTorch();
        }
        case Stage::Idle:
            return checkForNextPokerState();
    }
}

// The longest way is ShowText, ThrowMoney, ShowCards, MoveTorch, Idle; money and cards are left
// out when the snapshot has none.
void ZantaliaPokerGameUI::findNextState() {
    if (stage_ == Stage::MoveTorch) {
        // Whichever of the two finishes first returns here, and the second one goes on.
        if (!fButtonsDone_ || !fTorchDone_) return;
        stage_ = Stage::Idle;
    } else if (stage_ == Stage::ShowText && current()->moneySpent) {
        stage_ = Stage::ThrowMoney;
    } else if (stage_ != Stage::ShowCards && stage_ != Stage::Idle && fCardsRevealed_) {
        stage_ = Stage::ShowCards;
    } else {
        stage_ = stage_ == Stage::Idle ? Stage::Idle : Stage::MoveTorch;
    }
    doNextState();
}

void ZantaliaPokerGameUI::torchComplete() {
    fTorchDone_ = true;
    findNextState();
}

void ZantaliaPokerGameUI::setTotalPotText(int pot) {
    // The snapshot is changed as well, so that showHand writes the same pot if it is played again.
    if (PokerState* state = current()) state->totalPot = pot;
    setNumber(*table_, "txtTotalPot", pot);
}

// --- the clock of a turn ---

bool ZantaliaPokerGameUI::bigCall(const PokerState& state) const {
    // With a small blind of 10 a call is big from 200 on; with a stake of 1500 it is big from 150
    // on. Either is enough. Multiplying instead of dividing avoids rounding.
    constexpr int kBlinds = 20, kPartOfStake = 10;
    if (state.currentSeat != state.playerSeat) return false;
    return state.callAmount >= kBlinds * state.tableSmallBlind ||
           kPartOfStake * state.callAmount >= controller_->playerStake();
}

double ZantaliaPokerGameUI::displayedTimeoutPercent(double part) {
    const PokerState* state = current();
    if (!state || state->playerSeat < 0 || state->currentSeat != state->playerSeat) {
        startingPercent_ = -1;
        return pctTimeoutScale > 1 ? part / pctTimeoutScale : part;
    }
    if (buttons_ != Buttons::Enabled) {
        // Until the buttons are enabled the torch doesn't burn, and the share of time still left
        // is noted.
        startingPercent_ = 1 - part;
        return 0;
    }
    // The time left when the buttons came counts as the whole: if they came at 0.2,
    // startingPercent_ is 0.8, and at 0.6 the torch shows 1 - 0.4 / 0.8 = 0.5.
    double shown = startingPercent_ > 0 ? 1 - (1 - part) / startingPercent_ : part;
    if (!fRaiseClicked_ && !bigCall(*state)) shown /= pctTimeoutScale;
    return shown;
}

void ZantaliaPokerGameUI::timeoutUpdate(double part) {
    constexpr int kFrames = 200;
    const double shown = displayedTimeoutPercent(part);
    controller_->setTorchFrame(shown == 0 ? 1 : int(kFrames * shown));
}

// Sets the last frame directly, because a share divided by pctTimeoutScale may not have got there.
void ZantaliaPokerGameUI::timeoutExpired() {
    constexpr int kBurntDown = 200;
    controller_->setTorchFrame(kBurntDown);
}

}  // namespace zantalia

// From a press of "spin" until the machine waits for the next one.
#include <cmath>
#include <limits>

#include "client/boot/Kenv.h"
#include "client/catalog/Eqtotem.h"
#include "client/core/audio/Musicman.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/slots/SlotMachineSpinOverlay.h"
#include "client/slots/SpriteTournamentsEnding.h"
#include "client/slots/ThemedMachine.h"
#include "client/slots/paytable/DialogPayTable.h"
#include "client/ui/Kpopnotify.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr int kScattersNeeded = 3;

static void play(const Ref<RoomSound>& sound) {
    if (sound) sound->play();
}

// --- the press ---

void ThemedMachine::pressSpin(bool fForJackpot) {
    if (fIsSpinning_ || !fDetails_) return;
    if (next_) next_->cancel();
    if (!frame().canAffordBet(getTotalBet())) {
        setAutoSpins(0);
        return popUpPurseEmpty();
    }
    if (!frame().canSend()) {
        setAutoSpins(0);
        return setUIEnabled(true);
    }
    fIsSpinning_ = true;
    reels_->setQuickStop(false);
    fJackpot_ = false;
    chipsWon_ = 0;
    startAutoSpins();
    setUIEnabled(false);
    dlgPayTable_->closePositionPayout();
    if (autoSpinsLeft_ == 0) won_->setValue(0);
    if (tournamentEnding_) tournamentEnding_->stopAnimation();
    const bool fToken = fForJackpot && takesTokens() && getJackpotTokens() > 0;
    animateOnSpin(fToken, false);
    frame().playSlotMachine(getPaylines(), getBet(), fToken);
}

static bool fEnableAutoSpin() {
    const Player* me = Pcache::playerMe();
    return me && me->fEnableAutoSpin() && Kenv::current() != Kenv::Slots;
}

// As many as the purse suffices for.
void ThemedMachine::startAutoSpins() {
    if (!fEnableAutoSpin() || autoSpinsLeft_ > 0) return;
    const double spins = frame().credits() / getTotalBet() + 1;
    fCharmWasSpent_ = Eqtotem::instance().hasBurnedOutTotemEquipped();
    setAutoSpins(frame().isTournament() ? std::numeric_limits<int>::max() : int(std::min(spins, 1e9)));
}

// While the reels go on by themselves, one stops them where they were started.
void ThemedMachine::setAutoSpins(int left) {
    autoSpinsLeft_ = left;
    btnStop_->setVisible(left > 0);
    if (left > 0) addChild(btnStop_);  // above whatever else starts them
}

void ThemedMachine::pressStop() {
    setAutoSpins(0);
    reels_->setQuickStop(true);
}

void ThemedMachine::stopAllAnimation() {
    reels_->stopPaylineAnimation();
    chips_->setValue(chips_->value());
}

void ThemedMachine::animateOnSpin(bool fForJackpot, bool fQueued) {
    stopAllAnimation();
    reels_->animateSpin();
    sndSpinning_->play(0, RoomSound::kEndless);
    if (fQueued) sndSpin_->play();
    if (fForJackpot) setJackpotTokens(getJackpotTokens() - 1);
}

// --- a result ---

void ThemedMachine::animateNextResult(bool fSpedUp) {
    const DataSpinResult result = takeResult();
    payoutCurrentSpin_.clear();
    scatterNumber_ = 0;
    maxPayoutLength_ = 0;
    Output::info("Slot Machine: Multiplier " + std::to_string(result.multiplier));
    reels_->setMultiplier(result.multiplier);
    if (spinOverlay_) {
        if (spinOverlay_->getSpins() > 0) spinOverlay_->updateSpins(-1);
        spinOverlay_->setMultiplier(result.multiplier);
    }
    std::vector<int> codes;
    int scatters = 0, reel = 0;
    for (const Column& column : result.reels()) {
        reels_->setReelAs(reel++, column);
        // Once one more symbol would bring a bonus, each reel keeps the player waiting.
        codes.push_back(fSpedUp                          ? SpriteReels::kSpeedFast
                        : scatters < kScattersNeeded - 1 ? SpriteReels::kSpeedRegular
                                                         : SpriteReels::kSpeedSlow);
        scatters += int(std::ranges::count(column, &KposType::Scatter));
    }
    reels_->paylines().clearWinningPaylines();
    for (const DataScatter& win : result.winningScatters) payoutCurrentSpin_.add(win.winnings());
    for (const DataPayline& win : result.winningPaylines) {
        reels_->paylines().setPaylineAsWon(win);
        maxPayoutLength_ = std::max(maxPayoutLength_, int(win.patternLength));
        Output::info("SlotMachine: Payout - " + win.winnings().toString());
        payoutCurrentSpin_.add(win.winnings());
    }
    const double jackpot = payoutCurrentSpin_.getValue(DataPayout::TYPE_JACKPOT);
    fJackpot_ |= jackpot > 0;
    chipsWon_ += payoutCurrentSpin_.getValue(DataPayout::TYPE_COINS) + jackpot;
    retentionBonus_ += int(payoutCurrentSpin_.getValue(DataPayout::TYPE_RETENTION));
    reels_->animateReelStop(std::move(codes), fSpedUp ? 0 : -1);
}

void ThemedMachine::onReelLockin() {
    for (const KposType* type : reels_->lightUpScatter(reels_->getCurrentSpinningReel())) {
        if (type == &KposType::Scatter && scatterNumber_ < sndBonus_.size()) play(sndBonus_[scatterNumber_++]);
        if (type == &KposType::Retention) play(sndRBMeter_);
    }
    play(sndLockIn_);
}

// The reels stand, or a bonus game is over. What this result still brings comes one after the other.
void ThemedMachine::onReelsStop() {
    sndSpinning_->stop();
    if (!fIsSpinning_) return;
    if (chipsWon_ > 0) playWinSound(chipsWon_);
    const int spins = int(payoutCurrentSpin_.getValue(DataPayout::TYPE_SPINS));
    if (spinOverlay_ && spins > 0) {
        spinOverlay_->updateSpins(spins);
        payoutCurrentSpin_.setValue(DataPayout::TYPE_SPINS, 0);
    }
    setRetentionBonus(retentionBonus_);
    if (lotteryBonusGame_ && retentionBonus_ >= SlotMachineDetails::kPearlsForSafe) {
        play(sndRBEarned_);
        showGathered(true);
        return after(2000, {this, [this] { frame().activateLottery(); }});
    }
    if (bonusgame_ && payoutCurrentSpin_.getValue(DataPayout::TYPE_BONUS_GAME) > 0) {
        payoutCurrentSpin_.setValue(DataPayout::TYPE_BONUS_GAME, 0);
        showGathered(true);
        return after(2000, {this, [this] { frame().playBonusGame(); }});
    }
    spinResults_.empty() ? completeSpins() : spinNextResult();
}

void ThemedMachine::showGathered(bool animateOut) {
    if (chipsWon_ <= 0) return;
    frame().popUpWinnings(chipsWon_, animateOut);
    countWon();
}

void ThemedMachine::countWon() {
    won_->setValue(0);
    won_->setValue(chipsWon_, 1000);
}

// A free spin.
void ThemedMachine::spinNextResult() {
    if (spinOverlay_) spinOverlay_->animateIn(*this);
    reels_->animateWinningPaylines();
    showGathered(false);
    after(1000, {this, [this] {
                     frame().hideWinnings();
                     animateOnSpin(takesTokens(), true);
                     after(300, {this, [this] { animateNextResult(true); }});
                 }});
}

// --- bonus games ---

void ThemedMachine::onPowerUp(const SlotPowerUp& result) {
    const bool fLottery = result.action == SlotPowerUp::kLottery;
    const Ref<BonusGame>& game = fLottery ? lotteryBonusGame_ : bonusgame_;
    if (!game) return onReelsStop();
    if (fLottery) {
        retentionBonus_ -= SlotMachineDetails::kPearlsTaken;
        chipsWon_ += double(result.coins.value_or(0));
    }
    bonus_ = result;
    game->onOver = {this, [this, fLottery] { onBonusGameOver(fLottery); }};
    showGame(game, result);
}

void ThemedMachine::showGame(const Ref<BonusGame>& game, const SlotPowerUp& result) {
    game->update(
        {.winnings = double(result.coins.value_or(0)),
         .type = result.kind.value_or(DataPayout::TYPE_COINS),
         .multiplier = double(result.multiplier.value_or(1)),
         .betPerLine = getBet(),
         .jackpot = double(result.jackpot.value_or(0)),
         .rank = result.prizeRank.value_or(0)});
    Kpopnotify::setFSuppress(true);
    sndAmbient_->mute(game->hasMusic() || Musicman::fIsMuted());
    frame().showBonusGame(game);
    game->animateIn();
}

void ThemedMachine::onBonusGameOver(bool fLottery) {
    Kpopnotify::setFSuppress(false);
    sndAmbient_->mute(Musicman::fIsMuted());
    setVisible(true);
    const double coins = double(bonus_.coins.value_or(0)), multiplier = bonus_.multiplier.value_or(1);
    if (!fLottery && spinOverlay_ && coins > 0 && bonus_.kind.value_or(0) == DataPayout::TYPE_SPINS) {
        spinOverlay_->setMultiplier(multiplier);
        spinOverlay_->updateSpins(int(coins));
        spinOverlay_->animateIn(*this);
    } else if (!fLottery) {
        chipsWon_ += coins * multiplier;
    }
    onReelsStop();
}

// --- the end ---

void ThemedMachine::completeSpins() {
    reels_->animateWinningPaylines();
    if (chipsWon_ > 0) {
        countWon();
        frame().animateChipsWon(chipsWon_, fJackpot_);
        if (fJackpot_ && !frame().isTournament()) toastJackpot(chipsWon_);
        onChipAnimationComplete(chipsWon_);
    } else {
        frame().hideWinnings();
    }
    const bool fBigWin = chipsWon_ >= getBigWin();
    if (spinOverlay_) {
        spinOverlay_->setSpins(0);
        spinOverlay_->animateOut();
    }
    payoutCurrentSpin_.clear();
    fIsSpinning_ = false;
    frame().onSpinsComplete();
    setUIEnabled(true);
    if (!frame().canAffordBet(double(betOptions_.front()) * getPaylines())) {
        constexpr double kLands = 2700;  // until what he has won lies among his coins, nothing covers it
        setAutoSpins(0);
        return chipsWon_ > 0 ? after(kLands, {this, &ThemedMachine::popUpPurseEmpty}) : popUpPurseEmpty();
    }
    verifyChipsAndPaylines();
    showSpinsLeft();
    spinAgain(fBigWin);
    if (frame().isTimeToOfferTokens() && takesTokens() && getJackpotTokens() == 0) popUpBuyJackpotTokenUpsell();
}

void ThemedMachine::popUpPurseEmpty() {
    frame().isTournament() ? frame().popUpTourneyEntryComplete() : frame().popUpNoCoins();
}

void ThemedMachine::spinAgain(bool fBigWin) {
    // When a charm has run out, he may want to wear another.
    const bool fCharmSpent = !fCharmWasSpent_ && Eqtotem::instance().hasBurnedOutTotemEquipped();
    if (!fEnableAutoSpin() || fCharmSpent) setAutoSpins(0);
    setAutoSpins(std::max(0, autoSpinsLeft_ - 1));
    if (autoSpinsLeft_ == 0) return;
    after(fBigWin ? 5000 : 500, {this, [this, fBigWin] { goOnSpinning(fBigWin); }});
}

// Nobody plays on behind a window, where he can neither see nor stop it.
void ThemedMachine::goOnSpinning(bool fBigWin) {
    constexpr double kLooksAgain = 500;
    if (autoSpinsLeft_ <= 0) return;
    const bool fCovered = stage() && (stage()->isInBackground() || !stage()->isReached(*this));
    if (fCovered) return after(kLooksAgain, {this, [this, fBigWin] { goOnSpinning(fBigWin); }});
    if (fBigWin) frame().hideWinnings();
    pressSpin(false);
}

void ThemedMachine::showSpinsLeft() {
    const int left = int(std::ceil(frame().credits() / getTotalBet()));
    if (!frame().isTournament() || left < 1 || left > 3) return;
    if (!tournamentEnding_) tournamentEnding_ = make<SpriteTournamentsEnding>();
    tournamentEnding_->setPosition(place("coins").x - 20, place("coins").y - 64);
    tournamentEnding_->animateIn(left);
    addChild(tournamentEnding_);
}

void ThemedMachine::stopReels() {
    if (next_) next_->cancel();
    sndSpinning_->stop();
    reels_->stopAsTheyAre();
    spinResults_.clear();
    payoutCurrentSpin_.clear();
    setAutoSpins(0);
    if (spinOverlay_) {
        spinOverlay_->setSpins(0);
        spinOverlay_->animateOut();
    }
    fIsSpinning_ = false;
    frame().onSpinsComplete();
    setUIEnabled(true);
}

}  // namespace zantalia

// What the cabinet does with money: it takes the stake, shows what came back, and makes a feast of it when it is much.
#include <cmath>

#include "client/boot/Kworld.h"
#include "client/catalog/KjackpotBenefit.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/catalog/Tourney.h"
#include "client/core/text/StringUtils.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/diag/Output.h"
#include "client/mail/album/AlbumMessages.h"
#include "client/model/Pcache.h"
#include "client/shopping/CharmLuck.h"
#include "client/slots/BonusGame.h"
#include "client/slots/Ksubgame.h"
#include "client/slots/SlotDialogs.h"
#include "client/slots/SlotMachineFrame.h"
#include "client/slots/tourney/SpriteTourneyEnd.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr double kGrows = 750, kStays = 1500, kFlies = 400, kCounts = 1000;

static Rect machineArea(const SlotMachine& machine) {
    return {machine.x(), machine.y(), SlotMachine::GAME_WIDTH, SlotMachine::GAME_HEIGHT};
}

// --- the purse ---

bool SlotMachineFrame::isTournament() const { return &TourneyMan::inst().tourneyPlaying() != &Tourney::None(); }

// A guest who saves his character plays for coins from then on.
void SlotMachineFrame::checkPurse() {
    const Player* me = Pcache::playerMe();
    const bool fCoins = !me || me->canGamble();
    if (std::exchange(fUseCoins_, fCoins) == fCoins || !machine_) return;
    machine_->setTournamentUI(isTournament());
    machine_->setChipCount(credits(), false);
}

double SlotMachineFrame::credits() const {
    if (isTournament()) return credits_->value();
    return fUseCoins_ ? MoneyMeUI::coin().value() : chips_;
}

bool SlotMachineFrame::canAffordBet(double totalBet) const {
    return (!fUseCoins_ && !isTournament()) || credits() >= totalBet;
}

void SlotMachineFrame::showCredits() {
    if (machine_ && isTournament()) machine_->setChipCount(credits_->valueTweening(), false);
}

void SlotMachineFrame::updateChipCount(double delta, bool animate) {
    chips_ += delta;
    machine_->setChipCount(chips_, animate);
}

void SlotMachineFrame::setProgressive(double value, bool fAnimate) {
    if (Kworld::current().fDazmora()) CharmLuck::coinJackpot = int(value);
    progressive_->setValue(value, fAnimate ? 250 : 0);
}

void SlotMachineFrame::playSlotMachine(int paylines, int betPerPayline, bool progressive) {
    Output::info("SlotMachineFrame: playing " + std::to_string(paylines) + " " + std::to_string(betPerPayline) + " " +
                 (progressive ? "true " : "false ") + StringUtils::formatInteger(credits()));
    checkPurse();
    enableList(false);
    // While the reels go on by themselves, one goes on reading what he has won.
    machine_->hasAutoSpinsLeft() ? endJackpotShow() : hideWinnings();
    const double stake = double(paylines) * betPerPayline;
    if (isTournament()) {
        credits_->addValue(-stake);
    } else if (fUseCoins_) {
        Kmoneylock::SlotmachineSpin.lock(this);
        MoneyMeUI::coin().addValue(&Kmoneylock::SlotmachineSpin, -stake);
    } else {
        staked_ = stake;
        updateChipCount(-stake, false);
    }
    SystemLink::navigateTo("notifyBetPlaced");
    make<SreqPlaySlotMachine>(
        SlotMachineBet{machine_->getGameID(), paylines, betPerPayline, progressive, SlotTester::kPulls})
        ->send();
    await();
}

void SlotMachineFrame::powerUp(SlotPowerUp::Action action) {
    const SlotPowerUpWish wish{machine_->getGameID(), action};
    world().keep(MsgTag::kTagMessageSlotMachinePowerUp, wish);
    await();
}

// The machine counts them as they come, also those of earlier visits.
void SlotMachineFrame::buyJackpotTokens(int tokens, int costGems) {
    WaitBox::send(make<SreqBuyJackpotTokens>(BuyJackpotTokens{tokens, costGems, machine_->getGameID()}),
                  {this, [](SretvalBuyJackpotTokens&) {}});
}

void SlotMachineFrame::onSpinsComplete() {
    Kmoneylock::SlotmachineSpin.unlock();
    enableList(true);
    askForReview();
    checkPurse();
    // Who has grown rich may bet more. A game of others would begin anew.
    constexpr double kRicher = 10;
    const bool fRicher = fUseCoins_ && !isTournament() && credits() >= kRicher * std::max(1.0, purseThen_);
    if (fLooksAnew_ || (fRicher && !machine_->isMultislot())) lookAnew();
}

// At plays 50, 100 and so on.
bool SlotMachineFrame::isTimeToOfferTokens() {
    constexpr int kPlaysBetweenOffers = 50;
    const int offers = plays_ / kPlaysBetweenOffers;
    return offers != std::exchange(offers_, offers);
}

void SlotMachineFrame::popUpNoCoins() { SlotDialogs::popUpNoCoins(*this); }

// From here on the player plays for coins again.
void SlotMachineFrame::popUpTourneyEntryComplete() {
    if (!isTournament()) return;
    const Ref<Tourney> played(&TourneyMan::inst().tourneyPlaying());
    played->setFPartialComplete(false);
    played->ktourneystatus = &Ktourneystatus::UsedAllCredits;
    SpriteTourneyEnd::show(*played, selected_->displayName);
    TourneyMan::inst().setTourneyPlaying(Tourney::None());
    machine_->setTournamentUI(false);
    machine_->setChipCount(credits(), false);
    getSlotMachineDetails();
}

// --- winnings ---

void SlotMachineFrame::animateChipsWon(double winnings, bool fJackpot) {
    const bool fBigWin = winnings >= machine_->getBigWin() && !isTournament();
    popUpWinnings(winnings, !fBigWin);
    if (fJackpot) winnings_->setHeading(LS("slotmachine.jackpot.won"));
    world().startAnimation(myId(), fJackpot && !isTournament() ? "good_large" : "cheer_003");
    if (fBigWin) showBigWin(winnings);
    if (isTournament()) {
        score_->addValue(winnings);
    } else if (fUseCoins_) {
        MoneyMeUI::coin().addValue(&Kmoneylock::SlotmachineSpin, winnings, kCounts);
    } else {
        updateChipCount(winnings);
    }
    KpopupFirstCharmPayout::Slots.trigger();
    SystemLink::navigateTo("updatetotems");
}

void SlotMachineFrame::payChips(double winnings) {
    if (!fUseCoins_ && !isTournament()) updateChipCount(winnings);
}

void SlotMachineFrame::popUpWinnings(double winnings, bool animateOut) {
    if (flying_) flying_->cancel();
    if (winnings_) winnings_->removeFromParent();
    const Rect area = machineArea(*machine_);
    winnings_ = addChild(make<BigMoney>(area.width));
    winnings_->setAmount(winnings);
    winnings_->setPosition(area.center().x, area.center().y - 60);
    make<TweenHelper>(winnings_, "scaleX", 0, 1, kGrows, Easing::bounceOut)->start();
    make<TweenHelper>(winnings_, "scaleY", 0, 1, kGrows, Easing::bounceOut)->start();
    payout_->play();
    if (animateOut) flying_ = Delayer::call(kGrows + kStays, {this, &SlotMachineFrame::flyOut});
}

// What was won flies into the coins of the machine.
void SlotMachineFrame::flyOut() {
    const Ref<BigMoney> flying = std::exchange(winnings_, nullptr);
    if (!flying) return;
    const Point to = machine_ ? machine_->matrix() * machine_->getChipCounter() : flying->position();
    const auto move = [&](const char* property, double from, double end, EasingFunction easing = Easing::linear) {
        auto tween = make<TweenHelper>(flying, property, from, end, kFlies, std::move(easing));
        tween->start(0, property == std::string_view("y"));
    };
    move("rotation", 0, 1080, Easing::sineInOut);
    move("scaleX", flying->scaleX(), 0);
    move("scaleY", flying->scaleY(), 0);
    move("x", flying->x(), to.x, Easing::backIn);
    move("y", flying->y(), to.y);
}

void SlotMachineFrame::hideWinnings() {
    if (flying_) flying_->cancel();
    if (save_) std::exchange(save_, nullptr)->removeFromParent();
    flyOut();
    if (!jackpotAnimation_) return;
    endJackpotShow();
    fAsksForReview_ = true;
    askForReview();
}

// The question doesn't open over turning reels, nor over what they bring.
void SlotMachineFrame::askForReview() {
    if ((machine_ && machine_->isSpinning()) || winnings_ || !std::exchange(fAsksForReview_, false)) return;
    SlotDialogs::askForReview();
}

void SlotMachineFrame::showBonusGame(const Ref<BonusGame>& game) {
    const Rect area = machineArea(*machine_);
    machine_->setVisible(false);
    game->setPosition(area.x, area.y);
    game->setScale(area.width / BonusGame::kWidth);
    addChild(game);
}

// --- a big win ---

void SlotMachineFrame::showBigWin(double winnings) {
    jackpotAnimation_ = make<JackpotAnimation>();
    jackpotAnimation_->setPosition(machine_->x(), machine_->y());
    addChildAt(jackpotAnimation_, childIndex(winnings_.get()));
    jackpotAnimation_->play();
    machine_->showAmounts(false);
    jackpot_->play();
    const Player* me = Pcache::playerMe();
    if (Kworld::current().fDazmora() && me) {
        if (me->fPublishBigSlotWins()) sendJackpotChat(winnings);
        if (shouldShowPhotoSave(winnings)) {
            // The picture is taken once both figures stand.
            Delayer::call(kCounts + 100, {this, [this, winnings] { takeSnapshot(winnings); }});
        }
    }
    if (lastPlay_.benefit) showBenefit(*lastPlay_.benefit);
}

void SlotMachineFrame::endJackpotShow() {
    if (!jackpotAnimation_) return;
    jackpotAnimation_->stop();
    std::exchange(jackpotAnimation_, nullptr)->removeFromParent();
    if (machine_) machine_->showAmounts(true);
}

void SlotMachineFrame::sendJackpotChat(double winnings) {
    const std::string& machine = selected_->displayName;
    const LString line =
        Pcache::playerMe()->level < 5
            ? LS("slotmachine.jackpot.chat.underfive", machine)
            : LS("slotmachine.jackpot.chat", StringUtils::formatInteger(winnings), machine);
    world().sendChat(myId(), line.toString(), "FFF_LT55,11,ffcc00,,0");
}

// What a charm has added to the jackpot.
void SlotMachineFrame::showBenefit(const JackpotBenefit& benefit) {
    const KjackpotBenefit& kind = KjackpotBenefit::fromID(benefit.type);
    if (kind == KjackpotBenefit::BonusJackpot_2xJackpot_2for1Charm) {
        CharmLuck::jackpotId = benefit.id;
        CharmLuck::jackpotUserId = benefit.userId;
    }
    auto message = make<DialogMessageBox>(
        LS("slotmachine.benefit.title"),
        LS("slotmachine.benefit." + std::to_string(kind.value()),
           StringUtils::formatInteger(double(lastPlay_.jackpotCoins()))));
    message->listen("close", this, &SlotMachineFrame::hideWinnings);
    message->showFor(*this);
}

// For more and more stakes as the player rises.
bool SlotMachineFrame::shouldShowPhotoSave(double winnings) const {
    constexpr double LEVEL_RAMP_START = 5, LEVEL_RAMP_END = 20, RATIO_START = 10, RATIO_END = 20;
    if (machine_->hasAutoSpinsLeft()) return false;
    const double level = std::clamp(double(Pcache::playerMe()->level), LEVEL_RAMP_START, LEVEL_RAMP_END);
    const double part = std::pow((level - LEVEL_RAMP_START) / (LEVEL_RAMP_END - LEVEL_RAMP_START), 2);
    return winnings >= machine_->getTotalBet() * (RATIO_START + part * (RATIO_END - RATIO_START));
}

void SlotMachineFrame::takeSnapshot(double winnings) {
    if (!winnings_ || !jackpotAnimation_ || !machine_) return;
    jackpotAnimation_->gotoLastFrameAndStop();
    photo_ = make<JackpotPhoto>(world(), selected_->displayName, winnings);
    photo_->take(*this, machineArea(*machine_));
    jackpotAnimation_->play();
    if (Pcache::playerMe()->isGuest) return photo_->keepForLater();
    if (Ksubgame::current().fSupportsJackpotPhoto()) {
        const auto save = [this] {
            hideWinnings();
            photo_->saveSnapshot();
        };
        save_ = addChild(make<SpriteButtonText>(
            Kbutton::BigBlue(), LS("slotmachine.button.save"), Btncontrol::Function(this, save), 190, 44));
        save_->setName("saveWin");
        save_->setPosition(winnings_->x() - save_->width() / 2, winnings_->y() + 80);
    }
    photo_->offerToShare();
}

void SlotMachineFrame::onPhotoSaved(const SavePhotosReply& reply) {
    const Kserror error = reply.kserror;
    const bool fLater = error == Kserror::InsufficientInventorySpace || error == Kserror::Unknown;
    if (!reply.fFailed && !fLater) return;
    FString words = FS(reply.text);
    if (fLater) {
        if (photo_) photo_->keepForLater();  // the key that saves it has gone
        const char* why = error == Kserror::Unknown ? "unknown" : "nospace";
        words = LS(std::string("slotmachine.photosave.error.") + why);
    }
    inform(LS("shell.camera.errortitle"), words, this);
}

}  // namespace zantalia

#include "client/prizes/PrizeDispenser.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/core/time/Delayer.h"
#include "client/model/Pcache.h"
#include "client/prizes/JackpotDialogs.h"
#include "client/prizes/LevelUpDialog.h"
#include "client/prizes/PrizeMessageHandler.h"
#include "client/prizes/SelectDialog.h"
#include "client/prizes/UpsellDialog2.h"
#include "client/prizes/bubbler/PrizeBubbler.h"
#include "client/prizes/wheel/PrizeWheel.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/ShellPlayers.h"
#include "client/signin/Startup.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr char kJackpotMachineMP3[] = "i/audio/jackpot_machine_sound.mp3";
static constexpr char kJackpotFanfareMP3[] = "i/audio/jackpot_fanfare2.mp3";
static constexpr char kJackpotLoseMP3[] = "i/audio/jackpot_lose.mp3";
static constexpr int kLevelForUpsell = 10;

PrizeDispenser::PrizeDispenser() { setName("prizewheel"); }
PrizeDispenser::~PrizeDispenser() = default;

bool PrizeDispenser::initComponent() {
    msgHandler_ = make<PrizeMessageHandler>(
        *this, Interface::sessionID(), InfoMessageHandler::Accepted(this, &PrizeDispenser::onAcceptedConnection));
    startup_ = make<Startup>(msgHandler_.get());
    // The prize centre opens without a connection, too.
    if (ClientSocket::isAway(ClientSocket::kTypeInfo)) {
        Delayer::nextFrame({this, [this] { onAcceptedConnection(*msgHandler_); }});
    }
    ClientSocket::addLostListener({this, &PrizeDispenser::onConnectionLost});
    Pcache::changed().registerObserver({this, &PrizeDispenser::updateChoice});  // he may become a resident here
    return true;
}

void PrizeDispenser::onAcceptedConnection(InfoMessageHandler&) {
    if (std::exchange(connected_, true)) return onReturn();
    if (!background_) {
        buildFrame();
        fitLetters();
        listen("addedToStage", this, [this](Event& event) {
            if (event.target() != this) return;
            fitLetters();
            if (!prizeMechanism_ || !prizeMechanism_->isTurning()) select();
            tellJackpot();
        });
    }
    select();
    if (!Jackpots::known().last) msgHandler_->requestJackpotStatus();
}

// Who plays goes on. Only a wheel that waits for something begins anew: its prize is told elsewhere.
void PrizeDispenser::onReturn() {
    Pcache::waitForPlayerMe({this, &PrizeDispenser::updateChoice});  // he is fetched anew
    if (!prizeMechanism_ || prizeMechanism_->isReady()) return;
    dropMechanism();
    innerFrame_->visible() ? showMechanism(prizeMechanismType_) : select();
}

void PrizeDispenser::buildFrame() {
    const auto layer = [this](double x, double y) {
        auto sprite = addChild(make<Sprite>());
        sprite->setPosition(x, y);
        return sprite;
    };
    background_ = layer(0, 0);
    auto art = background_->addChild(ArtLibrary::create("Dialog_BG"));
    art->setWidth(kWidth);
    art->setHeight(kHeight);
    auto close = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, &PrizeDispenser::onClose));
    close->setName("closePrizes");
    close->setScale(0.8);
    close->setPosition(kWidth - close->width() - 2, 2);
    background_->addChild(close);
    title_ =
        TextHelper::buildDialogText(FS(""), TextFormat{.font = Klocalefont::BOLD, .size = 28, .color = Colors::White});
    title_->setTouchable(false);
    title_->setPosition(kBorderLeft, 3);
    background_->addChild(title_);
    innerFrame_ = layer(kBorderLeft, kBorderTop);
    innerFrame_->setClipRect(Rect{0, 0, kFrameWidth, kFrameHeight});
    dialogContainer_ = layer(kBorderLeft, kBorderTop);
    dialogBackground_ = make<Sprite>();
    dialogBackground_->setPosition(kBorderLeft, kBorderTop);
    DrawUtils::fillRect(dialogBackground_->graphics(), 0, 0, kFrameWidth, kFrameHeight, Colors::Ink, 0.9);
}

// As large as the window of now needs them, and in the language of now. Who waits for a prize keeps what he sees.
void PrizeDispenser::fitLetters() {
    const bool fWaits = prizeMechanism_ && (prizeMechanism_->isTurning() || prizeMechanism_->awaitsPrize());
    const double letters = TextHelper::legible(0);
    const std::string language = LString::locale();
    if (jackpotTimer_ || fWaits || (letters_ == letters && language_ == language)) return;
    letters_ = letters;
    language_ = language;
    dropMechanism();
    upsell_.reset();
    if (backButton_) backButton_->removeFromParent();
    select_ = make<SelectDialog>(
        SelectDialog::Go(this, &PrizeDispenser::onGo), Callback<void()>(this, &PrizeDispenser::showUpsell));
    backButton_ = make<SpriteButtonText>(
        Kbutton::Standard(), LS("prizewheel.back2"), Btncontrol::Function(this, &PrizeDispenser::onClickBack), 150);
    backButton_->setPosition(kBorderLeft, 8);
}

void PrizeDispenser::onClose() {
    if (jackpotTimer_) return;
    hideLevelUpDialog();
    hideUpsell();
    dispatchEvent(Event("close"));
}

FString PrizeDispenser::tokens(int count) {
    return LS(count == 1 ? "quest.reward.vesk.single" : "quest.reward.vesk", count);
}

// --- the choice ---

void PrizeDispenser::select() {
    setMouseChildren(true);
    if (dialog_) closeDialog(*std::exchange(dialog_, nullptr));
    dialogContainer_->removeChildren();
    backButton_->removeFromParent();
    title_->setText(LS("prizewheel.title"));
    title_->setX(kBorderLeft);
    if (prizeMechanism_) prizeMechanism_->setVisible(false);
    innerFrame_->setVisible(false);
    select_->update();
    select_->enableJackpotTry(false);
    updateChoice();
    dialogContainer_->addChild(select_);
    if (numTokens_ == 0) {
        auto dialog = make<LowVeskDialog>();
        dialog->setPosition(kBorderLeft, kBorderTop + 100);
        showDialog(dialog);
    }
}

void PrizeDispenser::updateChoice() {
    const Player* me = Pcache::playerMe();
    if (!select_ || !me) return;
    select_->setResidentMode(me->isMember);
    if (!jackpotTimer_) select_->enableJackpotTry(me->canTryForJackpot() && numTokens_ >= Jackpot::kTokensForTry);
    const double wait = me->jackpotTry - double(Clock::date());
    if (!(wait > 0)) return;
    if (nextTry_) nextTry_->cancel();
    nextTry_ = Delayer::call(wait, {this, &PrizeDispenser::updateChoice});
}

void PrizeDispenser::onGo(const std::string& choice) {
    if (choice == SelectDialog::kJackpot) {
        tryForJackpot();
    } else {
        showMechanism(choice);
    }
}

void PrizeDispenser::updatePlayerInfo(int tokens) {
    numTokens_ = tokens;
    if (tokens > 0 && as<LowVeskDialog>(dialog_)) closeDialog(*std::exchange(dialog_, nullptr));
    if (const Player* me = Pcache::playerMe()) everLocked_ = everLocked_.or_(me->lockedFeatures);
    if (prizeMechanism_) prizeMechanism_->setTokenCount(tokens);
    updateChoice();
}

void PrizeDispenser::enableSound(bool fEnable) {
    soundEnabled_ = fEnable;
    if (prizeMechanism_) prizeMechanism_->enableSound(fEnable);
}

void PrizeDispenser::play(const char* sound) {
    if (soundEnabled_) Ksound::mk(sound)->play(this);
}

void PrizeDispenser::showDialog(const Ref<DisplayObject>& dialog) {
    dialog_ = dialog;
    addChild(dialogBackground_);
    addChild(dialog);
    dialog->listen("removedFromStage", dialogBackground_, [this] { dialogBackground_->removeFromParent(); });
}

void PrizeDispenser::closeDialog(DisplayObject& dialog) {
    dialog.removeFromParent();
    dialogBackground_->removeFromParent();  // also where nobody has seen them
}

// --- wheel and bubbler ---

void PrizeDispenser::showMechanism(const std::string& type) {
    if (!prizeMechanism_ || prizeMechanismType_ != type) {
        selectPrizeMechanism(type);
    } else {
        prizeMechanism_->setVisible(true);
    }
    innerFrame_->setVisible(true);
    select_->close();
    background_->addChild(backButton_);
    backButton_->setFEnabled(!prizeMechanism_->isTurning());
    title_->setText(LS("prizewheel." + type));
    title_->setX(backButton_->x() + backButton_->width() + 8);
}

void PrizeDispenser::dropMechanism() {
    if (!prizeMechanism_) return;
    prizeMechanism_->destroy();
    prizeMechanism_ = nullptr;
    msgHandler_->setNextMessageHandler(nullptr);
    innerFrame_->removeChildren();
}

void PrizeDispenser::selectPrizeMechanism(const std::string& type) {
    dropMechanism();
    if (type == SelectDialog::kWheel) {
        prizeMechanism_ = make<PrizeWheel>();
    } else if (type == SelectDialog::kBubbler) {
        prizeMechanism_ = make<bubbler::PrizeBubbler>();
    } else {
        throw std::invalid_argument("invalid prize mechanism");
    }
    prizeMechanismType_ = type;
    prizeMechanism_->listen(IPrizeMechanism::UPSELL, this, &PrizeDispenser::onShowUpsell);
    prizeMechanism_->listen(IPrizeMechanism::LEVELUP, this, &PrizeDispenser::onShowLevelUp);
    prizeMechanism_->listen(
        IPrizeMechanism::TURNING, this, [this] { backButton_->setFEnabled(!prizeMechanism_->isTurning()); });
    prizeMechanism_->attachMessageHandler(*msgHandler_);
    prizeMechanism_->initialize(innerFrame_);
    prizeMechanism_->enableSound(soundEnabled_);
    prizeMechanism_->setTokenCount(numTokens_);
}

void PrizeDispenser::onClickBack() { select(); }

// --- a new level, and offers ---

void PrizeDispenser::levelUp(int level, int coins, const Item::List& items) {
    Player* me = Pcache::playerMe();
    if (!me) return;
    me->level = std::uint32_t(level);
    levelUp_ = make<LevelUpDialog>();
    levelUp_->setName("levelup");
    levelUp_->show(kFrameWidth, kFrameHeight, *me, coins, items, everLocked_);
}

void PrizeDispenser::onShowLevelUp() {
    if (!levelUp_ || !stage()) return;
    dialogContainer_->addChild(std::exchange(levelUp_, nullptr));
    if (const Player* me = Pcache::playerMe()) ShellPlayers::getMyState().levelTold = int(me->level);
}

void PrizeDispenser::hideLevelUpDialog() {
    if (!dialogContainer_) return;
    if (DisplayObject* shown = dialogContainer_->childByName("levelup")) shown->removeFromParent();
}

void PrizeDispenser::onShowUpsell() {
    const Player* me = Pcache::playerMe();
    if (!me || !prizeMechanism_) return;
    if (me->isMember) {
        prizeMechanism_->removeEventListener(IPrizeMechanism::UPSELL, {this, &PrizeDispenser::onShowUpsell});
    } else if (me->level >= kLevelForUpsell) {
        showUpsell();
        prizeMechanism_->onUpsellShown(*upsell_);
    }
}

void PrizeDispenser::showUpsell() {
    if (!upsell_) {
        upsell_ = make<UpsellDialog2>();
        upsell_->setName("upsell");
        upsell_->loadUpsell();
    }
    dialogContainer_->addChild(upsell_);
    // The news of a level come first.
    if (DisplayObject* news = dialogContainer_->childByName("levelup")) dialogContainer_->addChild(news);
    upsell_->show();
}

void PrizeDispenser::hideUpsell() {
    if (upsell_) upsell_->hide();
}

// --- the jackpot ---

void PrizeDispenser::tryForJackpot() {
    if (!msgHandler_->tryForJackpot()) return;
    play(kJackpotMachineMP3);
    select_->playJackpotAnimation();
    jackpotResult_.reset();
    numTokens_ -= Jackpot::kTokensForTry;
    if (Player* me = Pcache::playerMe()) me->jackpotTry = Item::kNoNumber;
    jackpotTimer_ = make<Timer>(Jackpot::kMachineRuns, 1, Listener(this, &PrizeDispenser::onJackpotTimer));
    jackpotTimer_->start();
    patience_ = make<Timer>(WaitBox::kPatience, 1, Listener(this, &PrizeDispenser::giveUpJackpot));
    patience_->start();
    setRunning(true);
}

// Nothing here can be tapped or closed as long as the machine runs.
void PrizeDispenser::setRunning(bool fRunning) {
    const Listener stay(this, &PrizeDispenser::onClose);
    setMouseChildren(!fRunning);
    if (fRunning) {
        Kmoneylock::PrizeWheel.lock(this);
        addEventListener("escape", stay);
    } else {
        Kmoneylock::PrizeWheel.unlock();
        removeEventListener("escape", stay);
    }
}

// While the machine runs, nobody reads there that he has won.
void PrizeDispenser::updateJackpot() {
    if (select_ && !jackpotTimer_) select_->update();
}

void PrizeDispenser::jackpotResults(const JackpotTried& result) {
    patience_ = nullptr;
    numTokens_ = result.tokens;
    if (prizeMechanism_) prizeMechanism_->setTokenCount(numTokens_);
    if (Player* me = Pcache::playerMe()) {
        me->jackpotTry = double(Clock::date()) + 1000 * result.secondsToNext.toNumber();
    }
    if (result.fTried) {
        jackpotResult_ = result.prize.value_or(Jackpot());
        return tellJackpot();
    }
    jackpotTimer_ = nullptr;
    setRunning(false);
    select_->enableJackpotTry(false);
}

void PrizeDispenser::onJackpotTimer() {
    jackpotTimer_ = nullptr;
    tellJackpot();
}

// Who has gone elsewhere meanwhile hears it when he is back.
void PrizeDispenser::tellJackpot() {
    if (jackpotTimer_ || !jackpotResult_) return;
    setRunning(false);
    if (stage()) showJackpotResult();
}

void PrizeDispenser::showJackpotResult() {
    const Jackpot result = *std::exchange(jackpotResult_, std::nullopt);
    const Player* me = Pcache::playerMe();
    Ref<DisplayObject> dialog;
    if (result.fJackpot) {
        dialog = make<JackpotWinDialog2>(result.won, result.isGems());
        play(kJackpotFanfareMP3);
    } else {
        dialog = make<JackpotLoseDialog2>(result.won, me && me->isMember);
        play(kJackpotLoseMP3);
    }
    dialogContainer_->removeChildren();
    dialogContainer_->addChild(dialog);
    dialog->listen("close", this, &PrizeDispenser::select);
    select_->enableJackpotTry(false);
}

// No answer has come, and none will.
void PrizeDispenser::giveUpJackpot() {
    patience_ = jackpotTimer_ = nullptr;
    setRunning(false);
    numTokens_ += Jackpot::kTokensForTry;
    // When he may try again, only the server knows.
    if (const int me = Pcache::useridMe()) {
        Pcache::ensurePlayer({me}, Pcache::Function(this, &PrizeDispenser::updateChoice), true);
    }
    select();
    const bool fLost = ClientSocket::isAway(ClientSocket::kTypeInfo);
    WaitBox::tell(fLost ? WaitBox::End::ConnectionLost : WaitBox::End::TooLate);
}

void PrizeDispenser::onConnectionLost(const std::string& type) {
    if (type != ClientSocket::kTypeInfo) return;
    if (patience_) giveUpJackpot();
    if (!prizeMechanism_ || !prizeMechanism_->awaitsPrize()) return;
    backButton_->setFEnabled(true);  // none will show
    WaitBox::tell(WaitBox::End::ConnectionLost);
}

static const Components::Entry<PrizeDispenser> kPrizeDispenserModule("prizewheel");

}  // namespace zantalia

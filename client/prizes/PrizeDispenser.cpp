#include "client/prizes/PrizeDispenser.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/Delayer.h"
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
    m_msgHandler = make<PrizeMessageHandler>(
        *this, Interface::sessionID(), InfoMessageHandler::Accepted(this, &PrizeDispenser::onAcceptedConnection));
    m_startup = make<Startup>(m_msgHandler.get());
    // Without a connection it opens, too.
    if (ClientSocket::isAway(ClientSocket::kTypeInfo)) {
        Delayer::nextFrame({this, [this] { onAcceptedConnection(*m_msgHandler); }});
    }
    ClientSocket::addLostListener({this, &PrizeDispenser::onConnectionLost});
    Pcache::changed().registerObserver({this, &PrizeDispenser::updateChoice});  // he may become a resident here
    return true;
}

void PrizeDispenser::onAcceptedConnection(InfoMessageHandler&) {
    if (std::exchange(m_connected, true)) return onReturn();
    if (!m_background) {
        buildFrame();
        m_select = make<SelectDialog>(
            SelectDialog::Go(this, &PrizeDispenser::onGo), Callback<void()>(this, &PrizeDispenser::showUpsell));
        listen("addedToStage", this, [this](Event& event) {
            if (event.target() != this) return;
            if (!m_prizeMechanism || !m_prizeMechanism->isTurning()) select();
            tellJackpot();
        });
    }
    select();
    if (!Jackpots::known().last) m_msgHandler->requestJackpotStatus();
}

// Who plays goes on. Only a wheel that waits for something begins anew: its prize is told elsewhere.
void PrizeDispenser::onReturn() {
    Pcache::waitForPlayerMe({this, &PrizeDispenser::updateChoice});  // he is fetched anew
    if (!m_prizeMechanism || m_prizeMechanism->isReady()) return;
    dropMechanism();
    m_innerFrame->visible() ? showMechanism(m_prizeMechanismType) : select();
}

void PrizeDispenser::buildFrame() {
    const auto layer = [this](double x, double y) {
        auto sprite = addChild(make<Sprite>());
        sprite->setPosition(x, y);
        return sprite;
    };
    m_background = layer(0, 0);
    auto art = m_background->addChild(ArtLibrary::create("Dialog_BG"));
    art->setWidth(kWidth);
    art->setHeight(kHeight);
    auto close = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, &PrizeDispenser::onClose));
    close->setName("closePrizes");
    close->setScale(0.8);
    close->setPosition(kWidth - close->width() - 2, 2);
    m_background->addChild(close);
    m_title =
        TextHelper::buildDialogText(FS(""), TextFormat{.font = "FFF_LT65Bold", .size = 28, .color = Colors::White});
    m_title->setTouchable(false);
    m_title->setPosition(kBorderLeft, 3);
    m_background->addChild(m_title);
    m_backButton = make<SpriteButtonText>(
        Kbutton::Standard(), LS("prizewheel.back2"), Btncontrol::Function(this, &PrizeDispenser::onClickBack), 150);
    m_backButton->setPosition(kBorderLeft, 8);

    m_innerFrame = layer(kBorderLeft, kBorderTop);
    m_innerFrame->setClipRect(Rect{0, 0, kFrameWidth, kFrameHeight});
    m_dialogContainer = layer(kBorderLeft, kBorderTop);
    m_dialogBackground = make<Sprite>();
    m_dialogBackground->setPosition(kBorderLeft, kBorderTop);
    DrawUtils::fillRect(m_dialogBackground->graphics(), 0, 0, kFrameWidth, kFrameHeight, Colors::Ink, 0.9);
}

void PrizeDispenser::onClose() {
    if (m_jackpotTimer) return;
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
    if (m_dialog) closeDialog(*std::exchange(m_dialog, nullptr));
    m_dialogContainer->removeChildren();
    m_backButton->removeFromParent();
    m_title->setText(LS("prizewheel.title"));
    m_title->setX(kBorderLeft);
    if (m_prizeMechanism) m_prizeMechanism->setVisible(false);
    m_innerFrame->setVisible(false);
    m_select->update();
    m_select->enableJackpotTry(false);
    updateChoice();
    m_dialogContainer->addChild(m_select);
    if (m_numTokens == 0) {
        auto dialog = make<LowVeskDialog>();
        dialog->setPosition(kBorderLeft, kBorderTop + 100);
        showDialog(dialog);
    }
}

void PrizeDispenser::updateChoice() {
    const Player* me = Pcache::playerMe();
    if (!m_select || !me) return;
    m_select->setResidentMode(me->isMember);
    if (!m_jackpotTimer) m_select->enableJackpotTry(me->canTryForJackpot() && m_numTokens >= Jackpot::kTokensForTry);
    const double wait = me->jackpotTry - double(Clock::date());
    if (!(wait > 0)) return;
    if (m_nextTry) m_nextTry->cancel();
    m_nextTry = Delayer::call(wait, {this, &PrizeDispenser::updateChoice});
}

void PrizeDispenser::onGo(const std::string& choice) {
    if (choice == SelectDialog::kJackpot) {
        tryForJackpot();
    } else {
        showMechanism(choice);
    }
}

void PrizeDispenser::updatePlayerInfo(int tokens) {
    m_numTokens = tokens;
    if (tokens > 0 && as<LowVeskDialog>(m_dialog)) closeDialog(*std::exchange(m_dialog, nullptr));
    if (const Player* me = Pcache::playerMe()) m_everLocked = m_everLocked.or_(me->lockedFeatures);
    if (m_prizeMechanism) m_prizeMechanism->setTokenCount(tokens);
    updateChoice();
}

void PrizeDispenser::enableSound(bool fEnable) {
    m_soundEnabled = fEnable;
    if (m_prizeMechanism) m_prizeMechanism->enableSound(fEnable);
}

void PrizeDispenser::play(const char* sound) {
    if (m_soundEnabled) Ksound::mk(sound)->play(this);
}

void PrizeDispenser::showDialog(const Ref<DisplayObject>& dialog) {
    m_dialog = dialog;
    addChild(m_dialogBackground);
    addChild(dialog);
    dialog->listen("removedFromStage", m_dialogBackground, [this] { m_dialogBackground->removeFromParent(); });
}

void PrizeDispenser::closeDialog(DisplayObject& dialog) {
    dialog.removeFromParent();
    m_dialogBackground->removeFromParent();  // also where nobody has seen them
}

// --- wheel and bubbler ---

void PrizeDispenser::showMechanism(const std::string& type) {
    if (!m_prizeMechanism || m_prizeMechanismType != type) {
        selectPrizeMechanism(type);
    } else {
        m_prizeMechanism->setVisible(true);
    }
    m_innerFrame->setVisible(true);
    m_select->close();
    m_background->addChild(m_backButton);
    m_backButton->setFEnabled(!m_prizeMechanism->isTurning());
    m_title->setText(LS("prizewheel." + type));
    m_title->setX(m_backButton->x() + m_backButton->width() + 8);
}

void PrizeDispenser::dropMechanism() {
    if (!m_prizeMechanism) return;
    m_prizeMechanism->destroy();
    m_prizeMechanism = nullptr;
    m_msgHandler->setNextMessageHandler(nullptr);
    m_innerFrame->removeChildren();
}

void PrizeDispenser::selectPrizeMechanism(const std::string& type) {
    dropMechanism();
    if (type == SelectDialog::kWheel) {
        m_prizeMechanism = make<PrizeWheel>();
    } else if (type == SelectDialog::kBubbler) {
        m_prizeMechanism = make<bubbler::PrizeBubbler>();
    } else {
        throw std::invalid_argument("invalid prize mechanism");
    }
    m_prizeMechanismType = type;
    m_prizeMechanism->listen(IPrizeMechanism::UPSELL, this, &PrizeDispenser::onShowUpsell);
    m_prizeMechanism->listen(IPrizeMechanism::LEVELUP, this, &PrizeDispenser::onShowLevelUp);
    m_prizeMechanism->listen(
        IPrizeMechanism::TURNING, this, [this] { m_backButton->setFEnabled(!m_prizeMechanism->isTurning()); });
    m_prizeMechanism->attachMessageHandler(*m_msgHandler);
    m_prizeMechanism->initialize(m_innerFrame);
    m_prizeMechanism->enableSound(m_soundEnabled);
    m_prizeMechanism->setTokenCount(m_numTokens);
}

void PrizeDispenser::onClickBack() { select(); }

// --- a new level, and offers ---

void PrizeDispenser::levelUp(int level, int coins, const Item::List& items) {
    Player* me = Pcache::playerMe();
    if (!me) return;
    me->level = std::uint32_t(level);
    m_levelUp = make<LevelUpDialog>();
    m_levelUp->setName("levelup");
    m_levelUp->show(kFrameWidth, kFrameHeight, *me, coins, items, m_everLocked);
}

void PrizeDispenser::onShowLevelUp() {
    if (!m_levelUp || !stage()) return;
    m_dialogContainer->addChild(std::exchange(m_levelUp, nullptr));
    if (const Player* me = Pcache::playerMe()) ShellPlayers::getMyState().m_levelTold = int(me->level);
}

void PrizeDispenser::hideLevelUpDialog() {
    if (!m_dialogContainer) return;
    if (DisplayObject* shown = m_dialogContainer->childByName("levelup")) shown->removeFromParent();
}

void PrizeDispenser::onShowUpsell() {
    const Player* me = Pcache::playerMe();
    if (!me || !m_prizeMechanism) return;
    if (me->isMember) {
        m_prizeMechanism->removeEventListener(IPrizeMechanism::UPSELL, {this, &PrizeDispenser::onShowUpsell});
    } else if (me->level >= kLevelForUpsell) {
        showUpsell();
        m_prizeMechanism->onUpsellShown(*m_upsell);
    }
}

void PrizeDispenser::showUpsell() {
    if (!m_upsell) {
        m_upsell = make<UpsellDialog2>();
        m_upsell->setName("upsell");
        m_upsell->loadUpsell();
    }
    m_dialogContainer->addChild(m_upsell);
    // The news of a level come first.
    if (DisplayObject* news = m_dialogContainer->childByName("levelup")) m_dialogContainer->addChild(news);
    m_upsell->show();
}

void PrizeDispenser::hideUpsell() {
    if (m_upsell) m_upsell->hide();
}

// --- the jackpot ---

void PrizeDispenser::tryForJackpot() {
    if (!m_msgHandler->tryForJackpot()) return;
    play(kJackpotMachineMP3);
    m_select->playJackpotAnimation();
    m_jackpotResult.reset();
    m_numTokens -= Jackpot::kTokensForTry;
    if (Player* me = Pcache::playerMe()) me->jackpotTry = Item::kNoNumber;
    m_jackpotTimer = make<Timer>(Jackpot::kMachineRuns, 1, Listener(this, &PrizeDispenser::onJackpotTimer));
    m_jackpotTimer->start();
    m_patience = make<Timer>(WaitBox::kPatience, 1, Listener(this, &PrizeDispenser::giveUpJackpot));
    m_patience->start();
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

void PrizeDispenser::updateJackpot() {
    if (m_select) m_select->update();
}

void PrizeDispenser::jackpotResults(const JackpotTried& result) {
    m_patience = nullptr;
    m_numTokens = result.tokens;
    if (m_prizeMechanism) m_prizeMechanism->setTokenCount(m_numTokens);
    if (Player* me = Pcache::playerMe()) {
        me->jackpotTry = double(Clock::date()) + 1000 * result.secondsToNext.toNumber();
    }
    if (result.fTried) {
        m_jackpotResult = result.prize.value_or(Jackpot());
        return tellJackpot();
    }
    m_jackpotTimer = nullptr;
    setRunning(false);
    m_select->enableJackpotTry(false);
}

void PrizeDispenser::onJackpotTimer() {
    m_jackpotTimer = nullptr;
    tellJackpot();
}

// Who has gone elsewhere meanwhile hears it when he is back.
void PrizeDispenser::tellJackpot() {
    if (m_jackpotTimer || !m_jackpotResult) return;
    setRunning(false);
    if (stage()) showJackpotResult();
}

void PrizeDispenser::showJackpotResult() {
    const Jackpot result = *std::exchange(m_jackpotResult, std::nullopt);
    const Player* me = Pcache::playerMe();
    Ref<DisplayObject> dialog;
    if (result.fJackpot) {
        dialog = make<JackpotWinDialog2>(result.won, result.isGems());
        play(kJackpotFanfareMP3);
    } else {
        dialog = make<JackpotLoseDialog2>(result.won, me && me->isMember);
        play(kJackpotLoseMP3);
    }
    m_dialogContainer->removeChildren();
    m_dialogContainer->addChild(dialog);
    dialog->listen("close", this, &PrizeDispenser::select);
    m_select->enableJackpotTry(false);
}

// No answer has come, and none will.
void PrizeDispenser::giveUpJackpot() {
    m_patience = m_jackpotTimer = nullptr;
    setRunning(false);
    m_numTokens += Jackpot::kTokensForTry;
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
    if (m_patience) giveUpJackpot();
    if (!m_prizeMechanism || !m_prizeMechanism->awaitsPrize()) return;
    m_backButton->setFEnabled(true);  // none will show
    WaitBox::tell(WaitBox::End::ConnectionLost);
}

static const Components::Entry<PrizeDispenser> kPrizeDispenserModule("prizewheel");

}  // namespace zantalia

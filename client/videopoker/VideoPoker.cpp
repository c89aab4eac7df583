#include "client/videopoker/VideoPoker.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/helpers/Utf.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/Klocalefont.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/PlainMessages.h"
#include "client/rooms/Room.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellCheats.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/videopoker/DialogSelectGame.h"
#include "client/videopoker/PuppyBackground.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "client/world/RoomObject3D.h"

namespace zantalia {

using runtime::make;
using Messages = VideoPokerMessages;

static constexpr double kMachineWidth = VideoPokerAssets::kWidth, kMachineHeight = VideoPokerAssets::kHeight;
static constexpr double kRowX = 88, kRowY = 205, kPanelY = 334;

static Ref<Kbutton> machineButton(const std::string& name) {
    return make<Kbutton>(name + "_Default", name + "_MouseOver", name + "_MouseOver");
}

VideoPoker::VideoPoker() {
    constexpr double kFrame = 6, kMiddleOfRow = 284, kPlayAgainWidth = 240;
    graphics().beginFill(Colors::Black);
    graphics().drawRoundRect(-kFrame, -kFrame, kMachineWidth + 2 * kFrame, kMachineHeight + 2 * kFrame, 12, 12);
    graphics().endFill();
    m_machine = addChild(make<runtime::Sprite>());
    m_machine->setClipRect(runtime::Rect{0, 0, kMachineWidth, kMachineHeight});
    m_machine->addChild(make<PuppyBackground>());
    m_puppy = m_machine->addChild(make<SpritePuppy>());
    m_puppy->setPosition(0, 24);
    m_spriteCardContainer = m_machine->addChild(make<CardRow>());
    m_spriteCardContainer->setPosition(kRowX, kRowY);
    m_spriteEndHand = make<SpriteEndHand>(kMachineWidth, kMiddleOfRow - kPlayAgainWidth / 2);
    m_spriteEndHand->setY(kRowY);
    m_banner = m_machine->addChild(
        TextHelper::buildCenteredLabel({.font = Klocalefont::BLACK, .size = 26, .color = Colors::Gold}, FS(""), 480));
    m_banner->setPosition(44, 268);
    m_banner->setTouchable(false);
    m_banner->setFilters({runtime::Filter::glow(Colors::Ink, 1, 4, 4, 8)});
    m_panel = m_machine->addChild(make<runtime::Sprite>());
    m_panel->setY(kPanelY);
    const auto addButton = [this](const char* art, const char* name, void (VideoPoker::*click)()) {
        auto button = make<SpriteButton>(machineButton(art), Btncontrol::Function(this, click));
        button->setName(name);
        button->setPosition(568, 172);
        button->setVisible(false);
        return m_machine->addChild(button);
    };
    m_buttonDeal = addButton("MC_Btn_Hand", "newHand", &VideoPoker::startHand);
    m_buttonExchange = addButton("MC_Btn_Deal", "draw", &VideoPoker::exchangeCards);
}

// --- choosing the game ---

void VideoPoker::onReveal() {
    VideoPokerAssets::playMusic(VideoPokerAssets::ksoundBgMusic());
    if (Kworld::current().fDazmora()) addSidebar();
    addCounters();
    m_coinsChanged = {this, &VideoPoker::updateChips};
    MoneyMeUI::coin().addEventListener("change", m_coinsChanged);
    const RoomDetails details = this->details();
    // The sister world's second machine is the puppy's, too, but its cards move otherwise.
    if (Kworld::current().fDazmora() && details.machine().starts_with("swimsuit"))
        m_spriteCardContainer->setMoves({.cardFlipAxisX = true, .useAnimateIn2 = true});
    const int type = details.getInteger(Tag::kTagGameID), price = details.getInteger(Tag::kTagMoney);
    if (VideoPokerGameType::fromValue(type)) return selectGame(type, price);
    showSelectGameDialog(true);
}

void VideoPoker::addCounters() {
    m_fCoins = isBettingCoins();
    for (const Ref<runtime::Sprite>& old :
         std::initializer_list<Ref<runtime::Sprite>>{m_spriteChips, m_spriteVesk, m_spriteWon, m_spriteMinigame}) {
        if (old) old->removeFromParent();
    }
    m_spriteChips = m_machine->addChild(make<SpriteChips>(m_fCoins));
    m_spriteChips->setPosition(597, kPanelY + 110);
    m_spriteVesk = m_fCoins ? nullptr : m_machine->addChild(make<SpriteVesk>());
    if (m_spriteVesk) m_spriteVesk->setPosition(597, kPanelY + 82);
    m_spriteWon = make<SpriteChipsWon>(m_fCoins);
    m_spriteMinigame = make<Minigame>(m_puppy, m_fCoins);
    m_machine->addChildAt(m_spriteMinigame, m_machine->childIndex(m_panel.get()));
}

// A guest who has saved his character plays for coins from the next hand on.
void VideoPoker::checkCounters() {
    if (m_state != State::Idle || m_fCoins == isBettingCoins()) return;
    addCounters();
    changeGame();
    setState(m_state);
    updateChips();
}

// The treats lie here already, or the server still has them. So it is with his cards; after a long absence it has paid
// for them, and says so when he exchanges some.
void VideoPoker::onReturn() {
    if (m_state == State::Minigame) return askForTreats();
    if (m_state == State::Dealing && m_fDealSent) return askForCards();
    if (m_state == State::Exchanging && m_patience) await();
    if (m_state == State::Holding || m_state == State::Exchanging) return;
    m_fDealSent = m_fDealComes = false;
    if (m_state == State::Dealing) noAnswer();
}

// What the player asked for; else the server may name a game.
RoomDetails VideoPoker::details() const {
    const RoomDetails asked = world().getRoom()->getDetails();
    return asked.empty() ? m_named : asked;
}

void VideoPoker::onTownStatus(const TownStatus& status) {
    m_named = status.details;
    const int type = details().getInteger(Tag::kTagGameID), price = details().getInteger(Tag::kTagMoney);
    const bool fOther = m_gameType && (type != m_gameType->id || price != m_chipsPerCredit);
    if (fOther && !m_named.empty() && VideoPokerGameType::fromValue(type)) selectGame(type, price);
}

void VideoPoker::addSidebar() {
    constexpr int kWidth = 148;
    const std::string url = URLHelper::urlWithVersion("i/qv/world/videopoker/zeravizezu/sidebar.svg");
    const auto sidebar = addChildAt(
        make<SpriteLoader>(
            kWidth, int(kMachineHeight), Interface::imagePathOffset() + url, SpriteLoader::Options{.fCenter = false}),
        0);
    sidebar->setX(-kWidth);
    sidebar->setTouchable(false);  // the way out lies behind it
}

// The puppy comes through the room, goes behind the machine, and a moment later it is in there.
void VideoPoker::bringPuppy() {
    constexpr int kBehindMachine = 44;
    constexpr double kFrom = 1500, kDepth = 200, kWay = 2800, kBeforeMachine = 1000;
    const auto dog = ArtLibrary::create("MC_Dog_Walk");
    dog->setScale(-2, 2);
    dog->setPosition(110, -160);
    const auto carrier = make<runtime::Sprite>();
    carrier->addChild(dog);
    carrier->setTouchable(false);
    const auto place =
        runtime::as<RoomObject3D>(world().addItemToRoom(carrier, Position(kFrom, kDepth), kBehindMachine));
    const auto walk = [place = place.get()](double a) { place->setPosition(Position(a, kDepth)); };
    const auto arrived = [this, carrier, dog](double) {
        ClipHelper::stopRecursive(dog.get());
        later(kBeforeMachine, [this] { m_puppy->enter(); });
    };
    make<ValueTween>(ValueTween::Function(place, walk), ValueTween::Function(this, arrived), kFrom, 0, kWay)
        ->setEasing(&Easing::linear);
}

void VideoPoker::onMyExit() {
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBonusMusic());
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBgMusic());
    MoneyMeUI::coin().removeEventListener("change", m_coinsChanged);
    Kmoneylock::VideoPoker.unlock();
    if (m_patience) m_patience->cancel();
    if (m_payouts) m_payouts->removeFromParent();
}

Ref<Cancellable> VideoPoker::later(double delay, const std::function<void()>& function) {
    return Delayer::call(delay, {this, [this, function] {
                                     if (isHere()) function();
                                 }});
}

void VideoPoker::showSelectGameDialog(bool fForceSelection) {
    Pcache::waitForPlayerMe({this, [this, fForceSelection] {
                                 if (!isHere()) return;
                                 if (!m_gameType) addCounters();  // only now one knows what he plays for
                                 const int cheapest = Messages::creditPrices(Kworld::current().fDazmora())[0];
                                 if (!fForceSelection && m_fCoins && balance() < cheapest)
                                     return showNotEnoughCoinsDialog();
                                 const DialogSelectGame::Chosen chosen(this, &VideoPoker::selectGame);
                                 make<DialogSelectGame>(chosen, m_fCoins, fForceSelection)->showFor(*this);
                             }});
}

void VideoPoker::selectGame(int gameType, int chipsPerCredit) {
    if (m_gameType && m_gameType->id == gameType && m_chipsPerCredit == chipsPerCredit) return;
    const auto prices = Messages::creditPrices(Kworld::current().fDazmora());
    const bool fFirst = !m_gameType;
    m_gameType = VideoPokerGameType::fromValue(gameType);
    const bool fPrice = std::ranges::find(prices, chipsPerCredit) != prices.end();
    m_chipsPerCredit = fPrice ? chipsPerCredit : prices[0];
    if (!fPrice && chipsPerCredit != 0) Output::error("invalid chips per credit: " + std::to_string(chipsPerCredit));
    if (m_fCoins && balance() < m_chipsPerCredit) showNotEnoughCoinsDialog();
    changeGame();
    updateChips();
    if (fFirst) return startIntro();
    m_spritePayTable->getBetAmount();
    setState(m_state);
}

// The bet stays as it was, if the new game has it.
void VideoPoker::changeGame() {
    constexpr int kWidth = 86;
    constexpr double kBottom = 185;
    const int before = m_spritePayTable ? m_spritePayTable->getBetAmount() : 0;
    m_panel->removeChildren();
    m_spritePayTable = m_panel->addChild(make<SpritePayTable>(*m_gameType, m_chipsPerCredit, m_fCoins));
    m_spritePayTable->selectBetAmount(before);
    m_spritePayTable->listen("change", this, &VideoPoker::hideHint);
    // Not in the button: it is read while that is dimmed, too.
    const auto name = TextHelper::buildWrappedText(
        {.font = Klocalefont::BOLD,
         .size = std::min(TextHelper::legible(12), 16.0),
         .color = Colors::White,
         .align = runtime::TextAlign::Center},
        FS(upperCase(m_gameType->name)), kWidth - 4);
    const double height = std::max(48.0, name->height() + 8), top = kBottom - height;
    m_buttonChangeGame = make<SpriteButton>(
        Kbutton::Standard(), Btncontrol::Function(this, [this] { showSelectGameDialog(false); }), kWidth, int(height));
    m_buttonChangeGame->setName("changeGame");
    m_buttonChangeGame->setPosition(602, top);
    m_panel->addChild(m_buttonChangeGame);
    m_panel->addChild(name)->setPosition(604, top + (height - name->height()) / 2);
    name->setTouchable(false);
    m_spriteChips->setY(kPanelY + top - 27);
    if (m_spriteVesk) m_spriteVesk->setY(kPanelY + top - 55);
    showPayouts();
}

// Beside the machine there is room on phones for letters that one can read, unless they are held upright.
void VideoPoker::showPayouts() {
    constexpr double kBeside = 24, kLeast = 200, kMost = 330;
    if (m_payouts) std::exchange(m_payouts, nullptr)->removeFromParent();
    Shell* shell = ShellSingleton::shell();
    if (!shell || !isHere() || !m_spritePayTable || !TextHelper::isOnPhone()) return;
    runtime::Sprite& over = shell->getUI();  // the room itself ends before
    const runtime::Point at = over.globalToLocal(localToGlobal({kMachineWidth + kBeside, kMachineHeight}));
    const double edge = over.globalToLocal(stage2d()->localToGlobal({SpriteStage2d::window().right(), 0})).x;
    if (edge - at.x - kBeside < kLeast) return;
    m_payouts = over.addChildAt(make<SpritePayouts>(std::min(edge - at.x - kBeside, kMost)), 0);
    m_spritePayTable->showBeside(m_payouts);
    m_payouts->setPosition(at.x, at.y - m_payouts->height());  // news come above it
}

// --- the first steps ---

void VideoPoker::showHint(const FString& text, runtime::Point tail, double width) {
    std::string words = text.toString();
    if (Plat::current().fSupportsTouchInput()) words = HelperString::replaceAll(words, "CLICK", "TAP");
    hideHint();
    m_hint = m_machine->addChild(make<DialogSmall>(words, width));
    m_hint->setX(tail.x - width / 2);
    m_hint->animateIn(tail.y);
}

void VideoPoker::hideHint() {
    if (m_hint) std::exchange(m_hint, nullptr)->animateOut();
}

void VideoPoker::startIntro() {
    bringPuppy();
    setState(State::Waiting);
    showHint(LS("vpoker.hint.bet"), {kMachineWidth / 2, 298}, 150);
    m_hint->listen("close", this, &VideoPoker::endIntro);
    m_spritePayTable->highlightButtons(true);
}

void VideoPoker::endIntro() {
    constexpr double kBeforeButton = 200, kMiddleOfButton = 626;
    if (!isHere()) return;
    m_spritePayTable->highlightButtons(false);
    m_spritePayTable->getBetAmount();
    m_spriteCardContainer->addBlankCards();
    later(kBeforeButton, [this] {
        setState(State::Idle);
        showHint(LS("vpoker.hint.begin"), {kMiddleOfButton, 170}, 130);
    });
}

void VideoPoker::showNotEnoughCoinsDialog() {
    if (!m_fCoins) return;
    Kmoneylock::VideoPoker.unlock();
    SpriteFirstOutOfCoins::show(
        {this, [this] {
             const bool fSister = Kworld::current().fDazmora(), fNothing = balance() == 0;
             const LString text = fSister ? LS(fNothing ? "vpoker.coins.none.sister" : "vpoker.coins.few.sister")
                                          : LS(fNothing ? "vpoker.coins.none" : "vpoker.coins.few");
             DialogBaseVideoPoker::Buttons buttons{DialogBaseVideoPoker::buildButton(LS("dialog.button_close"))};
             const Btncontrol::Function get(this, [] { SystemLink::navigateTo("menu/coin"); });
             if (fSister)
                 buttons.insert(buttons.begin(), DialogBaseVideoPoker::buildButton(LS("vpoker.coins.get"), get, 110));
             make<DialogBaseVideoPoker>(LS("vpoker.coins.title"), DialogBaseVideoPoker::Contents{text}, buttons, 320)
                 ->showFor(*this);
         }});
}

// --- money ---

bool VideoPoker::isBettingCoins() const {
    const Player* me = Pcache::playerMe();
    return me && me->canGamble();
}

double VideoPoker::balance() const { return m_fCoins ? MoneyMeUI::coin().value() : m_chips; }

void VideoPoker::updateChipsOrCoins(int change) {
    if (m_fCoins) {
        MoneyMeUI::coin().addValue(&Kmoneylock::VideoPoker, change, change > 0 ? 800 : 0);
    } else {
        m_chips += change;
    }
    updateChips();
}

void VideoPoker::updateChips() {
    checkCounters();
    m_spriteChips->updateChips(m_fCoins ? MoneyMeUI::coin().valueTweening() : m_chips);
}

// --- a hand ---

void VideoPoker::setState(State state) {
    m_state = state;
    const auto show = [](const Ref<SpriteButton>& button, bool fVisible, bool fEnabled) {
        static const runtime::ColorTransform grey{0.55, 0.55, 0.6};
        button->setVisible(fVisible);
        button->setFEnabled(fEnabled);
        button->setColorTransform(fEnabled ? runtime::ColorTransform() : grey);
    };
    show(m_buttonDeal, state == State::Idle || state == State::Dealing, state == State::Idle);
    show(m_buttonExchange, state == State::Holding || state == State::Exchanging, state == State::Holding);
    const bool fFree = state == State::Idle || state == State::Waiting;
    m_spritePayTable->enableChangeBet(fFree);
    m_buttonChangeGame->setTouchable(fFree);
    m_buttonChangeGame->setAlpha(fFree ? 1 : 0.33);
    checkCounters();
}

void VideoPoker::send(MsgTag kind, const VideoPokerWish& wish) {
    await();
    (void)world().send(kind, wish);
}

void VideoPoker::await(double patience) {
    const auto giveUp = [this] {
        m_fDealComes = std::exchange(m_fDealSent, false);
        noAnswer();
    };
    if (m_patience) m_patience->cancel();
    m_patience = Delayer::call(patience, {this, giveUp});
}

// A refusal, or nothing at all: a new hand can begin, and the purse shows what is in it.
void VideoPoker::noAnswer() {
    if (!isHere()) return;
    hideHint();
    Kmoneylock::VideoPoker.unlock();
    if (m_state == State::Minigame) m_puppy->exit(VideoPokerAssets::kWidth + 50);  // it had come to its bowl
    m_spriteMinigame->stop();
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBonusMusic());
    m_spritePayTable->setEnabled(true);
    Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true);
    m_spriteCardContainer->addBlankCards();
    setState(State::Idle);
}

void VideoPoker::clearTable() {
    hideHint();
    m_banner->setText("");
    m_spriteWon->animateOut();
    m_spriteEndHand->animateOut();
    m_spriteCardContainer->clear();
}

void VideoPoker::startHand() {
    checkCounters();
    if (m_warning) m_warning->cancel();  // he hears it now
    // The hand that came so late was paid for: he gets that one first.
    const bool fComes = std::exchange(m_fDealComes, false);
    if (!fComes) m_chipsBet = m_spritePayTable->getBetAmount();
    clearTable();
    if (m_fCoins && balance() < m_chipsBet) {
        m_spriteCardContainer->addBlankCards();
        return showNotEnoughCoinsDialog();
    }
    if (!world().canSend()) return m_spriteCardContainer->addBlankCards();
    Kmoneylock::VideoPoker.lock(this);
    m_spritePayTable->removeHighlight();
    setState(State::Dealing);
    if (fComes) return await();
    m_fDealSent = true;
    m_before = balance();
    askForCards();
    SystemLink::navigateTo("notifyBetPlaced?dBetsPlaced=2");
}

void VideoPoker::askForCards() {
    send(Messages::kTagMessageDealCards, {Messages::kActionDeal, m_chipsBet, m_gameType->id, m_chipsPerCredit});
}

void VideoPoker::exchangeCards() {
    if (!world().canSend()) return;
    hideHint();
    setState(State::Exchanging);
    await(kPatienceForPaid);  // cards that have been paid for are exchanged once the line is back
    world().keep(Messages::kTagMessageDealCards,
                 VideoPokerWish{.action = Messages::kActionExchange, .gone = m_spriteCardContainer->exchange()});
}

void VideoPoker::onStart() {
    stageGlobal()->listen("resize", this, &VideoPoker::showPayouts);
    ShellCheats::add("vpserver", [self = runtime::Weak<VideoPoker>(this)](const std::string& hands) {
        if (self && self->isHere()) self->startTest(int(HelperString::toWholeNumber(hands).value_or(100)));
    });
}

bool VideoPoker::startTest(int hands, int betPerHand, bool fBonus) {
    const int game = (m_gameType ? *m_gameType : VideoPokerGameType::kJacksOrBetter).id;
    const int price = m_chipsPerCredit ? m_chipsPerCredit : Messages::creditPrices(Kworld::current().fDazmora())[0];
    return world().send(Messages::kTagMessageRunTest, VideoPokerTrial{hands, betPerHand, fBonus, game, price});
}

void VideoPoker::startTester() {
    const VideoPokerGameType& type = m_gameType ? *m_gameType : VideoPokerGameType::kJacksOrBetter;
    const int price = Messages::creditPrices(Kworld::current().fDazmora())[0];
    m_tester = make<VideoPokerTester>(type, price, [this](Message& message) {
        if (isHere()) world().keep(message);
    });
}

void VideoPoker::onMessage(const Message& message) {
    constexpr int kOperator = 2;
    if (m_tester) return m_tester->onMessage(message);
    if (message.getTag() == MsgTag::kTagMessageChat) {
        const auto said = readRecord<GameChatNews>(message);
        if (said.userid == kOperator && said.text == "vptest") startTester();
        return;
    }
    if (message.getTag() == MsgTag::kTagMessageTownStatus) return onTownStatus(readRecord<TownStatus>(message));
    const bool fCards = message.getTag() == Messages::kTagMessageDealCards;
    if (!fCards && message.getTag() != Messages::kTagMessageMinigame) return;
    // Cards that were exchanged so late have been paid for; the purse shows it.
    if (fCards && m_state != State::Exchanging &&
        readRecord<VideoPokerCards>(message).action == Messages::kActionExchange) {
        return;
    }
    if (m_patience) std::exchange(m_patience, nullptr)->cancel();
    m_fDealSent = m_fDealComes = false;
    if (const Kserror refused = readRecord<StatusReply>(message).kserror; !refused.fSuccess()) {
        noAnswer();
        if (refused == Kserror::InsufficientMoney) showNotEnoughCoinsDialog();
        return;
    }
    fCards ? onCards(readRecord<VideoPokerCards>(message)) : startMinigame(readRecord<VideoPokerTreats>(message));
}

void VideoPoker::onCards(const VideoPokerCards& reply) {
    constexpr double kBeforeResult = 1000, kBeforeWarning = 3000;
    if (reply.cards.size() != CardRow::kSlots) return noAnswer();
    const VideoPokerHand hand(reply);
    if (reply.action == Messages::kActionDeal) return showDeal(hand);
    const double minigameProgress = reply.minigameProgress / 100.0;
    if (m_spriteVesk) m_spriteVesk->updateVesk(reply.vesk.value_or(0));
    const double delay = m_spriteCardContainer->complete(hand.cards);
    later(
        delay > 0 ? kBeforeResult + delay : 1, [this, hand, minigameProgress] { showResult(hand, minigameProgress); });
    m_warning = later(kBeforeWarning + delay, [this] {
        if (m_state == State::Idle && m_fCoins && balance() <= 0) showNotEnoughCoinsDialog();
    });
}

void VideoPoker::showDeal(const VideoPokerHand& hand) {
    constexpr double kBeforeHolds = 1600, kMiddleOfRow = 284, kAboveHolds = 112;
    if (m_state != State::Dealing) {  // he had stopped waiting for it
        clearTable();
        Kmoneylock::VideoPoker.lock(this);
        m_spritePayTable->removeHighlight();
        setState(State::Dealing);
    }
    updateChipsOrCoins(int(m_before - balance()));  // the purse may know of the stake already
    updateChipsOrCoins(-m_chipsBet);
    m_spriteCardContainer->deal(hand.cards);
    later(kBeforeHolds, [this, held = hand.marked] {
        setState(State::Holding);
        m_spriteCardContainer->updateHolds(held);
        if (!std::exchange(m_fHintedAtHolds, true)) showHint(LS("vpoker.hint.hold"), {kMiddleOfRow, kAboveHolds}, 240);
    });
}

void VideoPoker::showResult(const VideoPokerHand& hand, double minigameProgress) {
    constexpr double kBeforeWin = 300, kBeforeEnd = 1100;
    constexpr int kBigWin = 5;
    m_spritePayTable->enableChangeBet(true);
    if (hand.chipsWon <= 0) {
        VideoPokerAssets::playSound("HandOver", this);
        return updateMinigame(minigameProgress);
    }
    const auto& winningHand = VideoPokerWinningHand::fromResult(*m_gameType, hand.result);
    const int credits = m_chipsBet / m_chipsPerCredit;
    VideoPokerAssets::playSound(
        winningHand.getPayout(*m_gameType, credits) / credits >= kBigWin ? "WinBig" : "WinSmall", this);
    const runtime::Point middle = m_spriteCardContainer->highlight(hand.marked);
    later(kBeforeWin, [this, &winningHand, won = hand.chipsWon, middle] { showWin(winningHand, won, middle); });
    later(kBeforeEnd, [this, minigameProgress] { updateMinigame(minigameProgress); });
}

void VideoPoker::showWin(const VideoPokerWinningHand& winningHand, int chipsWon, runtime::Point middle) {
    m_banner->setText(upperCase(winningHand.name) + "!");
    m_spritePayTable->highlightHand(winningHand);
    updateChipsOrCoins(chipsWon);
    m_spriteWon->setAmountWon(chipsWon);
    m_spriteWon->setPosition(kRowX + middle.x, kRowY + middle.y + 8);
    m_machine->addChild(m_spriteWon);
    m_spriteWon->animateIn();
    KpopupFirstCharmPayout::Video.trigger();
    SystemLink::navigateTo("updatetotems");
}

void VideoPoker::updateMinigame(double minigameProgress) {
    constexpr double kBeforeMinigame = 2000;
    m_puppy->setProgress(minigameProgress);
    if (minigameProgress < 1) {
        Kmoneylock::VideoPoker.unlock();
        m_machine->addChildAt(m_spriteEndHand, m_machine->childIndex(m_spriteCardContainer.get()) + 1);
        m_spriteEndHand->animateIn();
        return setState(State::Idle);
    }
    setState(State::Minigame);
    later(kBeforeMinigame, [this] { askForTreats(); });
}

// --- treats ---

void VideoPoker::askForTreats() {
    if (m_state == State::Minigame && !m_spriteMinigame->isOpen())
        send(Messages::kTagMessageMinigame, {Messages::kActionMinigameStart});
}

void VideoPoker::startMinigame(const VideoPokerTreats& reply) {
    if (reply.action != Messages::kActionMinigameStart || m_spriteMinigame->isOpen()) return;
    clearTable();
    m_spritePayTable->setEnabled(false);
    VideoPokerAssets::playSound("Minigame", this);
    VideoPokerAssets::playMusic(VideoPokerAssets::ksoundBonusMusic());
    m_spriteMinigame->start(
        reply.treats, {this, &VideoPoker::onMinigameComplete}, {this, &VideoPoker::updateChipsOrCoins});
}

void VideoPoker::onMinigameComplete() {
    constexpr double kBeforeCards = 1000, kBeforeHand = 2000;
    world().keep(Messages::kTagMessageMinigame, VideoPokerWish{Messages::kActionMinigameFinish});
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBonusMusic());
    later(kBeforeCards, [this] {
        Kmoneylock::VideoPoker.unlock();
        m_spritePayTable->setEnabled(true);
        m_spriteCardContainer->addBlankCards();
        setState(State::Dealing);
    });
    later(kBeforeHand, [this] { setState(State::Idle); });
}

static const Components::Entry<VideoPoker> kVideoPokerModule("videopoker");

}  // namespace zantalia

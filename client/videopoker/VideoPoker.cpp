#include "client/videopoker/VideoPoker.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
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
    machine_ = addChild(make<runtime::Sprite>());
    machine_->setClipRect(runtime::Rect{0, 0, kMachineWidth, kMachineHeight});
    machine_->addChild(make<PuppyBackground>());
    puppy_ = machine_->addChild(make<SpritePuppy>());
    puppy_->setPosition(0, 24);
    spriteCardContainer_ = machine_->addChild(make<CardRow>());
    spriteCardContainer_->setPosition(kRowX, kRowY);
    spriteEndHand_ = make<SpriteEndHand>(kMachineWidth, kMiddleOfRow - kPlayAgainWidth / 2);
    spriteEndHand_->setY(kRowY);
    banner_ = machine_->addChild(
        TextHelper::buildCenteredLabel({.font = Klocalefont::BLACK, .size = 26, .color = Colors::Gold}, FS(""), 480));
    banner_->setPosition(44, 268);
    banner_->setTouchable(false);
    banner_->setFilters({runtime::Filter::glow(Colors::Ink, 1, 4, 4, 8)});
    panel_ = machine_->addChild(make<runtime::Sprite>());
    panel_->setY(kPanelY);
    const auto addButton = [this](const char* art, const char* name, void (VideoPoker::*click)()) {
        auto button = make<SpriteButton>(machineButton(art), Btncontrol::Function(this, click));
        button->setName(name);
        button->setPosition(568, 172);
        button->setVisible(false);
        return machine_->addChild(button);
    };
    buttonDeal_ = addButton("MC_Btn_Hand", "newHand", &VideoPoker::startHand);
    buttonExchange_ = addButton("MC_Btn_Deal", "draw", &VideoPoker::exchangeCards);
}

// --- choosing the game ---

void VideoPoker::onReveal() {
    VideoPokerAssets::playMusic(VideoPokerAssets::ksoundBgMusic());
    if (Kworld::current().fDazmora()) addSidebar();
    addCounters();
    coinsChanged_ = {this, &VideoPoker::updateChips};
    MoneyMeUI::coin().addEventListener("change", coinsChanged_);
    Pcache::changed().registerObserver({this, [this] {
                                            if (isHere()) checkCounters();
                                        }});
    const RoomDetails details = this->details();
    // The sister world's second machine is the puppy's, too, but its cards move otherwise.
    if (Kworld::current().fDazmora() && details.machine().starts_with("swimsuit"))
        spriteCardContainer_->setMoves({.cardFlipAxisX = true, .useAnimateIn2 = true});
    const int type = details.getInteger(Tag::kTagGameID), price = details.getInteger(Tag::kTagMoney);
    if (VideoPokerGameType::fromValue(type)) return selectGame(type, price);
    showSelectGameDialog(true);
}

void VideoPoker::addCounters() {
    fCoins_ = isBettingCoins();
    for (const Ref<runtime::Sprite>& old :
         std::initializer_list<Ref<runtime::Sprite>>{spriteChips_, spriteVesk_, spriteWon_, spriteMinigame_}) {
        if (old) old->removeFromParent();
    }
    spriteChips_ = machine_->addChild(make<SpriteChips>(fCoins_));
    spriteChips_->setPosition(597, kPanelY + 110);
    spriteVesk_ = fCoins_ ? nullptr : machine_->addChild(make<SpriteVesk>());
    if (spriteVesk_) spriteVesk_->setPosition(597, kPanelY + 82);
    spriteWon_ = make<SpriteChipsWon>(fCoins_);
    spriteMinigame_ = make<Minigame>(puppy_, fCoins_);
    machine_->addChildAt(spriteMinigame_, machine_->childIndex(panel_.get()));
}

// A guest who has saved his character plays for coins from the next hand on, and sees them before.
void VideoPoker::checkCounters() {
    if (state_ != State::Idle || fCoins_ == isBettingCoins()) return;
    addCounters();
    changeGame();
    setState(state_);
    updateChips();
}

// The treats lie here already, or the server still has them. So it is with his cards; after a long absence it has paid
// for them, and says so when he exchanges some.
void VideoPoker::onReturn() {
    if (state_ == State::Minigame) return askForTreats();
    if (state_ == State::Dealing && fDealSent_) return askForCards();
    if (state_ == State::Exchanging && patience_) await();
    if (state_ == State::Holding || state_ == State::Exchanging) return;
    fDealSent_ = fDealComes_ = false;
    if (state_ == State::Dealing) noAnswer();
}

// What the player asked for; else the server may name a game.
RoomDetails VideoPoker::details() const {
    const RoomDetails asked = world().getRoom()->getDetails();
    return asked.empty() ? named_ : asked;
}

void VideoPoker::onTownStatus(const TownStatus& status) {
    named_ = status.details;
    const int type = details().getInteger(Tag::kTagGameID), price = details().getInteger(Tag::kTagMoney);
    const bool fOther = gameType_ && (type != gameType_->id || price != chipsPerCredit_);
    if (fOther && !named_.empty() && VideoPokerGameType::fromValue(type)) selectGame(type, price);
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
        later(kBeforeMachine, [this] { puppy_->enter(); });
    };
    make<ValueTween>(ValueTween::Function(place, walk), ValueTween::Function(this, arrived), kFrom, 0, kWay)
        ->setEasing(&Easing::linear);
}

void VideoPoker::onMyExit() {
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBonusMusic());
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBgMusic());
    MoneyMeUI::coin().removeEventListener("change", coinsChanged_);
    Kmoneylock::VideoPoker.unlock();
    if (patience_) patience_->cancel();
    if (payouts_) payouts_->removeFromParent();
}

Ref<Cancellable> VideoPoker::later(double delay, const std::function<void()>& function) {
    return Delayer::call(delay, {this, [this, function] {
                                     if (isHere()) function();
                                 }});
}

void VideoPoker::showSelectGameDialog(bool fForceSelection) {
    Pcache::waitForPlayerMe({this, [this, fForceSelection] {
                                 if (!isHere()) return;
                                 if (!gameType_) addCounters();  // only now one knows what he plays for
                                 const int cheapest = Messages::creditPrices(Kworld::current().fDazmora())[0];
                                 if (!fForceSelection && fCoins_ && balance() < cheapest)
                                     return showNotEnoughCoinsDialog();
                                 const DialogSelectGame::Chosen chosen(this, &VideoPoker::selectGame);
                                 make<DialogSelectGame>(chosen, fCoins_, fForceSelection)->showFor(*this);
                             }});
}

void VideoPoker::selectGame(int gameType, int chipsPerCredit) {
    if (gameType_ && gameType_->id == gameType && chipsPerCredit_ == chipsPerCredit) return;
    const auto prices = Messages::creditPrices(Kworld::current().fDazmora());
    const bool fFirst = !gameType_;
    gameType_ = VideoPokerGameType::fromValue(gameType);
    const bool fPrice = std::ranges::find(prices, chipsPerCredit) != prices.end();
    chipsPerCredit_ = fPrice ? chipsPerCredit : prices[0];
    if (!fPrice && chipsPerCredit != 0) Output::error("invalid chips per credit: " + std::to_string(chipsPerCredit));
    if (fCoins_ && balance() < chipsPerCredit_) showNotEnoughCoinsDialog();
    changeGame();
    updateChips();
    if (fFirst) return startIntro();
    spritePayTable_->getBetAmount();
    setState(state_);
}

// The bet stays as it was, if the new game has it.
void VideoPoker::changeGame() {
    constexpr int kWidth = 86;
    constexpr double kBottom = 185;
    const int before = spritePayTable_ ? spritePayTable_->getBetAmount() : 0;
    panel_->removeChildren();
    spritePayTable_ = panel_->addChild(make<SpritePayTable>(*gameType_, chipsPerCredit_, fCoins_));
    spritePayTable_->selectBetAmount(before);
    spritePayTable_->listen("change", this, &VideoPoker::hideHint);
    // The name lies over the button, not in it: it is read while that is dimmed, too.
    const auto name = TextHelper::buildWrappedText(
        {.font = Klocalefont::BOLD,
         .size = std::min(TextHelper::legible(12), 16.0),
         .color = Colors::White,
         .align = runtime::TextAlign::Center},
        FS(upperCase(gameType_->name)), kWidth - 4);
    const double height = std::max(48.0, name->height() + 8), top = kBottom - height;
    buttonChangeGame_ = make<SpriteButton>(
        Kbutton::Standard(), Btncontrol::Function(this, [this] { showSelectGameDialog(false); }), kWidth, int(height));
    buttonChangeGame_->setName("changeGame");
    buttonChangeGame_->setPosition(602, top);
    panel_->addChild(buttonChangeGame_);
    panel_->addChild(name)->setPosition(604, top + (height - name->height()) / 2);
    name->setTouchable(false);
    spriteChips_->setY(kPanelY + top - 27);
    if (spriteVesk_) spriteVesk_->setY(kPanelY + top - 55);
    showPayouts();
}

// Beside the machine there is room on phones for letters that one can read, unless they are held upright.
void VideoPoker::showPayouts() {
    constexpr double kBeside = 24, kLeast = 200, kMost = 330;
    if (payouts_) std::exchange(payouts_, nullptr)->removeFromParent();
    Shell* shell = ShellSingleton::shell();
    if (!shell || !isHere() || !spritePayTable_ || !TextHelper::isOnPhone()) return;
    runtime::Sprite& over = shell->getUI();  // the room itself ends before
    const runtime::Point at = over.globalToLocal(localToGlobal({kMachineWidth + kBeside, kMachineHeight}));
    const double edge = over.globalToLocal(stage2d()->localToGlobal({SpriteStage2d::window().right(), 0})).x;
    if (edge - at.x - kBeside < kLeast) return;
    payouts_ = over.addChildAt(make<SpritePayouts>(std::min(edge - at.x - kBeside, kMost)), 0);
    spritePayTable_->showBeside(payouts_);
    payouts_->setPosition(at.x, at.y - payouts_->height());  // news come above it
}

// --- the first steps ---

void VideoPoker::showHint(const FString& text, runtime::Point tail, double width) {
    std::string words = text.toString();
    if (Plat::current().fSupportsTouchInput()) words = HelperString::replaceAll(words, "CLICK", "TAP");
    hideHint();
    hint_ = machine_->addChild(make<DialogSmall>(words, width));
    hint_->setX(tail.x - width / 2);
    hint_->animateIn(tail.y);
}

void VideoPoker::hideHint() {
    if (hint_) std::exchange(hint_, nullptr)->animateOut();
}

void VideoPoker::startIntro() {
    bringPuppy();
    setState(State::Waiting);
    showHint(LS("vpoker.hint.bet"), {kMachineWidth / 2, 298}, 150);
    hint_->listen("close", this, &VideoPoker::endIntro);
    spritePayTable_->highlightButtons(true);
}

void VideoPoker::endIntro() {
    constexpr double kBeforeButton = 200, kMiddleOfButton = 626;
    if (!isHere()) return;
    spritePayTable_->highlightButtons(false);
    spritePayTable_->getBetAmount();
    spriteCardContainer_->addBlankCards();
    later(kBeforeButton, [this] {
        setState(State::Idle);
        showHint(LS("vpoker.hint.begin"), {kMiddleOfButton, 170}, 130);
    });
}

void VideoPoker::showNotEnoughCoinsDialog() {
    if (!fCoins_) return;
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

double VideoPoker::balance() const { return fCoins_ ? MoneyMeUI::coin().value() : chips_; }

void VideoPoker::updateChipsOrCoins(int change) {
    if (fCoins_) {
        MoneyMeUI::coin().addValue(&Kmoneylock::VideoPoker, change, change > 0 ? 800 : 0);
    } else {
        chips_ += change;
    }
    updateChips();
}

void VideoPoker::updateChips() {
    checkCounters();
    spriteChips_->updateChips(fCoins_ ? MoneyMeUI::coin().valueTweening() : chips_);
}

// --- a hand ---

void VideoPoker::setState(State state) {
    state_ = state;
    const auto show = [](const Ref<SpriteButton>& button, bool fVisible, bool fEnabled) {
        static const runtime::ColorTransform grey{0.55, 0.55, 0.6};
        button->setVisible(fVisible);
        button->setFEnabled(fEnabled);
        button->setColorTransform(fEnabled ? runtime::ColorTransform() : grey);
    };
    show(buttonDeal_, state == State::Idle || state == State::Dealing, state == State::Idle);
    show(buttonExchange_, state == State::Holding || state == State::Exchanging, state == State::Holding);
    const bool fFree = state == State::Idle || state == State::Waiting;
    spritePayTable_->enableChangeBet(fFree);
    buttonChangeGame_->setTouchable(fFree);
    buttonChangeGame_->setAlpha(fFree ? 1 : 0.33);
    checkCounters();
}

void VideoPoker::send(MsgTag kind, const VideoPokerWish& wish) {
    await();
    (void)world().send(kind, wish);
}

void VideoPoker::await(double patience) {
    const auto giveUp = [this] {
        fDealComes_ = std::exchange(fDealSent_, false);
        noAnswer();
    };
    if (patience_) patience_->cancel();
    patience_ = Delayer::call(patience, {this, giveUp});
}

// A refusal, or nothing at all: a new hand can begin, and the purse shows what is in it.
void VideoPoker::noAnswer() {
    if (!isHere()) return;
    hideHint();
    Kmoneylock::VideoPoker.unlock();
    if (state_ == State::Minigame) puppy_->exit(VideoPokerAssets::kWidth + 50);  // it had come to its bowl
    spriteMinigame_->stop();
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBonusMusic());
    spritePayTable_->setEnabled(true);
    Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true);
    spriteCardContainer_->addBlankCards();
    setState(State::Idle);
}

void VideoPoker::clearTable() {
    hideHint();
    banner_->setText("");
    spriteWon_->animateOut();
    spriteEndHand_->animateOut();
    spriteCardContainer_->clear();
}

void VideoPoker::startHand() {
    checkCounters();
    if (warning_) warning_->cancel();  // he hears it now
    // The hand that came so late was paid for: he gets that one first.
    const bool fComes = std::exchange(fDealComes_, false);
    if (!fComes) chipsBet_ = spritePayTable_->getBetAmount();
    clearTable();
    if (fCoins_ && balance() < chipsBet_) {
        spriteCardContainer_->addBlankCards();
        return showNotEnoughCoinsDialog();
    }
    if (!world().canSend()) return spriteCardContainer_->addBlankCards();
    Kmoneylock::VideoPoker.lock(this);
    spritePayTable_->removeHighlight();
    setState(State::Dealing);
    if (fComes) return await();
    fDealSent_ = true;
    before_ = balance();
    askForCards();
    SystemLink::navigateTo("notifyBetPlaced?dBetsPlaced=2");
}

void VideoPoker::askForCards() {
    send(Messages::kTagMessageDealCards, {Messages::kActionDeal, chipsBet_, gameType_->id, chipsPerCredit_});
}

void VideoPoker::exchangeCards() {
    if (!world().canSend()) return;
    hideHint();
    setState(State::Exchanging);
    await(kPatienceForPaid);  // cards that have been paid for are exchanged once the line is back
    world().keep(Messages::kTagMessageDealCards,
                 VideoPokerWish{.action = Messages::kActionExchange, .gone = spriteCardContainer_->exchange()});
}

void VideoPoker::onStart() {
    stageGlobal()->listen("resize", this, &VideoPoker::showPayouts);
    ShellCheats::add("vpserver", [self = runtime::Weak<VideoPoker>(this)](const std::string& hands) {
        if (self && self->isHere()) self->startTest(int(HelperString::toWholeNumber(hands).value_or(100)));
    });
}

bool VideoPoker::startTest(int hands, int betPerHand, bool fBonus) {
    const int game = (gameType_ ? *gameType_ : VideoPokerGameType::kJacksOrBetter).id;
    const int price = chipsPerCredit_ ? chipsPerCredit_ : Messages::creditPrices(Kworld::current().fDazmora())[0];
    return world().send(Messages::kTagMessageRunTest, VideoPokerTrial{hands, betPerHand, fBonus, game, price});
}

void VideoPoker::startTester() {
    const VideoPokerGameType& type = gameType_ ? *gameType_ : VideoPokerGameType::kJacksOrBetter;
    const int price = Messages::creditPrices(Kworld::current().fDazmora())[0];
    tester_ = make<VideoPokerTester>(type, price, [this](Message& message) {
        if (isHere()) world().keep(message);
    });
}

void VideoPoker::onMessage(const Message& message) {
    constexpr int kOperator = 2;
    if (tester_) return tester_->onMessage(message);
    if (message.getTag() == MsgTag::kTagMessageChat) {
        const auto said = readRecord<GameChatNews>(message);
        if (said.userid == kOperator && said.text == "vptest") startTester();
        return;
    }
    if (message.getTag() == MsgTag::kTagMessageTownStatus) return onTownStatus(readRecord<TownStatus>(message));
    const bool fCards = message.getTag() == Messages::kTagMessageDealCards;
    if (!fCards && message.getTag() != Messages::kTagMessageMinigame) return;
    // Cards that were exchanged so late have been paid for; the purse shows it.
    if (fCards && state_ != State::Exchanging &&
        readRecord<VideoPokerCards>(message).action == Messages::kActionExchange) {
        return;
    }
    if (patience_) std::exchange(patience_, nullptr)->cancel();
    fDealSent_ = fDealComes_ = false;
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
    if (spriteVesk_) spriteVesk_->updateVesk(reply.vesk.value_or(0));
    const double delay = spriteCardContainer_->complete(hand.cards);
    later(
        delay > 0 ? kBeforeResult + delay : 1, [this, hand, minigameProgress] { showResult(hand, minigameProgress); });
    warning_ = later(kBeforeWarning + delay, [this] {
        if (state_ == State::Idle && fCoins_ && balance() <= 0) showNotEnoughCoinsDialog();
    });
}

void VideoPoker::showDeal(const VideoPokerHand& hand) {
    constexpr double kBeforeHolds = 1600, kMiddleOfRow = 284, kAboveHolds = 112;
    if (state_ != State::Dealing) {  // he had stopped waiting for it
        clearTable();
        Kmoneylock::VideoPoker.lock(this);
        spritePayTable_->removeHighlight();
        setState(State::Dealing);
    }
    updateChipsOrCoins(int(before_ - balance()));  // the purse may know of the stake already
    updateChipsOrCoins(-chipsBet_);
    spriteCardContainer_->deal(hand.cards);
    later(kBeforeHolds, [this, held = hand.marked] {
        setState(State::Holding);
        spriteCardContainer_->updateHolds(held);
        if (!std::exchange(fHintedAtHolds_, true)) showHint(LS("vpoker.hint.hold"), {kMiddleOfRow, kAboveHolds}, 240);
    });
}

void VideoPoker::showResult(const VideoPokerHand& hand, double minigameProgress) {
    constexpr double kBeforeWin = 300, kBeforeEnd = 1100;
    constexpr int kBigWin = 5;
    spritePayTable_->enableChangeBet(true);
    if (hand.chipsWon <= 0) {
        VideoPokerAssets::playSound("HandOver", this);
        return updateMinigame(minigameProgress);
    }
    const auto& winningHand = VideoPokerWinningHand::fromResult(*gameType_, hand.result);
    const int credits = chipsBet_ / chipsPerCredit_;
    VideoPokerAssets::playSound(
        winningHand.getPayout(*gameType_, credits) / credits >= kBigWin ? "WinBig" : "WinSmall", this);
    const runtime::Point middle = spriteCardContainer_->highlight(hand.marked);
    later(kBeforeWin, [this, &winningHand, won = hand.chipsWon, middle] { showWin(winningHand, won, middle); });
    later(kBeforeEnd, [this, minigameProgress] { updateMinigame(minigameProgress); });
}

void VideoPoker::showWin(const VideoPokerWinningHand& winningHand, int chipsWon, runtime::Point middle) {
    banner_->setText(upperCase(winningHand.name) + "!");
    spritePayTable_->highlightHand(winningHand);
    updateChipsOrCoins(chipsWon);
    spriteWon_->setAmountWon(chipsWon);
    spriteWon_->setPosition(kRowX + middle.x, kRowY + middle.y + 8);
    machine_->addChild(spriteWon_);
    spriteWon_->animateIn();
    KpopupFirstCharmPayout::Video.trigger();
    SystemLink::navigateTo("updatetotems");
}

void VideoPoker::updateMinigame(double minigameProgress) {
    constexpr double kBeforeMinigame = 2000;
    puppy_->setProgress(minigameProgress);
    if (minigameProgress < 1) {
        Kmoneylock::VideoPoker.unlock();
        machine_->addChildAt(spriteEndHand_, machine_->childIndex(spriteCardContainer_.get()) + 1);
        spriteEndHand_->animateIn();
        return setState(State::Idle);
    }
    setState(State::Minigame);
    later(kBeforeMinigame, [this] { askForTreats(); });
}

// --- treats ---

void VideoPoker::askForTreats() {
    if (state_ == State::Minigame && !spriteMinigame_->isOpen())
        send(Messages::kTagMessageMinigame, {Messages::kActionMinigameStart});
}

void VideoPoker::startMinigame(const VideoPokerTreats& reply) {
    if (reply.action != Messages::kActionMinigameStart || spriteMinigame_->isOpen()) return;
    clearTable();
    spritePayTable_->setEnabled(false);
    VideoPokerAssets::playSound("Minigame", this);
    VideoPokerAssets::playMusic(VideoPokerAssets::ksoundBonusMusic());
    spriteMinigame_->start(
        reply.treats, {this, &VideoPoker::onMinigameComplete}, {this, &VideoPoker::updateChipsOrCoins});
}

void VideoPoker::onMinigameComplete() {
    constexpr double kBeforeCards = 1000, kBeforeHand = 2000;
    world().keep(Messages::kTagMessageMinigame, VideoPokerWish{Messages::kActionMinigameFinish});
    VideoPokerAssets::stopMusic(VideoPokerAssets::ksoundBonusMusic());
    later(kBeforeCards, [this] {
        Kmoneylock::VideoPoker.unlock();
        spritePayTable_->setEnabled(true);
        spriteCardContainer_->addBlankCards();
        setState(State::Dealing);
    });
    later(kBeforeHand, [this] { setState(State::Idle); });
}

static const Components::Entry<VideoPoker> kVideoPokerModule("videopoker");

}  // namespace zantalia

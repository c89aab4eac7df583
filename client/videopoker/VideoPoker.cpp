#include "client/videopoker/VideoPoker.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/Klocalefont.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/shell/ShellCheats.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/videopoker/DialogSelectGame.h"
#include "client/videopoker/PuppyBackground.h"
#include "client/videopoker/VideoPokerMessages.h"
#include "client/videopoker/VideoPokerSounds.h"
#include "client/world/RoomObject3D.h"
#include "client/world/WorldRoom.h"

namespace zantalia {

using runtime::make;
using Messages = VideoPokerMessages;

static constexpr double kMachineWidth = 695, kMachineHeight = 524, kRowX = 88, kRowY = 205, kPanelY = 334;
static constexpr double kPatienceWithServer = 10000;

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
    row_ = machine_->addChild(make<CardRow>());
    row_->setPosition(kRowX, kRowY);
    endBar_ = make<SpriteEndHand>(kMachineWidth, kMiddleOfRow - kPlayAgainWidth / 2);
    endBar_->setY(kRowY);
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
    newHand_ = addButton("MC_Btn_Hand", "newHand", &VideoPoker::startHand);
    draw_ = addButton("MC_Btn_Deal", "draw", &VideoPoker::exchangeCards);
    counters_ = make<runtime::Sprite>();
    counters_->setPosition(597, 82);
    counters_->setTouchable(false);
}

// --- choosing the game ---

Ref<LocaleTextField> VideoPoker::addCounter(const char* icon, double y) {
    constexpr double kIcon = 22;
    const auto picture = counters_->addChild(ArtLibrary::create(icon));
    const runtime::Rect drawn = picture->localBounds();
    const double scale = kIcon / drawn.width;
    picture->setScale(scale);
    picture->setPosition(2 - drawn.x * scale, y - drawn.y * scale);
    auto counter = counters_->addChild(
        TextHelper::buildCenteredLabel({.font = Klocalefont::BOLD, .size = 17, .color = Colors::White}, FS(""), 70));
    counter->setPosition(25, y - 1);
    counter->setReduceFontSizeToFit(true);
    return counter;
}

void VideoPoker::onReveal() {
    if (balance_) {
        // The connection was lost and is back. What lay on the table has been paid.
        if (state_ != State::Waiting && state_ != State::Idle) noAnswer();
        return;
    }
    VideoPokerSounds::startSilence();
    balance_ = addCounter(isBettingCoins() ? "Coin_Big" : "MC_Icon_Chips", 28);
    if (!isBettingCoins()) (vesk_ = addCounter("Icon_VeskBubble", 0))->setText("0");
    if (Kworld::current().fDazmora()) addSidebar();
    won_ = make<SpriteChipsWon>(isBettingCoins());
    minigame_ = make<Minigame>(puppy_, isBettingCoins());
    machine_->addChildAt(minigame_, machine_->childIndex(panel_.get()));
    coinsChanged_ = {this, &VideoPoker::showBalance};
    MoneyMeUI::coin().addEventListener("change", coinsChanged_);
    const RoomDetails details = world().getRoom()->getDetails();
    // The sister world's second machine is the puppy's, too, but its cards move otherwise.
    if (Kworld::current().fDazmora() && details.getString(Tag::kTagGameName).starts_with("swimsuit"))
        row_->setMoves({.fAboutX = true, .fTossed = true});
    const int type = details.getInteger(Tag::kTagGameID), price = details.getInteger(Tag::kTagMoney);
    if (VideoPokerGameType::fromValue(type)) return selectGame(type, price);
    showSelectGameDialog(true);
}

void VideoPoker::addSidebar() {
    constexpr int kWidth = 148;
    const std::string url = URLHelper::urlWithVersion("i/qv/world/videopoker/zeravizezu/sidebar.svg");
    const auto sidebar =
        addChildAt(make<SpriteLoader>(kWidth, int(kMachineHeight), Interface::imagePathOffset() + url), 0);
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
    VideoPokerSounds::stopAll();
    MoneyMeUI::coin().removeEventListener("change", coinsChanged_);
    Kmoneylock::VideoPoker.unlock();
    if (patience_) patience_->cancel();
}

void VideoPoker::later(double delay, const std::function<void()>& function) {
    Delayer::call(delay, {this, [this, function] {
                              if (isHere()) function();
                          }});
}

void VideoPoker::showSelectGameDialog(bool fForceSelection) {
    Pcache::waitForPlayerMe({this, [this, fForceSelection] {
                                 if (!isHere()) return;
                                 const int cheapest = Messages::creditPrices(Kworld::current().fDazmora())[0];
                                 if (!fForceSelection && isBettingCoins() && balance() < cheapest)
                                     return showNotEnoughCoinsDialog();
                                 const DialogSelectGame::Chosen chosen(this, &VideoPoker::selectGame);
                                 make<DialogSelectGame>(chosen, isBettingCoins(), fForceSelection)->showModal();
                             }});
}

void VideoPoker::selectGame(int type, int price) {
    const auto prices = Messages::creditPrices(Kworld::current().fDazmora());
    const bool fFirst = !type_;
    type_ = VideoPokerGameType::fromValue(type);
    const bool fPrice = std::ranges::find(prices, price) != prices.end();
    price_ = fPrice ? price : prices[0];
    if (!fPrice && price != 0) Output::error("invalid chips per credit: " + std::to_string(price));
    if (isBettingCoins() && balance() < price_) showNotEnoughCoinsDialog();
    const int before = payTable_ ? payTable_->getBetAmount() : 0;
    panel_->removeChildren();
    payTable_ = panel_->addChild(make<SpritePayTable>(*type_, price_, isBettingCoins()));
    payTable_->selectBetAmount(before);
    payTable_->addEventListener("change", {this, &VideoPoker::hideHint});
    changeGame_ = make<SpriteButtonText>(Kbutton::Standard(), FS("GAMES"),
                                         Btncontrol::Function(this, [this] { showSelectGameDialog(false); }), 86);
    changeGame_->setName("changeGame");
    changeGame_->setPosition(602, 144);
    panel_->addChild(changeGame_);
    panel_->addChild(counters_);
    showBalance();
    if (fFirst) return startIntro();
    payTable_->getBetAmount();
    setState(state_);
}

// --- the first steps ---

void VideoPoker::showHint(const std::string& words, runtime::Point tail, double width) {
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
    showHint("CHOOSE YOUR\nBET AMOUNT", {kMachineWidth / 2, 298}, 150);
    hint_->addEventListener("close", {this, &VideoPoker::endIntro});
    payTable_->highlightButtons(true);
}

void VideoPoker::endIntro() {
    constexpr double kBeforeButton = 200, kMiddleOfButton = 626;
    if (!isHere()) return;
    payTable_->highlightButtons(false);
    payTable_->getBetAmount();
    row_->addBlankCards();
    later(kBeforeButton, [this] {
        setState(State::Idle);
        showHint("CLICK \"NEW HAND\" TO BEGIN", {kMiddleOfButton, 170}, 130);
    });
}

void VideoPoker::showNotEnoughCoinsDialog() {
    if (!isBettingCoins()) return;
    Kmoneylock::VideoPoker.unlock();
    SpriteFirstOutOfCoins::show(
        {this, [this] {
             const bool fSister = Kworld::current().fDazmora(), fNothing = balance() == 0;
             const char* text = fSister    ? fNothing ? "You need more Coins to continue playing. Get more Coins "
                                                        "now, or come back tomorrow and we'll give you some more!"
                                                      : "Lower your bet amount, get more Coins now, or come back "
                                                        "tomorrow and we'll give you some more!."
                                : fNothing ? "You need more Coins to continue playing."
                                           : "Lower your bet amount or get more Coins to continue playing.";
             DialogBaseVideoPoker::Buttons buttons{DialogBaseVideoPoker::buildButton("Close")};
             const Btncontrol::Function get(this, [] { SystemLink::navigateTo("menu/coin"); });
             if (fSister) buttons.insert(buttons.begin(), DialogBaseVideoPoker::buildButton("Get Coins", get, 110));
             make<DialogBaseVideoPoker>(FS("You Need Coins!"), DialogBaseVideoPoker::Contents{FS(text)}, buttons, 320)
                 ->showModal();
         }});
}

// --- money ---

bool VideoPoker::isBettingCoins() const {
    const Player* me = Pcache::playerMe();
    return me && me->canGamble();
}

double VideoPoker::balance() const {
    return isBettingCoins() ? MoneyMeUI::coin().value() : chips_;
}

void VideoPoker::updateChipsOrCoins(int change) {
    if (isBettingCoins()) {
        MoneyMeUI::coin().addValue(&Kmoneylock::VideoPoker, change, change > 0 ? 800 : 0);
    } else {
        chips_ += change;
    }
    showBalance();
}

void VideoPoker::showBalance() {
    EnterFrameHelper::addListener({this, &VideoPoker::countBalance}, false);
}

// Half of the way in each frame.
void VideoPoker::countBalance() {
    const double way = std::round(isBettingCoins() ? MoneyMeUI::coin().valueTweening() : chips_) - shownBalance_;
    if (way == 0 || !isHere()) return EnterFrameHelper::removeListener({this, &VideoPoker::countBalance});
    const double step = std::floor(way / 2);
    shownBalance_ += step != 0 ? step : 1;
    balance_->setText(StringUtils::formatInteger(shownBalance_));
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
    show(newHand_, state == State::Idle || state == State::Dealing, state == State::Idle);
    show(draw_, state == State::Holding || state == State::Exchanging, state == State::Holding);
    const bool fFree = state == State::Idle || state == State::Waiting;
    payTable_->enableChangeBet(fFree);
    changeGame_->setTouchable(fFree);
    changeGame_->setAlpha(fFree ? 1 : 0.33);
}

void VideoPoker::send(MsgTag kind, int action, const runtime::Callback<void(Message&)>& fill) {
    const Ref<Message> message = Message::makeMessage(kind);
    message->addInteger(Tag::kTagAction, action);
    fill(*message);
    if (patience_) patience_->cancel();
    patience_ = Delayer::call(kPatienceWithServer, {this, &VideoPoker::noAnswer});
    world().sendMessage(*message);
}

// A refusal, or nothing at all: a new hand can begin, and the purse shows what is in it.
void VideoPoker::noAnswer() {
    if (!isHere()) return;
    Kmoneylock::VideoPoker.unlock();
    minigame_->stop();
    VideoPokerSounds::stopTreats();
    payTable_->setEnabled(true);
    Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true);
    row_->addBlankCards();
    setState(State::Idle);
}

void VideoPoker::clearTable() {
    hideHint();
    banner_->setText("");
    won_->animateOut();
    endBar_->animateOut();
    row_->clear();
}

void VideoPoker::startHand() {
    bet_ = payTable_->getBetAmount();
    clearTable();
    if (isBettingCoins() && balance() < bet_) {
        row_->addBlankCards();
        return showNotEnoughCoinsDialog();
    }
    Kmoneylock::VideoPoker.lock(this);
    payTable_->removeHighlight();
    setState(State::Dealing);
    send(MsgTag::kTagMessageCustomGame1, Messages::kActionDeal, {this, [this](Message& message) {
                                                                     message.addInteger(Tag::kTagMoney, bet_);
                                                                     message.addInteger(Tag::kTagGameID, type_->id);
                                                                     message.addInteger(Tag::kDBChips, price_);
                                                                 }});
    SystemLink::navigateTo("notifyBetPlaced?dBetsPlaced=2");
}

void VideoPoker::exchangeCards() {
    hideHint();
    setState(State::Exchanging);
    const Cards gone = row_->exchange();
    send(MsgTag::kTagMessageCustomGame1, Messages::kActionExchange,
         {this, [gone](Message& message) {
              for (const PlayingCard card : gone)
                  message.createChild(Messages::kTagCard).addInteger(Tag::kTagValue, card.number);
          }});
}

void VideoPoker::onStart() {
    ShellCheats::add("vpserver", [self = runtime::Weak<VideoPoker>(this)](const std::string& hands) {
        if (self && self->isHere()) self->startTest(int(HelperString::toWholeNumber(hands).value_or(100)));
    });
}

bool VideoPoker::startTest(int hands, int betPerHand, bool fBonus) {
    const Ref<Message> message = Message::makeMessage(Messages::kTagMessageRunTest);
    message->addInteger(Messages::kTagNumHands, hands);
    message->addInteger(Messages::kTagBetPerHand, betPerHand);
    message->addBoolean(Messages::kTagTestBonus, fBonus);
    message->addInteger(Tag::kTagGameID, (type_ ? *type_ : VideoPokerGameType::kJacksOrBetter).id);
    message->addInteger(Tag::kDBChips, price_ ? price_ : Messages::creditPrices(Kworld::current().fDazmora())[0]);
    world().sendMessage(*message);
    return true;
}

void VideoPoker::startTester() {
    const VideoPokerGameType& type = type_ ? *type_ : VideoPokerGameType::kJacksOrBetter;
    const int price = Messages::creditPrices(Kworld::current().fDazmora())[0];
    tester_ = make<VideoPokerTester>(type, price, [this](Message& message) {
        if (isHere()) world().sendMessage(message);
    });
}

void VideoPoker::onMessage(const Message& message) {
    constexpr int kOperator = 2;
    if (tester_) return tester_->onMessage(message);
    if (message.getTag() == MsgTag::kTagMessageChat && message.getInteger(Tag::kTagUser) == kOperator &&
        message.getString(Tag::kTagText) == "vptest")
        return startTester();
    const bool fCards = message.getTag() == MsgTag::kTagMessageCustomGame1;
    if (!fCards && message.getTag() != MsgTag::kTagMessageCustomGame2) return;
    if (patience_) patience_->cancel();
    if (message.getInteger(Tag::kTagStatus) != 0) return noAnswer();
    fCards ? onCards(message) : onTreats(message);
}

void VideoPoker::onCards(const Message& reply) {
    constexpr double kBeforeResult = 1000, kBeforeWarning = 3000;
    Cards cards, marked;
    int result = 0, won = 0;
    for (const MessageBody* child : reply.getBody().children()) {
        if (child->getTag() == Messages::kTagCard) {
            cards.push_back({child->getInteger(Tag::kTagValue)});
        } else if (child->getTag() == Tag::kTagResult) {
            result = child->getInteger(Tag::kTagResult);
            won = child->getInteger(Tag::kTagMoney);
            for (const MessageBody* card : child->children()) marked.push_back({card->getInteger(Tag::kTagValue)});
        }
    }
    if (cards.size() != CardRow::kSlots) return noAnswer();
    const VideoPokerWinningHand& hand = VideoPokerWinningHand::fromResult(*type_, result);
    if (reply.getInteger(Tag::kTagAction) == Messages::kActionDeal) {
        const bool fWild = reply.getInteger(Tag::kTagGameID) == VideoPokerGameType::kDeucesWild.id;
        return showDeal(cards, fWild ? holdDeuces(hand, cards, marked) : marked);
    }
    const double progress = reply.getInteger(Messages::kTagMinigameProgress) / 100.0;
    if (const int vesk = reply.getInteger(Tag::kTagVesk); vesk_ && vesk > 0) vesk_->setText("+" + std::to_string(vesk));
    const double delay = row_->complete(cards);
    later(delay > 0 ? kBeforeResult + delay : 1,
          [this, marked, &hand, won, progress] { showResult(marked, hand, won, progress); });
    later(kBeforeWarning + delay, [this] {
        if (state_ == State::Idle && isBettingCoins() && balance() <= 0) showNotEnoughCoinsDialog();
    });
}

void VideoPoker::showDeal(const Cards& cards, const Cards& held) {
    constexpr double kBeforeHolds = 1600, kMiddleOfRow = 284;
    updateChipsOrCoins(-bet_);
    row_->deal(cards);
    later(kBeforeHolds, [this, held] {
        setState(State::Holding);
        row_->startHolding(held);
        if (!std::exchange(fHintedAtHolds_, true))
            showHint("CLICK ON CARDS TO HOLD, THEN CLICK \"DEAL\"", {kMiddleOfRow, 144}, 240);
    });
}

void VideoPoker::showResult(const Cards& winners, const VideoPokerWinningHand& hand, int won, double progress) {
    constexpr double kBeforeWin = 300, kBeforeEnd = 1100;
    constexpr int kBigWin = 5;
    payTable_->enableChangeBet(true);
    if (won <= 0) {
        VideoPokerSounds::play("HandOver", this);
        return endHand(progress);
    }
    const int credits = bet_ / price_;
    VideoPokerSounds::play(hand.getPayout(*type_, credits) / credits >= kBigWin ? "WinBig" : "WinSmall", this);
    const runtime::Point middle = row_->highlight(winners);
    later(kBeforeWin, [this, name = hand.name, won, middle] { showWin(name, won, middle); });
    later(kBeforeEnd, [this, progress] { endHand(progress); });
}

void VideoPoker::showWin(const std::string& hand, int won, runtime::Point middle) {
    banner_->setText(upperCase(hand) + "!");
    payTable_->highlightHand(hand);
    updateChipsOrCoins(won);
    won_->setAmountWon(won);
    won_->setPosition(kRowX + middle.x, kRowY + middle.y + 8);
    machine_->addChild(won_);
    won_->animateIn();
    KpopupFirstCharmPayout::Video.trigger();
    SystemLink::navigateTo("updatetotems");
}

void VideoPoker::endHand(double progress) {
    constexpr double kBeforeTreats = 2000;
    puppy_->setProgress(progress);
    if (progress < 1) {
        Kmoneylock::VideoPoker.unlock();
        machine_->addChildAt(endBar_, machine_->childIndex(row_.get()) + 1);
        endBar_->animateIn();
        return setState(State::Idle);
    }
    setState(State::Treats);
    later(kBeforeTreats, [this] { send(MsgTag::kTagMessageCustomGame2, Messages::kActionMinigameStart); });
}

// --- treats ---

void VideoPoker::onTreats(const Message& reply) {
    if (reply.getInteger(Tag::kTagAction) != Messages::kActionMinigameStart) return;
    std::vector<int> chips;
    for (const MessageBody* child : reply.getBody().children()) chips.push_back(child->getInteger(Tag::kTagMoney));
    clearTable();
    payTable_->setEnabled(false);
    VideoPokerSounds::play("Minigame", this);
    VideoPokerSounds::startTreats();
    minigame_->start(std::move(chips), {this, &VideoPoker::finishTreats}, {this, &VideoPoker::updateChipsOrCoins});
}

void VideoPoker::finishTreats() {
    constexpr double kBeforeCards = 1000, kBeforeHand = 2000;
    send(MsgTag::kTagMessageCustomGame2, Messages::kActionMinigameFinish);
    VideoPokerSounds::stopTreats();
    later(kBeforeCards, [this] {
        Kmoneylock::VideoPoker.unlock();
        payTable_->setEnabled(true);
        row_->addBlankCards();
        setState(State::Dealing);
    });
    later(kBeforeHand, [this] { setState(State::Idle); });
}

}  // namespace zantalia

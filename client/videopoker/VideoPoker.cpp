#include "client/videopoker/VideoPoker.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/Klocalefont.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/TextHelper.h"
#include "client/videopoker/DialogSelectGame.h"
#include "client/videopoker/VideoPokerMessages.h"
#include "client/world/WorldRoom.h"

namespace zantalia {

using runtime::make;
using Messages = VideoPokerMessages;

static constexpr double kMachineWidth = 695, kMachineHeight = 524, kSlotWidth = 98, kRowX = 88, kRowY = 205;
static constexpr double kPatienceWithServer = 10000;
static constexpr int kSlots = 5;

static Ref<Kbutton> machineButton(const std::string& name) {
    return make<Kbutton>(name + "_Default", name + "_MouseOver", name + "_MouseOver");
}

VideoPoker::VideoPoker() {
    graphics().beginFill(Colors::Black);
    graphics().drawRoundRect(-6, -6, kMachineWidth + 12, kMachineHeight + 12, 12, 12);
    graphics().endFill();
    addChild(ArtLibrary::create("MC_Videopoker_BG"))->setTouchable(false);
    puppy_ = addChild(make<SpritePuppy>());
    puppy_->setPosition(0, 24);
    setClipRect(runtime::Rect{-6, -6, kMachineWidth + 12, kMachineHeight + 12});
    row_ = addChild(make<runtime::Sprite>());
    row_->setPosition(kRowX, kRowY);
    cards_.resize(kSlots);
    minigame_ = addChild(make<Minigame>(puppy_));
    const auto addButton = [this](const char* art, const char* name, void (VideoPoker::*click)()) {
        auto button = make<SpriteButton>(machineButton(art), Btncontrol::Function(this, click));
        button->setName(name);
        button->setPosition(568, 172);
        button->setVisible(false);
        return addChild(button);
    };
    newHand_ = addButton("MC_Btn_Hand", "newHand", &VideoPoker::startHand);
    draw_ = addButton("MC_Btn_Deal", "draw", &VideoPoker::exchangeCards);
    balance_ =
        TextHelper::buildCenteredLabel({.font = Klocalefont::BOLD, .size = 18, .color = Colors::Gold}, FS(""), 96);
    balance_->setTouchable(false);
    banner_ =
        TextHelper::buildCenteredLabel({.font = Klocalefont::BLACK, .size = 26, .color = Colors::Gold}, FS(""), 480);
    banner_->setPosition(44, 266);
    banner_->setTouchable(false);
    banner_->setFilters({runtime::Filter::glow(Colors::Ink, 1, 4, 4, 8)});
}

// --- choosing the game ---

void VideoPoker::onReveal() {
    coinsChanged_ = {this, &VideoPoker::showBalance};
    MoneyMeUI::coin().addEventListener("change", coinsChanged_);
    const RoomDetails details = world().getRoom()->getDetails();
    const int type = details.getInteger(Tag::kTagGameID), price = details.getInteger(Tag::kTagMoney);
    puppy_->enter();
    if (VideoPokerGameType::fromValue(type)) return selectGame(type, price);
    showSelectGameDialog(true);
}

void VideoPoker::onMyExit() {
    MoneyMeUI::coin().removeEventListener("change", coinsChanged_);
    Kmoneylock::VideoPoker.unlock();
    if (patience_) patience_->cancel();
}

void VideoPoker::showSelectGameDialog(bool fForceSelection) {
    Pcache::waitForPlayerMe({this, [this, fForceSelection] {
                                 if (!isHere()) return;
                                 const DialogSelectGame::Chosen chosen(this, &VideoPoker::selectGame);
                                 make<DialogSelectGame>(chosen, isBettingCoins(), fForceSelection)->showModal();
                             }});
}

void VideoPoker::selectGame(int type, int price) {
    const auto prices = Messages::creditPrices(Kworld::current().fDazmora());
    type_ = VideoPokerGameType::fromValue(type);
    price_ = std::ranges::find(prices, price) == prices.end() ? prices[0] : price;
    const int before = payTable_ ? payTable_->getBetAmount() : 0;
    if (payTable_) payTable_->removeFromParent();
    payTable_ = make<SpritePayTable>(*type_, price_);
    payTable_->setY(334);
    addChild(payTable_);
    payTable_->selectBetAmount(before);
    payTable_->getBetAmount();
    if (changeGame_) changeGame_->removeFromParent();
    changeGame_ = make<SpriteButtonText>(Kbutton::Standard(), FS("GAMES"),
                                         Btncontrol::Function(this, [this] { showSelectGameDialog(false); }), 86);
    changeGame_->setName("changeGame");
    changeGame_->setPosition(602, 478);
    addChild(changeGame_);
    balance_->setPosition(597, 440);
    addChild(balance_);
    addChild(banner_);
    showBalance();
    if (!cards_[0]) addBlankCards();
    setState(State::Idle);
}

void VideoPoker::showNotEnoughCoinsDialog() {
    Kmoneylock::VideoPoker.unlock();
    const auto open = [this] {
        make<DialogMessageBox>(FS("You Need Coins!"),
                               FS(balance() == 0 ? "You need more Coins to continue playing."
                                                 : "Lower your bet amount or get more Coins to continue playing."),
                               DialogBase2::Dlbs{DialogBase2::createDlbClose()}, 320)
            ->showModal();
    };
    SpriteFirstOutOfCoins::show({this, open});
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
    const double shown = isBettingCoins() ? MoneyMeUI::coin().valueTweening() : chips_;
    balance_->setText(StringUtils::formatInteger(shown));
}

// --- a hand ---

void VideoPoker::setState(State state) {
    state_ = state;
    newHand_->setVisible(state == State::Idle || state == State::Dealing);
    newHand_->setFEnabled(state == State::Idle);
    newHand_->setAlpha(state == State::Idle ? 1 : 0.5);
    draw_->setVisible(state == State::Holding || state == State::Exchanging);
    draw_->setFEnabled(state == State::Holding);
    draw_->setAlpha(state == State::Holding ? 1 : 0.5);
    payTable_->enableChangeBet(state == State::Idle);
    changeGame_->setTouchable(state == State::Idle);
    changeGame_->setAlpha(state == State::Idle ? 1 : 0.5);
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
    minigame_->removeChildren();
    Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true);
    addBlankCards();
    setState(State::Idle);
}

Ref<SpriteCard> VideoPoker::deal(int slot, PlayingCard card, double delay) {
    Ref<SpriteCard>& place = cards_[std::size_t(slot)];
    if (place) place->animateOut();
    place = make<SpriteCard>(card);
    place->setName("card" + std::to_string(slot + 1));
    place->setX(kSlotWidth * slot);
    place->setButtonMode(true);
    place->addEventListener("click", {this, [this, slot] { toggleHold(slot); }});
    row_->addChild(place);
    place->animateIn(delay, !place->isBlank());
    return place;
}

void VideoPoker::addBlankCards() {
    constexpr double kApart = 100;
    for (int i = 0; i < kSlots; ++i) deal(i, {}, kApart * i);
}

void VideoPoker::say(const std::string& words) {
    banner_->setText(words);
}

void VideoPoker::startHand() {
    bet_ = payTable_->getBetAmount();
    if (isBettingCoins() && balance() < bet_) return showNotEnoughCoinsDialog();
    Kmoneylock::VideoPoker.lock(this);
    payTable_->removeHighlight();
    say("");
    setState(State::Dealing);
    send(MsgTag::kTagMessageCustomGame1, Messages::kActionDeal, {this, [this](Message& message) {
                                                                     message.addInteger(Tag::kTagMoney, bet_);
                                                                     message.addInteger(Tag::kTagGameID, type_->id);
                                                                     message.addInteger(Tag::kDBChips, price_);
                                                                 }});
    SystemLink::navigateTo("notifyBetPlaced?dBetsPlaced=2");
}

void VideoPoker::exchangeCards() {
    setState(State::Exchanging);
    send(MsgTag::kTagMessageCustomGame1, Messages::kActionExchange,
         {this, [this](Message& message) {
              for (const Ref<SpriteCard>& card : cards_) {
                  if (card->isHeld()) continue;
                  message.createChild(Messages::kTagCard).addInteger(Tag::kTagValue, card->card.number);
              }
          }});
}

void VideoPoker::toggleHold(int slot) {
    const Ref<SpriteCard>& card = cards_[std::size_t(slot)];
    if (state_ == State::Holding && !card->isBlank()) card->setHeld(!card->isHeld());
}

void VideoPoker::onMessage(const Message& message) {
    const bool fCards = message.getTag() == MsgTag::kTagMessageCustomGame1;
    if (!fCards && message.getTag() != MsgTag::kTagMessageCustomGame2) return;
    if (patience_) patience_->cancel();
    if (message.getInteger(Tag::kTagStatus) != 0) return noAnswer();
    fCards ? onCards(message) : onTreats(message);
}

void VideoPoker::onCards(const Message& reply) {
    std::vector<PlayingCard> cards, marked;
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
    if (cards.size() != kSlots) return noAnswer();
    if (reply.getInteger(Tag::kTagAction) == Messages::kActionDeal) return showDeal(cards, marked);
    showExchange(cards, marked, result, won, reply.getInteger(Messages::kTagMinigameProgress) / 100.0);
}

void VideoPoker::showDeal(const std::vector<PlayingCard>& cards, const std::vector<PlayingCard>& held) {
    constexpr double kApart = 200, kBeforeHolds = 1600;
    updateChipsOrCoins(-bet_);
    for (int i = 0; i < kSlots; ++i) deal(i, cards[std::size_t(i)], kApart * i);
    Delayer::call(kBeforeHolds, {this, [this, held] {
                                     if (!isHere()) return;
                                     setState(State::Holding);
                                     for (const Ref<SpriteCard>& card : cards_)
                                         card->setHeld(std::ranges::find(held, card->card) != held.end());
                                 }});
}

void VideoPoker::showExchange(const std::vector<PlayingCard>& cards, const std::vector<PlayingCard>& winners,
                              int result, int won, double progress) {
    constexpr double kApart = 200, kBeforeResult = 1000;
    double delay = 0;
    for (int i = 0; i < kSlots; ++i) {
        if (cards_[std::size_t(i)]->card == cards[std::size_t(i)]) continue;
        deal(i, cards[std::size_t(i)], delay);
        delay += kApart;
    }
    Delayer::call(delay ? kBeforeResult + delay : 1, {this, [this, winners, result, won, progress] {
                                                          if (isHere()) showResult(winners, result, won, progress);
                                                      }});
}

void VideoPoker::showResult(const std::vector<PlayingCard>& winners, int result, int won, double progress) {
    constexpr double kBeforeTreats = 2000;
    const VideoPokerWinningHand& hand = VideoPokerWinningHand::fromResult(*type_, result);
    for (const Ref<SpriteCard>& card : cards_) {
        card->setHeld(false);
        if (std::ranges::find(winners, card->card) != winners.end()) card->highlight();
    }
    if (won > 0) {
        say(upperCase(hand.name) + "! +" + StringUtils::formatInteger(won));
        payTable_->highlightHand(hand.name);
        updateChipsOrCoins(won);
        KpopupFirstCharmPayout::Video.trigger();
        SystemLink::navigateTo("updatetotems");
    }
    puppy_->setProgress(progress);
    if (progress < 1) {
        Kmoneylock::VideoPoker.unlock();
        return setState(State::Idle);
    }
    setState(State::Treats);
    Delayer::call(kBeforeTreats, {this, [this] {
                                      if (isHere())
                                          send(MsgTag::kTagMessageCustomGame2, Messages::kActionMinigameStart);
                                  }});
}

// --- treats ---

void VideoPoker::onTreats(const Message& reply) {
    if (reply.getInteger(Tag::kTagAction) != Messages::kActionMinigameStart) return;
    std::vector<int> chips;
    for (const MessageBody* child : reply.getBody().children()) chips.push_back(child->getInteger(Tag::kTagMoney));
    say("");
    for (Ref<SpriteCard>& card : cards_) std::exchange(card, nullptr)->animateOut();
    minigame_->start(std::move(chips), {this, &VideoPoker::finishTreats}, {this, &VideoPoker::updateChipsOrCoins});
}

void VideoPoker::finishTreats() {
    send(MsgTag::kTagMessageCustomGame2, Messages::kActionMinigameFinish);
    Delayer::call(1000, {this, [this] {
                             if (!isHere()) return;
                             Kmoneylock::VideoPoker.unlock();
                             addBlankCards();
                             setState(State::Idle);
                         }});
}

}  // namespace zantalia

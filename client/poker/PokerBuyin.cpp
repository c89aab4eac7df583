// The card table's screen: buying chips, and going.
#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/poker/PokerGameMenu.h"
#include "client/poker/PokerRoomData.h"
#include "client/poker/ZantaliaPokerCore.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/Meant.h"
#include "runtime/Stage.h"

namespace zantalia {

using runtime::make;
using Data = PokerRoomData;

static bool mayGambleHere() {
    const Player* me = Pcache::playerMe();
    return !me || me->canGamble();
}

static std::int64_t coinsOfMine() {
    const Player* me = Pcache::playerMe();
    return me ? me->money.to64() : 0;
}

static const Data::Buyins& buyinsOf(int defaultBuyin) {
    for (const Data::Buyins* list :
         {&Data::ZT_TUNA_STAKES_TABLES, &Data::ZT_SHARK_STAKES_TABLES, &Data::ZT_WHALE_STAKES_TABLES,
          &Data::ZT_OTHER_STAKES_TABLES, &Data::QV_SMALL_STAKES_TABLES, &Data::QV_LARGE_STAKES_TABLES}) {
        if (list->back() == defaultBuyin) return *list;
    }
    Output::warn(
        "Can't get buyin options because unrecognized default buy in of " + std::to_string(defaultBuyin), true);
    return Kworld::current().fDazmora() ? Data::QV_SMALL_STAKES_TABLES : Data::ZT_TUNA_STAKES_TABLES;
}

bool ZantaliaPokerGameUI::sitsFor(int buyin) {
    return s_current && s_current->stage() && s_current->controller_->playerSeat() >= 0 &&
           s_current->getMinBuyin() == buyin && s_current->controller_->isForCoins() == mayGambleHere();
}

// Who is under age came through the door, or has said so at this table: he goes on where chips are free.
bool ZantaliaPokerGameUI::mayStay() const { return !controller_->isForCoins() || mayGambleHere(); }

int ZantaliaPokerGameUI::getMinBuyin() const { return buyinsOf(controller_->getDefaultBuyin()).front(); }

ZantaliaPokerGameUI::Amounts ZantaliaPokerGameUI::getBuyinOptions(bool fRebuy) const {
    const int table = controller_->getDefaultBuyin();
    if (table == Data::QV_LARGE_STAKES_MAX_BUYIN) {
        PokerGameCore::setToFastSpeed();
    } else {
        PokerGameCore::setToNormalSpeed();
    }
    const std::int64_t coins = controller_->isForCoins() ? coinsOfMine() : table;
    const int stake = fRebuy ? std::max(0, controller_->playerStake()) : 0;
    Amounts offered;
    for (const int amount : buyinsOf(table)) {
        if (amount - stake > coins) break;
        if (!fRebuy || stake < amount) offered.push_back(amount);
    }
    if (offered.empty()) offered.push_back(int(coins) + stake);
    return offered;
}

int ZantaliaPokerGameUI::getFullRebuyChipCount() const {
    return controller_->getDefaultBuyin() - std::max(0, controller_->playerStake());
}

Ref<runtime::Sprite> ZantaliaPokerGameUI::amountButtons(
    const Amounts& amounts, const runtime::Callback<void(int)>& onChoose) {
    constexpr int kWidth = 80, kGap = 10, kWrittenOut = 10000;
    auto row = make<runtime::Sprite>();
    for (const int amount : amounts) {
        const auto button = make<SpriteButtonText>(
            Kbutton::Positive(), FS(TextHelper::abbreviateNumber(amount, amount < kWrittenOut)),
            Btncontrol::Function(this, [onChoose, amount] { onChoose(amount); }), kWidth);
        button->setName("buy" + std::to_string(amount));
        button->setX((kWidth + kGap) * row->numChildren());
        row->addChild(button);
    }
    return row;
}

void ZantaliaPokerGameUI::closeDialogs() {
    closeLobby();
    if (auto dialog = std::exchange(buyinDialog_, nullptr)) dialog->close();
}

// --- the first chips ---

void ZantaliaPokerGameUI::showBuyin() {
    Pcache::ensurePlayer({Interface::userID()}, {this, &ZantaliaPokerGameUI::openBuyin});
}

void ZantaliaPokerGameUI::openBuyin() {
    if (!current() || current()->tableDefaultBuyin == 0)
        return Delayer::nextFrame({this, &ZantaliaPokerGameUI::openBuyin});
    if (!mayStay()) return openLobby(false);
    const bool fCoins = controller_->isForCoins();
    if (fCoins && coinsOfMine() < getMinBuyin()) return showCantBuyinWindow();
    auto content = make<runtime::Sprite>();
    const auto table = content->addChild(ArtLibrary::create("Poker_FreeSeat"));
    const double top = table->height() + 10;
    const auto text = addLabel(
        *content, {0, top, table->width(), fCoins ? 24.0 : 48.0},
        LS(fCoins ? "poker.chooseAmount" : "poker.chooseAmountNoGamble"),
        {Klocalefont::BOLD, 18, *Styles::textformatDialogText.color});
    text->setWordWrap(true);
    const auto row = amountButtons(getBuyinOptions(), {this, &ZantaliaPokerGameUI::chooseBuyin});
    row->setPosition((table->width() - row->width()) / 2, top + (fCoins ? 34 : 56));
    content->addChild(row);
    if (mayGambleHere() || Kworld::current().fDazmora()) {
        const auto other = make<SpriteButtonText>(
            Kbutton::Standard(), LS("poker.differentRoom"),
            Btncontrol::Function(this, &ZantaliaPokerGameUI::onChooseRoom));
        other->setPosition((table->width() - other->width()) / 2, row->y() + 44);
        content->addChild(other);
    }
    const auto cancel = DialogBase2::createDlbCancel({this, [this](EventDlbClick&) { controller_->leaveTable(); }});
    buyinDialog_ = make<DialogMessageBox>(
        LS("poker.buyin"), DialogRows{Ref<DisplayObject>(content)}, DialogBase2::Dlbs{cancel}, 550);
    buyinDialog_->showFor(*this);
}

void ZantaliaPokerGameUI::chooseBuyin(int amount) {
    chipBuyin_ = amount;
    controller_->getSeatsForBuyin();
    closeDialogs();
    rebuy_->setVisible(true);
}

void ZantaliaPokerGameUI::showCantBuyinWindow() {
    const auto tell = [this] {
        setNumber(*poor_, "txtCoins", getMinBuyin());
        poor_->setVisible(true);
        controller_->pages().addChild(poor_);
    };
    SpriteFirstOutOfCoins::show({this, tell}, {this, &ZantaliaPokerGameUI::showBuyin});
}

// The lobby opens with its levels, or else it chooses by itself.
void ZantaliaPokerGameUI::openLobby(bool fShowMenu) {
    const std::string address =
        Kworld::current().fDazmora()
            ? Interface::cdnPathOffset() + "games/info/pokerdialog"
            : Interface::imagePathOffset() + "i/world/card_game/menu/pokermenu";
    auto params = make<NamedValues>();
    params->set("fShowMenu", fShowMenu);
    ComponentFactory::createComponent(
        address, params, {this, [this](const Ref<DisplayObject>& menu) {
                              lobby_ = runtime::Weak<PokerGameMenu>(runtime::as<PokerGameMenu>(menu));
                          }});
}

void ZantaliaPokerGameUI::closeLobby() {
    if (const auto lobby = lobby_.lock()) lobby->close();
}

// --- more chips ---

// One sees how the hand ended. Who looks at something else meanwhile is asked there, unless the question can wait.
void ZantaliaPokerGameUI::showBelowCards(DialogMessageBox& dialog, bool fCanWait) {
    constexpr double kBottom = 598;  // below the names of the three keys
    fCanWait || stage()->isReached(*chooseRoom_)
        ? dialog.show(this, 462, int(kBottom - dialog.height() / 2))
        : dialog.showFor(*this);
}

void ZantaliaPokerGameUI::clickRebuyin() {
    controller_->playSound("buyin");
    blinks_ = 0;
    if (controller_->isForCoins() && coinsOfMine() < 1) {
        return controller_->playerStake() > 0 ? showEmptyPurse() : showNoCoins(false);
    }
    if (!current()) return;
    if (getFullRebuyChipCount() > 0) return showRebuyDialog(false);
    inform(LS("poker.stackFull"), LS("poker.tooManyChips"), this);
}

// Without coins he plays on with the chips that he has.
void ZantaliaPokerGameUI::showEmptyPurse() {
    const auto tell = [this] {
        const auto get = make<Dlb>(
            LS("poker.getCoins"), Dlb::Function(this, [](EventDlbClick&) { SystemLink::navigateTo("menu/coin"); }));
        make<DialogMessageBox>(
            LS("poker.emptyPurse"), LS("poker.emptyPurse.text"), DialogBase2::Dlbs{get, DialogBase2::createDlbClose()})
            ->showFor(*this);
    };
    SpriteFirstOutOfCoins::show({this, tell});
}

void ZantaliaPokerGameUI::showRebuyDialog(bool fOutOfChips) {
    constexpr double kWidth = 420;
    if (!mayStay()) return controller_->playsHand() ? disableRebuyButton() : openLobby(false);
    rebuy_->setVisible(false);
    const char* key =
        fOutOfChips ? "poker.clickRebuy"
        : controller_->isForCoins()
            ? "poker.chooseAmountToBuy"
            : "poker.chooseAmountToBuyNoGamble";
    auto content = make<runtime::Sprite>();
    addLabel(*content, {0, 0, kWidth, 22}, LS(key), {Klocalefont::BOLD, 15, *Styles::textformatDialogText.color});
    const auto row = amountButtons(
        getBuyinOptions(true), {this, [this, fOutOfChips](int amount) { chooseRebuy(amount, fOutOfChips); }});
    row->setPosition((kWidth - row->width()) / 2, 32);
    content->addChild(row);
    const auto cancel = DialogBase2::createDlbCancel(
        {this, [this, fOutOfChips](EventDlbClick&) {
             if (fOutOfChips) controller_->leaveTable();
             rebuy_->setVisible(true);
         }});
    closeDialogs();
    buyinDialog_ = make<DialogMessageBox>(
        LS("poker.rebuy"), DialogRows{Ref<DisplayObject>(content)}, DialogBase2::Dlbs{cancel}, kWidth + 40);
    showBelowCards(*buyinDialog_);
}

void ZantaliaPokerGameUI::chooseRebuy(int amount, bool fOutOfChips) {
    chipRebuy_ = amount - std::max(0, controller_->playerStake());
    if (!fOutOfChips && controller_->playsHand()) {
        controller_->buyinNextRound();
        disableRebuyButton();
    } else {
        controller_->checkBackIn();
    }
    controller_->clearTimeout();
    rebuy_->setVisible(true);
    closeDialogs();
}

void ZantaliaPokerGameUI::disableRebuyButton() {
    rebuy_->setTouchable(false);
    rebuy_->setColorTransform({.red = 0.5, .green = 0.5, .blue = 0.5});
    rebuy_->getLabelTextField()->setVisible(false);
    rebuyNext_ = addLabel(*main_, {rebuy_->x() - 6, rebuy_->y() - 10, 130, 24}, LS("poker.rebuyNext"),
                          {Klocalefont::BOLD, 15, Colors::White});
    rebuyNext_->setRotation(15);
    setMeant(*rebuyNext_, runtime::Meant::Outside);  // it lies across the button
}

void ZantaliaPokerGameUI::enableRebuyButton() {
    if (rebuy_->touchable()) return;
    if (auto label = std::exchange(rebuyNext_, nullptr)) label->removeFromParent();
    rebuy_->setColorTransform({});
    rebuy_->getLabelTextField()->setVisible(true);
    rebuy_->setTouchable(true);
}

void ZantaliaPokerGameUI::goOnAfterHand() {
    if (controller_->playerSeat() >= 0 && !mayStay()) return openLobby(false);
    controller_->buyinCheck();
    enableRebuyButton();
}

void ZantaliaPokerGameUI::showOutOfChips() {
    if (controller_->getBuyinNextRound() || !mayStay()) return;
    if (!controller_->isForCoins() || coinsOfMine() > 0) return showRebuyDialog(true);
    // Others play on. He may be getting coins meanwhile.
    if (!buyinDialog_ || !buyinDialog_->stage()) showNoCoins(false);
}

void ZantaliaPokerGameUI::showNoCoins(bool fMayRebuy) {
    const auto open = [this, fMayRebuy] {
        const auto first = make<Dlb>(
            LS(fMayRebuy ? "poker.rebuyin" : "poker.getCoins"), Dlb::Function(this, [this, fMayRebuy](EventDlbClick&) {
                if (!fMayRebuy) {
                    showNoCoins(true);
                    SystemLink::navigateTo("menu/coin");
                } else if (coinsOfMine() < 1) {
                    showNoCoins(false);
                } else {
                    showRebuyDialog(true);
                }
            }));
        const auto leave = DialogBase2::createDlbNegative(
            LS("poker.leaveGameShort"), {this, [this](EventDlbClick&) { controller_->leaveTable(); }});
        if (const auto before = std::exchange(buyinDialog_, nullptr)) before->close();
        buyinDialog_ = make<DialogMessageBox>(
            LS("poker.noCoins"), LS(fMayRebuy ? "poker.noChips" : "poker.noChipsNoBuy"),
            DialogBase2::Dlbs{first, leave});
        showBelowCards(*buyinDialog_, fMayRebuy);
    };
    // Where he gets coins opens next, over the question.
    fMayRebuy ? open() : SpriteFirstOutOfCoins::show({this, open});
}

// --- few chips left ---

void ZantaliaPokerGameUI::checkRebuyinFlash(const PokerState& state) {
    constexpr int kFewPart = 4, kTimes = 5;
    if (fWarned_ || !rebuy_->visible() || !rebuy_->touchable()) return;
    for (const auto& player : state.playerArray) {
        if (player->playerSeat != state.playerSeat || player->playerStake >= chipBuyin_ / kFewPart) continue;
        fWarned_ = true;
        blinks_ = kTimes;
    }
}

void ZantaliaPokerGameUI::blinkRebuyWarning() {
    constexpr double kFade = 500;
    if (blinks_ <= 0 || !rebuy_->visible() || !rebuy_->touchable()) {
        blinks_ = 0;
        return rebuyText_->setVisible(false);
    }
    --blinks_;
    rebuyText_->setVisible(true);
    rebuyText_->setAlpha(1);
    tween(rebuyText_, "alpha", 0, kFade, nullptr, {this, [this] { tween(rebuyText_, "alpha", 1, kFade - 50); }});
}

void ZantaliaPokerGameUI::stopRebuyinTimer() { rebuyTimer_->stop(); }

// --- going ---

void ZantaliaPokerGameUI::showCashOut() { checkout_->setVisible(true); }
void ZantaliaPokerGameUI::showRebuy() { rebuy_->setVisible(true); }

void ZantaliaPokerGameUI::cashoutClick() {
    closeRaise(200);  // it would lie over the question
    leave_->setVisible(true);
    controller_->pages().addChild(leave_);
    countCashout();
}

// Hands end while he thinks about it.
void ZantaliaPokerGameUI::countCashout() {
    if (!leave_->visible()) return;
    const int chips = std::max(0, controller_->playerStake() - controller_->playerMinipot());
    setNumber(*leave_, "txtExchange", chips);
    setNumber(*leave_, "txtCoins", chips);
}

void ZantaliaPokerGameUI::showTimeoutWindow() {
    if (buttons_ == Buttons::Enabled) setUIState(Buttons::Disabled, false);
    closeLobby();
    const auto yes =
        make<Dlb>(LS("poker.yes"), Dlb::Function(this, [this](EventDlbClick&) { controller_->clearTimeout(); }));
    const auto no =
        DialogBase2::createDlbNegative(LS("poker.no"), {this, [this](EventDlbClick&) { controller_->leaveTable(); }});
    timeoutDialog_ =
        make<DialogMessageBox>(LS("poker.playerTimeout"), LS("poker.playerTimeoutFull"), DialogBase2::Dlbs{yes, no});
    timeoutDialog_->showFor(*this);  // also over what he looks at meanwhile
}

void ZantaliaPokerGameUI::closeTimeoutWindow() {
    if (auto dialog = std::exchange(timeoutDialog_, nullptr)) dialog->close();
}

}  // namespace zantalia

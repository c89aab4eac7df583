#include "client/shopping/trade/DialogMakeTradeOffer.h"

#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/shopping/trade/SpriteOfferPanel.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTradeWidth = 900;

static DialogBase2::Dlbs tradeButtons() {
    return {make<Dlb>(LS("tradeitem.dialog.button_send_offer"), nullptr, false), DialogBase2::createDlbCancel()};
}

DialogMakeTradeOffer::DialogMakeTradeOffer(const Ref<Item>& itemInitialSelling)
    : DialogBase2(kTradeWidth, SpriteOfferPanel::kHeight, tradeButtons(), LS("tradeitem.dialog.title")),
      item_(itemInitialSelling->clone()) {
    setName("makeTradeOffer");
    resize(-1, SpriteOfferPanel::kHeight, true);
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogMakeTradeOffer::send);
    addLoadingText(*this);
    look();
}

void DialogMakeTradeOffer::look() {
    const int seller = item_->shopFields().ownerID_;
    const auto show = [this, seller] {
        if (Player* player = Pcache::getPlayer(seller)) build(*player);
        checkRange();
    };
    Pcache::ensurePlayer({seller}, {this, show}, true);
}

void DialogMakeTradeOffer::build(Player& seller) {
    constexpr int kGap = 12;
    if (theirs_) return;
    removeLoadingText(*this);
    seller_ = &seller;
    const int width = (dxWidthInner() - kGap) / 2;
    theirs_ = make<SpriteOfferPanel>(
        seller_, width,
        SpriteOfferPanel::Options{
            .title = LS("tradeitem.dialog.panel_them.title", seller.getName()),
            .rgitem = {item_},
            .fEditable = true,
            .onChanged = {this, &DialogMakeTradeOffer::checkRange}});
    mine_ = make<SpriteOfferPanel>(
        Ref<Player>(Pcache::playerMe()), width,
        SpriteOfferPanel::Options{
            .title = LS("tradeitem.dialog.panel_me.title"),
            .fEditable = true,
            .fCoins = true,
            .onChanged = {this, &DialogMakeTradeOffer::checkRange}});
    theirs_->setPosition(xLeft(), yTop());
    mine_->setPosition(xLeft() + width + kGap, yTop());
    addChild(theirs_);
    addChild(mine_);
}

FString DialogMakeTradeOffer::rangeFault() const {
    const int offered = mine_->ccoinTotal(), most = 2 * theirs_->ccoinTotal(), least = theirs_->ccoinTotal() / 2;
    const auto fault = [](const char* key, int coins) { return LS(key, StringUtils::formatInteger(coins)); };
    if (offered > most && Pcache::playerMe()->fLimitTradesToMPA())
        return fault("tradeitem.dialog.offer_too_high", most);
    if (offered < least && seller_->fLimitTradesToMPA()) return fault("tradeitem.dialog.offer_too_low", least);
    return {};
}

void DialogMakeTradeOffer::checkRange() {
    if (mine_) mine_->setFWithinRange(rangeFault().length() == 0);
}

void DialogMakeTradeOffer::send() {
    if (!mine_) return;
    const Player& me = *Pcache::playerMe();
    if (!me.isIpVerified()) {
        SystemLink::navigateTo("dialog/ipnotverified");
        return;
    }
    const FString fault =
        mine_->ccoin() > me.money.to64() ? FString(LS("tradeitem.dialog.not_enough_coins"))
        : theirs_->rgitem().empty()      ? FString(LS("tradeitem.dialog.trade_empty"))
        : mine_->rgitem().empty() && mine_->ccoin() == 0
            ? FString(LS("tradeitem.dialog.offer_empty"))
            : rangeFault();
    if (fault.length() > 0) {
        make<DialogMessageBox>(LS("tradeitem.dialog_offer_fail.title"), fault, std::nullopt, 450)->showModal();
        return;
    }
    make<SMessengerItemTrading>()->sendMakeTradeOffer(
        Tradeoffer::fromItems(
            seller_->getUserID(), theirs_->rgitem(), mine_->ccoin(), me.getUserID(), me.getName(), mine_->rgitem()),
        WaitBox::until<ParamsMakeTradeOffer>({this, &DialogMakeTradeOffer::onSent}));
}

void DialogMakeTradeOffer::onSent(ParamsMakeTradeOffer& answer) {
    const bool fSent = answer.kserror.fSuccess();
    make<DialogMessageBox>(
        LS(fSent ? "tradeitem.dialog_offer_sent.title" : "tradeitem.dialog_offer_fail.title"),
        fSent ? LS("tradeitem.dialog_offer_sent.message", seller_->getName())
              : HelperBuyItem::getErrorMessage(answer.kserror, true),
        std::nullopt, 450)
        ->showModal();
    if (fSent) close();
}

}  // namespace zantalia

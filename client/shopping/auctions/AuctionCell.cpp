#include "client/shopping/auctions/AuctionCell.h"

#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/helpers/Time.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/inventory/list/LibAsset.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPanelX = 590, kPanelWidth = 250;
static constexpr double kBarX = 104, kBarY = 64, kBarWidth = 310, kBarHeight = 24;

AuctionCell::AuctionCell(const Ref<Auction>& auction)
    : auction_(auction), thing_(addChild(make<Sprite>())), panel_(addChild(make<Sprite>())) {
    panel_->setX(kPanelX);
    auction_->addEventListener("change", {this, &AuctionCell::redraw});
    Mcache::getItemInfo({auction_->itemid()}, {this, [this](ParamsGetItemInfo* params) {
                                                   if (params) item_ = params->item();
                                                   redraw();
                                               }});
    redraw();
}

FString AuctionCell::currency() const {
    return LS(auction_->isCoinAuction() ? "auctionbrowser.coins" : "auctionbrowser.gems");
}

static bool isHighest(const Auction& auction) {
    return auction.useridBidHighest() && auction.useridBidHighest() == Pcache::playerMe()->getUserID();
}

void AuctionCell::redraw() {
    graphics().clear();
    DrawUtils::fillRoundRect(graphics(), 0, 0, kWidth, kHeight - 6, Colors::PlumLight, 12);
    const bool fHighest = isHighest(*auction_);
    if (fHighest || auction_->fIHaveBid()) {
        DrawUtils::drawRoundRect(graphics(), 0, 0, kWidth, kHeight - 6, fHighest ? Colors::Green : Colors::Coral, 12, 1,
                                 3);
    }
    drawThing();
    if (!fBidClicked_ || auction_->isFinished()) drawPanel();
}

void AuctionCell::drawThing() {
    thing_->removeChildren();
    const auto text = [this](const FString& words, double size, std::uint32_t color, double x, double y) {
        auto field = TextHelper::buildDialogText(words, TextHelper::setFormat(size, "FFF_LT65Bold", color));
        field->setPosition(x, y);
        return thing_->addChild(field);
    };
    if (item_) {
        thing_->addChild(make<SpriteLoader>(76, 76, item_->getInventoryImageURL()))->setPosition(12, 10);
        text(item_->getName(), 17, Colors::White, 104, 12);
    }
    auto label = text(LS("auctionbrowser.high_bid"), 13, Colors::Lilac, 104, 42);
    const Ref<DisplayObject> icon = auction_->isCoinAuction() ? LibAsset::createIconCoin() : LibAsset::createIconGem();
    icon->setPosition(label->x() + label->width() + 8, 43);
    thing_->addChild(icon);
    const int value = std::max(auction_->valueBidHighest(), auction_->valueBidMinimum());
    auto amount = text(FS(StringUtils::formatInteger(value)), 15, Colors::Gold, icon->x() + 24, 41);
    const int before = std::exchange(shown_, value);
    if (before && before != value) flash(*amount);
    if (auction_->cBid())
        text(LS("auctionbrowser.bids", auction_->cBid()), 13, Colors::Lilac, kBarX + kBarWidth + 12, 66);
    bar_ = thing_->addChild(make<Sprite>());
    bar_->setPosition(kBarX, kBarY);
    time_ = text(FString::Empty, 14, Colors::Cream, kBarX + 10, kBarY + 2);
    updateTime();
}

// Somebody has bid more.
void AuctionCell::flash(DisplayObject& amount) {
    constexpr double kFlash = 400, kLarger = 1.5;
    for (const char* side : {"scaleX", "scaleY"}) {
        make<TweenHelper>(Ref<DisplayObject>(&amount), side, kLarger, 1, kFlash)->start();
    }
}

void AuctionCell::updateTime() {
    const double left = auction_->getMillisecondsLeft();
    if (left <= 0 && auction_->hasStarted() && !std::exchange(fWasFinished_, true)) return auction_->setFinished();
    // It says a little less than there is: a bid takes its time.
    constexpr double kMargin = 5000;
    time_->setText(left > 0 ? LS("auctionbrowser.time").toString() + ": " + Time::formatTimeLeft(left - kMargin) : "");
    drawBar(left);
}

// Two days fill it, and in the last hour that hour does, in red.
void AuctionCell::drawBar(double left) {
    constexpr double kHour = 3600000, kTwoDays = 48 * kHour;
    bar_->graphics().clear();
    if (left <= 0) return;
    DrawUtils::fillRoundRect(bar_->graphics(), 0, 0, kBarWidth, kBarHeight, Colors::PlumDeep, 6);
    const double part = std::min(1.0, left / (left > kHour ? kTwoDays : kHour));
    DrawUtils::fillRoundRect(bar_->graphics(), 0, 0, std::max(12.0, part * kBarWidth), kBarHeight,
                             left > kHour ? Colors::Violet : Colors::RoseDark, 6);
}

// --- how the player stands ---

void AuctionCell::line(const char* key, double size, std::uint32_t color, double y) {
    auto field =
        TextHelper::buildCenteredLabel(TextHelper::setFormat(size, "FFF_LT65Bold", color), LS(key), kPanelWidth);
    field->setPosition(0, y);
    panel_->addChild(field);
}

void AuctionCell::button(const char* key, const char* name, double y, Callback<void()> what) {
    auto made =
        make<SpriteButtonText>(Kbutton::Standard(), LS(key), Btncontrol::Function(this, [what] { what(); }), 130);
    made->setName(name);
    made->setPosition((kPanelWidth - made->width()) / 2, y);
    panel_->addChild(made);
}

void AuctionCell::drawPanel() {
    panel_->removeChildren();
    const bool fHighest = isHighest(*auction_), fBid = auction_->fIHaveBid();
    const Callback<void()> bid(this, &AuctionCell::onBidClick);
    if (auction_->isFinished()) {
        return line(fHighest ? "auctionbrowser.item_won"
                    : fBid   ? "auctionbrowser.lost"
                             : "auctionbrowser.auction_ended",
                    15, fHighest ? Colors::Gold : Colors::Cream, 38);
    }
    if (fHighest || fBid) {
        line(fHighest ? "auctionbrowser.highest_bidder" : "auctionbrowser.outbid", 15,
             fHighest ? Colors::Green : Colors::Coral, 8);
        auto most = TextHelper::buildCenteredLabel(
            TextHelper::setFormat(13, "FFF_LT55", Colors::Cream),
            FS(LS(fHighest ? "auctionbrowser.bid_max" : "auctionbrowser.bid_max_was").toString() + ": " +
               StringUtils::formatInteger(auction_->valueBidHighestMe())),
            kPanelWidth);
        most->setY(32);
        panel_->addChild(most);
        button(fHighest ? "auctionbrowser.increase_bid" : "auctionbrowser.bid_again", "bid", 52, bid);
        if (fHighest || auction_->isCoinAuction()) return;
        const Ref<DisplayObject> again = panel_->children().back();
        button("paymentchoice_gems_tab", "buyGems", 52, {this, [] { SystemLink::navigateTo("payment/buygems"); }});
        again->setX(kPanelWidth / 2 - again->width() - 2);
        panel_->children().back()->setX(kPanelWidth / 2 + 2);
        return;
    }
    if (!auction_->hasStarted()) return line("auctionbrowser.not_started", 15, Colors::Cream, 38);
    const bool fMayBid = Pcache::playerMe()->isPlatinum;
    button("auctionbrowser.button_bid", "bid", fMayBid ? 34 : 22, bid);
    if (!fMayBid) line("auctionbrowser.preview_message", 12, Colors::Lilac, 64);
}

void AuctionCell::closeConfirmBid() {
    if (std::exchange(fBidClicked_, false)) drawPanel();
}

// Only the club bids.
void AuctionCell::onBidClick() {
    const Player& me = *Pcache::playerMe();
    if (me.isPlatinum) {
        fBidClicked_ = true;
        dispatchEvent(Event("close"));
        return drawBidEntry();
    }
    if (me.isPlatinumInvited() && SystemLink::navigateTo("payment/devuzavi")) return;
    make<DialogMessageBox>(LS("dialog.title_error"), LS("auctionbrowser.zor"))->showModal();
}

void AuctionCell::drawBidEntry() {
    panel_->removeChildren();
    line("auctionbrowser.enter_bid", 14, Colors::Cream, 4);
    input_ = DialogBase2::buildTextEntry(100, 28);
    input_->setName("bidInput");
    input_->setRestrict("0-9");
    input_->setMaxChars(7);
    input_->setPosition(20, 30);
    panel_->addChild(input_);
    auto sending = make<SpriteButtonText>(Kbutton::Standard(), LS("profile.send_message.button.send"),
                                          Btncontrol::Function(this, &AuctionCell::onSend), 100);
    sending->setName("sendBid");
    sending->setPosition(134, 30);
    panel_->addChild(sending);
    auto about = TextHelper::buildCenteredLabel(TextHelper::setFormat(12, "FFF_LT55", Colors::Lilac),
                                                LS("auctionbrowser.enter_bid.description"), kPanelWidth);
    about->setY(66);
    panel_->addChild(about);
    SpriteStage2d::setFocus(input_.get());
}

// --- bidding ---

void AuctionCell::onSend() {
    if (input_->text().empty()) return;
    const int value = std::atoi(input_->text().c_str());
    const Player& me = *Pcache::playerMe();
    const auto refuse = [](const char* title, const FString& text) {
        make<DialogMessageBox>(LS(title), text)->showModal();
    };
    if (value < auction_->valueBidHighest() || value < auction_->valueBidMinimum()) {
        return refuse("auctionbrowser.error.invalid_title", LS("auctionbrowser.error.invalid_message"));
    }
    if (value > (auction_->isCoinAuction() ? me.money.toNumber() : double(me.getGems()))) {
        return refuse("dialog.title_error", LS("auctionbrowser.error.not_enough_client", currency()));
    }
    if (value < auction_->valueBidHighestMe()) {
        return refuse("dialog.title_error", LS("auctionbrowser.error.higher_own_bid"));
    }
    // He could never pick it up.
    if (item_ && item_->getMinimumLevel() > int(me.level)) {
        return refuse("dialog.title_error", LS("quickshop.buying.level_too_low", item_->getMinimumLevel()));
    }
    if (item_ && !item_->isProperGenderForPurchase(me.getBodyType())) {
        return refuse(
            "store.shopping.error_gender.title",
            LS(me.isMale() ? "store.shopping.error_gender.message_boy" : "store.shopping.error_gender.message_girl"));
    }
    ask(LS("auctionbrowser.confirm_title"), LS("auctionbrowser.confirm", value, currency()),
        {this, [this, value] { send(value); }});
}

void AuctionCell::send(int value) {
    closeConfirmBid();
    WaitBox::send(make<SreqAuctionBid>(value, auction_->idAuction(), auction_->idCurrency()),
                  {this, [this, value](SretvalAuctionBid& reply) { onBid(reply, value); }});
}

void AuctionCell::onBid(SretvalAuctionBid& reply, int value) {
    const Kserror kserror = reply.kserror;
    if (kserror.fSuccess() || kserror == Kserror::ListingPriceTooLow) {
        auction_->setValueBidHighestMe(value);
        auction_->setCBid(auction_->cBid() + 1);
        auction_->updateData(reply.valueBidHighest, Long(), auction_->kaucstatus(), reply.useridBidHighest,
                             std::nullopt);
        return;
    }
    const char* text = kserror == Kserror::InsufficientMoney ? "auctionbrowser.error.not_enough"
                       : kserror == Kserror::TooLate         ? "auctionbrowser.error.ended"
                       : kserror == Kserror::VIPOnly         ? "auctionbrowser.zor"
                       : kserror == Kserror::InvalidPrice    ? "auctionbrowser.error.min"
                                                             : nullptr;
    make<DialogMessageBox>(LS("dialog.title_error"),
                           text ? LS(text, currency()) : HelperBuyItem::getErrorMessage(kserror))
        ->showModal();
}

}  // namespace zantalia

#include "client/shopping/auctions/AuctionCell.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Time.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/list/LibAsset.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shopping/Buyer.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "client/ui/textFields.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPanelX = 590, kPanelWidth = 250;
static constexpr double kBarX = 104, kBarY = 64, kBarWidth = 310, kBarHeight = 26;

AuctionCell::AuctionCell(const Ref<Auction>& auction)
    : auction_(auction), thing_(addChild(make<Sprite>())), panel_(addChild(make<Sprite>())) {
    panel_->setX(kPanelX);
    auction_->listen("change", this, &AuctionCell::redraw);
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
        DrawUtils::drawRoundRect(
            graphics(), 0, 0, kWidth, kHeight - 6, fHighest ? Colors::Green : Colors::Coral, 12, 1, 3);
    }
    drawThing();
    if (!fBidClicked_ || auction_->isFinished()) drawPanel();
}

void AuctionCell::drawThing() {
    thing_->removeChildren();
    const auto text = [this](const FString& words, double size, std::uint32_t color, double x, double y) {
        auto field = TextHelper::buildDialogText(words, TextHelper::setFormat(size, Klocalefont::BOLD, color));
        field->setPosition(x, y);
        return thing_->addChild(field);
    };
    if (item_) {
        auto ground = thing_->addChild(make<Sprite>());  // some things are as dark as the row
        DrawUtils::fillRoundRect(ground->graphics(), 10, 8, 82, 82, Colors::LilacLight, 10);
        thing_->addChild(make<SpriteLoader>(74, 74, item_->getInventoryImageURL()))->setPosition(14, 12);
        text(item_->getName(), 17, Colors::White, 104, 12);
    }
    auto label = text(LS("auctionbrowser.high_bid"), 13, Colors::Lilac, 104, 42);
    const Ref<DisplayObject> icon = currencyIcon();
    icon->setPosition(label->x() + label->width() + 8, 43);
    thing_->addChild(icon);
    const int value = std::max(auction_->valueBidHighest(), auction_->valueBidMinimum());
    auto amount = text(FS(StringUtils::formatInteger(value)), 15, Colors::Gold, icon->x() + 24, 41);
    const int before = std::exchange(shown_, value);
    if (before && before != value) flash(*amount);
    const double barY = std::max(kBarY, label->y() + label->height());  // words are larger on phones
    if (auction_->cBid()) {
        text(LS("auctionbrowser.bids", auction_->cBid()), 13, Colors::Lilac, kBarX + kBarWidth + 12, barY + 2);
    }
    bar_ = thing_->addChild(make<Sprite>());
    bar_->setPosition(kBarX, barY);
    time_ = text(FString::Empty, 14, Colors::Cream, kBarX + 10, barY + 2);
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
    // The cell names a little less time than there is: a bid takes its own.
    constexpr double kMargin = 5000;
    time_->setText(left > 0 ? LS("auctionbrowser.time").toString() + ": " + Time::formatTimeLeft(left - kMargin) : "");
    time_->setScale(1);
    SpriteHelper::shrinkToFit(*time_, int(kBarWidth) - 18, int(kBarHeight));
    drawBar(left);
}

// The bar ends at the right. Two days fill it, in the last hour that hour does, in red; in the last minute stripes run.
void AuctionCell::drawBar(double left) {
    const bool fLast = left > 0 && left <= kMinutes;
    bar_->graphics().clear();
    if (!fLast) bar_->removeChildren();
    time_->setTextColor(fLast ? Colors::Ink : Colors::Cream);
    if (left <= 0) return;
    if (fLast && bar_->children().empty()) bar_->addChild(ArtLibrary::create("Auction_TimeFill_Last"));
    DrawUtils::fillRoundRect(bar_->graphics(), 0, 0, kBarWidth, kBarHeight, Colors::PlumDeep, 6);
    const double full = left > kHours ? 2 * kDays : kHours;
    const double width = std::max(12.0, std::min(1.0, left / full) * kBarWidth);
    DrawUtils::fillRoundRect(bar_->graphics(), kBarWidth - width, 0, width, kBarHeight,
                             left > kHours ? Colors::Violet : Colors::RoseDark, 6);
}

// --- how the player stands ---

void AuctionCell::line(const char* key, double size, std::uint32_t color, double y) {
    auto field =
        TextHelper::buildCenteredLabel(TextHelper::setFormat(size, Klocalefont::BOLD, color), LS(key), kPanelWidth);
    field->setPosition(0, y);
    panel_->addChild(field);
}

void AuctionCell::standing(bool fHighest) {
    const std::uint32_t color = fHighest ? Colors::Green : Colors::Coral;
    auto arrow = ArtLibrary::create("Auction_Arrow");
    arrow->setScale(0.8);
    if (!fHighest) arrow->setRotation(180);
    arrow->setColorTransform(
        {.red = (color >> 16) / 255.0, .green = (color >> 8 & 255) / 255.0, .blue = (color & 255) / 255.0});
    auto words = TextHelper::buildDialogText(
        LS(fHighest ? "auctionbrowser.highest_bidder" : "auctionbrowser.outbid"),
        TextHelper::setFormat(15, Klocalefont::BOLD, color));
    words->setPosition((kPanelWidth - words->width() + 24) / 2, 8);
    arrow->setPosition(words->x() - 16, words->y() + words->height() / 2);
    panel_->addChild(words);
    panel_->addChild(arrow);
}

Ref<DisplayObject> AuctionCell::currencyIcon() const {
    return auction_->isCoinAuction() ? LibAsset::createIconCoin() : LibAsset::createIconGem();
}

// The most that he has said he would pay.
void AuctionCell::limit(const char* key, double y) {
    const TextFormat format = TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Cream);
    const Layr::List row = {
        TextHelper::buildDialogText(FS(LS(key).toString() + ": "), format), currencyIcon(), 3,
        TextHelper::buildDialogText(FS(StringUtils::formatInteger(auction_->valueBidHighestMe())), format)};
    Layr::listH(Layr::Center, kPanelWidth / 2, row, panel_.get());
    Layr::alignY(Layr::Center, y + 10, row);
}

void AuctionCell::button(const char* key, const char* name, double y, Callback<void()> what, int width) {
    auto made =
        make<SpriteButtonText>(Kbutton::Standard(), LS(key), Btncontrol::Function(this, [what] { what(); }), width);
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
        standing(fHighest);
        limit(fHighest ? "auctionbrowser.bid_max" : "auctionbrowser.bid_max_was", 32);
        if (fHighest || auction_->isCoinAuction()) {
            return button(fHighest ? "auctionbrowser.increase_bid" : "auctionbrowser.bid_again", "bid", 52, bid);
        }
        constexpr int kHalf = int(kPanelWidth) / 2 - 4;
        button("auctionbrowser.bid_again", "bid", 52, bid, kHalf);
        const Ref<DisplayObject> again = panel_->children().back();
        button(
            "paymentchoice_gems_tab", "buyGems", 52, {this, [] { SystemLink::navigateTo("payment/buygems"); }}, kHalf);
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
    inform(LS("dialog.title_error"), LS("auctionbrowser.zor"));
}

void AuctionCell::drawBidEntry() {
    panel_->removeChildren();
    line("auctionbrowser.enter_bid", 14, Colors::Cream, 4);
    input_ = DialogBase2::buildTextEntry(100, 28);
    input_->setName("bidInput");
    input_->setRestrict("0-9");
    input_->setMaxChars(7);
    selectOnEntry(*input_);
    input_->setPosition(30, 30);
    panel_->addChild(input_);
    auto icon = panel_->addChild(currencyIcon());
    icon->setPosition(26 - icon->width(), 37);
    auto sending = make<SpriteButtonText>(
        Kbutton::Standard(), LS("profile.send_message.button.send"), Btncontrol::Function(this, &AuctionCell::onSend),
        100);
    sending->setName("sendBid");
    sending->setPosition(140, 30);
    panel_->addChild(sending);
    SpriteStage2d::setFocus(input_.get());
    if (auction_->valueBidHighestMe() > 0) return limit("auctionbrowser.bid_max_now", 62);
    auto about = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Lilac), LS("auctionbrowser.enter_bid.description"),
        kPanelWidth);
    panel_->addChild(about)->setY(66);
    // On phones this text takes two lines, and says what the heading says.
    const double lower = about->y() + about->height() - (kHeight - 6);
    if (lower <= 0) return;
    panel_->childAt(0)->removeFromParent();
    for (const Ref<DisplayObject>& part : panel_->children()) part->setY(part->y() - lower);
}

// --- bidding ---

void AuctionCell::onSend() {
    if (input_->text().empty()) return;
    const int value = std::atoi(input_->text().c_str());
    const Player& me = *Pcache::playerMe();
    const auto refuse = [](const char* title, const FString& text) { inform(LS(title), text); };
    if (value < auction_->valueBidHighest() || value < auction_->valueBidMinimum()) {
        return refuse("auctionbrowser.error.invalid_title", LS("auctionbrowser.error.invalid_message"));
    }
    if (value > (auction_->isCoinAuction() ? me.money.toNumber() : double(me.getGems()))) {
        return refuse("dialog.title_error", LS("auctionbrowser.error.not_enough_client", currency()));
    }
    if (value < auction_->valueBidHighestMe()) {
        return refuse("dialog.title_error", LS("auctionbrowser.error.higher_own_bid"));
    }
    // A player below that level could never pick the thing up.
    if (item_ && item_->getMinimumLevel() > int(me.level)) {
        return refuse("dialog.title_error", LS("quickshop.buying.level_too_low", item_->getMinimumLevel()));
    }
    if (item_ && !item_->isProperGenderForPurchase(me.getBodyType())) {
        return refuse(
            "store.shopping.error_gender.title",
            LS(me.isMale() ? "store.shopping.error_gender.message_boy" : "store.shopping.error_gender.message_girl"));
    }
    const Callback<void()> confirm(this, [this, value] {
        ask(LS("auctionbrowser.confirm_title"),
            LS("auctionbrowser.confirm", StringUtils::formatInteger(value), currency()),
            {this, [this, value] { send(value); }});
    });
    if (!item_ || !isEnoughOnce(*item_) || auction_->fIHaveBid()) return confirm();
    const auto onMine = [this, confirm](ParamsInventory& mine) {
        if (!isAmong(mine.rgitem->items(), *item_)) return confirm();
        ask(LS("store.shopping.warning_already_owned.title"),
            LS(textAboutAnother("store.shopping.warning_already_owned", *item_), item_->getName()), confirm);
    };
    mine_->requestInventory(
        inventoryFor(*item_), false, me.getUserID(), WaitBox::until<ParamsInventory>({this, onMine}));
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
        if (kserror.fSuccess()) auction_->setCBid(auction_->cBid() + 1);
        auction_->updateData(
            reply.valueBidHighest, Long(), auction_->kaucstatus(), reply.useridBidHighest, std::nullopt);
        return;
    }
    const char* text =
        kserror == Kserror::InsufficientMoney ? "auctionbrowser.error.not_enough"
        : kserror == Kserror::TooLate         ? "auctionbrowser.error.ended"
        : kserror == Kserror::VIPOnly         ? "auctionbrowser.zor"
        : kserror == Kserror::InvalidPrice
            ? "auctionbrowser.error.min"
            : nullptr;
    inform(LS("dialog.title_error"), text ? LS(text, currency()) : HelperBuyItem::getErrorMessage(kserror));
}

}  // namespace zantalia

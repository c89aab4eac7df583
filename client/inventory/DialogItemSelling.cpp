#include "client/inventory/DialogItemSelling.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Mcache.h"
#include "client/model/Player.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/Sreq.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "client/ui/textFields.h"

namespace zantalia {

using namespace runtime;

static constexpr int kSellPicture = 72, kWayHeight = 40, kFieldHeight = 26, kLetters = 14;

namespace {

// Puts an item on the marketplace.
class SreqSellMarketItem : public SreqFor<SretvalOf<StatusReply>> {
public:
    SreqSellMarketItem(const Item& item, const Ksaletype& ksaletype, int price, const std::string& wish)
        : SreqFor(MsgTag::kTagMessageSellMarketItem, Ksocket::Info) {
        write(SellMarketItem{
            item.getItemID(), item.getRank(), price, ksaletype.dbvalue(), ksaletype == Ksaletype::Trade ? wish : ""});
    }
};

}  // namespace

// Without a marketplace to stand in, a thing can only go to the store; so does what lasts for a time only.
static bool fTradingOpen(const Player& player, const Item& item) {
    return item.isTradeable() && player.canPerformTransactions() && ShellDialogs::find("shop.marketplace");
}

DialogItemSelling::DialogItemSelling(const Player& player, Ref<Item> item, const FString& lost)
    : DialogBase2(TextHelper::isOnPhone() ? 530 : 450, fTradingOpen(player, *item) ? 300 : 190,
                  {make<Dlb>(LS("inventory.sell.button"), nullptr, false), createDlbCancel()},
                  LS("inventory.sell.title", item->getName())),
      item_(std::move(item)),
      ways_(make<RadioGroup>()),
      nextRow_(yTop() + (fTradingOpen(player, *item_) ? 10 : 24)) {
    layout();
    auto picture = addChild(make<SpriteLoader>(kSellPicture, kSellPicture, item_->getStoreImageURL()));
    picture->setPosition(xLeft(), yTop() + 8);
    addWay(kStore, LS("inventory.sell.store"),
           TextHelper::buildDialogText(
               LS("inventory.sell.store_price", StringUtils::formatInteger(item_->getSellPriceCoins())),
               TextHelper::setFormat(kLetters, Klocalefont::BOLD, Styles::colorStoreTitle)));
    if (fTradingOpen(player, *item_)) addMarket();
    if (lost.length()) {
        TextFormat format = Styles::textformatDialogText;
        format.size = TextHelper::legible(kLetters);
        addChild(TextHelper::buildWrappedText(format, lost, dxWidthInner()))->setPosition(xLeft(), nextRow_ + 12);
    }
    ways_->selectByIndex(kStore);
    buttonFromDlb(rgdlb[0].get())->setName("sellNow");
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogItemSelling::onSell);
}

void DialogItemSelling::addWay(Way way, const FString& label, const Ref<DisplayObject>& beside) {
    Kradio look = Kradio::Standard();
    look.textformatLabel.size = TextHelper::legible(kLetters);
    auto radio = make<SpriteRadio>(look, label, std::nullopt, false, nullptr, int(way));
    ways_->addToGroup(radio);
    const Layr::List row = {radio, 10, beside};
    Layr::listH(Layr::Left, xLeft() + kSellPicture + 16, row, this);
    Layr::alignY(Layr::Center, nextRow_ + kWayHeight / 2, {radio, beside});
    nextRow_ += kWayHeight;
}

void DialogItemSelling::addMarket() {
    TextFormat format = Styles::textformatDialogText;
    format.size = TextHelper::legible(kLetters);
    price_ = buildTextEntry(80, kFieldHeight, false, false, FS(std::to_string(item_->getBuyPriceCoins())), format);
    price_->setRestrict("0-9");
    price_->setMaxChars(int(std::to_string(kHighestPrice).size()));
    addWay(kMarket, LS("inventory.sell.market"), price_);
    lastPrice_ = TextHelper::addDialogText(
        *this, FString::Empty, price_->x(), nextRow_ - 8, Styles::textformatDialogTextSmall,
        Styles::textformatDialogText.color);
    nextRow_ += 10;
    Mcache::populateMarketPrices({item_}, false, {this, &DialogItemSelling::showLastPrice});
    wish_ = buildTextEntry(130, kFieldHeight, false, false, FString::Empty, format);
    wish_->setMaxChars(kLongestWish);
    addWay(kTrade, LS("inventory.sell.trade"), wish_);
    selectOnEntry(*price_);  // another price isn't written behind it
    // Who only comes by with Tab chooses nothing.
    for (const char* used : {"click", "change"}) {
        price_->listen(used, this, [this] { ways_->selectByIndex(kMarket); });
        wish_->listen(used, this, [this] { ways_->selectByIndex(kTrade); });
    }
}

void DialogItemSelling::showLastPrice() {
    if (!item_->marketstat || item_->marketstat->ccoinLastSale == 0) return;
    lastPrice_->setText(LS("inventory.sell.market_last", StringUtils::formatInteger(item_->marketstat->ccoinLastSale)));
}

void DialogItemSelling::onSell() {
    switch (ways_->getSelectedIndex()) {
        case kMarket:
            if (const int price = std::atoi(price_->text().c_str()); price > 0) {
                return offer(Ksaletype::Marketplace, price, {});
            }
            return SpriteStage2d::setFocus(price_.get());  // it needs one
        case kTrade:
            return offer(Ksaletype::Trade, 0, wish_->text());
        default:
            close();
            dispatchEvent(EventItemSold(Ksaletype::Store, item_, item_->getSellPriceCoins()));
    }
}

void DialogItemSelling::offer(const Ksaletype& ksaletype, int price, const std::string& wish) {
    WaitBox::send(
        make<SreqSellMarketItem>(*item_, ksaletype, price, wish),
        {this,
         [this, &ksaletype, price, wish, fWorn = item_->isWorn()](SretvalOf<StatusReply>& reply) {
             if (!reply.kserror.fSuccess()) {
                 const char* why =
                     reply.kserror == Kserror::InvalidPrice ? "inventory.sell.refused.price"
                     : reply.kserror == Kserror::NotAllowedToSell
                         ? "inventory.sell.refused.kind"
                         : "inventory.sell.refused.gone";
                 inform(LS("store.market.buy_error.title"), LS(why, StringUtils::formatInteger(kHighestPrice)));
                 return;
             }
             close();
             EventItemSold sold(ksaletype, item_, price, wish);
             sold.fWorn = fWorn;  // he has heard already that it came off
             dispatchEvent(sold);
         }},
        {.failed = {this, [] { SystemLink::navigateTo("invalidateinventory"); }}});
}

}  // namespace zantalia

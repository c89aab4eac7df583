#include "client/shopping/trade/SpriteOfferPanel.h"

#include "client/core/text/StringUtils.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/model/Kcurrency.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "client/ui/textFields.h"

namespace zantalia {

using namespace runtime;

SpriteOfferPanel::SpriteOfferPanel(const Ref<Player>& playerOwner, int width, Options options)
    : owner_(playerOwner),
      width_(width),
      options_(std::move(options)),
      things_(addChild(make<Sprite>())),
      prices_(addChild(make<Sprite>())) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, width_, kHeight, Colors::Plum, 12);
    auto title = TextHelper::buildDialogText(
        options_.title, TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Cream), std::nullopt, 1, width_ - 140);
    title->setPosition(12, 7);
    addChild(title);
    auto heading = addChild(TextHelper::buildDialogText(
        LS("tradeitem.dialog.market_price"), TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Lilac)));
    heading->setPosition(width_ - heading->width() - 14, 9);
    things_->setPosition(8, kHead);
    const TextFormat small = TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Cream);
    if (options_.fCoins) {
        auto label = TextHelper::buildDialogText(LS("tradeitem.panel.coins"), small);
        label->setPosition(12, kHeight - kFoot + 4);
        addChild(label);
        coins_ = DialogBase2::buildTextEntry(90, 24, false, false, FS("0"));
        coins_->setName("tradeCoins");
        coins_->setRestrict("0-9");
        coins_->setMaxChars(7);
        coins_->setPosition(label->width() + 20, kHeight - kFoot);
        coins_->listen("change", this, &SpriteOfferPanel::showTotal);
        selectOnEntry(*coins_);
        addChild(coins_);
    } else if (options_.ccoin > 0) {
        auto label = addChild(TextHelper::buildDialogText(LS("tradeitem.dialog.coins_offered"), small));
        label->setPosition(12, kHeight - kFoot + 10);
        addChild(TextHelper::buildDialogText(StringUtils::formatInteger(options_.ccoin), small))
            ->setPosition(label->x() + label->width() + 6, label->y());
    }
    if (options_.fEditable) {
        add_ = addChild(make<SpriteButtonText>(
            Kbutton::Small(), LS("tradeitem.panel.add"), Btncontrol::Function(this, &SpriteOfferPanel::choose), 80));
        add_->setName("addToTrade");
        add_->setPosition(width_ - add_->width() - 12, kHeight - kFoot);
    }
    showThings();
}

int SpriteOfferPanel::ccoin() const { return coins_ ? std::atoi(coins_->text().c_str()) : options_.ccoin; }

int SpriteOfferPanel::ccoinTotal() const {
    int total = ccoin();
    for (const Ref<Item>& item : options_.rgitem) total += item->marketstat ? item->marketstat->ccoinAverageSale : 0;
    return total;
}

void SpriteOfferPanel::setFWithinRange(bool fWithin) {
    if (total_) total_->setTextColor(fWithin ? Colors::Gold : Colors::Rose);
}

void SpriteOfferPanel::showThings() {
    things_->removeChildren();
    if (add_) add_->setFEnabled(std::ssize(options_.rgitem) < kMostTraded);
    double y = 0;
    for (const Ref<Item>& item : options_.rgitem) {
        addThing(item, y);
        y += kThingRow;
    }
    Mcache::populateMarketPrices(options_.rgitem, false, {this, &SpriteOfferPanel::showTotal});
}

void SpriteOfferPanel::addThing(const Ref<Item>& item, double y) {
    const int width = width_ - 16;
    auto row = things_->addChild(make<Sprite>());
    row->setY(y);
    DrawUtils::fillRoundRect(row->graphics(), 0, 0, width, kThingRow - 4, Colors::White, 8, 0.12);
    row->addChild(make<SpriteLoader>(38, 38, item->getInventoryImageURL()))->setPosition(6, 4);
    auto name = TextHelper::buildDialogText(
        item->getName(), TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::White), std::nullopt, 1, width - 170);
    name->setPosition(52, 13);
    row->addChild(name);
    if (!options_.fEditable) return;
    auto remove = make<SpriteButton>(Kbutton::CloseXMini(), Btncontrol::Function(this, [this, item] {
                                         std::erase(options_.rgitem, item);
                                         showThings();
                                     }));
    remove->setPosition(width - remove->width() - 8, (kThingRow - 4 - remove->height()) / 2);
    row->addChild(remove);
}

void SpriteOfferPanel::showPrices() {
    prices_->removeChildren();
    double y = kHead + (kThingRow - 4) / 2;
    for (const Ref<Item>& item : options_.rgitem) {
        const int price = item->marketstat ? item->marketstat->ccoinAverageSale : 0;
        if (price > 0) {
            auto money = prices_->addChild(make<SpriteMoney>(price, Kcurrency::Coin, 14, Colors::Cream));
            money->setPosition(width_ - money->width() - (options_.fEditable ? 44 : 18), y - money->height() / 2);
        }
        y += kThingRow;
    }
}

void SpriteOfferPanel::showTotal() {
    showPrices();
    if (total_) total_->removeFromParent();
    total_ = TextHelper::buildDialogText(
        LS("tradeitem.panel.total", StringUtils::formatInteger(ccoinTotal())),
        TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Gold));
    total_->setPosition(12, kHeight - 26);
    addChild(total_);
    options_.onChanged();
}

// --- what else could go in ---

// Furniture, too, of one's own.
void SpriteOfferPanel::choose() {
    inventory_ = make<CacheInventory>();
    const int owner = owner_->getUserID();
    const auto onClothes = [this, owner](ParamsInventory* clothes) {
        if (!clothes) return;
        if (owner != Pcache::useridMe()) return offer(clothes->rgitem->items());
        const auto onFurniture = [this, things = clothes->rgitem->items()](ParamsInventory* furniture) {
            if (!furniture) return;
            Item::List all = things;
            std::ranges::copy(furniture->rgitem->items(), std::back_inserter(all));
            offer(all);
        };
        inventory_->requestInventory(Kinventory::Condo, false, owner, {this, onFurniture});
    };
    inventory_->requestInventory(Kinventory::Personal, false, owner, {this, onClothes});
}

// Nobody undresses for it, nor clears his home. Of what lies on the market, others give only what they want to trade.
bool SpriteOfferPanel::isForOffer(const Item& item) const {
    if (!item.isTradeable() || item.isWorn()) return false;
    return !item.isInMarket() ||
           (*item.marketpost->ksaletype == Ksaletype::Trade && owner_->getUserID() != Pcache::useridMe());
}

void SpriteOfferPanel::offer(const Item::List& all) {
    Item::List things;
    for (const Ref<Item>& item : all) {
        const auto isThere = [&](const Ref<Item>& one) {
            return one->getRank() == item->getRank() && one->getItemID() == item->getItemID();
        };
        if (isForOffer(*item) && std::ranges::none_of(options_.rgitem, isThere)) things.push_back(item->clone());
    }
    if (things.empty()) {
        inform(options_.title, LS("tradeitem.panel.nothing"));
        return;
    }
    Mcache::populateMarketPrices(things, false, {this, [this, things] { show(things); }});
}

// With what they bring on the market, as it counts in the panel.
void SpriteOfferPanel::show(const Item::List& things) {
    auto dialog = make<DialogBase2>(420, 440, DialogBase2::Dlbs{DialogBase2::createDlbClose()}, options_.title);
    const StyListboxItems sty{
        .fIncludeAddToCart = true, .fLineSelection = true, .fMarketplace = true, .kpriceToShow = Kprice::MarketAverage};
    const Ref<Player> me(Pcache::playerMe());  // whose level counts for what he gets
    auto list = make<ListboxItems>(sty, me, dialog->dxWidthInner(), dialog->dyHeightInner());
    list->buttonAdd = LS("tradeitem.panel.add");
    list->setPosition(dialog->xLeft(), dialog->yTop());
    list->listen(EventAddToCart::EVENT, this, [this, dialog = dialog.get()](EventAddToCart& event) {
        options_.rgitem.push_back(event.item);
        dialog->close();
        showThings();
    });
    list->addRange(things);
    dialog->addChild(list);
    dialog->showModal();
}

}  // namespace zantalia

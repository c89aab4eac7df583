#include "client/shopping/SpriteBuyItems.h"

#include "client/model/ItemEvents.h"
#include "client/model/Kcurrency.h"
#include "client/model/Mcache.h"
#include "client/model/Player.h"
#include "client/shopping/MessageHandlerBuyItem.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteListbox.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr int kRow = 55, kPicture = 43, kButton = 84;
constexpr double kPriceY = 28;
constexpr std::uint32_t kListColor = Colors::Plum, kTileColor = Colors::PlumLight, kOldPrice = Colors::Lilac;

// An item with its price. One that comes in several looks shows the next one when its picture is tapped.
class BuyRow : public Sprite {
public:
    using Function = Callback<void(const Item&)>;
    BuyRow(Item::List looks, int dxWidth, const FString& stButtonBuy, const FString& note, double pctDiscount,
           Function functionBuy)
        : looks_(std::move(looks)),
          note_(note),
          width_(dxWidth),
          pctDiscount_(pctDiscount),
          buy_(std::move(functionBuy)) {
        DrawUtils::fillRect(graphics(), 0, 0, width_, kRow, kListColor);
        DrawUtils::fillRect(graphics(), 8, kRow - 1, width_ - 16, 1, kTileColor);
        addChild(shown_);
        auto button = make<SpriteButtonText>(Kbutton::Positive(), stButtonBuy,
                                             Btncontrol::Function(this, [this] { buy_(*looks_[look_]); }), kButton, 30);
        button->setPosition(width_ - 8 - button->width(), (kRow - 30) / 2);
        right_ = button->x() - 8;
        addChild(button);
        show();
    }

private:
    void show() {
        shown_->removeChildren();
        const Item& item = *looks_[look_];
        auto tile = make<Sprite>();
        DrawUtils::fillRoundRect(tile->graphics(), 0, 0, kPicture + 4, kPicture + 4, kTileColor, 8);
        auto picture = tile->addChild(make<SpriteLoader>(kPicture, kPicture, item.getInventoryImageURL()));
        picture->setPosition(2, 2);
        tile->setPosition(8, 4);
        shown_->addChild(tile);
        if (looks_.size() > 1) {
            tile->setButtonMode(true);
            tile->addEventListener("click", {this, &BuyRow::next});
            addDots(*tile);
        }
        const double left = 8 + kPicture + 14;
        auto name = TextHelper::buildDialogText(item.getName(), textformat(Styles::textformatDialogText), Colors::Cream,
                                                1, int(right_ - left));
        name->setPosition(left, std::min(7.0, kPriceY - name->height()));
        shown_->addChild(name);
        addPrice(item, left);
    }

    // How many looks there are, and which one shows.
    void addDots(Sprite& tile) {
        const double step = std::min(7.0, kPicture / double(looks_.size()));
        for (std::size_t i = 0; i < looks_.size(); ++i) {
            DrawUtils::fillCircle(tile.graphics(), kPicture / 2.0 + 2 + (i - (looks_.size() - 1) / 2.0) * step,
                                  kPicture + 1, 2, i == look_ ? Colors::Gold : Colors::White);
        }
    }

    // Where there are notes, the dialog has no room to grow for fingers.
    TextFormat textformat(TextFormat format) const {
        if (note_.length()) format.size = TextHelper::legible(*format.size);
        return format;
    }

    void addPrice(const Item& item, double left) {
        const int full = item.getPrice(Kprice::Buy);
        const int price = HelperBuyItem::discounted(full, std::max(pctDiscount_, item.getPctSaleDiscount()));
        auto now = make<SpriteMoney>(price, item.getKcurrencyToBuy(), 13, Colors::Cream, true);
        now->setPosition(left, kPriceY);
        shown_->addChild(now);
        if (note_.length()) {
            auto note = TextHelper::buildDialogText(note_, textformat(Styles::textformatDialogTextSmall),
                                                    Colors::LilacLight, 1, int(right_ - left - now->width() - 10));
            note->setPosition(left + now->width() + 10, now->y() + (now->height() - note->height()) / 2);
            shown_->addChild(note);
        }
        if (price == full) return;
        auto before = TextHelper::addDialogText(*shown_, FS(std::to_string(full)), left + now->width() + 8, 29,
                                                Styles::textformatDialogTextSmall, kOldPrice);
        setMeant(*before, Meant::Outside);  // struck out
        DrawUtils::fillRect(shown_->graphics(), before->x(), before->y() + before->height() / 2, before->width(), 1,
                            kOldPrice);
    }

    void next() {
        look_ = (look_ + 1) % looks_.size();
        shown_->graphics().clear();
        show();
    }

    Item::List looks_;
    std::size_t look_ = 0;
    FString note_;
    int width_;
    double pctDiscount_, right_ = 0;
    Function buy_;
    Ref<Sprite> shown_ = make<Sprite>();
};

}  // namespace

SpriteBuyItems::SpriteBuyItems(int dxWidth, int dyHeight, const FString& stButtonBuy, Player& player,
                               std::vector<int> rgitemid, bool fShowRelatedItems, Purchase purchase)
    : stButtonBuy_(stButtonBuy),
      player_(&player),
      dyHeight_(dyHeight),
      rgitemid_(std::move(rgitemid)),
      purchase_(std::move(purchase)) {
    listbox_ = addChild(make<SpriteListbox>(
        dxWidth, dyHeight, SpriteListbox::Options{.topMargin = 0, .bottomMargin = 0, .color = kListColor}));
    labelLoading_ = TextHelper::addDialogText(*this, LS("quickshop.dialog.loading"), 5, 5, Styles::textformatDialogText,
                                              Colors::Cream);
    for (int itemid : rgitemid_) mpitemid_related_[itemid] = {itemid};
    if (fShowRelatedItems) {
        handler_ = make<MessageHandlerDialogBuyItems>();
        handler_->addEventListener(EventReceivedRelatedItems::RECEIVED_RELATED_ITEMS,
                                   {this, &SpriteBuyItems::onRelatedItems});
        cEventCount_ = rgitemid_.size();
        for (int itemid : rgitemid_) handler_->requestRelatedItems(itemid);
    }
    if (cEventCount_ == 0) requestItems();
}

SpriteBuyItems::~SpriteBuyItems() {
    if (handler_) handler_->term();
}

int SpriteBuyItems::listboxItemCount() const {
    return listbox_->itemCount();
}

void SpriteBuyItems::onRelatedItems(EventReceivedRelatedItems& event) {
    auto asked = mpitemid_related_.find(event.itemid);
    if (asked == mpitemid_related_.end() || cEventCount_ == 0) return;
    for (int itemid : event.rgitemid) {
        if (!std::ranges::count(asked->second, itemid)) asked->second.push_back(itemid);
    }
    if (--cEventCount_ == 0) requestItems();
}

void SpriteBuyItems::requestItems() {
    std::vector<int> wanted;
    for (const auto& [itemid, related] : mpitemid_related_) wanted.insert(wanted.end(), related.begin(), related.end());
    Mcache::getItemInfo(wanted, {this, &SpriteBuyItems::onReceivedItemInfo});
}

void SpriteBuyItems::onReceivedItemInfo(ParamsGetItemInfo* params) {
    if (!params) return labelLoading_->setText(LS("store.buy_error.message_bad_connection"));
    labelLoading_->removeFromParent();
    constexpr int kScrollBar = 20;
    const bool fScrolls = int(rgitemid_.size()) * kRow > dyHeight_;
    const int width = int(listbox_->getWidth()) - (fScrolls ? kScrollBar : 0);
    for (int itemid : rgitemid_) {
        Item::List looks;
        for (int related : mpitemid_related_[itemid]) {
            Item* item = params->getItem(related);
            if (item && !item->isSkin() && !item->isUnderwear()) looks.push_back(item->clone());
        }
        if (looks.empty()) continue;
        const FString note = noteFor(*looks[0]);
        listbox_->addItem(make<BuyRow>(std::move(looks), width, stButtonBuy_, note, purchase_.pctDiscount,
                                       BuyRow::Function(this, [this](const Item& item) { buy(item); })));
    }
}

// Until it is over nothing else can be pressed: one purchase at a time.
void SpriteBuyItems::buy(const Item& item) {
    setMouseChildren(false);
    helperBuyItem_ = make<HelperBuyItem>();
    for (const char* type : {HelperBuyItem::BUY_ITEM_INITIAL_ERROR, HelperBuyItem::BUY_ITEM_USER_CANCEL}) {
        helperBuyItem_->addEventListener(type, {this, &SpriteBuyItems::onPurchaseOver});
    }
    helperBuyItem_->addEventListener(EventBuyItemComplete::BUY_ITEM_COMPLETE, {this, [this](EventBuyItemComplete& e) {
                                                                                   onPurchaseOver();
                                                                                   dispatchEvent(*e.clone());
                                                                               }});
    helperBuyItem_->buyItem(item, *player_, purchase_);
}

void SpriteBuyItems::onPurchaseOver() {
    setMouseChildren(true);
    helperBuyItem_ = nullptr;
}

}  // namespace zantalia

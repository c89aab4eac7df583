#include "client/shopping/store/SpriteCart.h"

#include "client/inventory/InventoryEvents.h"
#include "client/model/Player.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/shopping/MessageHandlerBuyItem.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

SpriteCart::SpriteCart(const Ref<Player>& player, int width, int height)
    : player_(player),
      list_(addChild(make<ListboxItems>(StyListboxItems{.fIncludeDeleteItem = true,
                                                        .fLineSelection = true,
                                                        .colorBackground = 0x2B1C52,
                                                        .kpriceToShow = Kprice::Buy},
                                        player, width, height))),
      empty_(addChild(TextHelper::buildCenteredLabel(TextHelper::setFormat(16, "FFF_LT55", 0xFFF4DF),
                                                     LS("store.cart.empty"), width))),
      handler_(make<MessageHandlerBuyItem>()) {
    empty_->setPosition(0, 120);
    list_->addEventListener(EventDeleteItem::EVENT, {this, [this](EventDeleteItem& event) {
                                                         std::erase(items_, event.item);
                                                         empty_->setVisible(items_.empty());
                                                         dispatchEvent(Event(CART_CHANGED));
                                                     }});
    list_->addEventListener(EventTryOnTakeOff::EVENT, {this, [this](Event& event) { dispatchEvent(*event.clone()); }});
    handler_->addEventListener(EventBuyItems::BUY_COMPLETE, {this, &SpriteCart::onAnswer});
}

SpriteCart::~SpriteCart() {
    handler_->term();
}

void SpriteCart::add(const Ref<Item>& item) {
    const FString title = LS("quickshop.buying.title");
    if (items_.size() >= kMostItems) {
        make<DialogMessageBox>(title, LS("store.cart.full", int(kMostItems)))->showModal();
        return;
    }
    if (item->getMinimumLevel() > int(player_->level)) {
        make<DialogMessageBox>(title, LS("quickshop.buying.level_too_low", item->getMinimumLevel()))->showModal();
        return;
    }
    items_.push_back(item->clone());
    showItems();
}

void SpriteCart::showItems() {
    list_->removeAllItems();
    list_->addRange(items_);
    empty_->setVisible(items_.empty());
    dispatchEvent(Event(CART_CHANGED));
}

int SpriteCart::computeTotalCoins() const {
    int coins = 0;
    for (const Ref<Item>& item : items_) coins += item->isGems() ? 0 : item->getBuyPriceCoins(true);
    return coins;
}

int SpriteCart::computeTotalGems() const {
    int gems = 0;
    for (const Ref<Item>& item : items_) gems += item->getBuyPriceGems(true);
    return gems;
}

// --- paying ---

void SpriteCart::buy() {
    if (items_.empty() || paying_) return;
    const FString title = LS("quickshop.buying.title");
    if (computeTotalGems() > int(player_->getGems())) return HelperBuyItem::showNeedGemsDialog(title);
    if (computeTotalCoins() > player_->money.to64()) {
        make<DialogMessageBox>(title, LS("quickshop.buying.not_enough_coins"))->showModal();
        return;
    }
    paying_ = WaitBox::open({.failed = {this, [this](WaitBox::End) { paying_ = nullptr; }}});
    handler_->buyItemsFromStore(KshoppingMethod::OmniStore, items_);
}

void SpriteCart::onAnswer(EventBuyItems& event) {
    if (!paying_) return;
    std::exchange(paying_, nullptr)->end(WaitBox::End::Answered);
    if (!event.kserror.fSuccess()) {
        make<DialogMessageBox>(LS("quickshop.buying.title"), HelperBuyItem::getErrorMessage(event.kserror))
            ->showModal();
        return;
    }
    // Each has a number of its own now.
    std::vector<std::pair<int, int>> bought;
    for (std::size_t i = 0; i < std::min(event.rgitemid.size(), event.rgrank.size()); ++i) {
        bought.emplace_back(event.rgitemid[i], event.rgrank[i]);
    }
    for (const Ref<Item>& item : items_) {
        const auto found = std::ranges::find(bought, item->getItemID(), &std::pair<int, int>::first);
        if (found == bought.end()) continue;
        item->setRank(found->second);
        bought.erase(found);
    }
    dispatchEvent(event);
    items_.clear();
    showItems();
}

}  // namespace zantalia

#include "client/inventory/SpriteInventoryItems2.h"

#include "client/avatar/ClothingManager.h"
#include "client/catalog/Eqtotem.h"
#include "client/inventory/Kitemsort.h"
#include "client/inventory/MessageHandlerInventory.h"
#include "client/inventory/boxes/DialogMysteryBoxExecuteConfirmation.h"
#include "client/model/CrewRanks.h"
#include "client/model/Player.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

SpriteInventoryItems2::SpriteInventoryItems2(Options options)
    : options_(std::move(options)), order_(&Kitemsort::RankNewestFirst) {
    if (options_.clothingmanager) {
        options_.clothingmanager->listen(
            ClothingManager::CLOTHING_CHANGE_COMPLETE, this, &SpriteInventoryItems2::onClothesChanged);
    }
    Eqtotem::instance().listen("change", this, &SpriteInventoryItems2::markCharms);
    options_.msghandler->listen(EventCancelMarket::RESPONSE, this, &SpriteInventoryItems2::onCancelAnswer);
    if (!options_.player->isCrew()) {
        build(true);
        return;
    }
    CacheCrewRanks::ensureUserRankAndCrew({this, [this](ParamsCrewRanks* ranks) {
                                               const int rank = ranks ? ranks->userRank : 0;
                                               options_.player->crewRank = rank;
                                               build(rank == 1);
                                               showItems(rgitemShowing);
                                           }});
}

SpriteInventoryItems2::~SpriteInventoryItems2() = default;

void SpriteInventoryItems2::build(bool fShowSellButton) {
    const bool fBrags =
        options_.kinventory == Kinventory::Personal && !options_.player->isFeatureLocked(LockedFeatures::kBragBag);
    const StyListboxItems sty{
        .fLineSelection = true,
        .fIncludeTryOnTakeOff = true,
        .fShowSellButton = fShowSellButton,
        .fShowExecute = true,
        .fShowEvolveButton = true,
        .fAddBragButton = fBrags,
        .fShowEquipRemove = true,
        .kpriceToShow = Kprice::Sellback};
    const int top = TextHelper::isOnPhone() ? 20 : 0;  // else a finger that sorts means the first row
    listboxItems_ = addChild(
        make<ListboxItems>(sty, options_.player, options_.width, options_.height - top, [](int) { return true; }));
    listboxItems_->setY(top);
    const auto on = [this](const char* type, const Listener& listener) {
        listboxItems_->addEventListener(type, listener);
    };
    on(EventTryOnTakeOff::EVENT, {this, &SpriteInventoryItems2::onTryOnTakeOff});
    on(EventItemSell::EVENT, {this, [this](EventItemSell& event) { sellItem(event.item); }});
    on(EventItemExecute::EVENT, {this, [this](EventItemExecute& event) { useItem(event.item); }});
    on(EventItemDoEvolve::EVENT, {this, [this](EventItemDoEvolve& event) { evolve(event.item); }});
    on(EventCancelMarket::CANCEL, {this, &SpriteInventoryItems2::onCancelMarket});
    if (options_.fIncludeSortingOptions) buildOrders(options_.player->isCrew() ? Kprice::None : sty.kpriceToShow);
}

// --- showing ---

void SpriteInventoryItems2::buildOrders(Kprice kpriceToShow) {
    labelSort_ =
        TextHelper::buildDialogText(LS("store.sort_option"), Styles::textformatDialogHeading, Colors::Cream, 0.8);
    comboboxSort_ = make<SpriteCombobox>(110);
    for (const Kitemsort* order : Kitemsort::all()) {
        if (order->kpriceSortingOn && *order->kpriceSortingOn != kpriceToShow) continue;
        comboboxSort_->addTextItem(order->stLabelShort(), int(order - Kitemsort::all().front()));
    }
    comboboxSort_->selectItem(0);
    comboboxSort_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] {
        order_ = Kitemsort::all()[std::size_t(comboboxSort_->getSelectedIndex())];
        listboxItems_->removeAllItems();
        showSorted();
    });
}

void SpriteInventoryItems2::placeOrders() {
    if (!comboboxSort_ || !options_.labelTitle) return;
    const auto& title = options_.labelTitle;
    Layr::List row = {labelSort_, 4, comboboxSort_};
    Layr::listH(Layr::Left, title->x() + title->width() + 12, row, this);
    Layr::alignY(Layr::Center, title, {labelSort_, comboboxSort_});
}

double SpriteInventoryItems2::endOfOrders() {
    placeOrders();
    return comboboxSort_ ? comboboxSort_->x() + comboboxSort_->width() : 0;
}

void SpriteInventoryItems2::showItems(const Item::List& rgitem, bool fAnew) {
    if (&rgitem != &rgitemShowing) rgitemShowing = rgitem;
    if (!listboxItems_) return;  // a crew's list comes when the ranks are known
    placeOrders();
    if (!fAnew) listboxItems_->removeAllItems();
    showSorted();
}

void SpriteInventoryItems2::showSorted() {
    if (labelEmpty_) labelEmpty_->removeFromParent();
    labelEmpty_ = nullptr;
    if (!rgitemShowing.empty()) {
        order_->sortItems(rgitemShowing);
        std::vector<ItemLooks> looks;
        for (const Ref<Item>& item : rgitemShowing) looks.push_back({{item}});
        return listboxItems_->showLooks(looks);
    }
    listboxItems_->removeAllItems();
    const double width = options_.width - 50;
    auto label = TextHelper::buildCenteredLabel(Styles::textformatDialogTextLarge, LS(stkeyEmpty), width);
    label->setPosition(25, 100);
    labelEmpty_ = addChild(label);
}

void SpriteInventoryItems2::updateWearingIndicators() {
    if (listboxItems_) listboxItems_->updateWearingIndicators();
}

Ref<Item> SpriteInventoryItems2::listed(const Ref<Item>& item) const {
    const Ref<Item> now = ItemList::findByRank(rgitemShowing, item->getRank());
    return now ? now : item;
}

void SpriteInventoryItems2::removeItem(const Ref<Item>& item) {
    std::erase(rgitemShowing, item);
    listboxItems_->removeItem(*item);
    if (rgitemShowing.empty()) showSorted();
    dispatchEvent(EventDeleteItem(item));
}

void SpriteInventoryItems2::replaceItem(const Ref<Item>& old, const Ref<Item>& itemReplaceWith, bool fMaintainWearing) {
    const Ref<Item> itemToReplace = listed(old);
    const bool fWorn = itemToReplace->isWorn();
    if (fWorn) takeOff(itemToReplace);
    const auto place = std::ranges::find(rgitemShowing, itemToReplace);
    if (place != rgitemShowing.end()) {
        *place = itemReplaceWith;
        showItems(rgitemShowing, true);
        dispatchEvent(EventItemReplaced(itemToReplace, itemReplaceWith));
    }
    if (!fWorn || !fMaintainWearing) return;
    itemReplaceWith->setStatus(Item::kStatusCarried);  // so that the next update tells of it
    putOn(itemReplaceWith);
}

// --- wearing ---

void SpriteInventoryItems2::takeOff(const Ref<Item>& item, bool fUnderwear) {
    if (options_.clothingmanager) options_.clothingmanager->removeItem(item, fUnderwear);
    onClothesChanged();
}

void SpriteInventoryItems2::putOn(const Ref<Item>& item) {
    if (options_.clothingmanager) options_.clothingmanager->wearItem(item);
    onClothesChanged();
}

void SpriteInventoryItems2::onClothesChanged() {
    updateWearingIndicators();
    dispatchEvent(Event("change"));
}

// "Jeans" and "Boots" are many, "Dress" is one.
static bool fPlural(const std::string& name) {
    const std::size_t size = name.size();
    return size > 1 && name[size - 1] == 's' && std::islower((unsigned char)name[size - 2]) && name[size - 2] != 's';
}

static void showCantWear(const Player& player, const Item& item, bool fLocked) {
    const std::string wrong = player.isMale() ? "nativeWrongBodyTypeGirl" : "nativeWrongBodyTypeGuy";
    const FString text = fLocked ? LS("nativeItemLevelLocked", item.getMinimumLevel(), item.getName())
                                 : LS(wrong + (fPlural(item.getName()) ? "Plural" : ""), item.getName());
    inform(LS("nativeItemNotAvailable"), text);
}

// One that is put on may push out another.
void SpriteInventoryItems2::markCharms() {
    const auto rankOf = [](const Ref<Totem>& charm) { return charm->rank; };
    for (const Ref<Item>& item : rgitemShowing) {
        if (!item->isTotem()) continue;
        const bool fWorn = std::ranges::count(Eqtotem::instance().rgtotem(), item->getRank(), rankOf);
        item->setStatus(fWorn ? Item::kStatusWorn : Item::kStatusCarried);
    }
    updateWearingIndicators();
}

void SpriteInventoryItems2::onTryOnTakeOff(EventTryOnTakeOff& event) {
    const Ref<Item> item = event.item;
    if (item->isInMarket()) return;
    if (item->isClothes()) {
        const Player& player = *options_.player;
        const bool fLocked = item->getMinimumLevel() > int(player.level);
        if (item->isWorn()) {
            takeOff(item);
        } else if (fLocked || !item->canWear(player.getBodyType())) {
            showCantWear(player, *item, fLocked);
        } else {
            putOn(item);
        }
    } else if (item->isTotem()) {
        Eqtotem::instance().wear(item->getRank(), !item->isWorn());
    }
    dispatchEvent(*event.clone());
}

}  // namespace zantalia

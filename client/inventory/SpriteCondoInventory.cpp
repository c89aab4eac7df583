#include "client/inventory/SpriteCondoInventory.h"

#include "client/condo/CondoInfo.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/inventory/InventoryEvents.h"
#include "client/inventory/SpriteInventory2.h"
#include "client/model/Player.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteNav.h"

namespace zantalia {

using namespace runtime;

static constexpr int kDrawerWidth = 713, kDrawerHeight = 510, kTop = 50;

// Homes learn that there is a drawer.
[[maybe_unused]] static const bool kEntered = [] {
    CondoDrawer::maker = []() -> Ref<CondoDrawer> { return make<SpriteCondoInventory>(); };
    return true;
}();

SpriteCondoInventory::SpriteCondoInventory() {
    DrawUtils::fillRoundRect(graphics(), -14, 0, kDrawerWidth + 14, kDrawerHeight, Colors::PlumDeep, 14);
    DrawUtils::drawRoundRect(graphics(), -14, 0, kDrawerWidth + 14, kDrawerHeight, Colors::VioletLight, 14, 1, 2);
    auto cross = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this](MouseEvent& event) {
                                        event.stopPropagation();
                                        close();
                                        dispatchEvent(Event("close"));
                                    }));
    cross->setName("closeDrawer");
    cross->setScale(36 / cross->height());
    addChild(cross)->setPosition(kDrawerWidth - 8 - cross->width(), 8);
    SpriteHelper::keepTaps(*this);
}

void SpriteCondoInventory::setPlayer(Player& owner) {
    if (bar_) return;
    bar_ = addChild(make<SpriteNav>());
    bar_->setY(kTop);
    bar_->listen(EventNpathNav::NPATH_NAVIGATION, this, &SpriteCondoInventory::onNavigation);
    inventory_ = addChild(make<SpriteInventory2>(SpriteInventory2::Options{
        .kinventory = CondoInfo::isGarden() ? Kinventory::Garden : Kinventory::Condo,
        .spriteNav = bar_,
        .player = &owner,
        .width = 419,
        .height = 452,
        .lostWith = {this, [this](const Item& item) {
                         const auto piece = getFurnitureItemFromItem(item);
                         return piece ? lostWith(*piece) : FString();
                     }}}));
    inventory_->setPosition(100, kTop);
    inventory_->listen(EventTryOnTakeOff::EVENT, this, &SpriteCondoInventory::onTryOnTakeOff);
    inventory_->listen(EventDeleteItem::EVENT, this, [this](EventDeleteItem& event) {
        dispatchEvent(EventInventoryItemAction(EventInventoryItemAction::SELL, getFurnitureItemFromItem(*event.item)));
    });
    inventory_->listen(EventItemSold::EVENT, this, [this](EventItemSold& event) {
        if (!event.ksaletype->fInMarket()) return;  // what is sold leaves the list, too
        dispatchEvent(EventInventoryItemAction(EventInventoryItemAction::OFFER, getFurnitureItemFromItem(*event.item)));
    });
    root_ = make<Npe>("Profile_Icon_Inventory");
    root_->label = LS("condo.tool.inventory");
    bar_->navigate(make<Npath>(Npath::Nodes{root_}));
}

void SpriteCondoInventory::addOutfits(Condo& condo) {
    if (arrangements_ || !arrangements) return;
    arrangements_ = addChild(arrangements(condo, 180, 415));
    arrangements_->setPosition(525, kTop);
}

void SpriteCondoInventory::destroy() {
    if (inventory_) inventory_->term();
    if (arrangements_) arrangements_->dispose();
    removeFromParent();
    removeChildren();
    inventory_ = nullptr;
    arrangements_ = nullptr;
}

void SpriteCondoInventory::onNavigation(EventNpathNav& event) {
    if (inventory_) inventory_->navigate(event.npath->npeTail() == root_.get() ? nullptr : event.npath);
}

void SpriteCondoInventory::navigateToNew() {
    if (inventory_) inventory_->navigateToNewItemsCategory();
}

void SpriteCondoInventory::updateWearingIndicators() {
    if (inventory_) inventory_->updateWearingIndicators();
}

void SpriteCondoInventory::askAnew() {
    if (inventory_) inventory_->setDirty();
}

// --- between the list and the home ---

Ref<FurnitureItem> SpriteCondoInventory::getFurnitureItemFromItem(const Item& item) const {
    const auto found =
        std::ranges::find_if(rgitem_, [&](const Ref<FurnitureItem>& one) { return one->rank_ == item.getRank(); });
    return found == rgitem_.end() ? nullptr : *found;
}

Ref<Item> SpriteCondoInventory::listed(const FurnitureItem& item) const {
    const Ref<ItemList> items = inventory_ ? inventory_->getItemList() : nullptr;
    return items ? ItemList::findByRank(items->items(), item.rank_) : nullptr;
}

void SpriteCondoInventory::setItemStatus(const FurnitureItem& item, const std::string& status) {
    if (const Ref<Item> known = listed(item)) inventory_->setStatus(*known, status);
}

bool SpriteCondoInventory::isForSale(const FurnitureItem& item) const {
    const Ref<Item> known = listed(item);
    return known && known->isInMarket();
}

void SpriteCondoInventory::onTryOnTakeOff(EventTryOnTakeOff& event) {
    if (event.item->isExecutable()) return;
    dispatchEvent(EventInventoryItemAction(
        event.fTryOn ? EventInventoryItemAction::PLACE : EventInventoryItemAction::REMOVE,
        getFurnitureItemFromItem(*event.item)));
}

// --- in and out ---

double SpriteCondoInventory::leftEdge() const { return SpriteStage2d::mapCoordToLocal(parent(), {0, 0}).x; }

void SpriteCondoInventory::open() {
    if (!parent()) return;
    slide(leftEdge() - kDrawerWidth, leftEdge() + 10);
}

void SpriteCondoInventory::close(bool fAnimate) {
    if (!parent()) return;
    takeInput(false);
    const double out = leftEdge() - kDrawerWidth;
    fAnimate ? slide(x(), out) : onSlid(out);
}

void SpriteCondoInventory::slide(double from, double to) {
    if (sliding_) sliding_->stop();
    setX(int(from));
    sliding_ = make<ValueTween>(ValueTween::Function(this, [this](double x) { setX(int(x)); }),
                                ValueTween::Function(this, &SpriteCondoInventory::onSlid), from, to, 500);
}

void SpriteCondoInventory::onSlid(double x) {
    constexpr int kOutside = -500;
    setX(int(x));
    sliding_ = nullptr;
    if (x >= kOutside) return takeInput(true);
    removeFromParent();
    askAnew();  // until it opens again, presents and prizes may come
}

void SpriteCondoInventory::takeInput(bool fTake) {
    setMouseEnabled(fTake);
    setMouseChildren(fTake);
}

}  // namespace zantalia

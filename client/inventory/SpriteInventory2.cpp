#include "client/inventory/SpriteInventory2.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitRequests.h"
#include "client/avatar/Person.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/MessageHandlerInventory.h"
#include "client/inventory/SpriteInventoryItems2.h"
#include "client/inventory/outfits/SpriteOutfitManager.h"
#include "client/model/CacheEvolveItems.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/ItemEvents.h"
#include "client/model/Player.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteInventory2::SpriteInventory2(Options options) : options_(std::move(options)), cache_(make<CacheInventory>()) {
    if (options_.kinventory == Kinventory::Garden && !Kworld::current().fZantalia()) {
        throw std::logic_error("Garden is only supported in Zantalia");
    }
    CacheSystemInfo::ensureSystemInfo();
    msghandler_ = make<MessageHandlerInventory>(
        options_.kinventory, options_.player, Callback<void()>(this, &SpriteInventory2::setDirty));
    msghandler_->listen(EventInvcapChanged::INVCAP_CHANGED, this, [this](EventInvcapChanged& event) {
        if (Kworld::current().fDazmora()) return;
        updateInventoryCap(event.invcap);
    });
    msghandler_->listen(
        EventReceivedItemNotification::RECEIVED_ITEM_NOTIFICATION, this, &SpriteInventory2::onNotification);
    build();
    listen("addedToStage", this, [this] {
        if (fDirty_) requestInventory();
    });
}

SpriteInventory2::~SpriteInventory2() { term(); }

void SpriteInventory2::term() {
    cache_->cancelPendingResponses();
    msghandler_->close();
}

void SpriteInventory2::build() {
    constexpr int kBoxHeight = 452;
    if (!options_.fProfile3) DrawUtils::fillRoundRect(graphics(), 0, 0, options_.width, kBoxHeight, Colors::Plum, 9);
    DrawUtils::fillRect(graphics(), 0, 0, options_.width, options_.height, 0, 0);
    const TextFormat format = Styles::textformatDialogHeadingWhite;
    labelTitle_ = TextHelper::addDialogText(*this, LS("profile.path.inventory"), 0, -26, format);
    labelTitle_->setAlpha(0.8);
    labelCapacity_ = TextHelper::addDialogText(*this, FString::Empty, 0, -22, format);

    inventoryItems_ = make<SpriteInventoryItems2>(SpriteInventoryItems2::Options{
        .kinventory = options_.kinventory,
        .msghandler = msghandler_,
        .clothingmanager = options_.clothingmanager,
        .player = options_.player,
        .labelTitle = labelTitle_,
        .width = options_.width,
        .height = options_.height,
        .onApplyClothingUpdates = {this, &SpriteInventory2::applyUpdates},
        .lostWith = options_.lostWith});
    const auto on = [this](const char* type, const Listener& listener) {
        inventoryItems_->addEventListener(type, listener);
    };
    const Listener passUp(this, [this](Event& event) { dispatchEvent(*event.clone()); });
    on("change", passUp);
    on(EventTryOnTakeOff::EVENT, passUp);
    on(EventDeleteItem::EVENT, {this, &SpriteInventory2::onItemDeleted});
    on(EventItemSold::EVENT, {this, &SpriteInventory2::onItemSold});
    on(EventItemExecute::EVENT, {this, [this](EventItemExecute& event) { itemLastExecuted_ = event.item; }});
    on(EventCancelMarket::RESPONSE, {this, &SpriteInventory2::onCancelMarket});
    on(EventItemReplaced::EVENT, {this, &SpriteInventory2::onItemReplaced});

    selectCategory_ = make<SpriteSelectCategory>(
        options_.width - 7, options_.height,
        SpriteSelectCategory::Options{
            .kinventory = options_.kinventory,
            .spriteNav = options_.spriteNav,
            .player = options_.player,
            .fFuture = options_.fFuture,
            .fProfile3 = options_.fProfile3});
    selectCategory_->setX(7);
    if (options_.clothingmanager) {
        outfitManager_ = make<SpriteOutfitManager>(options_.width, options_.height, *options_.player);
        KeptOutfits::of(Koutfit::Clothing, options_.player->getUserID())
            .listen("change", this, &SpriteInventory2::showCapacity);
        selectCategory_->listen(SpriteSelectCategory::OUTFITS, this, &SpriteInventory2::showOutfits);
    }
    showPage(selectCategory_);
    addStampbookButton();
}

void SpriteInventory2::addStampbookButton() {
    if (!Kworld::current().fZantalia() || options_.kinventory != Kinventory::Personal ||
        !Kenv::current().fHasStampbook() || !Plat::current().fStampbookEnabled()) {
        return;
    }
    const FString label = LS("profile.inventory.stampbook");
    auto button = addChild(make<SpriteButtonIcon>(
        Kbutton::Standard(), nullptr, "Clothing_Special_Monthly", &label, true,
        Btncontrol::Function(this, [] { SystemLink::navigateTo("dialog/stampbook"); }), 362, 56));
    button->setScale(0.5);
    button->setY(482);
}

// --- pages ---

void SpriteInventory2::showPage(const Ref<DisplayObject>& page) {
    if (page_ == page) return;
    if (page_) page_->removeFromParent();
    page_ = addChild(page);
}

void SpriteInventory2::showCategorySelect() {
    npath_ = nullptr;
    showPage(selectCategory_);
}

void SpriteInventory2::showOutfits() {
    npath_ = nullptr;
    outfitManager_->refresh();
    showPage(outfitManager_);
}

void SpriteInventory2::setSpritePerson(const Ref<Person>& person) {
    person_ = person;
    if (outfitManager_) outfitManager_->setPersonAndClothingManager(person, options_.clothingmanager);
}

bool SpriteInventory2::isMainCategory(const Npath& npath) const {
    const auto* crumb = dynamic_cast<const NpeCatg*>(npath.npeTail());
    return crumb && crumb->fMain && crumb->hasChildren();
}

bool SpriteInventory2::isNewCategory(const Npath& npath) {
    const auto* crumb = dynamic_cast<const NpeCatg*>(npath.npeTail());
    return crumb && crumb->catg->fNewCategory;
}

void SpriteInventory2::navigate(const Ref<Npath>& npath) {
    if (!npath && page_ == outfitManager_) return;  // what is under no category changes nothing there
    const bool fAnew = npath && npath_ == npath && page_ == inventoryItems_;  // the things came once more
    npath_ = npath;
    if (!npath) return showCategorySelect();
    if (isMainCategory(*npath)) {
        if (!options_.fProfile3) options_.spriteNav->navigateToChild({npath->npeTail()->rgnpeChildren.back()});
        return;
    }
    showPage(inventoryItems_);
    auto* crumb = dynamic_cast<NpeCatg*>(npath->npeTail());
    npeCatg_ = crumb;
    const bool fBoosts = crumb && crumb->catg->dbSubtype == Kcatbucket::PowerUps.subtype;  // no shop has any
    inventoryItems_->stkeyEmpty =
        !itemlist ? "dialog.loading_text"
        : fBoosts ? "profile.inventory.category_empty.boosts"
                  : "profile.inventory.category_empty";
    inventoryItems_->showItems(itemsAt(*npath), fAnew);
}

Item::List SpriteInventory2::itemsAt(const Npath& npath) const {
    const auto of = [this](const Catg& catg) {
        const auto found = items_.find(catg.dbSubtype);
        return found == items_.end() ? Item::List() : found->second;
    };
    if (npath.npeTail() != getNpeAll().get()) {
        const auto* crumb = dynamic_cast<const NpeCatg*>(npath.npeTail());
        return !crumb ? Item::List() : crumb->catg->fNewCategory ? rgitemNew_ : of(*crumb->catg);
    }
    Item::List all;
    const auto* main = dynamic_cast<const NpeCatg*>(npath.npeParent(npath.npeTail()));
    if (!main) return all;
    for (const Ref<Catg>& part : main->catg->rgcatgChild) {
        for (const Ref<Item>& item : of(*part)) {
            if (!std::ranges::count(all, item)) all.push_back(item);
        }
    }
    return all;
}

// --- clothes ---

void SpriteInventory2::applyUpdates() {
    if (!itemlist || !options_.clothingmanager) return;
    removeTemporaryUnderwear();
    saveCovered(*options_.clothingmanager);
    msghandler_->updateClothes(options_.player->getUserID(), *itemlist);
    options_.clothingmanager->checkClothes(true);
    for (const Ref<Item>& item : itemlist->items()) item->setStatus(item->getStatus());
    options_.clothingmanager->keepChanges();
    dispatchEvent(Event("save"));
}

bool SpriteInventory2::isUpdateNeeded() const {
    if (!itemlist) return false;
    if (options_.clothingmanager && options_.clothingmanager->isCoveredAnew()) return true;
    return std::ranges::any_of(itemlist->items(), [](const Ref<Item>& item) { return item->hasStatusChanged(); });
}

bool SpriteInventory2::updateClothes(const ItemList& worn) {
    if (!itemlist || !options_.clothingmanager) return false;
    for (const Ref<Item>& item : itemlist->items()) {
        if (!item->isClothes() || !item->isWorn()) continue;
        // His outfit waits below another shape. If that came off and on again, the outfit would be half forgotten.
        if (item->getLocation() == "all" && ItemList::findByRank(worn.items(), item->getRank())) continue;
        options_.clothingmanager->removeItem(item);
        item->setStatus(Item::kStatusCarried);
    }
    bool fUnknown = false;
    for (const Ref<Item>& one : worn.items()) {
        const Ref<Item> item = ItemList::findByRank(itemlist->items(), one->getRank());
        fUnknown |= !item;
        if (!item) continue;
        options_.clothingmanager->wearItem(item);
        item->setStatus(Item::kStatusWorn);
    }
    updateWearingIndicators();
    return fUnknown;
}

void SpriteInventory2::removeTemporaryUnderwear() {
    if (options_.clothingmanager) options_.clothingmanager->removeTemporaryUnderwear();
}

void SpriteInventory2::updateWearingIndicators() { inventoryItems_->updateWearingIndicators(); }

}  // namespace zantalia

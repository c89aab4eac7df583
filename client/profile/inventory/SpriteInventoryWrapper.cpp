#include "client/profile/inventory/SpriteInventoryWrapper.h"

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/inventory/InventoryEvents.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/SpriteContents.h"
#include "client/profile/appearance/AppearancePage.h"
#include "client/profile/inventory/SpriteOutfits.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kInventoryPage("inventory", [](Profile& profile) -> Ref<IProfileContent> {
    return make<SpriteInventoryWrapper>(profile);
});

void Profile::updateInventory() {
    auto* page = contents_ ? dynamic_cast<SpriteInventoryWrapper*>(contents_->findPage("inventory")) : nullptr;
    if (page && page->actual()) page->actual()->setDirty();
}

void Profile::updateClothes(const Item::List& worn) {
    auto* page = contents_ ? dynamic_cast<SpriteInventoryWrapper*>(contents_->findPage("inventory")) : nullptr;
    if (page) return page->updateClothes(worn);
    const AppearancePage* looks = appearancePage();
    if (spriteAvatar && !(looks && looks->isUpdateNeeded())) spriteAvatar->askForClothes();
}

void Profile::keepClothes() {
    auto* page = contents_ ? dynamic_cast<SpriteInventoryWrapper*>(contents_->findPage("inventory")) : nullptr;
    if (page) page->keepClothes();
}

SpriteInventoryWrapper::SpriteInventoryWrapper(Profile& profile) {
    ClothingManager* clothes = profile.spriteAvatar ? profile.spriteAvatar->clothingmanager() : nullptr;
    actual_ = addChild(make<SpriteInventory2>(SpriteInventory2::Options{
        .kinventory = Kinventory::Personal,
        .clothingmanager = clothes,
        .spriteNav = profile.getNav(),
        .player = profile.playerProfilee,
        .width = ProfileSettings::kInventoryWidth,
        .height = ProfileSettings::contentHeight(),
        .onUpdateInventory = {&profile, &Profile::onReceivedInventory},
        .fProfile3 = true}));
    if (profile.spriteAvatar) {
        actual_->setSpritePerson(profile.spriteAvatar->spritePerson);
        profile.spriteAvatar->askForCovered();
    }
    listen("removedFromStage", this, &SpriteInventoryWrapper::keepClothes);
    actual_->listen("save", this, [] { Profile::needHeadShot(); });
    actual_->listen(EventItemSold::EVENT, this, [](EventItemSold& event) {
        if (event.fWorn) Profile::needHeadShot();
    });
    if (clothes) addOutfits(profile, Ref(clothes));
}

SpriteInventoryWrapper::~SpriteInventoryWrapper() = default;

// --- the strip beside it ---

void SpriteInventoryWrapper::addOutfits(Profile& profile, const Ref<ClothingManager>& clothes) {
    constexpr int kWidth = 178;
    outfits_ = make<SpriteOutfits>(kWidth, ProfileSettings::contentHeight(), *profile.playerProfilee, clothes,
                                   profile.spriteAvatar->spritePerson, true);
    outfits_->listen(EventClickItem::CLICK_ITEM, this, [this](EventClickItem& event) {
        if (actual_) actual_->showItem(*event.item);
    });
    outfits_->listen("change", this, &SpriteInventoryWrapper::updateWearing);
    actual_->listen("change", this, &SpriteInventoryWrapper::updateWearing);
    clothes->listen(ClothingManager::CLOTHING_CHANGE_COMPLETE, this, &SpriteInventoryWrapper::updateWearing);
}

void SpriteInventoryWrapper::updateWearing() {
    if (!actual_ || !outfits_) return;
    actual_->updateWearingIndicators();
    outfits_->updateWearing(actual_->getItemList().get(), actual_->getRunning());
}

std::vector<Ref<DisplayObject>> SpriteInventoryWrapper::beside() {
    if (!outfits_) return {};
    return {outfits_};
}

void SpriteInventoryWrapper::updateClothes(const Item::List& worn) {
    if (!actual_ || actual_->isUpdateNeeded()) return;
    Item::List clothes;
    std::ranges::copy_if(worn, std::back_inserter(clothes), [](const Ref<Item>& item) { return !item->isSkin(); });
    if (actual_->updateClothes(ItemList(std::move(clothes)))) actual_->setDirty();
    updateWearing();
}

void SpriteInventoryWrapper::keepClothes() {
    if (!actual_ || !actual_->isUpdateNeeded()) return;
    actual_->applyUpdates();
}

void SpriteInventoryWrapper::term() {
    if (!actual_) return;
    keepClothes();
    if (outfits_) outfits_->term();
    actual_->term();
    actual_ = nullptr;
}

static bool fFirstVisit = true;  // of this player
static const PlayerReset::Entry kForgetVisit([] { fFirstVisit = true; });

// Who has little finds it at once; all others begin with the categories.
void SpriteInventoryWrapper::visit(const Ref<Npath>& npath, const Npath* from) {
    constexpr int kLittle = 20, kKnowsHisThings = 10;
    const Ref<Npe> root = ProfilePages::npe("inventory");
    if (npath->npeTail() != root.get()) return actual_->navigate(crumbs(npath));
    actual_->showCategorySelect();
    fGoToNew_ = !(from && from->hasNpe(root.get())) && actual_->citemMaxSeen() <= kLittle;
    // Newcomers see that the categories go on below.
    const bool fFirst = std::exchange(fFirstVisit, false);
    if (fFirst && !fGoToNew_ && int(Pcache::playerMe()->level) < kKnowsHisThings) actual_->scrollIn();
}

void SpriteInventoryWrapper::postSync() {
    SpriteProfileContent::postSync();
    if (!std::exchange(fGoToNew_, false)) return;
    Delayer::queue(Callback<void()>(this, [this] {
        if (actual_ && stage()) actual_->navigateToNewItemsCategory();
    }));
}

// A main category shows all that it holds.
Ref<Npath> SpriteInventoryWrapper::crumbs(const Ref<Npath>& npath) {
    auto path = npath->clone();
    if (actual_->isMainCategory(*npath)) path->add(actual_->getNpeAll());
    return path;
}

AvatarStyle SpriteInventoryWrapper::getAvatarStyle() {
    auto window = make<Sprite>();
    DrawUtils::fillRect(window->graphics(), 66, -24, 254, 474, 0);
    return {.style = AvatarStyle::kFullBottom,
            .depth = AvatarStyle::kBelowContent,
            .background = as<Container>(ArtLibrary::create("MC_prof_evening_things")),
            .mask = window,
            .offset = {575, 10},
            .headOffset = {0, 390},
            .pctZoom = 1};
}

void SpriteInventoryWrapper::handleSubNavClick(EventSubnavClick& event) {
    if (event.subnavItem.npeItem) actual_->showNpe(*event.subnavItem.npeItem);
}

}  // namespace zantalia

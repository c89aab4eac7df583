#include "client/inventory/SpriteSelectCategory.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/model/Player.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr const char* kSubtypeMisc = "msc";
static constexpr int kPaneMargin = 7;

// --- crumbs ---

// New things have a picture with words in the profile. On a phone these would be too small.
static bool fWordsOnly(const Catg& category, bool fProfile3) {
    return category.fNewCategory && fProfile3 && TextHelper::isOnPhone();
}

static FString labelOf(const Catg& category, bool fProfile3) {
    if (!category.fNewCategory) return category.labelShort;
    if (TextHelper::isOnPhone()) return LS("store.shop_category_new.new");
    return fProfile3 ? category.labelShort : FString(LS("store.shop_category_new.both"));
}

NpeCatg::NpeCatg(Ref<Catg> category, bool fMainCategory, bool fGenderIsBoy, bool fProfile3)
    : Npe(
          "",
          [category, fGenderIsBoy, fProfile3](Npe&, bool) -> Ref<DisplayObject> {
              if (fWordsOnly(*category, fProfile3)) return nullptr;
              const bool fSign = category->fNewCategory && !fProfile3;
              auto icon = fSign ? ArtLibrary::create("IconNew") : category->createIcon(fGenderIsBoy);
              icon->setScale(fSign ? 0.6 : category->fNewCategory ? 0.3 : 0.8);
              return icon;
          },
          std::nullopt, labelOf(*category, fProfile3)),
      catg(std::move(category)),
      fMain(fMainCategory) {}

static Ref<DisplayObject> allIcon(Npe&, bool) {
    auto area = make<Sprite>();
    auto label = area->addChild(TextHelper::buildDialogText(
        LS("store.filter_category.show2"), TextHelper::setFormat(12, Klocalefont::BOLD, Colors::Cream)));
    DrawUtils::fillRect(area->graphics(), 0, 0, label->width(), label->height(), 0, 0);
    return area;
}

// --- the page ---

SpriteSelectCategory::SpriteSelectCategory(int width, int height, Options options)
    : ScrollableTabPane(
          width, height,
          {.fScroll = true, .topMargin = kPaneMargin, .alpha = 0, .styScroll = StyScrollBar::Profile3ScrollBar()}),
      npeAll(make<Npe>("", options.fProfile3 ? nullptr : &allIcon)),  // the profile writes the word itself
      options_(std::move(options)),
      rgcatgRoot_(buildRoots(options_.kinventory)),
      fInInventory_(subtypesOf(rgcatgRoot_)) {
    if (options_.kinventory != Kinventory::Personal) {
        const bool fGarden = options_.kinventory == Kinventory::Garden;
        fInAlternateInventory_ = subtypesOf(buildRoots(fGarden ? Kinventory::Condo : Kinventory::Garden));
    }
    categories_ = make<SpriteCategories>(
        rgcatgRoot_, width - getScrollbarWidth(), options_.player->isMale(),
        SpriteCategories::Options{
            .fHideFirstLabel = true,
            .fHideEmptyMainCategories = true,
            .fProfile3 = options_.fProfile3,
            .fOutfits = options_.kinventory == Kinventory::Personal});
    categories_->listen(EventCategorySelectionChanged::SELECTION_CHANGED, this, &SpriteSelectCategory::onTile);
    insert(categories_);
    updateScrollbarLength();
}

Catg::List SpriteSelectCategory::buildRoots(Kinventory kinventory) const {
    const auto root = [this](const CategoryDef& tree, const Kcatvis& kcatvis) {
        return make<Catg>(tree, nullptr, kcatvis, options_.fFuture);
    };
    if (kinventory == Kinventory::Condo) return {root(CategoryDefs::xmlCondo(), Kcatvis::Inventory)};
    if (kinventory == Kinventory::Garden) return {root(CategoryDefs::xmlCondo(), Kcatvis::GardenInventory)};
    return {root(CategoryDefs::xmlInventoryTop(), Kcatvis::Inventory),
            root(CategoryDefs::xmlClothing(), Kcatvis::Inventory),
            root(CategoryDefs::xmlEnchantments(), Kcatvis::Inventory)};
}

SpriteSelectCategory::Subtypes SpriteSelectCategory::subtypesOf(const Catg::List& roots) {
    Subtypes subtypes;
    for (const Ref<Catg>& root : roots) {
        root->recurseChildren([&](Catg& catg) { subtypes.insert(catg.dbSubtype); });
    }
    return subtypes;
}

std::optional<std::string> SpriteSelectCategory::getSubtypeForItem(const Item& item) const {
    if (fInInventory_.contains(item.subtype_)) return item.subtype_;
    if (fInAlternateInventory_.contains(item.subtype_)) return std::nullopt;
    return kSubtypeMisc;
}

void SpriteSelectCategory::updateItemCounts(const ItemsBySubtype& items) {
    categories_->updateItemCounts(items, options_.player->isMale());
    updateScrollbarLength();
}

void SpriteSelectCategory::updateScrollbarLength() { updateScrollBar(int(categories_->height()) + kPaneMargin); }

// --- choosing ---

void SpriteSelectCategory::onTile(EventCategorySelectionChanged& event) {
    if (!event.catg) {
        dispatchEvent(Event(OUTFITS));
        return;
    }
    const LockedFeatures* lock = LockedFeatures::fromValue(event.catg->bitLockedFeature);
    if (lock && options_.player->isFeatureLocked(*lock)) {
        inform(LS("store.category.category_locked.title"),
               LS("store.category.category_locked.message", lock->getLevelRequired()));
        return;
    }
    showCatg(event.catg);
}

void SpriteSelectCategory::showCategoryForItem(const Item& item) {
    const auto subtype = getSubtypeForItem(item);
    if (!subtype) return;
    for (const Ref<Catg>& root : rgcatgRoot_) {
        Ref<Catg> found;
        root->recurseChildren([&](Catg& catg) {
            if (catg.dbSubtype == *subtype) found = &catg;
        });
        if (found) return showCatg(found);
    }
}

void SpriteSelectCategory::showCatgNpe(const Npe& npe) {
    if (const auto* crumb = dynamic_cast<const NpeCatg*>(&npe)) showCatg(crumb->catg);
}

void SpriteSelectCategory::showNewItemsCatg() {
    for (const Ref<Catg>& root : rgcatgRoot_) {
        for (const Ref<Catg>& catg : root->rgcatgChild) {
            if (catg->fNewCategory) return showCatg(catg);
        }
    }
}

// The bar gets all main categories of the tree, each with its parts, and goes to the chosen one.
void SpriteSelectCategory::showCatg(const Ref<Catg>& catg) {
    SpriteNav& bar = *options_.spriteNav;
    if (!catg->catgParent || !bar.npath) return;
    const bool fMain = !catg->catgParent->catgParent, fBoy = options_.player->isMale();
    const Catg* main = fMain ? catg.get() : catg->catgParent;
    while (dynamic_cast<NpeCatg*>(bar.npath->npeTail()) || bar.npath->npeTail() == npeAll.get()) {
        bar.npath->trimTail();
    }

    Npath::Nodes chosen;
    Npe::Children mains;
    for (const Ref<Catg>& one : main->catgParent->rgcatgChild) {
        auto crumb = make<NpeCatg>(one, true, fBoy, options_.fProfile3);
        mains.push_back(crumb);
        if (one.get() == main) chosen.insert(chosen.begin(), crumb);
        for (const Ref<Catg>& part : one->rgcatgChild) {
            if (!part->fForGender(fBoy) || part->fHiddenButStillActive) continue;
            crumb->addChild(make<NpeCatg>(part, false, fBoy, options_.fProfile3));
            if (part == catg) chosen.push_back(crumb->rgnpeChildren.back());
        }
        if (one->fHasChildren()) crumb->addChild(npeAll);
    }
    bar.npath->npeTail()->setChildren(std::move(mains));
    options_.fProfile3 ? bar.navigateToSubNavChild(chosen) : bar.navigateToChild(chosen);
}

}  // namespace zantalia

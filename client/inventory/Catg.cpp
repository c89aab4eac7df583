/*
 * Builds the tree of categories for one use, such as a shop or an inventory, from its description.
 * Each node names itself, finds its icons and notes its subtype before it makes the children that
 * fit, because these build on their parent's labels and icons. The noted subtypes are shared by
 * all trees.
 */
#include "client/inventory/Catg.h"

#include <set>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kdazmora.h"
#include "client/boot/Kworld.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/inventory/SpriteCategoryNew.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

// Only ever added to, so a subtype stays available once any tree has had it. With std::less<> a
// string_view can be looked up without making a string.
static std::set<std::string, std::less<>>& builtSubtypes() {
    static std::set<std::string, std::less<>> all;
    return all;
}

// A negative locked means that no feature is needed; otherwise it is the number of a bit, so 3
// gives 1 << 3 = 8. Without a gender the category is for both.
Catg::Catg(const CategoryDef& def, Catg* parent, const Kcatvis& kcatvis, bool fFuture)
    : xmlCategory(&def),
      catgParent(parent),
      dbSubtype(def.subtype),
      fNewCategory(def.traits.fNew),
      fHiddenButStillActive(def.traits.fHiddenButActive),
      fLimitedItems(def.traits.fLimited),
      fIgnoreStoregroup(def.traits.fIgnoreStoregroup),
      fComingSoon(def.traits.fComingSoon),
      fHideWhenEmpty(def.traits.fHideWhenEmpty),
      bitLockedFeature(def.traits.locked < 0 ? Long() : Long::from64(std::int64_t(1) << def.traits.locked)),
      kcatbucket(Kcatbucket::fromSubtype(def.subtype)),
      fBoy_(def.traits.gender.empty() || def.traits.gender == "boy"),
      fGirl_(def.traits.gender.empty() || def.traits.gender == "girl") {
    if (!fNewCategory && !fHiddenButStillActive) nameIt();
    findIcons();
    if (!dbSubtype.empty()) builtSubtypes().insert(dbSubtype);
    // A child that does not fit is left out together with everything below it.
    for (const CategoryDef& child : def.children) {
        if (fFits(child.traits, kcatvis, fFuture)) rgcatgChild.push_back(make<Catg>(child, this, kcatvis, fFuture));
    }
}

// Every trait that is filled in narrows the choice, and an empty one allows all. The root is not
// tested, only children are.
bool Catg::fFits(const CategoryTraits& traits, const Kcatvis& kcatvis, bool fFuture) const {
    if (traits.fHidden || (traits.fFuture && !fFuture)) return false;
    if (!traits.world.empty() && !(Kworld::fromImageExtension(traits.world) == Kworld::current())) return false;
    if (traits.partnerid && traits.partnerid != Kdazmora::current().partnerid()) return false;
    if (traits.vis.empty()) return true;
    // Compares whole codes: "hs,hg" holds "hs" but not "s", which a search within the text would
    // find.
    const auto uses = HelperString::split(std::string(traits.vis), ',');
    return std::ranges::count(uses, kcatvis.inXML) > 0;
}

// By the labels from the root down: "store.shop_category_label.clothing.bottoms.pants.long".
void Catg::nameIt() {
    std::string path(xmlCategory->label);
    for (const Catg* up = catgParent; up; up = up->catgParent) path = std::string(up->xmlCategory->label) + "." + path;
    const std::string key = lowerCase("store.shop_category_label." + path);
    const auto named = [&](const char* form) {
        const LString text = LS(key + form);
        // A missing text shows up as a marker instead of an empty label.
        return text.getRawString().empty() ? FS("*** UNDEFINED") : FString(text);
    };
    label = named(".long");
    labelShort = named(".short");
}

// A leaf without an icon of its own has its main category's.
void Catg::findIcons() {
    const auto found = [](std::string_view name) {
        if (name.empty() || ArtLibrary::has(name)) return std::string(name);
        Output::trace("could not find icon definition" + std::string(name));
        return std::string();
    };
    const CategoryTraits& traits = xmlCategory->traits;
    const std::string both = found(traits.icon);
    iconBoy_ = found(traits.iconBoy);
    iconGirl_ = found(traits.iconGirl);
    // An icon for one gender goes before the common one.
    if (iconBoy_.empty()) iconBoy_ = both;
    if (iconGirl_.empty()) iconGirl_ = both;
    // The parent's icons serve only where none was named. A name that the library does not know
    // still counts as named, and leaves the category without an icon.
    if (!catgParent || !(traits.icon.empty() && traits.iconBoy.empty() && traits.iconGirl.empty())) return;
    iconBoy_ = catgParent->iconBoy_;
    iconGirl_ = catgParent->iconGirl_;
}

bool Catg::fSubtypeAvailable(std::string_view dbSubtype) { return builtSubtypes().contains(dbSubtype); }

Ref<DisplayObject> Catg::createIcon(bool fGenderIsBoy) {
    if (fNewCategory) {
        auto tile = make<SpriteCategoryNew>(100, Ref<Catg>(this));
        tile->setScale(0.7);
        return tile;
    }
    if (const std::string& name = getClassIcon(fGenderIsBoy); !name.empty()) {
        auto icon = ArtLibrary::create(name);
        SpriteHelper::scaleToFit(*icon, 45, 45, true);
        return icon;
    }
    // Stands in for a missing icon, in a magenta that is hard to overlook.
    auto square = make<Sprite>();
    DrawUtils::fillRect(square->graphics(), 0, 0, 30, 30, 0xFF00FF);
    return square;
}

bool Catg::fHasVisibleChildren() const {
    return std::ranges::any_of(rgcatgChild, [](const Ref<Catg>& child) { return !child->fHiddenButStillActive; });
}

Catg::List Catg::getFilteredChildren(bool fBoy) const {
    List children;
    for (const Ref<Catg>& child : rgcatgChild) {
        // Leaves out only what is meant for the other gender alone: for a boy, a girls' category
        // gives false || !true and is dropped. One that fits neither gender stays in both lists.
        if (child->fForGender(fBoy) || !child->fForGender(!fBoy)) children.push_back(child);
    }
    return children;
}

std::vector<std::string> Catg::rgsubtypeAllChildren() {
    std::vector<std::string> subtypes;
    // This includes the category's own subtype, which comes first, and those of hidden children
    // that still count.
    recurseChildren([&](Catg& catg) {
        if (!catg.dbSubtype.empty()) subtypes.push_back(catg.dbSubtype);
    });
    return subtypes;
}

void Catg::recurseChildren(const std::function<void(Catg&)>& visit) {
    // Visits the parent before its children, which gives the order of the subtypes above.
    visit(*this);
    for (const Ref<Catg>& child : rgcatgChild) child->recurseChildren(visit);
}

}  // namespace zantalia

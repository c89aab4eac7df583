#pragma once
#include <map>

#include "client/core/localization/LString.h"
#include "client/inventory/CategoryDefs.h"
#include "client/protocol/Long.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// A category as one screen has it: what its use, world and edition leave of a described tree. A root belongs to the
// screen that built it; nodes don't change.
class Catg : public runtime::Shared {
public:
    using List = std::vector<Ref<Catg>>;

    Catg(const CategoryDef& def, Catg* parent, const Kcatvis& kcatvis, bool fFuture);

    // Whether any tree since the start had that subtype.
    static bool fSubtypeAvailable(std::string_view dbSubtype);
    const std::string& getClassIcon(bool fGenderIsBoy) const { return fGenderIsBoy ? iconBoy_ : iconGirl_; }
    Ref<runtime::DisplayObject> createIcon(bool fGenderIsBoy);
    bool fHasChildren() const { return !rgcatgChild.empty(); }
    bool fHasVisibleChildren() const;
    List getFilteredChildren(bool fBoy) const;  // those for nobody are for both
    bool fForGender(bool fBoy) const { return fBoy ? fBoy_ : fGirl_; }
    std::vector<std::string> rgsubtypeAllChildren();
    void recurseChildren(const std::function<void(Catg&)>& visit);

    const CategoryDef* const xmlCategory;  // that it was read from
    Catg* const catgParent;                // none for a root
    FString label, labelShort;
    const std::string dbSubtype;
    const bool fNewCategory, fHiddenButStillActive, fLimitedItems, fIgnoreStoregroup, fComingSoon, fHideWhenEmpty;
    const Long bitLockedFeature;  // 0: open to everybody
    const Kcatbucket* const kcatbucket;
    List rgcatgChild;

private:
    bool fFits(const CategoryTraits& traits, const Kcatvis& kcatvis, bool fFuture) const;
    void nameIt();
    void findIcons();

    bool fBoy_, fGirl_;
    std::string iconBoy_, iconGirl_;
};

}  // namespace zantalia

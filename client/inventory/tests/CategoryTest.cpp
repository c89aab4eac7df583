#include "client/assets/ArtLibrary.h"
#include "client/core/text/Utf.h"
#include "client/inventory/Catg.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/Files.h"

namespace zantalia {
namespace {

using namespace runtime;

std::string outline(const Catg& root) {
    std::string text;
    for (const Ref<Catg>& main : root.rgcatgChild) {
        text += main->fNewCategory ? "(new)" : main->xmlCategory->label;
        for (const Ref<Catg>& part : main->rgcatgChild) text += " " + part->dbSubtype;
        text += "; ";
    }
    return text;
}

struct CategoryTest : UiTest {};

TEST_F(CategoryTest, EachUseHasItsCategories) {
    struct Case {
        const CategoryDef& tree;
        const Kcatvis& kcatvis;
        const char* outline;
    };
    for (const Case& one :
         {Case{CategoryDefs::xmlCondo(), Kcatvis::GardenStore,
               "(new); Seating chai sofa benc; Tables dini end desk; Beds delu larg regu; Lighting lamp tabl; Storage "
               "cabi dres cont; Decor accs plan; Textiles pane floo; Windows view land; Garden gpow gard nest; Rooms "
               "bath kitc gara hobb; Special mysc set; "},
          Case{CategoryDefs::xmlInventoryTop(), Kcatvis::Inventory,
               "(new); Special mont myst magi bucket_rare bucket_powerups bucket_marketplace "
               "bucket_new_transmutations; Misc msc; "}}) {
        EXPECT_EQ(outline(*make<Catg>(one.tree, nullptr, one.kcatvis, false)), one.outline);
    }
    EXPECT_TRUE(Catg::fSubtypeAvailable("msc"));
    EXPECT_FALSE(Catg::fSubtypeAvailable("bucket_quicklist"));
}

// 262 in all, in whatever use they show.
TEST_F(CategoryTest, EveryCategoryHasItsIconsAndWords) {
    const std::string words = *Files::readAnywhere(Files::shippedFolder() + "/../content/config/strings_en.properties");
    int count = 0;
    const std::function<void(const CategoryDef&, const std::string&)> check =
        [&](const CategoryDef& def, const std::string& above) {
            ++count;
            const CategoryTraits& traits = def.traits;
            for (std::string_view icon : {traits.icon, traits.iconBoy, traits.iconGirl}) {
                EXPECT_TRUE(icon.empty() || ArtLibrary::has(icon)) << icon;
            }
            const std::string key = above + "." + std::string(def.label);
            if (!traits.fNew && !traits.fHiddenButActive) {
                for (const char* form : {".long = ", ".short = "}) {
                    const std::string line = "\n" + lowerCase(key) + form;
                    EXPECT_NE(words.find(line), std::string::npos) << line;
                }
            }
            for (const CategoryDef& child : def.children) check(child, key);
        };
#define TREE(name, label, icon) check(CategoryDefs::name(), "store.shop_category_label");
#define MAIN(...)
#define LEAF(...)
#include "client/inventory/CategoryTrees.def"
#undef TREE
#undef MAIN
#undef LEAF
    EXPECT_EQ(count, 262);
}

}  // namespace
}  // namespace zantalia

/*
 * Makes the category trees from CategoryTrees.def, which is included twice under different macros:
 * first to fill a map of trees by name, then to define an accessor for each. The map is built at
 * the first request and kept.
 */
#include "client/inventory/CategoryDefs.h"

#include <map>

namespace zantalia {

namespace {

using Trees = std::map<std::string_view, CategoryDef>;

Trees buildTrees() {
    Trees trees;
    // Points to the latest TREE. A MAIN is added to it and a LEAF to the latest MAIN, so the order
    // in the .def file decides the nesting.
    CategoryDef* tree = nullptr;
#define TREE(name, label, picture) \
    tree = &trees[#name];          \
    *tree = CategoryDef{label, "", {.icon = picture}};
#define MAIN(label, ...) tree->children.push_back({label, "", CategoryTraits{__VA_ARGS__}});
#define LEAF(label, subtype, ...) \
    tree->children.back().children.push_back({label, subtype, CategoryTraits{__VA_ARGS__}});
#include "client/inventory/CategoryTrees.def"
#undef TREE
#undef MAIN
#undef LEAF
    return trees;
}

const CategoryDef& treeNamed(std::string_view name) {
    static const Trees trees = buildTrees();
    return trees.at(name);
}

}  // namespace

#define TREE(name, label, icon) \
    const CategoryDef& CategoryDefs::name() { return treeNamed(#name); }
#define MAIN(...)
#define LEAF(...)
#include "client/inventory/CategoryTrees.def"
#undef TREE
#undef MAIN
#undef LEAF

const std::vector<const Kcatbucket*>& Kcatbucket::rgkcatbucket() {
    // A bucket left out here would not be found by fromSubtype().
    static const std::vector<const Kcatbucket*> all = {&Rare, &PowerUps, &Marketplace, &Quicklist, &NewTransmutations};
    return all;
}

const Kcatbucket* Kcatbucket::fromSubtype(std::string_view subtype) {
    for (const Kcatbucket* bucket : rgkcatbucket()) {
        if (bucket->subtype == subtype) return bucket;
    }
    return nullptr;
}

}  // namespace zantalia

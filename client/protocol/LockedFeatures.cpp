/*
 * Expands one list of features twice, into the constants and into a table that pairs each
 * constant's name as text with its address, and searches that table from the front by bit or by
 * name.
 */
#include "client/protocol/LockedFeatures.h"

namespace zantalia {

// With constinit the values are fixed at compile time, so initializers in other files can use
// them.
#define LOCKED_FEATURE(name, level, bit) constinit const LockedFeatures LockedFeatures::name{level, bit};
#include "client/protocol/LockedFeatures.def"
#undef LOCKED_FEATURE

namespace {

constexpr std::pair<std::string_view, const LockedFeatures*> kLockedFeatures[] = {
#define LOCKED_FEATURE(name, level, bit) {#name, &LockedFeatures::name},
#include "client/protocol/LockedFeatures.def"
#undef LOCKED_FEATURE
};

}  // namespace

const LockedFeatures* LockedFeatures::fromValue(Long value) {
    for (auto [name, feature] : kLockedFeatures) {
        if (feature->value_ == value) return feature;
    }
    return nullptr;
}

const LockedFeatures* LockedFeatures::fromName(std::string_view wanted) {
    for (auto [name, feature] : kLockedFeatures) {
        if (name == wanted) return feature;
    }
    return nullptr;
}

}  // namespace zantalia

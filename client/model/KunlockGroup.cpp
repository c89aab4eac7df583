/*
 * Defines the two ways of unlocking casino games and finds one by its number.
 */
#include "client/model/KunlockGroup.h"

namespace zantalia {

constinit const KunlockGroup KunlockGroup::AllUnlocked{0};
constinit const KunlockGroup KunlockGroup::ByLevel{1};

const KunlockGroup& KunlockGroup::fromValue(std::int64_t value) {
    return lookup<KunlockGroup>(value, {&AllUnlocked, &ByLevel});
}

}  // namespace zantalia

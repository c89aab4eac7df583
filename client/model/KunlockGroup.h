#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// How casino games unlock for a player.
class KunlockGroup : public Kenum {
public:
    using Kenum::Kenum;
    static const KunlockGroup AllUnlocked, ByLevel;
    static const KunlockGroup& fromValue(std::int64_t value);
    int value() const { return int(number()); }
};

}  // namespace zantalia

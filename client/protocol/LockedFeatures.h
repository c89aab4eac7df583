#pragma once
#include <string_view>

#include "client/protocol/Long.h"

namespace zantalia {

constexpr int kLevelCap = 150;  // the highest one

// Features that unlock at a player's level, each with its bit in the player's set of locked features.
class LockedFeatures {
public:
#define LOCKED_FEATURE(name, level, bit) static const LockedFeatures name;
#include "client/protocol/LockedFeatures.def"
#undef LOCKED_FEATURE

    constexpr LockedFeatures(int level, int bit) : level_(level), value_(Long::from64(std::int64_t(1) << bit)) {}
    LockedFeatures(const LockedFeatures&) = delete;

    // None when the value is not one feature's bit.
    static const LockedFeatures* fromValue(Long value);
    // "kPier", as places name their lock.
    static const LockedFeatures* fromName(std::string_view name);

    Long getDbValue() const { return value_; }
    int getLevelRequired() const { return level_; }
    bool isLocked(Long dbValue) const { return dbValue.and_(value_) == value_; }

private:
    int level_;
    Long value_;
};

}  // namespace zantalia

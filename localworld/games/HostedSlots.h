#pragma once
#include <string>

#include "localworld/games/SlotRules.h"

namespace localworld {

// The texts that a slot game of others gets from its server. They are written as web forms; the program hands them on
// unread.
class HostedSlots {
public:
    static std::string details(const SlotRules& rules, const std::string& bets);
    // `left` free spins follow. The balance counts hundreds of coins.
    static std::string result(const SlotRules& rules, const SlotRules::Spin& spin, std::int64_t won, int left,
                              std::int64_t coins);
    // Of a bonus round. `fMore`: it may be doubled.
    static std::string bonus(std::int64_t won, bool fMore);
};

}  // namespace localworld

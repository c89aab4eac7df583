#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "client/model/Item.h"
#include "runtime/Xml.h"

namespace zantalia {

// One kind of egg: what the garden's rules say of it, and what its owner has made of it.
class EggStats {
public:
    static constexpr std::uint32_t kMostHatched = (1 << 14) - 1, kMostProfit = (1 << 18) - 1;

    void readFromXML(const runtime::Xml& egg);
    std::string getName() const { return item_ ? item_->getName() : ""; }
    std::int64_t getExp() const { return std::int64_t(numHatched_) * expPoints_; }
    void addHatched() { numHatched_ = std::min(numHatched_ + 1, kMostHatched); }
    void addProfit(int profit) {
        profit_ = std::uint32_t(std::clamp<std::int64_t>(std::int64_t(profit_) + profit, 0, kMostProfit));
    }
    bool isGemEgg() const { return item_ && item_->isGems(); }
    bool isBonusEgg() const { return fBonus_; }
    // Both counters in one number, as the server keeps them. They only grow.
    std::int32_t packed() const { return std::int32_t(profit_ << 14 | numHatched_); }
    void setPacked(int value);

    int itemid_ = 0;
    Ref<Item> item_;
    std::string url_, urlHatchling_, unlockText_, sound_;
    int levelRequired_ = 1;
    bool isLocked_ = false;
    std::map<int, std::uint32_t> hatchesRequired_;  // of other kinds
    int expPoints_ = 0;
    std::uint32_t numHatched_ = 0, profit_ = 0;

private:
    bool fBonus_ = false;
};

}  // namespace zantalia

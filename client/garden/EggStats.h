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
    std::string getName() const { return m_item ? m_item->getName() : ""; }
    std::int64_t getExp() const { return std::int64_t(m_numHatched) * m_expPoints; }
    void addHatched() { m_numHatched = std::min(m_numHatched + 1, kMostHatched); }
    void addProfit(int profit) {
        m_profit = std::uint32_t(std::clamp<std::int64_t>(std::int64_t(m_profit) + profit, 0, kMostProfit));
    }
    bool isGemEgg() const { return m_item && m_item->isGems(); }
    bool isBonusEgg() const { return m_fBonus; }
    // Both counters in one number, as the server keeps them. They only grow.
    std::int32_t packed() const { return std::int32_t(m_profit << 14 | m_numHatched); }
    void setPacked(std::int32_t value);

    std::int32_t m_itemid = 0;
    Ref<Item> m_item;
    std::string m_url, m_urlHatchling, m_unlockText, m_sound;
    int m_levelRequired = 1;
    bool m_isLocked = false;
    std::map<std::int32_t, std::uint32_t> m_hatchesRequired;  // of other kinds
    int m_expPoints = 0;
    std::uint32_t m_numHatched = 0, m_profit = 0;

private:
    bool m_fBonus = false;
};

}  // namespace zantalia

#pragma once
#include <limits>

#include "client/model/Item.h"

namespace zantalia {

// A move, emote or throwable as the action bar offers it, with how many the player holds.
class ActionItem : public runtime::Shared {
public:
    static constexpr std::int32_t kUnlimited = std::numeric_limits<std::int32_t>::max();

    // `buyQuantity` is what one purchase brings: by default 1 move, or 5 of anything else.
    explicit ActionItem(Ref<Item> item, std::int32_t buyQuantity = -1);

    const Ref<Item>& getItem() const { return m_item; }
    std::int32_t getItemID() const { return m_item->getItemID(); }
    void setCount(std::int32_t count) { m_count = count; }
    std::int32_t add(std::int32_t count) { return m_count += count; }
    std::int32_t getStoredCount() const { return m_count; }
    std::int32_t getBuyQuantity() const { return m_buyQuantity; }
    bool isMove() const { return m_item->getCategory() == Item::kCategoryAnimation; }
    bool hasFiniteQuantity() const { return !isMove() && m_buyQuantity != 0; }

private:
    Ref<Item> m_item;
    std::int32_t m_count = 0;
    std::int32_t m_buyQuantity;
};

}  // namespace zantalia

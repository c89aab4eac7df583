#include "client/menus/ActionItem.h"

namespace zantalia {

ActionItem::ActionItem(Ref<Item> item, std::int32_t buyQuantity) : m_item(std::move(item)), m_buyQuantity(buyQuantity) {
    const bool fFree = m_item->getBuyPriceCoins() == 0 && m_item->getBuyPriceGems() == 0;
    if (fFree) {
        m_count = kUnlimited;
        m_buyQuantity = 0;
    } else if (buyQuantity == -1) {
        m_buyQuantity = isMove() ? 1 : 5;
    }
}

}  // namespace zantalia

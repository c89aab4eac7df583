#include "client/condo/FurnitureItem.h"

#include <cmath>

#include "client/boot/Interface.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/diag/Output.h"
#include "client/diag/SpriteOutput.h"
#include "client/model/Item.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::make;
using runtime::Xml;

Ref<FurnitureItem> FurnitureItem::fromRecord(const FurnitureRecord& record) {
    auto item = make<FurnitureItem>();
    static_cast<FurnitureRecord&>(*item) = record;
    item->m_baseURL.insert(0, Interface::imagePathOffset());
    item->update();
    item->setStatusDoNotUse(item->m_status);
    return item;
}

FurnitureRecord FurnitureItem::toRecord() const {
    FurnitureRecord record = *this;
    record.m_baseURL.erase(0, Interface::imagePathOffset().size());
    return record;
}

Ref<FurnitureItem> FurnitureItem::readFromXML(const Xml& element) {
    auto item = make<FurnitureItem>();
    item->m_baseURL = Interface::imagePathOffset() + element["url"];
    item->m_a = HelperNumber::toInt32(element.number("a", 0));
    item->m_b = HelperNumber::toInt32(element.number("b", 0));
    item->m_c = HelperNumber::toInt32(element.number("c", 0));
    item->m_facing = element.integer("facing");
    item->m_state = std::uint32_t(element.integer("state"));
    item->m_location = element["location"];
    item->m_type = element["type"];
    item->m_subtype = element["subtype"];
    item->m_status = element["status"];
    item->update();
    item->setStatusDoNotUse(item->m_status);
    return item;
}

Ref<FurnitureItem> FurnitureItem::fromItem(const Item& from) {
    auto item = make<FurnitureItem>();
    item->m_itemID = from.m_ItemID;
    item->m_baseURL = from.m_URL;
    item->m_location = from.m_Location;
    item->m_rank = from.m_Rank;
    item->m_name = from.getName();
    item->m_type = from.m_Type;
    item->m_subtype = from.m_Subtype;
    item->m_timeAdded = from.m_Added;
    item->m_sellPrice = from.m_SellPriceCoins;
    item->m_duration = std::uint32_t(std::max(0, from.m_DurationInSeconds));
    item->m_buyPriceCoins = from.m_BuyPriceCoins;
    item->m_buyPriceGems = from.m_BuyPriceGems;
    item->setStatusDoNotUse(from.m_Status);
    return item;  // just bought: not saved yet, so the next save tells of it
}

Xml FurnitureItem::toXML() const {
    Xml element = Xml::make("Item");
    element.set("url", m_baseURL.substr(std::min(m_baseURL.size(), Interface::imagePathOffset().size())));
    element.set("a", m_a).set("b", m_b).set("c", m_c).set("facing", m_facing).set("state", double(m_state));
    element.set("status", m_status).set("location", m_location);
    if (!m_type.empty()) element.set("type", m_type);
    if (!m_subtype.empty()) element.set("subtype", m_subtype);
    return element;
}

Ref<Item> FurnitureItem::toItem() const {
    auto item = make<Item>(m_itemID);
    item->m_Category = Item::kCategoryFurniture;
    item->m_Rank = m_rank;
    item->setNameBase(getName().toString());
    item->m_Subtype = m_subtype;
    item->m_Location = m_location;
    item->m_Type = m_type;
    item->setStatus(m_status);
    item->m_SellPriceCoins = m_sellPrice;
    item->m_URL = m_baseURL;
    item->m_BuyPriceGems = m_buyPriceGems;
    return item;
}

void FurnitureItem::update() {
    m_originalStatus = m_status;
    m_saved = present();
}

bool FurnitureItem::hasChanged() const {
    return m_originalStatus != kSell && (m_status != m_originalStatus || present() != m_saved);
}

bool FurnitureItem::equals(const FurnitureItem& other) const {
    return m_status == other.m_status && m_rank == other.m_rank && m_itemID == other.m_itemID &&
           present() == other.present();
}

void FurnitureItem::copyFrom(const FurnitureItem& other) {
    const FurnitureRecord own = *this;
    static_cast<FurnitureRecord&>(*this) = other;
    m_timeAdded = own.m_timeAdded;
    m_upgradeItemID = own.m_upgradeItemID;
    m_duration = own.m_duration;
    m_buyPriceCoins = own.m_buyPriceCoins;
}

void FurnitureItem::setStatusDoNotUse(const std::string& status) {
    m_status = status == kHome || status == kSell ? status : kAttic;
}

// Creatures and nests live in the garden, by rules of their own. A pack of music plays in every room.
bool FurnitureItem::shouldPlaceInRoom(std::int32_t room) const {
    if (isHatchling() || (isNest() && room != kGardenRoom)) return false;
    return (m_status == kHome && (m_room == room || m_location == "view")) || isStereoMusic();
}

void FurnitureItem::setScaleAdjust(double adjust) {
    const auto tenths = std::uint32_t(HelperNumber::toInt32(std::round(adjust * 10)));
    m_facing = std::int32_t((std::uint32_t(m_facing) & 0xF000000Fu) | (tenths & 0xFFFFFFu) << 4);
}

void FurnitureItem::setPlaneIndex(int plane) {
    m_facing = std::int32_t((std::uint32_t(m_facing) & 0x0FFFFFFFu) | std::uint32_t(plane) << 28);
}

std::array<int, FurnitureItem::kSeats> FurnitureItem::getSlots() const {
    std::array<int, kSeats> slots;
    for (int i = 0; i < kSeats; ++i) slots[std::size_t(i)] = int(m_state >> (i * kSlotBits)) & 63;
    return slots;
}

void FurnitureItem::setSlots(std::span<const int> slots) {
    m_state = 0;
    for (std::size_t i = 0; i < std::min(slots.size(), std::size_t(kSeats)); ++i) {
        if (slots[i] >= 0 && slots[i] < 1 << kSlotBits) {
            m_state |= std::uint32_t(slots[i]) << (i * kSlotBits);
        } else if (SpriteOutput::enabled()) {
            Output::warn("invalid slot " + std::to_string(slots[i]));
        }
    }
}

}  // namespace zantalia

#include "client/condo/FurnitureItem.h"

#include <cmath>

#include "client/boot/Interface.h"
#include "client/core/text/HelperNumber.h"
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
    item->baseURL_.insert(0, Interface::imagePathOffset());
    item->update();
    item->setStatusDoNotUse(item->status_);
    return item;
}

FurnitureRecord FurnitureItem::toRecord() const {
    FurnitureRecord record = *this;
    record.baseURL_.erase(0, Interface::imagePathOffset().size());
    return record;
}

Ref<FurnitureItem> FurnitureItem::readFromXML(const Xml& element) {
    auto item = make<FurnitureItem>();
    item->baseURL_ = Interface::imagePathOffset() + element["url"];
    item->a_ = HelperNumber::toInt32(element.number("a", 0));
    item->b_ = HelperNumber::toInt32(element.number("b", 0));
    item->c_ = HelperNumber::toInt32(element.number("c", 0));
    item->facing_ = element.integer("facing");
    item->state_ = std::uint32_t(element.integer("state"));
    item->location_ = element["location"];
    item->type_ = element["type"];
    item->subtype_ = element["subtype"];
    item->status_ = element["status"];
    item->update();
    item->setStatusDoNotUse(item->status_);
    return item;
}

Ref<FurnitureItem> FurnitureItem::fromItem(const Item& from) {
    auto item = make<FurnitureItem>();
    item->itemID_ = from.itemID_;
    item->baseURL_ = from.url_;
    item->location_ = from.location_;
    item->rank_ = from.rank_;
    item->name_ = from.getNameBase();
    item->type_ = from.type_;
    item->subtype_ = from.subtype_;
    item->timeAdded_ = from.added_;
    item->sellPrice_ = from.sellPriceCoins_;
    item->duration_ = std::uint32_t(std::max(0, from.durationInSeconds_));
    item->buyPriceCoins_ = from.buyPriceCoins_;
    item->buyPriceGems_ = from.buyPriceGems_;
    item->setStatusDoNotUse(from.status_);
    return item;  // just bought: not saved yet, so the next save tells of it
}

Xml FurnitureItem::toXML() const {
    Xml element = Xml::make("Item");
    element.set("url", baseURL_.substr(std::min(baseURL_.size(), Interface::imagePathOffset().size())));
    element.set("a", a_).set("b", b_).set("c", c_).set("facing", facing_).set("state", double(state_));
    element.set("status", status_).set("location", location_);
    if (!type_.empty()) element.set("type", type_);
    if (!subtype_.empty()) element.set("subtype", subtype_);
    return element;
}

Ref<Item> FurnitureItem::toItem() const {
    auto item = make<Item>(itemID_);
    item->category_ = Item::kCategoryFurniture;
    item->rank_ = rank_;
    item->setNameBase(name_);
    item->subtype_ = subtype_;
    item->location_ = location_;
    item->type_ = type_;
    item->setStatus(status_);
    item->sellPriceCoins_ = sellPrice_;
    item->url_ = baseURL_;
    item->buyPriceGems_ = buyPriceGems_;
    return item;
}

void FurnitureItem::update() {
    originalStatus_ = status_;
    saved_ = present();
}

bool FurnitureItem::hasChanged() const {
    return originalStatus_ != kSell && (status_ != originalStatus_ || present() != saved_);
}

bool FurnitureItem::equals(const FurnitureItem& other) const {
    return status_ == other.status_ && rank_ == other.rank_ && itemID_ == other.itemID_ && present() == other.present();
}

void FurnitureItem::copyFrom(const FurnitureItem& other) {
    const FurnitureRecord own = *this;
    static_cast<FurnitureRecord&>(*this) = other;
    timeAdded_ = own.timeAdded_;
    upgradeItemID_ = own.upgradeItemID_;
    duration_ = own.duration_;
    buyPriceCoins_ = own.buyPriceCoins_;
}

void FurnitureItem::setStatusDoNotUse(const std::string& status) {
    status_ = status == kHome || status == kSell ? status : kAttic;
}

// Creatures and nests live in the garden, by rules of their own. A pack of music plays in every room.
bool FurnitureItem::shouldPlaceInRoom(int room) const {
    if (isHatchling() || (isNest() && room != kGardenRoom)) return false;
    return (status_ == kHome && (room_ == room || location_ == "view")) || isStereoMusic();
}

void FurnitureItem::setScaleAdjust(double adjust) {
    const auto tenths = std::uint32_t(HelperNumber::toInt32(std::round(adjust * 10)));
    facing_ = std::int32_t((std::uint32_t(facing_) & 0xF000000Fu) | (tenths & 0xFFFFFFu) << 4);
}

void FurnitureItem::setPlaneIndex(int plane) {
    facing_ = std::int32_t((std::uint32_t(facing_) & 0x0FFFFFFFu) | std::uint32_t(plane) << 28);
}

std::array<int, FurnitureItem::kSeats> FurnitureItem::getSlots() const {
    std::array<int, kSeats> slots;
    for (int i = 0; i < kSeats; ++i) slots[std::size_t(i)] = int(state_ >> (i * kSlotBits)) & 63;
    return slots;
}

void FurnitureItem::setSlots(std::span<const int> slots) {
    state_ = 0;
    for (std::size_t i = 0; i < std::min(slots.size(), std::size_t(kSeats)); ++i) {
        if (slots[i] >= 0 && slots[i] < 1 << kSlotBits) {
            state_ |= std::uint32_t(slots[i]) << (i * kSlotBits);
        } else if (SpriteOutput::enabled()) {
            Output::warn("invalid slot " + std::to_string(slots[i]));
        }
    }
}

}  // namespace zantalia

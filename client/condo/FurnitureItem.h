#pragma once
#include <array>
#include <cstdint>
#include <limits>
#include <span>
#include <string>

#include "client/condo/HomeMessages.h"
#include "client/core/helpers/Position.h"
#include "client/core/localization/LString.h"
#include "runtime/Ref.h"

namespace runtime {
class Xml;
}

namespace zantalia {

class Item;
using runtime::Ref;

// One piece of furniture that a home holds: which owned thing it is (its rank), where it stands and how it is turned.
// It remembers what was last saved, so that only changes travel.
class FurnitureItem : public runtime::Shared, public FurnitureRecord {
public:
    static constexpr const char* kAttic = "a";  // owned, not placed
    static constexpr const char* kHome = "h";
    static constexpr const char* kSell = "s";
    static constexpr int kGardenRoom = 1;
    static constexpr int kSeats = 5, kSlotBits = 6;  // in the state word

    static Ref<FurnitureItem> fromRecord(const FurnitureRecord& record);
    FurnitureRecord toRecord() const;
    static Ref<FurnitureItem> readFromXML(const runtime::Xml& element);  // built into the room
    static Ref<FurnitureItem> fromItem(const Item& item);                // just bought
    runtime::Xml toXML() const;
    Ref<Item> toItem() const;

    void update();  // what is now counts as saved
    bool hasChanged() const;
    bool equals(const FurnitureItem& other) const;
    void copyFrom(const FurnitureItem& other);

    bool isSold() const { return m_status == kSell; }
    bool isGift() const { return m_giftedFrom != 0; }
    std::int32_t getGiftGiver() const { return m_giftedFrom; }
    bool isGiftItem() const { return m_subtype == "gift"; }
    bool isHatchling() const { return m_subtype == "hatc" || m_subtype == "egg"; }
    bool isNest() const { return m_subtype == "nest"; }
    static constexpr std::uint32_t kFirstRank = 3;  // below it a nest's state is a word
    bool isFull() const { return isNest() && m_state >= kFirstRank; }
    bool isFlower() const { return m_subtype == "flwr"; }
    bool isTheme() const { return m_subtype == "them" || m_baseURL.find("theme") != std::string::npos; }
    bool isTexture() const { return m_subtype == "wall" || m_subtype == "floo" || m_subtype == "pane"; }
    bool isStereoMusic() const { return m_type == "musi"; }
    bool sittable() const { return m_location == "seat"; }
    bool canInspect() const { return m_itemID != 0 && !isGiftItem(); }
    bool canPlaceAsGift() const { return !isTheme() && !isTexture(); }
    bool shouldPlaceInRoom(std::int32_t room) const;

    const std::string& getBaseURL() const { return m_baseURL; }
    FString getName() const { return LS(m_name); }
    Position getPosition() const { return {double(m_a), double(m_b), double(m_c)}; }
    std::uint32_t getState() const { return m_state; }
    void setState(std::uint32_t state) { m_state = state; }
    bool isOn() const { return m_state & 1; }
    std::int32_t getRoom() const { return m_room; }
    void setRoom(std::int32_t room) { m_room = room; }
    void enableEdit(bool fEnable) { m_canEdit = fEnable; }
    bool canEdit() const { return m_canEdit; }
    void setStatusDoNotUse(const std::string& status);  // anything unknown is the attic

    // The facing word: 4 bits view, 24 bits scale in tenths beside the piece's own, 4 bits wall plane.
    int getView() const { return m_facing & 15; }
    void setView(int view) { m_facing = std::int32_t((std::uint32_t(m_facing) & ~15u) | std::uint32_t(view)); }
    double getScaleAdjust() const { return double(std::int32_t(std::uint32_t(m_facing) << 4) >> 8) / 10; }
    void setScaleAdjust(double adjust);
    int getPlaneIndex() const { return int(std::uint32_t(m_facing) >> 28); }
    void setPlaneIndex(int plane);

    // Seats share the state word: 6 bits each for the number of the room's slot.
    std::array<int, kSeats> getSlots() const;
    void setSlots(std::span<const int> slots);

    std::string m_originalStatus;

private:
    struct Saved {
        std::int32_t a = 0, b = 0, c = 0, facing = 0, room = 0;
        std::uint32_t state = 0;
        bool operator==(const Saved&) const = default;
    };
    Saved present() const { return {m_a, m_b, m_c, m_facing, m_room, m_state}; }

    Saved m_saved;
    bool m_canEdit = false;
};

}  // namespace zantalia

#pragma once
#include <array>
#include <cstdint>
#include <limits>
#include <span>
#include <string>

#include "client/condo/HomeMessages.h"
#include "client/core/localization/LString.h"
#include "client/rooms/Position.h"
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

    bool isSold() const { return status_ == kSell; }
    bool isGift() const { return giftedFrom_ != 0; }
    int getGiftGiver() const { return giftedFrom_; }
    bool isGiftItem() const { return subtype_ == "gift"; }
    bool isHatchling() const { return subtype_ == "hatc" || subtype_ == "egg"; }
    bool isNest() const { return subtype_ == "nest"; }
    static constexpr std::uint32_t kFirstRank = 3;  // below it a nest's state is a word
    bool isFull() const { return isNest() && state_ >= kFirstRank; }
    bool isFlower() const { return subtype_ == "flwr"; }
    bool isTheme() const { return subtype_ == "them" || baseURL_.find("theme") != std::string::npos; }
    bool isTexture() const { return subtype_ == "wall" || subtype_ == "floo" || subtype_ == "pane"; }
    bool isStereoMusic() const { return type_ == "musi"; }
    bool sittable() const { return location_ == "seat"; }
    bool canInspect() const { return itemID_ != 0 && !isGiftItem(); }
    bool canPlaceAsGift() const { return !isTheme() && !isTexture(); }
    bool shouldPlaceInRoom(int room) const;

    const std::string& getBaseURL() const { return baseURL_; }
    FString getName() const { return LS(name_); }
    Position getPosition() const { return {double(a_), double(b_), double(c_)}; }
    std::uint32_t getState() const { return state_; }
    void setState(std::uint32_t state) { state_ = state; }
    bool isOn() const { return state_ & 1; }
    int getRoom() const { return room_; }
    void setRoom(int room) { room_ = room; }
    void enableEdit(bool fEnable) { canEdit_ = fEnable; }
    bool canEdit() const { return canEdit_; }
    void setStatusDoNotUse(const std::string& status);  // anything unknown is the attic

    // The facing word: 4 bits view, 24 bits scale in tenths beside the piece's own, 4 bits wall plane.
    int getView() const { return facing_ & 15; }
    void setView(int view) { facing_ = std::int32_t((std::uint32_t(facing_) & ~15u) | std::uint32_t(view)); }
    double getScaleAdjust() const { return double(std::int32_t(std::uint32_t(facing_) << 4) >> 8) / 10; }
    void setScaleAdjust(double adjust);
    int getPlaneIndex() const { return int(std::uint32_t(facing_) >> 28); }
    void setPlaneIndex(int plane);

    // Seats share the state word: 6 bits each for the number of the room's slot.
    std::array<int, kSeats> getSlots() const;
    void setSlots(std::span<const int> slots);

    std::string originalStatus_;

private:
    struct Saved {
        int a = 0, b = 0, c = 0, facing = 0, room = 0;
        std::uint32_t state = 0;
        bool operator==(const Saved&) const = default;
    };
    Saved present() const { return {a_, b_, c_, facing_, room_, state_}; }

    Saved saved_;
    bool canEdit_ = false;
};

}  // namespace zantalia

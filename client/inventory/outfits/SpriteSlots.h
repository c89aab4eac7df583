#pragma once
#include <functional>

#include "client/core/data_structures/Value.h"
#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

enum class Kslot { Empty, Locked, UsedCondo, UsedClothing };
constexpr bool fOccupied(Kslot kslot) { return kslot == Kslot::UsedCondo || kslot == Kslot::UsedClothing; }

class EventSlotAction : public runtime::Event {
public:
    static constexpr char SAVE[] = "slot_save", DELETE[] = "slot_delete", USE[] = "slot_use";
    EventSlotAction(runtime::EventType type, int slot, Value data = {}, std::string name = {})
        : Event(type), islot(slot), oData(std::move(data)), name(std::move(name)) {}
    std::unique_ptr<Event> clone() const override {
        return std::make_unique<EventSlotAction>(type(), islot, oData, name);
    }

    int islot;
    Value oData;       // that came with the tile
    std::string name;  // of what is saved
};

// A tile of a grid: what is kept there, and a cross that removes it.
class SpriteSlot : public runtime::Sprite {
public:
    struct Content {
        Kslot kslot = Kslot::Empty;
        Ref<runtime::DisplayObject> dobIcon = {};
        std::string name = {};
        Value oData = {};
    };
    SpriteSlot(int width, int height, Content content, const runtime::Callback<void()>& onDelete);

    const Content content;
    static constexpr int kNameHeight = 20;  // below the picture
};

// A grid of numbered places where things can be kept: asks for their names and before one is deleted, and raises
// EventSlotAction. It talks to no server.
class SpriteSlots : public runtime::Sprite {
public:
    struct Options {
        int width = 0, ccolumn = 2;
        int cslotAvailable = 0, cslotLocked = 0;
        std::function<FString(int islot)> saveText, deleteText;
        std::function<bool()> canSave = {};  // says why not
    };
    explicit SpriteSlots(Options options);

    void setSlot(int islot, SpriteSlot::Content content);
    void saveSlot(int islot);
    bool hasSlotForName(std::string_view name) const;
    std::optional<std::string> getOutfitName(int islot) const;
    // Whether it shows the icon called "default", also in the place of a picture that can't be had.
    bool isDefaultImage(int islot) const;
    bool isEmpty(int islot) const { return rgspriteSlot_.at(std::size_t(islot))->content.kslot == Kslot::Empty; }
    int pictureSize() const { return dySlot_ - SpriteSlot::kNameHeight - 4; }  // that fits over a name
    int cslot() const { return int(rgspriteSlot_.size()); }

protected:
    static constexpr int duSpacing = 5;
    Ref<SpriteSlot> makeSlot(int islot, SpriteSlot::Content content);
    void layoutTiles(const std::vector<Ref<SpriteSlot>>& tiles, int x, int y, int width);

    const Options options_;
    const int dxSlot_, dySlot_;
    std::vector<Ref<SpriteSlot>> rgspriteSlot_;  // by slot; none where nothing was set

private:
    void onTile(int islot);
    void onName(int islot, const std::string& name);
    void askToDelete(int islot);
};

// Shows only what is kept, the highest rank first.
class SpriteActiveSlots : public SpriteSlots {
public:
    explicit SpriteActiveSlots(Options options) : SpriteSlots(std::move(options)) {}

    void setRankedSlot(double slotRank, int islot, SpriteSlot::Content content);
    void layoutSlots();
    void purge();

private:
    std::vector<std::pair<double, int>> ranked_;  // rank and slot
};

}  // namespace zantalia

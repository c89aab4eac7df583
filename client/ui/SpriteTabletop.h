#pragma once
#include "client/ui/Dragger.h"
#include "client/ui/ToolTip.h"
#include "runtime/InputEvents.h"

namespace zantalia {

// What the user did to an object on a table.
class EventTableItemChange : public runtime::Event {
public:
    static constexpr char ITEM_CHANGE[] = "event_table_item_change";
    struct Change {
        bool fPosition = false, fScale = false, fRotation = false, fBringToTop = false;
    };
    EventTableItemChange(Ref<runtime::DisplayObject> changed, const Change& change)
        : Event(ITEM_CHANGE), sprite(std::move(changed)), change(change) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventTableItemChange>(sprite, change); }

    const Ref<runtime::DisplayObject> sprite;
    const Change change;
};

// A surface on which things lie freely, above one another. The user picks one by a press and drags it; its handle and
// the arrow keys turn it and make it larger. Raises EventTableItemChange.
class SpriteTabletop : public runtime::Sprite {
public:
    SpriteTabletop(int width, int height, std::uint32_t colorBackground = Colors::White, double alphaBackground = 1);

    void addSprite(const Ref<runtime::DisplayObject>& sprite, const FString& tooltipText = {});  // on top
    std::vector<Ref<runtime::DisplayObject>> getSprites() const;                                 // from the lowest
    // Before things are added: what comes while it is off is never dragged.
    void enableSelection(bool fEnable);
    void select(const Ref<runtime::DisplayObject>& sprite);  // or none

    double width() const override { return width_; }
    double height() const override { return height_; }

private:
    using Change = EventTableItemChange::Change;
    runtime::Rect edges() const;  // in stage2d
    void addDragger(runtime::DisplayObject& sprite);
    void onDrag(EventDrag& event);
    void onStage(bool fHere);
    void onPress(runtime::MouseEvent& event);
    void onKey(runtime::KeyboardEvent& event);
    void makeHandle();
    void placeHandle();
    void onHandle();
    runtime::Point handleFromMiddle() const;
    void change(Change change);
    void showTooltip(runtime::DisplayObject& sprite, const FString& text);
    void raise(const Ref<runtime::DisplayObject>& sprite, const Change& change);

    const int width_, height_;
    bool fSelectionEnabled_ = true;
    Ref<runtime::Sprite> items_;
    Ref<runtime::DisplayObject> selected_;
    Ref<runtime::Sprite> handle_;  // of the selected one
    runtime::Point grabbed_;       // from the middle to the handle, and what the thing was like then
    double grabbedScale_ = 1, grabbedRotation_ = 0;
    Ref<ToolTip> tooltip_;
    std::vector<Ref<Dragger>> draggers_;
};

}  // namespace zantalia

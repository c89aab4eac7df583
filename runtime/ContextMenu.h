#pragma once
#include "runtime/DisplayObject.h"

namespace runtime {

// "menuSelect" at the menu before it opens, "menuItemSelect" at an item that was chosen.
class ContextMenuEvent : public Event {
public:
    ContextMenuEvent(EventType type, Ref<DisplayObject> mouseTarget)
        : Event(type), mouseTarget_(std::move(mouseTarget)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ContextMenuEvent>(type(), mouseTarget_); }

    DisplayObject* mouseTarget() const { return mouseTarget_.get(); }  // under the pointer when the menu opened

private:
    Ref<DisplayObject> mouseTarget_;
};

class ContextMenuItem : public EventDispatcher {
public:
    explicit ContextMenuItem(std::string caption, bool fSeparatorBefore = false)
        : caption_(std::move(caption)), fSeparatorBefore_(fSeparatorBefore) {}

    const std::string& caption() const { return caption_; }
    void setCaption(std::string caption) { caption_ = std::move(caption); }
    bool separatorBefore() const { return fSeparatorBefore_; }
    bool enabled() const { return fEnabled_; }
    void setEnabled(bool fEnabled) { fEnabled_ = fEnabled; }
    bool visible() const { return fVisible_; }
    void setVisible(bool fVisible) { fVisible_ = fVisible; }

private:
    std::string caption_;
    bool fSeparatorBefore_;
    bool fEnabled_ = true;
    bool fVisible_ = true;
};

// A short list of actions at the pointer. DisplayObject::setContextMenu gives an object one.
class ContextMenu : public EventDispatcher {
public:
    std::vector<Ref<ContextMenuItem>>& items() { return items_; }
    void open(Stage& stage, Point at, Ref<DisplayObject> target);

private:
    std::vector<Ref<ContextMenuItem>> items_;
};

}  // namespace runtime

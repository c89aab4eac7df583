#pragma once
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

class EventListboxSelectionChanged : public runtime::Event {
public:
    EventListboxSelectionChanged(Ref<runtime::DisplayObject> lbitemSelectionOld,
                                 Ref<runtime::DisplayObject> lbitemSelectionNew)
        : Event("selected_lbitem_changed"),
          lbitemSelectionOld(std::move(lbitemSelectionOld)),
          lbitemSelectionNew(std::move(lbitemSelectionNew)) {}
    std::unique_ptr<Event> clone() const override {
        return std::make_unique<EventListboxSelectionChanged>(lbitemSelectionOld, lbitemSelectionNew);
    }
    const Ref<runtime::DisplayObject> lbitemSelectionOld, lbitemSelectionNew;  // either may be none
};

// Display objects below one another, one of which may be selected by a press.
class SpriteListbox : public ScrollableTabPane {
public:
    static constexpr char SELECTED_ITEM_CHANGED[] = "selected_lbitem_changed";
    static constexpr char CONTENTS_CHANGED[] = "contents_changed";

    // It always has a scroll bar, and scrolls down.
    SpriteListbox(int width, int height, Options options);
    SpriteListbox(int width, int height) : SpriteListbox(width, height, Options()) {}

    void insertItem(const Ref<DisplayObject>& lbitem, int index);
    void addItem(const Ref<DisplayObject>& lbitem) { insertItem(lbitem, itemCount()); }
    void removeItem(const Ref<DisplayObject>& lbitem, bool fAutoSelectNextItem = true);
    void removeAllItems();
    // The new one takes over the place and the selection.
    void replaceItem(const Ref<DisplayObject>& lbitemOld, const Ref<DisplayObject>& lbitemNew,
                     bool fUpdateScrollbar = true);
    void selectItem(const Ref<DisplayObject>& lbitem);  // none clears the selection
    runtime::Sprite* getItems() const { return contents_.get(); }
    DisplayObject* getItemAt(int ilbitem) const;
    int getItemIndex(const DisplayObject* lbitem) const { return contents_->childIndex(lbitem); }
    int itemCount() const { return contents_->numChildren(); }
    void setScrollPosByPct(double pct) { scroller_->setPctScroll(pct); }
    void repositionItems();  // after their heights changed

    Ref<DisplayObject> lbitemSelected;

private:
    void watch(DisplayObject& lbitem, bool fWatch);
    void onTap(runtime::Event& event);
    void stackFrom(int index);
    void updateHeight();
    int checkedIndex(const DisplayObject* lbitem) const;
};

}  // namespace zantalia

#pragma once
#include <set>

#include "client/core/localization/LocaleTextField.h"
#include "client/directory/CondoModel.h"
#include "client/ui/StepScrollBar.h"

namespace zantalia {

// A list of the directory as a row that one turns through, a step of the scroll bar for each entry. It keeps what is
// near, and asks for what it misses. Raises CoverFlowEvent.
class CoverFlowPages : public runtime::Sprite {
public:
    // None: the list is being asked for, and what there was is gone.
    void setData(const Ref<DirectoryList>& dataProvider);
    void gotoMe();

protected:
    // `seen`: how many are seen side by side.
    CoverFlowPages(int seen, double left, int length, const char* emptyText);

    const DirectoryEntry& entry(int position) const { return *dataProvider_->items[std::size_t(position)]; }
    const Ref<DirectoryList>& dataProvider() const { return dataProvider_; }
    void addDragArea(runtime::DisplayObject& area) { scrollbar_->addDragArea(area); }
    int position() const { return scrollbar_->getIndexedPosition(); }
    void setPosition(int position) { scrollbar_->setIndexedPosition(position); }
    using DisplayObject::setPosition;

    virtual void renderPlane(int position) = 0;
    virtual void removePlane(int position) = 0;
    // `fThere`: the entries around it have come.
    virtual void shiftToItem(int position, bool fThere) = 0;

private:
    static constexpr int kDataPageSize = 10;  // entries that come and go together
    void renderActiveDataPages();

    const int seen_;
    Ref<DirectoryList> dataProvider_;
    std::set<int> shown_;
    Ref<StepScrollBar> scrollbar_;
    Ref<LocaleTextField> tfEmpty_;
    Ref<runtime::DisplayObject> loading_;
};

class CoverFlowEvent : public runtime::Event {
public:
    static constexpr char ITEM_CLICK[] = "itemClick", MORE_DATA[] = "moreData";

    CoverFlowEvent(const char* type, int dpItemIndex, bool fPaneClick = true)
        : Event(type), dpItemIndex(dpItemIndex), fPaneClick(fPaneClick) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<CoverFlowEvent>(*this); }

    const int dpItemIndex;
    const bool fPaneClick;  // false: what is told about it was clicked
};

}  // namespace zantalia

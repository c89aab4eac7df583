/*
 * Stacks items in one column and keeps track of the selected one. The children of contents_ are
 * the list itself, so their order gives the indexes and their heights give the positions.
 * Insertions and removals adjust the click listener, restack from the changed index, update the
 * scroll bar and then announce the change. A click runs through onTap to selectItem, which raises
 * the selection event.
 */
#include "client/ui/SpriteListbox.h"

#include <stdexcept>

namespace zantalia {

using namespace runtime;

// Applied in the initializer because the base class reads the options while it is constructed; it
// overrides what the caller chose for both directions.
static ScrollableTabPane::Options downwards(ScrollableTabPane::Options options) {
    options.fScroll = true;
    options.hScroll = false;
    return options;
}

SpriteListbox::SpriteListbox(int width, int height, Options options)
    : ScrollableTabPane(width, height, downwards(std::move(options))) {}

void SpriteListbox::watch(DisplayObject& lbitem, bool fWatch) {
    // Removal depends on a listener built anew from the same object and method matching the one
    // that was added.
    const Listener tap(this, &SpriteListbox::onTap);
    fWatch ? lbitem.addEventListener("click", tap) : lbitem.removeEventListener("click", tap);
}

void SpriteListbox::onTap(Event& event) {
    // currentTarget is the item that carries the listener, whereas the target may be something
    // nested inside it.
    selectItem(Ref<DisplayObject>(static_cast<DisplayObject*>(event.currentTarget())));
}

DisplayObject* SpriteListbox::getItemAt(int ilbitem) const {
    DisplayObject* item = contents_->childAt(ilbitem);
    if (!item) throw std::out_of_range("No item " + std::to_string(ilbitem));
    return item;
}

int SpriteListbox::checkedIndex(const DisplayObject* lbitem) const {
    int index = getItemIndex(lbitem);
    if (index < 0) throw std::invalid_argument("The item is not in the list");
    return index;
}

// Items before index must already be in place, since the start is the bottom edge of the one just
// above. With heights 20, 30 and 10, starting at 1 puts the others at y 20 and 50.
void SpriteListbox::stackFrom(int index) {
    double y = index > 0 ? getItemAt(index - 1)->y() + getItemAt(index - 1)->height() : 0;
    for (int i = index; i < itemCount(); ++i) {
        DisplayObject* item = getItemAt(i);
        item->setPosition(0, y);
        y += item->height();
    }
}

void SpriteListbox::updateHeight() {
    // An empty list asks for child -1, gets none and reports height 0.
    DisplayObject* last = contents_->childAt(itemCount() - 1);
    updateScrollBar(last ? int(last->y() + last->height()) : 0);
}

void SpriteListbox::repositionItems() {
    stackFrom(0);
    updateHeight();
}

void SpriteListbox::insertItem(const Ref<DisplayObject>& lbitem, int index) {
    contents_->addChildAt(lbitem, index);
    watch(*lbitem, true);
    stackFrom(index);
    updateHeight();
    dispatchEvent(Event(CONTENTS_CHANGED));
}

void SpriteListbox::removeItem(const Ref<DisplayObject>& lbitem, bool fAutoSelectNextItem) {
    // The caller may pass lbitemSelected itself, which selectItem changes below; the copy still
    // names the item to remove.
    Ref<DisplayObject> keep = lbitem;
    int index = checkedIndex(keep.get()), count = itemCount();
    // Picks the following item, or the previous one at the end: of three items, removing index 2
    // selects index 1. Without a candidate the selection is cleared.
    DisplayObject* next =
        fAutoSelectNextItem && count > 1 ? getItemAt(index == count - 1 ? index - 1 : index + 1) : nullptr;
    selectItem(Ref<DisplayObject>(next));
    contents_->removeChild(keep);
    watch(*keep, false);
    stackFrom(index);
    updateHeight();
    dispatchEvent(Event(CONTENTS_CHANGED));
}

void SpriteListbox::removeAllItems() {
    selectItem(nullptr);
    if (itemCount() == 0) return;
    // Has to come before removeChildren, which leaves no items to go through.
    for (const Ref<DisplayObject>& item : contents_->children()) watch(*item, false);
    contents_->removeChildren();
    updateHeight();
    dispatchEvent(Event(CONTENTS_CHANGED));
}

void SpriteListbox::replaceItem(const Ref<DisplayObject>& lbitemOld, const Ref<DisplayObject>& lbitemNew,
                                bool fUpdateScrollbar) {
    Ref<DisplayObject> old = lbitemOld;
    int index = checkedIndex(old.get());
    double higher = lbitemNew->height() - old->height();
    lbitemNew->setPosition(old->x(), old->y());
    contents_->removeChild(old);
    contents_->addChildAt(lbitemNew, index);
    watch(*old, false);
    watch(*lbitemNew, true);
    // The selection passes over directly, so no selection event is raised.
    if (lbitemSelected == old) lbitemSelected = lbitemNew;
    // Shifts by the difference instead of restacking: a 35 high item in place of a 20 high one
    // moves those below by 15.
    for (int i = index + 1; i < itemCount(); ++i) getItemAt(i)->setY(getItemAt(i)->y() + higher);
    if (fUpdateScrollbar) updateHeight();
    dispatchEvent(Event(CONTENTS_CHANGED));
}

void SpriteListbox::selectItem(const Ref<DisplayObject>& lbitem) {
    if (lbitem == lbitemSelected) return;
    // The field is set before the event goes out, so listeners that read lbitemSelected see the
    // new item. Membership in the list is not checked.
    Ref<DisplayObject> old = std::exchange(lbitemSelected, lbitem);
    dispatchEvent(EventListboxSelectionChanged(old, lbitemSelected));
}

}  // namespace zantalia

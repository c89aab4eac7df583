#pragma once
#include "client/ui/ScrollBar.h"
#include "runtime/InputEvents.h"

namespace zantalia {

// A scroll bar that counts: it stands at a step from 0 to the last one, and raises "scroll" whenever that changes, by
// the player or by the program. Without steps it hides.
class StepScrollBar : public runtime::Sprite {
public:
    explicit StepScrollBar(int length);

    // `shown`: how many things are seen at once, for the size of the thumb.
    void setScrollStepByLength(int steps, int shown = 1);
    int getIndexedPosition() const { return step_; }
    void setIndexedPosition(int step);
    // What is dragged there turns it, too: the first step comes with the drag, each further one after some way. So does
    // the mouse wheel, a step each notch.
    void addDragArea(runtime::DisplayObject& area);

private:
    void onScroll();
    void onDrag(runtime::MouseEvent& press);
    void onMove();
    void onWheel(runtime::MouseEvent& wheel);
    void take(int step);

    Ref<ScrollBar> bar_;
    int steps_ = 0, step_ = 0;
    double held_ = 0, turned_ = 0;  // where the drag began, and parts of a notch
};

}  // namespace zantalia

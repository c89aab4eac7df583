#pragma once
#include <optional>

#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

// How a scroll bar looks.
struct StyScrollBar {
    int thickness = 16;
    bool fGutter = true;

    static StyScrollBar Profile3ScrollBar() { return {12, false}; }
};

// Shows and changes a position between 0 and a largest one. Raises "scroll" when the player moves it.
class ScrollBar : public runtime::Sprite {
public:
    explicit ScrollBar(int length, Ref<runtime::DisplayObject> gutter = nullptr, bool fHorizontal = false,
                       std::optional<StyScrollBar> sty = std::nullopt);

    void resize(int length);
    void setRange(double least, double most);
    void setWindowLength(double length);  // how much of the content shows: the thumb's size
    double scrollPosition() const { return position_; }
    void setScrollPosition(double position);  // without an event
    // For one notch of the wheel.
    int wheelStep() const { return wheelStep_; }
    void setWheelStep(int step) { wheelStep_ = step; }

private:
    void layout();
    double thumbLength() const;
    void move(double position);
    void onPress();
    void onMove();
    void onRelease();
    double pointerAlong() const;
    void showThumb(const char* state);

    bool fHorizontal_;
    Ref<runtime::DisplayObject> gutter_;
    Ref<runtime::Clip> thumb_;
    bool fHeld_ = false;
    double thickness_;
    double length_;
    double least_ = 0, most_ = 0, window_ = 0, position_ = 0;
    double grip_ = 0;  // where the thumb is held
    int wheelStep_ = 40;
};

}  // namespace zantalia

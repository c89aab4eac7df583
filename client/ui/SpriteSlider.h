#pragma once
#include "client/ui/SpriteButton.h"

namespace zantalia {

// A value from 0 to 1 on a track. Raises "change" with every change but resetValue, and "complete" after a drag.
class SpriteSlider : public runtime::Sprite {
public:
    SpriteSlider();

    double getValue() const { return value_; }
    double getChangeVal() const { return change_; }  // of the last change
    void setValue(double val);
    void resetValue(double val);
    void enable() { setEnabled(true); }
    void disable() { setEnabled(false); }
    void setSliderX(double x);

private:
    void setEnabled(bool fEnabled);
    void onClick();
    void beginDrag();
    void endDrag();
    void showTrack(bool fOver);

    Ref<runtime::DisplayObject> dobUp_, dobOver_, dobThumbDrag_;
    Ref<SpriteButton> thumb_;
    double thumbWidth_;
    int thumbMinX_, thumbMaxX_;
    double value_ = 0, change_ = 0;
    double grip_ = 0;
    bool fEnabled_ = true;
};

// A slider between two icons.
class DisplayUI {
public:
    static Ref<runtime::Sprite> buildSlider(
        const Ref<SpriteSlider>& slider, const Ref<runtime::DisplayObject>& iconLess,
        const Ref<runtime::DisplayObject>& iconMore, int padding = 6);
};

}  // namespace zantalia

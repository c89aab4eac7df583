#pragma once
#include "client/ui/PointerGrab.h"
#include "runtime/Sprite.h"

namespace zantalia {

// How near the people in the booth are, in five steps.
class PhotoPreview : public runtime::Sprite {
public:
    explicit PhotoPreview(const runtime::Callback<void()>& onZoom);

    int SliderPosition() const { return position_; }  // 0 to 4
    void setSliderPosition(int position);

private:
    void drag(runtime::Point at);
    void addStep(int by, double x);

    runtime::Callback<void()> onZoom_;
    Ref<runtime::Sprite> thumb_;
    Ref<PointerGrab> grab_;
    int position_ = 2;
};

}  // namespace zantalia

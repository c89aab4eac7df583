#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// How near the people in the booth are, in five steps.
class PhotoPreview : public runtime::Sprite {
public:
    explicit PhotoPreview(const runtime::Callback<void()>& onZoom);

    int SliderPosition() const { return position_; }  // 0 to 4
    void setSliderPosition(int position);

private:
    void drag();
    void addStep(int by, double x);

    runtime::Callback<void()> onZoom_;
    Ref<runtime::Sprite> thumb_;
    int position_ = 2;
};

}  // namespace zantalia

#include "client/roomgames/jobs/booth/PhotoPreview.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/roomgames/jobs/JobRoom.h"
#include "client/ui/Drag.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/LastTap.h"

namespace zantalia {

using runtime::make;

static constexpr double kFirstMark = 60, kBetweenMarks = 69;
static constexpr int kLastMark = 4;

PhotoPreview::PhotoPreview(const runtime::Callback<void()>& onZoom) : onZoom_(onZoom) {
    const Ref<DisplayObject> track = addChild(ArtLibrary::create("ZoomSlider"));
    for (int mark = 0; mark <= kLastMark; ++mark) {
        DisplayObject* art =
            SpriteHelper::getByName(track.get(), "mark" + std::to_string(int(kFirstMark + kBetweenMarks * mark)));
        if (art) art->listen("click", this, [this, mark] { setSliderPosition(mark); });
    }
    constexpr double kFinger = 44, kRight = 356;
    addStep(-1, 0);
    addStep(1, kRight);
    thumb_ = addChild(make<runtime::Sprite>());  // its middle is at the mark
    thumb_->addChild(JobRoom::tapArea("zoomSlider", kFinger, kFinger))->setPosition(-kFinger / 2, -6);
    const Ref<DisplayObject> knob = thumb_->addChild(ArtLibrary::create("ZoomThumb"));
    knob->setX(-knob->width() / 2);
    knob->setTouchable(false);
    Drag::follow(*thumb_, {.move = {this, &PhotoPreview::drag}});
    thumb_->setPosition(kFirstMark + kBetweenMarks * position_, -10);
}

void PhotoPreview::addStep(int by, double x) {
    constexpr double kFinger = 44;
    auto step = addChild(JobRoom::tapArea(by < 0 ? "zoomOut" : "zoomIn", kFinger, kFinger));
    step->setPosition(x, -5);
    countEachTap(*step);
    step->listen("click", this, [this, by] { setSliderPosition(position_ + by); });
}

void PhotoPreview::drag() { setSliderPosition(int(std::lround((mouseX() - kFirstMark) / kBetweenMarks))); }

void PhotoPreview::setSliderPosition(int position) {
    position = std::clamp(position, 0, kLastMark);
    if (std::exchange(position_, position) == position) return;
    thumb_->setX(kFirstMark + kBetweenMarks * position);
    onZoom_();
}

}  // namespace zantalia

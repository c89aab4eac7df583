#include "client/ui/SpriteSlider.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Drag.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

SpriteSlider::SpriteSlider()
    : dobUp_(ArtLibrary::create("Slider_BG")),
      dobOver_(ArtLibrary::create("Slider_BG_MouseOver")),
      dobThumbDrag_(ArtLibrary::create("Slider_Thumb_MouseDown")),
      thumb_(make<SpriteButton>(
          make<Kbutton>("Slider_Thumb_Default", "Slider_Thumb_MouseOver", "Slider_Thumb_MouseDown"))) {
    for (const Ref<DisplayObject>& track : {dobUp_, dobOver_}) track->setMouseEnabled(false);
    addChild(dobUp_);
    thumb_->setY(dobUp_->height() / 2 - thumb_->height() / 2);
    addChild(thumb_);
    thumbWidth_ = thumb_->width();
    thumbMinX_ = 3;
    thumbMaxX_ = int(dobUp_->width() - 3 - thumbWidth_);
    // Presses beside the thumb count too.
    auto reach = make<Sprite>();
    DrawUtils::fillRect(reach->graphics(), -thumbWidth_, 0, 3 * thumbWidth_, thumb_->height(), 0, 0);
    thumb_->addChildAt(reach, 0);
    Drag::follow(*thumb_, {.begin = {this, &SpriteSlider::beginDrag},
                           .move = {this, [this] { setSliderX(mouseX() - grip_); }},
                           .end = {this, &SpriteSlider::endDrag}});
    listen("click", this, &SpriteSlider::onClick);
    listen("rollOver", this, [this] { showTrack(true); });
    listen("rollOut", this, [this] { showTrack(false); });
    resetValue(0.5);
}

void SpriteSlider::showTrack(bool fOver) {
    if (!fEnabled_) return;
    (fOver ? dobUp_ : dobOver_)->removeFromParent();
    addChildAt(fOver ? dobOver_ : dobUp_, 0);
}

void SpriteSlider::resetValue(double val) {
    val = std::clamp(val, 0.0, 1.0);
    thumb_->setX(thumbMinX_ + val * (thumbMaxX_ - thumbMinX_));
    dobThumbDrag_->setPosition(thumb_->x(), thumb_->y());
    change_ = val - std::exchange(value_, val);
}

void SpriteSlider::setValue(double val) {
    resetValue(val);
    dispatchEvent(Event("change"));
}

void SpriteSlider::setSliderX(double x) { setValue((x - thumbMinX_) / (thumbMaxX_ - thumbMinX_)); }

void SpriteSlider::beginDrag() {
    grip_ = mouseX() - thumb_->x();
    addChild(dobThumbDrag_);
    dobThumbDrag_->setMouseEnabled(false);
}

void SpriteSlider::endDrag() {
    dobThumbDrag_->removeFromParent();
    dispatchEvent(Event("complete"));
}

void SpriteSlider::onClick() {
    if (fEnabled_) setSliderX(mouseX() - thumbWidth_ / 2);
}

void SpriteSlider::setEnabled(bool fEnabled) {
    if (fEnabled == fEnabled_) return;
    fEnabled_ = fEnabled;
    thumb_->setTouchable(fEnabled);
    setAlpha(fEnabled ? 1 : 0.5);
}

Ref<Sprite> DisplayUI::buildSlider(const Ref<SpriteSlider>& slider, const Ref<DisplayObject>& iconLess,
                                   const Ref<DisplayObject>& iconMore, int padding) {
    auto row = make<Sprite>();
    double x = 0, middle = std::max({iconLess->height(), slider->height(), iconMore->height()}) / 2;
    for (const Ref<DisplayObject>& part : {iconLess, Ref<DisplayObject>(slider), iconMore}) {
        row->addChild(part);
        double width = part->width();
        SpriteHelper::centerUsingImageBounds(*part, int(x + width / 2), int(middle));
        x += width + padding;
    }
    return row;
}

}  // namespace zantalia

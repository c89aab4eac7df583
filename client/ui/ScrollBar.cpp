#include "client/ui/ScrollBar.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Drag.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

constexpr double kLeastThumb = 28;

ScrollBar::ScrollBar(int length, Ref<DisplayObject> gutter, bool fHorizontal, std::optional<StyScrollBar> sty)
    : fHorizontal_(fHorizontal), gutter_(std::move(gutter)), length_(length) {
    const StyScrollBar style = sty.value_or(StyScrollBar());
    thickness_ = style.thickness;
    MoviePtr art = ArtLibrary::movie("ui/scroll-bar.svg");
    if (!gutter_ && style.fGutter) gutter_ = art->create("gutter");
    thumb_ = as<Clip>(art->create("thumb"));
    if (gutter_) addChild(gutter_);
    addChild(thumb_);
    setMouseChildren(false);
    layout();
    showThumb("up");
    Drag::follow(*this, {.begin = {this, &ScrollBar::onPress},
                         .move = {this, &ScrollBar::onMove},
                         .end = {this, &ScrollBar::onRelease}});
    listen("rollOver", this, [this] {
        if (!fHeld_) showThumb("over");
    });
    listen("rollOut", this, [this] {
        if (!fHeld_) showThumb("up");
    });
}

void ScrollBar::showThumb(const char* state) { thumb_->gotoAndStop(state); }

void ScrollBar::resize(int length) {
    length_ = length;
    layout();
}

void ScrollBar::setRange(double least, double most) {
    least_ = least;
    most_ = std::max(least, most);
    setScrollPosition(position_);
}

void ScrollBar::setWindowLength(double length) {
    window_ = length;
    layout();
}

void ScrollBar::setScrollPosition(double position) {
    position_ = std::clamp(position, least_, most_);
    layout();
}

double ScrollBar::thumbLength() const {
    double range = most_ - least_, window = window_ > 0 ? window_ : length_;
    return std::clamp(length_ * window / (window + range), std::min(kLeastThumb, length_), length_);
}

// The art stands upright; a lying bar is the same art turned.
void ScrollBar::layout() {
    graphics().clear();
    DrawUtils::fillRect(
        graphics(), 0, 0, fHorizontal_ ? length_ : thickness_, fHorizontal_ ? thickness_ : length_, 0, 0);
    double way = most_ > least_ ? (position_ - least_) / (most_ - least_) * (length_ - thumbLength()) : 0;
    auto place = [&](DisplayObject& part, double at, double length) {
        part.setRotation(0);
        part.setWidth(thickness_ - 4);
        part.setHeight(length);
        part.setPosition(0, 0);
        if (fHorizontal_) part.setRotation(-90);
        Rect bounds = part.bounds(this);
        part.setPosition((fHorizontal_ ? at : 2) - bounds.x, (fHorizontal_ ? 2 : at) - bounds.y);
    };
    if (gutter_) place(*gutter_, 0, length_);
    place(*thumb_, way, thumbLength());
    thumb_->setVisible(most_ > least_);
}

// --- by hand ---

double ScrollBar::pointerAlong() const { return fHorizontal_ ? mouseX() : mouseY(); }

void ScrollBar::onPress() {
    Rect thumb = thumb_->bounds(this);
    double at = pointerAlong() - (fHorizontal_ ? thumb.x : thumb.y);
    grip_ = at >= 0 && at <= thumbLength() ? at : thumbLength() / 2;
    fHeld_ = true;
    showThumb("down");
    onMove();
}

void ScrollBar::onMove() {
    double way = length_ - thumbLength();
    if (way > 0) move(least_ + (pointerAlong() - grip_) / way * (most_ - least_));
}

void ScrollBar::move(double position) {
    double before = position_;
    setScrollPosition(position);
    if (position_ != before) dispatchEvent(Event("scroll"));
}

void ScrollBar::onRelease() {
    fHeld_ = false;
    showThumb("up");
}

}  // namespace zantalia

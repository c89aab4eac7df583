#include "client/quests/HintTween.h"

#include <cmath>
#include <numbers>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/ui/ClipHelper.h"
#include "runtime/Bitmap.h"
#include "runtime/Clock.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr double kJump = 3, kWithTrail = 80;                   // pixels
static constexpr double kPerPixel = 1.5, kAtLeast = 100, kStep = 50;  // milliseconds
static constexpr double kTrailAlpha[] = {0.5, 0.3, 0.1};

static Point mapBetween(const DisplayObject* from, Point point, const DisplayObject* to) {
    return SpriteStage2d::mapCoordToLocal(to, SpriteStage2d::mapCoordToGlobal(from, point));
}

static double distanceOf(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

HintTween::HintTween(Ref<DisplayObject> hint, Point dest, Container* parent)
    : hint_(std::move(hint)), container_(parent ? parent : hint_->parent()), end_(dest) {
    Container& holder = *hint_->parent();
    start_ = SpriteStage2d::mapCoordToGlobal(&holder, hint_->position());
    const double distance = distanceOf(start_, SpriteStage2d::mapCoordToGlobal(container_.get(), dest));
    holder.addChild(hint_);  // on top
    if (distance < kJump) {
        const Point at = mapBetween(container_.get(), dest, &holder);
        hint_->setPosition(at.x, at.y);
        return;
    }
    startTime_ = Clock::now();
    endTime_ = startTime_ + std::floor(kPerPixel * distance + kAtLeast);
    fRunning_ = true;
    EnterFrameHelper::addListener({this, &HintTween::onFrame});
    if (distance > kWithTrail) createTrail();
}

HintTween::~HintTween() { removeTrail(); }

bool HintTween::isActive() const { return fRunning_ && Clock::now() < endTime_; }

void HintTween::setEnd(Point dest, Container* parent) {
    Container* container = parent ? parent : hint_->parent();
    if (container == container_.get() && distanceOf(dest, end_) < 1) return;
    container_ = Weak<Container>(container);
    end_ = dest;
    start_ = SpriteStage2d::mapCoordToGlobal(hint_->parent(), hint_->position());
    endTime_ += kPerPixel * distanceOf(start_, SpriteStage2d::mapCoordToGlobal(container, dest));
}

// Across evenly, up or down fast at first.
Point HintTween::at(double t, Point start, Point end) const {
    return {start.x + t * (end.x - start.x), start.y + std::sin(t * std::numbers::pi / 2) * (end.y - start.y)};
}

void HintTween::onFrame() {
    Container* parent = hint_->parent();
    if (!parent || !container_) {
        fRunning_ = false;
        removeTrail();
        return EnterFrameHelper::removeListener({this, &HintTween::onFrame});
    }
    const Point end = mapBetween(container_.get(), end_, parent);
    const Point start = SpriteStage2d::mapCoordToLocal(parent, start_);
    const double now = Clock::now(), t = (now - startTime_) / (endTime_ - startTime_);
    if (t >= 1) {
        hint_->setPosition(end.x, end.y);
        return stop();
    }
    const Point place = at(t, start, end);
    hint_->setPosition(place.x, place.y);
    placeTrail(start, end, now);
}

void HintTween::stop() {
    removeTrail();
    trail_ = {};
    // When the player signs out, all that moves has been stopped already.
    if (std::exchange(fRunning_, false)) EnterFrameHelper::removeListener({this, &HintTween::onFrame}, false);
    dispatchEvent(Event("complete"));
}

// --- the trail ---

void HintTween::createTrail() {
    removeTrail();
    trail_ = {};
    ClipHelper::stopRecursive(hint_.get());
    Delayer::nextFrame({this, &HintTween::paintTrail});
}

void HintTween::paintTrail() {
    const Rect bounds = hint_->localBounds();
    if (!fRunning_ || !hint_->parent() || bounds.width <= 1 || bounds.height <= 1) return;
    auto pixels = std::make_shared<Pixels>(int(std::ceil(bounds.width)), int(std::ceil(bounds.height)), 0);
    PixelTools::draw(*pixels, *hint_, Matrix::translation(-bounds.x, -bounds.y));
    for (std::size_t i = 0; i < trail_.size(); ++i) {
        trail_[i] = make<Bitmap>(pixels);
        trail_[i]->setAlpha(kTrailAlpha[i]);
        trail_[i]->setVisible(false);
    }
}

void HintTween::removeTrail() {
    for (const Ref<Bitmap>& image : trail_) {
        if (image) image->removeFromParent();
    }
}

void HintTween::placeTrail(Point start, Point end, double now) {
    Container& parent = *hint_->parent();
    const Rect bounds = hint_->localBounds();
    for (std::size_t i = trail_.size(); i-- > 0;) {
        if (!trail_[i]) return;
        const double t = (now - double(i + 1) * kStep - startTime_) / (endTime_ - startTime_);
        const Point place = at(std::max(t, 0.0), start, end);
        trail_[i]->setPosition(place.x + bounds.x, place.y + bounds.y);
        if (i == 0 || trail_[i - 1]->visible()) trail_[i]->setVisible(true);
        if (trail_[i]->parent() != &parent) parent.addChildAt(trail_[i], std::max(0, parent.childIndex(hint_.get())));
    }
}

}  // namespace zantalia

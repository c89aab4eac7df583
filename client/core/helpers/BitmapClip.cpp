#include "client/core/helpers/BitmapClip.h"

#include <cstring>

#include "client/core/time/EnterFrameHelper.h"
#include "runtime/Loop.h"
#include "runtime/Painter.h"
#include "runtime/Recorder.h"

namespace zantalia {

using namespace runtime;

Ref<BitmapFrame> BitmapFrame::createFromDisplayObject(const DisplayObject& displayObject) {
    Rect box = displayObject.localBounds();
    Point corner{std::floor(box.x), std::floor(box.y)};
    auto frame = make<BitmapFrame>();
    if (box.isEmpty()) return frame;
    DrawList list;
    Recorder recorder(list);
    displayObject.record(recorder, Matrix::translation(-corner.x, -corner.y));
    int width = std::min(int(std::ceil(box.right() - corner.x)), 4096);
    int height = std::min(int(std::ceil(box.bottom() - corner.y)), 4096);
    frame->setPixels(std::make_shared<Pixels>(drawn(list, width, height)));
    frame->setPosition(corner.x, corner.y);
    return frame;
}

bool BitmapFrame::showsTheSame(const BitmapFrame& other) const {
    const Pixels *one = pixels().get(), *two = other.pixels().get();
    if (!one || !two) return one == two;
    bool fPlace = x() == other.x() && y() == other.y();
    if (!fPlace || one->width() != two->width() || one->height() != two->height()) return false;
    return std::memcmp(one->row(0), two->row(0), one->bytes()) == 0;
}

Ref<BitmapClip> BitmapClip::buildFromClip(Clip& clip, const std::function<void()>& onComplete) {
    auto bitmaps = make<BitmapClip>();
    for (int number = 1; number <= clip.totalFrames(); ++number) {
        clip.gotoAndStop(number);
        auto frame = BitmapFrame::createFromDisplayObject(clip);
        Ref<BitmapFrame> last = bitmaps->frameAt(number - 1);
        bitmaps->addFrame(last && last->showsTheSame(*frame) ? last : frame);
    }
    bitmaps->showFrame(1);
    if (onComplete) onComplete();
    return bitmaps;
}

BitmapClip::~BitmapClip() = default;

BitmapFrame* BitmapClip::frameAt(int frame) const {
    return frame >= 1 && frame <= totalFrames() ? frames_[frame - 1].get() : nullptr;
}

void BitmapClip::removeFrameAt(int index) {
    if (frameAt(index)) frames_.erase(frames_.begin() + index - 1);
}

// A label that the clip does not have leaves it where it is.
void BitmapClip::show(const FrameRef& frame) {
    if (frame.label.empty()) return showFrame(frame.number);
    auto found = frameLabelToFrame_.find(frame.label);
    showFrame(found == frameLabelToFrame_.end() ? frame_ : found->second);
}

void BitmapClip::showFrame(double frame) {
    if (frames_.empty()) return;
    frame_ = std::clamp(frame, 1.0, totalFrames() + 0.999);
    BitmapFrame* shown = frameAt(currentFrame());
    if (numChildren() == 1 && childAt(0) == shown) return;
    removeChildren();
    addChild(shown);
}

void BitmapClip::gotoAndStop(const FrameRef& frame) {
    show(frame);
    stop();
}

void BitmapClip::gotoAndPlay(const FrameRef& frame) {
    show(frame);
    play();
}

void BitmapClip::play() {
    fPlaying_ = true;
    EnterFrameHelper::addListener({this, &BitmapClip::onTick});
}

void BitmapClip::stop() {
    if (std::exchange(fPlaying_, false)) EnterFrameHelper::removeListener({this, &BitmapClip::onTick});
}

void BitmapClip::onTick() {
    double step = rate_ == 0 || !stage() ? 1 : rate_ / Loop::get().frameRate();
    showFrame(int(frame_ + step) > totalFrames() ? 1 : frame_ + step);
    Ref<BitmapFrame> shown = frameAt(currentFrame());
    if (!shown || totalFrames() <= 1) return stop();
    if (shown->stop) {
        stop();
        dispatchEvent(Event(STOP));
    }
    if (!shown->event.empty()) dispatchEvent(Event(shown->event));
    shown->onEnterFrame();
}

void BitmapClip::setStop(int frame) {
    if (frameAt(frame)) frameAt(frame)->stop = true;
}
void BitmapClip::clearStop(int frame) {
    if (frameAt(frame)) frameAt(frame)->stop = false;
}
void BitmapClip::clearAllStops() {
    for (const Ref<BitmapFrame>& frame : frames_) frame->stop = false;
}
void BitmapClip::setEvent(int frame, std::string event) {
    if (frameAt(frame)) frameAt(frame)->event = std::move(event);
}

void BitmapClip::destroy() {
    stop();
    removeChildren();
    for (const Ref<BitmapFrame>& frame : frames_) frame->destroy();
    frames_.clear();
}

}  // namespace zantalia

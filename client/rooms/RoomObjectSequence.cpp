#include "client/rooms/RoomObjectSequence.h"

namespace zantalia {

void RoomObjectSequence::onLoadComplete() {
    RoomObject3D::onLoadComplete();
    playAnimation(false, true);
}

void RoomObjectSequence::show(int frame) {
    frame_ = std::clamp(frame, 1, std::max(1, numChildren()));
    for (int i = 0; i < numChildren(); ++i) childAt(i)->setVisible(i + 1 == frame_);
}

void RoomObjectSequence::playAnimation(bool fReverse, bool fLoop, int startFrame) {
    setVisible(true);
    if (numChildren() == 0) return;
    step_ = fReverse ? -1 : 1;
    fLoops_ = fLoop;
    setAnimating(true, fLoop, fReverse);
    show(startFrame > 0 ? startFrame : frame_);
    setTicking(true);
}

void RoomObjectSequence::stopAnimation(int frame) {
    setAnimating(false);
    setTicking(false);
    show(frame);
}

void RoomObjectSequence::tick() {
    const int count = numChildren(), next = frame_ + step_;
    if (next >= 1 && next <= count) return show(next);
    if (!fLoops_) return stopAnimation(frame_);
    show(next < 1 ? count : 1);
}

}  // namespace zantalia

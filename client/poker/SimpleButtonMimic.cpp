/*
 * Drives a clip's frames from pointer events. The handlers share fOver_, which remembers the
 * pointer's place while the pressed frame hides it.
 */
#include "client/poker/SimpleButtonMimic.h"

#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

SimpleButtonMimic::SimpleButtonMimic(runtime::Clip* clip, const Function& clickFunction) : clip_(clip) {
    if (!clip) return;
    clip->gotoAndStop(kUp);
    clip->setButtonMode(true);
    clip->setMouseChildren(false);
    if (clickFunction) {
        clip->listen("click", this, [clickFunction](runtime::MouseEvent& event) { clickFunction(event); });
        TouchButtonHelper::addClickSound(clip);
    }
    clip->listen("rollOver", this, [this] {
        fOver_ = true;
        // A pressed button keeps its frame while the pointer crosses its edge; the end of the
        // press then picks the frame from fOver_.
        if (clip_->currentFrame() != kPressed) show(kOver);
    });
    clip->listen("rollOut", this, [this] {
        fOver_ = false;
        if (clip_->currentFrame() != kPressed) show(kUp);
    });
    clip->listen("mouseDown", this, [this] { show(kPressed); });
    for (const char* end : {"pressEnd", "pressLost"}) clip->listen(end, this, [this] { show(fOver_ ? kOver : kUp); });
}

void SimpleButtonMimic::show(Frame frame) {
    // The clip is held weakly and may be gone.
    if (clip_) clip_->gotoAndStop(int(frame));
}

}  // namespace zantalia

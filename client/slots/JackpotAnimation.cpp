#include "client/slots/JackpotAnimation.h"

#include "client/assets/ArtLibrary.h"
#include "client/slots/SlotMachine.h"
#include "client/ui/ClipHelper.h"

namespace zantalia {

using namespace runtime;

JackpotAnimation::JackpotAnimation() {
    setTouchable(false);
    constexpr double x = SlotMachine::GAME_WIDTH / 2, y = SlotMachine::GAME_HEIGHT / 3;
    animation_ = addChild(ArtLibrary::create<Clip>("SlotMachine_Jackpot_Animation"));
    overlay_ = addChild(ArtLibrary::create<Clip>("MC_jackpot_overlay"));
    animation_->setPosition(x, y + 20);
    overlay_->setPosition(x - 330, y - 130);
    animation_->stop();
    overlay_->stop();
}

void JackpotAnimation::play() {
    constexpr int kLoopTo = 60;
    ClipHelper::playRealtime(animation_.get(), 1, animation_->totalFrames(), 24, {}, nullptr, true, kLoopTo);
    ClipHelper::playRealtime(overlay_.get(), 1, overlay_->totalFrames(), 24, {}, nullptr, true, 1);
}

void JackpotAnimation::stop() {
    ClipHelper::stopRealtime(animation_.get());
    ClipHelper::stopRealtime(overlay_.get());
    ClipHelper::stopRecursive(overlay_.get());
}

void JackpotAnimation::gotoLastFrameAndStop() {
    stop();
    animation_->gotoAndStop(animation_->totalFrames());
    overlay_->gotoAndStop(overlay_->totalFrames());
}

}  // namespace zantalia

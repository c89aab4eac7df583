/*
 * Shows for a while how many spins are left and then fades out. animateIn can be called again
 * during a fade, since it first stops the tween and restores the alpha.
 */
#include "client/slots/SpriteTournamentsEnding.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/LString.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

SpriteTournamentsEnding::SpriteTournamentsEnding() : clip_(ArtLibrary::create<Clip>("MC_tourney_spins_left")) {
    setTouchable(false);
    addChild(clip_);
    clip_->stop();
    fade_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, 400, Easing::cubicOut);
}

void SpriteTournamentsEnding::animateIn(int spins) {
    fade_->stop(false, true);
    setAlpha(1);
    if (auto* text = SpriteHelper::getByName<TextField>(clip_.get(), "tfSpinsLeft")) {
        // One spin has a text of its own that takes no number; zero uses the plural.
        text->setText((spins == 1 ? LS("tourney.spins") : LS("tourney.spins.plural", spins)).toString());
    }
    ClipHelper::playRealtime(clip_.get(), 1, clip_->totalFrames());
    fade_->start(2000, true);
}

void SpriteTournamentsEnding::stopAnimation() {
    // Without a parent there is nothing on show to fade.
    if (!parent()) return;
    ClipHelper::stopRealtime(clip_.get());
    fade_->stop(false, true);
    fade_->start(0, true);
}

}  // namespace zantalia

/*
 * Turns the place of a thumb on a track into a volume from 0 to 1. The thumb's position is the
 * only record of that volume: setVolume() moves it and getVolume() reads it back. A drag passes
 * through onMove(), which raises "change", while a call of setVolume() from elsewhere raises
 * nothing.
 */
#include "client/roomgames/jukebox/VolumeControl.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Drag.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLabel = 16, kLargest = 13, kThumb = 18;  // the thumb reaches beyond the track at both ends

VolumeControl::VolumeControl(const FString& label)
    : thumb_(make<SpriteButton>(make<Kbutton>("volThumb_default", "volThumb_over", "volThumb_down"))),
      filler_(ArtLibrary::create("Vol_Fill")) {
    TextFormat letters = TextHelper::setFormat(10, Klocalefont::NORMAL, 0xEEEEEE);
    letters.size = std::min(*letters.size, kLargest);
    auto text = TextHelper::buildDialogText(label, letters);
    text->setPosition(kTrack + kThumb / 2 - text->width(), std::min(0.0, kLabel - text->height()));
    addChild(text);
    auto track = ArtLibrary::create("Vol_bg");
    track->setWidth(kTrack + kThumb);
    track->setPosition(-kThumb / 2, kLabel + (kThumb - track->height()) / 2);
    filler_->setPosition(-kThumb / 2 + 2, kLabel + (kThumb - filler_->height()) / 2);
    thumb_->setScale(kThumb / thumb_->height());
    thumb_->setY(kLabel);
    for (const Ref<DisplayObject>& part : {track, filler_, Ref<DisplayObject>(thumb_)}) addChild(part);
    // Remembers how far from the thumb's centre it was grabbed, so that it doesn't jump. At volume
    // 0.5 the centre is at 40; grabbed at 43 the offset is 3, and a move to 51 gives (51 - 3) / 80
    // = 0.6.
    Drag::follow(*thumb_, {.begin = {this, [this] { offsetX_ = mouseX() - getVolume() * kTrack; }},
                           .move = {this, &VolumeControl::onMove},
                           .end = {this, [this] { dispatchEvent(Event("change")); }}});
    setVolume(0.5);
}

double VolumeControl::getVolume() const { return (thumb_->x() + thumb_->width() / 2) / kTrack; }
void VolumeControl::setVolume(double volume) { moveTo(std::clamp(volume, 0.0, 1.0) * kTrack); }

// Here x is the centre of the thumb, so half its width is taken off.
void VolumeControl::moveTo(double x) {
    thumb_->setX(x - thumb_->width() / 2);
    filler_->setWidth(std::max(x + kThumb / 2, 8.0));
}

void VolumeControl::onMove() {
    setVolume((mouseX() - offsetX_) / kTrack);
    dispatchEvent(Event("change"));
}

}  // namespace zantalia

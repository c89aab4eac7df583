#include "client/roomgames/jukebox/VolumeControl.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Drag.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLabel = 16, kLargest = 13, kThumb = 18;  // the thumb reaches beyond the track at both ends

VolumeControl::VolumeControl(const FString& label)
    : m_thumb(make<SpriteButton>(make<Kbutton>("volThumb_default", "volThumb_over", "volThumb_down"))),
      m_filler(ArtLibrary::create("Vol_Fill")) {
    TextFormat letters = TextHelper::setFormat(10, "FFF_LT55", 0xEEEEEE);
    letters.size = std::min(*letters.size, kLargest);
    auto text = TextHelper::buildDialogText(label, letters);
    text->setPosition(kTrack + kThumb / 2 - text->width(), std::min(0.0, kLabel - text->height()));
    addChild(text);
    auto track = ArtLibrary::create("Vol_bg");
    track->setWidth(kTrack + kThumb);
    track->setPosition(-kThumb / 2, kLabel + (kThumb - track->height()) / 2);
    m_filler->setPosition(-kThumb / 2 + 2, kLabel + (kThumb - m_filler->height()) / 2);
    m_thumb->setScale(kThumb / m_thumb->height());
    m_thumb->setY(kLabel);
    for (const Ref<DisplayObject>& part : {track, m_filler, Ref<DisplayObject>(m_thumb)}) addChild(part);
    Drag::follow(*m_thumb, {.begin = {this, [this] { m_offsetX = mouseX() - getVolume() * kTrack; }},
                            .move = {this, &VolumeControl::onMove},
                            .end = {this, [this] { dispatchEvent(Event("change")); }}});
    setVolume(0.5);
}

double VolumeControl::getVolume() const { return (m_thumb->x() + m_thumb->width() / 2) / kTrack; }
void VolumeControl::setVolume(double volume) { moveTo(std::clamp(volume, 0.0, 1.0) * kTrack); }

void VolumeControl::moveTo(double x) {
    m_thumb->setX(x - m_thumb->width() / 2);
    m_filler->setWidth(std::max(x + kThumb / 2, 8.0));
}

void VolumeControl::onMove() {
    setVolume((mouseX() - m_offsetX) / kTrack);
    dispatchEvent(Event("change"));
}

}  // namespace zantalia

/*
 * Shows the ripple around a swimmer and the splash of a dive. Both hang on one holder in the
 * room's space, so placing the holder moves whichever is shown, and each is put away before the
 * other appears. A splash is prepared by loadSplash, played once by addSplash and dropped by
 * stopSplash.
 */
#include "client/roomgames/beach/WaterEffects.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/roomgames/beach/Beach.h"
#include "client/rooms/RoomPlaces.h"
#include "client/world/RoomObject3D.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCharacter.h"

namespace zantalia {

using runtime::Clip;
using runtime::Point;

static constexpr const char* kSplashAnimations[] = {"Splash_1", "Splash_2", "Splash_3"};
static constexpr Point kSplashCenter{200, 260};

static double scaleOf(const Beach& beach, int userid) {
    const Ref<WorldCharacter> swimmer = beach.world().getCharacter(userid);
    // Without a character the size falls back to 1, so the effects still have a usable scale.
    return swimmer ? swimmer->getScale() : 1;
}

WaterEffects::WaterEffects(int userid, Beach& parent)
    : userID_(userid), parent_(parent), ripple_(ArtLibrary::create<Clip>("Ripple")) {
    constexpr double kShoulders = 0.7, kSmallest = 0.5;
    ripple_->setTouchable(false);
    // Set once, here. Small people get at least half size: a scale of 0.4 counts as 0.5 and gives
    // 0.35 room units.
    ripple_->setScale(kRoomUnit * kShoulders * std::max(kSmallest, scaleOf(parent, userid)));
    const auto carrier = runtime::make<runtime::Sprite>();
    carrier->setTouchable(false);
    carrier->addChild(ripple_);
    const std::optional<Position> at = parent.world().getCharacterLocation(userid);
    holder_ = runtime::as<RoomObject3D>(parent.world().addItemToRoom(carrier, at.value_or(Position())));
    hideRipple();
}

void WaterEffects::destroy() {
    if (holder_) holder_->removeFromParent();
    // The ripple itself is kept, so later calls still find it; place() and addSplash() check for
    // the missing holder.
    holder_ = nullptr;
    splash_ = nullptr;
}

// --- the ripple ---

void WaterEffects::playRipple() {
    ripple_->play();
    ripple_->setAlpha(1);
}

void WaterEffects::resetRipple() {
    constexpr double kCalm = 0.5;
    ripple_->setAlpha(kCalm);
}

void WaterEffects::hideRipple() {
    ripple_->setVisible(false);
    ripple_->stop();
}

// Just behind him, at the height where one sees his feet.
void WaterEffects::updateRipple() {
    constexpr double kBehind = 10;
    const std::optional<Position> at = parent_.world().getCharacterLocation(userID_);
    if (!at) return;
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point feet = parent_.getCharacterScreenLocation(userID_);
    place(camera.get3DPosition(std::trunc(feet.x), std::trunc(feet.y - camera.getFocalPoint().y), at->b + kBehind));
    // This runs every frame, so the clip is started only when it was hidden.
    if (!ripple_->visible()) ripple_->play();
    ripple_->setVisible(true);
}

void WaterEffects::addRipple() {
    stopSplash();
    updateRipple();
}

void WaterEffects::place(const Position& position) {
    if (holder_) holder_->setPosition(position);
}

// --- the splash ---

void WaterEffects::loadSplash() {
    constexpr double kOwnSize = kRoomUnit / 3;
    stopSplash();
    // A draw of 0.5 gives 1.5, cut to 1: the second splash. Each call takes two numbers from the
    // room's shared sequence, this one first; another order or an extra call on one screen would
    // make the screens differ.
    const auto kind = std::size_t(parent_.getRandom() * std::size(kSplashAnimations));
    const auto clip = ArtLibrary::create<Clip>(kSplashAnimations[kind]);
    // Moves the splash's centre to the sprite's origin, so that scaling keeps it in place.
    clip->setPosition(-kSplashCenter.x, -kSplashCenter.y);
    clip->gotoAndStop(clip->totalFrames());
    splash_ = runtime::make<runtime::Sprite>();
    splash_->setTouchable(false);
    splash_->setScale(kOwnSize * (1.5 + 1.5 * parent_.getRandom()) * scaleOf(parent_, userID_));
    splash_->addChild(clip);
}

void WaterEffects::addSplash(const Position& position) {
    place(position);
    if (!splash_ || !holder_) return;
    hideRipple();
    holder_->addChild(splash_);
    auto* clip = static_cast<Clip*>(splash_->childAt(0));
    clip->gotoAndPlay(1);
    // Takes the splash off the holder after its last frame; otherwise that frame would stay in the
    // room.
    clip->listen("enterFrame", clip, [clip] {
        if (clip->currentFrame() < clip->totalFrames()) return;
        clip->stop();
        clip->parent()->removeFromParent();
    });
    parent_.world().playSound("splash");
}

void WaterEffects::stopSplash() {
    if (splash_) splash_->removeFromParent();
    splash_ = nullptr;
}

}  // namespace zantalia

#include "client/avatar/WorldPersonImage.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtFile.h"
#include "client/avatar/Person.h"
#include "client/rooms/RoomPlaces.h"
#include "client/world/WorldCamera.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPictureScale = 0.44;  // of the finished pictures, to room units

WorldPersonImage::WorldPersonImage(Person& person) : person_(&person), position_(RoomEntryLocation::INVALID) {
    person.setHeldInPlace(true);
    person.setVisible(false);
    addChild(person_);
}

WorldPersonImage::~WorldPersonImage() = default;

void WorldPersonImage::destroy() {
    file_ = nullptr;
    removeChildren();
    removeFromParent();
}

// --- the picture ---

void WorldPersonImage::load(const std::string& url) {
    file_ = ArtFile::get(url);
    if (file_->isReady()) return showPicture();
    file_->listen("complete", this, &WorldPersonImage::showPicture);
}

void WorldPersonImage::showPicture() {
    if (!file_ || fFigure_) return;
    picture_ = file_->create();
    if (!picture_) return;
    picture_->setScale(1 / kPictureScale);
    picture_->setPosition(-picture_->width() / 2, -picture_->height());
    auto holder = make<Sprite>();
    holder->addChild(picture_);
    picture_ = addChild(holder);
    place();
    dispatchEvent(Event("complete"));
}

void WorldPersonImage::onPersonLoaded() {
    fFigure_ = true;
    file_ = nullptr;
    if (picture_) picture_->removeFromParent();
    picture_ = nullptr;
    person_->setVisible(true);
}

void WorldPersonImage::reloadPerson() {
    fFigure_ = false;
    person_->setVisible(picture_ == nullptr && person_->isDrawn());
}

// --- where it is ---

Point WorldPersonImage::getScreenPosition() const {
    if (!person_->getCamera()) return {};
    return isShowingPlaceholder() ? person_->getCamera()->getScreenCoords(position_) : person_->getScreenPosition();
}

void WorldPersonImage::setPosition(const Position& position) {
    position_ = position;
    person_->setPosition(position);
    place();
}

void WorldPersonImage::place() {
    if (!picture_) return;
    const double ratio = WorldCamera::getCam()->getDistanceRatio(position_.b);
    picture_->setScale(ratio);
    picture_->setY(-height_ * ratio);
}

void WorldPersonImage::setCamera(const Ref<Camera3D>& camera) { person_->setCamera(camera); }

void WorldPersonImage::setOffset(double height, double duration) {
    person_->setOffset(height, duration);
    height_ = height;
    place();
}

std::optional<Rect> WorldPersonImage::getHeadBounds(const DisplayObject* space) const {
    if (!picture_) return person_->getHeadBounds(space);
    const Rect body = picture_->bounds(space);  // a third of a finished picture is head
    return Rect{body.x + body.width * 0.2, body.y, body.width * 0.6, body.height * 0.3};
}

// --- taps ---

void WorldPersonImage::widenTouchArea(const DisplayObject& namePlate, double margin) {
    namePlate_ = Ref<const DisplayObject>(&namePlate);
    touchMargin_ = margin;
}

bool WorldPersonImage::ownHit(Point local) const {
    constexpr double kHalfWidth = 0.13;  // of somebody's height; wings and trains don't count
    constexpr double kFarAway = 150;     // a crowd is measured with every move of the pointer
    const Ref<const DisplayObject> name = namePlate_.lock();
    if (!name || std::abs(local.x) > kFarAway || !isPersonImageLoaded()) return false;
    const auto around = [this, local](Rect area) {
        return Rect{
            area.x - touchMargin_, area.y - touchMargin_, area.width + 2 * touchMargin_, area.height + 2 * touchMargin_}
            .contains(local);
    };
    if (name->visible() && around(name->bounds(this))) return !isAnybodyDrawnAt(local);
    const Rect drawn = picture_ ? picture_->bounds(this) : person_->bounds(this);
    const double half = std::min(drawn.width / 2, drawn.height * kHalfWidth);
    return around({drawn.center().x - half, drawn.y, 2 * half, drawn.height}) && !isAnybodyDrawnAt(local);
}

bool WorldPersonImage::isAnybodyDrawnAt(Point local) const {
    const Container* crowd = parent() ? parent()->parent() : nullptr;
    if (!crowd) return false;
    const Point at = localToGlobal(local);
    for (const auto& somebody : crowd->children()) {
        const auto* container = dynamic_cast<const Container*>(somebody.get());
        if (!container || !container->visible() || container->numChildren() == 0) continue;
        const auto* image = dynamic_cast<const WorldPersonImage*>(container->children().front().get());
        if (!image || image == this || !image->visible()) continue;
        const DisplayObject& drawn = image->picture_ ? *image->picture_ : *image->person_;
        if (drawn.hitTestPoint(at, true)) return true;
    }
    return false;
}

void WorldPersonImage::dropTemporaryScale() {
    if (person_->getOverallScale() != person_->getOverallScale(false)) person_->resetScale();
}

void WorldPersonImage::removeTemporaryEffects() { setFilters({}); }

}  // namespace zantalia

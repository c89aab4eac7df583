#include "client/avatar/WorldPersonImage.h"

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
    file_->addEventListener("complete", {this, &WorldPersonImage::showPicture});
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
    if (picture_) picture_->setScale(WorldCamera::getCam()->getDistanceRatio(position_.m_b));
}

void WorldPersonImage::setCamera(const Ref<Camera3D>& camera) {
    person_->setCamera(camera);
}

void WorldPersonImage::setOffset(double height, double duration) {
    person_->setOffset(height, duration);
}

std::optional<Rect> WorldPersonImage::getHeadBounds(const DisplayObject* space) const {
    if (!picture_) return person_->getHeadBounds(space);
    const Rect body = picture_->bounds(space);  // a third of a finished picture is head
    return Rect{body.x + body.width * 0.2, body.y, body.width * 0.6, body.height * 0.3};
}

void WorldPersonImage::dropTemporaryScale() {
    if (person_->getOverallScale() != person_->getOverallScale(false)) person_->resetScale();
}

void WorldPersonImage::removeTemporaryEffects() {
    setFilters({});
}

}  // namespace zantalia

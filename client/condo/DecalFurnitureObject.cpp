#include "client/condo/DecalFurnitureObject.h"

#include <numbers>

#include "client/condo/DoorBehavior.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/ui/ClipHelper.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

static constexpr double kDepthOfDecals = 5000;
static constexpr int kPlaneStep = 45;  // degrees between two views

std::string DecalFurnitureObject::toString() const {
    return "[DecalFurnitureObject url: " + getURL() + " " + name() + "]";
}

void DecalFurnitureObject::readFromXML(const Xml& xml, const Ref<WorldClientInterface>& world) {
    FurnitureObject::readFromXML(xml, world);
    setHitArea(nullptr);
    if (xml["behavior"] != "door") return;
    functionCursor_ = "door";
    setBehavior(make<DoorBehavior>(xml), world);
}

void DecalFurnitureObject::start(int) { FurnitureObject::start(kAllViews); }

void DecalFurnitureObject::onPicture(const std::string&, const Ref<DisplayObject>& content) {
    auto clip = as<Clip>(content);
    const Rect box = content->localBounds();
    unscaled_ = {box.width, box.height};
    Ref<Material3D> material;
    if (clip && clip->totalFrames() > 1) {
        material = make<MovieMaterial>(clip);
    } else {
        material = make<BitmapMaterial3D>(*content);
    }
    plane_.emplace(material, 0, 0);
    setScale(scale_);
    enableCamera();
}

void DecalFurnitureObject::onPictures() {
    FurnitureObject::onPictures();
    if (stopFrame_ == 0) playAnimation(false, true);
}

// --- where it lies ---

void DecalFurnitureObject::setPlane(PlaneObject3D* plane, int index) {
    if (parentPlane_ && isDoor() && plane->getPlaneAngle().a != 0) return;  // doors stay on the walls
    parentPlane_ = plane;
    planeIndex_ = index;
    applyTransform();
}

void DecalFurnitureObject::applyTransform() {
    if (!plane_) return;
    PVMatrix3D transform = parentPlane_ ? parentPlane_->getTransform() : PVMatrix3D();
    transform.calculateMultiply(transform, PVMatrix3D::rotationY(rotation_ * std::numbers::pi / 180));
    transform.setPosition(getPosition());
    plane_->setTransform(transform);
    update();
}

void DecalFurnitureObject::setPosition(const Position& position) {
    FurnitureObject::setPosition(isDoor() ? alignedToFloor(position) : position);
    applyTransform();
}

Position DecalFurnitureObject::alignedToFloor(Position position) const {
    if (!plane_ || !parentPlane_ || parentPlane_->getPlaneAngle().a != 0) return position;
    const Position& wall = parentPlane_->getPosition();
    const bool fBack = std::round(parentPlane_->getPlaneAngle().b) == 0;
    (fBack ? position.b : position.a) = fBack ? wall.b : wall.a;
    position.c = wall.c - parentPlane_->getPlaneHeight() / 2 + plane_->height() / 2;
    return position;
}

// It is drawn where the camera sees it, and stays where its parent is.
void DecalFurnitureObject::project(const Camera3D& camera) {
    if (!plane_) return;
    plane_->project(camera);
    changed();
}

double DecalFurnitureObject::getDepth() const { return kDepthOfDecals; }
int DecalFurnitureObject::getHeight() { return int(height()); }

bool DecalFurnitureObject::isWithinPlane() {
    if (!plane_ || !parentPlane_) return false;
    const double width = plane_->width(), height = plane_->height();
    const bool fUpright = rotation_ % 180 == 0, fOnSide = rotation_ % 180 == 90;
    const double w = int(fUpright ? width : fOnSide ? height : 0.707 * (width + height));
    const double h = int(fUpright ? height : fOnSide ? width : 0.707 * (width + height));
    const Position &p = getPosition(), &middle = parentPlane_->getPosition();
    const double halfWidth = parentPlane_->getPlaneWidth() / 2, halfHeight = parentPlane_->getPlaneHeight() / 2;
    const bool fFloor = parentPlane_->getPlaneAngle().a != 0;
    const bool fSide = planeIndex_ == kLeftWall || planeIndex_ == kRightWall;
    if (fSide) {
        if (std::abs(p.b - middle.b) + w / 2 > halfWidth) return false;
    } else if (std::abs(p.a - middle.a) + w / 2 > halfWidth) {
        return false;
    }
    if (fFloor ? p.b + h / 2 > middle.b + halfHeight : p.c - h / 2 < middle.c - halfHeight) return false;
    if (!isDoor()) return true;
    if (fFloor) return false;
    setState(0);  // a door that was moved leads nowhere yet
    return true;
}

// --- turn, size, state ---

void DecalFurnitureObject::rotateLeft() { rotateTo((rotation_ / kPlaneStep + kNumViews - 1) % kNumViews); }
void DecalFurnitureObject::rotateRight() { rotateTo((rotation_ / kPlaneStep + 1) % kNumViews); }

void DecalFurnitureObject::rotateTo(int view) {
    if (isDoor() || view < 0) return;
    view_ = view;
    rotation_ = view * kPlaneStep;
    applyTransform();
}

void DecalFurnitureObject::setScale(double scale) {
    scale_ = std::clamp(scale, defaultScale_ / 4, defaultScale_ * 2);
    if (!plane_) return;
    plane_->resize(int(unscaled_.x * scale_), int(unscaled_.y * scale_));
    setPosition(Position(getPosition()));
}

void DecalFurnitureObject::setState(int state) {
    state_ = state;
    FurnitureObject::setState(state);
}
int DecalFurnitureObject::getState() const { return hasBehavior() ? FurnitureObject::getState() : state_; }

// --- clips ---

static Clip* clipOf(const std::optional<Plane3D>& plane) {
    auto* material = plane ? dynamic_cast<MovieMaterial*>(plane->material().get()) : nullptr;
    return material ? material->movie().get() : nullptr;
}

void DecalFurnitureObject::playAnimation(bool fReverse, bool fLoop, int startFrame) {
    Clip* clip = clipOf(plane_);
    if (!clip) return;
    startFrame ? clip->gotoAndPlay(startFrame) : clip->play();
    setAnimating(true, fLoop, fReverse);
    EnterFrameHelper::removeListener({this, &DecalFurnitureObject::onFrame}, false);
    EnterFrameHelper::addListener({this, &DecalFurnitureObject::onFrame});
}

void DecalFurnitureObject::stopAnimation(int frame) {
    Clip* clip = clipOf(plane_);
    if (!clip) return;
    frame ? clip->gotoAndStop(frame) : clip->stop();
    setAnimating(false);
    EnterFrameHelper::removeListener({this, &DecalFurnitureObject::onFrame}, false);
    changed();
}

void DecalFurnitureObject::onFrame() { changed(); }

// --- drawing ---

void DecalFurnitureObject::draw(Recorder& recorder) const {
    if (plane_) plane_->render(recorder);
}
Rect DecalFurnitureObject::ownBounds(const Matrix& to) const { return plane_ ? plane_->bounds(to) : Rect(); }
bool DecalFurnitureObject::ownHit(Point local) const { return plane_ && plane_->contains(local); }

}  // namespace zantalia

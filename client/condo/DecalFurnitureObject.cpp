#include "client/condo/DecalFurnitureObject.h"

#include <numbers>

#include "client/condo/DoorBehavior.h"
#include "client/core/helpers/EnterFrameHelper.h"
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
    m_functionCursor = "door";
    setBehavior(make<DoorBehavior>(xml), world);
}

void DecalFurnitureObject::start(int) { FurnitureObject::start(kAllViews); }

void DecalFurnitureObject::onPicture(const std::string&, const Ref<DisplayObject>& content) {
    auto clip = as<Clip>(content);
    const Rect box = content->localBounds();
    m_unscaled = {box.width, box.height};
    Ref<Material3D> material;
    if (clip && clip->totalFrames() > 1) {
        material = make<MovieMaterial>(clip);
    } else {
        material = make<BitmapMaterial3D>(*content);
    }
    m_plane.emplace(material, 0, 0);
    setScale(m_scale);
    enableCamera();
}

void DecalFurnitureObject::onPictures() {
    FurnitureObject::onPictures();
    if (m_stopFrame == 0) playAnimation(false, true);
}

// --- where it lies ---

void DecalFurnitureObject::setPlane(PlaneObject3D* plane, int index) {
    if (m_parentPlane && isDoor() && plane->getPlaneAngle().m_a != 0) return;  // doors stay on the walls
    m_parentPlane = plane;
    m_planeIndex = index;
    applyTransform();
}

void DecalFurnitureObject::applyTransform() {
    if (!m_plane) return;
    PVMatrix3D transform = m_parentPlane ? m_parentPlane->getTransform() : PVMatrix3D();
    transform.calculateMultiply(transform, PVMatrix3D::rotationY(m_rotation * std::numbers::pi / 180));
    transform.setPosition(getPosition());
    m_plane->setTransform(transform);
    update();
}

void DecalFurnitureObject::setPosition(const Position& position) {
    FurnitureObject::setPosition(isDoor() ? alignedToFloor(position) : position);
    applyTransform();
}

Position DecalFurnitureObject::alignedToFloor(Position position) const {
    if (!m_plane || !m_parentPlane || m_parentPlane->getPlaneAngle().m_a != 0) return position;
    const Position& wall = m_parentPlane->getPosition();
    const bool fBack = std::round(m_parentPlane->getPlaneAngle().m_b) == 0;
    (fBack ? position.m_b : position.m_a) = fBack ? wall.m_b : wall.m_a;
    position.m_c = wall.m_c - m_parentPlane->getPlaneHeight() / 2 + m_plane->height() / 2;
    return position;
}

// It is drawn where the camera sees it, and stays where its parent is.
void DecalFurnitureObject::project(const Camera3D& camera) {
    if (!m_plane) return;
    m_plane->project(camera);
    changed();
}

double DecalFurnitureObject::getDepth() const { return kDepthOfDecals; }
int DecalFurnitureObject::getHeight() { return int(height()); }

bool DecalFurnitureObject::isWithinPlane() {
    if (!m_plane || !m_parentPlane) return false;
    const double width = m_plane->width(), height = m_plane->height();
    const bool fUpright = m_rotation % 180 == 0, fOnSide = m_rotation % 180 == 90;
    const double w = int(fUpright ? width : fOnSide ? height : 0.707 * (width + height));
    const double h = int(fUpright ? height : fOnSide ? width : 0.707 * (width + height));
    const Position &p = getPosition(), &middle = m_parentPlane->getPosition();
    const double halfWidth = m_parentPlane->getPlaneWidth() / 2, halfHeight = m_parentPlane->getPlaneHeight() / 2;
    const bool fFloor = m_parentPlane->getPlaneAngle().m_a != 0;
    const bool fSide = m_planeIndex == kLeftWall || m_planeIndex == kRightWall;
    if (fSide) {
        if (std::abs(p.m_b - middle.m_b) + w / 2 > halfWidth) return false;
    } else if (std::abs(p.m_a - middle.m_a) + w / 2 > halfWidth) {
        return false;
    }
    if (fFloor ? p.m_b + h / 2 > middle.m_b + halfHeight : p.m_c - h / 2 < middle.m_c - halfHeight) return false;
    if (!isDoor()) return true;
    if (fFloor) return false;
    setState(0);  // a door that was moved leads nowhere yet
    return true;
}

// --- turn, size, state ---

void DecalFurnitureObject::rotateLeft() { rotateTo((m_rotation / kPlaneStep + kNumViews - 1) % kNumViews); }
void DecalFurnitureObject::rotateRight() { rotateTo((m_rotation / kPlaneStep + 1) % kNumViews); }

void DecalFurnitureObject::rotateTo(int view) {
    if (isDoor() || view < 0) return;
    m_view = view;
    m_rotation = view * kPlaneStep;
    applyTransform();
}

void DecalFurnitureObject::setScale(double scale) {
    m_scale = std::clamp(scale, m_defaultScale / 4, m_defaultScale * 2);
    if (!m_plane) return;
    m_plane->resize(int(m_unscaled.x * m_scale), int(m_unscaled.y * m_scale));
    setPosition(Position(getPosition()));
}

void DecalFurnitureObject::setState(std::int32_t state) {
    m_state = state;
    FurnitureObject::setState(state);
}
std::int32_t DecalFurnitureObject::getState() const { return hasBehavior() ? FurnitureObject::getState() : m_state; }

// --- clips ---

static Clip* clipOf(const std::optional<Plane3D>& plane) {
    auto* material = plane ? dynamic_cast<MovieMaterial*>(plane->material().get()) : nullptr;
    return material ? material->movie().get() : nullptr;
}

void DecalFurnitureObject::playAnimation(bool fReverse, bool fLoop, int startFrame) {
    Clip* clip = clipOf(m_plane);
    if (!clip) return;
    startFrame ? clip->gotoAndPlay(startFrame) : clip->play();
    setAnimating(true, fLoop, fReverse);
    EnterFrameHelper::removeListener({this, &DecalFurnitureObject::onFrame}, false);
    EnterFrameHelper::addListener({this, &DecalFurnitureObject::onFrame});
}

void DecalFurnitureObject::stopAnimation(int frame) {
    Clip* clip = clipOf(m_plane);
    if (!clip) return;
    frame ? clip->gotoAndStop(frame) : clip->stop();
    setAnimating(false);
    EnterFrameHelper::removeListener({this, &DecalFurnitureObject::onFrame}, false);
    changed();
}

void DecalFurnitureObject::onFrame() { changed(); }

// --- drawing ---

void DecalFurnitureObject::draw(Recorder& recorder) const {
    if (m_plane) m_plane->render(recorder);
}
Rect DecalFurnitureObject::ownBounds(const Matrix& to) const { return m_plane ? m_plane->bounds(to) : Rect(); }
bool DecalFurnitureObject::ownHit(Point local) const { return m_plane && m_plane->contains(local); }

}  // namespace zantalia

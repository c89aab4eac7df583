#include "client/avatar/Person.h"

#include <algorithm>
#include <cmath>

#include "client/avatar/ClothesItemLoader.h"
#include "client/avatar/PersonAnimationLibrary.h"
#include "client/avatar/PersonEffect.h"
#include "client/avatar/PersonFace.h"
#include "client/avatar/PersonPartGroup.h"
#include "client/avatar/PersonPartKinds.h"
#include "client/avatar/PersonView.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

void Person::usePackageModules(bool fOn) { ClothesItemLoader::usePackage = fOn; }

Person::Person(unsigned bodyType, std::int32_t userid)
    : m_userid(userid),
      m_view(make<PersonView>()),
      m_library(make<PersonAnimationLibrary>(*this)),
      m_attributes(bodyType),
      m_camera(Camera3D::getCam()),
      m_offset(make<PersonOffset>()) {
    setMouseChildren(false);
    makeGroups();
    EnterFrameHelper::addListener({this, &Person::update});
    m_camera->listen("onCameraChange", this, &Person::onCameraChange);
}

Person::~Person() = default;

void Person::destroy() {
    if (std::exchange(m_fDestroyed, true)) return;
    const Ref<Person> keep(this);
    EnterFrameHelper::removeListener({this, &Person::update}, false);
    clearCache();
    if (m_camera) m_camera->removeEventListener("onCameraChange", {this, &Person::onCameraChange});
    m_camera = nullptr;
    for (const auto& loader : m_loaders) loader->stop();
    m_loaders.clear();
    Parts parts;
    forEachPart([&](PersonPart& part) { parts.push_back(&part); });
    for (const auto& part : parts) part->destroy();
    m_loadQueue.clear();
    m_tattoos.clear();
    m_masks.clear();
    m_effects.clear();
    m_wornItems.clear();
    m_face = nullptr;
    m_groups.clear();
    m_optionalGroups.clear();
    m_library->destroy();
    removeChildren();
}

void Person::copyFrom(const Person& other) {
    m_basePosition = other.m_basePosition;
    m_screenPoint = other.m_screenPoint;
    m_attributes = other.m_attributes;
    m_skinColor = other.m_skinColor;
    m_hairColor = other.m_hairColor;
    m_eyeColor = other.m_eyeColor;
    m_eyebrowColor = other.m_eyebrowColor;
    m_userid = other.m_userid;
    m_overallScale = other.m_overallScale;
    m_widthScale = other.m_widthScale;
    m_skinFill = other.m_skinFill;
    setCamera(other.m_camera);
    m_library->copyFrom(*other.m_library);
    m_loadQueue.clear();
    removeAllItems(false);
    for (const std::string& url : other.getWornItems()) addItem(url);
}

std::string Person::toString() const { return "[Person " + std::to_string(m_userid) + "]"; }

bool Person::hasEmbeddedSound() const {
    return m_userid == 96124;  // whose costume plays its own music
}

// --- body and display ---

void Person::setBodyType(unsigned type) {
    m_attributes.m_bodyType = type;
    forceRedraw();
}

void Person::setDisplayMode(unsigned mode) {
    if (mode == m_displayMode) return;
    if (mode == kModeHeadOnly) {
        Parts others;
        forEachPart([&](PersonPart& part) {
            if (part.getMarker() != "head_marker") others.push_back(&part);
        });
        for (const auto& part : others) removePart(*part, true);
        m_displayMode = mode;
        m_library->clearQueue();
        m_library->setDefaultName("static");
        m_library->startDefault(0);
    } else {
        m_displayMode = mode;
        const std::vector<std::string> worn = m_wornItems;
        for (auto url = worn.rbegin(); url != worn.rend(); ++url) {
            if (!takeFromCache(*url)) addItem(*url);
        }
    }
    updateShoeOffsetY();
    forceRedraw();
}

bool Person::isSettled() const { return !m_fForceRender && m_shownView == m_view->view(); }

void Person::setVisible(bool fVisible) {
    if (fVisible && !visible()) forceRedraw();
    DisplayObject::setVisible(fVisible);
}

// --- frames ---

void Person::forceRedraw() {
    if (std::exchange(m_fForceRender, true)) return;
    if (!m_library->active()) m_library->startDefault(0);
}

void Person::update() {
    if (kPauseAllAnimation || m_fPaused || m_fDestroyed) return;
    bool fForce = std::exchange(m_fForceRender, false);
    const double time = Clock::now();
    const bool fLifted = m_offset->update(m_basePosition, m_animationBasePosition);
    fForce = m_view->update(time) || fLifted || fForce;
    if (m_library->updateCurrentAnimation(time, fForce) || fForce) render(fForce);
    if (stage() && (fLifted || !m_library->isCalm())) Loop::get().glide({this, &Person::glide});
}

// The same figure between two ticks, a little further on.
void Person::glide() {
    if (kPauseAllAnimation || m_fPaused || m_fDestroyed) return;
    const bool fLifted = m_offset->update(m_basePosition, m_animationBasePosition);
    if (m_library->pose(Clock::now()) || fLifted) render(false);
}

// A figure changes when all its pictures are there, and then as a whole.
bool Person::preparePictures(const Skeleton& skeleton, int view) {
    const std::vector<PersonPartGroup*> all = groups();
    bool fReady = true;
    for (PersonPartGroup* group : all) fReady = group->prepare(skeleton, view, *m_library->pose().face) && fReady;
    if (!fReady) return false;
    for (PersonPartGroup* group : all) group->showPrepared();
    m_shownView = view;
    return true;
}

void Person::enableAnimationDebug(bool fOn) {
    if (m_animationDebug) m_animationDebug->removeFromParent();
    m_animationDebug = fOn ? addChild(make<Sprite>()) : nullptr;
    forceRedraw();
}

void Person::drawJoints() {
    Graphics& graphics = m_animationDebug->graphics();
    graphics.clear();
    graphics.lineStyle(4, 0xFF00FF);
    const auto& markers = m_frame->skeleton->markers();
    const auto placeOf = [&](int marker) { return m_frame->placeOf(marker, false, false, {}) * Point(); };
    for (int i = 0; i < int(markers.size()); ++i) {
        const Point at = placeOf(i);
        if (markers[std::size_t(i)].parent >= 0) {
            const Point from = placeOf(markers[std::size_t(i)].parent);
            graphics.moveTo(from.x, from.y);
            graphics.lineTo(at.x, at.y);
        }
        graphics.drawCircle(at.x, at.y, 6);
    }
    setChildIndex(m_animationDebug.get(), numChildren() - 1);
}

bool Person::render(bool fForce) {
    const Skeleton* skeleton = Skeleton::get();
    if (!skeleton) return false;
    if (!preparePictures(*skeleton, m_view->view())) m_fForceRender = true;  // on the next frame, perhaps
    if (m_shownView == 0) return false;
    const Pose& pose = m_library->pose();
    const FigureScales& scales = m_library->scales();
    if (!m_frame) m_frame = std::make_unique<FigureFrame>();
    *m_frame = {skeleton,    skeleton->joints(pose, isMale(), PersonPartView::getAngleForView(m_shownView), scales),
                &scales,     pose.face,
                m_shownView, m_animationBasePosition.m_c - m_basePosition.m_c};
    bool fSort = fForce;
    for (const Ref<DisplayObject>& child : children()) {
        auto* part = dynamic_cast<IPersonPart*>(child.get());
        if (!part) continue;
        try {
            part->render(*m_frame, fForce);
        } catch (const std::exception& error) {
            Output::warn("character render error: " + child->name() + " " + error.what());
            break;
        }
        const Joint* joint = m_frame->joint(skeleton->find(part->getMarker()));
        if (joint && std::isfinite(joint->depth)) fSort = part->setDepth(joint->depth) || fSort;
    }
    if (fSort) sortByDepth();
    if (m_animationDebug) drawJoints();
    return fSort;
}

// --- facing ---

double Person::getViewAngle(double angle) const { return PersonPartView::getClosestViewAngle(angle); }

void Person::rotate(double angle, double rate, bool fShortestPath) {
    forceRedraw();
    if (!m_library->active() || !m_library->active()->isAnimating()) m_library->startDefault();
    if (!m_library->active() || rate == 0) {
        m_view->setAngle(angle);
    } else {
        m_view->rotateTo(angle, rate, fShortestPath);
    }
}

void Person::rotateTo(double angle, double rate) {
    const double away = std::remainder(angle - getCameraAngle(), PersonPartView::TWOPI);
    if (std::abs(away) > 0.001 || m_view->isRotating()) rotate(angle, rate, true);
}

void Person::setCameraAngle(double angle) { m_view->setAngle(angle); }
double Person::getCameraAngle() const { return m_view->angle(); }
bool Person::isRotating() const { return m_view->isRotating(); }

// --- place ---

void Person::setPosition(double a, double b, double c) {
    m_basePosition = {a, b, c};
    m_offset->update(m_basePosition, m_animationBasePosition);
    placeOnScreen();
    forceRedraw();
}

void Person::placeOnScreen() {
    if (!m_camera) return;
    setScale(m_camera->getScaleFactor(m_basePosition.m_a, m_basePosition.m_b, m_basePosition.m_c));
    m_screenPoint = m_camera->getScreenCoords(m_basePosition);
    if (!m_fHeldInPlace) DisplayObject::setPosition(m_screenPoint.x, m_screenPoint.y);
}

void Person::setHeldInPlace(bool fHeld) {
    m_fHeldInPlace = fHeld;
    if (fHeld) DisplayObject::setPosition(0, 0);
}

void Person::setScreenPosition(double x, double y, double depth) {
    if (!m_camera) return;
    const Point focal = m_camera->getFocalPoint();
    const Position at = m_camera->get3DPosition(x - focal.x, y - focal.y, depth);
    setPosition(at.m_a, at.m_b, at.m_c);
}

void Person::onCameraChange() { placeOnScreen(); }

void Person::setCamera(const Ref<Camera3D>& camera) {
    if (m_camera) m_camera->removeEventListener("onCameraChange", {this, &Person::onCameraChange});
    m_camera = camera;
    if (!camera) return;
    camera->listen("onCameraChange", this, &Person::onCameraChange);
    setPosition(m_basePosition);
    update();
}

Position Person::getOffsetBasePosition() const { return Position(m_basePosition).translateC(m_offset->getOffset()); }
Point Person::getStagePosition() const {
    return m_camera ? m_camera->getStageCoords(m_basePosition.m_a, m_basePosition.m_b, m_basePosition.m_c) : Point();
}
void Person::setOffset(double height, double duration) { m_offset->setOffset(height, duration); }
double Person::getOffset() const { return m_offset->getOffset(); }

int Person::updateShoeOffsetY() {
    m_shoeOffset = m_vehicleOffset = 0;
    if (isHeadOnly()) {
        const Animation3D* pose = m_library->getAnimation(m_library->defaultName());
        const auto head = pose ? pose->getRotationPoint("head_marker", pose->getFirstFrame(), isMale()) : std::nullopt;
        if (head) m_shoeOffset = int(-head->m_c * m_overallScale);
    } else {
        forEachPart([&](PersonPart& part) { takeShoeOffset(part); });
        forEachPart([&](PersonPart& part) { takeVehicleOffset(part); });
    }
    m_offset->setShoeOffset(m_shoeOffset + m_vehicleOffset);
    forceRedraw();
    return m_shoeOffset;
}

// The last one that sinks wins, else the highest.
void Person::takeShoeOffset(PersonPart& part) {
    const int offset = part.getShoeOffset();
    if (offset < 0 || (offset > m_shoeOffset && m_shoeOffset >= 0)) m_shoeOffset = offset;
    m_offset->setShoeOffset(m_shoeOffset + m_vehicleOffset);
}

void Person::takeVehicleOffset(PersonPart& part) {
    if (isHeadOnly() || !part.isVehicle()) return;
    const Rect bounds = part.localBounds();
    int extent = int((bounds.height - (part.getPivot().y - bounds.y)) * Skeleton::kUnit);
    if (dynamic_cast<PersonPartCar*>(&part)) extent = int(extent * m_overallScale);
    m_vehicleOffset = std::max(m_vehicleOffset, extent);
    m_offset->setShoeOffset(m_shoeOffset + m_vehicleOffset);
    forceRedraw();
}

}  // namespace zantalia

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
#include "client/boot/Plat.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

void Person::usePackageModules(bool fOn) { ClothesItemLoader::usePackage = fOn; }

Person::Person(unsigned bodyType, int userid)
    : userid_(userid),
      view_(make<PersonView>()),
      library_(make<PersonAnimationLibrary>(*this)),
      attributes_(bodyType),
      camera_(Camera3D::getCam()),
      offset_(make<PersonOffset>()) {
    setMouseChildren(false);
    makeGroups();
    EnterFrameHelper::addListener({this, &Person::update});
    camera_->listen("onCameraChange", this, &Person::onCameraChange);
}

Person::~Person() = default;

void Person::destroy() {
    if (std::exchange(fDestroyed_, true)) return;
    const Ref<Person> keep(this);
    EnterFrameHelper::removeListener({this, &Person::update}, false);
    clearCache();
    if (camera_) camera_->removeEventListener("onCameraChange", {this, &Person::onCameraChange});
    camera_ = nullptr;
    for (const auto& loader : loaders_) loader->stop();
    loaders_.clear();
    Parts parts;
    forEachPart([&](PersonPart& part) { parts.push_back(&part); });
    for (const auto& part : parts) part->destroy();
    loadQueue_.clear();
    tattoos_.clear();
    masks_.clear();
    effects_.clear();
    wornItems_.clear();
    face_ = nullptr;
    groups_.clear();
    optionalGroups_.clear();
    library_->destroy();
    removeChildren();
}

void Person::copyFrom(const Person& other) {
    basePosition_ = other.basePosition_;
    screenPoint_ = other.screenPoint_;
    attributes_ = other.attributes_;
    skinColor_ = other.skinColor_;
    hairColor_ = other.hairColor_;
    eyeColor_ = other.eyeColor_;
    eyebrowColor_ = other.eyebrowColor_;
    userid_ = other.userid_;
    overallScale_ = other.overallScale_;
    widthScale_ = other.widthScale_;
    skinFill_ = other.skinFill_;
    setCamera(other.camera_);
    library_->copyFrom(*other.library_);
    loadQueue_.clear();
    removeAllItems(false);
    for (const std::string& url : other.getWornItems()) addItem(url);
}

std::string Person::toString() const { return "[Person " + std::to_string(userid_) + "]"; }

bool Person::hasEmbeddedSound() const {
    return userid_ == 96124;  // whose costume plays its own music
}

// --- body and display ---

void Person::setBodyType(unsigned type) {
    attributes_.bodyType = type;
    forceRedraw();
}

void Person::setDisplayMode(unsigned mode) {
    if (mode == displayMode_) return;
    if (mode == kModeHeadOnly) {
        Parts others;
        forEachPart([&](PersonPart& part) {
            if (part.getMarker() != "head_marker") others.push_back(&part);
        });
        for (const auto& part : others) removePart(*part, true);
        displayMode_ = mode;
        library_->clearQueue();
        library_->setDefaultName("static");
        library_->startDefault(0);
    } else {
        displayMode_ = mode;
        const std::vector<std::string> worn = wornItems_;
        for (auto url = worn.rbegin(); url != worn.rend(); ++url) {
            if (!takeFromCache(*url)) addItem(*url);
        }
    }
    updateShoeOffsetY();
    forceRedraw();
}

bool Person::isSettled() const { return !fForceRender_ && shownView_ == view_->view(); }

void Person::setVisible(bool fVisible) {
    if (fVisible && !visible()) forceRedraw();
    DisplayObject::setVisible(fVisible);
}

// --- frames ---

void Person::forceRedraw() {
    if (std::exchange(fForceRender_, true)) return;
    if (!library_->active()) library_->startDefault(0);
}

void Person::update() {
    if (kPauseAllAnimation || fPaused_ || fDestroyed_) return;
    bool fForce = std::exchange(fForceRender_, false);
    const double time = Clock::now();
    const bool fLifted = offset_->update(basePosition_, animationBasePosition_);
    fForce = view_->update(time) || fLifted || fForce;
    if (library_->updateCurrentAnimation(time, fForce) || fForce) render(fForce);
    if (!stage() || (!fLifted && library_->isCalm())) return;
    // On a phone's small screen a dance isn't worth more of its battery.
    Loop::get().glide({this, &Person::glide}, fLifted || !Plat::current().fSupportsTouchInput());
}

// The same figure between two ticks, a little further on.
void Person::glide() {
    if (kPauseAllAnimation || fPaused_ || fDestroyed_) return;
    const bool fLifted = offset_->update(basePosition_, animationBasePosition_);
    if (library_->pose(Clock::now()) || fLifted) render(false);
}

// A figure changes when all its pictures are there, and then as a whole.
bool Person::preparePictures(const Skeleton& skeleton, int view) {
    const std::vector<PersonPartGroup*> all = groups();
    bool fReady = true;
    for (PersonPartGroup* group : all) fReady = group->prepare(skeleton, view, *library_->pose().face) && fReady;
    if (!fReady) return false;
    for (PersonPartGroup* group : all) group->showPrepared();
    shownView_ = view;
    return true;
}

void Person::enableAnimationDebug(bool fOn) {
    if (animationDebug_) animationDebug_->removeFromParent();
    animationDebug_ = fOn ? addChild(make<Sprite>()) : nullptr;
    forceRedraw();
}

void Person::drawJoints() {
    Graphics& graphics = animationDebug_->graphics();
    graphics.clear();
    graphics.lineStyle(4, 0xFF00FF);
    const auto& markers = frame_->skeleton->markers();
    const auto placeOf = [&](int marker) { return frame_->placeOf(marker, false, false, {}) * Point(); };
    for (int i = 0; i < int(markers.size()); ++i) {
        const Point at = placeOf(i);
        if (markers[std::size_t(i)].parent >= 0) {
            const Point from = placeOf(markers[std::size_t(i)].parent);
            graphics.moveTo(from.x, from.y);
            graphics.lineTo(at.x, at.y);
        }
        graphics.drawCircle(at.x, at.y, 6);
    }
    setChildIndex(animationDebug_.get(), numChildren() - 1);
}

bool Person::render(bool fForce) {
    const Skeleton* skeleton = Skeleton::get();
    if (!skeleton) return false;
    if (!preparePictures(*skeleton, view_->view())) fForceRender_ = true;  // on the next frame, perhaps
    if (shownView_ == 0) return false;
    const Pose& pose = library_->pose();
    const FigureScales& scales = library_->scales();
    if (!frame_) frame_ = std::make_unique<FigureFrame>();
    *frame_ = {skeleton,   skeleton->joints(pose, isMale(), PersonPartView::getAngleForView(shownView_), scales),
               &scales,    pose.face,
               shownView_, animationBasePosition_.c - basePosition_.c};
    bool fSort = fForce;
    for (const Ref<DisplayObject>& child : children()) {
        auto* part = dynamic_cast<IPersonPart*>(child.get());
        if (!part) continue;
        try {
            part->render(*frame_, fForce);
        } catch (const std::exception& error) {
            Output::warn("character render error: " + child->name() + " " + error.what());
            break;
        }
        const Joint* joint = frame_->joint(skeleton->find(part->getMarker()));
        if (joint && std::isfinite(joint->depth)) fSort = part->setDepth(joint->depth) || fSort;
    }
    if (fSort) sortByDepth();
    if (animationDebug_) drawJoints();
    return fSort;
}

// --- facing ---

double Person::getViewAngle(double angle) const { return PersonPartView::getClosestViewAngle(angle); }

void Person::rotate(double angle, double rate, bool fShortestPath) {
    forceRedraw();
    if (!library_->active() || !library_->active()->isAnimating()) library_->startDefault();
    if (!library_->active() || rate == 0) {
        view_->setAngle(angle);
    } else {
        view_->rotateTo(angle, rate, fShortestPath);
    }
}

void Person::rotateTo(double angle, double rate) {
    const double away = std::remainder(angle - getCameraAngle(), PersonPartView::TWOPI);
    if (std::abs(away) > 0.001 || view_->isRotating()) rotate(angle, rate, true);
}

void Person::setCameraAngle(double angle) { view_->setAngle(angle); }
double Person::getCameraAngle() const { return view_->angle(); }
bool Person::isRotating() const { return view_->isRotating(); }

// --- place ---

void Person::setPosition(double a, double b, double c) {
    basePosition_ = {a, b, c};
    offset_->update(basePosition_, animationBasePosition_);
    placeOnScreen();
    forceRedraw();
}

void Person::placeOnScreen() {
    if (!camera_) return;
    setScale(camera_->getScaleFactor(basePosition_.a, basePosition_.b, basePosition_.c));
    screenPoint_ = camera_->getScreenCoords(basePosition_);
    if (!fHeldInPlace_) DisplayObject::setPosition(screenPoint_.x, screenPoint_.y);
}

void Person::setHeldInPlace(bool fHeld) {
    fHeldInPlace_ = fHeld;
    if (fHeld) DisplayObject::setPosition(0, 0);
}

void Person::setScreenPosition(double x, double y, double depth) {
    if (!camera_) return;
    const Point focal = camera_->getFocalPoint();
    const Position at = camera_->get3DPosition(x - focal.x, y - focal.y, depth);
    setPosition(at.a, at.b, at.c);
}

void Person::onCameraChange() { placeOnScreen(); }

void Person::setCamera(const Ref<Camera3D>& camera) {
    if (camera_) camera_->removeEventListener("onCameraChange", {this, &Person::onCameraChange});
    camera_ = camera;
    if (!camera) return;
    camera->listen("onCameraChange", this, &Person::onCameraChange);
    setPosition(basePosition_);
    update();
}

Position Person::getOffsetBasePosition() const { return Position(basePosition_).translateC(offset_->getOffset()); }
Point Person::getStagePosition() const {
    return camera_ ? camera_->getStageCoords(basePosition_.a, basePosition_.b, basePosition_.c) : Point();
}
void Person::setOffset(double height, double duration) { offset_->setOffset(height, duration); }
double Person::getOffset() const { return offset_->getOffset(); }

int Person::updateShoeOffsetY() {
    shoeOffset_ = vehicleOffset_ = 0;
    if (isHeadOnly()) {
        const Animation3D* pose = library_->getAnimation(library_->defaultName());
        const auto head = pose ? pose->getRotationPoint("head_marker", pose->getFirstFrame(), isMale()) : std::nullopt;
        if (head) shoeOffset_ = int(-head->c * overallScale_);
    } else {
        forEachPart([&](PersonPart& part) { takeShoeOffset(part); });
        forEachPart([&](PersonPart& part) { takeVehicleOffset(part); });
    }
    offset_->setShoeOffset(shoeOffset_ + vehicleOffset_);
    forceRedraw();
    return shoeOffset_;
}

// The last one that sinks wins, else the highest.
void Person::takeShoeOffset(PersonPart& part) {
    const int offset = part.getShoeOffset();
    if (offset < 0 || (offset > shoeOffset_ && shoeOffset_ >= 0)) shoeOffset_ = offset;
    offset_->setShoeOffset(shoeOffset_ + vehicleOffset_);
}

void Person::takeVehicleOffset(PersonPart& part) {
    if (isHeadOnly() || !part.isVehicle()) return;
    const Rect bounds = part.localBounds();
    int extent = int((bounds.height - (part.getPivot().y - bounds.y)) * Skeleton::kUnit);
    if (dynamic_cast<PersonPartCar*>(&part)) extent = int(extent * overallScale_);
    vehicleOffset_ = std::max(vehicleOffset_, extent);
    offset_->setShoeOffset(shoeOffset_ + vehicleOffset_);
    forceRedraw();
}

}  // namespace zantalia

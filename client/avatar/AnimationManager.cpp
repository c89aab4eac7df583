#include "client/avatar/AnimationManager.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "client/avatar/Animation3D.h"
#include "client/avatar/PersonAnimationLibrary.h"
#include "client/avatar/PersonPartView.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

using namespace runtime;

static constexpr char kWalk[] = "walk_001";
static constexpr double kBlend = 220;       // milliseconds from one movement into the next
static constexpr double kWalkSpeed = 4300;  // at which the feet of the drawn walk don't slide

struct ClothesAnimation {
    std::string item, walk, idle, sit;
    bool fSideways;  // it can't be seen from the front
};
static std::map<int, std::string> npcIdles;
static std::vector<ClothesAnimation> clothesAnimations;

void AnimationManager::init(const Xml& animations) {
    npcIdles.clear();
    clothesAnimations.clear();
    for (const Xml& npc : animations.children("npc")) npcIdles[npc.integer("userid")] = npc["idle"];
    for (const Xml& item : animations.children("item")) {
        clothesAnimations.push_back({item["url"], item["walk"], item["idle"], item["sit"], item.flag("sideways")});
    }
}

std::string AnimationManager::getIdleForNPC(int userid) {
    auto found = npcIdles.find(userid);
    return found == npcIdles.end() ? "" : found->second;
}

AnimationManager::AnimationManager(Person& person) : person_(&person) {
    person.getAnimationLibrary().setEndedCallback({this, &AnimationManager::onEnded});
}

AnimationManager::~AnimationManager() = default;

void AnimationManager::destroy() {
    person_->getAnimationLibrary().setEndedCallback(nullptr);
    fEnabled_ = false;
}

void AnimationManager::addStaticAnimation() { person_->addAnimation("static", "static"); }

void AnimationManager::loadDefaultAnimations() {
    for (const char* name : {"static", kBreathe, kWalk, "sit"}) person_->addAnimation(name, name);
    if (!person_->isHeadOnly()) person_->setDefaultPose(kBreathe, true);
}

std::string AnimationManager::known(const std::string& nameOrURL) {
    if (nameOrURL.empty() || person_->hasAnimation(nameOrURL)) return nameOrURL;
    person_->addAnimation(nameOrURL, nameOrURL);
    return nameOrURL;
}

void AnimationManager::updateClothesAnimations() {
    clothesWalk_.clear();
    clothesIdle_.clear();
    clothesSit_.clear();
    fWalksSideways_ = false;
    for (const std::string& url : person_->getWornItems()) {
        for (const ClothesAnimation& own : clothesAnimations) {
            if (own.item.empty() || !url.ends_with(own.item)) continue;
            if (!own.walk.empty()) clothesWalk_ = known(own.walk);
            if (!own.idle.empty()) clothesIdle_ = known(own.idle);
            if (!own.sit.empty()) clothesSit_ = known(own.sit);
            fWalksSideways_ = fWalksSideways_ || own.fSideways;
        }
    }
    if (active_.empty()) resume();
}

std::string AnimationManager::poseInClothes() {
    std::string pose = "static";
    for (const ClothesAnimation& own : clothesAnimations) {
        const auto isIt = [&](const std::string& url) { return url.ends_with(own.item); };
        if (own.item.empty() || own.idle.empty()) continue;
        if (std::ranges::any_of(person_->getWornItems(), isIt)) pose = own.idle;
    }
    return known(pose);
}

void AnimationManager::reset() {
    fWalking_ = false;
    fEnabled_ = true;
    fPaused_ = false;
    active_.clear();
    dropIdle();
    clearHoldAngle();
    lastRequestedAngle_.reset();
}

// --- playing ---

void AnimationManager::play(const std::string& name, bool fLoop, double rate) {
    if (!person_->isHeadOnly()) person_->getAnimationLibrary().start(name, fLoop, kBlend, rate);
}

// Nobody sees a dance from the side.
static std::optional<double> angleToPerformAt(double facing) {
    using View = PersonPartView;
    const int view = View::getViewForAngle(facing);
    if (view == View::kViewRight) return View::getAngleForView(View::kViewFrontRight);
    if (view == View::kViewLeft) return View::getAngleForView(View::kViewFrontLeft);
    return {};
}

bool AnimationManager::start(const std::string& name, bool fMayQueue, std::optional<double> angle, bool fLoop,
                             bool fCommand) {
    if (fPaused_ || (fCommand && !fEnabled_)) return false;
    if (!person_->hasAnimation(name) && !person_->getAnimationSequence(name)) return false;
    const bool fBusy = !active_.empty() && person_->isAnimating();
    if (!person_->startAnimation(name, fMayQueue && fBusy, fLoop)) return false;
    active_ = name;
    if (fCommand && !angle) angle = angleToPerformAt(person_->getCameraAngle());
    if (angle) {
        holdAngle_ = angle;
        person_->rotateTo(*angle);
    }
    return true;
}

void AnimationManager::startIdleAfterwards(std::optional<double> angle) {
    if (angle && !idle_.angle) idle_.angle = angle;
}

std::string AnimationManager::getActiveName() const { return active_; }

void AnimationManager::onEnded(const std::string& name) {
    const Animation3D* next = person_->getActiveAnimation();
    const bool fQueued = next && next->name_ != person_->getDefaultPose() && next->name_ != name;
    if (fQueued) {  // one that was told by name takes over
        active_ = next->name_;
        return;
    }
    active_.clear();
    holdAngle_.reset();
    if (lockedAngle_) person_->rotateTo(*lockedAngle_);
    resume();
}

void AnimationManager::resume() {
    if (fPaused_) return;
    if (fWalking_) {
        play(!clothesWalk_.empty() ? clothesWalk_ : walk_.empty() ? kWalk : walk_, true, walkRate_);
    } else if (!idle_.name.empty()) {
        play(!isSitting() ? idle_.name : clothesSit_.empty() ? sit_ : clothesSit_, idle_.fLoop || isSitting());
    } else {
        play(!clothesIdle_.empty() ? clothesIdle_ : fEnabled_ ? person_->getDefaultPose() : "static", true);
    }
}

// --- walking ---

void AnimationManager::startWalk(unsigned speed) {
    walkRate_ = std::clamp(speed / kWalkSpeed * frameRate_ / 24, 0.5, 2.0);
    if (idle_.keep == 0 && !fWalking_) dropIdle();  // how he will stand there may be known on the way
    fWalking_ = true;
    active_.clear();
    clearHoldAngle();
    resume();
}

void AnimationManager::stopWalk() {
    if (std::exchange(fWalking_, false) && active_.empty()) startIdle();
}

// --- idling ---

void AnimationManager::setIdle(Idle idle, bool fStartNow) {
    const std::string name = known(idle.name);
    if (idle_.keep == 2 && idle.keep < 2) return;
    idle_ = std::move(idle);
    idle_.name = name;
    if (fStartNow && active_.empty()) startIdle();
}

void AnimationManager::clearIdle(const std::string& name) {
    if (idle_.name != name || idle_.keep == 2) return;
    dropIdle();
    if (active_.empty() && !fWalking_) resume();
}

// Who sat higher than the floor stands on it again.
void AnimationManager::dropIdle() {
    if (std::exchange(idle_, {}).offset.value_or(0) != 0) person_->setOffset(0);
}

void AnimationManager::startIdle() {
    if (idle_.angle) person_->rotateTo(*idle_.angle);
    if (idle_.offset) person_->setOffset(*idle_.offset);
    resume();
}

void AnimationManager::enable(bool fEnabled) {
    if (std::exchange(fEnabled_, fEnabled) != fEnabled && active_.empty()) resume();
}

void AnimationManager::pause(bool fPause) {
    if (std::exchange(fPaused_, fPause) && !fPause) resume();
}

// --- turning ---

bool AnimationManager::canRotate() const {
    return fEnabled_ && !fPaused_ && !fWalking_ && !getHoldAngle() && !isSitting();
}

void AnimationManager::rotateTo(double angle, bool fLock, double rate) {
    lastRequestedAngle_ = angle;
    lockedAngle_ = fLock ? std::optional(angle) : std::nullopt;
    if (idle_.angle) idle_.angle = angle;  // else he turns back once the room goes on behind a window
    person_->rotateTo(angle, rate);
}

// A little away from the figure, or it would turn with every twitch of the pointer.
void AnimationManager::faceTowards(Point stage) {
    constexpr double kNear = 30;
    if (!canRotate()) return;
    const Rect body = person_->bounds(stage2d());
    const Point to = stage - Point{body.center().x, body.y + body.height * 0.4};
    if (to.length() < kNear) return;
    const double angle = PersonPartView::getClosestViewAngle(std::atan2(to.x, to.y));
    if (lastRequestedAngle_ == angle) return;
    lastRequestedAngle_ = angle;
    person_->rotateTo(angle);
}

}  // namespace zantalia

// Colours, proportions, movements and bounds of a figure.
#include <algorithm>
#include <cmath>

#include "client/avatar/CritterAura.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonAnimationLibrary.h"
#include "client/avatar/PersonEffect.h"
#include "client/avatar/PersonFace.h"
#include "client/avatar/PersonPartKinds.h"
#include "client/avatar/PersonView.h"
#include "client/diag/Output.h"

namespace zantalia {

using namespace runtime;

// --- colours ---

static std::uint32_t mixed(std::uint32_t from, std::uint32_t to, int alpha) {
    std::uint32_t result = 0;
    for (int shift : {16, 8, 0}) {
        const int a = int(from >> shift & 255), b = int(to >> shift & 255);
        result |= std::uint32_t(a + (b - a) * std::clamp(alpha, 0, 255) / 255) << shift;
    }
    return result;
}

void Person::setColor(int& current, int* saved, ColorSetter setter, std::uint32_t color, int alpha) {
    const std::uint32_t shown = alpha < 255 && current >= 0 ? mixed(std::uint32_t(current), color, alpha) : color;
    current = std::int32_t(color);
    if (saved) *saved = current;
    forEachPart([&](PersonPart& part) { (part.*setter)(shown); });
}

void Person::setSkinColor(std::uint32_t color, int alpha, bool fTemporary) {
    setColor(skinColor_, fTemporary ? nullptr : &attributes_.skinColor, &PersonPart::setSkinColor, color, alpha);
}
void Person::setHairColor(std::uint32_t color, int alpha, bool fTemporary) {
    setColor(hairColor_, fTemporary ? nullptr : &attributes_.hairColor, &PersonPart::setHairColor, color, alpha);
}
void Person::setEyeColor(std::uint32_t color, int alpha, bool fTemporary) {
    setColor(eyeColor_, fTemporary ? nullptr : &attributes_.eyeColor, &PersonPart::setEyeColor, color, alpha);
}
void Person::setEyebrowColor(std::uint32_t color, int alpha) {
    setColor(eyebrowColor_, &attributes_.eyebrowColor, &PersonPart::setEyebrowColor, color, alpha);
}
std::uint32_t Person::getSkinColor(bool fSaved) const {
    return std::uint32_t(fSaved ? attributes_.skinColor : skinColor_);
}
std::uint32_t Person::getHairColor(bool fSaved) const {
    return std::uint32_t(fSaved ? attributes_.hairColor : hairColor_);
}
std::uint32_t Person::getEyeColor(bool fSaved) const {
    return std::uint32_t(fSaved ? attributes_.eyeColor : eyeColor_);
}
std::uint32_t Person::getEyebrowColor(bool) const { return std::uint32_t(eyebrowColor_); }

void Person::setBitmapFill(const std::shared_ptr<Pixels>& pattern, const std::string& fillType) {
    skinFill_ = pattern;
    forEachPart([&](PersonPart& part) { part.setBitmapFill(fillType, pattern); });
}

void Person::customizePart(PersonPart& part) {
    if (skinColor_ >= 0) part.setSkinColor(std::uint32_t(skinColor_));
    if (hairColor_ >= 0) part.setHairColor(std::uint32_t(hairColor_));
    if (eyebrowColor_ >= 0) part.setEyebrowColor(std::uint32_t(eyebrowColor_));
    if (eyeColor_ >= 0) part.setEyeColor(std::uint32_t(eyeColor_));
    part.setBitmapFill("skin", skinFill_);
    for (const auto& effect : effects_) effect->applyToPart(part);
    if (part.getMarker() == "pelvis_marker" && part.isItem("pixi") && part.getPivot().y < 0) {
        part.changeMarker("base_marker", attributes_.pelvisOffset);
    }
    if (std::find(cachedItems_.begin(), cachedItems_.end(), part.getUrl()) == cachedItems_.end()) {
        applyMasksAndTattoos(part);
    }
    part.setView(PersonPartView::getAngleForView(shownView_ ? shownView_ : view_->view()));
    if (stage()) takeVehicleOffset(part);
}

// --- proportions ---

bool PersonAttributes::setScale(double upperLeg, double lowerLeg, double upperArm, double lowerArm, double height,
                                double width) {
    const PersonAttributes before = *this;
    for (const auto& [name, scale] : {std::pair("leg_upper_", upperLeg), std::pair("leg_lower_", lowerLeg),
                                      std::pair("arm_upper_", upperArm), std::pair("arm_lower_", lowerArm)}) {
        for (const char* side : {"left_marker", "right_marker"}) scaleParts[std::string(name) + side] = scale;
    }
    scaleOverall = height;
    scaleWidth = width;
    return scaleParts != before.scaleParts || height != before.scaleOverall || width != before.scaleWidth;
}

double PersonAttributes::partScale(const std::string& marker) const {
    auto found = scaleParts.find(marker);
    return found == scaleParts.end() || found->second == 0 ? 1 : found->second;
}

static double ratio(double width, double overall) { return overall > 0 ? width / overall : 1; }

void Person::setScale(double upperLeg, double lowerLeg, double upperArm, double lowerArm, double height, double width) {
    const bool fChanged = attributes_.setScale(upperLeg, lowerLeg, upperArm, lowerArm, height, width);
    overallScale_ = height;
    widthScale_ = width;
    if (!fChanged) return;
    library_->removeBitmapAnimations();
    library_->updateScale(height, ratio(width, height), attributes_.scaleParts);
    forceRedraw();
}

void Person::resetScale(bool fApplyScaleEffects) {
    setOverallScale(attributes_.scaleOverall);
    setWidthScale(attributes_.scaleWidth);
    if (!fApplyScaleEffects) return;
    for (const auto& effect : std::vector(effects_)) {
        if (dynamic_cast<PersonScaleEffect*>(effect.get())) effect->wear(*this);
    }
}

void Person::setOverallScale(double scale, bool fTemporary) {
    if (scale != overallScale_) library_->removeBitmapAnimations();
    overallScale_ = scale;
    if (!fTemporary) attributes_.scaleOverall = scale;
    library_->setOverallScale(scale);
    updateShoeOffsetY();
}

void Person::setHeightScale(double scale, bool fTemporary) {
    overallScale_ = scale;
    if (!fTemporary) attributes_.scaleOverall = scale;
    library_->setOverallScale(scale);
    library_->setWidthScale(ratio(widthScale_, scale));
    updateShoeOffsetY();
}

void Person::setWidthScale(double scale, bool fTemporary) {
    if (scale != widthScale_) library_->removeBitmapAnimations();
    widthScale_ = scale;
    if (!fTemporary) attributes_.scaleWidth = scale;
    library_->setWidthScale(ratio(scale, fTemporary ? overallScale_ : attributes_.scaleOverall));
    forceRedraw();
}

void Person::setPartScale(const std::string& marker, double scale) {
    library_->removeBitmapAnimations();
    attributes_.scaleParts[marker] = scale;
    library_->setPartsScale(attributes_.scaleParts);
    forceRedraw();
}

double Person::getOverallScale(bool fSaved) const { return fSaved ? attributes_.scaleOverall : overallScale_; }
double Person::getWidthScale(bool fSaved) const { return fSaved ? attributes_.scaleWidth : widthScale_; }

void Person::setEyeScale(double scale) {
    attributes_.eyeScale = scale == 0 ? 1 : scale;
    if (face_) face_->scaleEyes(attributes_.eyeScale);
}
void Person::setEyeOffset(Point offset) {
    attributes_.eyeOffsetX = offset.x;
    attributes_.eyeOffsetY = offset.y;
    if (face_) face_->offsetEyes(offset);
}
void Person::forceEyesOpen(bool fOpen) {
    if (face_) face_->forceEyesOpen(fOpen);
    forceRedraw();
}

// --- movements ---

Animation3D* Person::addAnimation(const std::string& url, const std::string& name, bool fLoadNow) {
    return library_->addAnimation(url, name, fLoadNow);
}
void Person::addAnimationSequence(const std::string& url, const std::string& name) {
    library_->addAnimationSequence(url, name);
}

bool Person::startAnimation(const std::string& name, bool fMayQueue, bool fLoop, bool fAtOnce, bool) {
    if (isHeadOnly()) return false;
    if (!hasAnimation(name) && !getAnimationSequence(name)) {
        Output::info("animation not found " + name);
        return false;
    }
    const Ref<Animation3D> active = library_->active();
    const double blend = fAtOnce ? 0 : 300;
    const bool fFree = !active || !active->isAnimating() || (active->isInterruptible() && !fMayQueue);
    if (Animation3D* animation = getAnimation(name); animation && (fFree || animation != active.get())) {
        animation->animationType_ = fLoop;
    }
    if (fFree) return library_->start(name, fLoop, blend);
    if (!fMayQueue || !queueAnimation(name, fLoop)) return false;
    stopAnimation();
    return true;
}

bool Person::queueAnimation(const std::string& name, bool fLoop, bool) {
    return !isHeadOnly() && library_->queueAnimation(name, fLoop);
}
void Person::unqueueAnimation(const std::string& name) { library_->removeFromQueue(name); }
void Person::clearAnimationQueue() { library_->clearQueue(); }
bool Person::stopAnimation(const std::string& name, bool fInterrupt) { return library_->stop(name, fInterrupt); }
void Person::pauseAnimation(bool fPause) { fPaused_ = fPause; }
void Person::setDefaultPose(const std::string& name, bool fLoop, bool fReturnToDefault) {
    library_->setDefault(name, fLoop, fReturnToDefault);
}
std::string Person::getDefaultPose() const { return library_->defaultName(); }
Animation3D* Person::getAnimation(const std::string& name) const { return library_->getAnimation(name); }
Animation3D* Person::getAnimationByURL(const std::string& url) const { return library_->getAnimationByURL(url); }
Animation3DSequence* Person::getAnimationSequence(const std::string& name) const {
    return library_->getAnimationSequence(name);
}
bool Person::hasAnimation(const std::string& name) const { return getAnimation(name); }
const std::map<std::string, Ref<Animation3D>>& Person::getAnimations() const { return library_->animations(); }
Animation3D* Person::getActiveAnimation() const { return library_->active(); }
bool Person::isAnimating() const { return getActiveAnimation() && getActiveAnimation()->isAnimating(); }
void Person::clipAnimations(const std::optional<Rect>& rect) { library_->clip(rect); }

void Person::enableItemAnimationAll(bool fOn) {
    forEachPart([&](PersonPart& part) { part.enableAnimation(fOn); });
}

void Person::addFxToItem(const std::string& effectURL, const std::string& itemURL, const std::string& name) {
    forEachPartOfItem(itemURL, [&](PersonPart& part) {  // each shows a clip of its own
        auto fx = make<PersonPartFx>(effectURL, name);
        fx->load();
        part.addFx(fx);
    });
}

void Person::updateItemAura(const std::string& url, int itemid) {
    forEachPartOfItem(url, [&](PersonPart& part) {
        if (part.hasAura()) part.addAura(CritterAura::getColor(itemid));
    });
}

// --- bounds ---

std::optional<Rect> Person::getHeadBounds(const DisplayObject* space) const {
    static const std::vector<const char*> male = {"/beard", "/mall", "/shapeshifting", "/mhead"},
                                          other = {"/fall", "/shapeshifting", "/fhead"};
    for (const char* text : isMale() ? male : other) {
        const std::string url = findItemUrl(text);
        if (url.empty()) continue;
        Rect all;
        forEachPartOfItem(url, [&](PersonPart& part) { all = all.united(part.headBounds(space)); });
        return all;
    }
    return std::nullopt;
}

Rect Person::getPartBounds(const DisplayObject* space, const std::string& location) const {
    if (location == "head") return getHeadBounds(space).value_or(Rect());
    static const std::map<std::string, std::vector<std::string>> partPatternMap = {
        {"arm_left", {"arm_upper_left", "arm_lower_left"}},
        {"arm_right", {"arm_upper_right", "arm_lower_right"}},
        {"leg_left", {"leg_upper_left", "leg_lower_left"}},
        {"leg_right", {"leg_upper_right", "leg_lower_right"}},
        {"foot_left", {"shoe_lower_left"}},
        {"foot_right", {"shoe_lower_right"}},
    };
    auto known = partPatternMap.find(location);
    const std::vector<std::string> patterns = known == partPatternMap.end() ? std::vector{location} : known->second;
    Rect all;
    forEachPart([&](PersonPart& part) {
        for (const std::string& pattern : patterns) {
            if (part.getMarker().find(pattern) != std::string::npos) all = all.united(part.bounds(space));
        }
    });
    return all;
}

unsigned Person::getHeight(const DisplayObject* space) const { return unsigned(std::max(bounds(space).height, 0.0)); }

}  // namespace zantalia

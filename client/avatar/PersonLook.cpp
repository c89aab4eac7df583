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

void Person::setColor(std::int32_t& current, std::int32_t* saved, ColorSetter setter, std::uint32_t color, int alpha) {
    const std::uint32_t shown = alpha < 255 && current >= 0 ? mixed(std::uint32_t(current), color, alpha) : color;
    current = std::int32_t(color);
    if (saved) *saved = current;
    forEachPart([&](PersonPart& part) { (part.*setter)(shown); });
}

void Person::setSkinColor(std::uint32_t color, int alpha, bool fTemporary) {
    setColor(m_skinColor, fTemporary ? nullptr : &m_attributes.m_skinColor, &PersonPart::setSkinColor, color, alpha);
}
void Person::setHairColor(std::uint32_t color, int alpha, bool fTemporary) {
    setColor(m_hairColor, fTemporary ? nullptr : &m_attributes.m_hairColor, &PersonPart::setHairColor, color, alpha);
}
void Person::setEyeColor(std::uint32_t color, int alpha, bool fTemporary) {
    setColor(m_eyeColor, fTemporary ? nullptr : &m_attributes.m_eyeColor, &PersonPart::setEyeColor, color, alpha);
}
void Person::setEyebrowColor(std::uint32_t color, int alpha) {
    setColor(m_eyebrowColor, &m_attributes.m_eyebrowColor, &PersonPart::setEyebrowColor, color, alpha);
}
std::uint32_t Person::getSkinColor(bool fSaved) const {
    return std::uint32_t(fSaved ? m_attributes.m_skinColor : m_skinColor);
}
std::uint32_t Person::getHairColor(bool fSaved) const {
    return std::uint32_t(fSaved ? m_attributes.m_hairColor : m_hairColor);
}
std::uint32_t Person::getEyeColor(bool fSaved) const {
    return std::uint32_t(fSaved ? m_attributes.m_eyeColor : m_eyeColor);
}
std::uint32_t Person::getEyebrowColor(bool) const { return std::uint32_t(m_eyebrowColor); }

void Person::setBitmapFill(const std::shared_ptr<Pixels>& pattern, const std::string& fillType) {
    m_skinFill = pattern;
    forEachPart([&](PersonPart& part) { part.setBitmapFill(fillType, pattern); });
}

void Person::customizePart(PersonPart& part) {
    if (m_skinColor >= 0) part.setSkinColor(std::uint32_t(m_skinColor));
    if (m_hairColor >= 0) part.setHairColor(std::uint32_t(m_hairColor));
    if (m_eyebrowColor >= 0) part.setEyebrowColor(std::uint32_t(m_eyebrowColor));
    if (m_eyeColor >= 0) part.setEyeColor(std::uint32_t(m_eyeColor));
    part.setBitmapFill("skin", m_skinFill);
    for (const auto& effect : m_effects) effect->applyToPart(part);
    if (part.getMarker() == "pelvis_marker" && part.isItem("pixi") && part.getPivot().y < 0) {
        part.changeMarker("base_marker", m_attributes.pelvisOffset);
    }
    if (std::find(m_cachedItems.begin(), m_cachedItems.end(), part.getUrl()) == m_cachedItems.end()) {
        applyMasksAndTattoos(part);
    }
    part.setView(PersonPartView::getAngleForView(m_shownView ? m_shownView : m_view->view()));
    if (stage()) takeVehicleOffset(part);
}

// --- proportions ---

bool PersonAttributes::setScale(double upperLeg, double lowerLeg, double upperArm, double lowerArm, double height,
                                double width) {
    const PersonAttributes before = *this;
    for (const auto& [name, scale] : {std::pair("leg_upper_", upperLeg), std::pair("leg_lower_", lowerLeg),
                                      std::pair("arm_upper_", upperArm), std::pair("arm_lower_", lowerArm)}) {
        for (const char* side : {"left_marker", "right_marker"}) m_scaleParts[std::string(name) + side] = scale;
    }
    m_scaleOverall = height;
    m_scaleWidth = width;
    return m_scaleParts != before.m_scaleParts || height != before.m_scaleOverall || width != before.m_scaleWidth;
}

double PersonAttributes::partScale(const std::string& marker) const {
    auto found = m_scaleParts.find(marker);
    return found == m_scaleParts.end() || found->second == 0 ? 1 : found->second;
}

static double ratio(double width, double overall) { return overall > 0 ? width / overall : 1; }

void Person::setScale(double upperLeg, double lowerLeg, double upperArm, double lowerArm, double height, double width) {
    const bool fChanged = m_attributes.setScale(upperLeg, lowerLeg, upperArm, lowerArm, height, width);
    m_overallScale = height;
    m_widthScale = width;
    if (!fChanged) return;
    m_library->removeBitmapAnimations();
    m_library->updateScale(height, ratio(width, height), m_attributes.m_scaleParts);
    forceRedraw();
}

void Person::resetScale(bool fApplyScaleEffects) {
    setOverallScale(m_attributes.m_scaleOverall);
    setWidthScale(m_attributes.m_scaleWidth);
    if (!fApplyScaleEffects) return;
    for (const auto& effect : std::vector(m_effects)) {
        if (dynamic_cast<PersonScaleEffect*>(effect.get())) effect->wear(*this);
    }
}

void Person::setOverallScale(double scale, bool fTemporary) {
    if (scale != m_overallScale) m_library->removeBitmapAnimations();
    m_overallScale = scale;
    if (!fTemporary) m_attributes.m_scaleOverall = scale;
    m_library->setOverallScale(scale);
    updateShoeOffsetY();
}

void Person::setHeightScale(double scale, bool fTemporary) {
    m_overallScale = scale;
    if (!fTemporary) m_attributes.m_scaleOverall = scale;
    m_library->setOverallScale(scale);
    m_library->setWidthScale(ratio(m_widthScale, scale));
    updateShoeOffsetY();
}

void Person::setWidthScale(double scale, bool fTemporary) {
    if (scale != m_widthScale) m_library->removeBitmapAnimations();
    m_widthScale = scale;
    if (!fTemporary) m_attributes.m_scaleWidth = scale;
    m_library->setWidthScale(ratio(scale, fTemporary ? m_overallScale : m_attributes.m_scaleOverall));
    forceRedraw();
}

void Person::setPartScale(const std::string& marker, double scale) {
    m_library->removeBitmapAnimations();
    m_attributes.m_scaleParts[marker] = scale;
    m_library->setPartsScale(m_attributes.m_scaleParts);
    forceRedraw();
}

double Person::getOverallScale(bool fSaved) const { return fSaved ? m_attributes.m_scaleOverall : m_overallScale; }
double Person::getWidthScale(bool fSaved) const { return fSaved ? m_attributes.m_scaleWidth : m_widthScale; }

void Person::setEyeScale(double scale) {
    m_attributes.m_eyeScale = scale == 0 ? 1 : scale;
    if (m_face) m_face->scaleEyes(m_attributes.m_eyeScale);
}
void Person::setEyeOffset(Point offset) {
    m_attributes.m_eyeOffsetX = offset.x;
    m_attributes.m_eyeOffsetY = offset.y;
    if (m_face) m_face->offsetEyes(offset);
}
void Person::forceEyesOpen(bool fOpen) {
    if (m_face) m_face->forceEyesOpen(fOpen);
    forceRedraw();
}

// --- movements ---

Animation3D* Person::addAnimation(const std::string& url, const std::string& name, bool fLoadNow) {
    return m_library->addAnimation(url, name, fLoadNow);
}
void Person::addAnimationSequence(const std::string& url, const std::string& name) {
    m_library->addAnimationSequence(url, name);
}

bool Person::startAnimation(const std::string& name, bool fMayQueue, bool fLoop, bool fAtOnce, bool) {
    if (isHeadOnly()) return false;
    if (!hasAnimation(name) && !getAnimationSequence(name)) {
        Output::info("animation not found " + name);
        return false;
    }
    const Ref<Animation3D> active = m_library->active();
    const double blend = fAtOnce ? 0 : 300;
    const bool fFree = !active || !active->isAnimating() || (active->isInterruptible() && !fMayQueue);
    if (Animation3D* animation = getAnimation(name); animation && (fFree || animation != active.get())) {
        animation->m_animationType = fLoop;
    }
    if (fFree) return m_library->start(name, fLoop, blend);
    if (!fMayQueue || !queueAnimation(name, fLoop)) return false;
    stopAnimation();
    return true;
}

bool Person::queueAnimation(const std::string& name, bool fLoop, bool) {
    return !isHeadOnly() && m_library->queueAnimation(name, fLoop);
}
void Person::unqueueAnimation(const std::string& name) { m_library->removeFromQueue(name); }
void Person::clearAnimationQueue() { m_library->clearQueue(); }
bool Person::stopAnimation(const std::string& name, bool fInterrupt) { return m_library->stop(name, fInterrupt); }
void Person::pauseAnimation(bool fPause) { m_fPaused = fPause; }
void Person::setDefaultPose(const std::string& name, bool fLoop, bool fReturnToDefault) {
    m_library->setDefault(name, fLoop, fReturnToDefault);
}
std::string Person::getDefaultPose() const { return m_library->defaultName(); }
Animation3D* Person::getAnimation(const std::string& name) const { return m_library->getAnimation(name); }
Animation3D* Person::getAnimationByURL(const std::string& url) const { return m_library->getAnimationByURL(url); }
Animation3DSequence* Person::getAnimationSequence(const std::string& name) const {
    return m_library->getAnimationSequence(name);
}
bool Person::hasAnimation(const std::string& name) const { return getAnimation(name); }
const std::map<std::string, Ref<Animation3D>>& Person::getAnimations() const { return m_library->animations(); }
Animation3D* Person::getActiveAnimation() const { return m_library->active(); }
bool Person::isAnimating() const { return getActiveAnimation() && getActiveAnimation()->isAnimating(); }
void Person::clipAnimations(const std::optional<Rect>& rect) { m_library->clip(rect); }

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

void Person::updateItemAura(const std::string& url, std::int32_t itemid) {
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

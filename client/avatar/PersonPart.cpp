#include "client/avatar/PersonPart.h"

#include <algorithm>
#include <cmath>

#include "client/avatar/ClothingHelper.h"
#include "client/avatar/PersonPartView.h"
#include "client/boot/Interface.h"
#include "runtime/Clip.h"
#include "runtime/Loop.h"
#include "runtime/Recorder.h"

namespace zantalia {

using namespace runtime;

// No limb that points at the viewer becomes shorter than this share of its length.
static constexpr double kShortest = 0.34;

PersonPart::PersonPart(std::string url, std::string category, int layer, std::string source)
    : url_(std::move(url)), marker_(std::move(category)), source_(std::move(source)), layer_(layer) {
    setMouseChildren(false);
}

PersonPart::~PersonPart() = default;

void PersonPart::destroy() {
    fDestroyed_ = true;
    loaded_ = nullptr;
    shown_ = next_ = prepared_ = nullptr;
    remove();
}

void PersonPart::remove() {
    removeFromParent();
}

std::string PersonPart::getPartUrl() const {
    return url_ + "/" + source_ + ".svg";
}

int PersonPart::getLayer(int view) const {
    const auto& own = viewLayers_[std::size_t(std::clamp(view, 0, PersonPartView::kNumViews))];
    return own ? *own : layer_;
}

void PersonPart::changeMarker(const std::string& marker, const Position& offset) {
    marker_ = marker;
    joint_ = -2;
    setPivot({-offset.m_a, offset.m_c});
}

void PersonPart::setPivot(Point pivot) {
    if (pivot == pivot_) return;
    pivot_ = pivot;
    changed();
}

// --- kinds ---

std::string_view PersonPart::itemPath(std::string_view url) {
    const std::string path = Interface::imagePathOffset();
    return url.starts_with(path) ? url.substr(path.size()) : url;
}

bool PersonPart::isVehicle() const {
    return ClothingHelper::isVehicleURL(url_);
}

// --- loading ---

void PersonPart::load(const Loaded& done) {
    loaded_ = done;
    if (!Skeleton::get()) {
        return Skeleton::load({this, [this] { Skeleton::get() ? load(loaded_) : finishLoading(); }});
    }
    PartArt::load(getPartUrl(), {this, &PersonPart::artLoaded});
}

void PersonPart::constructPart(const DisplayObject& clip, const Loaded& done) {
    loaded_ = done;
    const auto* art = dynamic_cast<const Clip*>(&clip);
    artLoaded(art ? PartArt::read(*art->data()) : nullptr);
}

void PersonPart::artLoaded(std::shared_ptr<const PartArt> art) {
    if (fDestroyed_) return;
    m_look.art = std::move(art);
    if (!m_look.art || m_isMask || m_isTattoo) return finishLoading();
    next_ = PartPicture::get(m_look, step_, {this, &PersonPart::pictureReady});
    if (next_->isReady()) pictureReady();
}

// Never inside load(): who asks for many parts gets them one after the other.
void PersonPart::finishLoading() {
    if (!loaded_) return;
    Loop::get().post([self = Weak<PersonPart>(this)] {
        const Ref<PersonPart> part = self.lock();
        if (part && part->loaded_) Loaded(std::exchange(part->loaded_, nullptr))(*part);
    });
}

void PersonPart::pictureReady() {
    if (next_ && next_->isReady()) {
        shown_ = std::exchange(next_, nullptr);
        changed();
    }
    finishLoading();
}

// --- pictures ---

void PersonPart::expectScale(double scale) {
    if (!shown_ && !next_) step_ = PartPicture::stepFor(scale * Skeleton::kUnit);
}

void PersonPart::askForPicture(int step) const {
    auto* self = const_cast<PersonPart*>(this);
    next_ = PartPicture::get(m_look, step, {self, &PersonPart::pictureReady});
    if (next_->isReady()) shown_ = std::exchange(next_, nullptr);
}

void PersonPart::lookChanged() {
    if (!m_look.art || m_isMask || m_isTattoo) return;
    askForPicture(step_);
    changed();
}

bool PersonPart::prepare(int view) {
    if (!m_look.art || m_isMask || m_isTattoo || view == m_look.view) return true;
    PartLook look = m_look;
    look.view = view;
    prepared_ = PartPicture::get(look, step_, nullptr);
    return prepared_->isReady();
}

void PersonPart::draw(Recorder& recorder) const {
    if (m_look.art && !m_isMask && !m_isTattoo) {
        const double scale = std::hypot(recorder.matrix().a, recorder.matrix().b);
        if (recorder.isAside()) {
            held_.clear();
            m_look.record(recorder, held_);
        } else {
            step_ = PartPicture::stepFor(scale);
            const PartPicture* latest = next_ ? next_.get() : shown_.get();
            if (!latest || !PartPicture::isStillGood(latest->step(), scale)) askForPicture(step_);
            if (shown_) shown_->record(recorder);
        }
    }
    Container::draw(recorder);
}

// --- what the figure asks for ---

const std::string& PersonPart::stateOf(const FigureFace& face) const {
    return marker_ == "hand_left_marker" ? face.handLeft : face.handRight;
}

void PersonPart::setView(double angle) {
    const int view = PersonPartView::getViewForAngle(angle);
    if (view == m_look.view) return;
    m_look.view = view;
    lookChanged();
}

bool PersonPart::render(const FigureFrame& frame, bool) {
    if (joint_ == -2) joint_ = frame.skeleton.find(getAnimationMarker());
    const Joint* joint = frame.joint(joint_);
    if (!joint || !m_look.art) return false;
    bool fNewLook = m_look.view != frame.view;
    m_look.view = frame.view;
    if (m_look.art->hasStates() && m_look.state != stateOf(frame.face)) {
        m_look.state = stateOf(frame.face);
        fNewLook = true;
    }
    if (fNewLook) lookChanged();
    const bool fRound = marker_ == "head_marker" || m_disableForeshorten;
    const double high = Skeleton::kUnit * frame.scales.overall;
    const double across = high * (marker_ == "head_marker" ? 1 : frame.scales.width);
    const double along =
        fRound ? high : high * frame.scales.parts[std::size_t(joint_)] * std::max(joint->length, kShortest);
    const double c = std::cos(joint->turn), s = std::sin(joint->turn);
    setMatrix({c * across, s * across, -s * along, c * along, joint->x - pivot_.x, joint->y - pivot_.y - frame.lift});
    return true;
}

void PersonPart::setChannel(std::int32_t FigureColors::*channel, std::uint32_t color) {
    if (std::exchange(m_look.colors.*channel, std::int32_t(color & 0xFFFFFF)) != std::int32_t(color & 0xFFFFFF)) {
        lookChanged();
    }
}

void PersonPart::setEyes(double scale, Point offset) {
    if (m_look.eyeScale == scale && m_look.eyeOffset == offset) return;
    m_look.eyeScale = scale;
    m_look.eyeOffset = offset;
    lookChanged();
}

void PersonPart::setBitmapFill(const std::string& fillType, const PixelsPtr& pattern) {
    if (fillType != "skin" || m_look.colors.skinFill == pattern) return;
    m_look.colors.skinFill = pattern;
    lookChanged();
}

void PersonPart::addOver(PartLook::Over::Kind kind, const PersonPart& part) {
    const PartLook::Over over{kind, part.m_look.art};
    if (!over.art || std::find(m_look.over.begin(), m_look.over.end(), over) != m_look.over.end()) return;
    m_look.over.push_back(over);
    lookChanged();
}

void PersonPart::removeOver(const PersonPart& part) {
    if (std::erase_if(m_look.over, [&](const PartLook::Over& over) { return over.art == part.m_look.art; })) {
        lookChanged();
    }
}

void PersonPart::setTattoo(const PersonPart& tattoo) {
    if (isSkin()) addOver(PartLook::Over::Tattoo, tattoo);
}
void PersonPart::removeTattoo(const PersonPart& tattoo) {
    removeOver(tattoo);
}
void PersonPart::setMask(const PersonPart& mask) {
    addOver(mask.isEraser() ? PartLook::Over::Erase : PartLook::Over::Keep, mask);
}
void PersonPart::removeMask(const PersonPart& mask) {
    removeOver(mask);
}

void PersonPart::addAura(std::uint32_t color) {
    fAura_ = true;
    setFilters(color ? std::vector{Filter::glow(color, 0.9, 12, 12, 2)} : std::vector<Filter>());
}

void PersonPart::addFx(const Ref<DisplayObject>& fx) {
    addChild(fx);
}

// --- bounds and hits ---

Rect PersonPart::ownBounds(const Matrix& to) const {
    if (!m_look.art) return {};
    return to * m_look.art->bounds(m_look.view);
}

bool PersonPart::ownHit(Point local) const {
    return m_look.art && !m_isMask && !m_isTattoo && visible() && m_look.art->contains(m_look.view, local);
}

}  // namespace zantalia

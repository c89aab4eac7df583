#include "client/avatar/PersonPart.h"

#include <algorithm>
#include <cmath>

#include "client/avatar/PersonPartGroup.h"
#include "client/avatar/PersonPartView.h"
#include "client/boot/Interface.h"
#include "runtime/Clip.h"
#include "runtime/Loop.h"
#include "runtime/Recorder.h"

namespace zantalia {

using namespace runtime;

PersonPart::PersonPart(std::string url, std::string category, int layer, std::string source)
    : m_url(std::move(url)),
      m_marker(std::move(category)),
      m_source(std::move(source)),
      m_layer(layer),
      m_fOnHead(m_marker == "head_marker") {
    setMouseChildren(false);
}

PersonPart::~PersonPart() = default;

void PersonPart::destroy() {
    m_fDestroyed = true;
    m_loaded = nullptr;
    remove();
}

void PersonPart::remove() { removeFromParent(); }

std::string PersonPart::getPartUrl() const { return m_url + "/" + m_source + ".svg"; }

int PersonPart::getLayer(int view) const {
    const auto& own = m_viewLayers[std::size_t(std::clamp(view, 0, PersonPartView::kNumViews))];
    return own ? *own : m_layer;
}

void PersonPart::changeMarker(const std::string& marker, const Position& offset) {
    m_marker = marker;
    m_fOnHead = marker == "head_marker";
    m_joint = -2;
    setPivot({-offset.m_a, offset.m_c});
}

void PersonPart::setPivot(Point pivot) {
    if (pivot == m_pivot) return;
    m_pivot = pivot;
    lookChanged();
}

// --- kinds ---

std::string_view PersonPart::itemPath(std::string_view url) {
    const std::string path = Interface::imagePathOffset();
    return url.starts_with(path) ? url.substr(path.size()) : url;
}

// Skates say themselves how far they lift.
bool PersonPart::isVehicle() const { return isItem("/vehicle"); }

// --- loading ---

void PersonPart::load(const Loaded& done) {
    m_loaded = done;
    if (!Skeleton::get()) {
        return Skeleton::load({this, [this] { Skeleton::get() ? load(m_loaded) : finishLoading(); }});
    }
    PartArt::load(getPartUrl(), {this, &PersonPart::artLoaded});
}

void PersonPart::fetchAhead() {
    PartArt::load(getPartUrl(), {this, [this](std::shared_ptr<const PartArt> art) { m_ahead = std::move(art); }});
}

void PersonPart::constructPart(const DisplayObject& clip, const Loaded& done) {
    m_loaded = done;
    const auto* art = dynamic_cast<const Clip*>(&clip);
    artLoaded(art ? PartArt::read(*art->data()) : nullptr);
}

void PersonPart::artLoaded(std::shared_ptr<const PartArt> art) {
    if (m_fDestroyed) return;
    m_look.art = std::move(art);
    m_ahead = nullptr;
    lookChanged();
    finishLoading();
}

// Never inside load(): who asks for many parts gets them one after the other.
void PersonPart::finishLoading() {
    Loop::get().post([self = Weak<PersonPart>(this)] {
        const Ref<PersonPart> part = self.lock();
        if (part && part->m_loaded) Loaded(std::exchange(part->m_loaded, nullptr))(*part);
    });
}

// --- drawing ---

// Its group has to make another picture.
void PersonPart::lookChanged() {
    for (Container* holder = parent(); holder; holder = holder->parent()) {
        auto* group = dynamic_cast<PersonPartGroup*>(holder);
        if (group) return group->invalidate();
    }
    changed();
}

void PersonPart::setVisible(bool fVisible) {
    if (fVisible == visible()) return;
    DisplayObject::setVisible(fVisible);
    lookChanged();
}

void PersonPart::draw(Recorder& recorder) const {
    if (isDrawn()) {
        m_held.clear();
        m_look.record(recorder, m_held);
    }
    Container::draw(recorder);
}

// --- what the figure asks for ---

const std::string& PersonPart::stateOf(const FigureFace& face) const {
    return m_marker == "hand_left_marker" ? face.handLeft : face.handRight;
}

void PersonPart::setView(double angle) {
    const int view = PersonPartView::getViewForAngle(angle);
    if (view == m_look.view) return;
    m_look.view = view;
    lookChanged();
}

PartLook PersonPart::lookFrom(int view, const FigureFace& face) const {
    PartLook look = m_look;
    look.view = view;
    if (look.art && look.art->hasStates()) look.state = stateOf(face);
    return look;
}

int PersonPart::joint(const Skeleton& skeleton) {
    if (m_joint == -2) m_joint = skeleton.find(getAnimationMarker());
    return m_joint;
}

bool PersonPart::render(const FigureFrame& frame, bool) {
    if (joint(*frame.skeleton) < 0) return false;
    m_look.view = frame.view;
    if (m_look.art && m_look.art->hasStates()) m_look.state = stateOf(*frame.face);
    setMatrix(frame.placeOf(m_joint, isRound(), m_fOnHead, m_pivot));
    return true;
}

void PersonPart::setChannel(std::int32_t FigureColors::* channel, std::uint32_t color) {
    const std::int32_t own = std::int32_t(color) < 0 ? -1 : std::int32_t(color & 0xFFFFFF);
    if (std::exchange(m_look.colors.*channel, own) != own) lookChanged();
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
void PersonPart::removeTattoo(const PersonPart& tattoo) { removeOver(tattoo); }
void PersonPart::setMask(const PersonPart& mask) {
    addOver(mask.isEraser() ? PartLook::Over::Erase : PartLook::Over::Keep, mask);
}
void PersonPart::removeMask(const PersonPart& mask) { removeOver(mask); }

void PersonPart::addAura(std::uint32_t color) {
    m_fAura = true;
    setFilters(color ? std::vector{Filter::glow(color, 0.9, 12, 12, 2)} : std::vector<Filter>());
}

void PersonPart::addFx(const Ref<DisplayObject>& fx) {
    addChild(fx);
    lookChanged();
}

void PersonPart::setFilters(std::vector<Filter> filters) {
    if (filters.empty() && !m_fFiltered) return;
    m_fFiltered = !filters.empty();
    DisplayObject::setFilters(std::move(filters));
    lookChanged();
}

// --- bounds and hits ---

Rect PersonPart::ownBounds(const Matrix& to) const {
    if (!m_look.art) return {};
    return to * m_look.art->bounds(m_look.view);
}

Rect PersonPart::headBounds(const DisplayObject* space) const {
    const Rect head = m_look.art ? m_look.art->headBounds(m_look.view) : Rect();
    return head.isEmpty() ? bounds(space) : matrixTo(space) * head;
}

bool PersonPart::ownHit(Point local) const {
    return m_look.art && !m_isMask && !m_isTattoo && visible() && m_look.art->contains(m_look.view, local);
}

}  // namespace zantalia

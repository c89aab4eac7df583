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
    : url_(std::move(url)),
      marker_(std::move(category)),
      source_(std::move(source)),
      layer_(layer),
      fOnHead_(marker_ == "head_marker") {
    setMouseChildren(false);
}

PersonPart::~PersonPart() = default;

void PersonPart::destroy() {
    fDestroyed_ = true;
    loaded_ = nullptr;
    remove();
}

void PersonPart::remove() { removeFromParent(); }

std::string PersonPart::getPartUrl() const { return url_ + "/" + source_ + ".svg"; }

int PersonPart::getLayer(int view) const {
    const auto& own = viewLayers_[std::size_t(std::clamp(view, 0, PersonPartView::kNumViews))];
    return own ? *own : layer_;
}

void PersonPart::changeMarker(const std::string& marker, const Position& offset) {
    marker_ = marker;
    fOnHead_ = marker == "head_marker";
    joint_ = -2;
    setPivot({-offset.a, offset.c});
}

void PersonPart::setPivot(Point pivot) {
    if (pivot == pivot_) return;
    pivot_ = pivot;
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
    loaded_ = done;
    if (!Skeleton::get()) {
        return Skeleton::load({this, [this] { Skeleton::get() ? load(loaded_) : finishLoading(); }});
    }
    PartArt::load(getPartUrl(), {this, &PersonPart::artLoaded});
}

void PersonPart::fetchAhead() {
    PartArt::load(getPartUrl(), {this, [this](std::shared_ptr<const PartArt> art) { ahead_ = std::move(art); }});
}

void PersonPart::constructPart(const DisplayObject& clip, const Loaded& done) {
    loaded_ = done;
    const auto* art = dynamic_cast<const Clip*>(&clip);
    artLoaded(art ? PartArt::read(*art->data()) : nullptr);
}

void PersonPart::artLoaded(std::shared_ptr<const PartArt> art) {
    if (fDestroyed_) return;
    look_.art = std::move(art);
    ahead_ = nullptr;
    lookChanged();
    finishLoading();
}

// Never inside load(): who asks for many parts gets them one after the other.
void PersonPart::finishLoading() {
    Loop::get().post([self = Weak<PersonPart>(this)] {
        const Ref<PersonPart> part = self.lock();
        if (part && part->loaded_) Loaded(std::exchange(part->loaded_, nullptr))(*part);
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
        held_.clear();
        look_.record(recorder, held_);
    }
    Container::draw(recorder);
}

// --- what the figure asks for ---

const std::string& PersonPart::stateOf(const FigureFace& face) const {
    return marker_ == "hand_left_marker" ? face.handLeft : face.handRight;
}

void PersonPart::setView(double angle) {
    const int view = PersonPartView::getViewForAngle(angle);
    if (view == look_.view) return;
    look_.view = view;
    lookChanged();
}

PartLook PersonPart::lookFrom(int view, const FigureFace& face) const {
    PartLook look = look_;
    look.view = view;
    if (look.art && look.art->hasStates()) look.state = stateOf(face);
    return look;
}

int PersonPart::joint(const Skeleton& skeleton) {
    if (joint_ == -2) joint_ = skeleton.find(getAnimationMarker());
    return joint_;
}

bool PersonPart::render(const FigureFrame& frame, bool) {
    if (joint(*frame.skeleton) < 0) return false;
    look_.view = frame.view;
    if (look_.art && look_.art->hasStates()) look_.state = stateOf(*frame.face);
    setMatrix(frame.placeOf(joint_, isRound(), fOnHead_, pivot_));
    return true;
}

void PersonPart::setChannel(int FigureColors::* channel, std::uint32_t color) {
    const std::int32_t own = std::int32_t(color) < 0 ? -1 : std::int32_t(color & 0xFFFFFF);
    if (std::exchange(look_.colors.*channel, own) != own) lookChanged();
}

void PersonPart::setEyes(double scale, Point offset) {
    if (look_.eyeScale == scale && look_.eyeOffset == offset) return;
    look_.eyeScale = scale;
    look_.eyeOffset = offset;
    lookChanged();
}

void PersonPart::setBitmapFill(const std::string& fillType, const PixelsPtr& pattern) {
    if (fillType != "skin" || look_.colors.skinFill == pattern) return;
    look_.colors.skinFill = pattern;
    lookChanged();
}

void PersonPart::addOver(PartLook::Over::Kind kind, const PersonPart& part) {
    const PartLook::Over over{kind, part.look_.art};
    if (!over.art || std::find(look_.over.begin(), look_.over.end(), over) != look_.over.end()) return;
    look_.over.push_back(over);
    lookChanged();
}

void PersonPart::removeOver(const PersonPart& part) {
    if (std::erase_if(look_.over, [&](const PartLook::Over& over) { return over.art == part.look_.art; })) {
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
    fAura_ = true;
    setFilters(color ? std::vector{Filter::glow(color, 0.9, 12, 12, 2)} : std::vector<Filter>());
}

void PersonPart::addFx(const Ref<DisplayObject>& fx) {
    addChild(fx);
    lookChanged();
}

void PersonPart::setFilters(std::vector<Filter> filters) {
    if (filters.empty() && !fFiltered_) return;
    fFiltered_ = !filters.empty();
    DisplayObject::setFilters(std::move(filters));
    lookChanged();
}

// --- bounds and hits ---

Rect PersonPart::ownBounds(const Matrix& to) const {
    if (!look_.art) return {};
    return to * look_.art->bounds(look_.view);
}

Rect PersonPart::headBounds(const DisplayObject* space) const {
    const Rect head = look_.art ? look_.art->headBounds(look_.view) : Rect();
    return head.isEmpty() ? bounds(space) : matrixTo(space) * head;
}

bool PersonPart::ownHit(Point local) const {
    return look_.art && !isMask_ && !isTattoo_ && visible() && look_.art->contains(look_.view, local);
}

}  // namespace zantalia

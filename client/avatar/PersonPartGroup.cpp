#include "client/avatar/PersonPartGroup.h"

#include <algorithm>
#include <cmath>

#include "client/avatar/Person.h"
#include "client/avatar/PersonFace.h"
#include "runtime/Recorder.h"

namespace zantalia {

using namespace runtime;

PersonPartGroup::PersonPartGroup(Person& person, std::string name, std::vector<std::string> markers)
    : person_(&person), markers_(std::move(markers)), marker_(markers_.front()) {
    setName(std::move(name));
    setMouseChildren(false);
}

void PersonPartGroup::addPart(const Ref<PersonPart>& part) {
    parts_.push_back(part);
    addChild(part);
    invalidate();
}

void PersonPartGroup::removePart(const PersonPart& part) {
    auto found = std::find(parts_.begin(), parts_.end(), &part);
    if (found == parts_.end()) return;
    const Ref<PersonPart> keep = *found;
    parts_.erase(found);
    removeChild(keep);
    invalidate();
}

void PersonPartGroup::invalidate() {
    fStale_ = true;
    person_->forceRedraw();
}

// --- what it shows ---

// By layer, then as they came.
PersonPartGroup::Parts PersonPartGroup::sorted(int view) const {
    Parts sorted = parts_;
    std::stable_sort(sorted.begin(), sorted.end(), [&](const auto& a, const auto& b) {
        return a->getLayer(view) < b->getLayer(view);
    });
    return sorted;
}

PersonPartGroup::Parts PersonPartGroup::drawn(int view) const {
    Parts drawn;
    for (const Ref<PersonPart>& part : sorted(view)) {
        if (auto* face = dynamic_cast<PersonFace*>(part.get())) {
            for (const auto& feature : face->getParts()) {
                if (feature->isDrawn()) drawn.push_back(feature);
            }
        } else if (part->isDrawn()) {
            drawn.push_back(part);
        }
    }
    return drawn;
}

void PersonPartGroup::compose(const Skeleton& skeleton, int view, const FigureFace& face) {
    if (!step_) setScale(std::hypot(person_->matrixTo(nullptr).a, person_->matrixTo(nullptr).b));
    struct Layer {
        Piece piece;
        std::vector<PartLook> looks;
    };
    std::vector<Layer> layers;
    fStates_ = false;
    for (const Ref<PersonPart>& part : drawn(view)) {
        const int joint = part->joint(skeleton);
        if (joint < 0) continue;
        Layer layer{
            {nullptr,
             part->isPlain() ? nullptr : part,
             joint,
             part->isRound(),
             part->getMarker() == "head_marker",
             part->getPivot(),
             {}},
            {part->lookFrom(view, face)}};
        const PartLook& look = layer.looks.front();
        fStates_ = fStates_ || look.art->hasStates();
        if (!layer.piece.part && look.over.empty()) {  // what it hides need not be drawn
            for (Layer& below : layers) {
                if (!below.piece.movesWith(layer.piece)) continue;
                std::erase_if(below.looks, [&](const PartLook& hidden) { return look.art->covers(*hidden.art, view); });
            }
        }
        const bool fJoins = !layers.empty() && !layer.piece.part && !layers.back().piece.part &&
                            layers.back().piece.movesWith(layer.piece);
        if (fJoins) {
            layers.back().looks.push_back(look);
        } else {
            layers.push_back(std::move(layer));
        }
    }
    next_.clear();
    for (Layer& layer : layers) {
        if (layer.looks.empty()) continue;
        if (!layer.piece.part) layer.piece.picture = PartPicture::get(layer.looks, *step_);
        next_.push_back(std::move(layer.piece));
    }
}

bool PersonPartGroup::prepare(const Skeleton& skeleton, int view, const FigureFace& face) {
    if (fStale_ || view != nextView_ || (fStates_ && &face != face_)) {
        fStale_ = false;
        nextView_ = view;
        face_ = &face;
        fNext_ = true;
        compose(skeleton, view, face);
    }
    return !fNext_ || std::all_of(next_.begin(), next_.end(), [](const Piece& piece) {
        return !piece.picture || piece.picture->isReady();
    });
}

void PersonPartGroup::showPrepared() {
    if (!std::exchange(fNext_, false)) return;
    pieces_ = std::move(next_);
    next_.clear();
    view_ = nextView_;
    const Parts row = sorted(view_);
    for (int i = 0; i < int(row.size()); ++i) setChildIndex(row[std::size_t(i)].get(), i);
}

bool PersonPartGroup::render(const FigureFrame& frame, bool) {
    frame_ = &frame;
    for (Piece& piece : pieces_) piece.place = frame.placeOf(piece.joint, piece.fRound, piece.fHead, piece.pivot);
    changed();
    return true;
}

void PersonPartGroup::setScale(double scale) const {
    const double unit = Skeleton::kUnit * person_->getOverallScale(false);
    step_ = PartPicture::stepFor(scale * unit);
    lowest_ = PartPicture::lowest(*step_) / unit;
    highest_ = PartPicture::highest(*step_) / unit;
}

void PersonPartGroup::draw(Recorder& recorder) const {
    if (recorder.isAside()) {  // sharp at every size
        placeParts();
        for (const Ref<PersonPart>& part : drawn(view_)) recorder.object(*part);
        return;
    }
    const Matrix& to = recorder.matrix();
    const double scale = std::sqrt(to.a * to.a + to.b * to.b);
    if (!step_ || scale < lowest_ || scale > highest_) {
        setScale(scale);
        const_cast<PersonPartGroup*>(this)->invalidate();
    }
    for (const Piece& piece : pieces_) {
        if (piece.picture) {
            piece.picture->record(recorder, piece.place);
        } else {
            placeParts();
            recorder.object(*piece.part);
        }
    }
}

// --- where the parts are, for those who ask ---

void PersonPartGroup::placeParts() const {
    if (!frame_) return;
    for (const Ref<PersonPart>& part : parts_) part->render(*frame_, false);
}

Rect PersonPartGroup::boundsIn(const Matrix& to) const {
    placeParts();
    return Container::boundsIn(to);
}

bool PersonPartGroup::hits(Point local) const {
    placeParts();
    return Container::hits(local);
}

}  // namespace zantalia

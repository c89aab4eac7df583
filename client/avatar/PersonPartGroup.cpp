#include "client/avatar/PersonPartGroup.h"

#include <algorithm>

namespace zantalia {

PersonPartGroup::PersonPartGroup(std::string name, std::vector<std::string> markers)
    : markers_(std::move(markers)), marker_(markers_.front()) {
    setName(std::move(name));
    setMouseChildren(false);
}

void PersonPartGroup::addPart(const Ref<PersonPart>& part) {
    parts_.push_back(part);
    addChild(part);
    fInOrder_ = false;
}

void PersonPartGroup::removePart(const PersonPart& part) {
    auto found = std::find(parts_.begin(), parts_.end(), &part);
    if (found == parts_.end()) return;
    const Ref<PersonPart> keep = *found;
    parts_.erase(found);
    removeChild(keep);
}

// By layer, then as they came.
void PersonPartGroup::order() {
    fInOrder_ = true;
    Parts sorted = parts_;
    std::stable_sort(sorted.begin(), sorted.end(),
                     [&](const auto& a, const auto& b) { return a->getLayer(view_) < b->getLayer(view_); });
    for (int i = 0; i < int(sorted.size()); ++i) setChildIndex(sorted[std::size_t(i)].get(), i);
}

bool PersonPartGroup::render(const FigureFrame& frame, bool fForce) {
    if (std::exchange(view_, frame.view) != frame.view || !fInOrder_) order();
    bool fDrawn = false;
    for (const Ref<PersonPart>& part : parts_) fDrawn = part->render(frame, fForce) || fDrawn;
    return fDrawn;
}

}  // namespace zantalia

// Where the parts of a figure go, and what is drawn before what.
#include <algorithm>

#include "client/avatar/Person.h"
#include "client/avatar/PersonAnimationLibrary.h"
#include "client/avatar/PersonFace.h"
#include "client/avatar/PersonPartGroup.h"
#include "client/avatar/PersonPartKinds.h"
#include "client/avatar/PersonView.h"

namespace zantalia {

using namespace runtime;

// --- groups ---

void Person::makeGroups() {
    groups_.clear();
    optionalGroups_.clear();
    static const std::pair<const char*, Markers> fixed[] = {
        {"lower_right_arm", {"hand_right_marker", "arm_lower_right_marker"}},
        {"lower_left_arm", {"hand_left_marker", "arm_lower_left_marker"}},
        {"left_leg", {"leg_lower_left_marker", "leg_upper_left_marker", "shoe_lower_left_marker"}},
        {"right_leg", {"leg_lower_right_marker", "leg_upper_right_marker", "shoe_lower_right_marker"}},
        {"torso_head", {"pelvis_marker", "torso_lower_marker", "torso_upper_marker", "neck_marker", "head_marker"}},
        {"upper_left_arm", {"arm_upper_left_marker"}},
        {"upper_right_arm", {"arm_upper_right_marker"}},
    };
    for (const auto& [name, markers] : fixed) {
        const Ref<PersonPartGroup> group = addGroup(name, markers);
        for (const std::string& marker : markers) groups_[marker] = group;
    }
    groupOf("torso_upper_marker")->setMarker("torso_upper_marker");
}

PersonPartGroup* Person::addGroup(const std::string& name, const Markers& markers) {
    return addChild(make<PersonPartGroup>(*this, name, markers)).get();
}

std::vector<PersonPartGroup*> Person::groups() const {
    std::vector<PersonPartGroup*> groups;
    for (const Ref<DisplayObject>& child : children()) {
        if (auto* group = dynamic_cast<PersonPartGroup*>(child.get())) groups.push_back(group);
    }
    return groups;
}

PersonPartGroup* Person::groupOf(const std::string& marker) const {
    auto found = groups_.find(marker);
    return found == groups_.end() ? nullptr : found->second.get();
}

PersonPartGroup* Person::optionalGroup(const std::string& name) const {
    auto found = optionalGroups_.find(name);
    return found == optionalGroups_.end() ? nullptr : found->second.get();
}

PersonPartGroup* Person::chooseGroup(PersonPart& part) {
    if (!part.group_.empty()) {
        if (PersonPartGroup* group = groupOf(part.group_)) return group;
        if (PersonPartGroup* group = optionalGroup(part.group_)) return group;
    }
    // Parts whose layers reach from `from` to `to`, on these markers. "hand" stands for both.
    static const struct Optional {
        const char* name;
        const char* depthMarker;
        int from, to;
        Markers markers;
    } rows[] = {
        {"nomask_back", "head_marker", -9999, -101, {"head", "torso_upper", "pelvis", "neck", "hand_left"}},
        {"back_pelvis", "pelvis_marker", -9999, -1, {"pelvis"}},
        {"back", "head_marker", -9999, -1, {"head", "torso_upper", "base", "hand_right", "torso_lower"}},
        {"front", "pelvis_marker", 250, 99999, {"pelvis", "torso_upper", "head", "base", "neck", "hand"}},
        {"front_shoulder",
         "torso_upper_marker",
         200,
         99999,
         {"head", "torso_upper", "arm_upper_left", "arm_upper_right", "neck"}},
    };
    const std::string& marker = part.getMarker();
    for (const Optional& row : rows) {
        if (part.getLayer() < row.from || part.getLayer() > row.to) continue;
        const bool fFits = std::any_of(row.markers.begin(), row.markers.end(), [&](const std::string& name) {
            return marker == name + "_marker" || (name == "hand" && marker.starts_with(name));
        });
        if (!fFits) continue;
        Ref<PersonPartGroup>& group = optionalGroups_[row.name];
        if (!group) group = addGroup(row.name, {row.depthMarker});
        part.group_ = row.name;
        return group.get();
    }
    PersonPartGroup* group = groupOf(marker);
    if (group) part.group_ = group->name();
    return group;
}

void Person::leaveGroup(PersonPart& part) {
    for (const Ref<DisplayObject>& child : std::vector(children())) {
        auto* group = dynamic_cast<PersonPartGroup*>(child.get());
        if (!group || part.parent() != group) continue;
        group->removePart(part);
        auto optional = optionalGroups_.find(group->name());
        if (group->getNumParts() || optional == optionalGroups_.end()) return;
        optionalGroups_.erase(optional);
        removeChild(group);
        return;
    }
}

void Person::addPartToDisplayList(const Ref<PersonPart>& part, bool fAddToGroup) {
    if (part->isTattoo() || part->isMask()) {
        Parts& list = part->isTattoo() ? tattoos_ : masks_;
        if (std::find(list.begin(), list.end(), part) == list.end()) list.push_back(part);
        return;
    }
    if (!face_) {
        face_ = make<PersonFace>();
        chooseGroup(*face_)->addPart(face_);
        face_->scaleEyes(getEyeScale());
        face_->offsetEyes(getEyeOffset());
    }
    PersonPartGroup* group = chooseGroup(*part);
    if (auto feature = as<PersonFaceFeature>(part)) {
        const Ref<PersonFaceFeature> before = face_->getFeatureByType(feature->getType());
        if (before && before != feature && !before->isPartOfItem(part->getUrl())) removeItem(before->getUrl());
        if (face_) face_->setFeature(feature);
    } else if (part->isHead() && part->getLayer() > 0) {
        const Ref<PersonPart> before = face_->getHeadPart();
        if (before && before != part && !before->isPartOfItem(part->getUrl())) removeItem(before->getUrl());
        face_->setHead(part);
    } else if (group && fAddToGroup) {
        part->setInGroup(true);
        group->addPart(part);
    } else {
        part->setInGroup(false);
        addChildAt(part, 0);
    }
    if (!loadsInThisMode(*part)) part->setVisible(false);
}

// --- depth ---

namespace {

using DepthRow = std::vector<DisplayObject*>;

int placeIn(const DepthRow& row, const DisplayObject* object) {
    auto found = std::find(row.begin(), row.end(), object);
    return object && found != row.end() ? int(found - row.begin()) : -1;
}

void moveTo(DepthRow& row, DisplayObject* object, int index) {
    const int from = placeIn(row, object);
    row.erase(row.begin() + from);
    row.insert(row.begin() + index, object);
}

// Directly behind the other one, wherever it was.
void putBehind(DepthRow& row, DisplayObject* object, const DisplayObject* other) {
    const int from = placeIn(row, object), to = placeIn(row, other);
    if (from >= 0 && to >= 0) moveTo(row, object, from < to ? to - 1 : to);
}

void keepBehind(DepthRow& row, DisplayObject* object, const DisplayObject* other) {
    const int from = placeIn(row, object), to = placeIn(row, other);
    if (to >= 0 && from > to) moveTo(row, object, to);
}

void keepAhead(DepthRow& row, DisplayObject* object, const DisplayObject* other) {
    const int from = placeIn(row, object), to = placeIn(row, other);
    if (from >= 0 && from < to) moveTo(row, object, to);
}

}  // namespace

void Person::sortByDepth() {
    Row row;
    for (const Ref<DisplayObject>& child : children()) {
        if (dynamic_cast<IPersonPart*>(child.get())) row.push_back(child.get());
    }
    if (!isHeadOnly()) {
        std::stable_sort(row.begin(), row.end(), [](DisplayObject* a, DisplayObject* b) {
            return dynamic_cast<IPersonPart*>(a)->getDepth() > dynamic_cast<IPersonPart*>(b)->getDepth();
        });
        sortLegs(row);
        sortArms(row);
    }
    placeOptionalGroups(row);
    for (int i = 0; i < int(row.size()); ++i) {
        if (childAt(i) != row[std::size_t(i)]) setChildIndex(row[std::size_t(i)], i);
    }
}

void Person::sortLegs(Row& row) const {
    PersonPartGroup *left = groupOf("leg_lower_left_marker"), *right = groupOf("leg_lower_right_marker");
    PersonPartGroup* torso = groupOf("torso_upper_marker");
    const int view = shownView_;
    if (view == PersonPartView::kViewLeft || view == PersonPartView::kViewFrontLeft) {
        keepBehind(row, left, torso);
        keepBehind(row, right, left);
    } else if (view == PersonPartView::kViewRight || view == PersonPartView::kViewFrontRight) {
        keepBehind(row, right, torso);
        keepBehind(row, left, right);
    } else {
        const bool fLeftDeeper = left->getDepth() > right->getDepth();
        putBehind(row, fLeftDeeper ? left : right, torso);
        putBehind(row, fLeftDeeper ? right : left, torso);
    }
    PersonPartGroup* back = optionalGroup("back_pelvis");
    for (auto [leg, other] : {std::pair(left, right), std::pair(right, left)}) {
        const int at = placeIn(row, leg);
        if (back && at < placeIn(row, other) && at < placeIn(row, back)) return putBehind(row, back, leg);
    }
}

void Person::sortArms(Row& row) const {
    PersonPartGroup *upperLeft = groupOf("arm_upper_left_marker"), *upperRight = groupOf("arm_upper_right_marker");
    PersonPartGroup *lowerLeft = groupOf("arm_lower_left_marker"), *lowerRight = groupOf("arm_lower_right_marker");
    PersonPartGroup* torso = groupOf("torso_upper_marker");
    const int view = shownView_;
    if (view == PersonPartView::kViewFront || view == PersonPartView::kViewBack) {
        const bool fLeftDeeper = upperLeft->getDepth() > upperRight->getDepth();
        keepBehind(row, fLeftDeeper ? upperLeft : upperRight, torso);
        keepBehind(row, fLeftDeeper ? upperRight : upperLeft, torso);
    }
    if (view == PersonPartView::kViewRight || view == PersonPartView::kViewFrontRight) {
        keepBehind(row, upperLeft, lowerLeft);
        keepAhead(row, lowerRight, upperRight);
    } else if (view == PersonPartView::kViewLeft || view == PersonPartView::kViewFrontLeft) {
        keepBehind(row, upperRight, lowerRight);
        keepAhead(row, lowerLeft, upperLeft);
    } else if (view != PersonPartView::kViewBack) {
        keepAhead(row, lowerLeft, upperLeft);
        keepAhead(row, lowerRight, upperRight);
    }
}

void Person::placeOptionalGroups(Row& row) const {
    for (const char* name : {"back", "nomask_back"}) {
        if (PersonPartGroup* group = optionalGroup(name)) moveTo(row, group, 0);
    }
    if (PersonPartGroup* shoulder = optionalGroup("front_shoulder")) {
        int top = int(row.size()) - 1;
        if (!isHeadOnly()) {
            top = 0;
            for (const char* marker : {"arm_upper_left_marker", "arm_upper_right_marker", "torso_upper_marker"}) {
                top = std::max(top, placeIn(row, groupOf(marker)));
            }
            if (placeIn(row, shoulder) > top) ++top;
        }
        moveTo(row, shoulder, top);
    }
    PersonPartGroup* front = optionalGroup("front");
    if (front && !isHeadOnly()) moveTo(row, front, int(row.size()) - 1);
}

void Person::placeBehind(const std::string& marker, const std::string& other, bool fForceNext) {
    Row row;
    for (const Ref<DisplayObject>& child : children()) row.push_back(child.get());
    fForceNext ? putBehind(row, groupOf(marker), groupOf(other)) : keepBehind(row, groupOf(marker), groupOf(other));
    for (int i = 0; i < int(row.size()); ++i) setChildIndex(row[std::size_t(i)], i);
}

void Person::placeAfter(const std::string& marker, const std::string& other) {
    Row row;
    for (const Ref<DisplayObject>& child : children()) row.push_back(child.get());
    keepAhead(row, groupOf(marker), groupOf(other));
    for (int i = 0; i < int(row.size()); ++i) setChildIndex(row[std::size_t(i)], i);
}

// --- masks and tattoos ---

void Person::applyMask(PersonPart& mask, PersonPart& part) const {
    if (part.isMask() || part.isFeature() || part.getMarker() != mask.getMarker()) return;
    if (!part.isHair() && part.getLayer() <= 70 && !part.isHead()) return;
    if (part.getLayer() >= mask.getLayer() || (!part.isHair() && part.getLayer() < mask.minLayer_)) return;
    part.setMask(mask);
}

void Person::applyMasksAndTattoos(PersonPart& part) {
    forEachPart([&](PersonPart& other) {
        const bool fSameMarker = other.getMarker() == part.getMarker();
        if (part.isTattoo()) {
            if (fSameMarker && !other.isTattoo()) other.setTattoo(part);
        } else if (part.isMask()) {
            applyMask(part, other);
        } else if (other.isTattoo() && other.isLoaded()) {
            if (fSameMarker) part.setTattoo(other);
        } else if (other.isMask() && other.isLoaded()) {
            applyMask(other, part);
        }
    });
}

void Person::removeMasksAndTattoos(PersonPart& part, bool fCache) {
    const auto listed = [&](Parts& list) { return std::erase_if(list, [&](const auto& p) { return p == &part; }) > 0; };
    if (listed(masks_)) {
        forEachPart([&](PersonPart& other) {
            if (!other.isMask()) other.removeMask(part);
        });
    } else if (listed(tattoos_)) {
        forEachPart([&](PersonPart& other) {
            if (!other.isTattoo()) other.removeTattoo(part);
        });
    } else if (fCache) {
        for (const auto& tattoo : tattoos_) part.removeTattoo(*tattoo);
        for (const auto& mask : masks_) part.removeMask(*mask);
    }
    for (const auto& tattoo : Parts(tattoos_)) {
        if (tattoo->isLoaded()) applyMasksAndTattoos(*tattoo);
    }
}

// --- hiding ---

static bool isListed(const Person::Markers* markers, const PersonPart& part) {
    return !markers || std::find(markers->begin(), markers->end(), part.getMarker()) != markers->end();
}

void Person::hideParts(const Markers* markers, const std::string& excludeItemURL) {
    forEachPart([&](PersonPart& part) {
        if (excludeItemURL.empty() || !part.isPartOfItem(excludeItemURL)) part.setVisible(!isListed(markers, part));
    });
}

void Person::unhideParts(const Markers* markers) {
    forEachPart([&](PersonPart& part) { part.setVisible(isListed(markers, part) && loadsInThisMode(part)); });
}

void Person::showCar(PersonPartCar& car) {
    hideParts(&car.getPartsToHide(), car.getUrl());
    car.setVisible(true);
    animationMode_ = 2;
}

void Person::updateCar() {
    const int before = animationMode_;
    if (auto* car = getPartOfType<PersonPartCar>()) {
        showCar(*car);
    } else if (animationMode_ != 0) {
        unhideParts();
        animationMode_ = 0;
    }
    if (animationMode_ != before) forceRedraw();
}

void Person::hideCar(bool fHide) {
    const Ref<PersonPartCar> car = getPartOfType<PersonPartCar>();
    if (!car) return;
    if (fHide) {
        unhideParts();
        animationMode_ = vehicleOffset_ = 0;
    } else {
        showCar(*car);
        updateShoeOffsetY();
    }
    offset_->setShoeOffset(shoeOffset_ + vehicleOffset_);
    car->setVisible(!fHide);
}

void Person::removeDynamicParts() {
    Parts parts;
    forEachPart([&](PersonPart& part) {
        if (dynamic_cast<PersonPartDynamic*>(&part)) parts.push_back(&part);
    });
    for (const auto& part : parts) removePart(*part, false);
}

PersonPart* Person::getPartAtPoint(Point stage) const {
    PersonPart* found = nullptr;
    forEachPart([&](PersonPart& part) {
        if (part.isMask() || dynamic_cast<PersonPartDynamic*>(&part)) return;
        if (part.bounds(nullptr).contains(stage)) found = &part;
    });
    return found;
}

}  // namespace zantalia

#include "client/avatar/PersonFace.h"

namespace zantalia {

using runtime::Point;

// --- features ---

struct FeatureWord {
    std::string_view word;
    PersonFaceFeature::Type type;
};
static constexpr FeatureWord kFeatureWords[] = {
    {"eyebrow", PersonFaceFeature::kBrows},  // before the eyes: their word is in it
    {"meye", PersonFaceFeature::kEyes},           {"feye", PersonFaceFeature::kEyes},
    {"mouth", PersonFaceFeature::kMouth},         {"nose", PersonFaceFeature::kNose},
    {"moustache", PersonFaceFeature::kMoustache}, {"goatee", PersonFaceFeature::kGoatee},
};

static const FeatureWord* findFeature(std::string_view path) {
    for (const FeatureWord& feature : kFeatureWords) {
        if (path.find(feature.word) != std::string_view::npos) return &feature;
    }
    return nullptr;
}

bool PersonFaceFeature::isFeatureURL(std::string_view path) { return findFeature(path); }

PersonFaceFeature::PersonFaceFeature(std::string url, std::string source, bool fMask)
    : PersonPart(std::move(url), "head_marker", PersonFace::kLayer, std::move(source)) {
    const FeatureWord* feature = findFeature(itemPath(getUrl()));
    type_ = feature ? feature->type : kNose;
    isMask_ = fMask;
}

const std::string& PersonFaceFeature::stateOf(const FigureFace& face) const {
    static const std::string usual;
    if (type_ == kEyes) return fForcedOpen_ ? usual : face.eyes;
    return type_ == kBrows ? face.brows : type_ == kMouth ? face.mouth : usual;
}

// --- the face ---

void PersonFace::setHead(const Ref<PersonPart>& head) {
    removeHead();
    head_ = head;
    addChildAt(head, 0);
}

void PersonFace::removeHead() {
    if (head_) removeChild(head_);
    head_ = nullptr;
    lookChanged();
}

PersonFaceFeature* PersonFace::getFeatureByType(PersonFaceFeature::Type type) const {
    auto found = features_.find(type);
    return found == features_.end() ? nullptr : found->second.get();
}

void PersonFace::setFeature(const Ref<PersonFaceFeature>& feature) {
    if (PersonFaceFeature* before = getFeatureByType(feature->getType())) removeFeature(*before);
    features_[feature->getType()] = feature;
    int index = bool(head_);
    for (const auto& [type, other] : features_) addChildAt(other, index++);
    updateEyes();
    lookChanged();
}

void PersonFace::removeFeature(const PersonFaceFeature& feature) {
    auto found = features_.find(feature.getType());
    if (found == features_.end() || found->second != &feature) return;
    removeChild(found->second);
    features_.erase(found);
    lookChanged();
}

std::vector<Ref<PersonPart>> PersonFace::getParts() const {
    std::vector<Ref<PersonPart>> parts;
    if (head_) parts.push_back(head_);
    for (const auto& [type, feature] : features_) parts.push_back(feature);
    return parts;
}

void PersonFace::updateEyes() {
    if (PersonFaceFeature* eyes = getFeatureByType(PersonFaceFeature::kEyes)) {
        eyes->setEyes(eyeScale_, eyeOffset_);
        eyes->forceOpen(fEyesOpen_);
    }
    if (PersonFaceFeature* brows = getFeatureByType(PersonFaceFeature::kBrows)) brows->setEyes(1, eyeOffset_);
}

void PersonFace::scaleEyes(double scale) {
    eyeScale_ = scale;
    updateEyes();
}
void PersonFace::offsetEyes(Point offset) {
    eyeOffset_ = offset;
    updateEyes();
}
void PersonFace::forceEyesOpen(bool fOpen) {
    fEyesOpen_ = fOpen;
    updateEyes();
}

bool PersonFace::render(const FigureFrame& frame, bool fForce) {
    bool fDrawn = false;
    for (const Ref<PersonPart>& part : getParts()) fDrawn = part->render(frame, fForce) || fDrawn;
    return fDrawn;
}

}  // namespace zantalia

#pragma once
#include <map>

#include "client/avatar/PersonPart.h"

namespace zantalia {

// Eyes, brows, a mouth ... : a face has one of each.
class PersonFaceFeature : public PersonPart {
public:
    enum Type { kMouth, kGoatee, kMoustache, kEyes, kNose, kBrows };  // from the back to the front

    PersonFaceFeature(std::string url, std::string source, bool fMask);

    Type getType() const { return type_; }
    static bool isFeatureURL(std::string_view path);  // behind the path of images
    bool isFeature() const override { return true; }
    void forceOpen(bool fOpen) { fForcedOpen_ = fOpen; }

protected:
    const std::string& stateOf(const FigureFace& face) const override;

private:
    Type type_;
    bool fForcedOpen_ = false;
};

// The head with its features, drawn as one among the parts of the upper body.
class PersonFace : public PersonPart {
public:
    static constexpr int kLayer = 100;

    PersonFace() : PersonPart({}, "head_marker", kLayer, {}) {}

    PersonPart* getHeadPart() const { return head_.get(); }
    void setHead(const Ref<PersonPart>& head);
    void removeHead();
    PersonFaceFeature* getFeatureByType(PersonFaceFeature::Type type) const;
    void setFeature(const Ref<PersonFaceFeature>& feature);
    void removeFeature(const PersonFaceFeature& feature);
    std::vector<Ref<PersonPart>> getParts() const;  // the head first

    void scaleEyes(double scale);
    void offsetEyes(runtime::Point offset);
    void forceEyesOpen(bool fOpen);

    bool isLoaded() const override { return true; }
    bool render(const FigureFrame& frame, bool fForce) override;

private:
    void updateEyes();

    Ref<PersonPart> head_;
    std::map<PersonFaceFeature::Type, Ref<PersonFaceFeature>> features_;
    double eyeScale_ = 1;
    runtime::Point eyeOffset_;
    bool fEyesOpen_ = false;
};

}  // namespace zantalia

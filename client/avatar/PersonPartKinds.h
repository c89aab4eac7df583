#pragma once
#include "client/avatar/PersonPart.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ArtFile;

// Something to sit in: it stands in front of what it hides.
class PersonPartCar : public PersonPart {
public:
    using PersonPart::PersonPart;
    const std::vector<std::string>& getPartsToHide() const;  // by marker
};

// The badge of the wearer's crew. It covers its art, a bare patch wherever that side of the thing has one.
class PersonPartCrewLogo : public PersonPart {
public:
    using PersonPart::PersonPart;
    void setUserID(int userid);
    void setCrewLogoSize(const std::string& size) { size_ = size; }  // of its picture: "small" or "large"
    bool render(const FigureFrame& frame, bool fForce) override;

private:
    void lookForCrew();
    void showLogo();

    int userid_ = 0, crew_ = 0;
    std::string size_, url_;
    Ref<ArtFile> file_;
    Ref<runtime::DisplayObject> logo_;
    int logoFrom_ = 0;  // the view for which it lies there
};

// What somebody adds for a while beside the items. Nobody can touch it.
class PersonPartDynamic : public PersonPart {
public:
    using PersonPart::PersonPart;
};

// A clip that plays on parts of an item.
class PersonPartFx : public runtime::Sprite {
public:
    PersonPartFx(std::string url, std::string name);
    void load();

private:
    std::string url_;
    Ref<runtime::EventDispatcher> file_;
};

}  // namespace zantalia

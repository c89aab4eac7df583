#include "client/avatar/PersonPartKinds.h"

#include "client/assets/ArtFile.h"
#include "client/model/Pcache.h"

namespace zantalia {

using namespace runtime;

const std::vector<std::string>& PersonPartCar::getPartsToHide() const {
    static const std::vector<std::string> legs = {
        "leg_upper_left_marker",  "leg_lower_left_marker",  "shoe_lower_left_marker",
        "leg_upper_right_marker", "leg_lower_right_marker", "shoe_lower_right_marker"};
    return legs;
}

// --- crew logos ---

void PersonPartCrewLogo::setUserID(int userid) {
    userid_ = userid;
    if (!userid) return;
    Pcache::changed().registerObserver({this, &PersonPartCrewLogo::lookForCrew});
    Pcache::ensurePlayer({userid}, {this, [this](ParamsGetPlayerInfo*) { lookForCrew(); }});
}

// The wearer may join another crew meanwhile, and a crew may get another picture.
void PersonPartCrewLogo::lookForCrew() {
    const Player* wearer = Pcache::getPlayer(userid_);
    if (!wearer) return;
    if (std::exchange(crew_, wearer->crewID) != wearer->crewID) {
        Pcache::ensureCrewForPlayer(userid_, {this, [this](Player*) { lookForCrew(); }});
    }
    const Player* crew = crew_ ? Pcache::getPlayer(crew_) : nullptr;
    const std::string url = crew ? crew->getCrewLogoUrl() + "/" + size_ + ".png" : "";
    if (std::exchange(url_, url) == url) return;
    file_ = url.empty() ? nullptr : ArtFile::get(url);
    showLogo();
    if (file_ && !file_->isReady()) file_->listen("complete", this, &PersonPartCrewLogo::showLogo);
}

void PersonPartCrewLogo::showLogo() {
    if (logo_) logo_->removeFromParent();
    logo_ = file_ ? file_->create() : nullptr;
    if (logo_) addChild(logo_);
    logoFrom_ = 0;
    lookChanged();
}

bool PersonPartCrewLogo::render(const FigureFrame& frame, bool fForce) {
    const bool fRendered = PersonPart::render(frame, fForce);
    if (!logo_ || !look_.art || std::exchange(logoFrom_, frame.view) == frame.view) return fRendered;
    const Rect patch = look_.art->bounds(frame.view);
    logo_->setVisible(!patch.isEmpty());
    if (patch.isEmpty()) return fRendered;
    logo_->setPosition(patch.x, patch.y);
    logo_->setWidth(patch.width);
    logo_->setHeight(patch.height);
    return fRendered;
}

// --- effects on parts ---

PersonPartFx::PersonPartFx(std::string url, std::string name) : url_(std::move(url)) {
    setName(std::move(name));
    setMouseEnabled(false);
}

void PersonPartFx::load() {
    auto file = ArtFile::get(url_);
    file_ = file;
    const auto show = [this] {
        const Ref<ArtFile> file = as<ArtFile>(file_);
        if (Ref<DisplayObject> clip = file ? file->create() : nullptr) addChild(clip);
    };
    if (file->isReady()) return show();
    file->listen("complete", this, show);
}

}  // namespace zantalia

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

void PersonPartCrewLogo::setUserID(std::int32_t userid) {
    userid_ = userid;
    if (!userid) return;
    Pcache::changed().registerObserver({this, &PersonPartCrewLogo::lookForCrew});
    Pcache::ensurePlayer({userid}, {this, [this](ParamsGetPlayerInfo*) { lookForCrew(); }});
}

// He may find another one while he wears it.
void PersonPartCrewLogo::lookForCrew() {
    const Player* wearer = Pcache::getPlayer(userid_);
    if (!wearer || std::exchange(crew_, wearer->crewID) == wearer->crewID) return;
    file_ = nullptr;
    showLogo();
    Pcache::ensureCrewForPlayer(userid_, {this, [this](Player* crew) {
                                              if (!crew || crew->getUserID() != crew_) return;
                                              auto file = ArtFile::get(crew->getCrewLogoUrl() + "/large.png");
                                              file_ = file;
                                              if (file->isReady()) return showLogo();
                                              file->listen("complete", this, &PersonPartCrewLogo::showLogo);
                                          }});
}

// In the middle of the part, as wide as its size says, in the art's units.
void PersonPartCrewLogo::showLogo() {
    const Ref<ArtFile> file = as<ArtFile>(file_);
    const Ref<DisplayObject> logo = file ? file->create() : nullptr;
    removeChildren();
    lookChanged();
    if (!logo || logo->width() <= 0) return;
    const double size = size_ == "large" ? 16 : size_ == "small" ? 5 : 9;
    logo->setScale(size / std::max(logo->width(), logo->height()));
    logo->setPosition(-logo->width() / 2, -logo->height() / 2);
    addChild(logo);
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

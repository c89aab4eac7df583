#include "client/shell/Place.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/model/Game.h"
#include "client/protocol/LockedFeatures.h"
#include "client/shell/ShellResources.h"

namespace zantalia {

using runtime::Xml;

static constexpr std::string_view kPlaceNameKey = "shell.place.name";

static LString placeText(std::string_view key, std::uint32_t idWord) {
    return LString(std::string(key) + std::to_string(idWord & 0xFFFF));
}

Place::Place(std::uint32_t id, std::string url, FString displayName, FString description, int fixedSize)
    : idWord_(id),
      url_(std::move(url)),
      displayName_(std::move(displayName)),
      description_(std::move(description)),
      fixedSize_(fixedSize) {}

Place::~Place() = default;

static Place::WhoCanEnter whoCanEnter(std::string_view text) {
    if (text == "residentsAndGroupedTourists") return Place::kResidentsAndGroupedTourists;
    if (text == "residents") return Place::kResidentsOnly;
    return text == "platinum" ? Place::kPlatinumOnly : Place::kAnyone;
}

void Place::readFlags(const Xml& element) {
    const Plat& plat = Plat::current();
    setBit(kExclude, !plat.fSupportsPlaceId(getID()) || element["exclude"] == "true" ||
                         (element["exclude_static"] == "true" && !plat.fSupportsCodeImport()));
    setBit(kCondo, element.has("hasCondo"));
    setBit(kHasCondo, element["hasCondo"] == "true");
    setBit(kHot, element["hot"] == "true");
    fFillsScreen_ = element["fullscreen"] == "true";
    setBit(kFuture, element["future"] == "true");
    setBit(kNew, element["new"] == "true");
}

void Place::readFromXML(const Xml& element) {
    idWord_ = std::uint32_t(element.integer("id"));
    readFlags(element);
    url_ = element["url"];
    description_ = placeText("shell.place.desc", idWord_);
    displayName_ = element.has("name") ? LString(element["name"]) : placeText(kPlaceNameKey, idWord_);
    iconURL_ = element["icon"];
    fixedSize_ = element.integer("fixed_size");
    whoCanEnter_ = whoCanEnter(element["whoCanEnter"]);
    fAdultsOnly_ = element["age"] == "adult";
    if (whoCanEnter_ != kAnyone) upsell_ = element.has("upsell") ? element["upsell"] : "upsell";
    gameName_ = element["game"];
    if (const Game* game = Game::getGameByName(gameName_)) displayName_ = game->getDisplayName();
    if (!isGame() && iconURL_.empty()) iconURL_ = "i/world/" + url_ + "/icon.svg";
    from_ = element["from"];
    details_ = parseDetails(element["details"]);
    menuURL_ = element["menu"];
    fCanBoot_ = element["noboot"] != "true";
    fAllowReconnect_ = !element.has("allowReconnect") || element["allowReconnect"] == "true";
    unlockID_ = element.integer("unlock");
    unlockItemID_ = unlockID_ ? element.integer("unlockitem") : 0;
    lockProperty_ = element["lock"];
    mapSymbol_ = element["map"];
}

FString Place::getDisplayName() const {
    // A key without text reads as the key.
    return displayName_.toString().starts_with(kPlaceNameKey) ? FString() : displayName_;
}

Ref<runtime::Sprite> Place::getIcon(const runtime::Callback<void()>& onComplete) {
    if (icon_ || iconURL_.empty()) return icon_;
    icon_ = runtime::make<runtime::Sprite>();
    auto loaded = [this, onComplete](const Ref<runtime::DisplayObject>& icon) {
        if (icon) icon_->addChild(icon);
        onComplete();
    };
    iconLoader_ = ShellResources::getExternalAsset(Interface::imagePathOffset() + iconURL_, {this, loaded});
    return icon_;
}

bool Place::excludeFromMenu() const {
    return idWord_ & kExclude || (url_ == "voririzezor" && !Plat::current().fSupportsFeature("voririzezor"));
}

int Place::getLayer() const {
    static constexpr std::string_view mark = "/layer_";
    std::size_t at = url_.find(mark);
    return at == url_.npos ? 1 : std::max(1, std::atoi(url_.c_str() + at + mark.size()));
}

void Place::addPlace(Ref<Place> child) {
    if (!child->hasLock()) {
        child->lockProperty_ = lockProperty_;
        child->fLocked_ = fLocked_;
    }
    child->fAdultsOnly_ = child->fAdultsOnly_ || fAdultsOnly_;
    child->parent_ = this;
    placesInside_.push_back(std::move(child));
}

void Place::removePlace(const Place& child) {
    auto found = std::ranges::find(placesInside_, &child, &Ref<Place>::get);
    if (found == placesInside_.end()) return;
    (*found)->parent_ = nullptr;
    placesInside_.erase(found);
}

// --- locks ---

void Place::lock(bool fLocked, bool fBought) {
    fLocked_ = fLocked && lockProperty_ != "none";
    fUnlockItemBought_ = fUnlockItemBought_ || fBought;
    for (const Ref<Place>& child : placesInside_) {
        if (child->lockProperty_.empty() || child->lockProperty_ == lockProperty_) child->lock(fLocked);
    }
}

void Place::updateLocks(Long lockedFeatures) {
    if (!lockProperty_.empty()) {
        const LockedFeatures* feature = LockedFeatures::fromName(lockProperty_);
        fLocked_ = feature && feature->isLocked(lockedFeatures);
    }
    for (const Ref<Place>& child : placesInside_) {
        if (child->lockProperty_.empty()) child->fLocked_ = fLocked_;
        child->updateLocks(lockedFeatures);
    }
}

int Place::getUnlockLevel() const {
    const LockedFeatures* feature = LockedFeatures::fromName(lockProperty_);
    return feature ? feature->getLevelRequired() : 0;
}

}  // namespace zantalia

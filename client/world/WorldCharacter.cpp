#include "client/world/WorldCharacter.h"

#include <stdexcept>

#include "client/avatar/WorldPerson.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/world/WorldMessageHandler.h"

namespace zantalia {

static const PlayerReset::Entry kForgetMe([] { WorldCharacter::me = nullptr; });

WorldCharacter::WorldCharacter(WorldPerson& person) : person_(&person) {}

Ref<WorldCharacter> WorldCharacter::of(WorldPerson& person) {
    Ref<WorldCharacter> view = runtime::make<WorldCharacter>(person);
    if (person.isMe()) me = view;
    return view;
}

// --- who it is ---

std::int32_t WorldCharacter::getUserID() const {
    return person_ ? person_->getUserID() : 0;
}
std::string WorldCharacter::getName() const {
    return person_ ? person_->getName() : "";
}
bool WorldCharacter::isFemale() const {
    return person_ && person_->isFemale();
}
Player* WorldCharacter::player() const {
    return person_ ? person_->getPlayer() : nullptr;
}
bool WorldCharacter::isGuest() const {
    return player() && player()->isGuest;
}
bool WorldCharacter::isInhabitant() const {
    return person_ && person_->isInhabitant();
}
bool WorldCharacter::isModerator() const {
    return player() && player()->isModerator();
}
unsigned WorldCharacter::getLevel() const {
    return player() ? unsigned(player()->level) : 0;
}
bool WorldCharacter::isFeatureLocked(const LockedFeatures& feature) const {
    return player() && player()->isFeatureLocked(feature);
}
std::string WorldCharacter::getImageUrl(bool fAllowSocialPicture) const {
    return player() ? player()->getImageUrl(fAllowSocialPicture) : "";
}

// --- where it is ---

Position WorldCharacter::getLocation() const {
    return person_ ? person_->getPosition() : Position();
}
void WorldCharacter::setLocation(const Position& position) {
    if (!person_) return;
    person_->stop();
    person_->setPosition(position);
}
runtime::Point WorldCharacter::getStageLocation() const {
    return person_ ? person_->getStagePosition() : runtime::Point();
}
bool WorldCharacter::walkTo(const Position& position, const Callback<void(int userid)>& onDone, unsigned speed) {
    return person_ && person_->walkMeTo(position, speed, onDone);
}
void WorldCharacter::setWalkSpeed(unsigned speed) {
    if (person_) person_->setWalkSpeed(speed);
}
void WorldCharacter::rotateTo(double angle, bool fLock) {
    if (person_) person_->rotateTo(angle, fLock);
}
void WorldCharacter::setOffset(double height, int duration) {
    if (person_) person_->setOffset(height, duration);
}
double WorldCharacter::getScale() const {
    return person_ ? person_->getPersonScale() : 1;
}

// --- how it shows ---

bool WorldCharacter::isVisible() const {
    return person_ && person_->visible();
}
void WorldCharacter::setVisible(bool fVisible) {
    if (person_) person_->setVisibility(fVisible);
}
void WorldCharacter::setDisplayMode(int mode) {
    if (person_) person_->setDisplayMode(mode);
}
void WorldCharacter::setMask_ZT(const Ref<runtime::DisplayObject>& mask, const std::string& kind) {
    if (kind != "alpha" && kind != "erase") throw std::invalid_argument("invalid mask type: " + kind);
    if (!person_) return;
    if (kind == "alpha") {
        person_->setMask(mask);
    } else {
        person_->setEraseMask(mask);
    }
}
std::optional<runtime::Rect> WorldCharacter::getBounds_ZT(const runtime::DisplayObject* target,
                                                          const std::string& part) const {
    if (!person_) return std::nullopt;
    const runtime::DisplayObject* space = target ? target : stage2d();
    if (part.empty()) return person_->getPersonImageBounds(space);
    return part == "head" ? person_->getHeadBounds(space) : person_->getPartBounds(space, part);
}

// --- clothes and animations ---

void WorldCharacter::wearItem(const std::string& url, const std::string& location, int duration, std::int32_t item,
                              bool fBroadcast) {
    if (person_) person_->addItem(url, location, true, item, duration, fBroadcast);
}
void WorldCharacter::removeItem(const std::string& url) {
    if (person_) person_->removeItem(url, true);
}
bool WorldCharacter::isWearingItem(const std::string& url) const {
    return person_ && person_->isWearingItem(url);
}
void WorldCharacter::wearOutfit(const std::vector<Ref<Item>>& items, bool fRemoveExisting) {
    if (person_) person_->wearOutfit(items, fRemoveExisting);
}
void WorldCharacter::wearUniform(const std::vector<std::pair<std::string, std::string>>& uniform,
                                 const std::vector<std::string>& keepLocations) {
    std::vector<WorldPerson::UniformPart> parts;
    for (const auto& [url, location] : uniform) parts.push_back({url, location});
    if (person_) person_->wearUniform(parts, keepLocations);
}
bool WorldCharacter::isWearingAllItem() const {
    return person_ && person_->isWearingAllItem();
}
ClothingManager* WorldCharacter::getClothingManager_ZT() const {
    return person_ ? person_->getClothingManager() : nullptr;
}

void WorldCharacter::addAnimation(const std::string& url, const std::string& name) {
    if (person_) person_->addAnimation(url, false, name);
}
void WorldCharacter::setWalkAnimation(const std::string& name) {
    if (person_) person_->setWalkAnimation(name);
}
void WorldCharacter::setIdleAnimation(const std::string& name, std::optional<double> angle, int duration, bool fLoop,
                                      std::optional<double> offset) {
    if (!person_) return;
    person_->setIdleAnimation(name, angle, duration, fLoop, offset);
    if (!person_->isMe() || duration < 0) return;
    person_->requestStartAnimation({.user = getUserID(),
                                    .animation = name,
                                    .angle = angle,
                                    .type = "idle" + std::to_string(duration),
                                    .fLoop = fLoop,
                                    .offset = offset,
                                    .fNoEcho = true});
}
void WorldCharacter::enableUserAnimation(bool fEnable) {
    if (person_) person_->enableAnimation(fEnable);
}

// --- the rest ---

void WorldCharacter::configureChatBubble(int type, int xOffset, int yOffset) {
    if (person_) person_->setChatBubble(type, xOffset, yOffset);
}
void WorldCharacter::enableMiniProfile(bool fEnable) {
    if (person_) person_->disableMiniProfile(!fEnable);
}
void WorldCharacter::clickOn() {
    if (person_) person_->onPersonClick();
}
void WorldCharacter::throwItem(const std::string& url, runtime::Point stage) {
    if (person_) person_->throwItem(url, stage);
}
void WorldCharacter::saveImageToServer(const Callback<void()>& onDone) {
    if (person_) person_->saveImageToServer(onDone);
}
void WorldCharacter::addEventListener(runtime::EventType type, const runtime::Listener& listener, bool fCapture,
                                      int priority) {
    if (person_) person_->addEventListenerToPersonImage(type, listener, fCapture, priority);
}

}  // namespace zantalia

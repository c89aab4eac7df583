#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/avatar/WorldPerson.h"

namespace zantalia {

// An avatar as add-ons see it, made whenever somebody asks for one. What they ask is done by WorldPerson.
class WorldCharacter : public runtime::Shared {
public:
    static inline runtime::Weak<WorldPerson> myPerson;
    // None before the player's own avatar is there.
    static Ref<WorldCharacter> me() { return myPerson ? runtime::make<WorldCharacter>(*myPerson) : nullptr; }

    explicit WorldCharacter(WorldPerson& person) : person_(&person) {}

    int getUserID() const { return person_->getUserID(); }
    std::string getName() const { return person_->getName(); }
    bool isFemale() const { return person_->isFemale(); }
    bool isGuest() const { return person_->isGuest(); }
    bool isInhabitant() const { return person_->isInhabitant(); }
    bool isModerator() const { return player().isModerator(); }
    unsigned getLevel() const { return unsigned(player().level); }
    bool isFeatureLocked(const LockedFeatures& feature) const { return player().isFeatureLocked(feature); }
    std::string getImageUrl(bool fAllowSocialPicture = false) const {
        return player().getImageUrl(fAllowSocialPicture);
    }

    Position getLocation() const { return person_->getPosition(); }
    void setLocation(const Position& position) { person_->standAt(position); }
    runtime::Point getStageLocation() const { return person_->getStagePosition(); }
    bool walkTo(const Position& position, const RoomPerson::WalkDone& onDone = nullptr, unsigned speed = 0) {
        return person_->walkMeTo(position, speed, onDone);
    }
    void setWalkSpeed(unsigned speed) { person_->setWalkSpeed(speed); }
    void rotateTo(double angle, bool fLock = false) { person_->rotateTo(angle, fLock); }
    void setOffset(double height, int duration) { person_->setOffset(height, duration); }
    double getScale() const { return person_->getPersonScale(); }

    bool isVisible() const { return person_->visible(); }
    void setVisible(bool fVisible) { person_->setVisibility(fVisible); }
    void setDisplayMode(int mode) { person_->setDisplayMode(mode); }
    // "alpha" or "erase".
    void setMask_ZT(const Ref<runtime::DisplayObject>& mask, const std::string& kind = "alpha") {
        if (kind != "alpha" && kind != "erase") throw std::invalid_argument("invalid mask type: " + kind);
        kind == "alpha" ? person_->setMask(mask) : person_->setEraseMask(mask);
    }
    std::optional<runtime::Rect> getBounds_ZT(const runtime::DisplayObject* space = nullptr,
                                              const std::string& part = {}) const {
        return person_->getPartBounds(space, part);
    }

    void wearItem(const std::string& url, const std::string& location, int duration = 0, int item = 0,
                  bool fBroadcast = false) {
        person_->addItem(url, location, true, item, duration, fBroadcast);
    }
    void removeItem(const std::string& url) { person_->removeItem(url, true); }
    bool isWearingItem(const std::string& url) const { return person_->isWearingItem(url); }
    void wearOutfit(const Item::List& items, bool fRemoveExisting = false) {
        person_->wearOutfit(items, fRemoveExisting);
    }
    // He keeps what lies at those places, and his underwear.
    void wearUniform(const WorldPerson::Uniform& uniform, const std::vector<std::string>& keepLocations) {
        person_->wearUniform(uniform, keepLocations);
    }
    bool isWearingAllItem() const { return person_->isWearingAllItem(); }
    ClothingManager* getClothingManager_ZT() const { return person_->getClothingManager(); }

    void addAnimation(const std::string& url, const std::string& name) { person_->addAnimation(url, false, name); }
    void setWalkAnimation(const std::string& name) { person_->setWalkAnimation(name); }
    void setIdleAnimation(const std::string& name, std::optional<double> angle = {}, int duration = 0,
                          bool fLoop = false, std::optional<double> offset = {}) {
        person_->setIdleAnimationForAll(name, angle, duration, fLoop, offset);
    }
    void enableUserAnimation(bool fEnable) { person_->enableAnimation(fEnable); }

    void configureChatBubble(int type, int xOffset = 0, int yOffset = 0) {
        person_->setChatBubble(type, xOffset, yOffset);
    }
    void enableMiniProfile(bool fEnable) { person_->disableMiniProfile(!fEnable); }
    void clickOn() { person_->onPersonClick(); }
    void throwItem(const std::string& url, runtime::Point stage) { person_->throwItem(url, stage); }
    void saveImageToServer(const runtime::Callback<void()>& onDone = nullptr) { person_->saveImageToServer(onDone); }
    void addEventListener(runtime::EventType type, const runtime::Listener& listener, bool fCapture = false,
                          int priority = 0) {
        person_->addEventListenerToPersonImage(type, listener, fCapture, priority);
    }

private:
    Player& player() const { return *person_->getPlayer(); }

    Ref<WorldPerson> person_;
};

}  // namespace zantalia

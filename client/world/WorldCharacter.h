#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/core/helpers/Position.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

class ClothingManager;
class Item;
class LockedFeatures;
class Player;
class WorldPerson;
using runtime::Callback;
using runtime::Ref;

// An avatar as add-ons see it. Made whenever somebody asks for one; once the avatar is gone, nothing happens any more.
class WorldCharacter : public runtime::Shared {
public:
    // The newest view of the player's own avatar, none before there is one.
    static inline Ref<WorldCharacter> me;

    static Ref<WorldCharacter> of(WorldPerson& person);
    explicit WorldCharacter(WorldPerson& person);

    std::int32_t getUserID() const;
    std::string getName() const;
    bool isFemale() const;
    bool isGuest() const;
    bool isInhabitant() const;
    bool isModerator() const;
    unsigned getLevel() const;
    bool isFeatureLocked(const LockedFeatures& feature) const;
    std::string getImageUrl(bool fAllowSocialPicture = false) const;

    Position getLocation() const;
    void setLocation(const Position& position);
    runtime::Point getStageLocation() const;
    bool walkTo(const Position& position, const Callback<void(int userid)>& onDone = nullptr, unsigned speed = 0);
    void setWalkSpeed(unsigned speed);
    void rotateTo(double angle, bool fLock = false);
    void setOffset(double height, int duration);
    double getScale() const;

    bool isVisible() const;
    void setVisible(bool fVisible);
    void setDisplayMode(int mode);
    // "alpha" or "erase".
    void setMask_ZT(const Ref<runtime::DisplayObject>& mask, const std::string& kind = "alpha");
    std::optional<runtime::Rect> getBounds_ZT(const runtime::DisplayObject* target = nullptr,
                                              const std::string& part = {}) const;

    void wearItem(const std::string& url, const std::string& location, int duration = 0, std::int32_t item = 0,
                  bool fBroadcast = false);
    void removeItem(const std::string& url);
    bool isWearingItem(const std::string& url) const;
    void wearOutfit(const std::vector<Ref<Item>>& items, bool fRemoveExisting = false);
    // Addresses and where they are worn. He keeps what lies at those places, and his underwear.
    void wearUniform(const std::vector<std::pair<std::string, std::string>>& uniform,
                     const std::vector<std::string>& keepLocations);
    bool isWearingAllItem() const;
    ClothingManager* getClothingManager_ZT() const;

    void addAnimation(const std::string& url, const std::string& name);
    void setWalkAnimation(const std::string& name);
    // The player's own is shown to the others, unless the duration is below 0.
    void setIdleAnimation(const std::string& name, std::optional<double> angle = {}, int duration = 0,
                          bool fLoop = false, std::optional<double> offset = {});
    void enableUserAnimation(bool fEnable);

    void configureChatBubble(int type, int xOffset = 0, int yOffset = 0);
    void enableMiniProfile(bool fEnable);
    void clickOn();
    void throwItem(const std::string& url, runtime::Point stage);
    void saveImageToServer(const Callback<void()>& onDone = nullptr);
    void addEventListener(runtime::EventType type, const runtime::Listener& listener, bool fCapture = false,
                          int priority = 0);

private:
    Player* player() const;

    runtime::Weak<WorldPerson> person_;
};

}  // namespace zantalia

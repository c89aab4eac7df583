#pragma once
#include <numbers>
#include <optional>
#include <string>
#include <vector>

#include "client/model/Item.h"
#include "client/model/Player.h"
#include "client/rooms/RoomPerson.h"
#include "client/world/PlayerActivity.h"
#include "client/world/WorldMessageHandler.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ChatBubble;
class ClothingManager;
class ImageLoadHelper;
class Room;
class SpriteTextBubble;
class WorldClient;

// A player or an inhabitant in the room: his figure, his name and what he says.
class WorldPerson : public runtime::Sprite, public RoomPerson {
public:
    using DisplayObject::setPosition;

    WorldPerson(WorldClient& world, Ref<Player> player, bool fReal, bool fMobile);
    ~WorldPerson() override;

    // --- who he is ---
    int getUserID() const override;
    std::string getName() const override;
    bool isMe() const override;
    bool isReal() const override;
    bool isFemale() const override;
    Player* getPlayer() const;
    void setPlayer(const Ref<Player>& player);
    void updatePlayerFromMessage(const MessageBody& body);

    // --- in the room ---
    runtime::DisplayObject& display() override { return *this; }
    void addToRoom(Room& room);
    void removeFromRoom();
    Room* getRoom() const;
    void fadeOut();  // and is destroyed
    void destroy();
    void pause(bool fPause);
    void setVisibility(bool fVisible, bool fBroadcast = false);
    void setDisplayMode(int mode);  // 1: head only
    void setMask(const Ref<DisplayObject>& mask);
    void setEraseMask(const Ref<DisplayObject>& mask);
    Ref<DisplayObject> getCharacterSnapshot(int mode) const;
    void saveImageToServer(const Callback<void()>& onDone = nullptr);
    void addEventListenerToPersonImage(runtime::EventType type, const runtime::Listener& listener,
                                       bool fCapture = false, int priority = 0);

    // --- loading ---
    void requestClothes();
    bool hasTriedToLoad() const;
    bool isLoading() const;
    bool isLoaded() const;
    bool failedToLoad() const;
    void resetLoadState();
    int getLoadTime() const;  // milliseconds
    int m_loadPriority = 0;   // the smallest comes first
    void setLoadPriority(int priority) { m_loadPriority = priority; }

    // --- where he is ---
    Position getPosition() const override;
    void setPosition(const Position& position) override;
    runtime::Point getStagePosition() const override;
    runtime::Rect getPersonImageBounds(const DisplayObject* space) override;
    std::optional<runtime::Rect> getHeadBounds(const DisplayObject* space) override;
    std::optional<runtime::Rect> getPartBounds(const DisplayObject* space, const std::string& part) const;
    double getPersonScale() const;
    void setOffset(double height, int duration = 0);
    unsigned getWalkSpeed() const override;
    void setWalkSpeed(unsigned speed);
    bool walkTo(const Position& position, unsigned speed = 0, bool fQueue = false,
                const WalkDone& onDone = nullptr) override;
    // By the room's paths.
    bool walkMeTo(const Position& position, unsigned speed = 0, const WalkDone& onDone = nullptr);
    void requestMove(const Position& position, unsigned speed = 0);
    void readMotionFromMessage(const MessageBody& body);
    bool stop() override;
    double getAngle() const;
    bool canRotate() const;
    void rotateTo(double angle, bool fLock = false, double rate = 2 * std::numbers::pi) override;
    void faceTowards(double stageX, double stageY);

    // --- clothes ---
    void onReceivedClothes(MessageBody& body);
    void onReceivedTryClothes(MessageBody& body);
    void onReceivedChangedClothes(MessageBody& body);
    void onReceivedDefaultOutfit(MessageBody& body);
    void addItem(const std::string& url, const std::string& location, bool fTryingOn = false, int itemID = 0,
                 int duration = 0, bool fBroadcast = false);
    void addSpecialItem(const std::string& url, const std::string& location, int duration = 0);
    // Those that last longer than so many milliseconds, to somebody who just came.
    void announceSpecialItems(double atLeast);
    void removeItem(const std::string& url, bool fTryingOn = false);
    bool isWearingItem(const std::string& url) const override;
    bool isWearingAllItem() const;
    void wearOutfit(const Item::List& items, bool fRemoveFirst);
    ClothingManager* getClothingManager() const;
    bool shouldBroadcastOutfit() const;
    void broadcastOutfit(bool fDefault);

    // --- animations ---
    void addAnimation(const std::string& url, bool fPrependPath = false, const std::string& name = {}, int level = 0,
                      bool fLoadNow = true);
    bool startAnimation(const std::string& name, bool fQueue = false, std::optional<double> angle = {},
                        bool fLoop = false, bool fCommand = false);
    void startIdleAnimation(std::optional<double> angle, bool fCommand);  // after the present one
    void setIdleAnimation(const std::string& name, std::optional<double> angle = {}, int keep = 0, bool fLoop = false,
                          std::optional<double> offset = {});
    void setWalkAnimation(const std::string& name);
    void enableAnimation(bool fEnabled) override;
    bool isAnimationEnabled() const;
    std::string getActiveAnimation() const;                 // empty: none
    int getAnimationLength(const std::string& name) const;  // milliseconds; -1: he doesn't have it
    void broadcastIdleAnimation();
    bool requestStartAnimation(const WorldMessageHandler::Animation& animation);

    // --- bubbles and marks ---
    void showBubble(const std::string& text, int kind = 0, const std::string& format = {});
    void showGroupInvite(const Ref<GroupInvite>& invite);
    ChatBubble* getChatBubble() const;
    void setChatBubble(int kind, int offsetX, int offsetY);
    void setAFK(bool fAway);
    void setActivity(std::optional<PlayerActivity> activity);
    std::optional<PlayerActivity> getActivity() const;
    void setGamePlaying(const std::string& game);
    void setHelperStatus(bool fHelper);
    void broadcastHelperStatus();
    void setEmoticon(const std::string& url, int itemID);
    void broadcastEmote();
    void boughtItem(const Item::List& items);
    void disableMiniProfile(bool fDisable);
    void onPersonClick();

    // --- throwing and digging ---
    void throwItem(const std::string& url, runtime::Point stage);
    int startDig(const std::string& name);  // the shovel's id; 0: he can't
    void readDigPrizeFromMessage(const MessageBody& prize);
    void addDigPrizeToMessage(MessageBody& prize) const;

private:
    struct Step {
        Position to;
        unsigned speed;
        WalkDone onDone;
    };

    void showPicture();
    void place();
    void onFrame();
    void beginStep();
    void endStep();

    WorldClient& world_;
    Ref<Player> player_;
    bool fReal_;
    Ref<Room> room_;
    Ref<ImageLoadHelper> picture_;
    Ref<runtime::Sprite> shadow_;
    Ref<runtime::Sprite> label_;
    Ref<SpriteTextBubble> bubble_;
    double bubbleUntil_ = 0;
    enum class Load { Untried, Loading, Loaded, Failed } load_ = Load::Untried;
    double loadStart_ = 0, loadTime_ = 0;
    Position position_, stepStart_;
    double stepBegin_ = 0, stepEnd_ = 0;
    std::vector<Step> steps_;  // the present one first
    std::optional<PlayerActivity> activity_;
};

}  // namespace zantalia

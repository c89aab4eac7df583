#pragma once
#include <deque>
#include <numbers>
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/Motion.h"
#include "client/avatar/PersonEvent.h"
#include "client/chat/WorldChatBubble.h"
#include "client/model/Item.h"
#include "client/model/Player.h"
#include "client/rooms/RoomPerson.h"
#include "client/world/PlayerActivity.h"
#include "client/world/WorldMessageHandler.h"
#include "runtime/InputEvents.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

class AfkBubble;
class AnimationManager;
class Camera3D;
class Cancellable;
class ClothingItem;
class ClothingManager;
class DigPrize;
struct DigPrizeNews;
class LevelUpAnimation2;
class Person;
class PersonBuilder;
class Pet;
class Room;
class RoomObject;
class SpecialItemTimer;
class ValueTween;
class WorldClient;
struct MoveNews;
struct PersonInfo;
class WorldPersonImage;
class WorldPersonLabel;

// A player or an inhabitant in the room: his figure, his name, how he moves, and what he says and does.
class WorldPerson : public runtime::Sprite, public RoomPerson, public ChatSpeaker {
public:
    enum LoadState {
        kCharacterLoadError = -1,
        kCharacterNotLoaded,
        kCharacterClothesRequested,
        kCharacterClothesLoading,
        kCharacterClothesLoaded,
        kCharacterShown,
        kCharacterAnimated,
        kCharacterLoadComplete
    };
    static constexpr int kCardLayer = 60;  // of the room: before the people
    using SpecialItems = std::vector<Ref<ClothingItem>>;
    using DisplayObject::setPosition;

    WorldPerson(WorldClient& world, Ref<Player> player, bool fReal, bool fMobile);
    ~WorldPerson() override;

    // --- who he is ---
    int getUserID() const override { return userid_; }  // 0 once it is destroyed
    std::string getName() const override;
    bool isMe() const override { return fMe_; }
    bool isReal() const override { return fReal_; }
    bool isInhabitant() const;
    bool isFemale() const override;
    bool isGuest() const { return player_->isGuest; }
    bool isMember() const { return player_->isMember; }
    int getCrewId() const override { return player_->crewID; }
    Player* getPlayer() const { return player_.get(); }
    void setPlayer(const Ref<Player>& player);
    void updatePlayerFromMessage(const PersonInfo& info);
    void setLevel(int level, bool fUp = false);
    WorldMessageHandler* handler() const;  // none once the world has ended
    std::string toString() const { return "[WorldPerson id:" + std::to_string(userid_) + "]"; }

    Person* getPerson() const { return person_.get(); }
    WorldPersonImage* getPersonImage() const { return image_.get(); }
    ClothingManager* getClothingManager() const { return clothing_.get(); }
    AnimationManager* getAnimationManager() const { return animations_.get(); }

    // --- in the room ---
    runtime::DisplayObject& display() override { return *this; }
    void addToRoom(Room& room);
    void showCharacter() override;
    void removeFromRoom();
    Room* getRoom() const { return room_.get(); }
    void fadeOut();  // and is destroyed
    void destroy();
    void pause(bool fPause);
    void freeze(bool fFrozen);
    void setVisible(bool fVisible);
    void setVisibility(bool fVisible, bool fBroadcast = false);
    void setDisplayMode(int mode);  // 1: head only
    void setMask(const Ref<DisplayObject>& mask);
    void setEraseMask(const Ref<DisplayObject>& mask);
    DisplayObject* getMask() const;
    DisplayObject* getEraseMask() const { return eraseMask_.get(); }
    void setClipRect(const std::optional<runtime::Rect>& rect);
    void attachObject(const Ref<DisplayObject>& object) { addChild(object); }
    void setHairColor(std::uint32_t color);
    void setBrightness(double factor) override;
    Ref<DisplayObject> getCharacterSnapshot(int mode) const;
    Ref<DisplayObject> getCharacterBitmap(int mode) const;
    void saveImageToServer(const Callback<void()>& onDone = nullptr);
    void addEventListenerToPersonImage(runtime::EventType type, const runtime::Listener& listener,
                                       bool fCapture = false, int priority = 0);

    // --- loading ---
    void requestClothes(bool fForce = false);
    void updateClothes();                         // only asks
    void forgetClothes() { clothes_ = nullptr; }  // in the next room the server says what he wears
    bool hasTriedToLoad() const { return loadState_ != kCharacterNotLoaded; }
    bool isLoading() const { return loadState_ >= 1 && loadState_ < kCharacterLoadComplete; }
    bool isLoaded() const { return loadState_ >= kCharacterAnimated; }
    bool failedToLoad() const { return loadState_ == kCharacterLoadError; }
    int getLoadState() const { return loadState_; }
    // Nothing has come for a while: he shows what is there, or waits for another try.
    void stopWaiting();
    bool mayTryAgain() const { return failedToLoad() && loadTries_ < 3; }
    int getLoadTime() const { return loadTime_; }  // milliseconds
    int loadPriority_;                             // the smallest comes first
    void setLoadPriority(int priority) { loadPriority_ = priority; }

    // --- where he is ---
    Position getPosition() const override;
    double getDepth() const override { return getPosition().b; }
    void setPosition(const Position& position) override;
    void standAt(const Position& position);  // he stops there
    void setCamera(const Ref<Camera3D>& camera);
    runtime::Point getScreenPosition() const;
    runtime::Point getStagePosition() const override;
    runtime::Rect getPersonImageBounds(const DisplayObject* space) override;
    std::optional<runtime::Rect> getHeadBounds(const DisplayObject* space) override;
    std::optional<runtime::Rect> getCardBounds() const;  // on stage2d; none while it is closed
    // A part by its name, "head", or all of him. In the stage's space, if there is no other.
    std::optional<runtime::Rect> getPartBounds(const DisplayObject* space, const std::string& part = {});
    double getPersonScale() const override;
    void setOffset(double height, int duration = 0);

    // --- walking: see WorldPersonMotion.cpp ---
    unsigned getWalkSpeed() const override { return walkSpeed_; }
    void setWalkSpeed(unsigned speed);
    bool canWalk() const;
    bool isWalking() const { return fMoving_; }
    Position getDestination() const;  // where he stands unless he walks
    bool walkTo(const Position& position, unsigned speed = 0, bool fQueue = false,
                const WalkDone& onDone = nullptr) override;
    // By the room's paths, as far as they lead. False: there is no way, or he refuses.
    bool walkMeTo(const Position& position, unsigned speed = 0, const WalkDone& onDone = nullptr);
    void requestMove(const Position& position, unsigned speed = 0);
    void tellWhereHeIs();  // to a server that may have forgotten it
    void readMotionFromMessage(const MoveNews& move);
    bool stop() override;
    void arriveHere() override;
    void pathBlocked() override;
    void requestSlot(int slot) override;
    void releaseSlot(int slot) override;
    double getAngle() const;
    bool canRotate() const;
    void rotateTo(double angle, bool fLock = false, double rate = 2 * std::numbers::pi) override;
    void waveTo(const WorldPerson& other);
    void faceTowards(double stageX, double stageY);

    // --- animations ---
    void addAnimation(const std::string& url, bool fPrependPath = false, const std::string& name = {}, int level = 0,
                      bool fLoadNow = true);
    void addRoomAnimation(const std::string& url, const std::string& name, bool fSequence) override;
    void playAnimation(const std::string& name) override;  // all see it
    bool startAnimation(const std::string& name, bool fQueue = false, std::optional<double> angle = {},
                        bool fLoop = false, bool fCommand = false);
    void startIdleAnimation(std::optional<double> angle, bool fCommand);  // after the present one
    void setIdleAnimation(const std::string& name, std::optional<double> angle = {}, int keep = 0, bool fLoop = false,
                          std::optional<double> offset = {});
    // Who is the player shows it to the others, unless keep is below 0.
    void setIdleAnimationForAll(const std::string& name, std::optional<double> angle = {}, int keep = 0,
                                bool fLoop = false, std::optional<double> offset = {});
    void setWalkAnimation(const std::string& name);
    void setSitAnimation(const std::string& name);
    void setWalkFrameRate(double framesPerSecond) override;
    void enableAnimation(bool fEnabled) override;
    bool isAnimationEnabled() const;
    bool isSitting() const;
    std::string getActiveAnimation() const;                 // empty: none
    int getAnimationLength(const std::string& name) const;  // milliseconds; -1: he doesn't have it
    void broadcastIdleAnimation();
    bool requestStartAnimation(const WorldMessageHandler::Animation& animation);

    // --- clothes: see WorldPersonClothes.cpp ---
    void onReceivedClothes(MessageBody& body);
    void onReceivedTryClothes(MessageBody& body);
    void onReceivedChangedClothes(MessageBody& body);
    void onReceivedDefaultOutfit(MessageBody& body);
    void addItem(const std::string& url, const std::string& location, bool fTryingOn = false, int itemID = 0,
                 int duration = 0, bool fBroadcast = false);
    void addSpecialItem(const std::string& url, const std::string& location, int duration = 0, int itemID = 0);
    const SpecialItems& getSpecialItems() const { return specialItems_; }
    bool isWearingSpecialItem() const { return !specialItems_.empty(); }
    // Those that last longer than so many milliseconds, to somebody who just came.
    void announceSpecialItems(double atLeast);
    void updateSpecialItemTimer(int duration);  // for developers
    void showSpecialItemTimer(bool fShow);
    void removeItem(const std::string& url, bool fTryingOn = false);
    bool isWearingItem(const std::string& url) const override;
    bool isWearingAllItem() const;
    void wearOutfit(const Item::List& items, bool fRemoveFirst);
    // Addresses and where they are worn. He keeps what lies at those places, and his underwear.
    using Uniform = std::vector<std::pair<std::string, std::string>>;
    void wearUniform(const Uniform& uniform, const std::vector<std::string>& keepLocations);
    void wearForRoom(const std::string& url, const std::string& location) override;
    void takeOffForRoom(const std::string& url) override;
    void setClothingChangeAnimation(const std::string& location, const std::string& url = {});
    bool shouldBroadcastOutfit() const { return fBroadcastOutfit_ || fBroadcastSpecial_; }
    void broadcastOutfit(bool fDefault);

    // --- bubbles and marks: see WorldPersonBubbles.cpp ---
    bool canShowChat() const override;
    bool isHeadInCostume() const override;
    void showBubble(const std::string& text, int kind = 0, const std::string& format = {});
    void hideBubble();
    void showGroupInvite(const Ref<GroupInvite>& invite);
    void askInSight();  // what he asks, where the answer can be tapped
    ChatBubble* getChatBubble() const;
    void setChatBubble(int kind, int offsetX, int offsetY);
    void addChildUnderChatBubble(const Ref<DisplayObject>& object);
    void setAFK(bool fAway);
    void setActivity(std::optional<PlayerActivity> activity);
    std::optional<PlayerActivity> getActivity() const;
    void setGame(const std::string& game);
    void setGamePlaying(const std::string& game);
    const std::string& getGame() const { return game_; }
    void changeGame();
    void setHelperStatus(bool fHelper);
    void broadcastHelperStatus();
    void setBetAccuracyVisible(bool fVisible);
    void setEmoticon(const std::string& url, int itemID = -1);
    void broadcastEmote();
    void boughtItem(const Item::List& items);
    void updateNPCMarker();
    void showMiniProfile();
    void attachMiniprofile(const Ref<DisplayObject>& card);
    void disableMiniProfile(bool fDisable);
    void onPersonClick(bool fShift = false);
    void showIntroCharmPartyChat();
    bool fShowChatOverride_ = false;  // a room shows his figure itself

    // --- throwing, digging, pets ---
    void throwItem(const std::string& url, runtime::Point stage, int count = 1, const std::string& chat = {},
                   const Callback<void()>& onComplete = nullptr);
    int startDig(const std::string& name);  // the shovel's id; 0: he can't
    void setDigPrize(const DigPrizeNews& prize);
    void addPet(const Ref<Pet>& pet);
    void removePet(const Ref<Pet>& pet);
    void removePets();
    Pet* getPet(const std::string& name) const;

private:
    struct WalkStep {
        Position destination;
        unsigned speed;
        WalkDone onDone;
    };

    void raise(runtime::Event&& event);
    void localizeName();

    // Room and display.
    void placeContainer();
    void lookAfterLabel();
    void fadeLabel();
    void lowerLabel();
    double labelDown(double drop) const;
    double labelX() const;
    void placeLabel();
    void onCameraChange() { placeContainer(); }
    void placeMe(const Position& before, const Position& position);
    void updateShadow();
    void updateMaskedParts();
    void dispatchVisibleEvent();
    void resetForRoom();
    void takeSeat();
    void onChangeScale();

    // Motion.
    void onFrame();
    bool isUnderWay() const { return motion_ && fMoving_ && !fDelayMotion_; }
    void place(const Position& position);
    void glide();
    void moveOn();
    void startNextMotion(double late);
    void startMotion(const Ref<Motion>& motion);
    double walkAngle(const Motion& motion) const;
    void playMotion();
    void stopMotion();
    void onDelayedStart();
    void onStopTick();
    void sitDownOnMySlot();
    void settleBubbles();
    void onFacingTimer();
    void dropMotions();

    // Clothes.
    void readClothes(MessageBody* body);
    void keepClothes(MessageBody& body);
    Ref<MessageBody> keptClothes() const;
    void wearWaitingSpecialItems(const SpecialItems& items);
    void onBuilt();
    void applyStoredMessages();
    void startNPCAnimation();
    void onLoadStep();
    void walkFromPicture();
    void onClothesFailed();
    void onClothesChanged();
    void removeForbiddenVehicles();
    void renewPictures();
    void broadcastIfNaked();
    void onItemRemoved(PersonEvent& event);
    void onTimerActivated();

    // Bubbles.
    void onImageClick(runtime::MouseEvent& event);
    void startNPCDialog();
    void removeMiniProfile();
    void updateLabel();
    void placeUIContainer();
    bool isAnswerHidden(const char* button) const;
    RoomObject& uiContainer();
    void onDigComplete();

    WorldClient& world_;
    Ref<Player> player_;
    int frames_ = 0;
    double labelDrop_ = 0, labelAside_ = 0;  // for another's name above or beside it
    double labelAlpha_ = 1;                  // to which it fades
    int userid_;
    bool fMe_, fReal_, fMobile_;
    std::string localName_;  // of an inhabitant
    Ref<PersonBuilder> builder_;
    Ref<Person> person_;
    Ref<ClothingManager> clothing_;
    Ref<AnimationManager> animations_;
    Ref<WorldPersonImage> image_;
    Ref<WorldPersonLabel> label_;
    Ref<DisplayObject> shadow_;
    Ref<WorldChatBubble> chatBubble_;
    std::vector<std::pair<std::string, std::string>> saidUnseen_;  // with its format, before his figure was there
    Ref<AfkBubble> afkBubble_;
    Ref<Room> room_;

    int loadState_ = kCharacterNotLoaded, loadTries_ = 0;
    bool fShowsWhatIsThere_ = false;
    double loadStart_ = 0;
    int loadTime_ = 0;
    bool fAnimationsRequested_ = false;
    Ref<MessageBody> clothes_, waitingOutfit_, waitingTryClothes_;
    double clothesCame_ = 0;
    SpecialItems specialItems_;
    Ref<Cancellable> pictures_;  // will be taken
    Ref<SpecialItemTimer> specialItemTimer_;
    int durationOverride_ = 0;  // milliseconds; 0: none
    bool fTimerHidden_ = false;
    // He wears what the server doesn't know: something that was only tried on, or that he has for a time.
    bool fBroadcastOutfit_ = false, fBroadcastSpecial_ = false;

    bool fInvisible_ = false;  // by request
    Ref<DisplayObject> eraseMask_;
    Ref<DisplayObject> miniProfile_;
    bool fMiniProfileDisabled_ = false;
    runtime::Point miniProfileOffset_;
    Ref<RoomObject> uiContainer_;
    bool fHelper_ = false;
    std::string game_;
    std::vector<Ref<Pet>> pets_;
    Ref<DigPrize> dig_;
    Ref<LevelUpAnimation2> levelUp_;
    Ref<ValueTween> fade_;

    Ref<Motion> motion_, walkFromPicture_;
    std::deque<Ref<Motion>> motionQueue_;
    std::deque<WalkStep> steps_;
    bool fMoving_ = false, fStopping_ = false, fDelayMotion_ = false, fCanWalk_ = true, fFrozen_ = false;
    double walkAngle_ = 0;
    Position walkStart_, lastSoundPosition_;
    bool fSoundPosition_ = false;
    WalkDone walkDone_;
    unsigned walkSpeed_ = kWalkingSpeed;
    std::optional<double> sentFacing_;
    Ref<runtime::Timer> facingTimer_, stopTick_, turnDelay_;
};

}  // namespace zantalia

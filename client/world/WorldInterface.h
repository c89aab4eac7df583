#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/core/data_structures/Value.h"
#include "client/core/helpers/Position.h"
#include "client/core/localization/LString.h"
#include "client/shell/ShellConnection.h"
#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class ChatBubble;
class Item;
class Room;
class RoomGrid;
class RoomObject;
class RoomSound;
class WorldCharacter;
class WorldClient;
class WorldPerson;
using runtime::Callback;
using runtime::DisplayObject;

// What the world does for the add-ons of one room, and for the shell, and where they hear its events (WorldEvent).
// Users who are not in the room are passed over: the answer is false, none or 0.
class WorldInterface : public runtime::EventDispatcher {
public:
    using WalkDone = Callback<void(int userid)>;

    explicit WorldInterface(WorldClient* world);
    // The room was left.
    void destroy();

    // --- the room ---
    std::string getPathOffset() const;  // of pictures, sounds and items
    std::string getRoomURL() const;
    std::int32_t getRoomOwner() const;
    runtime::Xml getRoomXML() const;
    Room* getRoom() const;  // none once it was left
    const RoomRequest* getCurrentRoomRequest() const;
    const RoomRequest* getPreviousRoomRequest() const;
    void gotoPlace(const std::string& place, const RoomDetails* details = nullptr);
    Ref<RoomObject> addItemToRoom(const Ref<DisplayObject>& item, const Position& location, int layer = 50);
    Ref<RoomObject> addItemToRoomXY(const Ref<DisplayObject>& item, int x, int y, int depth, int layer = 50);
    RoomObject* getItemInRoom(const std::string& name) const;
    std::vector<RoomObject*> getRoomItems() const;
    void startAction(const std::string& action);
    void scroll(const Position& position, int threshold = -1, int speed = 0);
    void setCursor(const std::string& cursor);
    void setCursor(const Ref<DisplayObject>& picture);
    void showRadioSelector();
    void triggerIntroCharmParty();  // who is of the town has got charms, and says so
    void trackExit();

    std::optional<Position> screenToWorldCoordinates(int x, int y, int depth) const;
    std::optional<Position> stageToWorldCoordinates(int x, int y, int height = 0) const;
    std::optional<runtime::Point> worldToScreenCoordinates(const Position& position) const;
    runtime::Point worldToStageCoordinates(const Position& position) const;

    // Free or blocked (RoomGrid::State). Those who stand where it is blocked walk out of it when told so.
    void setWalkableArea(const Position& min, const Position& max, int state, bool fUpdatePeople = false);
    void setWalkableAreaPoly(const std::vector<runtime::Point>& vertices, int state, bool fUpdatePeople = true);

    // --- people ---
    std::int32_t getMyUserID() const;
    Ref<WorldCharacter> getCharacter(std::int32_t userid) const;
    ChatBubble* getChatBubble(std::int32_t userid) const;
    bool isFemale(std::int32_t userid) const;
    std::string getName(std::int32_t userid) const;

    void wearItem(std::int32_t userid, const std::string& url, const std::string& location, std::int32_t id = 0);
    void wearSpecialItem(std::int32_t userid, const std::string& url, const std::string& location, int duration = 0);
    void wearOutfit(std::int32_t userid, const std::vector<Ref<Item>>& items, bool fRemove = false);
    void removeItem(std::int32_t userid, const std::string& url);
    bool isWearingItem(std::int32_t userid, const std::string& url) const;

    void rotateTo(std::int32_t userid, double angle, bool fLock = false);
    void startAnimation(std::int32_t userid, const std::string& animation, bool fLoop = false, bool fInterrupt = false,
                        std::optional<double> angle = {}, bool fBroadcast = true);
    int getAnimationLength(const std::string& animation) const;  // milliseconds; -1: the player doesn't have it
    std::string getCharacterAnimation(std::int32_t userid) const;
    void setWalkAnimation(std::int32_t userid, const std::string& nameOrURL);
    // A duration below 0 keeps it on this client.
    void setIdleAnimation(std::int32_t userid, const std::string& nameOrURL, std::optional<double> angle = {},
                          int duration = 0, bool fLoop = false, std::optional<double> offset = {});
    void enableUserAnimation(std::int32_t userid, bool fEnable);

    bool walkTo(std::int32_t userid, const Position& location, unsigned speed = 0, const WalkDone& onDone = nullptr);
    std::optional<Position> getCharacterPosition(std::int32_t userid) const;
    void setCharacterPosition(std::int32_t userid, const Position* position, std::optional<double> offsetC = {},
                              int duration = 0);
    std::optional<runtime::Point> getCharacterStageLocation(std::int32_t userid) const;
    // In the stage's space without a target. A part by its name, or "head".
    std::optional<runtime::Rect> getCharacterBounds(std::int32_t userid, const DisplayObject* target = nullptr,
                                                    const std::string& part = {}) const;
    void setCharacterVisible(std::int32_t userid, bool fVisible);
    void setCharacterDisplay(std::int32_t userid, int mode);
    void setCharacterMask(std::int32_t userid, const Ref<DisplayObject>& mask, const std::string& type = "alpha");
    void setCharacterChatBubble(std::int32_t userid, int type, int offsetX, int offsetY);
    Ref<DisplayObject> getCharacterSnapshot(std::int32_t userid, int mode) const;
    void addEventListenerToCharacter(std::int32_t userid, runtime::EventType type, const runtime::Listener& listener,
                                     bool fCapture = false, int priority = 0);
    void removeEventListenerFromCharacter(std::int32_t userid, runtime::EventType type,
                                          const runtime::Listener& listener);

    void throwItem(std::int32_t userid, std::int32_t itemID, const std::string& url, runtime::Point stage,
                   int count = 1, const std::string& chat = {}, bool fForceThrowThroughServer = false,
                   Callback<void()> onComplete = nullptr);
    // From one to the next through the room.
    void throwFood(std::int32_t userid, std::int32_t itemid, const std::string& url);
    void throwGift(std::int32_t from, std::int32_t to, std::int32_t itemid, const std::string& url);
    void emote(std::int32_t userid, std::int32_t itemID, const std::string& url);
    void showQuestDetails(int questID);  // if he has taken it on

    // --- messages, sound, shell ---
    bool sendMessage(Message& message);
    void ask(Message& question);
    void sendChat(std::int32_t user, const std::string& text, const std::string& format = {});
    void resetMessageCount();

    Ref<RoomSound> addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow = false);
    Ref<RoomSound> playSound(const std::string& urlOrName, int loops = 1, double volume = -1);  // 0: without end
    void stopSound(const std::string& urlOrName = {});
    bool isSoundPlaying(const std::string& urlOrName) const;

    void enableMouse(bool fEnable);
    void enableMiniProfile(std::int32_t userid, bool fEnable);
    void showMiniProfile(std::int32_t userid, const ShellCommands::CardShown& onShown = nullptr);
    // The nearest one whom the player doesn't know yet waves, and shows his card. False: nobody is there.
    bool introduceSomebody();
    void setChatBubbles(bool fEnable, int layer, bool fAllowOverlap);
    // "quick": offers those items. None when there is no such shop. The function hears of each thing that was bought.
    using ItemBought = Callback<void(const Ref<Item>& item)>;
    Ref<DisplayObject> shop(const std::string& type, std::int32_t forUser = 0,
                            const std::vector<std::int32_t>& itemIDs = {}, const ItemBought& onBuy = nullptr,
                            const FString& title = {});
    void hideTopBar(bool fHide);
    void takePicture(const runtime::Rect& stage);
    std::string getString(const std::string& key, const std::vector<std::string>& args = {}) const;
    double getFrameRate() const;
    bool isFutureEnabled() const;

private:
    WorldPerson* person(std::int32_t userid) const;
    void walkOut(const RoomGrid& grid, const std::function<bool(const Position&)>& isInside);
    void throwToNextPerson(std::vector<std::int32_t> people, std::int32_t itemid, const std::string& url, bool fFirst);

    WorldClient* world_;
};

}  // namespace zantalia

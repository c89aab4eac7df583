#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "client/rooms/Position.h"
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
class WorldMessageHandler;
class WorldPerson;
using runtime::Callback;
using runtime::DisplayObject;

// The door into the room: all that a room's add-ons and the shell may do there, and where they hear its events
// (WorldEvent and others). It finds who or what is meant; Room and WorldPerson do the rest. Users who are not in the
// room are passed over: the answer is false, none or 0. It serves for as long as its room.
class WorldClientInterface : public runtime::EventDispatcher, public ServerLine {
public:
    static constexpr int UI_LAYER = 2147483647;    // above the room; the camera doesn't move it
    static constexpr int DEPTH_SORTED_LAYER = 50;  // among the people
    using WalkDone = Callback<void(int userid)>;

    // Without a world, for modules that run by themselves, it does nothing.
    explicit WorldClientInterface(WorldClient* world = nullptr) : world_(world) {}
    void destroy() { world_ = nullptr; }  // the room was left

    // --- the room ---
    Room* getRoom() const;              // none once it was left
    std::string getPathOffset() const;  // of pictures, sounds and items
    std::string getRoomURL() const;
    int getRoomOwner() const;
    runtime::Xml getRoomXML() const;
    const RoomRequest* getRoomRequest() const;
    const RoomRequest* getPreviousRoomRequest() const;
    // A room as RoomRequest reads it, "back", or "" for the default room.
    void gotoPlace(const std::string& place, const RoomDetails* details = nullptr);
    void trackExit();

    // --- things and places in the room ---
    Ref<RoomObject> addItemToRoom(const Ref<DisplayObject>& item, const Position& location,
                                  int layer = DEPTH_SORTED_LAYER);
    Ref<RoomObject> addItemToRoomXY(const Ref<DisplayObject>& item, int x, int y, int depth,
                                    int layer = DEPTH_SORTED_LAYER);
    RoomObject* getItemInRoom(const std::string& name) const;
    void startAction(const std::string& name);
    void scroll(const Position& position, int threshold = -1, int speed = 0);
    std::optional<Position> screenToWorldCoordinates(int x, int y, int depth) const;
    std::optional<Position> stageToWorldCoordinates(int x, int y, int height = 0) const;
    std::optional<runtime::Point> worldToScreenCoordinates(const Position& position) const;
    runtime::Point worldToStageCoordinates(const Position& position) const;
    // Where it is blocked, nobody walks. Those who stand there walk out of it when told so.
    void setWalkableArea(const Position& min, const Position& max, bool fEnable, bool fUpdatePeople = false);
    void setWalkableAreaPoly(const std::vector<runtime::Point>& vertices, bool fEnable, bool fUpdatePeople = true);

    // --- people: the first two throw for ids of 0 and below ---
    Ref<WorldCharacter> getCharacter(int userid) const;
    ChatBubble* getCharacterChatBubble(int userid) const;
    int getMyUserID() const;
    bool isFemale(int userid) const;
    std::string getName(int userid) const;

    void wearItem(int userid, const std::string& url, const std::string& location, int id = 0);
    void wearSpecialItem(int userid, const std::string& url, const std::string& location, int duration = 0);
    void wearOutfit(int userid, const std::vector<Ref<Item>>& items, bool fRemove = false);
    void removeItem(int userid, const std::string& url);
    bool isWearingItem(int userid, const std::string& url) const;
    // Whoever sees to it that he wears it puts it on again then: what can't be had isn't lost.
    bool hasLostItem(int userid, const std::string& url) const;

    void rotateTo(int userid, double angle, bool fLock = false);
    void startAnimation(int userid, const std::string& nameOrURL, bool fLoop = false, bool fInterrupt = false,
                        std::optional<double> angle = {}, bool fBroadcast = true);
    int getAnimationLength(const std::string& nameOrURL) const;  // milliseconds; -1: the player doesn't have it
    std::string getCharacterAnimation(int userid) const;
    void setWalkAnimation(int userid, const std::string& nameOrURL);
    // A duration below 0 keeps it on this client.
    void setIdleAnimation(int userid, const std::string& nameOrURL, std::optional<double> angle = {}, int duration = 0,
                          bool fLoop = false, std::optional<double> offset = {});
    void enableUserAnimation(int userid, bool fEnable);

    bool walkTo(int userid, const Position& location, const WalkDone& onDone = nullptr, unsigned speed = 0);
    std::optional<Position> getCharacterLocation(int userid) const;
    void setCharacterLocation(int userid, const Position* position, std::optional<double> offsetC = {},
                              int duration = 0);
    std::optional<runtime::Point> getCharacterStageLocation(int userid) const;
    // In the stage's space without another. A part by its name, or "head".
    std::optional<runtime::Rect> getCharacterBounds(int userid, const DisplayObject* space = nullptr,
                                                    const std::string& part = {}) const;
    void setCharacterVisible(int userid, bool fVisible);
    void setCharacterDisplayMode(int userid, int mode);
    Ref<DisplayObject> getCharacterSnapshot(int userid, int mode) const;
    void setCharacterMask(int userid, const Ref<DisplayObject>& mask, const std::string& type = "alpha");
    void configureCharacterChatBubble(int userid, int type, int offsetX = 0, int offsetY = 0);
    void addEventListenerToCharacter(int userid, runtime::EventType type, const runtime::Listener& listener,
                                     bool fCapture = false, int priority = 0);
    void removeEventListenerFromCharacter(int userid, runtime::EventType type, const runtime::Listener& listener);
    void enableMiniProfile(int userid, bool fEnable);
    void showMiniProfile(int userid, const ShellCommands::CardShown& onShown = nullptr);
    // The nearest one whom the player doesn't know yet waves, and shows his card. False: nobody is there.
    bool introduceSomebody();
    void triggerIntroCharmParty();  // who is of the town has got charms, and says so
    void emote(int userid, int itemID, const std::string& url);

    // --- throwing ---
    void throwItem(int userid, int itemID, const std::string& url, runtime::Point stage, int count = 1,
                   const std::string& chat = {}, bool fForceThrowThroughServer = false,
                   Callback<void()> onComplete = nullptr);
    // From one to the next through the room.
    void throwItem(int userid, int itemID, const std::string& url) { throwFood(userid, itemID, url); }
    void throwFood(int userid, int itemid, const std::string& url);
    void throwGift(int from, int to, int itemid, const std::string& url);

    // --- messages and chat ---
    using ServerLine::keep, ServerLine::send, ServerLine::report;
    void keep(Message& deed) override;
    [[nodiscard]] bool send(Message& deed) override;
    void report(Message& news) override;
    [[nodiscard]] bool canSend() const override;
    bool sendMessage(Message& message);
    // For what changes nothing: asked again after a lost connection, once the player is back in the room.
    void ask(Message& question);
    void sendChat(int userid, const std::string& text, const std::string& format = {});
    void resetMessageCount();
    void configureChatBubbles(bool fEnable = true, int layer = DEPTH_SORTED_LAYER, bool fAllowOverlap = false);

    // --- sounds ---
    Ref<RoomSound> addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow = false);
    Ref<RoomSound> playSound(const std::string& urlOrName, int loops = 1, double volume = -1);  // 0: without end
    void stopSound(const std::string& urlOrName = {});
    bool isSoundPlaying(const std::string& urlOrName) const;
    bool isSoundEnabled() const;
    void showRadioSelector();

    // --- input, dialogs, shell ---
    // Of the room: its floor, things, doors and people. Add-ons and what lies over the room go on taking taps.
    void enableMouse(bool fEnable);
    void setCursor(const std::string& cursor);
    void setCursor(const Ref<DisplayObject>& picture);
    // "quick": offers those items. None when there is no such shop. The function hears of each thing that was bought.
    using ItemBought = Callback<void(const Ref<Item>& item)>;
    Ref<DisplayObject> shop(const std::string& type, int forUser = 0, const std::vector<int>& itemIDs = {},
                            const ItemBought& onBuy = nullptr, const FString& title = {});
    void showQuestDetails(int questID);  // if he has taken it on
    void takePicture(const runtime::Rect& stage);
    void hideTopBar(bool fHide);
    std::string getString(const std::string& key, const std::vector<std::string>& args = {}) const;
    double getFrameRate() const;
    bool isFutureEnabled() const;

    // --- as the shell may call the same ---
    const RoomRequest* getCurrentRoomRequest() const { return getRoomRequest(); }
    ChatBubble* getChatBubble(int userid) const { return getCharacterChatBubble(userid); }
    std::optional<Position> getCharacterPosition(int userid) const { return getCharacterLocation(userid); }
    void setCharacterPosition(int userid, const Position* position, std::optional<double> offsetC = {},
                              int duration = 0) {
        setCharacterLocation(userid, position, offsetC, duration);
    }
    void setCharacterDisplay(int userid, int mode) { setCharacterDisplayMode(userid, mode); }
    void setCharacterChatBubble(int userid, int type, int offsetX, int offsetY) {
        configureCharacterChatBubble(userid, type, offsetX, offsetY);
    }
    void setChatBubbles(bool fEnable, int layer, bool fAllowOverlap) {
        configureChatBubbles(fEnable, layer, fAllowOverlap);
    }

private:
    WorldPerson* person(int userid) const;
    WorldMessageHandler* handler() const;
    void walkOut(const RoomGrid& grid, const std::function<bool(const Position&)>& isInside);
    void throwToNextPerson(std::vector<int> people, int itemid, const std::string& url, bool fFirst);

    WorldClient* world_;
};

using WorldInterface = WorldClientInterface;

}  // namespace zantalia

#pragma once
#include "client/world/WorldInterface.h"

namespace zantalia {

class WorldRoom;

// What a room add-on gets (IWorldClientInit), and all it sees of the world. It serves for as long as its room.
class WorldClientInterface : public runtime::Shared {
public:
    static constexpr int UI_LAYER = 2147483647;    // above the room; the camera doesn't move it
    static constexpr int DEPTH_SORTED_LAYER = 50;  // among the people
    using WalkDone = WorldInterface::WalkDone;

    // Without an interface for modules that run by themselves: messages are refused, questions answered with no.
    explicit WorldClientInterface(Ref<WorldInterface> world = nullptr) : world_(std::move(world)) {}

    // --- the room ---
    std::string getPathOffset() const { return world().getPathOffset(); }
    std::string getRoomURL() const;
    std::int32_t getRoomOwner() const;
    std::int32_t getMyUserID() const { return world().getMyUserID(); }
    const RoomRequest* getRoomRequest() const { return world().getCurrentRoomRequest(); }
    const RoomRequest* getPreviousRoomRequest() const { return world().getPreviousRoomRequest(); }
    runtime::Xml getRoomXML() const;
    const Ref<WorldRoom>& getRoom() const;
    // A room as RoomRequest reads it, "back", or "" for the default room.
    void gotoPlace(const std::string& place, const RoomDetails* details = nullptr) {
        world().gotoPlace(place, details);
    }

    // --- messages and chat ---
    bool sendMessage(Message& message);
    // For what changes nothing: asked again after a lost connection, once the player is back in the room.
    void ask(Message& question) { world().ask(question); }
    void sendChat(std::int32_t user, const std::string& text, const std::string& format = {}) {
        world().sendChat(user, text, format);
    }
    void resetMessageCount() { world().resetMessageCount(); }

    // --- people; getters throw for ids of 0 and below ---
    Ref<WorldCharacter> getCharacter(std::int32_t userid) const { return world().getCharacter(valid(userid)); }
    ChatBubble* getCharacterChatBubble(std::int32_t userid) const { return world().getChatBubble(valid(userid)); }
    bool isFemale(std::int32_t userid) const { return world().isFemale(userid); }
    std::string getName(std::int32_t userid) const { return world().getName(userid); }
    void throwItem(std::int32_t userid, std::int32_t itemID, const std::string& url) {
        world().throwFood(userid, itemID, url);
    }

    void wearItem(std::int32_t userid, const std::string& url, const std::string& location, std::int32_t id = 0) {
        world().wearItem(userid, url, location, id);
    }
    void wearSpecialItem(std::int32_t userid, const std::string& url, const std::string& location, int duration) {
        world().wearSpecialItem(userid, url, location, duration);
    }
    void wearOutfit(std::int32_t userid, const std::vector<Ref<Item>>& items, bool fRemove = false) {
        world().wearOutfit(userid, items, fRemove);
    }
    void removeItem(std::int32_t userid, const std::string& url) { world().removeItem(userid, url); }
    bool isWearingItem(std::int32_t userid, const std::string& url) const {
        return world_ && world_->isWearingItem(userid, url);
    }

    void rotateTo(std::int32_t userid, double angle, bool fLock = false) {
        if (world_) world_->rotateTo(userid, angle, fLock);
    }
    void startAnimation(std::int32_t userid, const std::string& nameOrURL, bool fLoop = false, bool fInterrupt = false,
                        std::optional<double> angle = {}, bool fBroadcast = true) {
        if (world_) world_->startAnimation(userid, nameOrURL, fLoop, fInterrupt, angle, fBroadcast);
    }
    int getAnimationLength(const std::string& nameOrURL) const { return world().getAnimationLength(nameOrURL); }
    std::string getCharacterAnimation(std::int32_t userid) const { return world().getCharacterAnimation(userid); }
    void setWalkAnimation(std::int32_t userid, const std::string& nameOrURL) {
        world().setWalkAnimation(userid, nameOrURL);
    }
    void setIdleAnimation(std::int32_t userid, const std::string& nameOrURL, std::optional<double> angle = {},
                          int duration = 0, bool fLoop = false, std::optional<double> offset = {}) {
        world().setIdleAnimation(userid, nameOrURL, angle, duration, fLoop, offset);
    }
    void enableUserAnimation(std::int32_t userid, bool fEnable) { world().enableUserAnimation(userid, fEnable); }

    bool walkTo(std::int32_t userid, const Position& location, const WalkDone& onDone = nullptr, unsigned speed = 0) {
        return world().walkTo(userid, location, speed, onDone);
    }
    std::optional<Position> getCharacterLocation(std::int32_t userid) const {
        return world().getCharacterPosition(userid);
    }
    void setCharacterLocation(std::int32_t userid, const Position* position, std::optional<double> offsetC = {},
                              int duration = 0) {
        world().setCharacterPosition(userid, position, offsetC, duration);
    }
    std::optional<runtime::Point> getCharacterStageLocation(std::int32_t userid) const {
        return world().getCharacterStageLocation(userid);
    }
    std::optional<runtime::Rect> getCharacterBounds(std::int32_t userid, const DisplayObject* space = nullptr,
                                                    const std::string& part = {}) const {
        return world().getCharacterBounds(userid, space, part);
    }
    void setCharacterVisible(std::int32_t userid, bool fVisible) { world().setCharacterVisible(userid, fVisible); }
    void setCharacterDisplayMode(std::int32_t userid, int mode) { world().setCharacterDisplay(userid, mode); }
    Ref<DisplayObject> getCharacterSnapshot(std::int32_t userid, int mode) const {
        return world().getCharacterSnapshot(userid, mode);
    }
    void setCharacterMask(std::int32_t userid, const Ref<DisplayObject>& mask, const std::string& type = "alpha") {
        world().setCharacterMask(userid, mask, type);
    }
    void addEventListenerToCharacter(std::int32_t userid, runtime::EventType type, const runtime::Listener& listener,
                                     bool fCapture = false, int priority = 0) {
        world().addEventListenerToCharacter(userid, type, listener, fCapture, priority);
    }
    void removeEventListenerFromCharacter(std::int32_t userid, runtime::EventType type,
                                          const runtime::Listener& listener) {
        world().removeEventListenerFromCharacter(userid, type, listener);
    }

    // --- things and places in the room ---
    Ref<RoomObject> addItemToRoom(const Ref<DisplayObject>& item, const Position& location,
                                  int layer = DEPTH_SORTED_LAYER);
    Ref<RoomObject> addItemToRoomXY(const Ref<DisplayObject>& item, int x, int y, int depth,
                                    int layer = DEPTH_SORTED_LAYER);
    RoomObject* getItemInRoom(const std::string& name) const;
    std::optional<Position> screenToWorldCoordinates(int x, int y, int depth) const {
        return world().screenToWorldCoordinates(x, y, depth);
    }
    std::optional<Position> stageToWorldCoordinates(int x, int y, int height = 0) const {
        return world().stageToWorldCoordinates(x, y, height);
    }
    std::optional<runtime::Point> worldToScreenCoordinates(const Position& position) const {
        return world().worldToScreenCoordinates(position);
    }
    runtime::Point worldToStageCoordinates(const Position& position) const {
        return world().worldToStageCoordinates(position);
    }
    void scroll(const Position& position, int threshold = -1, int speed = 0) {
        world().scroll(position, threshold, speed);
    }
    void setWalkableArea(const Position& min, const Position& max, bool fEnable) {
        if (world_) world_->setWalkableArea(min, max, fEnable ? 0 : 1);
    }
    void setWalkableAreaPoly(const std::vector<runtime::Point>& vertices, bool fEnable) {
        if (world_) world_->setWalkableAreaPoly(vertices, fEnable ? 0 : 1);
    }
    void startAction(const std::string& name) { world().startAction(name); }

    // --- sounds ---
    Ref<RoomSound> addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow = false) {
        return world().addSound(name, url, duration, fLoadNow);
    }
    Ref<RoomSound> playSound(const std::string& urlOrName, int loops = 1, double volume = -1) {
        return world().playSound(urlOrName, loops, volume);
    }
    void stopSound(const std::string& urlOrName = {}) { world().stopSound(urlOrName); }
    bool isSoundPlaying(const std::string& urlOrName) const { return world_ && world_->isSoundPlaying(urlOrName); }
    bool isSoundEnabled() const;

    // --- events: WorldEvent, RoomActionEvent and others ---
    void addEventListener(runtime::EventType type, const runtime::Listener& handler, bool fCapture = false,
                          int priority = 0) {
        world().addEventListener(type, handler, fCapture, priority);
    }
    template <class Object, class Function>
    void listen(runtime::EventType type, Object&& object, Function&& function) {
        addEventListener(type, {std::forward<Object>(object), std::forward<Function>(function)});
    }
    void removeEventListener(runtime::EventType type, const runtime::Listener& handler) {
        world().removeEventListener(type, handler);
    }

    // --- input, bubbles, shell ---
    // Of the room: its floor, things, doors and people. Add-ons and what lies over the room go on taking taps.
    void enableMouse(bool fEnable) { world().enableMouse(fEnable); }
    void enableMiniProfile(std::int32_t userid, bool fEnable) { world().enableMiniProfile(userid, fEnable); }
    void showMiniProfile(std::int32_t userid, const ShellCommands::CardShown& onShown = nullptr) {
        world().showMiniProfile(userid, onShown);
    }
    void setCursor(const std::string& cursor) { world().setCursor(cursor); }
    void setCursor(const Ref<DisplayObject>& picture) { world().setCursor(picture); }
    void configureChatBubbles(bool fEnable = true, int layer = DEPTH_SORTED_LAYER, bool fAllowOverlap = false) {
        world().setChatBubbles(fEnable, layer, fAllowOverlap);
    }
    void configureCharacterChatBubble(std::int32_t userid, int type, int offsetX = 0, int offsetY = 0) {
        world().setCharacterChatBubble(userid, type, offsetX, offsetY);
    }
    Ref<DisplayObject> shop(const std::string& type, std::int32_t forUser = 0,
                            const std::vector<std::int32_t>& itemIDs = {},
                            const WorldInterface::ItemBought& onBuy = nullptr, const FString& title = {}) {
        return world().shop(type, forUser, itemIDs, onBuy, title);
    }
    void takePicture(const runtime::Rect& stage) { world().takePicture(stage); }
    void hideTopBar(bool fHide) { world().hideTopBar(fHide); }
    std::string getString(const std::string& key, const std::vector<std::string>& args = {}) const {
        return world().getString(key, args);
    }
    double getFrameRate() const { return world().getFrameRate(); }
    bool isFutureEnabled() const { return world().isFutureEnabled(); }

private:
    WorldInterface& world() const;  // throws when there is none
    static std::int32_t valid(std::int32_t userid);

    Ref<WorldInterface> world_;
    mutable Ref<WorldRoom> room_;
};

}  // namespace zantalia

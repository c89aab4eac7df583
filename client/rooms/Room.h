#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/assets/LoadAgain.h"
#include "client/protocol/RoomDetails.h"
#include "client/quests/IQuestHintDisplay.h"
#include "client/rooms/CustomUniform.h"
#include "client/rooms/GoldenKeySettings.h"
#include "client/rooms/Position.h"
#include "client/rooms/RoomCharacterSettings.h"
#include "client/rooms/RoomPlaces.h"
#include "client/rooms/RoomScroller.h"
#include "client/rooms/RoomThrowSettings.h"
#include "runtime/Clip.h"
#include "runtime/Xml.h"

namespace runtime {
class HttpRequest;
class MouseEvent;
}  // namespace runtime

namespace zantalia {

class IRadioSelector;
class RoomActions;
class RoomAssets;
class RoomGrid;
class RoomGridComplex;
class RoomHints;
class RoomLayers;
class RoomObject;
class RoomPerson;
class RoomPointer;
class RoomSound;
class RoomSounds;
class RoomUISettings;
class RoomWorld;

enum class RoomType { kTown, kGame };

// The room the player is in, drawn and alive, made from its description. The world client makes one for each visit,
// waits until getLoadProgress() is 1, shows it, and destroys it. Points on the screen are in the room's own space.
class Room : public runtime::Sprite, public IQuestHintDisplay {
public:
    using WalkDone = runtime::Callback<void(int userid)>;
    static constexpr char CHANGE_SCALE[] = "changeScale";
    static constexpr char UPDATE[] = "update";  // while it scrolls

    Room(RoomWorld& world, std::string url, std::string name, int useridOwner = 0, RoomDetails details = {});
    ~Room() override;

    // --- loading and life ---
    void load();
    double getLoadProgress() const;
    int getLoadTime() const { return totalLoadTime_; }  // milliseconds
    bool hasFailed();                                   // there is no description, or nothing has come for a minute
    void addedToStage();
    void onResize();
    void destroy();

    const std::string& getURL() const { return url_; }
    int getID() const;  // of the place, 0 when it has none
    int getOwner() const { return useridOwner_; }
    const RoomDetails& getDetails() const { return details_; }
    const runtime::Xml& getXML() const { return xml_; }
    RoomType getType() const { return type_; }
    bool isGpu() const { return false; }
    RoomWorld* getWorld() const { return world_; }
    bool isStore() const;
    bool isRevealed() const { return stage() && visible(); }
    double width() const override { return roomWidth_; }  // of the room, not of what is drawn
    double height() const override { return roomHeight_; }
    void setWidth(double width) override;
    void setHeight(double height) override { roomHeight_ = height; }

    // --- layers ---
    void sortLayers();
    void sort();  // by depth
    runtime::Container& getSorted() const;
    runtime::Container& getUIContainer() const;
    void setChatBubbleLayer(int layer);
    runtime::Container& getChatBubbleContainer() const;
    runtime::Container& getNames() const;

    // --- things ---
    // What offers the add-on's call gets the world's interface. The result holds the item; none for an item that has a
    // depth of its own.
    Ref<RoomObject> addItem(const Ref<DisplayObject>& item, const Position& position, double scale = 1, int layer = 50);
    Ref<RoomObject> addItemXY(const Ref<DisplayObject>& item, int x, int y, int depth, int layer = 50);
    Ref<DisplayObject> removeItemByName(const std::string& name);  // it is not destroyed
    RoomObject* getItemByName(const std::string& name) const;
    std::vector<RoomObject*> getItems() const;
    void updateAnimations();
    // One picture in place of all that stands behind the depth.
    void replaceBackgroundWithBitmap(double depth = 0);
    void removeBackgroundBitmap();
    std::shared_ptr<runtime::Pixels> snapshotBackground(double depth = 0);
    // Where it ends, wall and floor go on, for windows that show more than the room.
    void extendEnds();

    // --- where things are ---
    Position stageToWorld(int x, int y, int c = 0) const;
    Position screenToWorld(int x, int y, int c = 0) const;
    Position screen2Dto3D(int x, int y, int depth) const;
    runtime::Point worldToScreen(const Position& position) const;
    bool hides(const Position& place) const;  // whoever stands there, behind a thing

    // --- walking ---
    bool canMoveTo(const Position& position) const;
    bool canMoveToPoint(runtime::Point stage) const;
    // To what was tapped, on the way that leads there.
    void movePersonTo(RoomPerson& person, int stageX, int stageY, unsigned speed = 0, const WalkDone& onDone = nullptr,
                      bool fShowMarker = false);
    // To the room's end before what was tapped beside it.
    void movePersonToEdge(RoomPerson& person, runtime::Point stage);
    // False: there is no way, or the person refuses.
    bool movePerson(RoomPerson& person, const Position& to, unsigned speed = 0, const WalkDone& onDone = nullptr);
    bool faceCursor() const;  // whether people look where the pointer is
    void createGrid();
    RoomGrid* getGrid(int c = 0) const;  // none: people walk anywhere
    RoomGridComplex& getGrids() const { return *grid_; }
    Position getMiddle() const;  // of the floor, where somebody can stand
    std::vector<Position> getPerimeter(int grid = 0) const;
    void setPerimeter(std::vector<Position> vertices, int grid = 0);
    void toggleGridDraw();

    // --- people ---
    void addPerson(RoomPerson& person, const Ref<DisplayObject>& shadow = nullptr);
    void removePerson(RoomPerson& person, const Ref<DisplayObject>& shadow = nullptr);
    void removeShadow(const Ref<DisplayObject>& shadow);
    const RoomCharacterSettings& getCharacterSettings() const { return characterSettings_; }
    bool showPeople() const { return characterSettings_.fVisible; }
    bool isCharacterHeadOnly() const { return characterSettings_.fHeadOnly; }
    bool isClothingAnimationAllowed() const { return characterSettings_.fClothingAnimation; }
    bool isCharacterAFKEnabled() const { return characterSettings_.fAfk; }
    bool isVehiclesAllowed() const { return characterSettings_.fVehicles; }
    void wearUniform();
    void removeUniform();

    // --- entries, seats, slots ---
    Position getEntryPosition(const std::string& from = {}, bool fRandom = false) const;
    // None: only says where the player's own avatar will stand.
    Position setEntryPosition(RoomPerson* person, const std::string& from = {});
    RoomSeat* getSeat(int userid);  // takes one; none: all are taken
    void releaseSeat(int userid);
    bool hasSeats() const { return !seats_.empty(); }
    RoomSlots& getSlots() { return slots_; }
    bool setSlotStatus(int slot, int userid, bool fTaken);
    int getPositionSlot(RoomPerson& person);

    // --- camera ---
    void scroll(const Position& position, int threshold = -1, int speed = 0);
    void setCameraViewport(const Position& position);
    bool setScrollX(double x);
    bool setScrollY(double y);
    double getScrollX() const;
    bool canScrollToX(double x) const;
    void enableScrolling(bool fEnabled);
    void adjustScale(double delta);
    void setScale(double scale);

    // --- sounds ---
    void initializeSounds();
    void updateSounds(const Position& listener);
    void enableSounds(bool fOn);
    bool isSoundEnabled() const;
    bool areSoundsKept() const;
    bool isSoundPlaying(const std::string& nameOrURL) const;
    Ref<RoomSound> addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow = false);
    Ref<RoomSound> playSound(const std::string& nameOrURL, double start = 0, int loops = 0, double volume = -1);
    Ref<RoomSound> playGenderBasedSound(const std::string& nameOrURL, bool fHasFemale, bool fHasMale);
    void stopSound(const std::string& nameOrURL = {});  // empty: all
    void switchMusic(const std::string& file);
    void addJukeboxMusic(const std::string& name, const std::string& url, unsigned duration);
    Ref<RoomSound> playJukeboxMusic(const std::string& name, double volume);
    void showRadioSelector();

    // --- actions, pointer, hints ---
    RoomActions* roomActions() const { return roomActions_.get(); }  // none until it is loaded
    bool startAction(const std::string& name, bool fCancelCurrent = false);
    void startCharacterDestinationAction(const Position& destination);
    // Whether an action took the click: then nobody walks there.
    bool clickAction(runtime::MouseEvent& event);
    void enableActions(bool fEnable) { fActions_ = fEnable; }  // those that taps start
    void updateServerTime(double milliseconds);
    void setDefaultCursor(const std::string& name);
    void setDefaultCursor(const Ref<DisplayObject>& picture);
    const std::string& getDefaultCursor() const { return defaultCursor_; }
    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override;
    void enableQuestHints();

    // --- the room that was loaded last, none before the first ---
    static Room* currentRoom() { return s_current.get(); }
    static void setCurrentRoom(Room* room) { s_current = room; }
    static bool inPlayerCondo();  // the player's own home

    // --- settings ---
    const Ref<RoomUISettings>& getUISettings() const { return uiSettings_; }
    const RoomThrowSettings& getThrowSettings() const { return throwSettings_; }
    runtime::Point getEffectsClockLocation() const;
    bool isQuestHeadsEnabled() const;
    runtime::Rect getInSight() const;  // on the stage: what the window shows of it
    double getBottomInSight() const;   // on the stage, above the bottom bar
    void enableDigging(bool fOn);
    bool isDiggingAllowed() const;
    void addGoldenKey(const std::string& imageURL);
    void removeGoldenKey();

    // --- as add-ons may call the same ---
    const std::string& getName() const { return name(); }
    int getPlaceID() const { return getID(); }
    RoomObject* getItem(const std::string& name) const { return getItemByName(name); }
    std::vector<RoomObject*> getAllItems() const { return getItems(); }
    void removeItem(const std::string& name) { removeItemByName(name); }
    void enableScroll(bool fEnable) { enableScrolling(fEnable); }
    void scrollTo(double x, double y = 0) {
        setScrollX(x);
        setScrollY(y);
    }
    double getScale() const { return scaleX(); }
    int getWidth() const { return int(width()); }
    int getHeight() const { return int(height()); }
    std::vector<Position> getPerimiter() const { return getPerimeter(); }

protected:
    bool ownHit(runtime::Point local) const override;  // the bare floor takes taps, too

private:
    struct CharacterAnimation {
        std::string femaleURL, maleURL, name;
        bool fSequence;
    };

    void onDescription();
    void loadDescription();
    void onFailed();
    void read(const runtime::Xml& xml);
    void readPlaces(const runtime::Xml& xml);
    void readCamera(const runtime::Xml& xml);
    void readAnimations(const runtime::Xml& xml);
    void completeLoading();
    void cutOverlays();
    void onFrame();
    void scrollOn();
    void onCameraChange();
    void followScroller();

    const RoomEntryLocation* findEntry(const std::string& from) const;
    Position enterMe(RoomPerson* me, const std::string& from);
    void changePositionSlot(int slot, int userid, bool fTaken, int before);
    bool changeSeatSlot(int slot, int userid, bool fTaken, bool fChanges);
    void loseSeat(int slot, int userid, bool fTaken);

    bool walkAlong(RoomPerson& person, const std::vector<Position>& path, unsigned speed, const WalkDone& onDone);
    std::optional<std::vector<Position>> findWay(const Position& from, const Position& to) const;
    bool stopAction(RoomPerson& person);
    void showWalkMarker(runtime::Point at);
    void onWalkMarker();
    Ref<RoomObject> placeItem(const Ref<RoomObject>& object);
    bool hasLargeBar() const;
    double raised() const;
    void drawBands();
    // Without people, and what stands nearer or lies in a higher layer.
    void drawBackground(runtime::Pixels& picture, const runtime::Matrix& matrix, double depth, int layer);
    void makeRadioSelector();

    static inline runtime::Weak<Room> s_current;

    RoomWorld* world_;  // none once it is destroyed
    std::string url_;
    int useridOwner_;
    RoomDetails details_;
    RoomType type_ = RoomType::kTown;
    Ref<runtime::HttpRequest> xmlLoader_;
    LoadAgain again_;
    runtime::Xml xml_;
    double startTime_ = 0, lastProgressTime_ = 0, lastProgress_ = 0;
    int totalLoadTime_ = 0;
    bool fFailed_ = false, fComplete_ = false;
    double roomWidth_ = 0, roomHeight_ = 0, roomScale_ = 1;
    double lastScroll_ = 0;
    bool fScrolled_ = false;  // since the last tick

    std::unique_ptr<RoomLayers> layers_;
    Ref<RoomPointer> pointer_;
    Ref<RoomAssets> assets_;
    Ref<RoomHints> hints_;
    Ref<RoomGridComplex> grid_;
    Ref<RoomActions> roomActions_;
    bool fActions_ = true;
    Ref<RoomSounds> sounds_;
    Ref<DisplayObject> radioSelector_;
    Ref<RoomObject> chatBubbles_;
    Ref<runtime::Clip> walkMarker_;
    RoomScroller scroller_;

    RoomCharacterSettings characterSettings_;
    Ref<RoomUISettings> uiSettings_;
    RoomThrowSettings throwSettings_;
    GoldenKeySettings goldenKey_;
    CustomUniform customUniform_;
    std::vector<RoomEntryLocation> entries_;    // the default ones first, the last read of them foremost
    const RoomEntryLocation* entry_ = nullptr;  // through which the player came
    bool fNeedPositionSlot_ = false;
    std::vector<RoomSeat> seats_;
    RoomSlots slots_;
    std::vector<CharacterAnimation> animations_;
    int maxWalkClickDistance_ = 0;
    std::string defaultCursor_ = "pointer";
    std::vector<Ref<RoomObject>> hidden_;  // behind the picture of the background
};

using WorldRoom = Room;

}  // namespace zantalia

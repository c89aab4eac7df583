#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/Position.h"
#include "client/protocol/RoomDetails.h"
#include "client/rooms/RoomCharacterSettings.h"
#include "client/rooms/RoomPlaces.h"
#include "runtime/Clip.h"
#include "runtime/Xml.h"

namespace runtime {
class HttpRequest;
class MouseEvent;
}  // namespace runtime

namespace zantalia {

class CustomUniform;
class GoldenKeySettings;
class RoomActions;
class RoomBackground;
class RoomGrid;
class RoomGridComplex;
class RoomHints;
class RoomLayers;
class RoomObject;
class RoomPerson;
class RoomPointer;
class RoomScroller;
class RoomSound;
class RoomSounds;
class RoomThrowSettings;
class RoomUISettings;
class RoomWorld;
struct RoomAsset;

enum class RoomType { kTown, kGame };

// The room the player is in, drawn and alive, made from its description. The world client makes one for each visit,
// waits until getLoadProgress() is 1, shows it, and destroys it. Points on the screen are in the room's own space.
class Room : public runtime::Sprite {
public:
    using WalkDone = runtime::Callback<void(int userid)>;
    static constexpr char CHANGE_SCALE[] = "changeScale";
    static constexpr char UPDATE[] = "update";  // while it scrolls

    Room(RoomWorld& world, std::string url, std::string name, int useridOwner = 0, RoomDetails details = {});
    ~Room() override;

    // --- loading and life ---
    void load();
    double getLoadProgress() const;
    int getLoadTime() const { return m_totalLoadTime; }  // milliseconds
    bool hasFailed() const;                              // there is no description, or nothing has come for a minute
    void addedToStage();
    void onResize();
    void destroy();

    const std::string& getURL() const { return m_url; }
    int getID() const;  // of the place, 0 when it has none
    int getOwner() const { return m_useridOwner; }
    const RoomDetails& getDetails() const { return m_details; }
    const runtime::Xml& getXML() const { return m_xml; }
    RoomType getType() const { return m_type; }
    bool isGpu() const { return false; }
    RoomWorld* getWorld() const { return m_world; }
    bool isStore() const;
    double width() const override { return m_roomWidth; }  // of the room, not of what is drawn
    double height() const override { return m_roomHeight; }
    void setWidth(double width) override;
    void setHeight(double height) override { m_roomHeight = height; }

    // --- layers ---
    void sortLayers();
    void sort();  // by depth
    runtime::Container& getSorted() const;
    runtime::Container& getUIContainer() const;
    void setChatBubbleLayer(int layer);
    const Ref<RoomObject>& getChatBubbleContainer() const { return m_chatBubbles; }  // none before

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

    // --- where things are ---
    Position stageToWorld(int x, int y, int c = 0) const;
    Position screenToWorld(int x, int y, int c = 0) const;
    Position screen2Dto3D(int x, int y, int depth) const;
    runtime::Point worldToScreen(const Position& position) const;

    // --- walking ---
    bool canMoveTo(const Position& position) const;
    bool canMoveToPoint(runtime::Point stage) const;
    // To what was tapped, on the way that leads there.
    void movePersonTo(RoomPerson& person, int stageX, int stageY, unsigned speed = 0, const WalkDone& onDone = nullptr,
                      bool fShowMarker = false);
    // False: there is no way, or the person refuses.
    bool movePerson(RoomPerson& person, const Position& to, unsigned speed = 0, const WalkDone& onDone = nullptr);
    bool faceCursor() const;  // whether people look where the pointer is
    void createGrid();
    RoomGrid* getGrid(int c = 0) const;  // none: people walk anywhere
    RoomGridComplex& getGrids() const { return *m_grid; }
    std::vector<Position> getPerimeter(int grid = 0) const;
    void setPerimeter(std::vector<Position> vertices, int grid = 0);
    void toggleGridDraw();

    // --- people ---
    void addPerson(RoomPerson& person, const Ref<DisplayObject>& shadow = nullptr);
    void removePerson(RoomPerson& person, const Ref<DisplayObject>& shadow = nullptr);
    void removeShadow(const Ref<DisplayObject>& shadow);
    const RoomCharacterSettings& getCharacterSettings() const { return m_characterSettings; }
    bool showPeople() const { return m_characterSettings.fVisible; }
    bool isCharacterHeadOnly() const { return m_characterSettings.fHeadOnly; }
    bool isClothingAnimationAllowed() const { return m_characterSettings.fClothingAnimation; }
    bool isCharacterAFKEnabled() const { return m_characterSettings.fAfk; }
    bool isVehiclesAllowed() const { return m_characterSettings.fVehicles; }
    void wearUniform();
    void removeUniform();

    // --- entries, seats, slots ---
    Position getEntryPosition(const std::string& from = {}, bool fRandom = false) const;
    // None: only says where the player's own avatar will stand.
    Position setEntryPosition(RoomPerson* person, const std::string& from = {});
    RoomSeat* getSeat(int userid);  // takes one; none: all are taken
    void releaseSeat(int userid);
    bool hasSeats() const { return !m_seats.empty(); }
    RoomSlots& getSlots() { return m_slots; }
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
    RoomActions* roomActions() const { return m_roomActions.get(); }  // none until it is loaded
    bool startAction(const std::string& name, bool fCancelCurrent = false);
    void startCharacterDestinationAction(const Position& destination);
    // Whether an action took the click: then nobody walks there.
    bool clickAction(runtime::MouseEvent& event);
    void updateServerTime(double milliseconds);
    void setDefaultCursor(const std::string& name);
    void setDefaultCursor(const Ref<DisplayObject>& picture);
    const std::string& getDefaultCursor() const { return m_defaultCursor; }
    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text);
    void enableQuestHints();

    // --- settings ---
    const Ref<RoomUISettings>& getUISettings() const { return m_uiSettings; }
    const RoomThrowSettings& getThrowSettings() const { return *m_throwSettings; }
    runtime::Point getEffectsClockLocation() const;
    bool isQuestHeadsEnabled() const;
    void enableDigging(bool fOn);
    bool isDiggingAllowed() const;
    void addGoldenKey(const std::string& imageURL);
    void removeGoldenKey();

private:
    RoomWorld* m_world;
    std::string m_url;
    int m_useridOwner;
    RoomDetails m_details;
    RoomType m_type = RoomType::kTown;
    runtime::Xml m_xml;
    int m_totalLoadTime = 0;
    double m_roomWidth = 0, m_roomHeight = 0;
    RoomCharacterSettings m_characterSettings;
    Ref<RoomUISettings> m_uiSettings;
    std::unique_ptr<RoomThrowSettings> m_throwSettings;
    std::vector<RoomSeat> m_seats;
    RoomSlots m_slots;
    Ref<RoomGridComplex> m_grid;
    Ref<RoomActions> m_roomActions;
    Ref<RoomObject> m_chatBubbles;
    std::string m_defaultCursor = "pointer";
};

}  // namespace zantalia

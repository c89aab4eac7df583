#pragma once
#include <string>
#include <vector>

#include "client/boot/Component.h"
#include "client/protocol/PlaceMessages.h"
#include "client/rooms/Position.h"
#include "client/shell/ShellConnection.h"
#include "client/world/WorldHistory.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"
#include "runtime/Xml.h"

namespace zantalia {

class DanceOff;
class FrameMonitor;
class Hotelfloor;
class LoadHelper;
class NpcManager;
class QuestEvent;
class QuestManager;
class Room;
class RoomActionEvent;
class RoomTransition;
class RoomWorld;
class ThrowManager;
class WorldCheats;
class WorldInput;
class WorldClientInterface;
class WorldMessageHandler;
class WorldPerson;
class WorldSettings;
class WorldShellInterface;
using runtime::Ref;

// The room that the player is in, with the people there, and his way to the next one.
class WorldClient : public runtime::Sprite, public IComponent, public WorldModule {
public:
    static constexpr char kSettingsXML[] = "config/worldclient.xml";
    static constexpr double kProgressAdjust = 0.75;  // the share of the bar that the room's files fill

    using People = std::vector<Ref<WorldPerson>>;

    WorldClient();
    ~WorldClient() override;

    bool initComponent() override;
    // Goes to the first room. The listener gets the progress.
    void init(const std::string& worldPath = "i/world/", const std::string& room = {}, int owner = 0,
              const RoomDetails& details = {}, runtime::EventDispatcher* progressListener = nullptr) override;
    void cleanup();
    void pause();
    void resume();
    void disconnect();
    // Without a room: to the one the player is in.
    void reconnect(const RoomRequest* request = nullptr, bool fLoadNewHostXmlOnReconnect = false);

    // --- the way to another room ---
    // Asks the shell. A room as RoomRequest reads it, "back", or "" for the default room.
    void requestRoom(const std::string& room, const RoomDetails* details = nullptr);
    // What the shell allowed, or the server wants.
    void switchRoom(const PlaceRequest& place);
    void disableAds() { fDisableAds_ = true; }  // at the next change of room
    void onRoomXMLLoaded(const runtime::Xml& xml) { roomXML_ = xml; }
    bool isRoomLocked(const std::string& roomName) const;
    // The game of a game room.
    void onShowGame(bool fShow, const std::string& game = {}, bool fForceChange = false);

    // --- what the server says of the player ---
    void onAcceptedConnection(int userid);
    void onReceivedTown(const TownStatus& news);
    void setLandingPosition(const Position& position);

    // --- people ---
    WorldPerson* getMe() const;
    WorldPerson* getPerson(int userid) const;
    const People& getPeople() const { return people_; }
    // Without a position: to the room's first entry area.
    WorldPerson* addPerson(const Ref<WorldPerson>& person, const Position* position, bool fReloadingAvatar = false);
    void removePerson(int userid);
    // Builds his avatar anew where it stands.
    void reloadAvatar(int userid);
    void onPersonLoaded(WorldPerson& person);
    // The next in the order of the list gets his clothes.
    void onLoadNext();
    void prioritizeLoadingOrder();
    // Each says whether the player now stands near whom he came for.
    bool setMePositionWithGroup();
    bool setMePositionWithGotoPerson();
    bool setMePositionByNPC();  // with whom his quest goes on
    bool setMePositionBesideOthers();
    void makeRoomForTwins();

    // --- sound and input ---
    void enableAudio(bool fEnable);
    void onSound(const std::string& name, bool fStarted);
    void enableMouseEvents(bool fEnable);
    bool doCheat(const std::string& text);
    double getFPS() const;

    // --- what belongs to the world ---
    Room* getRoom() const { return room_ ? room_.get() : roomLoading_.get(); }  // shown, else loading, else none
    bool isRoomShown() const { return bool(room_); }
    bool isRoomSeen() const override { return room_ && !isTransitionShown(); }
    const runtime::Xml& getRoomXML() const { return roomXML_; }
    const RoomRequest& getRoomRequest() const { return request_; }
    const std::string& getRoomName() const { return request_.room(); }
    int getRoomOwner() const { return request_.useridOwner(); }
    int getUserID() const { return userID_; }
    WorldHistory& getHistory() { return history_; }
    WorldMessageHandler* getMessageHandler() const { return handler_.get(); }  // none after cleanup
    WorldClientInterface* getInterface() const { return interface_.get(); }    // none between two rooms
    WorldShellInterface& getShellInterface() const { return *shellInterface_; }
    const WorldSettings* getSettings() const { return settings_.get(); }  // none until the file has come
    DanceOff& getDanceOff() const { return *danceOff_; }
    ThrowManager* getThrowManager() const { return throwManager_.get(); }
    NpcManager* getNpcManager() const { return npcManager_.get(); }  // none before init() and after cleanup
    QuestManager* getQuestManager() const;
    // The types of QuestEvent say what he does with it; for a reward, which one he has chosen.
    void actOnQuest(int questID, const std::string& action, int reward = 0);
    void updateNPCMarkers();
    Position freePlace(const Position& wanted) const;  // beside it, where somebody stands there

    // The server knows him in the room that is shown. Who connects anew then only comes back.
    bool hasLanded() const { return fLanded_; }

    // The stage's size counts, whatever is set.
    void setWidth(double) override;
    void setHeight(double) override { setWidth(0); }

    static void debugTrace(std::string_view text);
    static void infoTrace(std::string_view text);

private:
    void onReturn();

    // Start and end.
    void onSettingsLoaded(LoadHelper& loader);
    void onRemovedFromStage();
    void onWindowResize();
    void onReportTimer();
    void onSoundSwitch();
    void raise(runtime::Event&& event);

    // A change of room, in the order of its steps.
    bool isOnTheWayTo(const RoomRequest& next) const;
    bool mustLoad(const RoomRequest& next, const Hotelfloor* hotelfloor, bool fComesBack) const;
    int chooseAd(const PlaceRequest& place, bool fLoad);
    void cover(int ad);
    void leaveRoom();
    void gotoRoom(const RoomRequest& request);
    void destroyRoom(Ref<Room>& room);
    void destroyPeopleExceptMe();
    void onCovered();  // the transition hides the world
    void onUpdateLoader();
    void onRoomLoadComplete();
    void askServerForRoom();
    void joinAgain();
    void onUpdateLoader2();
    void onReveal();
    void awaitQuiet();
    void startSounds();
    void onUncovered();
    void showProgress();
    void updateProgress(int loaded, int total);
    bool isTransitionShown() const;
    // What never came.
    void onRoomFailed();
    void checkAcceptance();

    bool setMePositionByNPCAskedFor();
    bool setMePositionNear(int userid);
    bool setMePositionBeside(const WorldPerson* host);
    bool stepAside(WorldPerson& me, const Position& from);
    std::optional<Position> placeBeside(const Position& from) const;
    bool isTaken(const Position& place) const;           // by somebody else
    bool putMe(WorldPerson& me, const Position& place);  // true
    void readHelp();
    bool isAnybodyLoading() const;
    void watchLoading(const Ref<WorldPerson>& person);
    void onRoomAction(RoomActionEvent& event);

    int userID_ = 0;
    int privateID_ = 0;
    std::string sessionID_;
    std::string worldPath_;

    std::unique_ptr<RoomWorld> roomWorld_;  // outlives the rooms
    People people_;
    Ref<Room> room_, roomLoading_;
    RoomRequest request_;
    runtime::Xml roomXML_;
    std::string lastRoomName_;  // the room the player comes out of
    std::string game_;
    bool fShowGame_ = false;  // once the game room is ready
    bool fInRoom_ = false;    // the server accepted the player since the room's files were there
    bool fLanded_ = false;    // and knows where he stands there
    bool fLoadingNewRoom_ = false;
    bool fFirstRoom_ = false;
    bool fPicturesDue_ = false;  // once he is built
    bool fChangeServer_ = false;
    bool fDisableAds_ = false;
    const Hotelfloor* hotelfloor_ = nullptr;
    double progress_ = 0;
    int failedRooms_ = 0;
    double askedServer_ = 0;  // when
    bool fAskedAgain_ = false;

    WorldHistory history_;
    Ref<WorldMessageHandler> handler_;
    Ref<WorldClientInterface> interface_;
    Ref<WorldShellInterface> shellInterface_;
    Ref<WorldInput> input_;
    Ref<FrameMonitor> frameMonitor_;
    Ref<RoomTransition> transition_;
    bool fHidden_ = true;  // behind it, or behind the splash picture
    Ref<ThrowManager> throwManager_;
    Ref<DanceOff> danceOff_;
    Ref<NpcManager> npcManager_;
    Ref<WorldCheats> cheats_;
    Ref<LoadHelper> settingsLoader_;
    std::unique_ptr<WorldSettings> settings_;
    runtime::Weak<runtime::EventDispatcher> progressListener_;
    Ref<runtime::Timer> loadTimer_, joinTimer_, revealTimer_, peopleTimer_, reportTimer_;
};

}  // namespace zantalia

// From place to place: the rules on who may go where.
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/model/Game.h"
#include "client/model/Pcache.h"
#include "client/quests/QuestHintDisplay.h"
#include "client/shell/PlaceNews.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellExternalComponents.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/CrewInviteManager.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/ui/ask.h"

namespace zantalia {

static constexpr int kLoveHotelPlace = 201;

// Homes that are drawn anew have a room of their own; the player may have chosen it.
static bool prefersGpuCondo() { return SharedObjectHelper::readBoolean("condo_gpu"); }

bool Shell::gotoPlace(PlaceRequest request) {
    if (!fAccepted_) return false;  // he has signed out since he set out
    GoogleTrack::track("GoToPlace_" + request.room);
    if (mustConfirmLeaving(request)) return false;
    if (request.room.empty()) {
        ui_->openMenu("places");
        return false;
    }
    clearScreen();
    if (takesOtherMachine(request)) return false;
    if (const Game* game = Game::getGameByName(request.game); game && game->isPlace()) {
        request.room = game->getPlaceAndDetails(request.details);
        request.game.clear();
    }
    if (!request.game.empty()) return enterGame(request);
    if (checkPlace(request) == Rule::Stopped) return false;
    if (request.room == "condo" && prefersGpuCondo()) request.room = ShellSettings::kDefaultCondoGpuRoom;
    world_->switchRoom(request);
    // What people ask face to face ends here.
    for (const int other : ShellPlayers::getPlayersInRoom()) OpenQuestions::over(OpenQuestions::Friend, other);
    setCurrentPlace("", request.room, request.owner, request.details);
    ui_->showTopBar(true);
    return true;
}

// Whoever plays bingo would lose his cards.
bool Shell::mustConfirmLeaving(const PlaceRequest& request) {
    Ref<Place> place = Places::currentPlace();
    Player* me = Pcache::playerMe();
    if (!place || !me || !me->fInBingoGame || !place->getName().starts_with(Place::kPlaceBingo2)) return false;
    ask(LS("bingo.leave_title"), LS("bingo.leave_warning"),
        {this, [this, request] {
             if (Player* player = Pcache::playerMe()) player->fInBingoGame = false;
             gotoPlace(request);
         }});
    return true;
}

void Shell::clearScreen() {
    hideMiniProfile();
    msgBox_->close();
    ui_->closeMenus();
    ShellDialogContainer::getInstance()->clear();
    pendingPlaceRequest_.reset();
    locationsAsked_.clear();
    msgHandler_->forgetReconnect();
}

// --- games ---

// In front of one slot machine, another one needs no change of room.
bool Shell::takesOtherMachine(PlaceRequest& request) {
    if (!request.room.starts_with("slotmachine")) return false;
    int range = request.details.getInteger(Tag::kTagLevel);
    if (request.gotoUser != 0) {
        // Who follows a player takes no part in his tournament, and pays for himself.
        request.details.remove(Tag::kDBContestID);
        if (request.details.has(Tag::kTagLevel) && range == 0) {
            range = 1;
            request.details.remove(Tag::kTagLevel);
            request.details.add({Tag::kTagLevel, Types::INTEGER, range});
        }
    }
    std::size_t slash = request.room.find('/');
    if (slash != std::string::npos && request.game.empty()) {
        static constexpr std::string_view multislot = "/multislot/";
        request.game = request.room;
        std::size_t at = request.game.find(multislot);
        if (at != std::string::npos) request.game.replace(at, multislot.size(), "/");
        request.room.resize(slash);
    }
    // The casino's menu names the machine in the details. Whoever follows somebody wants to be where that one is.
    const std::string machine =
        !request.game.empty() ? request.game.substr(request.game.find('/') + 1)
        : request.gotoUser    ? ""
                              : request.details.machine();
    Ref<Place> place = Places::currentPlace();
    if (!place || place->getName() != request.room || machine.empty()) return false;
    auto values = runtime::make<NamedValues>();
    values->set("game", machine);
    values->set("range", range);
    values->set("tournament", request.details.getLong(Tag::kDBContestID).toNumber());
    return SystemLink::navigateTo("change-slotmachine", values);  // not while the first one is on its way
}

void Shell::gotoGame(const std::string& game, const std::string& wrapper, const RoomDetails& details) {
    if (game.empty()) return ui_->openMenu("games");
    std::string machine = game.substr(0, game.find('/'));
    Ref<Place> place = Places::currentPlace();
    bool fOtherMachine = machine.starts_with("slotmachine") && place && place->getName() == machine;
    gotoPlace({.room = fOtherMachine     ? machine
                       : wrapper.empty() ? ShellSettings::kDefaultWrapper
                                         : wrapper,
               .game = game,
               .details = details});
}

// Games of the catalogue run in a host page, which this program has not.
bool Shell::enterGame(const PlaceRequest& request) {
    if (!Interface::isJavaScriptAvailable()) {
        if (Plat::current().fSupportsOutboundGameLiks()) {
            showPopup(LS("shell.game.title"), LS("shell.game.gotozantalia"));
        }
        return false;
    }
    Ref<Place> place = Places::currentPlace();
    if (!place || place->getName() != request.room) world_->switchRoom(request);
    world_->showGame(true, request.game);
    setCurrentPlace(request.game, request.room, 0);
    ui_->showTopBar(true);
    return true;
}

// --- the rules ---

static constexpr const char* kGarden = "condos/garden1";

Shell::Rule Shell::checkPlace(PlaceRequest& request) {
    if (request.room == Place::kPlacePoolGame && request.groupUser == 0 && !ShellPlayers::isGrouped()) {
        request.room = Place::kPlacePoolLobby;
    }
    if (request.room == "hub") request.room = Places::hub();
    if (request.room == kGarden && Kworld::current().fDazmora()) request.room = Place::getCondoRoom();  // it has none
    if (isUserBlockingMe(request.owner)) {
        showPopup(LS("shell.condo.blockedtitle.1"), LS("shell.condo.blocked.1"));
        return Rule::Stopped;
    }
    Ref<Place> place = Places::getPlace(request.room);
    if (!place) {
        Output::trace("Warning - no place for " + request.room);
        if (!ShellSettings::isFutureOn()) return Rule::Stopped;
        showPopup(FS("warning"), FS("unknown place: " + request.room));
        return Rule::Passed;
    }
    if (place->isGameWrapper()) {
        Output::trace("Error - tried to go to " + request.room + " w/o game");
        return Rule::Stopped;
    }
    if (place->isFuture() && !ShellSettings::isFutureOn()) {
        Output::warn("future place requested " + request.room);
        showPopup(LS("shell.notready.title"), LS("shell.notready.text"));
        return Rule::Stopped;
    }
    if (checkLock(*place, request) == Rule::Stopped) return Rule::Stopped;
    if (checkCondo(*place, request) == Rule::Stopped) return Rule::Stopped;
    if (place->isAdultsOnly() && !getMe()->isAdult()) {
        showPopup(LS("shell.tooyoung_title"), LS("shell.tooyoung_msg"));
        return Rule::Stopped;
    }
    if (checkMembership(*place, request) == Rule::Stopped) return Rule::Stopped;
    if (checkServer(*place, request) == Rule::Stopped) return Rule::Stopped;
    if (place->isTutorialRoom()) questHint_->disable();
    return Rule::Passed;
}

void Shell::park(const Place& place, const PlaceRequest& request) {
    pendingPlaceRequest_ = PlayerLocation(
        request.gotoUser, request.room, place.getDisplayName().toString(), request.owner, 0, request.details,
        request.party);
}

Shell::Rule Shell::checkLock(const Place& place, const PlaceRequest& request) {
    if (!place.isLocked()) return Rule::Passed;
    if (place.getUnlockID() > 0 && !place.hasUnlocked()) {
        park(place, request);
        msgHandler_->requestHasUnlocked();
        return Rule::Stopped;
    }
    if (request.room == world_->getStartRoom()) return Rule::Passed;
    showPopup(LS("shell.place.lockedtitle", place.getDisplayName()),
              LS("shell.place.locked", place.getUnlockLevel(), place.getDisplayName()));
    return Rule::Stopped;
}

Shell::Rule Shell::checkCondo(const Place& place, PlaceRequest& request) {
    if (!place.isCondo() && request.room.find("condo_gpu") == std::string::npos) {
        request.owner = 0;
        return Rule::Passed;
    }
    if (request.owner == 0) request.owner = userID_;
    Ref<Player> owner = ShellPlayers::getPlayer(request.owner);
    if (!owner || request.party || canEnterCondo(*owner)) return Rule::Passed;
    visitCondo(request.owner, request.room, owner.get());
    return Rule::Stopped;
}

Shell::Rule Shell::checkMembership(const Place& place, const PlaceRequest& request) {
    Ref<Player> me = getMe();
    bool fBarred = (place.isResidentOnly() && !me->isMember) || (place.isPlatinumOnly() && !me->isPlatinum);
    if (!fBarred || request.fSkipResidentCheck) return Rule::Passed;
    if (!place.canGroupedTouristsEnter() || !ShellPlayers::isGroupedWithMember()) {
        showDialog(place.getUpsell());
        return Rule::Stopped;
    }
    // Whoever is in a group with a member may come along to where he is.
    park(place, request);
    locationsAsked_.clear();
    for (int userid : ShellPlayers::getGroup()) {
        Ref<Player> player = ShellPlayers::getPlayer(userid);
        if (!player || !player->isMember) continue;
        locationsAsked_.push_back(userid);
        msgHandler_->requestLocation(userid);
    }
    return Rule::Stopped;
}

Shell::Rule Shell::checkServer(const Place& place, const PlaceRequest& request) {
    int here = msgHandler_->getServer(), there = place.getServer();
    if (request.fChangeServer || here <= 0 || there <= 0 || here == there) return Rule::Passed;
    msgHandler_->gotoReconnect(PlayerLocation(request.gotoUser, request.room, place.getDisplayName().toString(),
                                              request.owner, there, request.details, request.party, place.getID()));
    return Rule::Stopped;
}

void Shell::onReceivedLocation(PlayerLocation location) {
    if (std::erase(locationsAsked_, location.getUserID()) && pendingPlaceRequest_) {
        if (location.getPlace() == pendingPlaceRequest_->getPlace()) {
            gotoPlace({.room = location.getPlace(),
                       .owner = location.getPlaceOwner(),
                       .details = location.getDetails(),
                       .fSkipResidentCheck = true});
        } else if (locationsAsked_.empty()) {
            Place* place = pendingPlaceRequest_->getPlaceObject();
            pendingPlaceRequest_.reset();
            if (place) showDialog(place->getUpsell());
        }
    }
    updateMiniProfiles(ShellPlayers::getPlayer(location.getUserID()).get(), &location);
}

// --- homes ---

bool Shell::canEnterCondo(const Player& owner) const {
    int userid = owner.getUserID();
    if (userid == userID_) return true;
    if (isUserBlockingMe(userid)) return false;
    if (owner.isCrew()) return getMe()->crewID == userid || crewInviteManager_->hasInviteFromCrew(userid);
    return ShellPlayers::allows(owner.whoCanEnterMyCondo(), userid);
}

void Shell::gotoCondo(int owner, std::string room) {
    if (owner == 0) owner = userID_;
    if (room.empty()) {
        bool fGpu = prefersGpuCondo() || world_->getCurrentRoom() == ShellSettings::kDefaultCondoGpuRoom;
        room = Place::getCondoRoom(fGpu && owner != userID_);
    }
    visitCondo(owner, std::move(room), owner == userID_ ? getMe().get() : Pcache::getPlayer(owner));
}

void Shell::gotoHome() {
    const bool fThere = world_->getCurrentRoomOwner() == userID_;
    gotoCondo(0, fThere ? "" : world_->getLastCondoRoom());
}

void Shell::gotoCondo(const PlayerLocation& location) {
    visitCondo(location.getPlaceOwner(), location.getPlace(), Pcache::getPlayer(location.getPlaceOwner()));
}

void Shell::visitCondo(int owner, std::string room, Player* record) {
    if (owner <= 0) throw std::invalid_argument("invalid condo user ID " + std::to_string(owner));
    if (isUserBlockingMe(owner)) {
        showPopup(LS("shell.condo.blockedtitle.1"), LS("shell.condo.blocked.1"));
        return;
    }
    pendingPlaceRequest_ = PlayerLocation(0, std::move(room), "Condo", owner, record ? record->getCondoServerID() : 0);
    if (record && canEnterCondo(*record)) return completeCondoRequest(*record);
    Pcache::ensurePlayer({owner}, nullptr, true);  // his details come back here: by now he may let people in
}

void Shell::completeCondoRequest(const Player& owner) {
    if (!pendingPlaceRequest_ || pendingPlaceRequest_->getPlaceOwner() != owner.getUserID()) return;
    PlayerLocation wish = *std::exchange(pendingPlaceRequest_, std::nullopt);
    if (!canEnterCondo(owner)) {
        showPopup(LS("shell.condo.noaccess"), LS("shell.condo.locked2", owner.getName()));
        return;
    }
    int server = owner.getCondoServerID(), here = msgHandler_->getServer();
    if (server > 0 && here > 0 && server != here) {
        wish.setServerID(server);
        return msgHandler_->gotoReconnect(wish);
    }
    std::string room = prefersGpuCondo() ? ShellSettings::kDefaultCondoGpuRoom : wish.getPlace();
    gotoPlace({.room = room, .owner = owner.getUserID()});
}

// --- to somebody ---

bool Shell::gotoPlayerLocation(const PlayerLocation& location, bool fChangedServer, bool fGoingToHelp) {
    if (!fChangedServer && location.changeServer()) {
        msgHandler_->gotoReconnect(location);
        return false;
    }
    const Game* game = location.getGame();
    return gotoPlace(
        {.room = location.getPlace(),
         .game = game ? game->getName() : "",
         .owner = game ? 0 : location.getPlaceOwner(),
         .details = location.getDetails(),
         .fChangeServer = fChangedServer,
         .gotoUser = location.getPartyID() ? 0 : location.getUserID(),
         .fGoingToHelp = fGoingToHelp,
         .party = game ? std::nullopt : location.getPartyID()});
}

void Shell::gotoNpc(int userid) {
    std::string room = world_->findNpc(userid);
    if (!room.empty()) gotoPlace({.room = room, .from = "npc" + std::to_string(userid)});
}

void Shell::goToLoveHotel() {
    Place* place = Places::getPlaceByID(kLoveHotelPlace);
    if (!place) return;
    gotoPlayerLocation(
        PlayerLocation(userID_, place->getName(), place->getDisplayName().toString(), 0, place->getServer()));
}

// --- arrived ---

void Shell::setCurrentPlace(const std::string& game, const std::string& url, int owner, const RoomDetails& details,
                            const std::string& publicName) {
    Ref<Place> place;
    if (!game.empty()) {
        const Game* known = Game::getGameByName(game);
        place = runtime::make<Place>(1, url, known ? known->getDisplayName() : game);
        if (known) questHint_->enable(true);
    } else {
        place = Places::getPlaceWithDetails(url, details);
        if (!place) place = Places::getPlace(url);
        if (!place) place = runtime::make<Place>(Place::kUnlistedID, url, publicName);
        if (place->getDisplayName().toString().empty() && !publicName.empty()) place->setDisplayName(publicName);
        if (!place->isTutorialRoom()) questHint_->enable(false);
    }
    std::string name = place->getDisplayName().toString();
    if (name.empty()) name = publicName.empty() ? "Unknown" : publicName;
    Places::setCurrentPlace(place);
    ui_->forgetToast("place/" + url);
    world_->setCurrentPlace(game, url, owner, name, details);
    MessageHandler::fAllowAutoReconnect = place->allowReconnect();
    ui_->updatePlace(place, owner, game);
    if (game.empty()) updateCrewJoinDialog(extras_ && extras_->isShowingProfile());
    PlaceNews::tell();
}

}  // namespace zantalia

// What the shell does when the server tells something.
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/CacheFriends.h"
#include "client/model/CondoRoomInfo.h"
#include "client/model/GroupInvite.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/model/UIFlag.h"
#include "client/model/VeskBoost.h"
#include "client/protocol/Experiments.h"
#include "client/quests/QuestHint.h"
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
#include "client/shellui/WhatsNew2.h"

namespace zantalia {

// --- friends ---

void Shell::onReceivedFriends(const Friend::List& friends) {
    if (getMe()->isGuest) return;
    CacheFriends::setFriends(friends);
}

// Brings a friend's record, his entry in the friends list and the screen into line. An online
// player who isn't on the list makes the shell ask for the list again, and nothing more happens
// for him here.
void Shell::updateOnlineFriend(int userid, bool fOnline, bool fNew) {
    if (Ref<Player> player = ShellPlayers::getPlayer(userid)) {
        player->isOnline = fOnline;
        CacheFriends::addFriend(*player);
    }
    Friend* entry = ShellPlayers::getFriend(userid);
    if (!entry && fOnline) msgHandler_->requestFriends(userID_);
    if (!entry) return;
    // Read before setOnline changes it. An entry that was offline and is now online with fNew is
    // announced once; the same news again finds it online, fCame is false and the screen stays
    // quiet.
    const bool fCame = !entry->isOnline();
    CacheFriends::setOnline(userid, fOnline);
    if (fCame && fNew && entry->isOnline()) ui_->friendCame(*entry);
}

// --- talk ---

// Whoever sent him out of her home counts as blocking him, until she turns to him again.
static void turnedToMe(int userid) {
    if (ShellPlayers::isPlayerBlockingMe(userid)) ShellPlayers::setPlayerBlockingMe(userid, false);
}

void Shell::onReceivedChat(const ChatLine& line) {
    if (!isUserBlocked(line.from)) ui_->logChat(line);
}

// True keeps the whisper out of the room: it was dropped, is the player's own, or the screen shows
// it. Blocked senders are dropped even when they help; the player's own choice of who may whisper
// doesn't bind helpers or his own lines.
bool Shell::onReceivedWhisperChat(const ChatLine& line, bool fHelp) {
    if (isUserBlocked(line.from)) return true;
    bool fMine = line.from == userID_;
    if (!fHelp && !fMine && !ShellPlayers::allows(getMe()->whoCanSendMeWhisperChat(), line.from)) return true;
    if (!fHelp) turnedToMe(line.from);  // helpers may always talk
    // The log waits until the sender's record is there. The line is captured by copy, since the
    // callback may run after this method has returned.
    if (line.from > 0) ShellPlayers::ensurePlayer(line.from, {this, [this, line] { ui_->logChat(line); }});
    if (fMine) return true;
    // A whisper shows that the friend is online, whatever the list said until now.
    if (ShellPlayers::isFriend(line.from)) updateOnlineFriend(line.from, true);
    return ui_->displayWhisperChat(line.from, line.text, fHelp);
}

// --- records ---

void Shell::onReceivedPlayerInfo(Player& player) {
    // Done before the screen is updated, so that it draws the friend with his new online state.
    if (ShellPlayers::isFriend(player.getUserID())) updateOnlineFriend(player.getUserID(), true, true);
    ui_->updatePlayer(&player);
    Pcache::changed().notifyObservers();
}

void Shell::onReceivedCharacterDetail(Player& player) {
    if (player.getUserID() == userID_) {
        updateOwnRecord(player);
    } else {
        // Details of somebody else may be the answer that a condo request waits for.
        completeCondoRequest(player);
    }
    ui_->updatePlayer(&player);
    Pcache::changed().notifyObservers();
}

void Shell::updateOwnRecord(Player& me) {
    updateLockedFeatures();
    QuestHint::setEnabled(!UIFlag::HideQuestHintHelp.fEnabledForPlayer(me));
    ui_->enableCrewInvites(me.crewID != 0);
    // joinedCrew stands before extras_ so that the invite manager hears of the crew even when
    // there are no extras. Behind that test it would be skipped. The profile is refreshed only if
    // it shows this very crew.
    if (me.crewID > 0 && crewInviteManager_->joinedCrew(me.crewID) && extras_ &&
        extras_->getProfileUser() == me.crewID) {
        extras_->refreshProfile();
    }
    // Players with a shard other than 0 don't get the contests. The place is taken out of its
    // parent, and a place without a parent is left alone.
    Place* contests = me.shard != 0 ? Places::getPlace("contests") : nullptr;
    if (contests && contests->getParent()) contests->getParent()->removePlace(*contests);
    doStartAction();
}

// True only if the name was really changed. Capitals don't count: "anna" for a player called
// "Anna" changes nothing and returns false.
bool Shell::checkForNameChange(int userid, const std::string& name) {
    Ref<Player> player = ShellPlayers::getPlayerOrFriend(userid);
    if (name.empty() || !player || lowerCase(player->getLongName()) == lowerCase(name)) return false;
    player->setName(name);
    ui_->updatePlayer(player.get());
    Pcache::changed().notifyObservers();
    return true;
}

// --- the player's own state ---

void Shell::onReceivedBoardState(int userid, int percent) {
    if (userid != userID_) return;
    ShellPlayers::getMyState().veskPercent = percent;
    ui_->updatePlayerState();
}

void Shell::onReceivedVeskBoost(const Ref<VeskBoost>& boost) {
    // A boost may arrive with a group part while the player is alone, so that part is reset before
    // anybody sees it. The state and the player's record then share the one object.
    if (!ShellPlayers::isGrouped()) boost->resetGroupBoost();
    ShellPlayers::getMyState().boost = boost;
    getMe()->veskboost = boost;
    ui_->updatePlayerState();
}

void Shell::onReceivedXPBoost(const Ref<VeskBoost>& boost) {
    ShellPlayers::getMyState().xpboost = boost;
    if (extras_) extras_->setBoost(boost);
}

void Shell::onReceivedCoinBoost(const Ref<VeskBoost>& boost) {
    const Ref<VeskBoost>& experience = ShellPlayers::getMyState().xpboost;
    // The coin boost has no field of its own in the state: it is put into the experience boost,
    // and the extras get that same object again to show both.
    experience->setCoinBoost(boost);
    if (extras_) extras_->setBoost(experience);
}

void Shell::onReceivedTokens(int userid, int tokens, bool fLevelUp, int level) {
    Ref<Player> player = ShellPlayers::getPlayer(userid);
    if (userid != userID_) {
        // The level is stored unsigned, so only positive ones are taken; -1 would turn into
        // 4294967295.
        if (player && level > 0) player->level = std::uint32_t(level);
        // Other people's new levels are announced for friends, and for anybody who reaches the
        // highest level.
        if (fLevelUp && player && (ShellPlayers::isFriend(userid) || level == ShellSettings::kMaxLevelCap)) {
            showToasterMessage(
                {.text = LS("toaster.levelupyou", player->getName(), level), .icon = player->getImageUrl(true)});
        }
    } else {
        PlayerState& state = ShellPlayers::getMyState();
        state.vesk = tokens;
        state.fVeskTold = true;
        if (extras_) extras_->updatePrizeWheel(tokens);
        if (fLevelUp) {
            // A new level begins with an empty meter. The record gets its level before the cards
            // and the locks are brought up to date, since those may show or depend on it.
            state.veskPercent = 0;
            msgHandler_->checkInbox();
            if (player) player->level = std::uint32_t(level);
            updateMiniProfiles(player.get());
            updateLockedFeatures();
        }
        ui_->updatePlayerState();
    }
    ui_->updatePlayer(player.get());
}

// None while the dialogs, or the news among them, aren't open. The counts are kept in the state as
// well, so nothing is lost then.
static WhatsNew2* openNews() {
    ShellDialogContainer* dialogs = ShellDialogContainer::getInstance();
    return dialogs ? dynamic_cast<WhatsNew2*>(dialogs->childByName("shell.whatsnew")) : nullptr;
}

void Shell::onReceivedInboxMessages(int unread) {
    ShellPlayers::getMyState().unreadEmails = unread;
    ui_->updatePlayerState();
    if (WhatsNew2* news = openNews()) news->setNewEmail(unread);
}

void Shell::onReceivedComments(int unread) {
    ShellPlayers::getMyState().newComments = unread;
    ui_->updatePlayerState();
    if (WhatsNew2* news = openNews()) news->setNewComments(unread);
}

void Shell::onReceivedEvents(int today) {
    ShellPlayers::getMyState().eventsToday = today;
    ui_->updatePlayerState();
    if (WhatsNew2* news = openNews()) news->setEventsToday(today);
}

// With a value, stores it and applies it; without one, applies again what the player's record
// already holds, as after a new level.
void Shell::updateLockedFeatures(std::optional<Long> lockedFeatures) {
    if (lockedFeatures) getMe()->lockedFeatures = *lockedFeatures;
    // Has to come before the start district is opened below, or it could lock that district again.
    Places::updateLocks(getMe()->lockedFeatures);
    // Whoever starts somewhere must be able to walk out of the door.
    if (Place* district = Places::getPlaceDistrict(world_->getStartRoom())) district->lock(false);
    ui_->updateLockedFeatures();
}

// --- groups ---

bool Shell::onReceivedGroupInvite(const Ref<GroupInvite>& invite) {
    int sender = invite->userid;
    if (!ShellPlayers::allows(getMe()->whoCanInviteMeToGroup(), sender)) {
        (void)msgHandler_->replyToInvite(*invite, false);
        return true;
    }
    turnedToMe(sender);
    if (ShellPlayers::isFriend(sender)) updateOnlineFriend(sender, true);
    return ui_->displayGroupInvite(invite);
}

void Shell::onReceivedGroup(std::vector<int> users) {
    // Must be read before setGroup, for the steps below depend on the change: from alone to
    // grouped, or back.
    bool fWasGrouped = ShellPlayers::isGrouped();
    ShellPlayers::setGroup(users);
    Place* place = world_->getCurrentPlace();
    if (!ShellPlayers::isGrouped()) {
        OpenQuestions::over(OpenQuestions::Follow);
        // A tourist may have entered a residents' place only thanks to his group. When that is
        // gone he is sent to the place's start; members may stay.
        if (!getMe()->isMember) {
            if (fWasGrouped) pendingPlaceRequest_.reset();  // else he is on his way to somebody's home
            if (place && place->isResidentOnly()) gotoPlace({.room = Places::getStartURL(place->getName())});
        }
    } else if (!fWasGrouped && world_->getCurrentRoom() == Place::kPlacePoolLobby) {
        // Only when the group has just formed: players who wait in the pool lobby go on to the
        // game, with the same room details. A later change of the group doesn't move them.
        gotoPlace({.room = Place::kPlacePoolGame, .details = world_->getCurrentRoomDetails()});
    }
    ui_->updateGroup();
    ui_->updatePlayerState();
}

void Shell::onReceivedJoin(const GroupNews& group) {
    // Nothing to do if the group is neither elsewhere nor on another server.
    if (!group.fElsewhere && !group.server) return;
    Output::trace("Change Room to join group " + group.room);
    bool fPool = group.room == Place::kPlacePoolLobby;
    Place* place = Places::getPlace(group.room);
    // The lobby is replaced by the game itself, as in onReceivedGroup. The residents' check is
    // skipped for the pool and for places that let grouped tourists in; an unknown place is still
    // requested, with the check.
    gotoPlace({.room = fPool ? Place::kPlacePoolGame : group.room,
               .owner = group.owner,
               .groupUser = group.userid,
               .details = group.details,
               .fChangeServer = group.server != 0,
               .fSkipResidentCheck = fPool || (place && place->canGroupedTouristsEnter())});
    // Comes after gotoPlace, so that the request for the room is already made when the connection
    // changes.
    if (group.server) msgHandler_->groupReconnect(group);
}

// A room of the town, or of somebody's home.
static int whereOf(const PlayerLocation& location) {
    // A key to tell destinations apart in OpenQuestions. It holds for this run only, since
    // std::hash needn't give the same value in another one.
    return int(std::hash<std::string>()(
        location.getPlace() + std::to_string(location.getPlaceOwner()) + location.getDetails().toJson().write()));
}

// Decides between going along, asking and staying. A follow setting of 0 refuses, 1 and 2 ask, and
// anything higher goes without a question.
void Shell::onReceivedFollowMe(PlayerLocation location) {
    Place* place = location.getPlaceObject();
    int setting = getMe()->getFollowGroup();
    // The races and the card tables have several rooms. In which one he will be, who is on his way doesn't know yet.
    const RoomDetails& details = world_->getCurrentRoomDetails();
    // False only if the location's details differ from the current ones while the current ones
    // match those of the message handler.
    const bool fRoom = details == location.getDetails() || details != msgHandler_->roomDetails();
    const bool fThere =
        fRoom && Places::currentPlace() == place && world_->getCurrentRoomOwner() == location.getPlaceOwner();
    // The order matters: place is tested for null before isLocked is called on it, and the first
    // reason that fits is the one traced.
    const char* refusal =
        !ShellPlayers::isGrouped() ? "I'm not in a group"
        : !place                   ? "unknown place"
        : fThere                   ? "I'm already there"
        : place->isLocked()        ? "place is locked"
        : setting == 0 || !location.canJoin()
            ? "cannot join"
            : nullptr;
    // The group is on one way: he is asked once, and no more when they have gone on or are back.
    const bool fAsked = !fThere && OpenQuestions::isOpen(OpenQuestions::Follow, whereOf(location));
    // Asked about one room and then told of another, whereOf differs: the old box goes and a new
    // question follows. Told of the same room again, the box stays and nothing new is asked. This
    // comes before the refusal, so an outdated question disappears even when the new place is
    // refused.
    if (!fAsked) OpenQuestions::over(OpenQuestions::Follow);
    if (refusal) return Output::trace("Follow me - " + std::string(refusal) + ": " + location.toString());
    if (setting > 2) {
        gotoPlayerLocation(location);
    } else if (!fAsked) {
        askToFollow(location, setting);
    }
}

// The box answers itself after a while. With setting 2 the answer is the first button, yes;
// otherwise it is the second, no.
void Shell::askToFollow(const PlayerLocation& location, int setting) {
    static constexpr int kAnswersItself = 10000;
    auto yes = DialogBase2::createDlbYes({this, [this, location] { gotoPlayerLocation(location); }});
    MessageBoxOptions options = {
        .buttons = DialogBase2::Dlbs{yes, DialogBase2::createDlbNo()},
        .defaultButton = setting == 2 ? 0 : 1,
        .defaultAfter = kAnswersItself};
    const bool fSameOwner = location.getPlaceOwner() == world_->getCurrentRoomOwner();
    // A condo's rooms are known by their own names, but only those of the same owner are looked
    // up. Being near, in another room there or in the same place, gives the text about another
    // room instead of the bare name.
    const CondoRoomInfo* room = fSameOwner ? CondoRoomInfo::getRoomByURL(location.getPlace()) : nullptr;
    const bool fNear = room || (fSameOwner && location.getPlaceObject() == Places::currentPlace());
    const FString name = room ? room->getName() : FS(location.getPlaceName());
    const FString where = fNear ? LS("shell.group.other_room", name) : name;
    // Held weakly: the open question must not keep the box alive after the player has answered.
    // The callback below finds nothing then and leaves it.
    const runtime::Weak<DialogMessageBox> box(
        msgBox_->show(LS("shell.group.follow.title"), LS("shell.group.follow", where), options));
    OpenQuestions::add(OpenQuestions::Follow, whereOf(location), {this, [this, box] {
                                                                      if (const Ref<DialogMessageBox> open{box.get()})
                                                                          msgBox_->dismiss(*open);
                                                                  }});
}

// --- crews ---

// Somebody from elsewhere, perhaps days ago: his name comes first.
void Shell::receivedCrewInvite(int inviter, int crewID, const std::string& crewName) {
    // Copies what it needs, crewName too although that is a reference, because the inviter's
    // record may come long after this method has returned.
    const auto show = [=, this] {
        const CrewInvite& invite = crewInviteManager_->addInvite(inviter, crewID, crewName);
        // The invite is entered first, so the manager knows it by the time anything is shown. Its
        // own dialog is the fallback for when the screen doesn't show the invite.
        if (!ui_->displayCrewInvite(inviter, crewID, crewName)) crewInviteManager_->showDialog(invite);
        updateCrewJoinDialog(extras_ && extras_->isShowingProfile());
    };
    ShellPlayers::ensurePlayer(inviter, {this, show});
}

void Shell::answerCrewInvite(int crewID, bool fAccept) {
    fAccept ? crewInviteManager_->join(crewID) : crewInviteManager_->refuse(crewID);
}

// Of the crew at whose profile the player looks, or in whose house he is.
void Shell::updateCrewJoinDialog(bool fProfileOpen, int userid) {
    // The old dialogs always go first, so calling this repeatedly leaves no dialog of a crew he
    // has turned away from.
    crewInviteManager_->removeDialogs();
    // 0 means whoever the open profile shows. That needs extras_, so callers who leave userid out
    // must pass fProfileOpen only when the extras exist, as receivedCrewInvite does.
    if (fProfileOpen && userid == 0) userid = extras_->getProfileUser();
    crewInviteManager_->showCrewJoinDialog(fProfileOpen ? userid : world_->getCurrentRoomOwner(), !fProfileOpen);
}

}  // namespace zantalia

// Friends and blocks, groups, crews, mail and where people are.
#include "client/assets/ArtLibrary.h"
#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/model/CacheFriends.h"
#include "client/model/GroupInvite.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/protocol/Kserror.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/CrewInviteManager.h"
#include "client/shellui/ShellMessageBox.h"

namespace zantalia {

// --- mail and comments ---

void ShellMessageHandler::checkInbox() {
    ask(MsgTag::kTagMessageInbox, InboxWish{.userid = userID_});
    ask(MsgTag::kTagMessageGetNumberUnreadComments);
}

void ShellMessageHandler::receivedInbox(const InboxReply& news) {
    shell_.onReceivedInboxMessages(news.unread);
    inboxTimer_->reset();
    inboxTimer_->setDelay(kCheckInboxInterval);
    inboxTimer_->setRepeatCount(0);
    inboxTimer_->start();
}

void ShellMessageHandler::receivedNumberUnreadComments(const CountReply& news) {
    shell_.onReceivedComments(news.count);
}

// Whoever reads them on somebody else's profile has not read his own.
void ShellMessageHandler::receivedComments(const CommentOwners& news) {
    if (!news.comments.empty() && news.comments.front().userid != userID_) return;
    shell_.onReceivedComments(0);
    readComments();
}

void ShellMessageHandler::readComments() { keep(MsgTag::kTagMessageMarkCommentsRead); }

void ShellMessageHandler::sendPing(int source, Callback<void(int)> callback) {
    pingCallback_ = std::move(callback);
    report(MsgTag::kTagMessagePing, PingReply{source});
}

void ShellMessageHandler::receivedPing(const PingReply& news) { pingCallback_(news.source); }

// --- friends and blocks ---

void ShellMessageHandler::dropFriend(int userid) { keep(MsgTag::kTagMessageDropFriend, DropFriend{userid}); }

void ShellMessageHandler::receivedRelationship(const RelationshipReply& news) {
    for (const auto& [user, blocked] : news.blocks) {
        if (user == userID_ && !ShellPlayers::isBlocked(blocked)) ShellPlayers::blockPlayer(blocked, true);
        if (user != userID_ && blocked == userID_) ShellPlayers::setPlayerBlockingMe(user, true);
    }
    for (const FriendPair& pair : news.friends) {
        const Ref<Player> player = pair.userid == userID_ ? ShellPlayers::getPlayer(pair.friendid) : nullptr;
        if (player) CacheFriends::addFriend(*player);
    }
}

void ShellMessageHandler::receivedBlocked(const UserStatus& news) {
    shell_.updateUserBlockingMe(news.userid, news.fStatus);
}

void ShellMessageHandler::receivedOnOffline(const OnOffline& news) {
    if (!news.fOnline) OpenQuestions::gone(news.userid);
    if (news.userid != userID_) shell_.updateOnlineFriend(news.userid, news.fOnline, news.fNew);
}

void ShellMessageHandler::receivedNotification(const MessageBody& body) {
    if (const auto news = readRecord<FlagsNews>(body); news.flags) {
        if (Ref<Player> player = ShellPlayers::getPlayer(news.userid)) player->flags = *news.flags;
        CacheFriends::setFlags(news.userid, Long::fromUint(*news.flags));
    }
    receivedBoost(readRecord<BoostNews>(body));
}

// A friend wrote it, who may know the protocol better than manners: it is no markup.
void ShellMessageHandler::receivedFriendToast(const TextNews& news) {
    shell_.showToasterMessage(
        {.text = HelperString::escapeHtml(news.text), .icon = "events_icon", .link = "menu/events", .priority = 1});
}

bool ShellMessageHandler::sendInstanceFriendAsk(int userid) {
    return shell_.getWorld().town().insist(MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{userid});
}

bool ShellMessageHandler::sendInstantFriendResponse(int asker, bool fAccept) {
    return shell_.getWorld().town().answer(
        MsgTag::kTagMessageInstantFriendResponse, InstantFriendResponseReply{asker, fAccept}, fAccept);
}

void ShellMessageHandler::receivedInstantFriendAsk(const InstantFriendAskReply& news) {
    int asker = news.userid;
    if (asker <= 0 || ShellPlayers::isBlocked(asker)) return;
    ShellPlayers::ensurePlayer(asker, {this, [this, asker](ParamsGetPlayerInfo* params) {
                                           if (!params || !params->getPlayer(asker)) return;
                                           askInstantFriend(asker, params->getPlayer(asker)->getName());
                                       }});
}

// Drawn around its middle, but titles place things by their corner.
static runtime::Ref<runtime::DisplayObject> friendsIcon() {
    auto holder = runtime::make<runtime::Sprite>();
    auto icon = holder->addChild(ArtLibrary::create("Icon_Friends"));
    icon->setPosition(icon->width() / 2, icon->height() / 2);
    return holder;
}

void ShellMessageHandler::askInstantFriend(int asker, const std::string& name) {
    auto yes = DialogBase2::createDlbYes(
        {this, [this, asker, name] {
             if (!ShellPlayers::isPlayerInRoom(asker)) {
                 shell_.showPopup(LS("shell.friend.instant"), LS("shell.friend.left", name));
                 return;
             }
             if (!sendInstantFriendResponse(asker, true)) {
                 Delayer::nextFrame({this, [this, asker, name] { askInstantFriend(asker, name); }});
                 return;
             }
             shell_.updateOnlineFriend(asker, true, true);
         }});
    auto no = DialogBase2::createDlbNo({this, [this, asker] { (void)sendInstantFriendResponse(asker, false); }});
    OpenQuestions::over(OpenQuestions::Friend, asker);  // he asks once more
    ShellMessageBox& boxes = shell_.getDialogMessageBoxContainer();
    DialogMessageBox* box = boxes.showHtml(
        {friendsIcon(), 8, LS("shell.friend.instant")}, LS("shell.friend.ask", name),
        {.buttons = DialogBase2::Dlbs{yes, no}, .fStays = true});
    box->setName(std::to_string(asker));
    boxes.belongsTo(OpenQuestions::Friend, asker, *box);
}

void ShellMessageHandler::receivedInstantFriendResponse(const InstantFriendResponseReply& news) {
    int userid = news.userid;
    Kserror status = news.kserror;
    OpenQuestions::over(OpenQuestions::Friend, userid);
    if (news.fFriends) {
        if (status == Kserror::Success) return shell_.updateOnlineFriend(userid, true, true);
        return Output::trace("ERROR: accepted true but not success?");
    }
    const char* key =
        status == Kserror::Blocked                 ? "shell.friend.block.1"
        : status == Kserror::InsufficientPrivilege ? "shell.friend.perm"
        : status == Kserror::TooLate
            ? "shell.friend.left"
            : nullptr;
    if (key) {
        shell_.showPopup(LS("shell.friend.instant"), LS(key, ShellPlayers::getPlayerName(userid)));
    } else if (!(status == Kserror::Success)) {
        Output::trace("ERROR: Unexpected error: " + std::to_string(status.code()));
    }
}

// --- groups ---

bool ShellMessageHandler::sendInvite(int invitee, int type) {
    return insist(MsgTag::kTagMessageInvite, AskIntoGroup{invitee, type});
}

bool ShellMessageHandler::replyToInvite(const GroupInvite& invite, bool fAccept) {
    return answer(MsgTag::kTagMessageJoinGroup, invite.answer(fAccept), fAccept);
}

void ShellMessageHandler::requestGroup() { ask(MsgTag::kTagMessageGroup); }

void ShellMessageHandler::leaveGroup() { keep(MsgTag::kTagMessageLeaveGroup); }

void ShellMessageHandler::receivedJoinReply(const GroupNews& news) {
    if (!news.fJoin) return OpenQuestions::over(OpenQuestions::Group, news.userid);  // without a group
    if (news.fDone) return shell_.onReceivedJoin(news);
    shell_.showPopup(LS("shell.group.cantjoin"), news.why);
}

void ShellMessageHandler::receivedGroup(const GroupMembers& news) {
    std::vector<int> users;
    // Nobody waits for who is away for minutes.
    if (std::exchange(fComesBack_, false) && ShellPlayers::isGrouped() && news.people.empty())
        shell_.showToasterMessage({.text = LS("shell.group.parted"), .priority = 1});
    for (const AboutUser& one : news.people) {
        users.push_back(one.userid);
        OpenQuestions::over(OpenQuestions::Group, one.userid);
    }
    shell_.onReceivedGroup(users);
}

void ShellMessageHandler::receivedLeaveGroup() {
    ShellPlayers::setGroup({});
    OpenQuestions::over(OpenQuestions::Follow);
    shell_.getUI().updateGroup();
    shell_.getUI().updatePlayerState();  // alone he earns less
}

// --- where people are ---

void ShellMessageHandler::requestLocation(int userid) {
    Ref<Cancellable>& timer = locationTimers_[userid];
    if (timer) timer->cancel();
    timer = Delayer::call(
        kLocationTimeout, {this, [this, userid] {
                               Output::trace("Nobody says where " + std::to_string(userid) + " is");
                               locationTimers_.erase(userid);
                               PlayerLocation location(userid, PlayerLocation::kOffline, "Unable to locate");
                               location.setCanJoin(false);
                               shell_.onReceivedLocation(location);
                           }});
    // Later, the answer would help nobody: it does not wait for a connection.
    report(MsgTag::kTagMessageGetLocation, AboutUser{userid});
}

void ShellMessageHandler::receivedLocation(const Whereabouts& where) {
    PlayerLocation location(where);
    auto timer = locationTimers_.find(location.getUserID());
    if (timer != locationTimers_.end()) {
        timer->second->cancel();
        locationTimers_.erase(timer);
    }
    if (!where.fOnline) {
        location.setCanJoin(false);
        location.setPlaceName(PlayerLocation::kOffline);
    }
    if (shell_.isUserBlockingMe(location.getPlaceOwner())) location.setCanJoin(false);
    shell_.onReceivedLocation(location);
}

void ShellMessageHandler::receivedFollowMe(const Whereabouts& where) {
    if (where.userid == userID_ || !where.fOnline) return;
    PlayerLocation location(where);
    if (shell_.isUserBlockingMe(location.getPlaceOwner())) location.setCanJoin(false);
    shell_.onReceivedFollowMe(location);
}

// --- crews ---

bool ShellMessageHandler::sendCrewInvite(int invitee) {
    Ref<Player> me = ShellPlayers::getMe();
    return insist(MsgTag::kTagMessageJoinCrew, JoinCrewReply{invitee, me->crewID, me->getCrewName()});
}

bool ShellMessageHandler::replyToCrewInvite(int inviter, int crewID, bool fAccept) {
    if (!answer(MsgTag::kTagMessageAcceptCrew, CrewInviteAnswer{inviter, crewID, fAccept}, fAccept)) return false;
    Pcache::ensurePlayer({userID_}, nullptr, true);
    return true;
}

void ShellMessageHandler::receivedCrewAdmin(const CrewAdminReply& news) {
    static constexpr int create = 1;
    if (news.action != create || !(news.kserror == Kserror::Success)) return;
    ShellPlayers::getMe()->crewID = news.userid;
    shell_.getCrewInviteManager().removeAll();
    shell_.getUI().enableCrewInvites(true);
}

void ShellMessageHandler::receivedLeaveCrew(const CrewAdminReply& news) {
    if (news.kserror == Kserror::Success) ShellPlayers::getMe()->crewID = 0;
}

void ShellMessageHandler::receivedJoinCrew(const JoinCrewReply& news) {
    shell_.receivedCrewInvite(news.userid, news.crewid, news.crewName);
}

// Whom he has asked by mail he may never have seen.
void ShellMessageHandler::receivedAcceptCrew(const AcceptCrewReply& news) {
    OpenQuestions::over(OpenQuestions::Crew, news.userid);
    ShellPlayers::ensurePlayer(news.userid, {this, [this, news] { tellJoining(news); }});
}

void ShellMessageHandler::tellJoining(const AcceptCrewReply& news) {
    int userid = news.userid;
    std::string name = ShellPlayers::getPlayerName(userid);
    Kserror status = news.kserror;
    if (status == Kserror::Success) {
        if (Ref<Player> player = ShellPlayers::getPlayer(userid)) player->crewID = news.crewid;
        shell_.showToasterMessage({.text = LS("toaster.joinedcrew", name), .icon = "crew_icon", .priority = 1});
        return;
    }
    if (userid == userID_) {
        if (status != Kserror::Full) shell_.getCrewInviteManager().remove(news.crewid);  // else he may try again
        const char* why =
            status == Kserror::AlreadyHas              ? "shell.crew.refused.has"
            : status == Kserror::InsufficientPrivilege ? "shell.crew.refused.right"
            : status == Kserror::Full
                ? "shell.crew.refused.full"
                : "shell.crew.refused.no";
        shell_.showPopup(LS("shell.crew.refused"), LS(why));
        return;
    }
    const char* key =
        status == Kserror::AlreadyHas              ? "shell.crew04"
        : status == Kserror::InsufficientPrivilege ? "shell.crew05"
        : status == Kserror::Full                  ? "shell.crew06"
        : status == Kserror::NoJoining
            ? "shell.crew07"
            : nullptr;
    if (key) shell_.showPopup(LS("shell.crew03", name), LS(key, name));
}

// --- moderators ---

void ShellMessageHandler::reportUser(int userid, const std::string& text, std::optional<int> category) {
    keep(MsgTag::kTagMessageSendEmail, ReportPlayer{1, userid, text, category});
}

void ShellMessageHandler::sendForceDisconnect(int userid) {
    keep(MsgTag::kTagMessageForceDisconnect, AboutUser{userid});
}

void ShellMessageHandler::receivedForceDisconnect() { shell_.logout(); }

}  // namespace zantalia

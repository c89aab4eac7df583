#include "client/shellui/ShellMiniProfile.h"

#include <algorithm>

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/model/Game.h"
#include "client/model/GroupInvite.h"
#include "client/model/Pcache.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellExternalComponents.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kCrewNoticeAfter = 1000;

MiniProfile* ShellMiniProfile::showMiniProfile(const Ref<Player>& player, const MiniProfileAt& at, Container& parent) {
    auto card = make<MiniProfile>(player, at.fFriendsBar, at.fPublicTab);
    card->show();
    Point place = SpriteStage2d::mapCoordToLocal(&parent, {double(at.x), double(at.y)});
    card->setPosition(place.x, place.y);
    card->setName("miniprofile" + std::to_string(player->getUserID()));
    for (const char* action :
         {MiniProfileEvent::STEVENT_BLOCK_PLAYER, MiniProfileEvent::STEVENT_WHISPER_CHAT,
          MiniProfileEvent::STEVENT_GROUP, MiniProfileEvent::STEVENT_DANCE_OFF, MiniProfileEvent::STEVENT_LOCATE,
          MiniProfileEvent::STEVENT_GOTO, MiniProfileEvent::STEVENT_CREW, MiniProfileEvent::STEVENT_FRIEND}) {
        card->listen(action, this, &ShellMiniProfile::onAction);
    }
    if (shell_.getExtras()) card->enableProfile(shell_.getExtras()->isProfileEnabled());
    if (at.fCloseOthers) hideMiniProfile();
    cards_.push_back(card);
    parent.addChild(card);
    return card.get();
}

void ShellMiniProfile::hideMiniProfile() {
    for (const Ref<MiniProfile>& card : std::exchange(cards_, {})) card->close();
}

bool ShellMiniProfile::isCardOpen() const {
    return std::ranges::any_of(cards_, [](const Ref<MiniProfile>& card) { return card->stage() != nullptr; });
}

void ShellMiniProfile::updateMiniProfiles(Player* player, PlayerLocation* location) {
    for (const Ref<MiniProfile>& card : std::vector(cards_)) {
        const int userid = card->getUserID();
        if (!card->parent() || (player && player->getUserID() != userid)) continue;
        if (location && !player && location->getUserID() != userid) continue;
        Ref<Player> record = player ? Ref<Player>(player) : ShellPlayers::getPlayer(userid);
        if (record) card->updatePlayer(record);
        if (shell_.getExtras()) card->enableProfile(shell_.getExtras()->isProfileEnabled());
        if (location) {
            if (!mayJoin(*card, *location)) location->setCanJoin(false);
            card->setLocation(*location);
        }
    }
}

bool ShellMiniProfile::mayJoin(const MiniProfile& card, const PlayerLocation& location) const {
    if (ShellPlayers::isPlayerInRoom(card.getUserID())) return false;
    if (location.getPlaceOwner() && shell_.isUserBlockingMe(location.getPlaceOwner())) return false;
    if (shell_.getMe()->isMember) return true;
    const Place* place = location.getPlaceObject();
    if (!place) return true;
    if (place->isResidentOnly()) return false;
    std::string game = place->getGame();
    if (place->isSlotMachine()) {
        game = place->getName() + "/" + location.getDetails().machine();
    }
    const Game* known = game.empty() ? nullptr : Game::getGameByName(game);
    return !known || !known->fVipOnly();
}

// --- what the cards ask ---

std::string ShellMiniProfile::name(int userid) const { return ShellPlayers::getPlayerName(userid); }

bool ShellMiniProfile::areBlocked(int userid) const {
    return shell_.isUserBlocked(userid) || shell_.isUserBlockingMe(userid);
}

void ShellMiniProfile::onAction(MiniProfileEvent& event) {
    const int userid = event.userID;
    const EventType type = event.type();
    if (type == MiniProfileEvent::STEVENT_BLOCK_PLAYER) {
        shell_.showDialog("block", userid);
    } else if (type == MiniProfileEvent::STEVENT_WHISPER_CHAT) {
        if (shell_.checkWhisperChatPermission(userid, true)) shell_.showChat(userid);
    } else if (type == MiniProfileEvent::STEVENT_GROUP) {
        invite(userid, event.groupType);
    } else if (type == MiniProfileEvent::STEVENT_DANCE_OFF) {
        danceOff(userid);
    } else if (type == MiniProfileEvent::STEVENT_LOCATE) {
        if (userid != ShellPlayers::useridMe()) shell_.getMessageHandler().requestLocation(userid);
    } else if (type == MiniProfileEvent::STEVENT_GOTO) {
        goTo(*event.targetAs<MiniProfile>());
    } else if (type == MiniProfileEvent::STEVENT_CREW) {
        inviteToCrew(userid);
    } else if (type == MiniProfileEvent::STEVENT_FRIEND) {
        inviteAsFriend(userid);
    }
}

// The notice stands until there is an answer.
static void tellAsked(const Shell& shell, OpenQuestions::Matter matter, int userid, DialogMessageBox& notice) {
    shell.getDialogMessageBoxContainer().belongsTo(matter, userid, notice);
}

void ShellMiniProfile::danceOff(int userid) {
    const LString title = LS("shell.danceoff01");
    if (!shell_.getWorld().isDanceOffEnabled()) {
        shell_.showPopup(title, shell_.getUI().isNavigationEnabled() ? LS("shell.danceoff02") : LS("shell.danceoff03"));
    } else if (areBlocked(userid)) {
        shell_.showPopup(title, LS("shell.blocked", name(userid)));
    } else {
        shell_.getMessageHandler().requestDanceOff(userid);
    }
}

// A slot machine of the kind that is kept for members.
static bool isAtVipMachine(const ShellWorld& world) {
    const Place* place = world.getCurrentPlace();
    if (!place || !place->isSlotMachine()) return false;
    const std::string machine = world.getCurrentRoomDetails().machine();
    const Game* game = Game::getGameByName(place->getName() + "/" + machine);
    return game && game->fVipOnly();
}

void ShellMiniProfile::invite(int userid, int groupType) {
    if (userid == ShellPlayers::useridMe()) return;
    const std::string who = name(userid);
    const Ref<Player> player = ShellPlayers::getPlayer(userid);
    const ShellWorld& world = shell_.getWorld();
    if (isAtVipMachine(world) && !(player && player->isMember)) {
        shell_.showPopup(LS("shell.group.viponly.title"), LS("shell.group.viponly.text", who));
    } else if (shell_.isGameWrapper()) {
        shell_.showPopup(LS("shell.group01"), LS("shell.group02"));
    } else if (areBlocked(userid)) {
        shell_.showPopup(LS("shell.group08", who), LS("shell.blocked", who));
    } else if (ShellPlayers::isPlayerInGroup(userid)) {
        shell_.showPopup(LS("shell.group09"), LS("shell.group07", who));
    } else if (ShellPlayers::isGroupFull()) {
        shell_.showPopup(LS("shell.group05"), LS("shell.group06", kMostInGroup));
    } else if (world.isCurrentRoomFull(ShellPlayers::getNumPlayersInRoom())) {
        shell_.showPopup(LS("shell.group03"), LS("shell.group04"));
    } else if (shell_.getMessageHandler().sendInvite(userid, groupType)) {
        tellAsked(shell_, OpenQuestions::Group, userid,
                  *shell_.showPopup(LS("shell.group10", who), LS("shell.group11", who)));
    }
}

void ShellMiniProfile::inviteToCrew(int userid) {
    const Ref<Player> player = ShellPlayers::getPlayer(userid);
    const std::string who = name(userid);
    if (player && player->crewID) {
        shell_.showPopup(LS("shell.crew03", who), LS("shell.crew04", who));
        return;
    }
    if (!shell_.getMessageHandler().sendCrewInvite(userid)) return;
    tellAsked(
        shell_, OpenQuestions::Crew, userid,
        *shell_.showPopup(LS("shell.crew01", who), LS("shell.crew02", who), 0, 0, std::nullopt, kCrewNoticeAfter));
}

void ShellMiniProfile::inviteAsFriend(int userid) {
    const std::string who = name(userid);
    const Ref<Player> player = ShellPlayers::getPlayer(userid);
    auto refuse = [&](const FString& why) { shell_.showPopup(LS("shell.friend.instant"), why); };
    if (shell_.isUserBlockingMe(userid)) return refuse(LS("shell.friend.block.1", who));
    if (shell_.isUserBlocked(userid)) return refuse(LS("shell.friend.block2", who));
    if (ShellPlayers::isFriend(userid)) return refuse(LS("shell.friend.friend", who));
    if (player && !player->fAllowInstantFriendInvite()) return refuse(LS("shell.friend.perm", who));
    if (!shell_.getMessageHandler().sendInstanceFriendAsk(userid)) return;
    tellAsked(shell_, OpenQuestions::Friend, userid,
              *shell_.showPopup(LS("shell.friend.sent_title", who), LS("shell.friend.sent", who)));
}

void ShellMiniProfile::goTo(const MiniProfile& card) {
    const std::optional<PlayerLocation> location = card.getPlayerLocation();
    if (!location || !location->canJoin()) return;
    const Place* place = location->getPlaceObject();
    if (place && !Plat::current().fSupportsPlaceId(place->getID())) {
        inform(LS("shell.placeunavailable.title"), LS("shell.placeunavailable.body"));
    } else if (place && place->getName() == "love_hotel") {
        shell_.showDialog("love_hotel");  // no place to drop in on
    } else if (place && place->isCondo() && location->getPlaceOwner()) {
        shell_.gotoCondo(*location);
    } else {
        shell_.gotoPlayerLocation(*location);
    }
}

}  // namespace zantalia

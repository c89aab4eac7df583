#include "client/shellui/CrewInviteManager.h"

#include <algorithm>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/social/SocialHelper.h"

namespace zantalia {

using runtime::make;

CrewInvite* CrewInviteManager::find(int crewID) {
    const auto found = std::ranges::find(invites_, crewID, &CrewInvite::crewID);
    return found == invites_.end() ? nullptr : &*found;
}

bool CrewInviteManager::hasInviteFromCrew(int crewID) const {
    return std::ranges::count(invites_, crewID, &CrewInvite::crewID) > 0;
}

CrewInvite* CrewInviteManager::waitingFrom(int inviter) {
    const auto found = std::ranges::find_if(invites_, [=](const CrewInvite& invite) {
        return invite.inviter == inviter && !invite.accepted && !invite.fPutAway;
    });
    return found == invites_.end() ? nullptr : &*found;
}

const CrewInvite& CrewInviteManager::addInvite(int inviter, int crewID, const std::string& crewName) {
    OpenQuestions::over(OpenQuestions::Crew, inviter);  // he may belong to another crew by now
    remove(crewID);
    invites_.push_back({inviter, crewID, crewName});
    OpenQuestions::add(OpenQuestions::Crew, inviter, {this, [this, inviter, crewID] {
                                                          const CrewInvite* invite = find(crewID);
                                                          if (invite && invite->inviter == inviter) remove(crewID);
                                                      }});
    return invites_.back();
}

void CrewInviteManager::remove(int crewID) {
    CrewInvite* invite = find(crewID);
    if (!invite) return;
    const int inviter = invite->inviter;
    if (invite->dlg) invite->dlg->removeFromParent();
    invites_.erase(invites_.begin() + (invite - invites_.data()));
    OpenQuestions::over(OpenQuestions::Crew, inviter);
}

void CrewInviteManager::removeDialogs() {
    for (const CrewInvite& invite : invites_) {
        if (invite.dlg) invite.dlg->removeFromParent();
    }
}

void CrewInviteManager::removeAll() {
    while (!invites_.empty()) remove(invites_.back().crewID);
}

// --- on the screen ---

void CrewInviteManager::showDialog(const CrewInvite& ci) const {
    auto dialog = make<DialogCrewInvite>(ci.crewID, ci.crewName, ShellPlayers::getPlayerName(ci.inviter));
    dialog->show(stage2d(), SpriteStage2d::designWidth / 2, SpriteStage2d::designHeight / 2 - 30);
    OpenQuestions::add(OpenQuestions::Crew, ci.inviter, {dialog, [&dialog = *dialog] { dialog.close(); }});
}

bool CrewInviteManager::showCrewJoinDialog(int crewID, bool isCondo) {
    CrewInvite* invite = find(crewID);
    if (!invite) return false;
    if (!invite->dlg) {
        invite->dlg = make<DialogCrewJoin>(ShellPlayers::getPlayerName(invite->inviter), invite->crewName);
        invite->dlg->listen(DialogCrewJoin::JOIN, this, [this, crewID] { join(crewID); });
    }
    invite->dlg->setPosition(
        ShellSettings::kCrewInviteX, isCondo ? ShellSettings::kCrewInviteYInRoom : ShellSettings::kCrewInviteY);
    stage2d()->addChild(invite->dlg);
    invite->fInRoom = isCondo;
    invite->dlg->setVisible(!isCondo || shell_.getUI().isRoomFree());
    return true;
}

void CrewInviteManager::onRoomSeen(bool fSeen) {
    for (const CrewInvite& invite : invites_) {
        if (invite.dlg && invite.fInRoom) invite.dlg->setVisible(fSeen);
    }
}

// --- joining ---

void CrewInviteManager::join(int crewID) {
    CrewInvite* invite = find(crewID);
    if (!invite || !shell_.getMessageHandler().replyToCrewInvite(invite->inviter, crewID, true)) return;
    invite->accepted = true;
    if (invite->dlg) invite->dlg->removeFromParent();
}

void CrewInviteManager::refuse(int crewID) {
    const CrewInvite* invite = find(crewID);
    if (!invite) return;
    (void)shell_.getMessageHandler().replyToCrewInvite(invite->inviter, crewID, false);
    remove(crewID);
}

bool CrewInviteManager::joinedCrew(int crew) {
    const CrewInvite* invite = find(crew);
    if (!invite || !invite->accepted) return false;
    const auto view = [crew] { SystemLink::navigateTo("profile/members?userid=" + std::to_string(crew)); };
    const auto share = [joined = *invite] { shareJoinedCrew(joined); };
    const bool fConnected = SocialHelper::isConnected();
    const DialogBase2::Dlbs buttons =
        fConnected
            ? DialogBase2::Dlbs{make<Dlb>(LS("shell.crew.share"), Dlb::Function(this, share)),
                                DialogBase2::createDlbNegative(LS("shell.crew.nothanks"))}
            : DialogBase2::Dlbs{
                  make<Dlb>(LS("shell.crew.view"), Dlb::Function(this, view)), DialogBase2::createDlbClose()};
    shell_.showPopup(
        LS("shell.crew.congrats"),
        LS(fConnected ? "shell.crew.welcome.social" : "shell.crew.welcome", invite->crewName), 0, 0, buttons);
    removeAll();
    return true;
}

void CrewInviteManager::shareJoinedCrew(const CrewInvite& invite) {
    Player& me = *Pcache::playerMe();
    SocialHelper::publishTouch(
        {.trackingTag = "joinedCrew",
         .title = LS("share.facebook.crewtitle", me.getLongName(), invite.crewName).toString(),
         .description = LS("share.facebook.crewdesc", invite.crewName).toString(),
         .linkArgs = SocialHelper::linkToProfile(invite.crewID),
         .imgUrl = me.getImageUrl()});
}

}  // namespace zantalia

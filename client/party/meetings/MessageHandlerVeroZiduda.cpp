#include "client/party/meetings/MessageHandlerVeroZiduda.h"

#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/party/Partyinfo.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/shell/PlaceNews.h"
#include "client/shell/Places.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/MiniProfile.h"
#include "client/ui/ask.h"

namespace zantalia {

using runtime::make;

static const PlayerReset::Entry kForgetMeetings(&VeroZidudaDialogs::closeAll);

bool MessageHandlerVeroZiduda::userIsInVeroZidudaParty() {
    const Ref<Place> place = Places::currentPlace();
    return place && Props::Shell::fAllowVeroZidudaAndLoveHotel() &&
           Partyinfo::isRunningAt(
               place->getID(), ShellSingleton::shell()->getWorld().getCurrentRoomOwner(), Kparty::MatchUp);
}

// The reply to come says no, but that is no news.
static bool& userCanceledInvitation() {
    static bool fCanceled = false;
    return fCanceled;
}
static const PlayerReset::Entry kForgetCancelation([] { userCanceledInvitation() = false; });

bool MessageHandlerVeroZiduda::sendInvitation(const Meeting& meeting) {
    userCanceledInvitation() = false;  // of an earlier one, whose reply was lost
    return ClientSocket::info().insist(MsgTag::kTagMessageMeetingInvite, MeetingInvite{meeting});
}

void MessageHandlerVeroZiduda::sendInvitationCancelation(const Meeting& meeting) {
    userCanceledInvitation() = true;
    ClientSocket::info().keep(
        MsgTag::kTagMessageMeetingInvite, MeetingInvite{meeting, MeetingInvite::LOVE_HOTEL_CANCEL});
}

bool MessageHandlerVeroZiduda::sendReply(const Meeting& meeting, bool fAccepted) {
    MeetingReply reply{meeting};
    reply.fAccepted = fAccepted;
    return ClientSocket::info().answer(MsgTag::kTagMessageMeetingReply, reply, fAccepted);
}

// --- what comes ---

static void onInvitation(Shell&, const MessageBody& body) {
    const auto invite = readRecord<MeetingInvite>(body);
    if (invite.action == MeetingInvite::LOVE_HOTEL_INVITE) {
        if (VeroZidudaDialogs::isBusy()) return void(MessageHandlerVeroZiduda::sendReply(invite, false));
        VeroZidudaDialogs::showLoveHotelInvitation(invite);
    } else if (invite.action == MeetingInvite::LOVE_HOTEL_CANCEL) {
        if (!VeroZidudaDialogs::hideLoveHotelInvitation(invite)) return;
        VeroZidudaDialogs::showInvitationRetracted(invite.from);
        (void)MessageHandlerVeroZiduda::sendReply(invite, false);
    } else {
        Output::warn("Unsupported Meet Market invitation action: " + std::to_string(invite.action));
    }
}

static void onReply(Shell& shell, const MessageBody& body) {
    constexpr double kALook = 1000;
    const auto reply = readRecord<MeetingReply>(body);
    const Kserror kserror = reply.kserror.value_or(Kserror::Success);
    VeroZidudaDialogs::hideInvitationSent(reply);
    if (kserror == Kserror::WrongPlace) return;  // one of them has left: a notice says so
    if (kserror == Kserror::InsufficientMoney) {
        inform(LS("veroziduda.dialogs.gift_options.title"), LS("quickshop.buying.not_enough_gems"));
    } else if (!kserror.fSuccess()) {
        Output::warn("Meet Market Reply; unexpected error ( " + std::to_string(kserror.code()) + " )");
    } else if (reply.fAccepted) {
        VeroZidudaDialogs::showAccepted();
        Delayer::call(kALook, {&shell, [&shell] { shell.goToLoveHotel(); }});
    } else if (reply.from == Pcache::useridMe() && !std::exchange(userCanceledInvitation(), false)) {
        VeroZidudaDialogs::showInvitationDeclined();
    }
}

static const ServerNews::Entry kNews[] = {
    {MsgTag::kTagMessageMeetingInvite, &onInvitation}, {MsgTag::kTagMessageMeetingReply, &onReply}};

// --- where it begins ---

// Once for each player on this device.
static void introduce() {
    constexpr const char* kSeen = "veroZidudaIntroductionSeen";
    const std::string folder = TownMemory::ofPlayer("veroZiduda.introduction.");
    if (!MessageHandlerVeroZiduda::userIsInVeroZidudaParty() || SharedObjectHelper::readBoolean(kSeen, folder)) return;
    SharedObjectHelper::write(kSeen, true, false, folder);
    VeroZidudaDialogs::showIntroduction();
}
static const PlaceNews::Entry kIntroduce([] {
    constexpr double kArriving = 2000;
    if (MessageHandlerVeroZiduda::userIsInVeroZidudaParty()) Delayer::queueAt(kArriving, &introduce);
});

static const MiniProfile::Extra kAskOut{
    "heart_btn", "veroziduda.miniprofile.invite", &MessageHandlerVeroZiduda::userIsInVeroZidudaParty,
    &VeroZidudaDialogs::showGiftOptions};

}  // namespace zantalia

#include "client/shell/ShellConnection.h"

#include <algorithm>

#include "client/diag/Output.h"

namespace zantalia {

static constexpr MsgTag kForShell[] = {
    MsgTag::kTagMessageTownStatus,
    MsgTag::kTagMessagePeopleStatus,
    MsgTag::kTagMessageGamePeople,
    MsgTag::kTagMessageBoardState,
    MsgTag::kTagMessageChat,
    MsgTag::kTagMessageGameChat,
    MsgTag::kTagMessageReportMe,
    MsgTag::kTagMessageAnimations,
    MsgTag::kTagMessageClothes,
    MsgTag::kTagMessageChangedClothes,
    MsgTag::kTagMessagePlayerInfo,
    MsgTag::kTagMessageRoomActivity,
    MsgTag::kTagMessagePowerball,
    MsgTag::kTagMessageEarnItem,
    MsgTag::kTagMessageBootFlag,
    MsgTag::kTagMessageInstantFriendAsk,
    MsgTag::kTagMessageInstantFriendResponse,
    MsgTag::kTagMessageCustomGame30,
    MsgTag::kTagMessageGetSystemInfo,
    MsgTag::kTagMessageTotemReward,
};

static constexpr MsgTag kForWorld[] = {
    MsgTag::kTagMessageMyDetails,
    MsgTag::kTagMessageCharacterDetail,
    MsgTag::kTagMessageQuestEvent,
    MsgTag::kTagMessageQuestStatus,
    MsgTag::kTagMessageGroup,
    MsgTag::kTagMessageItemInfo,
    MsgTag::kTagMessageLevelUp,
    MsgTag::kTagMessageAnimations,
    MsgTag::kTagMessageWhisperChat,
    MsgTag::kTagMessageInvite,
    MsgTag::kTagMessageCrewAdmin,
    MsgTag::kTagMessageBuyItems,
    MsgTag::kTagMessageClaimGoldenKeyPrize,
    MsgTag::kTagMessageGetGoldenKey,
};

static runtime::Weak<ShellCommands> shellEnd;
static runtime::Weak<WorldCommands> worldEnd;

void ShellConnection::setShell(ShellCommands* shell) { shellEnd = shell; }

void ShellConnection::setWorld(WorldCommands* world) { worldEnd = world; }

ShellCommands* ShellConnection::shell() {
    if (!shellEnd) Output::debug("The world client has no shell");
    return shellEnd.get();
}

WorldCommands* ShellConnection::world() {
    if (!worldEnd) Output::debug("The shell has no world client");
    return worldEnd.get();
}

void ShellConnection::reset() {
    shellEnd = nullptr;
    worldEnd = nullptr;
}

bool ShellConnection::isForShell(MsgTag kind) { return std::ranges::count(kForShell, kind); }

bool ShellConnection::isForWorld(MsgTag kind) { return std::ranges::count(kForWorld, kind); }

}  // namespace zantalia

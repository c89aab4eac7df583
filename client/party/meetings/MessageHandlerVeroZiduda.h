#pragma once
#include "client/party/meetings/MeetingRecord.h"

namespace zantalia {

class Item;
class Player;

// At a match-up party (vero ziduda) one asks others out: to a table for two in another place. What the dialogs want of
// the server.
class MessageHandlerVeroZiduda {
public:
    // Whether the party runs where the player is.
    static bool userIsInVeroZidudaParty();
    [[nodiscard]] static bool sendInvitation(const Meeting& meeting);
    static void sendInvitationCancelation(const Meeting& meeting);
    [[nodiscard]] static bool sendReply(const Meeting& meeting, bool fAccepted);
};

// The dialogs round a meeting, one of each kind. While one of them is open, whoever else asks is refused.
class VeroZidudaDialogs {
public:
    static void closeAll();
    static bool isBusy();

    static void showIntroduction();
    static void showGiftOptions(const Player& receiver);
    static void showInvitationSent(const Meeting& meeting);
    static void hideInvitationSent(const Meeting& meeting);  // if it is that one
    static void showLoveHotelInvitation(const Meeting& meeting);
    static bool hideLoveHotelInvitation(const Meeting& meeting);  // false: it is not open
    static void showInvitationRetracted(int senderId);
    static void showInvitationDeclined();
    static void showAccepted();
    static void showCannotJoinLoveHotelThroughMiniProfile();
};

}  // namespace zantalia

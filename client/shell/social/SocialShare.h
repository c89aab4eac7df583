#pragma once
#include "client/core/localization/LString.h"
#include "client/model/Player.h"
#include "runtime/Json.h"

namespace zantalia {

// Stories for the social network about moments of play.
class SocialShare {
public:
    using Answer = runtime::Callback<void(const runtime::Json&)>;

    // Whose profile is open: shareCrush() names him.
    static inline runtime::Ref<Player> playerProfilee;

    // Something went well. Connected players can share it.
    static void successDialog(const FString& message, const runtime::Callback<void()>& onShare);
    static void shareProfileTitle();
    static void shareCrush();
    static void shareLevelUp(int type);
    // On the page of that friend, or to him alone.
    static void shareInviteFeed(const std::string& toID, const Answer& callback = nullptr);
    static void shareInviteRequest(const std::string& toID, const Answer& callback = nullptr);
};

// Invitations to people on the social network, whom the player picks there.
class SocialInvite {
public:
    static void inviteDancePlanet();
    static void inviteZantalia();
    static void inviteZantaliaWithGift(int giftId, const std::string& giftName);
    // With the invitation that the server has granted.
    static void inviteCrew(const std::string& crewInvitationID, int crewID);
};

}  // namespace zantalia

#pragma once
#include <vector>

#include "client/shell/ShellScreen.h"
#include "client/shellui/MiniProfile.h"

namespace zantalia {

class Shell;

// The shell's side of players' cards: opens them, keeps them up to date, and does what they ask, or says why not.
class ShellMiniProfile : public runtime::Shared {
public:
    explicit ShellMiniProfile(Shell& shell) : shell_(shell) {}

    MiniProfile* showMiniProfile(const Ref<Player>& player, const MiniProfileAt& at, runtime::Container& parent);
    // Without a player, all of them; with a location, the card of the one who is there.
    void updateMiniProfiles(Player* player, PlayerLocation* location);
    void hideMiniProfile();
    bool isCardOpen() const;
    void enableCrewInvites(bool fOn) { MiniProfile::setFCrewInviteEnabled(fOn); }

private:
    bool mayJoin(const MiniProfile& card, const PlayerLocation& location) const;
    void onAction(MiniProfileEvent& event);
    void danceOff(int userid);
    void invite(int userid, int groupType);
    void inviteToCrew(int userid);
    void inviteAsFriend(int userid);
    void goTo(const MiniProfile& card);
    bool areBlocked(int userid) const;
    std::string name(int userid) const;

    Shell& shell_;
    std::vector<Ref<MiniProfile>> cards_;
};

}  // namespace zantalia

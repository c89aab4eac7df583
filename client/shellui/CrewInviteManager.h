#pragma once
#include <vector>

#include "client/shellui/CrewInviteDialogs.h"

namespace zantalia {

class Shell;

struct CrewInvite {
    int inviter = 0;
    int crewID = 0;
    std::string crewName;
    bool accepted = false, fPutAway = false;  // his friend's picture doesn't ask any more
    Ref<DialogCrewJoin> dlg = {};             // once it was shown
    bool fInRoom = false;                     // it stands over the crew's house
};

// The crews that want the player: the last invitation of each. They let him into the clubhouse; there, and on the
// crew's profile, he joins.
class CrewInviteManager : public runtime::Shared {
public:
    explicit CrewInviteManager(Shell& shell) : shell_(shell) {}

    const CrewInvite& addInvite(int inviter, int crewID, const std::string& crewName);
    void showDialog(const CrewInvite& ci) const;
    // False when that crew hasn't asked him.
    bool showCrewJoinDialog(int crewID, bool isCondo);
    void onRoomSeen(bool fSeen);
    bool hasInviteFromCrew(int crewID) const;
    CrewInvite* waitingFrom(int inviter);  // for an answer
    void join(int crewID);
    void refuse(int crewID);
    // The player's record says so. True when it was by an invitation: he was welcomed, and all of them are gone.
    bool joinedCrew(int crew);
    static void shareJoinedCrew(const CrewInvite& invite);

    void remove(int crewID);
    void removeAll();
    void removeDialogs();  // the invitations stay

private:
    CrewInvite* find(int crewID);

    Shell& shell_;
    std::vector<CrewInvite> invites_;
};

}  // namespace zantalia

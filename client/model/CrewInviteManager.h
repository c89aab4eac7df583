#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

struct CrewInvite {
    int inviter = 0;
    int crewID = 0;
    std::string crewName;
    bool accepted = false;
};

// The crews that want the player: the last invitation of each.
class CrewInviteManager : public runtime::Shared {
public:
    void addInvite(int inviter, int crewID, const std::string& crewName) {
        remove(crewID);
        invites_.push_back({inviter, crewID, crewName});
    }
    void accept(int crewID) {
        for (CrewInvite& invite : invites_) invite.accepted |= invite.crewID == crewID;
    }
    void remove(int crewID) {
        std::erase_if(invites_, [crewID](const CrewInvite& invite) { return invite.crewID == crewID; });
    }
    void removeAll() { invites_.clear(); }
    const CrewInvite* find(int crewID) const {
        auto found = std::ranges::find(invites_, crewID, &CrewInvite::crewID);
        return found == invites_.end() ? nullptr : &*found;
    }
    bool hasInviteFromCrew(int crewID) const { return find(crewID); }

private:
    std::vector<CrewInvite> invites_;
};

}  // namespace zantalia

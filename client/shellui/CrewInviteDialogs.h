#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Somebody would like the player to join his crew. It leads to the crew's profile.
class DialogCrewInvite : public DialogMessageBox {
public:
    DialogCrewInvite(int crewID, const std::string& crewName, const std::string& inviter);
};

// Stands in a crew's clubhouse and over its profile. Raises "join".
class DialogCrewJoin : public runtime::Sprite {
public:
    static constexpr char JOIN[] = "join";
    DialogCrewJoin(const std::string& inviter, const std::string& crewName);
};

}  // namespace zantalia

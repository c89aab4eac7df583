#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Somebody would like the player to join his crew. It leads to the crew's profile. With a callback the invitation can
// wait instead, and the callback learns whether it shall.
class DialogCrewInvite : public DialogMessageBox {
public:
    enum Answer { kClose, kSave };
    using Function = runtime::Callback<void(Answer)>;
    DialogCrewInvite(int crewID, const std::string& crewName, const std::string& inviter, Function callback = nullptr);
};

// Stands in a crew's clubhouse and over its profile. Raises "join".
class DialogCrewJoin : public runtime::Sprite {
public:
    static constexpr char JOIN[] = "join";
    DialogCrewJoin(const std::string& inviter, const std::string& crewName);
};

}  // namespace zantalia

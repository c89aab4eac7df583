#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// A picture of a big win: into the player's album on the social network, as a story there, or both.
class DialogJackpotShare : public DialogBase2 {
public:
    using Function = runtime::Callback<void()>;
    DialogJackpotShare(const std::shared_ptr<runtime::Pixels>& photo, const Function& post, const Function& share);
};

}  // namespace zantalia

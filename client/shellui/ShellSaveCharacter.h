#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Invites a guest to keep his character.
class ShellSaveCharacter : public runtime::Sprite {
public:
    explicit ShellSaveCharacter(const runtime::Callback<void()>& onSignUp);

    // The one way to the dialog that keeps it. What the dialog layer shows makes room.
    static void save();
};

}  // namespace zantalia

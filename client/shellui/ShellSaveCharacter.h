#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Invites a guest to keep his character.
class ShellSaveCharacter : public runtime::Sprite {
public:
    explicit ShellSaveCharacter(const runtime::Callback<void()>& onSignUp);
    void setRoom(double width);  // narrower than its words and the button: the button alone

    // The one way to the dialog that keeps it. What the dialog layer shows makes room.
    static void save();

private:
    Ref<LocaleTextField> text_;
    Ref<runtime::DisplayObject> button_;
};

}  // namespace zantalia

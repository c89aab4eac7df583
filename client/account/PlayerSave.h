#pragma once
#include "client/ui/SpriteModal.h"

namespace zantalia {

// The way to become a registered player, for whoever wants it and whatever asks for it.
class DialogPlayerSave : public SpriteModal {
public:
    explicit DialogPlayerSave(runtime::Callback<void()> functionClose);

    // Loads the form first. The game of a game room makes room for it.
    void open();
    void close() override;
    double width() const override { return 1056; }
    double height() const override { return 639; }

private:
    void onCreated(const Ref<runtime::DisplayObject>& module);

    runtime::Callback<void()> functionClose_;
    Ref<runtime::DisplayObject> module_;
};

class PlayerSave {
public:
    // None when the player is no guest.
    static DialogPlayerSave* save(runtime::Callback<void()> functionClose = nullptr);
    static void onPlayerSaveClosed();
    static void notifyCannotPerformActionOnGuest();
};

}  // namespace zantalia

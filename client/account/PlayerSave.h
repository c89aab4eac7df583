#pragma once
#include "client/ui/SpriteModal.h"

namespace zantalia {

// The way to become a registered player, for whoever wants it and whatever asks for it.
class DialogPlayerSave : public SpriteModal {
public:
    DialogPlayerSave(bool fFirstVisit, int playerLevel, runtime::Callback<void()> onClose);

    // Loads the form first. The game of a game room makes room for it.
    void open();
    void close() override;
    double width() const override { return playerLevel_ ? 972 : 1056; }
    double height() const override { return playerLevel_ ? 588 : 639; }

private:
    void onCreated(const Ref<runtime::DisplayObject>& module);

    const bool fFirstVisit_;
    const int playerLevel_;
    runtime::Callback<void()> onClose_;
    Ref<runtime::DisplayObject> module_;
};

class PlayerSave {
public:
    // None when the player is no guest. With a level it first shows what that brings, to everybody.
    static DialogPlayerSave* save(bool fFirstVisit = false, int playerLevel = 0,
                                  runtime::Callback<void()> onClose = nullptr);
    static void onPlayerSaveClosed();
    static void notifyCannotPerformActionOnGuest();
};

}  // namespace zantalia

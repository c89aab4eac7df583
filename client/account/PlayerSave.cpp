#include "client/account/PlayerSave.h"

#include "client/account/SaveCharacter.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/diag/Tracking.h"
#include "client/model/Pcache.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static void showGameBesideSaving(bool fShow) {
    if (Shell* shell = ShellSingleton::shell()) shell->showGame(fShow);
}

DialogPlayerSave::DialogPlayerSave(bool fFirstVisit, int playerLevel, Callback<void()> onClose)
    : fFirstVisit_(fFirstVisit), playerLevel_(playerLevel), onClose_(std::move(onClose)) {}

void DialogPlayerSave::open() {
    showGameBesideSaving(false);
    ComponentFactory::createComponent(
        Interface::cdnPathOffset() + "games/info/savecharacter", nullptr, {this, &DialogPlayerSave::onCreated}, nullptr,
        {this, [](const std::string&) {
             PlayerSave::onPlayerSaveClosed();
             showGameBesideSaving(true);
         }});
}

void DialogPlayerSave::onCreated(const Ref<DisplayObject>& module) {
    module_ = module;
    addChild(module);
    module->listen("close", this, &DialogPlayerSave::close);
    showModal();
    as<SaveCharacter>(module)->init(fFirstVisit_, playerLevel_ != 0);
    GoogleTrack::track(GoogleTrack::kSaveCharacterShown);
}

void DialogPlayerSave::close() {
    const Ref<DialogPlayerSave> self(this);
    SpriteModal::close();
    if (onClose_) onClose_();
    PlayerSave::onPlayerSaveClosed();
    showGameBesideSaving(true);
}

static Ref<DialogPlayerSave>& shownPlayerSave() {
    static Ref<DialogPlayerSave> dialog;
    return dialog;
}

DialogPlayerSave* PlayerSave::save(bool fFirstVisit, int playerLevel, Callback<void()> onClose) {
    const Player* me = Pcache::playerMe();
    if (!me || (playerLevel == 0 && !HelperLoginData::canBeSaved(*me))) return nullptr;
    Ref<DialogPlayerSave>& shown = shownPlayerSave();
    if (!shown) {
        shown = make<DialogPlayerSave>(fFirstVisit, playerLevel, std::move(onClose));
        shown->open();
    }
    return shown.get();
}

void PlayerSave::onPlayerSaveClosed() { shownPlayerSave() = nullptr; }
static const PlayerReset::Entry kForget(&PlayerSave::onPlayerSaveClosed);

void PlayerSave::notifyCannotPerformActionOnGuest() {
    inform(LS("savedialog.error.action_title"), LS("savedialog.error.action_text"));
}

static Ref<DisplayObject> makeSaveDialog(Shell&, int) {
    PlayerSave::save();
    return nullptr;  // it shows itself
}
static const ShellDialogs::Entry kSaveDialog("save", &makeSaveDialog);

// For developers: nobody else gets there.
static Ref<DisplayObject> showLevelUp(Shell&, int) {
    if (Kworld::current().fDazmora()) PlayerSave::save(false, Pcache::playerMe()->level + 1);
    return nullptr;
}
static const ShellDialogs::Entry kLevelUp("savelevelup", &showLevelUp);

}  // namespace zantalia

// What developers type into the chat to try the shell, beside the commands that ShellCheats has itself.
#include "client/avatar/SnapAvatar.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/time/Delayer.h"
#include "client/model/Item.h"
#include "client/model/UIFlag.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellCheats.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/social/SocialShare.h"
#include "client/shell/social/ZTFacebook.h"

namespace zantalia {

using Argument = const std::string&;

// Only on servers that ask nobody for a password.
static void becomeUser(Shell&, Argument argument) {
    const int id = int(HelperString::toWholeNumber(argument).value_or(0));
    if (id <= 0 || !ShellSettings::getInstance()->skipauth()) return;
    Delayer::queue([id] {
        if (Shell* shell = ShellSingleton::shell()) shell->switchUser(id);
    });
}

void Shell::addDeveloperCommands() {
    static constexpr std::pair<const char*, void (*)(Shell&, Argument)> commands[] = {
        {"user", becomeUser},
        {"disconnect", [](Shell& shell, Argument) { shell.getMessageHandler().disconnect(); }},
        {"toggle_trace",
         [](Shell& shell, Argument which) { shell.getMessageHandler().traceMessageChildren_ = which == "children"; }},
        {"abtests", [](Shell& shell, Argument) { shell.getMessageHandler().getABTests(); }},
        {"stackables", [](Shell& shell, Argument) { shell.updateStackables(); }},
        {"goto", [](Shell& shell, Argument room) { shell.gotoPlace({.room = room}); }},
        {"clearui",
         [](Shell&, Argument) {
             for (const UIFlag* flag : UIFlag::rguiflag()) flag->setFEnabled(false);
         }},
        {"snapavatar", [](Shell&, Argument) { stage2d()->addChild(runtime::make<SnapAvatar>()); }},
        {"network",
         [](Shell&, Argument what) {
             if (what == "invite") return SocialInvite::inviteZantalia();
             if (what == "share") return SocialShare::shareLevelUp(1);
             ZTFacebook::getInstance().loginAndLinkAccount(nullptr);
         }},
        {"itemids", [](Shell&, Argument) { Item::fItemIdPartOfName = !Item::fItemIdPartOfName; }},
        {"itemdebug", [](Shell&, Argument) { Item::fShowDebugInfo = !Item::fShowDebugInfo; }},
    };
    for (const auto& [name, command] : commands) {
        ShellCheats::add(name, [command = command](Argument argument) {
            if (Shell* shell = ShellSingleton::shell()) command(*shell, argument);
        });
    }
}

}  // namespace zantalia

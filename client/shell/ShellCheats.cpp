#include "client/shell/ShellCheats.h"

#include <map>

#include "client/boot/Future.h"
#include "client/boot/LoadedComponents.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/gpu/Gpu.h"
#include "client/model/Props.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/Kpopnotify.h"

namespace zantalia {

static std::map<std::string, ShellCheats::Command, std::less<>>& cheatCommands() {
    static std::map<std::string, ShellCheats::Command, std::less<>> commands;
    return commands;
}

void ShellCheats::add(const std::string& name, Command command) { cheatCommands()[name] = std::move(command); }

void ShellCheats::reset() { cheatCommands().clear(); }

static void useBitmapReels(const std::string& argument) {
    Plat& plat = Plat::current();
    plat.setSlots_fUseBitmapReelsInSlots(argument != "0");
    if (argument == "0") return;
    auto skip = HelperString::toWholeNumber(argument);
    plat.setSlots_cframeSkipBitmapReel(skip ? int(std::clamp<std::int64_t>(*skip, 1, 1000)) : 3);
}

static void listPopnotify(const std::string&) {
    for (const Kpopnotify* kind : Kpopnotify::rgkpopnotify()) {
        Output::info("Notification: " + kind->stDebug() + ": " + (kind->fEnabled() ? "true" : "false"));
    }
}

void ShellCheats::addOwn() {
    add("equal_treat_odds",
        [](const std::string&) { Props::Cheats::setFEqualTreatOdds(!Props::Cheats::fEqualTreatOdds()); });
    add("toggleCondoUi", [](const std::string& argument) {
        Props::Cheats::setFShowCondoUi(argument.empty() ? !Props::Cheats::fShowCondoUi() : argument == "on");
    });
    add("party_limit", [](const std::string& argument) {
        auto limit = HelperString::toWholeNumber(argument);
        if (limit) Props::Shell::setCplayerRequiredToStartTotemParty(int(*limit));
    });
    add("breel", useBitmapReels);
    add("popnotify", listPopnotify);
    add("txdebug", [](const std::string&) {
        if (stage2d()) stage2d()->addChild(runtime::make<SpriteTxmanDebugger>(stage2d()->width(), stage2d()->height()));
    });
    add("show_components", [](const std::string&) { LoadedComponents::printCurrentlyLoadedComponents(); });
    add("locks", [](const std::string&) { Output::info(Kmoneylock::getDebugText()); });
}

bool ShellCheats::doCheat(std::string_view text) {
    if (!Future::fEnabled()) return false;
    if (!cheatCommands().contains("breel")) addOwn();
    std::string line = HelperString::trim(text);
    std::size_t blank = line.find(' ');
    auto found = cheatCommands().find(line.substr(0, blank));
    if (found == cheatCommands().end()) return false;
    found->second(blank == std::string::npos ? "" : HelperString::trim(line.substr(blank)));
    return true;
}

}  // namespace zantalia

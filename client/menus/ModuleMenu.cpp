#include "client/menus/ModuleMenu.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/model/Player.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellModules.h"

namespace zantalia {

using namespace runtime;

struct ModuleMenu::Row {
    enum For { Everybody, Unsharded, Residents };

    const char *key, *module;     // of ShellMenus, and of the module table
    const char *title1, *title2;  // texts; the second may be missing
    For audience;
    const char* backdrop = nullptr;
    double moduleY = 0, moduleScale = 1;
    double width = 980, height = 580;
};

static const ModuleMenu::Row kModuleMenus[] = {
    {"condo", "listbrowser", "loginPanel.enterZT", "shell.directory", ModuleMenu::Row::Unsharded, "CondoMenuDisplay"},
    {"contest", "contestbrowser", "contests.contest", nullptr, ModuleMenu::Row::Unsharded},
    {"events", "partysystem", "shell.events.parties", nullptr, ModuleMenu::Row::Everybody, nullptr, 44},
    {"auction", "auctionbrowser", "shell.shop.auctions", nullptr, ModuleMenu::Row::Residents, nullptr, 44, 0.892, 780,
     531},
};

static bool fMayOpenModule(Shell& shell, ModuleMenu::Row::For audience) {
    const Ref<Player> me = shell.getMe();
    if (audience == ModuleMenu::Row::Everybody) return true;
    if (me->shard != 0) return false;
    if (audience == ModuleMenu::Row::Unsharded || me->isMember || me->isPlatinum) return true;
    if (me->isPlatinumInvited()) shell.showDialog("devuzavi");
    return false;
}

// Auctions change by the minute: theirs is made anew.
static const bool kModuleMenusEntered = [] {
    for (const ModuleMenu::Row& row : kModuleMenus) {
        ShellMenus::add(
            row.key,
            {.make = [&row](Shell&) -> Ref<NavMenu> { return make<ModuleMenu>(row); },
             .fMayOpen = [&row](Shell& shell) { return fMayOpenModule(shell, row.audience); },
             .fReady = [&row] { return Components::find(row.module) != nullptr; },
             .fInDialogs = true,
             .fMadeAnew = row.audience == ModuleMenu::Row::Residents});
    }
    return true;
}();

ModuleMenu::ModuleMenu(const Row& row)
    : NavMenu(row.width, row.height, Background::NavMenu, Align::Center),
      row_(row),
      module_(make<ModuleSlot>(row.module)) {
    setName(std::string("menu.") + row.key);
    addTitleBar(LString(row.title1), row.title2 ? LString(row.title2) : FString::Empty);
    if (row.backdrop) addChild(ArtLibrary::create(row.backdrop));
    module_->use({this, &ModuleMenu::onModule});
}

double ModuleMenu::width() const { return row_.width * scaleX(); }
double ModuleMenu::height() const { return row_.height * scaleY(); }

void ModuleMenu::onModule(DisplayObject& module) {
    module.setY(row_.moduleY);
    module.setScale(row_.moduleScale);
    module.listen("close", this, [this] { close(); });
    module.listen("condo_selected", this, [this] { dispatchEvent(Event(MENU_SELECT)); });
    addChild(Ref<DisplayObject>(&module));
    addChild(buttonClose);  // stays within reach
    if (!submenu_.empty()) showSubmenu(std::exchange(submenu_, ""));
}

void ModuleMenu::showSubmenu(const std::string& submenu) {
    if (auto* module = module_->as<MenuModule>()) {
        module->gotoMenu(submenu);
    } else {
        submenu_ = submenu;
    }
}

void ModuleMenu::open(bool fAnimate) {
    dispatchEvent(Event("refresh"));
    NavMenu::open(fAnimate);
}

}  // namespace zantalia

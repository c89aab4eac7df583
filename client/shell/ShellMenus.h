#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/menus/NavMenu.h"

namespace zantalia {

class Shell;

// The menus that ShellScreen::openMenu, and with it the link "menu/shop", opens by name. Each feature enters its own,
// once, beside the menu. From then on the rows that lead there no longer say "soon".
//
//     static const ShellMenus::Entry kShopMenu("shop", &makeShopMenu);
//     static const ShellMenus::Entry kAuctions("auction", {.make = &makeAuctions, .fInDialogs = true});
class ShellMenus {
public:
    struct Menu {
        // At the first opening; the screen keeps it while window and language stay the same. None when there is
        // nothing to show. NavMenu::showSubmenu hears with which submenu a link opens it.
        std::function<Ref<NavMenu>(Shell& shell)> make;
        std::function<bool(Shell& shell)> fMayOpen = nullptr;  // asked at every opening; whoever refuses tells why
        std::function<bool()> fReady = nullptr;                // false while something that it needs is missing
        bool fInDialogs = false;                               // in the dialog layer, over a world that stands still
        bool fMadeAnew = false;                                // at every opening
    };
    struct Entry {
        Entry(const std::string& key, Menu menu) { add(key, std::move(menu)); }
        Entry(const std::string& key, Ref<NavMenu> (*make)(Shell& shell)) { add(key, {.make = make}); }
    };

    static void add(const std::string& key, Menu menu);
    static const Menu* find(const std::string& key);  // none for an unknown one
    static bool fReady(const std::string& key);
    static std::vector<std::string> keys();
};

}  // namespace zantalia

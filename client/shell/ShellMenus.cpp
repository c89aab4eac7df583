#include "client/shell/ShellMenus.h"

#include <map>
#include <ranges>

namespace zantalia {

static std::map<std::string, ShellMenus::Menu>& menusByKey() {
    static std::map<std::string, ShellMenus::Menu> menus;
    return menus;
}

void ShellMenus::add(const std::string& key, Menu menu) { menusByKey()[key] = std::move(menu); }

const ShellMenus::Menu* ShellMenus::find(const std::string& key) {
    auto found = menusByKey().find(key);
    return found == menusByKey().end() ? nullptr : &found->second;
}

bool ShellMenus::fReady(const std::string& key) {
    const Menu* menu = find(key);
    return menu && (!menu->fReady || menu->fReady());
}

std::vector<std::string> ShellMenus::keys() {
    const auto keys = std::views::keys(menusByKey());
    return {keys.begin(), keys.end()};
}

}  // namespace zantalia

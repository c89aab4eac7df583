#pragma once
#include "client/menus/NavMenu.h"
#include "client/shell/ModuleSlot.h"

namespace zantalia {

// A large menu that has no content but a feature module, which it loads when it is made. ModuleMenu.cpp lists them;
// each is there as soon as its module is. Raises "refresh" before each opening, and "select" when the module has sent
// the player on.
class ModuleMenu : public NavMenu {
public:
    struct Row;

    explicit ModuleMenu(const Row& row);

    void open(bool fAnimate = false) override;
    void showSubmenu(const std::string& submenu) override;
    // Its own, whatever the module draws.
    double width() const override;
    double height() const override;

private:
    void onModule(DisplayObject& module);

    const Row& row_;
    Ref<ModuleSlot> module_;
    std::string submenu_;  // waits for the module
};

}  // namespace zantalia

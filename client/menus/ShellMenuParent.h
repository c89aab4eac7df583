#pragma once
#include "client/menus/NavMenu.h"
#include "runtime/Timer.h"

namespace zantalia {

class Shell;

// The layer in which the shell's menus open, one at a time; a drop-down menu may lie over a large one. The game of a
// game room hides below them.
class ShellMenuParent : public runtime::Sprite {
public:
    static constexpr double heightTopBar = 36;

    explicit ShellMenuParent(Shell& shell);

    // On the next frame: the tap that asked for it must not close it.
    void openMenu(const Ref<NavMenu>& menu);
    void closeMenu(NavMenu& menu);
    void closeAll();
    void keepGameHidden(bool fHide) { keepGameHidden_ = fHide; }

private:
    void put(const Ref<NavMenu>& menu);
    void onRemoved(runtime::Event& event);
    void onClick(runtime::Event& event);
    void watchClicks(bool fWatch, bool fBottomBar = false);

    Shell& shell_;
    bool keepGameHidden_ = false;
    Ref<runtime::Timer> showGameTimer_;
};

}  // namespace zantalia

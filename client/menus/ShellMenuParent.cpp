#include "client/menus/ShellMenuParent.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/menus/DropDownMenu.h"
#include "client/menus/ShellToolTips.h"
#include "client/shell/Shell.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Popover.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr double kGameComesBackAfter = 500;
static constexpr double kBesideGame = 660;  // a menu from there on leaves the game in sight
static constexpr double kNarrow = 400;

ShellMenuParent::ShellMenuParent(Shell& shell)
    : shell_(shell), showGameTimer_(make<Timer>(kGameComesBackAfter, 1, Listener(this, [this] {
                                                    if (numChildren() || keepGameHidden_ || shell_.shouldHideGame())
                                                        return;
                                                    shell_.showGame(true);
                                                }))) {
    setName("menus");
    setMeant(*this, Meant::Layers);
    setMouseEnabled(false);
    listen("removed", this, &ShellMenuParent::onRemoved);
    listen("removedFromStage", this, [this] { showGameTimer_->stop(); });
    listen("escape", &shell, &Shell::onEscape);
}

void ShellMenuParent::openMenu(const Ref<NavMenu>& menu) {
    Delayer::nextFrame({this, [this, menu] {
                            if (!NavMenu::isEnabled()) return;
                            put(menu);
                            menu->open();
                        }});
}

void ShellMenuParent::put(const Ref<NavMenu>& menu) {
    ShellToolTips::hideTip();
    Popover::closeAll();
    shell_.hideMiniProfile();  // else it lies over the page that is chosen there
    const bool fDropDown = bool(as<DropDownMenu>(menu));
    for (int i = numChildren(); i-- > 0;) {
        auto other = dynamic_cast<NavMenu*>(childAt(i));
        if (!other || other == menu.get()) continue;
        if (!fDropDown || dynamic_cast<DropDownMenu*>(other)) closeMenu(*other);
    }
    addChild(menu);
    if (SpriteStage2d::mapCoordToGlobal(menu.get(), {}).x < kBesideGame) {
        shell_.showGame(false);
        keepGameHidden_ = false;
    }
    if (!fDropDown && ShellDialogContainer::getInstance()) ShellDialogContainer::getInstance()->clear();
    watchClicks(true, fDropDown || menu->width() < kNarrow);
}

void ShellMenuParent::closeMenu(NavMenu& menu) {
    if (menu.parent() != this) return;
    const Ref<NavMenu> hold(&menu);
    menu.close();
    if (menu.parent() == this) removeChild(&menu);  // it never opened
}

void ShellMenuParent::closeAll() {
    for (int i = numChildren(); i-- > 0;) {
        if (auto menu = dynamic_cast<NavMenu*>(childAt(i))) closeMenu(*menu);
    }
}

void ShellMenuParent::onRemoved(Event& event) {
    auto menu = event.targetAs<DisplayObject>();
    if (!menu || menu->parent() != this) return;
    watchClicks(false);
    if (numChildren() > 1) return;  // it is still among them
    if (std::exchange(keepGameHidden_, false)) return;
    showGameTimer_->reset();
    if (stage()) showGameTimer_->start();
}

// --- a tap beside a menu closes it, and does nothing else; the bars go on working beside large ones ---

void ShellMenuParent::watchClicks(bool fWatch, bool fBottomBar) {
    constexpr double kBottomBar = SpriteStage2d::designHeight - SpriteBottomBar::kHeight;
    graphics().clear();
    setMouseEnabled(fWatch);
    const Listener listener(this, &ShellMenuParent::onClick);
    removeEventListener("click", listener);
    if (!fWatch) return;
    const double screen = (stage2d()->height() - y()) / scaleY();  // a phone's large bar makes menus lower
    const double bottom = fBottomBar ? screen : kBottomBar;
    const Rect window = SpriteStage2d::window().grown(SpriteStage2d::designWidth);  // it may get wider meanwhile
    DrawUtils::fillRect(graphics(), window.x, heightTopBar, window.width, bottom - heightTopBar, 0, 0);
    addEventListener("click", listener);
}

void ShellMenuParent::onClick(Event& event) {
    if (event.target() != this) return;
    auto menu = numChildren() ? dynamic_cast<NavMenu*>(childAt(numChildren() - 1)) : nullptr;
    if (menu && stage2d()->mouseY() >= heightTopBar) closeMenu(*menu);
}

}  // namespace zantalia

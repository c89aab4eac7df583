/*
 * Lays out two rows of buttons with a stretching spacer between them, and slides the whole strip
 * in and out at the top edge. layoutButtons() rebuilds the list of children from scratch whenever
 * the buttons, one of their widths or the width of the bar changes. Values reach the buttons
 * through update(), once the player is known. Drop-down menus are placed here, but opened by
 * menuContainer_, which also closes them on a click beside the buttons.
 */
#include "client/menus/SpriteTopBar.h"

#include "client/assets/ArtLibrary.h"
#include "client/menus/DropDownMenu.h"
#include "client/menus/ShellMenuParent.h"
#include "client/model/Pcache.h"
#include "client/ui/BarGround.h"
#include "client/ui/DispatcherMouseHover.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTopBarSlideTime = 500;

SpriteTopBar::SpriteTopBar(ShellMenuParent& menuContainer)
    : menuContainer_(menuContainer), bg_(addChild(make<BarGround>("MC_zt_topbar", BarGround::At::Top, kHeight))) {
    setName("topBar");
    listen("click", this, [this](Event& event) {
        if (event.target() == this) menuContainer_.closeAll();  // beside its buttons
    });
}

// The spacer may be null, the buttons may not. It isn't watched for "resize", as layoutButtons()
// sets its width.
void SpriteTopBar::setButtons(Buttons left, Buttons right, Ref<TopBarButton> spacer) {
    buttonsLeft_ = std::move(left);
    buttonsRight_ = std::move(right);
    buttonSpacer_ = std::move(spacer);
    for (const Buttons* row : {&buttonsLeft_, &buttonsRight_}) {
        for (const Ref<TopBarButton>& button : *row) {
            button->listen("resize", this, &SpriteTopBar::layoutButtons);
        }
    }
    layoutButtons();
}

void SpriteTopBar::setWidth(double width) {
    width_ = width;
    layoutButtons();
}

void SpriteTopBar::addDivider(double x) {
    auto divider = addChild(ArtLibrary::create("MC_divider_vert"));
    divider->setTouchable(false);
    divider->setPosition(x, 6);
}

void SpriteTopBar::layoutButtons() {
    // The dividers are made anew each time, so the old ones must go; the background comes first to
    // lie behind everything.
    removeChildren();
    addChild(bg_);
    // At a width of 990, left buttons of 100 and 80 stand at 1 and 102, with dividers at 101 and
    // 182. A right button of 60 stands at 929 with its divider at 928, and the spacer fills 183 to
    // 928.
    double left = 1, right = width_ - 1;
    for (const Ref<TopBarButton>& button : buttonsLeft_) {
        addChild(button);
        button->setPosition(left, 1);
        left += button->width() + 1;
        addDivider(left - 1);
    }
    // Filled from the edge inwards, so the first button of this row is the outermost.
    for (const Ref<TopBarButton>& button : buttonsRight_) {
        addChild(button);
        button->setPosition(right - button->width(), 1);
        right -= button->width() + 1;
        addDivider(right);
    }
    if (!buttonSpacer_) return;
    addChild(buttonSpacer_);
    buttonSpacer_->setPosition(left, 1);
    buttonSpacer_->setWidth(right - left);
}

void SpriteTopBar::update(const Ref<NamedValues>&) {
    // The rows are read when the player arrives, so buttons set in the meantime are updated too.
    Pcache::waitForPlayerMe({this, [this] {
                                 Player& me = *Pcache::playerMe();
                                 for (const Buttons* row : {&buttonsLeft_, &buttonsRight_}) {
                                     for (const Ref<TopBarButton>& button : *row) button->update(me);
                                 }
                                 if (buttonSpacer_) buttonSpacer_->update(me);
                             }});
}

// --- coming and going ---

void SpriteTopBar::show() {
    setVisible(true);
    slideTo(0, false);
}

// One further than its height, so no edge stays in sight. isHidden() is true as soon as y falls
// below 0, not only at the end.
void SpriteTopBar::hide() { slideTo(-bg_->height() - 1, true); }

void SpriteTopBar::slideTo(double y, bool fHide) {
    if (tweenShowHide_) tweenShowHide_->stop();
    tweenShowHide_ = make<ValueTween>(
        ValueTween::Function(this, [this](double at) { setY(at); }),
        ValueTween::Function(this,
                             [this, fHide](double at) {
                                 setY(at);
                                 // Only at the end, or the slide out would not be seen.
                                 if (fHide) setVisible(false);
                             }),
        this->y(), y, kTopBarSlideTime);
}

void SpriteTopBar::openDropDownMenu(const Event& event, const Ref<DropDownMenu>& menu, const TopBarButton& button) {
    const bool fHover = event.type() == DispatcherMouseHover::HOVER_OVER;
    // A hover leaves an open menu alone; only a click closes it.
    if (menu->isOpen()) {
        if (!fHover) menu->close();
        return;
    }
    // Under its button, but kept inside the bar: at a width of 990, a menu of 200 for a button at
    // 850 moves back to 789. If the menu is wider than the bar, the left edge wins.
    menu->setX(std::max(0.0, std::min(x() + button.x(), width_ - menu->width() - 1)));
    menu->setKeepOpen(!fHover);
    menuContainer_.openMenu(menu);
}

}  // namespace zantalia

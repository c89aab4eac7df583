#include "client/menus/TopBarButton.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/menus/DropDownMenu.h"
#include "client/ui/Colors.h"
#include "client/ui/DispatcherMouseHover.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

static constexpr double kClickPause = 300;
static constexpr double kHoverAtNeighbour = 20, kUpperLine = 9.5;
static constexpr double kAlphaUpperDefault = 0.55, kAlphaUpperMouseOver = 0.85;
static double hoverTimeMilliseconds = 300;

ShellMenuButton::ShellMenuButton(double width)
    : m_spriteMouseOver(addChild(ArtLibrary::create("MC_topbar_mouseOver"))), m_width(width) {
    setButtonMode(true);
    setMouseChildren(false);
    m_spriteMouseOver->setVisible(false);
    listen("rollOver", this, [this] { showHighlight(true); });
    listen("rollOut", this, &ShellMenuButton::onRollOut);
    if (!Plat::current().fSupportsTouchInput()) {
        DispatcherMouseHover::addHoverEventListener(*this, {this, &ShellMenuButton::onHover}, hoverTimeMilliseconds);
    }
    setWidth(width);
}

void ShellMenuButton::setWidth(double width) {
    m_width = width;
    m_spriteMouseOver->setWidth(width);
    m_spriteMouseOver->setHeight(kHeight);
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, 0, width + 1, kHeight, 0, 0);
    layout();
}

void ShellMenuButton::setSelected(bool fSelected) {
    m_isSelected = fSelected;
    showHighlight(fSelected);
}

void ShellMenuButton::setIcon(const Ref<DisplayObject>& icon, double scale) {
    if (m_icon) m_icon->removeFromParent();
    m_icon = icon;
    if (icon) {
        addChild(icon);
        icon->setTouchable(false);
        if (scale > 0) {
            icon->setScale(scale);
        } else {
            SpriteHelper::scaleToFit(*icon, 26, 26);
        }
        SpriteHelper::centerUsingImageBounds(*icon, 20, int(kHeight / 2));
    }
    layout();
}

void ShellMenuButton::setText(const FString& text, std::uint32_t color) {
    if (!m_label) {
        const bool fPhone = TextHelper::isOnPhone();
        m_label = addChild(make<FixedWidthTextField>(
            TextFormat{.font = "FFF_LT65Bold", .size = fPhone ? 18 : 14, .color = color},
            TextFormat{.font = "FFF_LT55", .size = fPhone ? 16 : 11, .color = color}, int(m_width)));
    }
    m_label->setTextColor(color);
    m_label->setText(text);
    layout();
}

void ShellMenuButton::layout() {
    if (!m_label) return;
    m_label->setWidth(labelRight() - labelLeft() + 4);
    m_label->setPosition(labelLeft() - 2, (kHeight - m_label->textfield()->textHeight()) / 2 - 2);
}

// --- the resting pointer ---

void ShellMenuButton::watchAll(double delay) {
    for (const Ref<DisplayObject>& target : DispatcherMouseHover::targets()) {
        auto button = dynamic_cast<ShellMenuButton*>(target.get());
        if (button) DispatcherMouseHover::addHoverEventListener(*button, {button, &ShellMenuButton::onHover}, delay);
    }
}

void ShellMenuButton::setHoverTime(double milliseconds) {
    hoverTimeMilliseconds = milliseconds;
    watchAll(milliseconds);
}

void ShellMenuButton::onHover() { watchAll(kHoverAtNeighbour); }

void ShellMenuButton::onRollOut(MouseEvent& event) {
    showHighlight(m_isSelected);
    if (!Plat::current().fSupportsTouchInput()) leftTo(event.relatedObject());
}

// Among the buttons and their menus the pointer is still choosing.
void ShellMenuButton::leftTo(DisplayObject* other) {
    for (; other; other = other->parent()) {
        if (dynamic_cast<ShellMenuButton*>(other)) return;
        if (dynamic_cast<DropDownMenu*>(other)) {
            return other->listen("rollOut", this, &ShellMenuButton::onMenuLeft);
        }
    }
    watchAll(hoverTimeMilliseconds);
}

void ShellMenuButton::onMenuLeft(MouseEvent& event) {
    event.currentTarget()->removeEventListener("rollOut", {this, &ShellMenuButton::onMenuLeft});
    leftTo(event.relatedObject());
}

// --- with a line above ---

TopBarButton::TopBarButton(double width, bool fArrow, const Function& functionOnClick)
    : ShellMenuButton(width), m_functionOnClick(functionOnClick), m_widthMin(width) {
    if (fArrow) {
        m_spriteArrow = addChild(ArtLibrary::create("MC_dropdown_arrow"));
        m_spriteArrow->setTouchable(false);
    }
    if (m_functionOnClick) {
        for (const char* type : {"click", DispatcherMouseHover::HOVER_OVER}) {
            listen(type, this, &TopBarButton::onClick);
        }
    } else {
        disable();
    }
    layout();
}

// A menu that opened under the resting pointer stays when the click follows.
void TopBarButton::onClick(Event& event) {
    if (Clock::now() < m_timeLastClicked + kClickPause) return;
    m_timeLastClicked = Clock::now();
    m_functionOnClick(event);
}

void TopBarButton::setLabel(const FString& text) {
    setText(text);
    if (!m_autosize) return;
    m_label->setWidth(1e4);  // all of it, in its full size
    const double needed = std::ceil(labelLeft() + m_label->textWidth() + m_width - labelRight() + 4);
    const double width = std::max(needed, m_widthMin);
    if (width == m_width) return layout();
    setWidth(width);
    dispatchEvent(Event("resize"));
}

void TopBarButton::setTop(const FString& text) {
    removeTop();
    if (TextHelper::isOnPhone()) return;
    m_labelTop = TextHelper::buildDialogText({}, TextHelper::setFormat(kUpperLine, "FFF_LT65Bold", Colors::Cream));
    m_labelTop->setUpperCase(true);
    m_labelTop->setText(text);
    m_labelTop->setMouseEnabled(false);
    m_labelTop->setAlpha(kAlphaUpperDefault);
    addChild(m_labelTop);
    layout();
}

void TopBarButton::removeTop() {
    if (m_labelTop) m_labelTop->removeFromParent();
    m_labelTop.reset();
    layout();
}

void TopBarButton::showHighlight(bool fOn) {
    ShellMenuButton::showHighlight(fOn);
    if (m_labelTop) m_labelTop->setAlpha(fOn ? kAlphaUpperMouseOver : kAlphaUpperDefault);
}

void TopBarButton::layout() {
    ShellMenuButton::layout();
    if (m_spriteArrow) m_spriteArrow->setPosition(m_width - m_spriteArrow->width() - 5, (kHeight - 6) / 2);
    if (!m_labelTop) return;
    m_labelTop->setPosition(labelLeft() - 2, 1);
    if (m_label) m_label->setY(kHeight - 7 - m_label->textfield()->lineMetrics(0).ascent - 2);
}

}  // namespace zantalia

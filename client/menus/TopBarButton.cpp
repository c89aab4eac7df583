#include "client/menus/TopBarButton.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kClickPause = 300;
static constexpr double kLabelSize = 14, kSmallestLabel = 10;

ShellMenuButton::ShellMenuButton(double width)
    : m_spriteMouseOver(addChild(ArtLibrary::create("MC_topbar_mouseOver"))), m_width(width) {
    setButtonMode(true);
    setMouseChildren(false);
    m_spriteMouseOver->setVisible(false);
    addEventListener("rollOver", {this, [this] { m_spriteMouseOver->setVisible(true); }});
    addEventListener("rollOut", {this, [this] { m_spriteMouseOver->setVisible(m_isSelected); }});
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
    m_spriteMouseOver->setVisible(fSelected);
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
        m_label = addChild(make<LocaleTextField>());
        m_label->setAutoSize(TextField::AutoSize::Left);
    }
    m_label->setDefaultTextFormat(TextHelper::setFormat(kLabelSize, "FFF_LT65Bold", color));
    m_label->setText(text);
    layout();
}

// Longer words become smaller, then end in dots.
void ShellMenuButton::layout() {
    if (!m_label) return;
    const double room = labelRight() - labelLeft();
    for (double size = kLabelSize; size >= kSmallestLabel; --size) {
        m_label->setTextFormat({.size = size});
        if (m_label->width() <= room) break;
    }
    m_label->setAutoSize(m_label->width() > room ? TextField::AutoSize::None : TextField::AutoSize::Left);
    if (m_label->width() > room) m_label->setWidth(room);
    m_label->setPosition(labelLeft() - 2, (kHeight - m_label->height()) / 2);
}

// --- with a line above ---

TopBarButton::TopBarButton(double width, bool fArrow, Function functionOnClick)
    : ShellMenuButton(width), m_functionOnClick(std::move(functionOnClick)) {
    if (fArrow) {
        m_spriteArrow = addChild(ArtLibrary::create("MC_dropdown_arrow"));
        m_spriteArrow->setTouchable(false);
    }
    if (m_functionOnClick) {
        addEventListener("click", {this, &TopBarButton::onClick});
    } else {
        disable();
    }
    layout();
}

void TopBarButton::onClick() {
    if (Clock::now() < m_timeLastClicked + kClickPause) return;
    m_timeLastClicked = Clock::now();
    m_functionOnClick();
}

void TopBarButton::setTop(const FString& text) {
    removeTop();
    m_labelTop = TextHelper::buildDialogText({}, TextHelper::setFormat(9.5, "FFF_LT65Bold", 0xC7B6EA));
    m_labelTop->setUpperCase(true);
    m_labelTop->setText(text);
    m_labelTop->setMouseEnabled(false);
    addChild(m_labelTop);
    layout();
}

void TopBarButton::removeTop() {
    if (m_labelTop) m_labelTop->removeFromParent();
    m_labelTop.reset();
    layout();
}

void TopBarButton::layout() {
    ShellMenuButton::layout();
    if (m_spriteArrow) m_spriteArrow->setPosition(m_width - m_spriteArrow->width() - 5, (kHeight - 6) / 2);
    if (!m_labelTop) return;
    m_labelTop->setPosition(labelLeft() - 2, 1);
    if (m_label) m_label->setY(kHeight - 7 - m_label->lineMetrics(0).ascent - 2);
}

}  // namespace zantalia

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
    : spriteMouseOver_(addChild(ArtLibrary::create("MC_topbar_mouseOver"))), width_(width) {
    setButtonMode(true);
    setMouseChildren(false);
    spriteMouseOver_->setVisible(false);
    listen("rollOver", this, [this] { showHighlight(true); });
    listen("rollOut", this, &ShellMenuButton::onRollOut);
    if (!Plat::current().fSupportsTouchInput()) {
        DispatcherMouseHover::addHoverEventListener(*this, {this, &ShellMenuButton::onHover}, hoverTimeMilliseconds);
    }
    setWidth(width);
}

void ShellMenuButton::setWidth(double width) {
    width_ = width;
    spriteMouseOver_->setWidth(width);
    spriteMouseOver_->setHeight(kHeight);
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, 0, width + 1, kHeight, 0, 0);
    layout();
}

void ShellMenuButton::setSelected(bool fSelected) {
    isSelected_ = fSelected;
    showHighlight(fSelected);
}

void ShellMenuButton::setIcon(const Ref<DisplayObject>& icon, double scale) {
    if (icon_) icon_->removeFromParent();
    icon_ = icon;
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
    if (!label_) {
        const bool fPhone = TextHelper::isOnPhone();
        label_ = addChild(make<FixedWidthTextField>(
            TextFormat{.font = Klocalefont::BOLD, .size = fPhone ? 18 : 14, .color = color},
            TextFormat{.font = Klocalefont::NORMAL, .size = fPhone ? 16 : 11, .color = color}, int(width_)));
    }
    label_->setTextColor(color);
    label_->setText(text);
    layout();
}

void ShellMenuButton::layout() {
    if (!label_) return;
    label_->setWidth(labelRight() - labelLeft() + 4);
    label_->setPosition(labelLeft() - 2, (kHeight - label_->textfield()->textHeight()) / 2 - 2);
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
    showHighlight(isSelected_);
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

TopBarButton::TopBarButton(double width, bool fArrow, const Function& onClick)
    : ShellMenuButton(width), onClick_(onClick), widthMin_(width) {
    if (fArrow) {
        spriteArrow_ = addChild(ArtLibrary::create("MC_dropdown_arrow"));
        spriteArrow_->setTouchable(false);
    }
    if (onClick_) {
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
    if (Clock::now() < timeLastClicked_ + kClickPause) return;
    timeLastClicked_ = Clock::now();
    onClick_(event);
}

void TopBarButton::setLabel(const FString& text) {
    setText(text);
    if (!autosize_) return;
    label_->setWidth(1e4);  // all of it, in its full size
    const double needed = std::ceil(labelLeft() + label_->textWidth() + width_ - labelRight() + 4);
    const double width = std::max(needed, widthMin_);
    if (width == width_) return layout();
    setWidth(width);
    dispatchEvent(Event("resize"));
}

void TopBarButton::setTop(const FString& text) {
    removeTop();
    if (TextHelper::isOnPhone()) return;
    labelTop_ = TextHelper::buildDialogText({}, TextHelper::setFormat(kUpperLine, Klocalefont::BOLD, Colors::Cream));
    labelTop_->setUpperCase(true);
    labelTop_->setText(text);
    labelTop_->setMouseEnabled(false);
    labelTop_->setAlpha(kAlphaUpperDefault);
    addChild(labelTop_);
    layout();
}

void TopBarButton::removeTop() {
    if (labelTop_) labelTop_->removeFromParent();
    labelTop_.reset();
    layout();
}

void TopBarButton::showHighlight(bool fOn) {
    ShellMenuButton::showHighlight(fOn);
    if (labelTop_) labelTop_->setAlpha(fOn ? kAlphaUpperMouseOver : kAlphaUpperDefault);
}

void TopBarButton::layout() {
    ShellMenuButton::layout();
    if (spriteArrow_) spriteArrow_->setPosition(width_ - spriteArrow_->width() - 5, (kHeight - 6) / 2);
    if (!labelTop_) return;
    labelTop_->setPosition(labelLeft() - 2, 1);
    if (label_) label_->setY(kHeight - 7 - label_->textfield()->lineMetrics(0).ascent - 2);
}

}  // namespace zantalia

#include "client/menus/ActionWindow.h"

#include <algorithm>

#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPanelGap = 6, kLabelWidth = 210, kLabelTop = 6, kLine = 26;
static constexpr Point kPanels{8, 32}, kAnything{0, 12};

ActionWindow::ActionWindow(double width, double height)
    : ShellExpander(width, height), label_(make<LocaleTextField>(kLabelWidth)), line_(make<Sprite>()) {
    label_->setAutoSize(TextField::AutoSize::Left);
    label_->setMouseEnabled(false);
    label_->setPosition(8, kLabelTop);
    addChild(label_);
    DrawUtils::fillRect(line_->graphics(), 8, kLine, width - 16, 1, Colors::Lilac, 0.3);
    line_->setTouchable(false);
    line_->setVisible(false);
    addChild(line_);
}

void ActionWindow::setLabel(const FString& text) {
    label_->setDefaultTextFormat(TextHelper::setFormat(12, Klocalefont::BOLD, Colors::Lilac));
    label_->setText(text);
    label_->setScale(1);
    TextHelper::scaleToSize(*label_, line_->width() - 8);
    label_->setY(std::min(kLabelTop, kLine - label_->height()));  // larger letters would stand on the line
    line_->setVisible(!label_->text().empty());
}

void ActionWindow::setContent(const Contents& panels) {
    Sprite& content = *getContentContainer();
    content.removeChildren();
    const Point place = panels.empty() ? kAnything : kPanels;
    content.setPosition(place.x, place.y);
    setScrollEnabled(!panels.empty());
    if (!panels.empty()) {
        contents_ = panels;
        for (const Ref<ActionWindowContent>& panel : panels) content.addChild(panel);
        setBackgroundAlpha(1);
    }
    refresh(true);
    updateScrollBar(true);
}

bool ActionWindow::hasContent(const ActionWindowContent* panel) const {
    return std::ranges::find(contents_, panel, &Ref<ActionWindowContent>::get) != contents_.end();
}

void ActionWindow::enableDrag(const Listener& onPress, const Listener& onMouseOut) {
    for (const Ref<ActionWindowContent>& panel : contents_) panel->enableButtonDrag(onPress, onMouseOut);
}

void ActionWindow::open(double fraction) {
    refresh();
    ShellExpander::open(fraction);
}

bool ActionWindow::isRefreshNeeded() const {
    return std::ranges::any_of(contents_, [](const auto& panel) { return panel->needsRefresh(); });
}

void ActionWindow::refresh(bool fForce) {
    if (contents_.empty() || (!fForce && !isRefreshNeeded())) return;
    setLabel(scrollEnabled() ? LS("shell.moves.drag") : FString());
    double y = 0;
    for (const Ref<ActionWindowContent>& panel : contents_) {
        panel->refresh();
        panel->setY(y);
        y += panel->height() + kPanelGap;
    }
    setContentHeight(y);
}

void ActionWindow::updateScrollBar(bool fToTop) {
    ShellExpander::updateScrollBar(false);
    if (fToTop && !contents_.empty()) scroller_->setDuScroll(0);
}

}  // namespace zantalia

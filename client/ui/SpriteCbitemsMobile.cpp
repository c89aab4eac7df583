#include "client/ui/SpriteCbitemsMobile.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/Shade.h"
#include "runtime/System.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr double kFinger = 44;                            // pixels of a plain display
constexpr int kGap = 4, kBarWidth = 24, kRoomBelow = 30;  // that the pane adds

double cellHeight() { return std::clamp(kFinger * System::sharpness() / stage2d()->scaleX(), 36.0, 80.0); }

}  // namespace

SpriteCbitemsMobile::SpriteCbitemsMobile(const std::vector<Cbitem>& items, int selected, const Chosen& chosen) {
    const double screenWidth = stage2d()->width(), screenHeight = stage2d()->height();
    const double roomAcross = screenWidth - 2 * kGap - kBarWidth, roomDown = screenHeight - 2 * kGap;
    double labelWidth = 1, labelHeight = 1;
    for (const Cbitem& item : items) {
        labelWidth = std::max(labelWidth, item.dobLabel->width());
        labelHeight = std::max(labelHeight, item.dobLabel->height());
    }
    Point cell{0, cellHeight()};
    // No smaller than in the closed box, if they fit.
    const double high = std::max(cell.y / 2, std::min(labelHeight, cell.y - kGap));
    labelScale_ = std::min(high / labelHeight, (roomAcross - cell.y / 2) / labelWidth);
    cell.x = labelWidth * labelScale_ + cell.y / 2;

    const int count = int(items.size());
    const int rowsInView = std::max(int((roomDown - 2 * kGap) / cell.y), 1);
    const int columns = std::clamp((count + rowsInView - 1) / rowsInView, 1, std::max(int(roomAcross / cell.x), 1));
    const int rows = (count + columns - 1) / columns;

    addChild(make<Shade>(Colors::Ink, 0.85));
    listen("click", this, [chosen] { chosen(-1); });
    const double whole = rows * cell.y + 2 * kGap;
    const int width = int(columns * cell.x) + (whole > roomDown ? kBarWidth : 0);
    const int height = int(std::min(whole, roomDown));
    auto pane = addChild(make<ScrollableTabPane>(
        width, height,
        ScrollableTabPane::Options{
            .fScroll = true, .topMargin = kGap, .bottomMargin = kGap, .color = Colors::Plum, .roundedRadius = 14}));
    pane->setPosition(int((screenWidth - width) / 2), int((screenHeight - height) / 2));
    pane->addEventListener("click", [](Event& event) { event.stopPropagation(); });
    const bool fScrolls = rows > rowsInView;  // then one reads along the rows
    for (int i = 0; i < count; ++i) {
        auto entry = buildCell(items[i], i == selected, cell);
        const int column = fScrolls ? i % columns : i / rows, row = fScrolls ? i / columns : i % rows;
        entry->setPosition(column * cell.x, row * cell.y);
        pane->insert(entry);
        if (!items[i].fChoice()) continue;
        entry->listen("click", this, [chosen, i] { chosen(i); });
    }
    pane->updateScrollBar(int(rows * cell.y) - kRoomBelow);
    if (selected >= 0 && selected < count) pane->scrollTo(int((selected / columns + 0.5) * cell.y - height / 2.0));
}

Ref<Sprite> SpriteCbitemsMobile::buildCell(const Cbitem& item, bool fSelected, Point size) const {
    auto cell = make<Sprite>();
    cell->setMouseChildren(false);
    DrawUtils::fillRoundRect(cell->graphics(), kGap / 2.0, kGap / 2.0, size.x - kGap, size.y - kGap,
                             Colors::VioletLight, 9, fSelected ? 1 : 0);
    auto holder = cell->addChild(make<Sprite>());
    holder->setScale(labelScale_);
    item.dobLabel->setPosition(0, 0);
    holder->addChild(item.dobLabel);
    holder->setPosition(size.y / 4, (size.y - item.dobLabel->height() * labelScale_) / 2);
    return cell;
}

}  // namespace zantalia

#include "runtime/ContextMenu.h"

#include "runtime/Sprite.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace runtime {

namespace {

constexpr double kRowHeight = 26;
constexpr double kSide = 12;
constexpr double kGap = 7;  // where a separator lies

class MenuRow : public Sprite {
public:
    MenuRow(Ref<ContextMenuItem> item, Ref<DisplayObject> target) : item_(std::move(item)), target_(std::move(target)) {
        label_ = addChild(make<TextField>());
        TextFormat format;
        format.font = "FFF_LT55";
        format.size = 14;
        format.color = item_->enabled() ? 0x35245F : 0xA79BC0;
        label_->setDefaultTextFormat(format);
        label_->setAutoSize(TextField::AutoSize::Left);
        label_->setText(item_->caption());
        label_->setPosition(kSide, (kRowHeight - label_->height()) / 2);
        setMouseChildren(false);
        setMouseEnabled(item_->enabled());
        listen("rollOver", this, [this] { paint(true); });
        listen("rollOut", this, [this] { paint(false); });
        listen("mouseUp", this, &MenuRow::choose);
    }

    double neededWidth() const { return label_->width() + 2 * kSide; }
    void setRowWidth(double width) {
        width_ = width;
        paint(false);
    }

private:
    void paint(bool fOver) {
        graphics().clear();
        graphics().beginFill(fOver ? 0xE7DDF7 : 0xFFF8EA);
        graphics().drawRoundRect(4, 0, width_ - 8, kRowHeight, 10, 10);
    }

    void choose() {
        Ref<ContextMenuItem> item = item_;
        Ref<DisplayObject> target = target_;
        if (stage()) stage()->setPopup(nullptr);
        item->dispatchEvent(ContextMenuEvent("menuItemSelect", target));
    }

    Ref<ContextMenuItem> item_;
    Ref<DisplayObject> target_;
    Ref<TextField> label_;
    double width_ = 0;
};

}  // namespace

void ContextMenu::open(Stage& stage, Point at, Ref<DisplayObject> target) {
    dispatchEvent(ContextMenuEvent("menuSelect", target));
    auto panel = make<Sprite>();
    double width = 120, y = 5;
    std::vector<double> separators;
    std::vector<Ref<MenuRow>> rows;
    for (const Ref<ContextMenuItem>& item : items_) {
        if (!item->visible()) continue;
        if (item->separatorBefore() && !rows.empty()) {
            separators.push_back(y + kGap / 2);
            y += kGap;
        }
        auto row = panel->addChild(make<MenuRow>(item, target));
        row->setY(y);
        y += kRowHeight;
        width = std::max(width, row->neededWidth());
        rows.push_back(row);
    }
    if (rows.empty()) return;
    for (const Ref<MenuRow>& row : rows) row->setRowWidth(width);
    Graphics& g = panel->graphics();
    g.lineStyle(1, 0x5E469A);
    g.beginFill(0xFFF8EA);
    g.drawRoundRect(0.5, 0.5, width - 1, y + 4, 18, 18);
    g.endFill();
    g.lineStyle(1, 0xE2D2C0);
    for (double line : separators) {
        g.moveTo(kSide, std::floor(line) + 0.5);
        g.lineTo(width - kSide, std::floor(line) + 0.5);
    }
    panel->setFilters({Filter::dropShadow(3, 90, 0x1C1338, 0.4, 10, 10)});
    panel->setPosition(std::max(0.0, std::min(at.x, stage.stageWidth() - width)),
                       std::max(0.0, std::min(at.y, stage.stageHeight() - y - 5)));
    stage.setPopup(panel);
}

}  // namespace runtime

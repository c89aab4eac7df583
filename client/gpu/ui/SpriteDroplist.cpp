/*
 * Shows the values of a dropdown as a column of buttons and lets the column scroll when the screen
 * is too short for it. rebuild() makes everything anew from the dropdown's current values and
 * style. The scrollbar holds the scroll position for both ways of scrolling: finger and bar change
 * uScroll, and its listener scrollRows() then moves the rows. Without a scrollbar the list fits,
 * and touches are left to the row buttons.
 */
#include "client/gpu/ui/SpriteDroplist.h"

#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/Dropdown.h"
#include "client/gpu/ui/Label.h"
#include "client/gpu/ui/Scrollbar.h"
#include "client/gpu/ui/StyleDialog.h"
#include "client/ui/Layr.h"
#include "runtime/GpuStage.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

SpriteDroplist::SpriteDroplist(Autocleaner* autocleaner, Txman& txman, Dropdown& dropdown)
    : SpriteX(autocleaner, txman), dropdown_(&dropdown) {
    listen("touch", this, &SpriteDroplist::onTouch);
    rebuild();
}

// From the dropdown to the edge of the screen, in the dropdown's units.
double SpriteDroplist::heightAvailable() const {
    constexpr double kMargin = 40;
    const GpuStage* gpuStage = dropdown_->stage() ? dropdown_->stage()->gpuStage() : nullptr;
    // Off the stage there is no edge to measure to, so the limit is high enough to leave ordinary
    // lists unscrolled.
    if (!gpuStage) return 1e6;
    const bool fUp = dropdown_->style()->fDropUp;
    const Matrix toStage = dropdown_->matrixTo(gpuStage);
    const double edge = (toStage * Point{0, fUp ? 0 : dropdown_->heightButton()}).y;
    // The margin is taken off in stage units, before the division by the scale. On a stage 768
    // high, with the button's lower edge at 400 and a scale of 2, (768 - 400 - 40) / 2 = 164
    // remain.
    return ((fUp ? edge : gpuStage->stageSize().y - edge) - kMargin) / toStage.scale();
}

void SpriteDroplist::rebuild() {
    // Read before the children are disposed of, so that a rebuild while the list is open keeps its
    // place.
    const double uScroll = scrollbar_ ? scrollbar_->uScroll() : 0;
    removeChildren(0, numChildren(), true);
    scrollbar_ = nullptr;

    const StyleDropdown& style = *dropdown_->style();
    const double width = dropdown_->widthButton();
    rows_ = make<GpuSprite>();
    double heightRows = 0;
    for (const Dropvalue& dropvalue : dropdown_->rgdropvalue()) {
        addRow(dropvalue, heightRows);
        // Relies on addRow() having put its row last.
        heightRows += rows_->childAt(rows_->numChildren() - 1)->height();
    }
    const double heightView = std::min(heightRows, heightAvailable());
    addBackground(width, heightView);
    addChild(rows_);
    if (heightRows > heightView) {
        addScrollbar(heightView, heightRows);
        scrollbar_->set_uScroll(uScroll, false);
    }
    // A list that drops up has its origin at its lower edge, so it grows upwards from where it is
    // placed.
    setPivot({0, style.fDropUp ? heightView : 0});
}

// A plain one is bright, in a frame of its colour.
void SpriteDroplist::addBackground(double width, double height) {
    constexpr double kFrame = 4, kBright = 0.94;
    const StyleDropdown& style = *dropdown_->style();
    if (!style.txnameListBackground.empty()) {
        addChild(mkImage(style.txnameListBackground, width, height));
        return;
    }
    addChild(mkQuad(width, height, style.colorListBackground));
    // Smaller by the frame on both sides: a list of 300 by 200 gets an inside of 292 by 192 at (4,
    // 4).
    auto inside = addChild(mkQuad(width - 2 * kFrame, height - 2 * kFrame, 0xFFFFFF, kBright));
    inside->setPosition(kFrame, kFrame);
}

void SpriteDroplist::addRow(const Dropvalue& dropvalue, double y) {
    const StyleDropdown& style = *dropdown_->style();
    const double width = dropdown_->widthButton();
    // Four fifths of the button's height in whole units, but no less than the style's minimum: a
    // button of 64 gives 51, or 60 if that is the minimum.
    const double height = std::max(style.styleValue->heightMin, std::trunc(dropdown_->heightButton() * 0.8));
    const double xText = std::max(style.styleValue->marginLeft, style.styleButton->marginLeft);

    auto content = make<GpuSprite>();
    auto label =
        mkLabel(dropvalue.text, style.styleValue->styleText->clone().centerY().finish(), width - 2 * xText, height);
    label->setX(xText);
    content->addChild(label);
    // Copied for the click handler, which runs long after the reference to dropvalue has gone.
    const Value value = dropvalue.value;
    auto row = mkButton(
        style.styleValue, content, width, height, {this, [this, value] { dropdown_->setValueSelected(value); }});
    row->setY(y);
    rows_->addChild(row);
}

void SpriteDroplist::addScrollbar(double heightView, double heightRows) {
    scrollbar_ = make<Scrollbar>(autocleaner(), txman(), KstyleDialog::Standard()->styleScrollbar, true, heightView);
    scrollbar_->setDuContent(heightRows);
    scrollbar_->listeners()->add(scrollbar_->prop_uScroll, this, &SpriteDroplist::scrollRows);
    Layr::alignX(Layr::Right, dropdown_->widthButton(), scrollbar_, this);
    // Sets the clip at once, so rows beyond the view are hidden before anything has scrolled.
    scrollRows();
}

void SpriteDroplist::scrollRows() {
    // Whole units, used for both the shift and the clip so that they cancel out. At 120.7 the rows
    // move to -120 and the clip starts at 120 in their own coordinates, which keeps the visible
    // window at the top of the list.
    const double uScroll = std::trunc(scrollbar_->uScroll());
    rows_->setY(-uScroll);
    rows_->setClipRect(Rect{0, uScroll, dropdown_->widthButton(), scrollbar_->duVisible()});
}

// A finger that has moved the rows chooses none.
void SpriteDroplist::onTouch(GpuTouchEvent& event) {
    constexpr double kSlack = 20;
    if (!scrollbar_) return;
    for (const GpuTouch& touch : event.touches()) {
        if (touch.phase == GpuTouch::Phase::Began && rows_->contains(touch.target.get())) {
            // Remembers where finger and list started. Later positions are worked out from this
            // start and not from the previous event, so rounding can't add up. Another finger that
            // lands on the rows takes the drag over.
            drag_ = Drag{touch.id, touch.locationIn(*this).y, scrollbar_->uScroll()};
            scrollbar_->setFUserCurrentlyTouchScrolling(true);
        }
        if (!drag_ || touch.id != drag_->touch) continue;
        if (touch.phase == GpuTouch::Phase::Moved) {
            const double moved = drag_->yFrom - touch.locationIn(*this).y;
            // Up to the slack the touch stays with the row's button, so a slightly unsteady tap
            // still chooses. Beyond it the list takes the touch over and scrolls. From y = 200 at
            // scroll 50, a finger at 170 has moved 30, which is more than 20, and the list goes to
            // 80.
            if (touch.target.get() != this && std::abs(moved) > kSlack) stage()->gpuStage()->takeTouch(touch.id, *this);
            if (touch.target.get() == this) scrollbar_->set_uScroll(drag_->uScroll + moved, true);
        } else if (touch.phase == GpuTouch::Phase::Ended) {
            drag_ = std::nullopt;
            scrollbar_->setFUserCurrentlyTouchScrolling(false);
        }
    }
}

void SpriteDroplist::dispose() {
    SpriteX::dispose();
    // onTouch() tests this pointer, so a touch that comes later is ignored.
    scrollbar_ = nullptr;
}

}  // namespace zantalia

/*
 * Draws a titled grid of choices and remembers which one is picked. The constructor and every
 * setter end in build(), which throws the panel's content away and lays it out again from the
 * fields, so the fields hold the state and the child sprites are disposable. A click on an
 * unlocked cell goes through select(), so the panel is already redrawn when "selected" is raised.
 */
#include "client/ui/SpriteGridSelect.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

constexpr double kGridBorder = 8, kGridGap = 4;

// At least one column is kept, because addRows divides by columns_. build() comes last, once the
// fields it reads are set.
SpriteGridSelect::SpriteGridSelect(Items items, int ccol, const FString& title, Items itemsPremium, int dxCell,
                                   int dyCell, ImageFunction makeImage)
    : items_(std::move(items)),
      premium_(std::move(itemsPremium)),
      columns_(std::max(ccol, 1)),
      dxCell_(dxCell),
      dyCell_(dyCell),
      title_(title),
      makeImage_(std::move(makeImage)) {
    FilterHelper::setFiltersFor(this, {Filter::dropShadow(3, 60, Colors::Ink, 0.5, 6, 6)});
    build();
}

Ref<DisplayObject> SpriteGridSelect::image(const Value& value) const {
    if (makeImage_) return makeImage_(value);
    auto swatch = make<Sprite>();
    DrawUtils::fillRoundRect(swatch->graphics(), 0, 0, dxCell_, dyCell_, std::uint32_t(value.number().value_or(0)), 5);
    return swatch;
}

// Asks image() again instead of handing out the picture in the grid, which belongs to its cell and
// goes at the next build().
Ref<DisplayObject> SpriteGridSelect::getSelectedImage() const {
    return selected_.isNone() ? nullptr : image(selected_);
}

void SpriteGridSelect::select(const Value& value) {
    selected_ = value;
    build();
}

void SpriteGridSelect::setItems(Items items) {
    items_ = std::move(items);
    build();
}

void SpriteGridSelect::setFPremiumAllowed(bool fAllowed) {
    fPremiumAllowed_ = fAllowed;
    build();
}

void SpriteGridSelect::build() {
    removeChildren();
    graphics().clear();
    auto title =
        TextHelper::addDialogText(*this, title_, kGridBorder, 6, Styles::textformatDialogHeading, Colors::Cream);
    double y = addRows(items_, title->y() + title->height() + kGridGap, false);
    // addRows leaves a gap of 4 below its last row, so the extra 4 here sets the two groups 8
    // apart.
    if (!premium_.empty()) y = addRows(premium_, y + kGridGap, !fPremiumAllowed_);
    double width =
        std::max(columns_ * (dxCell_ + kGridGap) - kGridGap + 2 * kGridBorder, title->width() + 2 * kGridBorder);
    // The height is known only after the rows are laid out. Five columns of 24 need 5 * 28 - 4 +
    // 16 = 152 in width; a longer title widens that.
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, y - kGridGap + kGridBorder, Colors::Plum, 10);
}

double SpriteGridSelect::addRows(const Items& items, double y, bool fLocked) {
    for (std::size_t i = 0; i < items.size(); ++i) {
        auto cell = addChild(make<Sprite>());
        // The lists are told apart by address, so build() has to pass the member itself and not a
        // copy.
        cell->setName((&items == &premium_ ? "premium" : "choice") + std::to_string(i));
        cell->setPosition(
            kGridBorder + double(i % columns_) * (dxCell_ + kGridGap), y + double(i / columns_) * (dyCell_ + kGridGap));
        DrawUtils::fillRect(cell->graphics(), 0, 0, dxCell_, dyCell_, 0, 0);
        Ref<DisplayObject> picture = cell->addChild(image(items[i]));
        SpriteHelper::shrinkToFit(*picture, dxCell_, dyCell_, picture->scaleX());
        if (fLocked) {
            picture->setAlpha(0.5);
            auto lock = cell->addChild(ArtLibrary::create("Icon_Lock"));
            lock->setScale(0.5);
            SpriteHelper::centerUsingImageBounds(*lock, dxCell_ / 2, dyCell_ / 2);
        }
        if (items[i] == selected_) {
            auto frame = cell->addChild(make<Sprite>());
            DrawUtils::drawRoundRect(frame->graphics(), -1, -1, dxCell_ + 2, dyCell_ + 2, Colors::Teal, 6, 1, 2);
        }
        cell->setMouseChildren(false);
        cell->setButtonMode(true);
        // The listener holds its own copy of the value, since setItems may replace the list. A
        // locked cell leaves the choice as it was.
        cell->listen("click", this, [this, value = items[i], fLocked] {
            if (!fLocked) select(value);
            dispatchEvent(Event(fLocked ? "upsell" : "selected"));
        });
    }
    // Rounds up: 7 items in 3 columns give (7 + 2) / 3 = 3 rows.
    std::size_t rows = (items.size() + columns_ - 1) / columns_;
    return y + double(rows) * (dyCell_ + kGridGap);
}

}  // namespace zantalia

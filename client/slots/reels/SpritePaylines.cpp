/*
 * Draws lines across the reels and shows the winning ones in turn. Each line is drawn once,
 * hidden, and its place in lines_ is the id that a win refers to, so the lines must be added
 * before the wins. The wins are kept sorted, and animatePaylineWin() takes a place in that order,
 * not the id of a line.
 */
#include "client/slots/reels/SpritePaylines.h"

#include <algorithm>

#include "client/core/tweening/TweenHelper.h"
#include "client/ui/FilterHelper.h"

namespace zantalia {

using namespace runtime;

SpritePaylines::SpritePaylines(double pitch, double symbolWidth, double symbolHeight)
    : pitch_(pitch), width_(symbolWidth), height_(symbolHeight) {
    setTouchable(false);
}

void SpritePaylines::addPayline(const std::array<int, 5>& rows, int offset, std::uint32_t color) {
    auto drawing = addChild(make<Sprite>());
    // A positive offset draws the outer rows towards the middle: with height 100 and offset 6,
    // rows 0, 1 and 2 give 56, 150 and 244.
    const auto y = [&](int reel) { return (rows[reel] + 0.5) * height_ + offset * (1 - rows[reel]); };
    Graphics& g = drawing->graphics();
    g.lineStyle(4, color);
    g.moveTo(0, y(0));
    const int reels = int(rows.size());
    for (int reel = 0; reel < reels; ++reel) g.lineTo(reel * pitch_ + width_ / 2, y(reel));
    g.lineTo((reels - 1) * pitch_ + width_, y(reels - 1));
    FilterHelper::setFiltersFor(drawing, {Filter::dropShadow()});
    drawing->setVisible(false);
    lines_.push_back({rows, color, drawing});
}

void SpritePaylines::showPaylinesTo(int index) {
    for (int i = 0; i < int(lines_.size()); ++i) {
        lines_[i].drawing->setVisible(i <= index);
        lines_[i].drawing->setAlpha(1);
    }
}

void SpritePaylines::setPaylineAsWon(const DataPayline& win) {
    if (win.id < 0 || win.id >= int(lines_.size()) || win.amount <= 0) return;
    // Equal amounts keep the order they came in: another 20 added to 50, 20 goes last.
    const auto smaller = [&](const DataPayline& other) { return other.amount < win.amount; };
    won_.insert(std::ranges::find_if(won_, smaller), win);
}

void SpritePaylines::animatePaylineWin(std::size_t winner) {
    hideAllPaylines();
    for (std::size_t i = 0; i < won_.size(); ++i) {
        const Ref<Sprite>& drawing = lines_[won_[i].id].drawing;
        drawing->setVisible(true);
        drawing->setAlpha(kDim);
        if (i != winner) continue;
        // Only the order of the children changes; lines_ keeps its own, so ids stay valid.
        setChildIndex(drawing.get(), numChildren() - 1);
        make<TweenHelper>(drawing, "alpha", kDim, 1, 200)->start();
    }
}

}  // namespace zantalia

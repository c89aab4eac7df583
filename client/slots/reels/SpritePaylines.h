#pragma once
#include <vector>

#include "client/slots/SpinResult.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The lines over the reels. Those that have won are shown one after the other, the largest first; the rest of them stay
// pale meanwhile.
class SpritePaylines : public runtime::Sprite {
public:
    // `pitch` lies from one reel to the next.
    SpritePaylines(double pitch, double symbolWidth, double symbolHeight);

    void addPayline(const std::array<int, 5>& rows, int offset, std::uint32_t color);
    void showPaylinesTo(int index);  // and hides the others
    void hideAllPaylines() { showPaylinesTo(-1); }

    void clearWinningPaylines() { won_.clear(); }
    void setPaylineAsWon(const DataPayline& win);  // lines that don't exist are left out
    const std::vector<DataPayline>& winners() const { return won_; }
    void animatePaylineWin(std::size_t winner);

    const std::array<int, 5>& rows(int index) const { return lines_[index].rows; }
    std::uint32_t getColor(int index) const { return lines_[index].color; }

private:
    static constexpr double kDim = 0.35;
    struct Payline {
        std::array<int, 5> rows;
        std::uint32_t color;
        Ref<runtime::Sprite> drawing;
    };
    double pitch_, width_, height_;
    std::vector<Payline> lines_;
    std::vector<DataPayline> won_;
};

}  // namespace zantalia

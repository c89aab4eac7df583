#include "client/prizes/scratch/ScratchField.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/model/Kcurrency.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteMoney.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr int kCorner = 8;
static constexpr double kFinger = 15;

template <class Function>
void ScratchField::forEachCell(const Function& function) {
    for (int row = 0; row < kRows; ++row) {
        for (int column = 0; column < kColumns; ++column) {
            function(Point{(column + 0.5) * kCell, (row + 0.5) * kCell}, gone_[row][column]);
        }
    }
}

ScratchField::ScratchField(int coins)
    : coins_(coins),
      silver_(addChild(ArtLibrary::create("ScratchCard_Silver"))),
      paper_(addChild(make<Sprite>())),
      rubbed_(addChild(make<Sprite>())) {
    setName("scratchField");
    drawPaper(Colors::Paper);
    auto amount = paper_->addChild(make<SpriteMoney>(coins, Kcurrency::Coin, 18, Colors::Ink, true));
    amount->setPosition((kWidth - amount->width()) / 2, (kHeight - amount->height()) / 2);
    const Rect toRead = amount->bounds(this);
    forEachCell([&](Point middle, bool& fGone) {
        fGone = !toRead.contains(middle);
        countHidden_ += !fGone;
    });
    mostHidden_ = countHidden_ / 5;
    paper_->setMask(rubbed_, MaskKind::Alpha);
    setMeant(*paper_, Meant::Loose);
    setMouseChildren(false);
    setButtonMode(true);
}

void ScratchField::drawPaper(std::uint32_t color) {
    paper_->graphics().clear();
    DrawUtils::fillRoundRect(paper_->graphics(), 0, 0, kWidth, kHeight, color, kCorner);
}

bool ScratchField::rub(Point from, Point to) {
    constexpr double kStep = 8;
    const auto misses = [](double a, double b, double size) {
        return std::max(a, b) < -kFinger || std::min(a, b) > size + kFinger;
    };
    if (fOpen_ || misses(from.x, to.x, kWidth) || misses(from.y, to.y, kHeight)) return false;
    Graphics& g = rubbed_->graphics();
    g.lineStyle(2 * kFinger);
    g.moveTo(from.x, from.y);
    g.lineTo(to.x + 0.1, to.y);
    const int steps = 1 + int(std::hypot(to.x - from.x, to.y - from.y) / kStep);
    for (int i = 1; i <= steps; ++i) {
        countRubbed({from.x + (to.x - from.x) * i / steps, from.y + (to.y - from.y) * i / steps});
    }
    if (countHidden_ <= mostHidden_) open();
    return true;
}

void ScratchField::countRubbed(Point at) {
    forEachCell([&](Point middle, bool& fGone) {
        const double x = middle.x - at.x, y = middle.y - at.y;
        if (x * x + y * y < kFinger * kFinger && !std::exchange(fGone, true)) --countHidden_;
    });
}

void ScratchField::open() {
    if (std::exchange(fOpen_, true)) return;
    setButtonMode(false);
    paper_->setMask(nullptr);
    rubbed_->removeFromParent();
    silver_->removeFromParent();
    dispatchEvent(Event("open"));
}

void ScratchField::showWon() {
    drawPaper(Colors::GoldLight);
    DrawUtils::drawRoundRect(paper_->graphics(), 2, 2, kWidth - 4, kHeight - 4, Colors::Coral, kCorner - 2, 1, 4);
}

}  // namespace zantalia

#include "client/garden/DialogStats.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/text/StringUtils.h"
#include "client/garden/CritterPicture.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kStatsWidth = 400, kAroundContent = 66, kBar = 366;

// Letters are larger on phones.
static double line() { return std::max(18.0, 1.1 * TextHelper::legible(12)); }
static double rowHeight() { return 10 + 2 * line(); }
static double aboveRows() { return 44 + line(); }
static double belowRows() { return 40 + line(); }
static double firstLine() { return (rowHeight() - 8 - line() - 1.2 * TextHelper::legible(12)) / 2; }

DialogStats::DialogStats(GameState& gameState)
    : DialogBase2(kStatsWidth, int(kAroundContent + aboveRows() + belowRows() + rowHeight() * gameState.eggs().size()),
                  {}, LS("condo.hatch.stats.title"), {.fCloseX = true}) {
    show(gameState);
    // Critters hatch and are sold beside it.
    for (const char* news : {"complete", GameState::CHANGED}) {
        gameState.listen(news, this, [this, &gameState] { show(gameState); });
    }
}

void DialogStats::show(const GameState& gameState) {
    if (page_) page_->removeFromParent();
    page_ = addChild(make<Sprite>());
    addLevel(gameState);
    double y = yTop() + aboveRows();
    for (const EggStats& egg : gameState.eggs()) y = addEgg(egg, y);
    addRare(gameState, y + 8);
}

void DialogStats::addWords(const FString& text, double x, double y, double size, std::uint32_t color, bool fBold) {
    TextHelper::addDialogText(
        *page_, text, x, y, TextHelper::setFormat(size, fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, color));
}

void DialogStats::addLevel(const GameState& gameState) {
    const auto [from, to] = gameState.expOfLevel();
    const std::int64_t exp = gameState.getExp();
    addWords(LS("condo.hatch.stats.level", gameState.getLevel()), xLeft(), yTop(), 18, Colors::VioletDeep, true);
    auto missing = TextHelper::addDialogText(
        *page_, to ? LS("condo.hatch.stats.next", to - exp) : LS("condo.hatch.stats.last"), 0, yTop() + 5,
        TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Violet));
    missing->setX(xRight() - missing->width());
    auto bar = page_->addChild(ArtLibrary::create("Unlock_prog_bar_bg"));
    bar->setWidth(kBar);
    bar->setPosition(xLeft(), yTop() + 10 + line());
    auto fill = page_->addChild(ArtLibrary::create("Unlock_prog_bar_fill"));
    fill->setWidth(std::max(4.0, to ? (kBar - 2) * double(exp - from) / (to - from) : kBar - 2));
    fill->setPosition(bar->x() + 1, bar->y() + 1);
}

double DialogStats::addEgg(const EggStats& egg, double y) {
    DrawUtils::fillRoundRect(page_->graphics(), xLeft(), y, dxWidthInner(), rowHeight() - 4, Colors::PaperShade, 8);
    auto picture = page_->addChild(make<GardenPicture>(Interface::imagePathOffset() + egg.url_, 38));
    picture->setPosition(xLeft() + 26, y + (rowHeight() - 4) / 2);
    if (egg.numHatched_ == 0) picture->setAlpha(0.4);
    const double second = y + firstLine() + line();
    addWords(FS(egg.getName()), xLeft() + 54, y + firstLine(), 14, Colors::Ink, true);
    addWords(LS("condo.hatch.stats.hatched", int(egg.numHatched_)), xLeft() + 54, second, 12, Colors::Violet);
    if (!egg.isGemEgg()) {
        auto earned = TextHelper::addDialogText(
            *page_, LS("condo.hatch.stats.earned", StringUtils::formatInteger(egg.profit_)), 0, second,
            TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Violet));
        earned->setX(xRight() - earned->width() - 10);
    }
    return y + rowHeight();
}

void DialogStats::addRare(const GameState& gameState, double y) {
    addWords(LS("condo.hatch.stats.rare"), xLeft(), y, 14, Colors::VioletDeep, true);
    const std::pair<const char*, int> kinds[] = {
        {"condo.hatch.stats.white", GameState::kTypeRareWhite},
        {"condo.hatch.stats.black", GameState::kTypeRareBlack},
        {"condo.hatch.stats.odd", GameState::kTypeMutant}};
    double x = xLeft();
    for (const auto& [key, type] : kinds) {
        addWords(LS(key, gameState.getRareCount(type)), x, y + 2 + line(), 13);
        x += dxWidthInner() / 3.0;
    }
}

}  // namespace zantalia

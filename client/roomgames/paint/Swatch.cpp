/*
 * Draws a panel of round colour pots and reports what the pointer does with them. Moving over a
 * pot or clicking it stores its colour first and then raises an event that does not carry it, so
 * listeners ask getColor(). A click also closes the drawer.
 */
#include "client/roomgames/paint/Swatch.h"

#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

static constexpr std::uint32_t kColors[] = {
    0xFFFFFF, 0xFFF3DF, 0xFFE08A, 0xFFC547, 0xFF9A57, 0xE2395F, 0xFF7F98, 0xFFB7D5,
    0xC96BE0, 0x8E5BE8, 0x5B5FE0, 0x3A8FE8, 0x7CD0F2, 0x35D0C5, 0x1B8F8A, 0x8FE3A6,
    0x4DB86A, 0x2B7A3F, 0xC9E06B, 0xC98A5E, 0x8A5A3C, 0x9A8FB0, 0x4A4066, 0x1C1338};
static constexpr int kColumns = 6, kCell = 38, kMargin = 8;
static constexpr int kBridge = 5;  // the pointer comes from the button beside it

Swatch::Swatch() {
    setName("colours");
    // 24 colours in 6 columns make 4 rows. The division rounds down, so a count that is no
    // multiple of 6 would put the last pots below the panel.
    constexpr int kRows = std::size(kColors) / kColumns;
    const double width = kColumns * kCell + 2 * kMargin, height = kRows * kCell + 2 * kMargin;
    DrawUtils::fillRect(graphics(), -kBridge, 0, kBridge, height, 0, 0);
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, height, Colors::PlumDeep, 20);
    DrawUtils::drawRoundRect(graphics(), 0, 0, width, height, Colors::Gold, 20, 1, 2);
    for (int i = 0; std::uint32_t color : kColors) add(color, i++);
    setVisible(false);
}

void Swatch::add(std::uint32_t color, int place) {
    auto pot = addChild(make<Sprite>());
    DrawUtils::fillRect(pot->graphics(), 0, 0, kCell, kCell, 0, 0);
    DrawUtils::fillCircle(pot->graphics(), kCell / 2, kCell / 2, 16, Colors::VioletLight);
    DrawUtils::fillCircle(pot->graphics(), kCell / 2, kCell / 2, 15, color);
    // Place 13 is column 1, row 2, thus x = 8 + 38 = 46 and y = 8 + 76 = 84.
    pot->setPosition(kMargin + place % kColumns * kCell, kMargin + place / kColumns * kCell);
    pot->setButtonMode(true);
    const auto raise = [this, color](const char* what) {
        color_ = color;
        dispatchEvent(Event(what));
    };
    pot->listen("rollOver", this, [raise] { raise(COLOR_CHANGED); });
    pot->listen("click", this, [this, raise] {
        raise(COLOR_CONFIRMED);
        closeSwatch();
    });
}

void Swatch::closeSwatch() {
    // A drawer that is already shut raises no second event.
    if (!isOpen()) return;
    setVisible(false);
    dispatchEvent(Event(CLOSE_INITIATED));
}

}  // namespace zantalia

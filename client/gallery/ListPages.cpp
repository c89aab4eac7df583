#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/gallery/WidgetPages.h"
#include "client/model/Kcurrency.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/PageLinks.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteGridSelect.h"
#include "client/ui/SpriteListbox.h"
#include "client/ui/SpriteListboxLazy.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

const char* const kPlaces[] = {
    "Lantern Square", "The Slow Wheel",   "Pennywink Arcade", "Sideshow Tent", "Café Last Light", "Harbour Steps",
    "Moth Garden",    "The Quiet Cinema", "Rooftop Pool",     "Night Market",  "Comet Diner",     "Velvet Lounge"};

Ref<Sprite> listRow(const std::string& text, double width, double height, std::uint32_t color) {
    auto row = make<Sprite>();
    DrawUtils::fillRect(row->graphics(), 0, 0, width, height, color);
    auto label = TextHelper::addDialogText(*row, FS(text), 8, 0, Styles::textformatDialogText, Colors::Ink);
    Layr::alignY(Layr::Center, int(height / 2), {label});
    return row;
}

Ref<LazyimgDob> lazyRow(int number, int width) {
    return make<LazyimgDob>(number, width, 28, [width](LazyimgDob& cell) -> Ref<DisplayObject> {
        int number = cell.keyAs<int>();
        std::uint32_t color =
            cell.fSelected() ? Styles::colorInboxItemRollover
            : number % 2     ? Styles::colorInboxItemOdd
                             : Styles::colorInboxItemEven;
        return listRow(std::to_string(number + 1) + "  " + kPlaces[number % 12], width, 28, color);
    });
}

Ref<LazyimgDob> lazyTile(int number) {
    return make<LazyimgDob>(number, 60, 64, [](LazyimgDob& cell) -> Ref<DisplayObject> {
        static const char* const icons[] = {"Icon_Heart", "Icon_Member", "Icon_Gifting", "Icon_Friends", "Emote_Star",
                                            "Emote_Tea",  "Move_Wave",   "Nav_Game",     "UC_Inbox",     "UC_Album"};
        auto tile = make<Sprite>();
        DrawUtils::fillRoundRect(
            tile->graphics(), 2, 2, 56, 60, cell.fSelected() ? Colors::VioletLight : Colors::PlumLight, 9);
        auto icon = tile->addChild(ArtLibrary::create(icons[cell.keyAs<int>() % 10]));
        icon->setPosition(30, 32);
        return tile;
    });
}

}  // namespace

Ref<DisplayObject> buildListsPage() {
    auto page = make<Sprite>();
    auto put = [&](const Ref<Sprite>& widget, double x, double y) {
        widget->setPosition(x, y);
        page->addChild(widget);
    };
    auto lazy = make<SpriteListboxLazy>(260, 220);
    Lazyscroll::Cells rows;
    for (int i = 0; i < 500; ++i) rows.push_back(lazyRow(i, lazy->dxWidthInner()));
    lazy->addRange(rows);
    lazy->setLazyimgSelected(rows[2]);
    put(lazy, 20, 20);

    auto grid = make<SpriteListboxLazy>(
        260, 220,
        SpriteListboxLazy::Options{
            .crocoGrid = 4, .colorBackground = Colors::PlumDeep, .styScrollbar = StyScrollBar::Profile3ScrollBar()});
    Lazyscroll::Cells tiles;
    for (int i = 0; i < 60; ++i) tiles.push_back(lazyTile(i));
    grid->addRange(tiles);
    grid->setLazyimgSelected(tiles[5]);
    put(grid, 300, 20);

    auto across = make<SpriteListboxLazy>(
        390, 82, SpriteListboxLazy::Options{.fVert = false, .colorBackground = Colors::PlumDeep});
    tiles.clear();
    for (int i = 0; i < 30; ++i) tiles.push_back(lazyTile(i));
    across->addRange(tiles);
    put(across, 580, 20);

    auto box = make<SpriteListbox>(260, 180);
    for (const char* place : kPlaces) box->addItem(listRow(place, 244, 24, Colors::Paper));
    put(box, 20, 260);
    auto few = make<SpriteListbox>(260, 180, SpriteListbox::Options{.color = Colors::Paper, .roundedRadius = 12});
    for (int i = 0; i < 3; ++i) few->addItem(listRow(kPlaces[i], 260, 24, Colors::Paper));
    put(few, 300, 260);

    const ComboBoxStyles* const styles[] = {
        &ComboBoxStyles::ZT_Combo_Box(), &ComboBoxStyles::QV_Combo_Box(), &ComboBoxStyles::Combo_Clear()};
    for (int i = 0; i < 3; ++i) {
        auto combo = make<SpriteCombobox>(
            150, SpriteCombobox::Options{.fListAbove = i == 1, .heightMax = 200, .style = styles[i]});
        for (const char* place : kPlaces) combo->addTextItem(FS(place), place);
        combo->selectItem(i);
        put(combo, 580, 130 + 40 * i);
    }

    const SpriteGridSelect::Items colors = {
        Colors::Coral, Colors::Gold, Colors::Teal, Colors::Leaf, Colors::VioletLight, Colors::Rose};
    auto colours = make<SpriteGridSelect>(
        colors, 3, FS("Colour"), SpriteGridSelect::Items{Colors::Ink, Colors::Cream, Colors::Lilac});
    colours->select(Colors::Teal);
    put(colours, 760, 130);
    auto pages = make<PageLinks>(10);
    pages->update(true, 3, 120);
    DrawUtils::fillRoundRect(page->graphics(), 572, 274, pages->width() + 16, pages->height() + 12, Colors::Ink, 6);
    put(pages, 580, 280);
    const std::uint32_t ink = Kworld::current().fDazmora() ? 0xFFF7E6 : Colors::Ink;
    const TextFormat name = TextHelper::setFormat(14, Klocalefont::BOLD, ink);
    put(make<SpritePlayerName>(3, "Marlo", true, name), 580, 320);
    put(make<SpriteMoney>(12500, Kcurrency::Coin, 16, ink, true), 580, 350);
    put(make<SpriteMoney>(25, Kcurrency::Gem, 16, ink, true), 680, 350);
    put(make<SpriteTextBubble>(180, 40, FS("Good evening! Have you seen my ladder?"),
                               TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Ink), 30),
        580, 384);
    return page;
}

}  // namespace zantalia

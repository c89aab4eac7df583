#include "client/profile/collections/StageRow.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTileWidth = 132, kTileHeight = 140, kTop = 6, kBetween = 30, kMargin = 12;
static constexpr int kPictureBottom = 134;

static Ref<LocaleTextField> centred(Sprite& tile, const FString& text, double size, const char* font,
                                    std::uint32_t color, double y) {
    auto label = tile.addChild(TextHelper::buildDialogText(text, TextHelper::setFormat(size, font, color)));
    if (label->width() > kTileWidth - 8) label->setScale((kTileWidth - 8) / label->width());
    label->setPosition((kTileWidth - label->width()) / 2, y);
    return label;
}

static void addOwnedMark(Sprite& tile) {
    tile.addChild(ArtLibrary::create("Collection_Owned"))->setPosition(4, kTileHeight - 38);
}

Ref<Sprite> StageRow::coinsPerDay(const FString& before, int size) {
    const TextFormat format = TextHelper::setFormat(size, Klocalefont::BOLD, Colors::Gold);
    auto row = make<Sprite>();
    auto coin = ArtLibrary::create("Coin_Med");
    SpriteHelper::scaleToFit(*coin, size + 4, size + 4);
    Layr::listH(Layr::Left, 0,
                {TextHelper::buildDialogText(before, format), 2, coin, 2,
                 TextHelper::buildDialogText(LS("profile.rezuri.message_perday"), format)},
                row.get());
    for (const Ref<DisplayObject>& part : row->children()) SpriteHelper::centerYUsingImageBounds(*part, size / 2 + 4);
    return row;
}

// --- an outfit ---

static Ref<Sprite> makeCollection(const Coll& coll, const StageRow::Function& onTap) {
    auto tile = make<Sprite>();
    tile->setName(coll.name);
    tile->addChild(Asset::createObjectBox(kTileWidth, kTileHeight));
    const auto name = centred(*tile, FS(coll.name), 14, Klocalefont::BOLD, Colors::Cream, 2);
    const double below = name->y() + name->height() - 3;
    const int top = int(below + name->height() + 2);  // on phones all letters are larger
    tile->addChild(make<SpriteLoader>(kTileWidth - 12, kPictureBottom - top, Interface::imagePathOffset() + coll.url))
        ->setPosition(6, top);
    if (coll.fComplete()) {
        auto earns =
            tile->addChild(StageRow::coinsPerDay(FS(std::to_string(coll.ccoinPerDay)), int(TextHelper::legible(13))));
        earns->setPosition((kTileWidth - earns->width()) / 2, below);
        addOwnedMark(*tile);
        return tile;
    }
    centred(*tile, LS("profile.rezuri.message_complete", coll.citemOwned, coll.citemTotal), 13, Klocalefont::BOLD,
            Colors::GoldLight, below);
    if (!onTap) return tile;
    tile->setButtonMode(true);
    tile->setMouseChildren(false);
    SpriteHelper::addHighlightEventListeners(tile.get(), 1.25);
    TouchButtonHelper::addClickSound(tile.get());
    tile->listen("click", tile, [onTap, coll] { onTap(coll); });
    return tile;
}

// --- the prize ---

static Ref<Sprite> makeAward(const Stg& stage) {
    auto tile = make<Sprite>();
    tile->addChild(Asset::createObjectBox(kTileWidth, kTileHeight));
    const FString name = stage.fPlayerHasAward ? LS(stage.nameAward) : LS("profile.rezuri.stage_award", stage.level);
    const auto label = tile->addChild(TextHelper::buildCenteredLabel(
        TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Cream), name, kTileWidth - 8));
    label->setPosition(4, 4);
    if (!stage.fPlayerHasAward) {
        auto lock = tile->addChild(ArtLibrary::create("Icon_Lock"));
        lock->setScale(2);
        SpriteHelper::centerUsingImageBounds(*lock, kTileWidth / 2, kTileHeight / 2 + 8);
        return tile;
    }
    const int top = std::max(32, int(label->y() + label->height()));  // some names take two lines
    auto picture = tile->addChild(make<SpriteLoader>(
        kTileWidth - 40, kPictureBottom - top, Interface::imagePathOffset() + stage.urlAward + "/item.svg"));
    picture->setPosition(20, top);
    addOwnedMark(*tile);
    return tile;
}

StageRow::StageRow(const Stg& stage, int width, const Function& onTap) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, kHeight, Colors::Ink, 9, 0.35);
    DrawUtils::drawRoundRect(graphics(), 0.5, 0.5, width - 1, kHeight - 1, Colors::Lilac, 9, 0.3, 1);
    auto title = addChild(TextHelper::buildDialogText(
        LS("profile.rezuri.stage", stage.level), TextHelper::setFormat(18, Klocalefont::BOLD, Colors::Cream)));
    title->setPosition(kMargin + 4, (kHeight - title->height()) / 2);
    int x = 148;
    for (const Coll& coll : stage.rgcoll) {
        addChild(makeCollection(coll, onTap))->setPosition(x, kTop);
        x += kTileWidth + kBetween;
    }
    const int award = width - kTileWidth - kMargin, tip = award - 8, begin = award - 25, middle = kHeight / 2;
    Graphics& g = graphics();
    g.lineStyle(2, Colors::Gold);
    g.beginFill(Colors::Gold, 0.3);
    g.moveTo(begin, middle - 14);
    g.lineTo(tip, middle);
    g.lineTo(begin, middle + 14);
    g.lineTo(begin, middle - 14);
    g.endFill();
    g.noLine();
    addChild(makeAward(stage))->setPosition(award, kTop);
}

}  // namespace zantalia

#include "client/assets/ArtLibrary.h"
#include "client/gallery/WidgetPages.h"
#include "client/model/Kcurrency.h"
#include "client/ui/PageLinks.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/ShellButtonUtils.h"
#include "client/ui/SimpleTextButton2.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteGridSelect.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ZantaliaLoader2.h"

namespace zantalia {

using namespace runtime;

Ref<DisplayObject> buildShellPage() {
    auto page = make<Sprite>();
    auto put = [&]<class T>(const Ref<T>& widget, double x, double y) {
        widget->setPosition(x, y);
        page->addChild(widget);
        return widget;
    };
    // The shell's bars are plum.
    auto bar = Asset::createObjectBox(950, 60);
    put(bar, 20, 20);
    put(ShellButtonUtils::makeExpanderButton(), 40, 40);
    put(ShellButtonUtils::makeGroupBreakButton(), 80, 40);
    put(ShellButtonUtils::makeArrowButton(18, 12), 130, 44);
    put(ShellButtonUtils::makeActionButton(ArtLibrary::create("Move_Wave")), 170, 32);
    ShellButtonUtils::holdState(
        put(ShellButtonUtils::makeGroupBreakButton(), 230, 40).get(), ShellButtonBase::ST_STATE_DOWN);
    put(ShellButtonUtils::makeMiniProfileButton(ShellButtonUtils::art("Icon_Heart"), 0.7), 280, 34);
    put(ShellButtonUtils::makeMovesButton(ArtLibrary::create("Move_Bow")), 340, 36);
    const FString wave = FS("Wave");
    put(make<SpriteButtonIcon>(Kbutton::Standard(), nullptr, "Icon_Heart"), 400, 36);
    put(make<SpriteButtonIcon>(Kbutton::SmallClear(), nullptr, "Icon_Friends", &wave), 510, 36);
    put(make<SpriteMoney>(1500000, Kcurrency::Coin, 16, Colors::Gold, true), 620, 38);
    put(make<SpriteMoney>(1500000, Kcurrency::Gem, 16, Colors::Cream, true), 760, 38)->setFAbbreviate(true);
    put(make<SpritePlayerName>(0, "Marlo Quince", true, TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Cream)),
        840, 40);

    put(make<SpriteTextBubble>(
            160, 54, FS("Good evening! Mind the cat."), TextHelper::setFormat(14, Klocalefont::BOLD, 0), 58),
        40, 110);
    put(make<SpriteTextBubble>(
            175, 60, FS("The charm in your pocket glows when somebody near you holds its twin. Ask around."),
            TextHelper::setFormat(14, Klocalefont::NORMAL, 0), 140),
        240, 110);
    auto links = put(make<PageLinks>(10), 40, 260);
    links->update(true, 5, 240);
    put(make<PageLinks>(10), 40, 285)->update(false, 0, 24);

    const SpriteGridSelect::Items colors = {
        0xF7D9BD, 0xEFB790, 0xD08B5B, 0x8F5332, 0x5D3426, 0x7B4A32, 0xE0A23C, 0xB5402F};
    auto grid = make<SpriteGridSelect>(
        colors, 4, FS("Hair"), SpriteGridSelect::Items{Colors::Teal, Colors::Coral, Colors::VioletLight});
    grid->select(0x8F5332);
    put(grid, 450, 110);

    auto loader = put(make<ZantaliaLoader2>(), 780, 120);
    loader->setLevel(0.6, false);
    put(ButtonUtils::buildHyperlink(FS("Read the house rules"), nullptr, Styles::textformatHyperlinkLarge,
                                    Styles::textformatHyperlinkLargeOver, 0x0071BC, 0x0071BC),
        640, 170);
    put(ButtonUtils::buildHyperlink(
            FS("A link that is longer than its place"), nullptr, std::nullopt, std::nullopt, 0x0071BC, 0x0071BC, 120),
        640, 195);
    auto art = [](const char* name) { return ArtLibrary::create(name); };
    auto plain = put(
        make<SimpleTextButton2>(
            art("Standard_Btn_Default"), art("Standard_Btn_MouseOver"), art("Standard_Btn_MouseDown"), "Survey",
            TextHelper::setFormat(12, Klocalefont::BOLD, Colors::Cream)),
        640, 230);
    plain->setTextFormat(plain->label_->defaultTextFormat());
    put(ArtLibrary::create("VeskMeter"), 860, 200);
    page->listen("addedToStage", page, [] {
        ShellAddCoinsAnimation::start(
            {200, 560}, 40, 20000, ShellAddCoinsAnimation::kPathSine, 1, 120, 1, 0, Point{640, 50});
    });
    return page;
}

}  // namespace zantalia

#include "client/gallery/GpuPage.h"
#include "client/ui/Colors.h"

namespace zantalia {

using namespace runtime;

// --- texts ---

static Layr::List presetTexts(GpuPage& page, const std::vector<std::pair<const char*, KstyleText::Style>>& styles) {
    Layr::List all;
    for (const auto& [name, style] : styles) all.push_back(page.mkLabelString(name, style));
    return all;
}

void buildGpuTexts(GpuPage& page) {
    using K = KstyleText;
    page.addRow("Headlines", 110,
                presetTexts(page, {{"DialogHeader", K::DialogHeader()},
                                   {"DialogSubheader", K::DialogSubheader()},
                                   {"CalloutLarge", K::CalloutLarge()},
                                   {"CalloutMedium", K::CalloutMedium()}}));
    page.addRow(
        "Buttons", 240,
        presetTexts(page, {{"StandardButton", K::StandardButton()},
                           {"InteractiveText", K::InteractiveText()},
                           {"SmallButton", K::SmallButton()},
                           {"MenuListItem", K::MenuListItem()},
                           {"ListItem", K::ListItem()}}));
    page.addRow(
        "Body", 350,
        presetTexts(page, {{"BodyLarge", K::BodyLarge()},
                           {"BodyMedium", K::BodyMedium()},
                           {"BodySmall", K::BodySmall()},
                           {"TextLinkLarge", K::TextLinkLarge()},
                           {"TextEntryUp", K::TextEntryUp()},
                           {"TextEntryInput", K::TextEntryInput()}}));
    const auto shown = [&](const std::string& st, const StyleText& style, double width, double height) {
        auto label = page.mkLabelString(st, Ref<const StyleText>(&style), width, height);
        label->setFShowDebugLayoutRectangle(true);
        return label;
    };
    const auto body = [] { return K::BodyMedium()->clone(); };
    const std::string lamps = "The lamps are lit, the square fills up";
    page.addRow(
        "Fits its box", 560,
        {shown("as it is", *body().finish(), 380, 200), shown("in the middle", *body().centerXY().finish(), 380, 200),
         shown("at the end", *body().kalignX(Kalign::Right).kalignY(Kalign::Bottom).finish(), 380, 200),
         shown(lamps, *body().centerXY().ktextfit(Ktextfit::WordWrap).finish(), 460, 200),
         shown(lamps, *body().centerXY().ktextfit(Ktextfit::Shrink).finish(), 460, 200)});
    page.addRow("Languages", 770,
                {page.mkLabel("مرحبا بالجميع", K::BodyLarge()), page.mkLabel("こんばんは、みなさん", K::BodyLarge()),
                 page.mkLabel("Καλησπέρα", K::BodyLarge()), page.mkLabel("Party 🎉 at nine", K::BodyLarge())});
    page.addRow("Passwords, capitals", 890,
                {page.mkLabel("secret", body().fShowAsPassword(true).finish()),
                 page.mkLabel("capitals, straße", body().fAllCaps(true).finish()),
                 page.mkLabelNumber(1234567.8, K::BigMoney()->clone().numformat(Knumformat::Integer).finish()),
                 page.mkLabelNumber(0.25, K::BigMoney())});
    const auto ink = K::T1()->clone().color(Colors::Ink).numformat(Knumformat::Integer);
    page.addRow(
        "Money", 1070,
        {page.mkLabelCoin(12500, BuilderStyleText(ink).size(40).finish()),
         page.mkLabelCoin(12500, BuilderStyleText(ink).finish()),
         page.mkLabelCoin(12500, BuilderStyleText(ink).size(90).finish()),
         page.mkLabelGem(48, BuilderStyleText(ink).finish()),
         page.mkLabelGem(48, BuilderStyleText(ink).size(160).finish())});
    page.addRow(
        "With icons", 1320,
        {page.mkLabelIcon(TxShared::Icons.lock, "Members only", K::BodyLarge(), -1, -1, 20),
         page.mkLabelIcon(TxShared::Icons.clover_large, "Above", K::BodyLarge(), -1, -1, 10, true),
         page.mkLabelIconNumber(TxShared::Icons.score_large, 2048, K::H2(), -1, -1, 20),
         page.mkLabelIcon(TxShared::Icons.vip_icon, "Made smaller to fit", body().centerY().finish(), 360, 100, 10)});
    Ktypeface::loadBatch(
        &page, {&Ktypeface::AllerBold, &Ktypeface::AllerRegular, &Ktypeface::CurseCasual, &Ktypeface::Verveine},
        {&page, [&page] {
             page.addRow(
                 "Raster fonts", 1560,
                 {page.mkLabelStringRS("DialogSubheader", K::DialogSubheader()),
                  page.mkLabelStringRS("MenuListItem", K::MenuListItem()),
                  page.mkLabelStringRS("BodyLarge", K::BodyLarge()),
                  page.mkLabelStringRS("CalloutLarge", K::CalloutLarge()),
                  page.mkLabelStringRS("こんばんは", K::BodyLarge())});
         }});
}

// --- buttons ---

static constexpr Kbuttonstate kButtonStates[] = {
    Kbuttonstate::Up, Kbuttonstate::Over, Kbuttonstate::Down, Kbuttonstate::Disabled};

template <class Textures>
static BuilderStyleButtonTx keyStyle(const Textures& textures) {
    return StyleButtonTx::build()
        .txnameUp(textures.up)
        .txnameOver(textures.over)
        .txnameDown(textures.down)
        .slice(make<Slice9>(40, 40, 40, 40))
        .margins(50, 30, 50, 43)
        .widthMin(300)
        .centerXY()
        .pctMouseZoom(0.05)
        .styleText(KstyleText::StandardButton()->clone().centerXY().numformat(Knumformat::Integer).finish());
}

template <class Make>
static void addStates(GpuPage& page, const char* title, double y, Make make) {
    Layr::List row;
    for (Kbuttonstate state : kButtonStates) {
        auto button = make();
        button->setKbuttonstate(state);
        row.push_back(button);
    }
    page.addRow(title, y, row);
}

void buildGpuButtons(GpuPage& page) {
    constexpr auto& textures = TxShared::Ui.Buttons;
    addStates(page, "Text", 110, [&] { return page.mkButtonText(keyStyle(textures.Primary).finish(), "Go there"); });
    addStates(
        page, "Wide", 290, [&] { return page.mkButtonText(keyStyle(textures.Secondary).finish(), "Not now", 620); });
    addStates(page, "Icon and number", 470, [&] {
        return page.mkButtonIconNumber(
            keyStyle(textures.Buy).duIconSpacing(10).finish(), TxShared::Icons.coin_medium, 2500);
    });
    addStates(page, "Icon and text", 650, [&] {
        return page.mkButtonIconText(
            keyStyle(textures.Clear).duIconSpacing(16).finish(), TxShared::Icons.lock, "Members");
    });
    const auto colors =
        StyleButtonColors::build()
            .colorUp(Colors::PlumLight)
            .colorOver(Colors::Violet)
            .colorDown(Colors::PlumDeep)
            .margins(40, 20, 40, 20)
            .styleText(KstyleText::MenuListItem()->clone().color(Colors::Cream).finish())
            .finish();
    addStates(page, "Colours", 820, [&] { return page.mkButtonText(colors, "A line of a list"); });

    // A click keeps them pressed.
    const auto toggle = [&](const Ref<Button>& button, bool fSelected) {
        button->triggers()->add(Button::trig_clicked, &page, [](Button& b) { b.setFSelected(!b.fSelected()); });
        button->setFSelected(fSelected);
        return button;
    };
    const auto lit =
        keyStyle(textures.Primary).styleText(KstyleText::B1()->clone().color(Colors::GoldLight).finish()).finish();
    const auto keeps = keyStyle(textures.Secondary).styleSelected(lit).finish();
    auto lamp = page.mkButton(keeps, page.mkImage(TxShared::Emoticons.deadpan, 80, 80));
    lamp->setContentForState(Kbuttonstate::Over, false, page.mkImage(TxShared::Emoticons.surprise, 80, 80));
    lamp->setContentForState(Kbuttonstate::Up, true, page.mkImage(TxShared::Emoticons.laugh, 80, 80));
    auto awake = page.mkButton(keeps, page.mkImage(TxShared::Emoticons.deadpan, 80, 80));
    awake->setContentForState(Kbuttonstate::Up, true, page.mkImage(TxShared::Emoticons.laugh, 80, 80));
    page.addRow("Stay selected", 990,
                {toggle(page.mkButtonText(keeps, "Lamps"), false), toggle(page.mkButtonText(keeps, "Lamps"), true),
                 toggle(lamp, false), toggle(awake, true)});
    page.addRow(
        "Pictures", 1180,
        {page.mkButtonTx(textures.Close.up, textures.Close.over, textures.Close.down),
         page.mkButtonTx(textures.Back.up, textures.Back.over, textures.Back.down),
         page.mkButtonIcon(
             keyStyle(textures.Secondary).margins(30, 20, 30, 34).widthMin(-1).finish(), TxShared::Icons.clover_medium),
         page.mkButtonIconText(keyStyle(textures.Secondary).fVertLayout(true).margins(40, 20, 40, 40).finish(),
                               TxShared::Icons.score_medium, "Scores")});

    const auto framed = [&](const Kalign& kalignX, const Kalign& kalignY, bool fScale) {
        return make<SpriteContentContainer>(
            page.mkSlice9(TxShared::Ui.Dialogs.Standard.grooved_window, make<Slice9>(50, 50, 50, 50)),
            page.mkImage(TxShared::Icons.gem_large), 420, 260, SpriteContentContainer::Margins{30, 24, 30, 30}, fScale,
            kalignX, kalignY);
    };
    page.addRow("Containers", 1460,
                {framed(Kalign::Left, Kalign::Top, false), framed(Kalign::Center, Kalign::Center, false),
                 framed(Kalign::Right, Kalign::Bottom, false), framed(Kalign::Center, Kalign::Center, true)});
    page.addRow("Bars", 1700,
                {page.mkSlice3(TxShared::Ui.Dropdown.up, make<Slice3>(30, 160), 420),
                 page.mkSlice3(TxShared::Ui.Dropdown.up, make<Slice3>(30, 160), 900),
                 page.mkSlice3(TxShared::Ui.Dropdown.up, make<Slice3>(30, 160), 420, -1, true)});
}

// --- marks and figures ---

template <class Textures>
static Ref<const StyleCheckbox> markStyle(const Textures& textures) {
    const auto selected = StyleButtonTx::build().txnameUp(textures.selected).txnameOver(textures.selected_over);
    const auto button = StyleButtonTx::build().txnameUp(textures.up).txnameOver(textures.over);
    return StyleCheckbox::build()
        .styleButton(BuilderStyleButtonTx(button).styleSelected(selected.finish()).finish())
        .styleText(KstyleText::BodyLarge())
        .finish();
}

void buildGpuFigures(GpuPage& page) {
    const auto checkbox = markStyle(TxShared::Ui.Checkbox), radio = markStyle(TxShared::Ui.Radio);
    auto disabled = page.mkCheckbox(checkbox, "Disabled", true);
    disabled->setFEnabled(false);
    page.addRow("Check boxes", 120,
                {page.mkCheckbox(checkbox, "Lamps on"), page.mkCheckbox(checkbox, "Music", true), disabled,
                 page.mkCheckbox(checkbox)},
                80);
    // One of them is chosen.
    auto radios = std::make_shared<std::vector<runtime::Weak<Radio>>>();
    Layr::List row;
    for (const char* name : {"Plaza", "Harbour", "Orchard"}) {
        auto one = page.mkRadio(radio, name, name, {&page, [radios](Radio& chosen) {
                                                        for (const auto& other : *radios) {
                                                            if (chosen.fSelected() && other && other != &chosen)
                                                                other->setFSelected(false);
                                                        }
                                                    }});
        radios->emplace_back(one);
        row.push_back(one);
    }
    radios->front()->setFSelected(true);
    page.addRow("Radio buttons", 260, row, 80);

    const auto mascot = StyleMascot::build().txname(TxShared::Mascots.veviv_009).mouth(424, 358);
    auto speaks = page.addChild(page.mkMascot(mascot.finish()));
    speaks->setPosition(560, 800);
    speaks->setSpeech("Good evening! The lamps are lit, and somebody kept a seat for you.", 190, 0);
    auto answers = page.addChild(page.mkMascot(mascot.finish(), 0.8, true));
    answers->setPosition(2750, 1100);
    answers->setSpeech("How nice!", -150, 0);
}

}  // namespace zantalia

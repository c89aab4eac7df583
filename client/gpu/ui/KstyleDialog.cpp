/*
 * Puts together two dialog styles, each built once and shared from then on. Standard draws on the
 * textures of TxShared and brings styles for text inputs, dropdowns and scrollbars; SystemNotice
 * works with plain colours and sets just a background, margins, a title and two buttons. Small
 * helpers build the parts, and bottomButton gives the confirm and cancel buttons of both dialogs
 * the same text style, margins and least width.
 */
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/ui/Slice.h"
#include "client/gpu/ui/StyleButton.h"
#include "client/gpu/ui/StyleDialog.h"
#include "client/gpu/ui/StyleDropdown.h"
#include "client/gpu/ui/StyleScrollbar.h"
#include "client/gpu/ui/StyleText.h"
#include "client/gpu/ui/StyleTextinput.h"

namespace zantalia {

using runtime::make;

namespace {

// A reference to the constant, not a copy; being constexpr, it is bound before any code runs.
constexpr auto& kButtons = TxShared::Ui.Buttons;

// The builder comes back unfinished and in its own type, so that callers can go on with what their
// kind needs: slice for the textured one, heightDefault for the coloured one.
template <class Builder>
Builder bottomButton(Builder builder) {
    builder.styleText(KstyleText::StandardButton()->clone().centerXY().numformat(Knumformat::Integer).finish());
    builder.margins(50, 43, 50, 43);
    builder.widthMin(400);
    builder.centerXY();
    return builder;
}

// Takes any texture set that has up, over and down. The builder is passed by value, so a caller
// can hand in the same const one for several buttons.
template <class Textures>
Ref<const StyleButton> texturedButton(BuilderStyleButtonTx builder, const Textures& textures) {
    return builder.txnameUp(textures.up).txnameOver(textures.over).txnameDown(textures.down).finish();
}

Ref<const StyleTextinput> standardTextinput() {
    auto box =
        StyleButtonTx::build()
            .txnameUp(kButtons.Textbox.up)
            .slice(make<Slice9>(32, 32, 32, 32))
            .widthMin(200)
            .heightDefault(100)
            .marginLeft(40)
            .marginTop(10)
            .marginRight(40)
            .ksoundClick(nullptr)
            .finish();
    // Text and prompt differ only in colour, black against mid-grey, so the prompt stands where
    // the typed text will.
    auto text = KstyleText::BodyMedium()->clone().centerY().ktextfit(Ktextfit::None).color(0);
    auto prompt = KstyleText::BodyMedium()->clone().centerY().ktextfit(Ktextfit::None).color(0x808080);
    return StyleTextinput::build().styleButton(box).styleText(text.finish()).styleTextPrompt(prompt.finish()).finish();
}

Ref<const StyleDropdown> standardDropdown() {
    auto button =
        StyleButtonTx::build()
            .marginLeft(20)
            .slice(make<Slice3>(30, 160, true))
            .styleText(KstyleText::DropDownItem()->clone().centerY().finish());
    // An alpha of 0 hides the fill, so the value shows as text alone.
    auto value = StyleButtonColors::build().alphaUp(0).styleText(KstyleText::DropDownItem()).finish();
    return StyleDropdown::build()
        .styleButton(texturedButton(button, TxShared::Ui.Dropdown))
        .styleValue(value)
        .colorListBackground(0x808080)
        .finish();
}

// The vertical bar is drawn from textures, the horizontal one from half-transparent colours. Both
// thumbs stop shrinking at 120 along their direction: heightMin for the vertical one, widthMin for
// the horizontal one.
Ref<const StyleScrollbar> standardScrollbar() {
    constexpr auto& textures = TxShared::Ui.Scrollbar;
    return StyleScrollbar::build()
        .styleGutterVert(StyleButtonTx::build().txnameUp(textures.gutter_up).marginTop(8).marginBottom(8).finish())
        .styleThumbVert(
            StyleButtonTx::build()
                .txnameUp(textures.thumb_up)
                .txnameOver(textures.thumb_over)
                .txnameDown(textures.thumb_down)
                .heightMin(120)
                .slice(make<Slice3>(40, 40, false))
                .finish())
        .styleGutterHorz(
            StyleButtonColors::build()
                .colorUp(0x800000)
                .alphaUp(0.5)
                .heightDefault(40)
                .marginLeft(10)
                .marginRight(10)
                .finish())
        .styleThumbHorz(
            StyleButtonColors::build()
                .colorUp(0x008000)
                .colorOver(0x00DD00)
                .alphaUp(0.5)
                .heightDefault(40)
                .widthMin(120)
                .finish())
        .finish();
}

Ref<const StyleDialog> standardDialog() {
    // Shared by confirm, cancel, buy and clear, which differ only in their textures.
    const auto bottom = bottomButton(StyleButtonTx::build()).slice(make<Slice9>(40, 40, 40, 40));
    const auto help = StyleButtonTx::build().widthDefault(160).heightDefault(140).styleText(
        KstyleText::StandardButton()->clone().color(0).centerXY().finish());
    // Kept in a variable because it is used twice: as it is, and as a clone that differs only in
    // fDropUp.
    const Ref<const StyleDropdown> dropdown = standardDropdown();
    return StyleDialog::build()
        .txnameBackground(TxShared::Ui.Dialogs.Standard.background)
        .sliceBackground(make<Slice9>(40, 40, 40, 40))
        .margins(80, 300, 80, 80, 80, 300)
        .styleTitle(KstyleText::DialogHeader())
        .txnameHighlight(TxShared::Ui.Dialogs.Standard.header_highlight)
        .styleButtonClose(texturedButton(StyleButtonTx::build(), kButtons.Close))
        .dxCloseButton(25)
        .dyCloseButton(-40)
        .styleButtonHelp(texturedButton(help, kButtons.Help))
        .dxHelpButton(40)
        .styleButtonBack(texturedButton(StyleButtonTx::build(), kButtons.Back))
        .dxBackButton(40)
        .styleButtonConfirm(texturedButton(bottom, kButtons.Primary))
        .styleButtonCancel(texturedButton(bottom, kButtons.Secondary))
        .styleButtonBuy(texturedButton(bottom, kButtons.Buy))
        .styleButtonClear(texturedButton(bottom, kButtons.Clear))
        .styleTextinput(standardTextinput())
        .styleDropdown(dropdown)
        .styleDropdownUp(dropdown->clone().fDropUp(true).finish())
        .styleScrollbar(standardScrollbar())
        .finish();
}

// Names no texture of TxShared. Confirm and cancel each start from a copy of the same const
// builder and differ only in their up and over colours.
Ref<const StyleDialog> systemNotice() {
    const auto bottom = bottomButton(StyleButtonColors::build()).heightDefault(140);
    return StyleDialog::build()
        .colorBackground(0xBBBBBB)
        .margins(80, 300, 80, 80, 80, 300)
        .styleTitle(KstyleText::DialogHeader())
        .styleButtonConfirm(BuilderStyleButtonColors(bottom).colorUp(0xF06000).colorOver(0xFF6F10).finish())
        .styleButtonCancel(BuilderStyleButtonColors(bottom).colorUp(0x808080).colorOver(0x909090).finish())
        .finish();
}

}  // namespace

// A style that could not be made is tried anew at the next call.
const Ref<const StyleDialog>& KstyleDialog::Standard() {
    // Built at the first call and not during static initialization, when the text styles it uses
    // might not be set up yet.
    static const Ref<const StyleDialog> style = standardDialog();
    return style;
}

const Ref<const StyleDialog>& KstyleDialog::SystemNotice() {
    static const Ref<const StyleDialog> style = systemNotice();
    return style;
}

}  // namespace zantalia

/*
 * Keeps the settings of a dialog in one shared object, together with the styles of the buttons,
 * inputs, dropdowns and scroll bars in it. A chain begins with build(), or with clone() on a
 * finished style, changes the builder's own copy through setters that return the builder, and ends
 * with finish(), which copies the result into a new StyleDialog behind a Ref to const. Nothing is
 * checked or filled in on the way: a field that was not set keeps its default from here, and a
 * style that was not set stays empty.
 */
#pragma once
#include <string>

#include "client/gpu/ui/StyleBuilder.h"

namespace zantalia {

using runtime::Ref;

// Named ahead because build() and clone() return it, while the builder holds a StyleDialog by
// value and so can only be defined after that class.
class BuilderStyleDialog;
// The names are enough to declare the Refs below. Code that reads the fields of such a style has
// to include its header itself.
class Slice9;
class StyleButton;
class StyleDropdown;
class StyleScrollbar;
class StyleText;
class StyleTextinput;

// The look of dialogs, and of the widgets that their content is made of. Lengths are in the space of the GPU side.
class StyleDialog : public runtime::Shared {
public:
    // Public because the builder copies when it begins and again in finish(). Only the Refs are
    // copied, so a clone shares its button and text styles with its source; they are const, so
    // neither can change them for the other.
    StyleDialog(const StyleDialog&);
    ~StyleDialog() override;

    std::string txnameAtlas;  // whose textures the dialog takes
    // Of one side; the totals below count both.
    double dxFrameThickness = 0, dyFrameThickness = 0;
    double marginLeft = 0, marginTop = 0, marginTopNoHeader = 0, marginRight = 0;
    double marginBottom = 0, marginBottomButtons = 0;
    std::string txnameBackground;  // none: a plain colour
    std::uint32_t colorBackground = 0xFFFFFF;
    Ref<const Slice9> sliceBackground;
    Ref<const StyleText> styleTitle;
    std::string txnameHighlight;
    Ref<const StyleButton> styleButtonClose;      // none: a dialog without a close button
    double dxCloseButton = 0, dyCloseButton = 0;  // from the corner, outwards and down
    Ref<const StyleButton> styleButtonHelp;
    double dxHelpButton = 40;
    Ref<const StyleButton> styleButtonBack;
    double dxBackButton = 40;
    Ref<const StyleButton> styleButtonConfirm, styleButtonCancel, styleButtonBuy, styleButtonClear;
    double dxBottomButtonSpacing = 40;
    // None of these stands in for another here: setting styleTextinput leaves the multiline and
    // read-only styles empty. The same goes for the two dropdown styles.
    Ref<const StyleTextinput> styleTextinput, styleTextinputMultiline, styleTextinputReadonly;
    Ref<const StyleDropdown> styleDropdown, styleDropdownUp;
    Ref<const StyleScrollbar> styleScrollbar;

    // A thickness of 30 on each side gives 60.
    double dxFrameThicknessTotal() const { return 2 * dxFrameThickness; }
    double dyFrameThicknessTotal() const { return 2 * dyFrameThickness; }
    // Looked up by txnameBackground at each call and not stored, so a clone with another texture
    // reports the size of that one.
    double widthBackground() const;  // of the texture
    double heightBackground() const;

    static BuilderStyleDialog build();
    BuilderStyleDialog clone() const;

private:
    // Private, so that a new style begins in build(); finish() gets by with the public copy
    // constructor.
    StyleDialog();
};

// finish() copies style_, so the builder can go on afterwards, and later changes do not reach the
// styles it has already given out.
class BuilderStyleDialog : public StyleBuilder<BuilderStyleDialog, StyleDialog> {
public:
    using StyleBuilder::StyleBuilder;

    using Button = Ref<const StyleButton>;
    BuilderStyleDialog& txnameAtlas(const std::string& txname) { return set(style_.txnameAtlas, txname); }
    // The only setter for margins, so a clone that changes one has to pass the other five again.
    // They are all doubles, and the compiler does not notice a swap: the top margin without a
    // header comes before the right one.
    BuilderStyleDialog& margins(double marginLeft, double marginTop, double marginTopNoHeader, double marginRight,
                                double marginBottom, double marginBottomButtons);
    BuilderStyleDialog& txnameBackground(const std::string& txname) { return set(style_.txnameBackground, txname); }
    BuilderStyleDialog& colorBackground(std::uint32_t color) { return set(style_.colorBackground, color); }
    BuilderStyleDialog& sliceBackground(const Ref<const Slice9>& slice) { return set(style_.sliceBackground, slice); }
    BuilderStyleDialog& styleTitle(const Ref<const StyleText>& style) { return set(style_.styleTitle, style); }
    BuilderStyleDialog& txnameHighlight(const std::string& txname) { return set(style_.txnameHighlight, txname); }
    BuilderStyleDialog& styleButtonClose(const Button& style) { return set(style_.styleButtonClose, style); }
    BuilderStyleDialog& dxCloseButton(double dx) { return set(style_.dxCloseButton, dx); }
    BuilderStyleDialog& dyCloseButton(double dy) { return set(style_.dyCloseButton, dy); }
    BuilderStyleDialog& styleButtonHelp(const Button& style) { return set(style_.styleButtonHelp, style); }
    BuilderStyleDialog& dxHelpButton(double dx) { return set(style_.dxHelpButton, dx); }
    BuilderStyleDialog& styleButtonBack(const Button& style) { return set(style_.styleButtonBack, style); }
    BuilderStyleDialog& dxBackButton(double dx) { return set(style_.dxBackButton, dx); }
    BuilderStyleDialog& styleButtonConfirm(const Button& style) { return set(style_.styleButtonConfirm, style); }
    BuilderStyleDialog& styleButtonCancel(const Button& style) { return set(style_.styleButtonCancel, style); }
    BuilderStyleDialog& styleButtonBuy(const Button& style) { return set(style_.styleButtonBuy, style); }
    BuilderStyleDialog& styleButtonClear(const Button& style) { return set(style_.styleButtonClear, style); }
    BuilderStyleDialog& dxBottomButtonSpacing(double dx) { return set(style_.dxBottomButtonSpacing, dx); }
    BuilderStyleDialog& styleTextinput(const Ref<const StyleTextinput>& style) {
        return set(style_.styleTextinput, style);
    }
    BuilderStyleDialog& styleTextinputMultiline(const Ref<const StyleTextinput>& style) {
        return set(style_.styleTextinputMultiline, style);
    }
    BuilderStyleDialog& styleTextinputReadonly(const Ref<const StyleTextinput>& style) {
        return set(style_.styleTextinputReadonly, style);
    }
    BuilderStyleDialog& styleDropdown(const Ref<const StyleDropdown>& style) {
        return set(style_.styleDropdown, style);
    }
    BuilderStyleDialog& styleDropdownUp(const Ref<const StyleDropdown>& style) {
        return set(style_.styleDropdownUp, style);
    }
    BuilderStyleDialog& styleScrollbar(const Ref<const StyleScrollbar>& style) {
        return set(style_.styleScrollbar, style);
    }
};

// The looks that the program uses, made when they are first asked for.
class KstyleDialog {
public:
    // Callers share one const object; a variant begins with `KstyleDialog::Standard()->clone()`.
    static const Ref<const StyleDialog>& Standard();  // needs the list of the shared textures
    static const Ref<const StyleDialog>& SystemNotice();
};

}  // namespace zantalia

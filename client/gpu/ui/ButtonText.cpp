/*
 * Builds buttons around a label, an icon, or an icon with a text or number. Each public
 * constructor makes the part that must exist before the base, a label or a Txman, and delegates to
 * a private one, which can both use it for Button's content and keep it as a member. Room for the
 * content is the button's size less the margins, with -1 passed on where the size is left open. A
 * new text goes to the label first and then through contentResized, which places the content
 * again.
 */
#include "client/gpu/ui/ButtonText.h"

#include "client/core/helpers/Assert.h"

namespace zantalia {

using namespace runtime;

// Where the check returns despite a missing text style, the standard one for buttons steps in.
static const Ref<const StyleText>& neededStyleText(const StyleButton& style) {
    Assert::check(bool(style.styleText), "StyleButton.styleText must be specified for buttons containing text.");
    return style.styleText ? style.styleText : KstyleText::StandardButton();
}

// The room between the margins, or none where the button takes the size of its text.
static double roomAcross(const StyleButton& style, double width) {
    // Width 100 with margins of 8 and 8 leaves 84. Width 10 gives 0 and not -6, since a negative
    // result would mean an open size.
    return width < 0 ? -1 : std::max(0.0, width - style.marginLeft - style.marginRight);
}

// The same downwards: a negative height stays open, and margins larger than the height leave 0.
static double roomDown(const StyleButton& style, double height) {
    return height < 0 ? -1 : std::max(0.0, height - style.marginTop - style.marginBottom);
}

// --- text ---

ButtonText::ButtonText(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const FString& st, double width,
                       double height, const Function& onClick, bool fPreferRasterFont)
    : ButtonText(make<Label>(autocleaner, st, neededStyleText(*style), roomAcross(*style, width),
                             roomDown(*style, height), fPreferRasterFont),
                 autocleaner, style, width < 0 && st.toString().empty() ? style->widthMin : width,
                 height < 0 && st.toString().empty() ? style->heightDefault : height, onClick) {}

// The base is built before label_, so the label has to arrive finished as a parameter.
ButtonText::ButtonText(const Ref<Label>& label, Autocleaner* autocleaner, const Ref<const StyleButton>& style,
                       double width, double height, const Function& onClick)
    : Button(autocleaner, style, label, width, height, onClick), label_(label) {}

// Both labels get the text, whichever is shown, so that a change of selection never brings back an
// old one.
void ButtonText::setSt(const FString& st) {
    label_->setSt(st);
    if (labelSelected_) labelSelected_->setSt(st);
    contentResized();
}

// The second label is made at the first selection, and just where the selected style brings a text
// style that differs. Otherwise label_ stays in use for both.
void ButtonText::setFSelected(bool fSelected) {
    const Ref<const StyleButton>& styleSelected = style()->styleSelected;
    if (fSelected && !labelSelected_ && styleSelected && styleSelected->styleText &&
        !styleSelected->styleText->compare(*label_->styleText())) {
        // Takes over the layout of label_: a fixed width of 84 stays 84, an automatic one is
        // passed on as -1.
        labelSelected_ = make<Label>(
            autocleaner(), st(), styleSelected->styleText, label_->fAutosizeWidth ? -1 : label_->widthLayout(),
            label_->fAutosizeHeight ? -1 : label_->heightLayout());
        // Registered before the base switches over, so that Button::setFSelected finds it. Up is
        // enough, as the other states fall back on it.
        setContentForState(Kbuttonstate::Up, true, labelSelected_);
    }
    Button::setFSelected(fSelected);
}

// One label at most is the content at a time, so each is disposed by itself.
void ButtonText::dispose() {
    Button::dispose();
    label_->dispose();
    if (labelSelected_) labelSelected_->dispose();
}

// --- icon ---

ButtonIcon::ButtonIcon(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const std::string& txnameIcon,
                       double width, double height, const Function& onClick)
    : ButtonIcon(make<Txman>(autocleaner), autocleaner, style, txnameIcon, width, height, onClick) {}

// The image is created from txman while the base is being built, before txman_ is set.
ButtonIcon::ButtonIcon(const Ref<Txman>& txman, Autocleaner* autocleaner, const Ref<const StyleButton>& style,
                       const std::string& txnameIcon, double width, double height, const Function& onClick)
    : Button(autocleaner, style, txman->createImage(txnameIcon), width, height, onClick), txman_(txman) {}

// The Txman goes last, after the button that shows its picture.
void ButtonIcon::dispose() {
    Button::dispose();
    txman_->dispose();
}

// --- icon and text ---

ButtonIconText::ButtonIconText(Autocleaner* autocleaner, const Ref<const StyleButton>& style,
                               const std::string& txnameIcon, const FString& st, double width, double height,
                               const Function& onClick, bool fPreferRasterFont)
    : ButtonIconText(
          make<Txman>(autocleaner), autocleaner, style, txnameIcon, st, width, height, onClick, fPreferRasterFont) {}

// The label is held to the room between the margins where the style scales content to fit.
// Otherwise it gets -1 both ways and takes its own size. label_ is read back from dobContent(),
// which works because the base is complete by then.
ButtonIconText::ButtonIconText(const Ref<Txman>& txman, Autocleaner* autocleaner, const Ref<const StyleButton>& style,
                               const std::string& txnameIcon, const FString& st, double width, double height,
                               const Function& onClick, bool fPreferRasterFont)
    : Button(autocleaner, style,
             make<LabelIcon>(autocleaner, *txman, txnameIcon, st, neededStyleText(*style),
                             style->fScaleContentToFit ? roomAcross(*style, width) : -1,
                             style->fScaleContentToFit ? roomDown(*style, height) : -1, style->duIconSpacing,
                             style->fVertLayout, fPreferRasterFont),
             width, height, onClick),
      txman_(txman),
      label_(as<LabelIcon>(dobContent())) {}

// The label's size may change with its text, so the content is placed again.
void ButtonIconText::setSt(const FString& st) {
    label_->setSt(st);
    contentResized();
}

void ButtonIconText::dispose() {
    Button::dispose();
    label_->dispose();
    txman_->dispose();
}

// --- icon and number ---

ButtonIconNumber::ButtonIconNumber(
    Autocleaner* autocleaner, const Ref<const StyleButton>& style, const std::string& txnameIcon, double value,
    double width, double height, const Function& onClick, bool fPreferRasterFont)
    : ButtonIconNumber(
          make<Txman>(autocleaner), autocleaner, style, txnameIcon, value, width, height, onClick, fPreferRasterFont) {}

// Room is handed out as for icon and text. The number label is not kept as a member: the value is
// given once, here.
ButtonIconNumber::ButtonIconNumber(const Ref<Txman>& txman, Autocleaner* autocleaner,
                                   const Ref<const StyleButton>& style, const std::string& txnameIcon, double value,
                                   double width, double height, const Function& onClick, bool fPreferRasterFont)
    : Button(autocleaner, style,
             make<LabelIconNumber>(autocleaner, *txman, txnameIcon, value, neededStyleText(*style),
                                   style->fScaleContentToFit ? roomAcross(*style, width) : -1,
                                   style->fScaleContentToFit ? roomDown(*style, height) : -1, style->duIconSpacing,
                                   style->fVertLayout, fPreferRasterFont),
             width, height, onClick),
      txman_(txman) {}

void ButtonIconNumber::dispose() {
    Button::dispose();
    txman_->dispose();
}

}  // namespace zantalia

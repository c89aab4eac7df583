/*
 * Makes the labels, buttons, inputs, pictures and tweeners that a sprite puts on itself, so that
 * calling code gives just what differs from one to the next. The methods fill in the sprite's own
 * autocleaner() and, where the constructor takes it, its txman(), then hand the new object back
 * without adding it as a child. Most are a single constructor call, in which the order of the
 * arguments is what matters; mkButtonTx() and the slice methods build something in between. The
 * methods ending in RS differ from their namesakes by a last argument of true.
 */
#include "client/gpu/ui/SpriteX.h"

#include <stdexcept>

#include "client/core/text/HelperNumber.h"
#include "client/gpu/ui/Checkbox.h"
#include "client/gpu/ui/Dropdown.h"
#include "client/gpu/ui/SpriteMascot.h"
#include "client/gpu/ui/SpriteSlice.h"
#include "client/gpu/ui/Textinput.h"

namespace zantalia {

using namespace runtime;

void SpriteXAbstract::waitForAllTextureAssetsToLoad(const Callback<void(SpriteXAbstract&)>& callback) {
    // The callback is copied into the lambda, so the caller's own may end before the textures have
    // come. The sprite is captured as a plain pointer, which doesn't keep it alive; it is also
    // named as the owner in front of the lambda.
    txman().waitForChildrenToLoad({this, [this, callback] { callback(*this); }});
}

void SpriteX::dispose() {
    SpriteXAbstract::dispose();
    // Comes after the base class has disposed of its part. A subclass that overrides dispose() has
    // to call this one, or the place is never left.
    place_.leave();
}

// --- labels ---

Ref<Label> ShortcutLabels::mkLabel(const FString& st, Style styleText, double widthLayout, double heightLayout) {
    // Layout sizes are passed on unchanged here and in the other label methods; what they mean is
    // decided by the label.
    return make<Label>(autocleaner(), st, styleText, widthLayout, heightLayout);
}

Ref<Label> ShortcutLabels::mkLabelRS(const FString& st, Style styleText, double widthLayout, double heightLayout) {
    // Keep this call in step with mkLabel(): the two should differ in nothing but the last
    // argument.
    return make<Label>(autocleaner(), st, styleText, widthLayout, heightLayout, true);
}

Ref<LabelIcon> ShortcutLabels::mkLabelIcon(
    const std::string& txnameIcon, const FString& st, Style styleText, double widthLayout, double heightLayout,
    double duIconSpacing, bool fVertLayout) {
    // The icon is given by its texture name, so the label needs the texture manager as well as the
    // autocleaner. fVertLayout comes after the spacing; as bool and double convert into each other
    // silently, swapped arguments would still compile.
    return make<LabelIcon>(
        autocleaner(), txman(), txnameIcon, st, styleText, widthLayout, heightLayout, duIconSpacing, fVertLayout);
}

Ref<LabelIcon> ShortcutLabels::mkLabelIconRS(
    const std::string& txnameIcon, const FString& st, Style styleText, double widthLayout, double heightLayout,
    double duIconSpacing, bool fVertLayout) {
    // The final true follows fVertLayout, also a bool. If one of the two were left out, the other
    // could slip into its place without an error.
    return make<LabelIcon>(
        autocleaner(), txman(), txnameIcon, st, styleText, widthLayout, heightLayout, duIconSpacing, fVertLayout, true);
}

Ref<LabelNumber> ShortcutLabels::mkLabelNumber(double value, Style styleText, double widthLayout, double heightLayout) {
    // Takes the number itself, not words made from it, so the formatting is left to LabelNumber.
    return make<LabelNumber>(autocleaner(), value, styleText, widthLayout, heightLayout);
}

Ref<LabelNumber> ShortcutLabels::mkLabelNumberRS(double value, Style styleText, double widthLayout,
                                                 double heightLayout) {
    return make<LabelNumber>(autocleaner(), value, styleText, widthLayout, heightLayout, true);
}

Ref<LabelIconNumber> ShortcutLabels::mkLabelIconNumber(
    const std::string& txnameIcon, double value, Style styleText, double widthLayout, double heightLayout,
    double duIconSpacing, bool fVertLayout) {
    // The same order as for mkLabelIcon(), with a number where that one has its text.
    return make<LabelIconNumber>(
        autocleaner(), txman(), txnameIcon, value, styleText, widthLayout, heightLayout, duIconSpacing, fVertLayout);
}

Ref<LabelIconNumber> ShortcutLabels::mkLabelIconNumberRS(
    const std::string& txnameIcon, double value, Style styleText, double widthLayout, double heightLayout,
    double duIconSpacing, bool fVertLayout) {
    return make<LabelIconNumber>(autocleaner(), txman(), txnameIcon, value, styleText, widthLayout, heightLayout,
                                 duIconSpacing, fVertLayout, true);
}

Ref<LabelString> ShortcutLabels::mkLabelString(const std::string& st, Style styleText, double widthLayout,
                                               double heightLayout) {
    // Takes a std::string where mkLabel() takes an FString, and makes another class of label for
    // it.
    return make<LabelString>(autocleaner(), st, styleText, widthLayout, heightLayout);
}

Ref<LabelString> ShortcutLabels::mkLabelStringRS(const std::string& st, Style styleText, double widthLayout,
                                                 double heightLayout) {
    return make<LabelString>(autocleaner(), st, styleText, widthLayout, heightLayout, true);
}

Ref<LabelCoin> ShortcutCurrency::mkLabelCoin(double coin, const Ref<const StyleText>& styleText) {
    // Takes no layout size, unlike the labels above: just the amount and the style.
    return make<LabelCoin>(autocleaner(), txman(), coin, styleText);
}

Ref<LabelCoin> ShortcutCurrency::mkLabelCoinRS(double coin, const Ref<const StyleText>& styleText) {
    return make<LabelCoin>(autocleaner(), txman(), coin, styleText, true);
}

Ref<LabelGem> ShortcutCurrency::mkLabelGem(double gem, const Ref<const StyleText>& styleText) {
    // The amount goes through toInt32 first, while a coin amount is passed on as the double it is.
    return make<LabelGem>(autocleaner(), txman(), HelperNumber::toInt32(gem), styleText);
}

Ref<LabelGem> ShortcutCurrency::mkLabelGemRS(double gem, const Ref<const StyleText>& styleText) {
    // Needs the same conversion as mkLabelGem(), or the two would be given different amounts for
    // one value.
    return make<LabelGem>(autocleaner(), txman(), HelperNumber::toInt32(gem), styleText, true);
}

// --- buttons ---

Ref<Button> ShortcutButtons::mkButton(Style style, const Button::Dob& dobContent, double width, double height,
                                      const Function& onClick) {
    // dobContent may be null: mkButtonTx() passes nullptr for a button that consists of its style
    // alone.
    return make<Button>(autocleaner(), style, dobContent, width, height, onClick);
}

Ref<Button> ShortcutButtons::mkButtonTx(const std::string& txnameUp, const std::string& txnameOver,
                                        const std::string& txnameDown, const Function& onClick) {
    // Builds a new style on every call, from one texture name for each of the three states. For
    // many buttons with the same pictures, one style made beforehand and given to mkButton()
    // avoids that. The sizes of -1 leave the button without a set width and height.
    return mkButton(StyleButtonTx::build().txnameUp(txnameUp).txnameOver(txnameOver).txnameDown(txnameDown).finish(),
                    nullptr, -1, -1, onClick);
}

Ref<ButtonText> ShortcutButtons::mkButtonText(Style style, const FString& st, double width, double height,
                                              const Function& onClick) {
    return make<ButtonText>(autocleaner(), style, st, width, height, onClick);
}

Ref<ButtonText> ShortcutButtons::mkButtonTextRS(Style style, const FString& st, double width, double height,
                                                const Function& onClick) {
    // Here the true comes after onClick, so a new constructor parameter has to go in with care for
    // both text button methods.
    return make<ButtonText>(autocleaner(), style, st, width, height, onClick, true);
}

Ref<ButtonIcon> ShortcutButtons::mkButtonIcon(Style style, const std::string& txnameIcon, double width, double height,
                                              const Function& onClick) {
    // Unlike the icon labels, the icon buttons are given no txman(), just the name of the texture.
    return make<ButtonIcon>(autocleaner(), style, txnameIcon, width, height, onClick);
}

Ref<ButtonIconText> ShortcutButtons::mkButtonIconText(Style style, const std::string& txnameIcon, const FString& st,
                                                      double width, double height, const Function& onClick) {
    // The icon's name comes before the words, and both before the sizes.
    return make<ButtonIconText>(autocleaner(), style, txnameIcon, st, width, height, onClick);
}

Ref<ButtonIconText> ShortcutButtons::mkButtonIconTextRS(Style style, const std::string& txnameIcon, const FString& st,
                                                        double width, double height, const Function& onClick) {
    return make<ButtonIconText>(autocleaner(), style, txnameIcon, st, width, height, onClick, true);
}

Ref<ButtonIconNumber> ShortcutButtons::mkButtonIconNumber(
    Style style, const std::string& txnameIcon, double value, double width, double height, const Function& onClick) {
    // The value stands directly before width and height, all three of them doubles, so the
    // compiler won't notice if they are swapped.
    return make<ButtonIconNumber>(autocleaner(), style, txnameIcon, value, width, height, onClick);
}

Ref<ButtonIconNumber> ShortcutButtons::mkButtonIconNumberRS(
    Style style, const std::string& txnameIcon, double value, double width, double height, const Function& onClick) {
    return make<ButtonIconNumber>(autocleaner(), style, txnameIcon, value, width, height, onClick, true);
}

Ref<Checkbox> ShortcutCheckboxes::mkCheckbox(const Ref<const StyleCheckbox>& style, const FString& label, bool fChecked,
                                             const Triggers::Function& onCheckChanged) {
    // fChecked is the state it starts in; later changes are told to onCheckChanged.
    return make<Checkbox>(autocleaner(), style, label, fChecked, onCheckChanged);
}

Ref<Radio> ShortcutRadioButtons::mkRadio(const Ref<const StyleCheckbox>& style, const Value& valueInModel,
                                         const FString& label, const Triggers::Function& onSelectedChanged) {
    // There is no starting state as for a checkbox; instead the button gets valueInModel, the
    // value it stands for. It shares the checkbox's style class.
    return make<Radio>(autocleaner(), style, valueInModel, label, onSelectedChanged);
}

Ref<Textinput> ShortcutTextinput::mkTextinput(const Ref<const StyleTextinput>& style, double width, double height) {
    // Takes no callback, so whoever wants to hear of input has to arrange that on the returned
    // object.
    return make<Textinput>(autocleaner(), txman(), style, width, height);
}

Ref<Dropdown> ShortcutDropdowns::mkDropdown(const Ref<const StyleDropdown>& styleDropdown, double widthButton,
                                            double heightButton) {
    // The sizes are those of the button, as the parameter names in this method say, and not of a
    // list that opens from it.
    return make<Dropdown>(autocleaner(), txman(), styleDropdown, widthButton, heightButton);
}

// --- pictures ---

Ref<TextureSubExtended> ShortcutTxman::mkTexture(const std::string& txname) { return txman().create(txname); }

Ref<ImageX> ShortcutTxman::mkImage(const std::string& txname, double width, double height) {
    // The texture manager makes the image itself, so neither make() nor the autocleaner appears
    // here.
    return txman().createImage(txname, width, height);
}

Ref<ImageX> ShortcutTxman::mkImageWithInsetTextureEdges(
    const std::string& txname, double insetLeft, double insetTop, double insetRight, double insetBottom, double width,
    double height) {
    // The insets run left, top, right, bottom and come before the size; six doubles in a row make
    // a wrong order easy to miss.
    return txman().createImageWithInsetTextureEdges(
        txname, insetLeft, insetTop, insetRight, insetBottom, width, height);
}

Ref<SpriteSlice> ShortcutSlice::mkSlice(const std::string& txname, const Ref<const SliceBase>& slice, double width,
                                        double height, bool fFlipHorizontal, bool fFlipVertical) {
    // Works in three steps: the manager creates the whole texture, the slice cuts it into pieces,
    // and the pieces build the sprite that fits them. The kind of slice therefore decides the kind
    // of sprite. A negative size that reaches the SpriteSlice constructor becomes the total size
    // of the textures.
    return slice->buildTextures(txman().create(txname))->buildSprite(width, height, fFlipHorizontal, fFlipVertical);
}

Ref<SpriteSlice3> ShortcutSlice::mkSlice3(const std::string& txname, const Ref<const Slice3>& slice, double width,
                                          double height, bool fFlipHorizontal, bool fFlipVertical) {
    // mkSlice() returns the base type, so the result has to be narrowed. This relies on a Slice3
    // leading to a SpriteSlice3; a slice class that built another sprite would break it here and
    // not at compile time.
    return as<SpriteSlice3>(mkSlice(txname, slice, width, height, fFlipHorizontal, fFlipVertical));
}

Ref<SpriteSlice9> ShortcutSlice::mkSlice9(const std::string& txname, const Ref<const Slice9>& slice, double width,
                                          double height, bool fFlipHorizontal, bool fFlipVertical) {
    // Relies in the same way on a Slice9 leading to a SpriteSlice9.
    return as<SpriteSlice9>(mkSlice(txname, slice, width, height, fFlipHorizontal, fFlipVertical));
}

Ref<GpuQuad> ShortcutQuad::mkQuad(double width, double height, std::uint32_t color, double alpha) {
    auto quad = make<GpuQuad>(width, height, color);
    // The constructor call takes size and colour only, so the transparency is set afterwards. The
    // quad gets neither the autocleaner nor the texture manager.
    quad->setAlpha(alpha);
    return quad;
}

Ref<SpriteMascot> ShortcutMascot::mkMascot(const Ref<const StyleMascot>& style, double pctScaleMascot,
                                           bool fFlipHorizontal) {
    // The texture name comes from the style, which is why the mascot needs the texture manager.
    // Its words are not given here but later, with setSpeech() on the returned object.
    return make<SpriteMascot>(autocleaner(), txman(), style, pctScaleMascot, fFlipHorizontal);
}

// --- movement ---

Ref<Tweener> ShortcutTweening::mkTweener(Shared* objectTarget, int dtickDuration, const EasingFunction& easing) {
    // Made by the class's own mk() and not by make(), as is the group below. The target is passed
    // as a plain pointer, so this method itself takes no reference to it.
    return Tweener::mk(autocleaner(), objectTarget, dtickDuration, easing);
}

Ref<TweenerGroup> ShortcutTweening::mkTweenerGroup(int dtickDurationDefault, const EasingFunction& easingDefault) {
    // Has no target: the duration and easing are just defaults for what the group will hold.
    return TweenerGroup::mk(autocleaner(), dtickDurationDefault, easingDefault);
}

}  // namespace zantalia

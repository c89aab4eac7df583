/*
 * Declares small classes to mix into a screen, one for each kind of widget, so that a screen
 * inherits just the operations it needs. All of them derive virtually from ShortcutSource: a
 * screen that mixes in several still has one source and overrides autocleaner() and txman() once.
 * The operations take what is particular to the widget, while the owner and the textures come from
 * those two methods.
 */
#pragma once
#include "client/core/data_structures/Value.h"
#include "client/core/localization/LString.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/SpriteSlice.h"

namespace zantalia {

// Declared without their headers, which is enough for return types and references. Code that uses
// a returned widget has to include that widget's header itself. Button is included in full because
// its nested types are named below.
class ButtonIcon;
class ButtonIconNumber;
class ButtonIconText;
class ButtonText;
class Checkbox;
class Dropdown;
class Label;
class LabelCoin;
class LabelGem;
class LabelIcon;
class LabelIconNumber;
class LabelNumber;
class LabelString;
class Radio;
class SpriteMascot;
class StyleCheckbox;
class StyleDropdown;
class StyleMascot;
class StyleTextinput;
class Textinput;

// How screens make their widgets: a screen has these operations, and what they make belongs to its owner and takes
// textures from its manager. Nothing is shown or placed yet. A size below 0 is the natural one. The twins that end in
// RS draw their text with the raster font of its face, if that has loaded.
class ShortcutSource {
public:
    // Virtual, so that a screen can be destroyed through a pointer to one of these bases.
    virtual ~ShortcutSource() = default;

protected:
    // Both are pure, so a class stays abstract until it or one of its bases supplies them.
    virtual Autocleaner* autocleaner() = 0;
    virtual Txman& txman() = 0;
};

// The alias Style means a text style here and a button style in ShortcutButtons. A class that
// inherits both has to qualify the name, since it is ambiguous there.
class ShortcutLabels : public virtual ShortcutSource {
public:
    using Style = const Ref<const StyleText>&;

    Ref<Label> mkLabel(const FString& st, Style styleText, double widthLayout = -1, double heightLayout = -1);
    Ref<Label> mkLabelRS(const FString& st, Style styleText, double widthLayout = -1, double heightLayout = -1);
    // The arguments follow the order of LabelIcon's constructor. By default icon and text stand in
    // a row with no gap at their natural size; with a width or height given, the pair is shrunk to
    // fit and centred on it.
    Ref<LabelIcon> mkLabelIcon(const std::string& txnameIcon, const FString& st, Style styleText,
                               double widthLayout = -1, double heightLayout = -1, double duIconSpacing = 0,
                               bool fVertLayout = false);
    Ref<LabelIcon> mkLabelIconRS(const std::string& txnameIcon, const FString& st, Style styleText,
                                 double widthLayout = -1, double heightLayout = -1, double duIconSpacing = 0,
                                 bool fVertLayout = false);
    Ref<LabelNumber> mkLabelNumber(double value, Style styleText, double widthLayout = -1, double heightLayout = -1);
    Ref<LabelNumber> mkLabelNumberRS(double value, Style styleText, double widthLayout = -1, double heightLayout = -1);
    // Unlike the currency labels, a LabelIconNumber has no style to fall back on: its constructor
    // reads the number format from styleText, which must not be null.
    Ref<LabelIconNumber> mkLabelIconNumber(
        const std::string& txnameIcon, double value, Style styleText, double widthLayout = -1, double heightLayout = -1,
        double duIconSpacing = 0, bool fVertLayout = false);
    Ref<LabelIconNumber> mkLabelIconNumberRS(
        const std::string& txnameIcon, double value, Style styleText, double widthLayout = -1, double heightLayout = -1,
        double duIconSpacing = 0, bool fVertLayout = false);
    // Takes a plain string where mkLabel takes an FString.
    Ref<LabelString> mkLabelString(const std::string& st, Style styleText, double widthLayout = -1,
                                   double heightLayout = -1);
    Ref<LabelString> mkLabelStringRS(const std::string& st, Style styleText, double widthLayout = -1,
                                     double heightLayout = -1);
};

class ShortcutButtons : public virtual ShortcutSource {
public:
    using Function = Button::Function;
    using Style = const Ref<const StyleButton>&;

    // The content stands before the sizes, so a call that just sets a size passes nullptr first,
    // as in mkButton(style, nullptr, 20, 300).
    Ref<Button> mkButton(Style style, const Button::Dob& dobContent = nullptr, double width = -1, double height = -1,
                         const Function& onClick = nullptr);
    // Takes texture names in place of a style, and has no sizes: the handler comes right after the
    // names.
    Ref<Button> mkButtonTx(const std::string& txnameUp, const std::string& txnameOver = {},
                           const std::string& txnameDown = {}, const Function& onClick = nullptr);
    // The handler comes after the sizes here, so a button of natural size with a handler is
    // mkButtonText(style, st, -1, -1, onClick).
    Ref<ButtonText> mkButtonText(Style style, const FString& st, double width = -1, double height = -1,
                                 const Function& onClick = nullptr);
    Ref<ButtonText> mkButtonTextRS(Style style, const FString& st, double width = -1, double height = -1,
                                   const Function& onClick = nullptr);
    Ref<ButtonIcon> mkButtonIcon(Style style, const std::string& txnameIcon, double width = -1, double height = -1,
                                 const Function& onClick = nullptr);
    Ref<ButtonIconText> mkButtonIconText(Style style, const std::string& txnameIcon, const FString& st,
                                         double width = -1, double height = -1, const Function& onClick = nullptr);
    Ref<ButtonIconText> mkButtonIconTextRS(Style style, const std::string& txnameIcon, const FString& st,
                                           double width = -1, double height = -1, const Function& onClick = nullptr);
    // The value is a double, so whole numbers are exact up to 2 to the power of 53.
    Ref<ButtonIconNumber> mkButtonIconNumber(Style style, const std::string& txnameIcon, double value,
                                             double width = -1, double height = -1, const Function& onClick = nullptr);
    Ref<ButtonIconNumber> mkButtonIconNumberRS(
        Style style, const std::string& txnameIcon, double value, double width = -1, double height = -1,
        const Function& onClick = nullptr);
};

class ShortcutTxman : public virtual ShortcutSource {
public:
    // Gives the texture alone, not something that can be added to a container; mkImage makes the
    // display object.
    Ref<TextureSubExtended> mkTexture(const std::string& txname);
    Ref<ImageX> mkImage(const std::string& txname, double width = -1, double height = -1);
    // Without a band at each edge, so that neighbours meet without seams.
    Ref<ImageX> mkImageWithInsetTextureEdges(
        const std::string& txname, double insetLeft = 1, double insetTop = 1, double insetRight = 1,
        double insetBottom = 1, double width = -1, double height = -1);
};

class ShortcutSlice : public virtual ShortcutSource {
public:
    // For a slice whose kind the caller does not know or care about. The two below take a definite
    // kind and return the matching sprite type, which saves a cast.
    Ref<SpriteSlice> mkSlice(const std::string& txname, const Ref<const SliceBase>& slice, double width = -1,
                             double height = -1, bool fFlipHorizontal = false, bool fFlipVertical = false);
    Ref<SpriteSlice3> mkSlice3(const std::string& txname, const Ref<const Slice3>& slice, double width = -1,
                               double height = -1, bool fFlipHorizontal = false, bool fFlipVertical = false);
    Ref<SpriteSlice9> mkSlice9(const std::string& txname, const Ref<const Slice9>& slice, double width = -1,
                               double height = -1, bool fFlipHorizontal = false, bool fFlipVertical = false);
};

class ShortcutCurrency : public virtual ShortcutSource {
public:
    // A null style means the shared currency style: size 60, white, formatted as an integer. The
    // icon follows from the text size, so a different style can bring a different icon.
    Ref<LabelCoin> mkLabelCoin(double coin, const Ref<const StyleText>& styleText = nullptr);
    Ref<LabelCoin> mkLabelCoinRS(double coin, const Ref<const StyleText>& styleText = nullptr);
    // LabelGem itself holds an int, so the amount should be a whole number within the range of
    // int.
    Ref<LabelGem> mkLabelGem(double gem, const Ref<const StyleText>& styleText = nullptr);
    Ref<LabelGem> mkLabelGemRS(double gem, const Ref<const StyleText>& styleText = nullptr);
};

class ShortcutTweening : public virtual ShortcutSource {
public:
    // The tweener does not run yet: the caller says what to change with tweenTo, adds a delay or a
    // completion callback if needed, and then calls start. Scrollbar's fades go through these
    // steps.
    Ref<Tweener> mkTweener(Shared* objectTarget, int dtickDuration, const EasingFunction& easing = nullptr);
    Ref<TweenerGroup> mkTweenerGroup(int dtickDurationDefault = -1, const EasingFunction& easingDefault = nullptr);
};

class ShortcutCheckboxes : public virtual ShortcutSource {
public:
    // The handler is the last argument, so a box with a handler has to spell out its label and its
    // first state too.
    Ref<Checkbox> mkCheckbox(const Ref<const StyleCheckbox>& style, const FString& label = {}, bool fChecked = false,
                             const Triggers::Function& onCheckChanged = nullptr);
};

class ShortcutRadioButtons : public virtual ShortcutSource {
public:
    // Shares the checkbox's style type. In place of a first state it takes the value that it
    // stands for, which has no default.
    Ref<Radio> mkRadio(const Ref<const StyleCheckbox>& style, const Value& valueInModel, const FString& label = {},
                       const Triggers::Function& onSelectedChanged = nullptr);
};

class ShortcutTextinput : public virtual ShortcutSource {
public:
    Ref<Textinput> mkTextinput(const Ref<const StyleTextinput>& style, double width = -1, double height = -1);
};

class ShortcutDropdowns : public virtual ShortcutSource {
public:
    // The sizes are those of the button, as their names say, and not of an opened list.
    Ref<Dropdown> mkDropdown(const Ref<const StyleDropdown>& styleDropdown, double widthButton = -1,
                             double heightButton = -1);
};

class ShortcutQuad : public virtual ShortcutSource {
public:
    // Width and height have no defaults, because a plain area has no natural size. Opacity is not
    // part of the colour but a separate fraction, where 1 is opaque.
    Ref<runtime::GpuQuad> mkQuad(double width, double height, std::uint32_t color, double alpha = 1);
};

class ShortcutMascot : public virtual ShortcutSource {
public:
    // The scale is a factor, as its default of 1 shows: half the size is 0.5 and not 50.
    Ref<SpriteMascot> mkMascot(const Ref<const StyleMascot>& style, double pctScaleMascot = 1,
                               bool fFlipHorizontal = false);
};

}  // namespace zantalia

#pragma once
#include <optional>
#include <string>

#include "client/core/audio/Ksound.h"
#include "client/gpu/ui/Buttonstate.h"
#include "client/gpu/ui/StyleBuilder.h"
#include "client/gpu/ui/StyleText.h"

namespace zantalia {

// How a button looks and how large it is. Sizes and limits below 0 are not set. Styles never change and are shared:
//     StyleButtonTx::build().txnameUp(TxShared::Ui.Buttons.Primary.up).margins(40, 20, 40, 20).finish()
class StyleButton : public Shared {
public:
    double marginLeft = 0, marginTop = 0, marginRight = 0, marginBottom = 0;
    double widthDefault = -1, heightDefault = -1;  // of a button without content
    double widthMin = -1, widthMax = -1;           // for sizes that come from the content
    double heightMin = -1, heightMax = -1;
    Ref<const StyleText> styleText;
    Ref<const StyleButton> styleSelected;  // its frame and its text's style show while the button is selected
    bool fScaleContentToFit = false;
    Kalign kalignX = Kalign::Left, kalignY = Kalign::Top;
    double duIconSpacing = 16;
    bool fVertLayout = false;  // the icon stands above the text
    double pctMouseZoom = 0;   // under the pointer, 0.05 for a twentieth
    int dtickMouseZoom = 150;
    Ref<Ksound> ksoundClick;  // none: silent

    // The frame for one button, which may have been given a size and content.
    virtual Ref<gpu::Buttonstate> createState(Autocleaner* autocleaner, double width, double height,
                                              const runtime::DisplayObject* dobContent) const = 0;

protected:
    StyleButton();
    double enforceWidthMinMax(double width) const;
    double enforceHeightMinMax(double height) const;
    void checkSizes() const;
    // What was given, or follows from content and margins, or else the default.
    void setFrameSize(gpu::Buttonstate& frame, double width, double height,
                      const runtime::DisplayObject* dobContent) const;
};

class BuilderStyleButtonColors;
class BuilderStyleButtonTx;

// A frame of one colour for each state.
class StyleButtonColors : public StyleButton {
public:
    std::uint32_t colorUp = 0xFFFFFF;
    std::optional<std::uint32_t> colorDown = {}, colorOver = {}, colorDisabled = {};  // else like Over, Up and Up
    double alphaUp = 1, alphaOver = 1;
    std::optional<double> alphaDown = {}, alphaDisabled = {};

    static BuilderStyleButtonColors build();
    static BuilderStyleButtonColors clone(const StyleButtonColors& style);
    Ref<gpu::Buttonstate> createState(Autocleaner* autocleaner, double width, double height,
                                      const runtime::DisplayObject* dobContent) const override;

protected:
    template <class, class>
    friend class BuilderStyleButton;
    StyleButtonColors() = default;
    void complete() { checkSizes(); }
    gpu::Buttonstate::PerState<gpu::Buttonstate::Color> colors() const;
};

// A frame of a texture for each state; the colours tint it. It takes the size of its first texture unless one is set,
// so the manifest must have loaded.
class StyleButtonTx : public StyleButtonColors {
public:
    std::string txnameUp;
    std::string txnameDown, txnameOver, txnameDisabled;  // else like Over, Up and Up
    Ref<const SliceBase> slice;                          // none: the texture is stretched as a whole
    bool fFlipHorizontal = false, fFlipVertical = false;

    double widthTx() const;
    double heightTx() const;

    static BuilderStyleButtonTx build();
    static BuilderStyleButtonTx clone(const StyleButtonTx& style);
    Ref<gpu::Buttonstate> createState(Autocleaner* autocleaner, double width, double height,
                                      const runtime::DisplayObject* dobContent) const override;

private:
    template <class, class>
    friend class BuilderStyleButton;
    friend class BuilderStyleButtonTx;
    StyleButtonTx() = default;
    void complete();

    std::optional<runtime::Point> sizeGiven_;  // the defaults before they took the texture's size
};

template <class Self, class Style>
class BuilderStyleButton : public StyleBuilder<Self, Style> {
public:
    Self& marginLeft(double margin) { return set(style_.marginLeft, margin); }
    Self& marginTop(double margin) { return set(style_.marginTop, margin); }
    Self& marginRight(double margin) { return set(style_.marginRight, margin); }
    Self& marginBottom(double margin) { return set(style_.marginBottom, margin); }
    Self& margins(double left, double top, double right, double bottom) {
        return marginLeft(left).marginTop(top).marginRight(right).marginBottom(bottom);
    }
    Self& widthDefault(double width) { return set(style_.widthDefault, width); }
    Self& heightDefault(double height) { return set(style_.heightDefault, height); }
    Self& widthMin(double width) { return set(style_.widthMin, width); }
    Self& widthMax(double width) { return set(style_.widthMax, width); }
    Self& heightMin(double height) { return set(style_.heightMin, height); }
    Self& heightMax(double height) { return set(style_.heightMax, height); }
    Self& styleText(const Ref<const StyleText>& style) { return set(style_.styleText, style); }
    Self& styleSelected(const Ref<const StyleButton>& style) { return set(style_.styleSelected, style); }
    Self& fScaleContentToFit(bool fScale) { return set(style_.fScaleContentToFit, fScale); }
    Self& kalignX(const Kalign& kalign) { return set(style_.kalignX, kalign); }
    Self& kalignY(const Kalign& kalign) { return set(style_.kalignY, kalign); }
    Self& centerXY() { return kalignX(Kalign::Center).kalignY(Kalign::Center); }
    Self& duIconSpacing(double spacing) { return set(style_.duIconSpacing, spacing); }
    Self& fVertLayout(bool fVertical) { return set(style_.fVertLayout, fVertical); }
    Self& pctMouseZoom(double pct) { return set(style_.pctMouseZoom, pct); }
    Self& dtickMouseZoom(double dtick) { return set(style_.dtickMouseZoom, int(dtick)); }
    Self& ksoundClick(const Ref<Ksound>& ksound) { return set(style_.ksoundClick, ksound); }

    Self& colorUp(std::uint32_t rgb) { return set(style_.colorUp, rgb); }
    Self& colorDown(std::uint32_t rgb) { return set(style_.colorDown, rgb); }
    Self& colorOver(std::uint32_t rgb) { return set(style_.colorOver, rgb); }
    Self& colorDisabled(std::uint32_t rgb) { return set(style_.colorDisabled, rgb); }
    Self& alphaUp(double alpha) { return set(style_.alphaUp, alpha); }
    Self& alphaDown(double alpha) { return set(style_.alphaDown, alpha); }
    Self& alphaOver(double alpha) { return set(style_.alphaOver, alpha); }
    Self& alphaDisabled(double alpha) { return set(style_.alphaDisabled, alpha); }

    Ref<const Style> finish() const {
        auto style = runtime::make<Style>(style_);
        style->complete();
        return style;
    }

protected:
    using StyleBuilder<Self, Style>::StyleBuilder;
    using StyleBuilder<Self, Style>::set;
    using StyleBuilder<Self, Style>::style_;
};

class BuilderStyleButtonColors : public BuilderStyleButton<BuilderStyleButtonColors, StyleButtonColors> {
public:
    explicit BuilderStyleButtonColors(const StyleButtonColors& style) : BuilderStyleButton(style) {}
};

class BuilderStyleButtonTx : public BuilderStyleButton<BuilderStyleButtonTx, StyleButtonTx> {
public:
    explicit BuilderStyleButtonTx(const StyleButtonTx& style);

    BuilderStyleButtonTx& txnameUp(const std::string& txname) { return set(style_.txnameUp, txname); }
    BuilderStyleButtonTx& txnameDown(const std::string& txname) { return set(style_.txnameDown, txname); }
    BuilderStyleButtonTx& txnameOver(const std::string& txname) { return set(style_.txnameOver, txname); }
    BuilderStyleButtonTx& txnameDisabled(const std::string& txname) { return set(style_.txnameDisabled, txname); }
    BuilderStyleButtonTx& slice(const Ref<const SliceBase>& slice) { return set(style_.slice, slice); }
    BuilderStyleButtonTx& fFlipHorizontal(bool fFlip) { return set(style_.fFlipHorizontal, fFlip); }
    BuilderStyleButtonTx& fFlipVertical(bool fFlip) { return set(style_.fFlipVertical, fFlip); }
};

}  // namespace zantalia

/*
 * Draws a text through a renderer, and anew when its text, style, box or scale on the screen
 * changes. The setters store a value and call renderText, which replaces the child with the drawn
 * text and, for sides that size themselves, takes the layout size from it. While cpause_ is above
 * zero, renderText only notes that it was called, and the last resumeRendering makes up for it.
 * beforeDraw watches the scale. The subclasses turn their values into the display string that
 * LabelBase compares and draws.
 */
#include "client/gpu/ui/Label.h"

#include "client/core/helpers/Assert.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/Utf.h"
#include "client/gpu/ui/HelperDob.h"
#include "client/gpu/ui/Ktypeface.h"
#include "client/gpu/ui/Rasterfont.h"
#include "runtime/GpuStage.h"
#include "runtime/Stage.h"
#include "runtime/Utf.h"

namespace zantalia {

using namespace runtime;

static Ref<Textrenderer> chooseTextrenderer(const StyleText& style, bool fPreferRasterFont) {
    const Ref<Rasterfont>& rasterfont = style.ktypeface->rasterfont();
    if (!fPreferRasterFont || !rasterfont) return TextrenderGpu::shared();
    Assert::check(rasterfont->fLoaded(),
                  "A raster font is prefered and available, but it needs to be loaded first before it can be used.");
    // Where the check returns, an unloaded font still falls back to the shared renderer.
    if (!rasterfont->fLoaded()) return TextrenderGpu::shared();
    return make<TextrendererRaster>(rasterfont);
}

LabelBase::LabelBase(Autocleaner* autocleaner, std::string display, const Ref<const StyleText>& styleText,
                     double widthLayout, double heightLayout, bool fPreferRasterFont)
    : fAutosizeWidth(widthLayout < 0),
      fAutosizeHeight(heightLayout < 0),
      stDisplay_(std::move(display)),
      styleText_(styleText),
      widthLayout_(widthLayout),
      heightLayout_(heightLayout),
      renderer_(chooseTextrenderer(*styleText, fPreferRasterFont)),
      place_(autocleaner, this) {
    // Drawn at once, so that a label that sizes itself knows its size when the constructor ends.
    renderText();
}

void LabelBase::dispose() {
    GpuSprite::dispose();
    place_.leave();
    text_ = nullptr;
    debugRectangle_ = nullptr;
    renderer_->dispose();
}

// --- properties ---

void LabelBase::setStyleText(const Ref<const StyleText>& styleText) {
    Assert::check(bool(styleText), "Cannot set style to null");
    if (!styleText || styleText == styleText_) return;
    styleText_ = styleText;
    renderText();
}

void LabelBase::setStDisplay(const std::string& display) {
    if (display == stDisplay_) return;
    stDisplay_ = display;
    renderText();
}

void LabelBase::setStyleAndStDisplay(const Ref<const StyleText>& styleText, const std::string& display) {
    // Each setter would draw the text by itself; paused, they lead to one drawing, or none if
    // neither value is new.
    pauseRendering();
    setStyleText(styleText);
    setStDisplay(display);
    resumeRendering();
}

void LabelBase::setWidthLayout(double width) {
    Assert::check(!fAutosizeWidth,
                  "It does not make sense to set widthLayout when we are autosizing with.  Turn fAutosizeWidth off if "
                  "you want to do this.");
    if (width == widthLayout_) return;
    widthLayout_ = width;
    renderText();
}

void LabelBase::setHeightLayout(double height) {
    Assert::check(!fAutosizeHeight, "The height of a label that takes its text's cannot be set");
    if (height == heightLayout_) return;
    heightLayout_ = height;
    renderText();
}

void LabelBase::setFShowDebugLayoutRectangle(bool fShow) {
    if (fShow == fShowDebugLayoutRectangle()) return;
    if (fShow) {
        // Index 0 puts the rectangle below the text.
        debugRectangle_ = addChildAt(make<GpuQuad>(0, 0, 0xFF0000), 0);
        debugRectangle_->setAlpha(0.2);
        layOutDebugRectangle();
    } else {
        removeChild(std::exchange(debugRectangle_, nullptr), true);
    }
}

void LabelBase::layOutDebugRectangle() {
    if (debugRectangle_) debugRectangle_->setSize(std::max(0.0, widthLayout_), std::max(0.0, heightLayout_));
}

void LabelBase::resumeRendering() {
    Assert::check(cpause_ > 0, "pauseRendering/resumeRendering mismatch");
    cpause_ = std::max(0, cpause_ - 1);
    // Pauses nest: only the last resume draws, and just when something was held back.
    if (cpause_ == 0 && fRenderingHeldBack_) renderText();
}

// --- drawing ---

void LabelBase::renderText() {
    fRenderingHeldBack_ = cpause_ > 0;
    if (fRenderingHeldBack_) return;
    if (text_) removeChild(text_, true);
    std::string text = stDisplay_;
    if (styleText_->fShowAsPassword) {
        text.clear();
        // One dot for each character, not each byte: an é takes two bytes in UTF-8 but gets one
        // dot.
        for (std::size_t i = 0; i < toCharacters(stDisplay_).size(); ++i) text += "•";
    } else if (styleText_->fAllCaps) {
        text = capitals(text);
    }
    scaleRendered_ = measureTextureScale();
    text_ = addChild(renderer_->render(
        scaleRendered_, text, *styleText_, fAutosizeWidth ? -1 : widthLayout_, fAutosizeHeight ? -1 : heightLayout_));
    const Rect drawn = text_->bounds(this);
    // The far edge counts, not the drawn width: text from 4 to 100 makes the box 100 wide, as the
    // box begins at 0.
    if (fAutosizeWidth) widthLayout_ = drawn.right();
    if (fAutosizeHeight) heightLayout_ = drawn.bottom();
    layOutDebugRectangle();
    fScaleDirty_ = false;
}

// Pixels of the screen to a unit, where the label stands.
double LabelBase::measureTextureScale() const {
    const Stage* stage = stageGlobal();
    const GpuStage* gpuStage = stage ? stage->gpuStage() : nullptr;
    if (!gpuStage) return 1;
    constexpr double kScreenHeight = 2160;
    // On the stage, the scales of the label and its parents count; elsewhere, or on a rotated
    // stage, only the view port's height does. A view 1080 high gives 1080 / 2160 = 0.5.
    if (gpuStage->isObjectOf(*this) && !HelperDob::fRotated()) {
        return HelperDob::computeNativeStageRectangle(*this, {0, 0, 2880, kScreenHeight}).height / kScreenHeight;
    }
    return gpuStage->viewPort().height / kScreenHeight;
}

// Compares four decimals, the rest cut off: 0.50001 and 0.50009 both become 5000, so tiny shifts
// don't cause a new drawing.
static bool isSameTextureScale(double one, double other) { return int(one * 10000) == int(other * 10000); }

// A new scale is rendered only once two draws in a row have seen it. Rendered at 0.5 and then
// drawn at 0.6, 0.7 and 0.7, the first draw sets fScaleDirty_, the second asks for another frame,
// and the third renders. This saves a rendering per frame during a zoom.
void LabelBase::beforeDraw() {
    Assert::check(cpause_ == 0,
                  "Rendering should still not be paused at the time of rendering the display.  pause/resumeRendering "
                  "mismatch?");
    const double scale = measureTextureScale();
    if (!fScaleDirty_ && !isSameTextureScale(scale, scaleRendered_)) {
        fScaleDirty_ = true;
        changed();  // another frame shows whether it has settled
    } else if (fScaleDirty_ && isSameTextureScale(scale, scaleLastDrawn_)) {
        renderText();
    } else if (fScaleDirty_) {
        changed();
    }
    scaleLastDrawn_ = scale;
}

Rect LabelBase::boundsIn(const Matrix& to) const {
    // While paused, text_ may still show the old text or style, and its bounds would be out of
    // date.
    Assert::check(cpause_ == 0, "It is not valid to request bounds while rendering is paused");
    return GpuSprite::boundsIn(to);
}

// --- kinds ---

Label::Label(Autocleaner* autocleaner, const FString& st, const Ref<const StyleText>& styleText, double widthLayout,
             double heightLayout, bool fPreferRasterFont)
    : LabelBase(autocleaner, st.toString(), styleText, widthLayout, heightLayout, fPreferRasterFont), st_(st) {}

void Label::setSt(const FString& st) {
    st_ = st;
    setStDisplay(st.toString());
}

void Label::setStyleAndSt(const Ref<const StyleText>& styleText, const FString& st) {
    st_ = st;
    setStyleAndStDisplay(styleText, st.toString());
}

LabelString::LabelString(Autocleaner* autocleaner, const std::string& st, const Ref<const StyleText>& styleText,
                         double widthLayout, double heightLayout, bool fPreferRasterFont)
    : LabelBase(autocleaner, st, styleText, widthLayout, heightLayout, fPreferRasterFont) {}

// formatNumber is static because it runs here before the base class is built; the format comes
// from the parameter for the same reason.
LabelNumber::LabelNumber(Autocleaner* autocleaner, double value, const Ref<const StyleText>& styleText,
                         double widthLayout, double heightLayout, bool fPreferRasterFont)
    : LabelBase(autocleaner, formatNumber(value, styleText->numformat), styleText, widthLayout, heightLayout,
                fPreferRasterFont),
      value_(value) {}

void LabelNumber::setValue(double value) {
    if (value == value_) return;
    value_ = value;
    // Values that differ but format to the same text update value_ without a new drawing.
    setStDisplay(formatNumber(value, styleText()->numformat));
}

std::string LabelNumber::formatNumber(double value, const Numformat* numformat) {
    return numformat ? numformat->format(value) : HelperNumber::toText(value);
}

}  // namespace zantalia

/*
 * Shows a localized text, a plain string or a number as a sprite of the GPU side. LabelBase keeps
 * the display string, the style, the box and the state of the drawing; its constructor is
 * protected, so it is used through subclasses, which hand it a finished string. Changes go through
 * setters, which draw anew unless rendering is paused. Each pauseRendering needs its
 * resumeRendering before the label is drawn or its bounds are asked for.
 */
#pragma once
#include "client/core/localization/LString.h"
#include "client/core/object_cleanup/Autoclean.h"
#include "client/gpu/ui/StyleText.h"
#include "client/gpu/ui/Textrenderer.h"

namespace zantalia {

// A text on the GPU side, always as sharp as the screen: it is drawn anew when the size at which it is seen has changed
// and settled. Its box has a fixed width and height, or those of the text (below 0).
class LabelBase : public runtime::GpuSprite, public Disposable {
public:
    const Ref<const StyleText>& styleText() const { return styleText_; }
    void setStyleText(const Ref<const StyleText>& styleText);

    // Set from the sign of the constructor's sizes. renderText reads them each time, so turning
    // one off keeps the last measured size as the fixed one and lets the setter for that side be
    // used.
    bool fAutosizeWidth, fAutosizeHeight;
    double widthLayout() const { return widthLayout_; }
    double heightLayout() const { return heightLayout_; }
    void setWidthLayout(double width);
    void setHeightLayout(double height);
    // The layout size times the label's own scale, not the extent of the drawn letters.
    double width() const override { return widthLayout_ * scaleX(); }
    double height() const override { return heightLayout_ * scaleY(); }
    const runtime::Rect& rcTextBounds() const { return renderer_->rcTextBounds(); }

    // In between, many changes draw the text once.
    void pauseRendering() { ++cpause_; }
    void resumeRendering();

    bool fShowDebugLayoutRectangle() const { return debugRectangle_ != nullptr; }
    void setFShowDebugLayoutRectangle(bool fShow);
    void dispose() override;

protected:
    LabelBase(Autocleaner* autocleaner, std::string display, const Ref<const StyleText>& styleText, double widthLayout,
              double heightLayout, bool fPreferRasterFont);
    const std::string& stDisplay() const { return stDisplay_; }
    void setStDisplay(const std::string& display);
    void setStyleAndStDisplay(const Ref<const StyleText>& styleText, const std::string& display);

    void beforeDraw() override;
    runtime::Rect boundsIn(const runtime::Matrix& to) const override;

private:
    void renderText();
    double measureTextureScale() const;
    void layOutDebugRectangle();

    std::string stDisplay_;
    Ref<const StyleText> styleText_;
    double widthLayout_, heightLayout_;
    Ref<Textrenderer> renderer_;
    Ref<runtime::DisplayObject> text_;
    Ref<runtime::GpuQuad> debugRectangle_;
    // The scale of the last rendering and the one seen at the last draw; beforeDraw compares the
    // present scale with them.
    double scaleRendered_ = 0, scaleLastDrawn_ = 0;
    bool fScaleDirty_ = false;
    int cpause_ = 0;
    // Set when renderText was called during a pause, so that resuming draws just when it is
    // needed.
    bool fRenderingHeldBack_ = false;
    AutocleanPlace place_;
};

class Label : public LabelBase {
public:
    Label(Autocleaner* autocleaner, const FString& st, const Ref<const StyleText>& styleText, double widthLayout = -1,
          double heightLayout = -1, bool fPreferRasterFont = false);

    const FString& st() const { return st_; }
    void setSt(const FString& st);  // the same text again follows a change of language
    void setStyleAndSt(const Ref<const StyleText>& styleText, const FString& st);

private:
    // Kept beside the display string, which holds only what toString gave at the time.
    FString st_;
};

// Needs no field of its own, as the display string is the text itself.
class LabelString : public LabelBase {
public:
    LabelString(Autocleaner* autocleaner, const std::string& st, const Ref<const StyleText>& styleText,
                double widthLayout = -1, double heightLayout = -1, bool fPreferRasterFont = false);

    const std::string& st() const { return stDisplay(); }
    void setSt(const std::string& st) { setStDisplay(st); }
    void setStyleAndSt(const Ref<const StyleText>& styleText, const std::string& st) {
        setStyleAndStDisplay(styleText, st);
    }
};

class LabelNumber : public LabelBase {
public:
    LabelNumber(Autocleaner* autocleaner, double value, const Ref<const StyleText>& styleText, double widthLayout = -1,
                double heightLayout = -1, bool fPreferRasterFont = false);

    double value() const { return value_; }
    void setValue(double value);
    static std::string formatNumber(double value, const Numformat* numformat);

private:
    double value_;
};

}  // namespace zantalia

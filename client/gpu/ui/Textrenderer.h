#pragma once
#include "client/gpu/ui/StyleText.h"
#include "runtime/GpuSprite.h"

namespace zantalia {

class Rasterfont;

// Turns texts into objects of the GPU side.
class Textrenderer : public runtime::Shared {
public:
    // The text in its style, drawn with so many pixels to a unit. It stands in a box of that size; a side below 0 is as
    // long as the text.
    virtual Ref<runtime::DisplayObject> render(double pctTextureScale, const std::string& text, const StyleText& style,
                                               double width, double height) = 0;
    // Of what it drew last, in the box.
    const runtime::Rect& rcTextBounds() const { return bounds_; }
    virtual void dispose() {}

protected:
    // Into the box, as the style aligns it.
    void place(runtime::DisplayObject& text, const StyleText& style, double width, double height);

private:
    runtime::Rect bounds_;
};

// With the native font. One serves all labels.
class TextrenderGpu : public Textrenderer {
public:
    static const Ref<TextrenderGpu>& shared();
    Ref<runtime::DisplayObject> render(double pctTextureScale, const std::string& text, const StyleText& style,
                                       double width, double height) override;
};

// With letters that are drawn already. What the font lacks makes the whole text native.
class TextrendererRaster : public Textrenderer {
public:
    explicit TextrendererRaster(Ref<Rasterfont> rasterfont);
    ~TextrendererRaster() override;
    Ref<runtime::DisplayObject> render(double pctTextureScale, const std::string& text, const StyleText& style,
                                       double width, double height) override;

private:
    Ref<Rasterfont> rasterfont_;
};

}  // namespace zantalia

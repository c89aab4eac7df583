/*
 * Draws a text as a display object, either in the native font or from the ready-made letters of a
 * raster font. Both renderers measure the text at its style's size, shrink it if the style says
 * so, and let place() align it in the box and record its bounds. The raster renderer hands the
 * whole text to the shared native one as soon as a letter is missing.
 */
#include "client/gpu/ui/Textrenderer.h"

#include "client/gpu/ui/Ktypeface.h"
#include "client/gpu/ui/Rasterfont.h"
#include "runtime/TextField.h"
#include "runtime/Texture.h"
#include "runtime/Utf.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr double kFieldEdge = 2;  // around the text of every field

// A field that counts as large as its text.
class NativeText : public TextField {
public:
    Point size;

protected:
    // Leaves out the field's edge, so that alignment goes by the letters alone.
    Rect ownBounds(const Matrix& to) const override { return to * Rect{kFieldEdge, kFieldEdge, size.x, size.y}; }
};

// Letters of a raster font in one line, at a font size of 1.
class RasterText : public QuadBatch {
public:
    RasterText(const std::vector<const Rasterfont::Glyph*>& glyphs, const Rasterfont& font, std::uint32_t color)
        : size{0, font.ascent() + font.descent()} {
        Ref<GpuImage> stamp;
        for (const Rasterfont::Glyph* glyph : glyphs) {
            // A glyph without a texture draws nothing but still moves the next letter on by its
            // advance.
            if (glyph->texture) {
                if (!stamp) stamp = make<GpuImage>(glyph->texture);
                stamp->setTexture(glyph->texture);
                stamp->setColor(color);
                stamp->setPosition(size.x + glyph->box.x, font.ascent() + glyph->box.y);
                stamp->setSize(glyph->box.width, glyph->box.height);
                addImage(*stamp);
            }
            size.x += glyph->advance;
        }
    }
    Point size;

protected:
    Rect ownBounds(const Matrix& to) const override { return to * Rect{0, 0, size.x, size.y}; }
};

// The share of the free space that goes to the left of the text or above it.
double shareBeforeText(const Kalign& kalign) {
    if (kalign == Kalign::Center) return 0.5;
    return kalign == Kalign::Right || kalign == Kalign::Bottom ? 1 : 0;
}

// How much smaller a text of that size must be drawn.
double shrunkBy(const Point& size, const StyleText& style, double width, double height) {
    // The tighter side decides: text of 200 by 50 in a box of 100 by 40 gives 0.5 and 0.8, so 0.5.
    // Text that fits is never enlarged, and a side below 0 sets no limit.
    double factor = 1;
    if (!style.ktextfit.fShrink) return factor;
    if (width >= 0 && size.x > width) factor = width / size.x;
    if (height >= 0 && size.y > height) factor = std::min(factor, height / size.y);
    return factor;
}

}  // namespace

void Textrenderer::place(DisplayObject& text, const StyleText& style, double width, double height) {
    // Moves the text by the gap between where its bounds are and where they belong, so it doesn't
    // matter where its origin lies. Centered text 60 wide in a box of 200 lands at 70.
    const Rect own = text.bounds(text.parent());
    bounds_ = {width < 0 ? 0 : (width - own.width) * shareBeforeText(style.kalignX),
               height < 0 ? 0 : (height - own.height) * shareBeforeText(style.kalignY), own.width, own.height};
    text.setPosition(text.x() + bounds_.x - own.x, text.y() + bounds_.y - own.y);
    text.setAlpha(style.alpha);
}

const Ref<TextrenderGpu>& TextrenderGpu::shared() {
    // Never destroyed, so it stays usable while other static objects are torn down.
    static const auto& renderer = *new Ref<TextrenderGpu>(make<TextrenderGpu>());
    return renderer;
}

Ref<DisplayObject> TextrenderGpu::render(double pctTextureScale, const std::string& text, const StyleText& style,
                                         double width, double height) {
    auto field = make<NativeText>();
    field->setDefaultTextFormat(style.buildNativeTextformat(1));
    const bool fWrap = style.ktextfit.fWordWrap && width >= 0;
    field->setWordWrap(fWrap);
    if (fWrap) field->setWidth(width + 2 * kFieldEdge);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    // Wrapped text counts as wide as the box, since the field has already aligned its lines within
    // that width.
    field->size = {fWrap ? width : field->textWidth(), field->textHeight()};
    // Text too long that may neither wrap nor shrink is cut off: 300 in a box of 200 gets a field
    // of 204 and counts as 200 wide.
    const bool fCut = !fWrap && !style.ktextfit.fShrink && width >= 0 && field->size.x > width;
    if (fCut) {
        field->setAutoSize(TextField::AutoSize::None);
        field->setWidth(width + 2 * kFieldEdge);
        field->size.x = width;
    }
    const double factor = shrunkBy(field->size, style, width, height);
    field->setScale(factor);
    // Text that is drawn smaller needs fewer pixels in its texture by the same factor.
    field->setRasterScale(pctTextureScale * factor);
    place(*field, style, width, height);
    return field;
}

TextrendererRaster::TextrendererRaster(Ref<Rasterfont> rasterfont) : rasterfont_(std::move(rasterfont)) {}
TextrendererRaster::~TextrendererRaster() = default;

Ref<DisplayObject> TextrendererRaster::render(double pctTextureScale, const std::string& text, const StyleText& style,
                                              double width, double height) {
    std::vector<const Rasterfont::Glyph*> glyphs;
    for (char32_t character : toCharacters(text)) {
        glyphs.push_back(rasterfont_->glyph(character));
        if (glyphs.back()) continue;
        const auto native = TextrenderGpu::shared()->render(pctTextureScale, text, style, width, height);
        // The shared renderer kept the bounds for itself. The text is in place already, so this
        // moves nothing and only records them for rcTextBounds() here.
        place(*native, style, width, height);
        return native;
    }
    auto line = make<RasterText>(glyphs, *rasterfont_, style.color);
    line->setScale(style.size * shrunkBy(line->size * style.size, style, width, height));
    place(*line, style, width, height);
    return line;
}

}  // namespace zantalia

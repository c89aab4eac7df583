#include "runtime/TextLayout.h"

namespace runtime {

namespace {

constexpr std::size_t kKeptRasters = 3;  // the same text in different sizes at once is rare

// A glyph's pixels, or an underline, where they belong in the line.
struct Ink {
    std::shared_ptr<const FontFace::Mask> mask;  // none: a full rectangle
    int left, top, right, bottom;
    std::uint32_t color;
};

std::vector<Ink> findInk(const TextParagraph& paragraph, const TextParagraph::Line& line, double scaleX,
                         double scaleY) {
    std::vector<Ink> inks;
    for (int i = line.firstSpan; i < line.endSpan; ++i) {
        const TextParagraph::Span& span = paragraph.spans[i];
        const double size = span.style.size;
        if (span.style.fUnderline) {
            const int top = std::max(1, int(std::lround(size * 0.11 * scaleY)));
            const int bottom = top + std::max(1, int(std::lround(size / 15 * scaleY)));
            inks.push_back({nullptr, int(std::lround(span.x * scaleX)), top,
                            int(std::lround((span.x + span.width) * scaleX)), bottom, span.style.color});
        }
        for (int g = span.firstGlyph; g < span.endGlyph && !span.face->isColored(); ++g) {
            const TextParagraph::Glyph& glyph = paragraph.glyphs[g];
            const int quarters = int(std::lround(glyph.x * scaleX * 4));
            const int x = quarters >> 2, y = int(std::lround(glyph.y * scaleY));
            std::shared_ptr<const FontFace::Mask> mask =
                span.face->mask(glyph.id, float(size * scaleX), float(size * scaleY), quarters & 3);
            if (mask->coverage.empty()) continue;
            const int left = x + mask->left, top = y + mask->top, right = left + mask->width,
                      bottom = top + mask->height;
            inks.push_back({std::move(mask), left, top, right, bottom, span.style.color});
        }
    }
    return inks;
}

std::uint32_t times(std::uint32_t a, std::uint32_t b) { return (a * b + 127) / 255; }

void paint(Pixels& pixels, const Ink& ink, int left, int top) {
    const std::uint32_t red = ink.color >> 16 & 255, green = ink.color >> 8 & 255, blue = ink.color & 255;
    for (int y = ink.top; y < ink.bottom; ++y) {
        std::uint32_t* to = pixels.row(y - top) + ink.left - left;
        const std::uint8_t* from = ink.mask ? ink.mask->coverage.data() + (y - ink.top) * ink.mask->width : nullptr;
        for (int x = 0; x < ink.right - ink.left; ++x) {
            const std::uint32_t cover = from ? from[x] : 255;
            if (cover == 0) continue;
            std::uint32_t color = cover << 24 | times(red, cover) << 16 | times(green, cover) << 8 | times(blue, cover);
            if (const std::uint32_t under = to[x]) {  // where glyphs touch
                const std::uint32_t rest = 255 - cover;
                for (int shift = 0; shift < 32; shift += 8) color += times(under >> shift & 255, rest) << shift;
            }
            to[x] = color;
        }
    }
}

}  // namespace

const TextParagraph::Raster& TextParagraph::raster(const Line& line, double scaleX, double scaleY) const {
    for (const Raster& raster : line.rasters) {
        if (raster.scaleX == float(scaleX) && raster.scaleY == float(scaleY)) return raster;
    }
    if (line.rasters.size() >= kKeptRasters) line.rasters.erase(line.rasters.begin());
    Raster raster{float(scaleX), float(scaleY), 0, 0, nullptr};
    const std::vector<Ink> inks = findInk(*this, line, scaleX, scaleY);
    if (!inks.empty()) {
        int right = inks[0].right, bottom = inks[0].bottom;
        raster.left = inks[0].left;
        raster.top = inks[0].top;
        for (const Ink& ink : inks) {
            raster.left = std::min(raster.left, ink.left);
            raster.top = std::min(raster.top, ink.top);
            right = std::max(right, ink.right);
            bottom = std::max(bottom, ink.bottom);
        }
        auto pixels = std::make_shared<Pixels>(right - raster.left, bottom - raster.top);
        for (const Ink& ink : inks) paint(*pixels, ink, raster.left, raster.top);
        raster.pixels = std::move(pixels);
    }
    return line.rasters.emplace_back(std::move(raster));
}

}  // namespace runtime

// Draws the raster fonts of the GPU side: the letters of each face in a picture, and a list of where they lie, in the
// folder that is given.
#include <cmath>
#include <iostream>

#include "client/core/text/Utf.h"
#include "runtime/Files.h"
#include "runtime/FontFace.h"
#include "runtime/Fonts.h"
#include "runtime/Json.h"
#include "runtime/Pictures.h"

using namespace runtime;

namespace {

constexpr int kSize = 64, kWidth = 1024, kGap = 2;

struct Letter {
    std::string text;
    std::shared_ptr<const FontFace::Mask> mask;
    double advance;
    int x, y;
};

std::u32string characters() {
    std::u32string all = U"–—‘’“”„•…€™";
    for (char32_t c = 0x20; c < 0x180; ++c) {
        if (c < 0x7F || c >= 0xA0) all += c;
    }
    return all;
}

void drawFont(const std::string& name, const std::string& face) {
    const FontFace& font = Fonts::face(face, false, false);
    std::vector<Letter> letters;
    int x = 0, y = 0, bottom = 0;
    for (char32_t c : characters()) {
        if (!font.has(c)) continue;
        const FontFace::Glyph glyph = font.shape(std::u32string(1, c), false)->front();
        auto mask = font.mask(glyph.id, kSize, kSize, 0);
        if (x + mask->width > kWidth) {
            x = 0;
            y = bottom + kGap;
        }
        std::string text;
        zantalia::appendUtf8(text, c);
        letters.push_back({text, mask, glyph.advance * kSize, x, y});
        x += mask->width + kGap;
        bottom = std::max(bottom, y + mask->height);
    }
    Pixels picture(kWidth, bottom);
    Json glyphs = Json::object();
    for (const Letter& l : letters) {
        for (int row = 0; row < l.mask->height; ++row) {
            for (int column = 0; column < l.mask->width; ++column) {
                picture.row(l.y + row)[l.x + column] = l.mask->coverage[row * l.mask->width + column] * 0x01010101u;
            }
        }
        glyphs.set(l.text, Json::list({l.x, l.y, l.mask->width, l.mask->height, l.mask->left, l.mask->top,
                                       std::round(l.advance * 100) / 100}));
    }
    const Json list = Json::object(
        {{"size", kSize}, {"ascent", font.ascent() * kSize}, {"descent", font.descent() * kSize}, {"glyphs", glyphs}});
    if (!Files::write(name + ".png", encodePng(picture)) || !Files::write(name + ".json", list.write())) {
        throw std::runtime_error("Can't write into " + Files::folder());
    }
}

}  // namespace

int main(int, char** arguments) {
    try {
        Files::setFolder(arguments[1]);
        drawFont("cursecasual", "CurseCasual");
        drawFont("aller_bold", "Aller Bold");
        drawFont("aller_regular", "Aller Regular");
        drawFont("verveine", "Verveine");
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}

/*
 * Draws shapes and halved pictures once and keeps them in one store that all users share. A
 * ShapeRaster splits a place into whole pixels and a fraction, and makes its key from the
 * fraction; piece() finds the entry for it and draw() fills that entry the first time.
 */
#include "runtime/player/Rasters.h"

#include "runtime/player/ShapePainter.h"

namespace runtime {

// Above this, trim() lets old entries go until 144 MiB are left, or only those in recent use.
constexpr std::size_t kKeptBytes = 192u << 20;

Kept<KeptPicture>& keptPictures() {
    static auto& kept = *new Kept<KeptPicture>(kKeptBytes);  // drawings may live until the very end
    return kept;
}

// The store takes off bytes() when it erases an entry, so the same number must be added here,
// once, after the pixels are in place.
void KeptPicture::set(std::unique_ptr<Pixels> made) {
    pixels = std::move(made);
    keptPictures().grew(bytes());
}

static double quarters(double v) {
    return std::round(v * 4) / 4;
}

// The key has only the fraction, in quarters, so a drawing moved by whole pixels finds its old
// picture. A tx of 10.3 becomes x = 10 and 0.25; -0.3 becomes -1 and 0.75.
ShapeRaster::ShapeRaster(const Drawing& drawing, const Matrix& to, bool fShapeOnly)
    : drawing(drawing), matrix(to), fShapeOnly(fShapeOnly) {
    const double left = quarters(to.tx), top = quarters(to.ty);
    x = Box::whole(std::floor(left));
    y = Box::whole(std::floor(top));
    matrix.tx = left - std::floor(left);
    matrix.ty = top - std::floor(top);
    // Thin lines are drawn a pixel wide.
    ink =
        Box::around((matrix * drawing.ink()).grown(drawing.plainRect() ? 0 : 0.5)).cut(Box::everywhere().moved(-x, -y));
    key = (Hash() << drawing.id() << matrix << int(fShapeOnly)).value();
}

KeptPicture& ShapeRaster::piece(int column, int row) const {
    if (only) return *only;
    return keptPictures().at(isOnePiece() ? key : (Hash() << key << column << row).value(), drawing.id());
}

void ShapeRaster::draw(KeptPicture& piece, int column, int row) const {
    // Threads that want the same piece wait here for the first one. A piece without ink is set
    // too, with no pixels, and is not tried again.
    std::call_once(piece.once, [&] {
        constexpr int size = 1 << kShift;
        piece.box = isOnePiece() ? ink : Box{0, 0, size, size}.moved(column * size, row * size).cut(ink);
        if (piece.box.isEmpty()) return piece.set(nullptr);
        drawing.setKept();
        auto pixels = std::make_unique<Pixels>(piece.box.width(), piece.box.height());
        paintShape(*pixels, drawing, matrix, piece.box.x0, piece.box.y0, fShapeOnly);
        piece.set(std::move(pixels));
    });
}

static std::unique_ptr<Pixels> half(const Pixels& from) {
    const int width = std::max(from.width() / 2, 1), height = std::max(from.height() / 2, 1);
    auto to = std::make_unique<Pixels>(width, height);
    for (int y = 0; y < height; ++y) {
        const std::uint32_t* upper = from.row(std::min(2 * y, from.height() - 1));
        const std::uint32_t* lower = from.row(std::min(2 * y + 1, from.height() - 1));
        std::uint32_t* out = to->row(y);
        for (int x = 0; x < width; ++x) {
            const int left = std::min(2 * x, from.width() - 1), right = std::min(2 * x + 1, from.width() - 1);
            const std::uint32_t four[] = {upper[left], upper[right], lower[left], lower[right]};
            // Two channels per sum, 16 bits apart: four times 255 and the 2 for rounding make
            // 1022, which cannot run into the neighbour.
            std::uint32_t rb = 0x00020002, ag = 0x00020002;
            for (std::uint32_t p : four) {
                rb += p & 0x00FF00FF;
                ag += p >> 8 & 0x00FF00FF;
            }
            out[x] = (rb >> 2 & 0x00FF00FF) | (ag >> 2 & 0x00FF00FF) << 8;
        }
    }
    return to;
}

const Pixels& halved(const Pixels& pixels, int times) {
    const Pixels* from = &pixels;
    for (int i = 1; i <= times; ++i) {
        // Each size is made from the one before and kept as well. No owner is given, so these go
        // by age alone.
        KeptPicture& kept = keptPictures().at((Hash() << pixels.version() << i).value());
        std::call_once(kept.once, [&] { kept.set(half(*from)); });
        from = kept.pixels.get();
    }
    return *from;
}

}  // namespace runtime

#include "runtime/painter/Rasters.h"

#include <algorithm>
#include <utility>

#include "runtime/painter/ShapePainter.h"

namespace runtime {

// A program of 32 bits lives where memory is short.
constexpr std::size_t kKeptBytes = (sizeof(void*) > 4 ? 128u : 48u) << 20;

Kept<KeptPicture>& keptPictures() {
    static auto& kept = *new Kept<KeptPicture>(kKeptBytes);  // drawings may live until the very end
    return kept;
}

// Each run of pixels as a word, the pixels that differ from the one before, and that many more of the last. The word
// has both numbers.
static std::vector<std::uint32_t> packed(const Pixels& pixels) {
    constexpr std::ptrdiff_t kMost = 0xFFFF;
    std::vector<std::uint32_t> runs{std::uint32_t(pixels.width()), std::uint32_t(pixels.height())};
    const std::uint32_t *from = pixels.row(0), *end = from + pixels.bytes() / sizeof(*from);
    while (from < end) {
        const std::size_t word = runs.size();
        const std::uint32_t* start = from;
        do {
            ++from;
        } while (from < end && from - start < kMost && *from != from[-1]);
        const std::uint32_t differ = std::uint32_t(from - start);
        runs.push_back(0);
        runs.insert(runs.end(), start, from);
        start = from;
        while (from < end && from - start < kMost && *from == from[-1]) ++from;
        runs[word] = differ << 16 | std::uint32_t(from - start);
    }
    runs.shrink_to_fit();
    return runs;
}

std::unique_ptr<Pixels> KeptPicture::unpacked() const {
    auto unpacked = std::make_unique<Pixels>(int(packed_[0]), int(packed_[1]));
    std::uint32_t* to = unpacked->row(0);
    for (auto word = packed_.begin() + 2; word != packed_.end();) {
        const std::uint32_t differ = *word >> 16, more = *word & 0xFFFF;
        to = std::copy_n(word + 1, differ, to);
        word += 1 + differ;
        to = std::fill_n(to, more, word[-1]);
    }
    return unpacked;
}

void KeptPicture::set(std::unique_ptr<Pixels> made) {
    const std::size_t before = bytes();
    pixels = std::move(made);
    packed_ = {};
    keptPictures().grew(bytes() - before);
}

std::size_t KeptPicture::bytes() const {
    return 256 + (pixels ? pixels->bytes() : 0) + packed_.size() * sizeof(std::uint32_t);
}

void KeptPicture::rest() {
    if (!pixels) return;
    packed_ = packed(*pixels);
    pixels = nullptr;
    once_.emplace();
    fAsked = false;
}

static double quarters(double v) { return std::round(v * 4) / 4; }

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

KeptPicture& ShapeRaster::find(int column, int row) {
    if (isOnePiece()) {
        if (!only_) only_ = &keptPictures().at(key, drawing.id());
        return *only_;
    }
    for (const Piece& p : pieces_) {
        if (p.column == column && p.row == row) return *p.picture;
    }
    KeptPicture& found = keptPictures().at((Hash() << key << column << row).value(), drawing.id());
    pieces_.push_back({column, row, &found});
    return found;
}

KeptPicture& ShapeRaster::piece(int column, int row) const {
    if (only_) return *only_;
    return *std::ranges::find_if(pieces_, [&](const Piece& p) { return p.column == column && p.row == row; })->picture;
}

// The part of the box where a figure may be: most large drawings have wide gaps between theirs.
Box ShapeRaster::inkIn(const Box& box) const {
    Box all;
    for (const Rect& figure : drawing.figureInk()) all = all.united(Box::around((matrix * figure).grown(0.5)).cut(box));
    return all;
}

void ShapeRaster::draw(KeptPicture& piece, int column, int row) const {
    piece.make([&]() -> std::unique_ptr<Pixels> {
        constexpr int size = 1 << kShift;
        piece.box = isOnePiece() ? ink : inkIn(Box{0, 0, size, size}.moved(column * size, row * size).cut(ink));
        if (piece.box.isEmpty()) return nullptr;
        drawing.setKept();
        auto pixels = std::make_unique<Pixels>(piece.box.width(), piece.box.height());
        paintShape(*pixels, drawing, matrix, piece.box.x0, piece.box.y0, fShapeOnly);
        return pixels;
    });
}

}  // namespace runtime

#pragma once
#include <atomic>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/Drawing.h"
#include "runtime/painter/Box.h"
#include "runtime/painter/Kept.h"

namespace runtime {

// A picture that some thread makes once.
class KeptPicture {
public:
    std::atomic<bool> fAsked = false;  // somebody is about to make it
    std::unique_ptr<Pixels> pixels;
    Box box;  // where it lies, for those who need it

    // Sets the pixels, unless they are there: those that draw() returns, or what they were before the picture rested.
    template <class Draw>
    void make(Draw&& draw) {
        std::call_once(*once_, [&] { set(packed_.empty() ? draw() : unpacked()); });
    }
    // An empty one takes room too.
    std::size_t bytes() const;
    // Packs the pixels: most drawings have long runs of one colour. They must be made again before they are used.
    void rest();

private:
    void set(std::unique_ptr<Pixels> made);
    std::unique_ptr<Pixels> unpacked() const;

    std::optional<std::once_flag> once_{std::in_place};
    std::vector<std::uint32_t> packed_;
};

// Where a vector shape is drawn: on whole quarters of a pixel, so that what moves needs at most 16 pictures, which are
// cut into pieces when they are large.
struct ShapeRaster {
    ShapeRaster(const Drawing& drawing, const Matrix& matrix, bool fShapeOnly);

    Box box() const { return ink.moved(x, y); }
    // The pieces that touch the box: call(column, row). Both count from the shape's own whole pixel.
    template <class F>
    void eachPiece(const Box& touched, F&& call) const {
        if (isOnePiece()) return call(0, 0);
        Box b = touched.cut(box()).moved(-x, -y);
        for (int row = b.y0 >> kShift; row <= (b.y1 - 1) >> kShift; ++row) {
            for (int column = b.x0 >> kShift; column <= (b.x1 - 1) >> kShift; ++column) call(column, row);
        }
    }
    // Looked up once, before several threads draw.
    KeptPicture& find(int column, int row);
    KeptPicture& piece(int column, int row) const;
    // Does nothing when it is drawn already.
    void draw(KeptPicture& piece, int column, int row) const;

    static constexpr int kShift = 8;
    bool isOnePiece() const { return ink.width() <= 1 << kShift && ink.height() <= 1 << kShift; }

    const Drawing& drawing;
    Matrix matrix;  // within the pieces: only the part of a pixel is left of its place
    int x, y;       // the whole pixels
    Box ink;
    bool fShapeOnly;  // as if everything were opaque
    std::uint64_t key;

private:
    struct Piece {
        int column, row;
        KeptPicture* picture;
    };
    KeptPicture* only_ = nullptr;
    std::vector<Piece> pieces_;  // of one that has several

    Box inkIn(const Box& box) const;
};

// All that painters keep. Trimmed between frames only.
Kept<KeptPicture>& keptPictures();

}  // namespace runtime

#include "runtime/Sprite.h"

#include "runtime/NineSlice.h"
#include "runtime/Recorder.h"
#include "runtime/Stage.h"

namespace runtime {

Graphics& Sprite::graphics() {
    changed();
    return graphics_;
}

void Sprite::setScale9Grid(std::optional<Rect> grid) {
    if (grid == grid_) return;
    grid_ = grid;
    slices_ = nullptr;
    changed();
}

void Sprite::setArt(DrawingPtr art) {
    if (art == art_) return;
    art_ = std::move(art);
    changed();
}

const DrawingPtr& Sprite::sliced(const DrawingPtr& drawing, Slices& slices) const {
    Point scale{scaleX(), scaleY()};
    if (slices.of != drawing || !(slices.scale == scale)) {
        slices = {drawing, runtime::sliced(*drawing, *grid_, scale), scale};
    }
    return slices.drawing;
}

// Calls with each drawing and its place in the sprite's space.
template <class F>
void Sprite::eachDrawing(F&& function) const {
    bool fSliced = grid_ && (scaleX() != 1 || scaleY() != 1) && scaleX() != 0 && scaleY() != 0;
    if (fSliced && !slices_) slices_ = std::make_unique<Slices[]>(2);
    Matrix back = fSliced ? Matrix::scaling(1 / scaleX(), 1 / scaleY()) : Matrix();
    if (art_) function(*(fSliced ? sliced(art_, slices_[0]) : art_), back);
    if (graphics_.isEmpty()) return;
    const DrawingPtr& drawing = graphics_.drawing();
    function(*(fSliced ? sliced(drawing, slices_[1]) : drawing), back);
}

void Sprite::draw(Recorder& recorder) const {
    eachDrawing([&](const Drawing& drawing, const Matrix& matrix) { recorder.shape(drawing, matrix); });
    Container::draw(recorder);
}

Rect Sprite::ownBounds(const Matrix& to) const {
    Rect all = art_ ? to * art_->bounds() : Rect();
    return graphics_.isEmpty() ? all : all.united(to * graphics_.drawing()->bounds());
}

bool Sprite::ownHit(Point local) const {
    bool fHit = false;
    eachDrawing([&](const Drawing& drawing, const Matrix& matrix) {
        fHit = fHit || drawing.contains(matrix.inverse() * local);
    });
    return fHit;
}

void Sprite::startDrag(bool fLockCenter, std::optional<Rect> limits) {
    if (stage()) stage()->startDrag(this, fLockCenter, limits);
}

void Sprite::stopDrag() {
    if (stage()) stage()->stopDrag(this);
}

}  // namespace runtime

#include "runtime/Shape.h"

#include "runtime/Recorder.h"

namespace runtime {

void Shape::setDrawing(DrawingPtr drawing) {
    if (drawing == drawing_) return;
    drawing_ = std::move(drawing);
    changed();
}

void Shape::draw(Recorder& recorder) const {
    if (drawing_) recorder.shape(*drawing_);
}

Rect Shape::ownBounds(const Matrix& to) const { return drawing_ ? to * drawing_->bounds() : Rect(); }

bool Shape::ownHit(Point local) const { return drawing_ && drawing_->contains(local); }

}  // namespace runtime

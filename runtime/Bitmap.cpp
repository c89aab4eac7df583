#include "runtime/Bitmap.h"

#include "runtime/Recorder.h"

namespace runtime {

void Bitmap::setPixels(std::shared_ptr<Pixels> pixels) {
    pixels_ = std::move(pixels);
    changed();
}

void Bitmap::setSmoothing(bool fSmooth) {
    fSmooth_ = fSmooth;
    changed();
}

void Bitmap::draw(Recorder& recorder) const {
    if (pixels_) recorder.picture(*pixels_, {}, fSmooth_);
}

Rect Bitmap::ownBounds(const Matrix& to) const {
    return pixels_ ? to * Rect{0, 0, double(pixels_->width()), double(pixels_->height())} : Rect();
}

bool Bitmap::ownHit(Point local) const {
    return pixels_ && Rect{0, 0, double(pixels_->width()), double(pixels_->height())}.contains(local);
}

}  // namespace runtime

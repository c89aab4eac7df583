#pragma once
#include "runtime/DisplayObject.h"

namespace runtime {

// Shows a picture, or nothing.
class Bitmap : public DisplayObject {
public:
    explicit Bitmap(std::shared_ptr<Pixels> pixels = nullptr, bool fSmooth = true)
        : pixels_(std::move(pixels)), fSmooth_(fSmooth) {}

    const std::shared_ptr<Pixels>& pixels() const { return pixels_; }
    // Also to be called after the pixels were changed.
    void setPixels(std::shared_ptr<Pixels> pixels);
    bool smoothing() const { return fSmooth_; }
    void setSmoothing(bool fSmooth);

protected:
    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    std::shared_ptr<Pixels> pixels_;
    bool fSmooth_;
};

}  // namespace runtime

#pragma once
#include "runtime/DisplayObject.h"

namespace runtime {

// Shows a finished drawing.
class Shape : public DisplayObject {
public:
    explicit Shape(DrawingPtr drawing = nullptr) : drawing_(std::move(drawing)) {}

    const DrawingPtr& drawing() const { return drawing_; }
    void setDrawing(DrawingPtr drawing);

protected:
    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    DrawingPtr drawing_;
};

}  // namespace runtime

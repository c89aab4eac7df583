#pragma once
#include "runtime/DisplayObject.h"
#include "runtime/Graphics.h"

namespace runtime {

// A container that also draws vectors, below its children.
class Sprite : public Container {
public:
    // Whoever asks may draw: the picture counts as changed.
    Graphics& graphics();
    // The part of the drawing that stretches; what lies around it keeps its size when the sprite is scaled.
    const std::optional<Rect>& scale9Grid() const { return grid_; }
    void setScale9Grid(std::optional<Rect> grid);

    // Drags the sprite with the pointer, its origin held inside the limits.
    void startDrag(bool fLockCenter = false, std::optional<Rect> limits = std::nullopt);
    void stopDrag();

protected:
    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    const Drawing* drawing() const;

    Graphics graphics_;
    std::optional<Rect> grid_;
    mutable DrawingPtr sliced_;  // the drawing as the grid and the scale make it
    mutable Point slicedFor_;
};

}  // namespace runtime

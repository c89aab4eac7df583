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
    void setScale9Grid(std::optional<Rect> grid);

    // Drags the sprite with the pointer, its origin held inside the limits.
    void startDrag(bool fLockCenter = false, std::optional<Rect> limits = std::nullopt);
    void stopDrag();

protected:
    // A finished picture below all that graphics() draws, for classes that bring their own.
    void setArt(DrawingPtr art);
    const DrawingPtr& art() const { return art_; }

    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    struct Slices {  // a drawing as the grid and the scale make it
        DrawingPtr of, drawing;
        Point scale;
    };
    const DrawingPtr& sliced(const DrawingPtr& drawing, Slices& slices) const;
    template <class F>
    void eachDrawing(F&& function) const;

    Graphics graphics_;
    DrawingPtr art_;
    std::optional<Rect> grid_;
    mutable std::unique_ptr<Slices[]> slices_;  // of the art and the graphics
};

}  // namespace runtime

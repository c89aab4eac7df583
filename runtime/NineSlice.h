#pragma once
#include "runtime/Drawing.h"

namespace runtime {

// The drawing at a scale, where only the middle of the grid stretches both ways, and the corners keep their size.
// The result is in the scaled space.
DrawingPtr sliced(const Drawing& drawing, const Rect& grid, Point scale);

}  // namespace runtime

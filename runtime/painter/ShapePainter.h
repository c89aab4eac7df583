#pragma once
#include "runtime/Drawing.h"

namespace runtime {

// Draws a vector picture over the pixels, whose left upper corner lies at (left, top) of the matrix's target space.
// For its shape only, everything is drawn opaque.
void paintShape(Pixels& target, const Drawing& drawing, const Matrix& matrix, int left, int top, bool fShapeOnly);

}  // namespace runtime

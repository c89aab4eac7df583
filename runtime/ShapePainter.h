#pragma once
#include "runtime/Drawing.h"

namespace runtime {

// Draws a vector picture over the pixels, whose left upper corner lies at (left, top) of the matrix's target space.
void paintShape(Pixels& target, const Drawing& drawing, const Matrix& matrix, int left = 0, int top = 0);

}  // namespace runtime

#pragma once
#include <memory>

#include "runtime/DrawList.h"

namespace runtime {

class DisplayObject;

// Draws an object, on the stage or not, over what the picture shows: its own space comes under the matrix.
void drawObject(Pixels& target, const DisplayObject& object, const Matrix& matrix = {},
                const ColorTransform& color = {}, BlendMode blend = BlendMode::Normal);

}  // namespace runtime

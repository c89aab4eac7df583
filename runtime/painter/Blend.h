#pragma once
#include "runtime/DrawList.h"
#include "runtime/painter/Kernels.h"

namespace runtime {

// Puts the upper pixels on the lower ones. All are premultiplied.
void blendPixels(std::uint32_t* lower, const std::uint32_t* upper, int count, BlendMode mode);

// Lower becomes upper as far as the mask is opaque.
void mixByMask(std::uint32_t* lower, const std::uint32_t* upper, const std::uint32_t* mask, int count);

// Draws a piece of a picture into the box of a tile. Triangles that share an edge leave no seam.
void paintTriangle(std::uint32_t* tile, TileBox box, const Pixels& pixels, const Vertex* three, bool fSmooth,
                   bool fShapeOnly);

}  // namespace runtime

#pragma once
#include <cstdint>

namespace runtime {

// The inner loops of the painter, built once for each kind of processor. Only plain data here: inline functions of a
// shared header could be linked in from the build for the newer processor.

constexpr int kTile = 64;

// A tile being drawn from the front to the back. Pixels that nothing can change any more are left alone.
struct TileBuffer {
    alignas(64) std::uint32_t pixels[kTile * kTile + 16];  // the loops may read and write back some pixels more
    std::uint64_t todo[kTile];                             // one bit a pixel that is wanted and not yet opaque
    std::uint64_t rows;                                    // one bit a row with any such pixel
};

// A colour transform as the loops want it.
struct Tint {
    enum Kind : std::int32_t { None, Alpha, Full };
    Kind kind = None;
    std::uint32_t alpha = 255;
    float times[4];  // blue, green, red, alpha
    float plus[4];
};

// A picture under a matrix: pixel (x, y) of the tile shows the place (u + x ux + y uy, v + x vx + y vy) of the picture.
struct Sampling {
    const std::uint32_t* pixels;
    std::int32_t stride;
    std::int32_t left, top, right, bottom;  // pixels that may be read
    double uMin, vMin, uMax, vMax;          // what is shown
    double u, v, ux, vx, uy, vy;
    bool fSmooth;
    bool fOnePixel;  // all shown is that one pixel, however large
    // The corners are clear: only places with u + v and u - v within these limits show anything.
    bool fCorners = false;
    double sumMin = 0, sumMax = 0, differenceMin = 0, differenceMax = 0;
    bool fClearEdge = false;  // the outermost pixels are clear, so that the edge needs no smoothing
};

struct TileBox {
    std::int32_t x0, y0, x1, y1;
};

struct Kernels {
    void (*fill)(TileBuffer&, TileBox, std::uint32_t pixel);
    // `from` is the pixel that lands on the box's first corner.
    void (*copy)(TileBuffer&, TileBox, const std::uint32_t* from, std::int64_t stride, const Tint&);
    void (*sample)(TileBuffer&, TileBox, const Sampling&, const Tint&);
    // Multiplies all channels with the alpha of the mask.
    void (*mask)(std::uint32_t* pixels, const std::uint32_t* mask, int count);
};

const Kernels& kernels();  // the fastest that this processor can run

}  // namespace runtime

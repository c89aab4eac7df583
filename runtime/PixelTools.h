#pragma once
#include "runtime/Callback.h"
#include "runtime/DrawList.h"

namespace runtime {

class DisplayObject;

// How something is drawn into a picture.
struct DrawStyle {
    ColorTransform color = {};
    BlendMode blend = BlendMode::Normal;
    std::optional<Rect> clip = std::nullopt;  // of the target
    bool fSmooth = true;                      // pictures that are scaled or turned
    double unit = 1;                          // of the target: how large blurs and shadows are
};

// Works on pictures. Colours are 0xAARRGGBB, not premultiplied; everything is cut at the pictures' borders.
class PixelTools {
public:
    // Draws an object over a picture, with its filters and mask. Its own place, colours, blend mode and being hidden
    // don't count, as if it had just been made.
    static void draw(Pixels& target, const DisplayObject& object, const Matrix& matrix = {},
                     const DrawStyle& style = {});
    static void draw(Pixels& target, const Pixels& picture, const Matrix& matrix = {}, const DrawStyle& style = {});

    // Draws an object into a picture that nobody else has yet: by a worker if it shows nothing but shapes, else at
    // once.
    static void drawLater(const Ref<DisplayObject>& object, std::shared_ptr<Pixels> target, const Matrix& matrix,
                          Callback<void(std::shared_ptr<Pixels>)> done);

    // Any thread may do this with pixels that nobody else has yet.
    static void draw(Pixels& target, const Drawing& drawing, const Matrix& matrix = {});

    static std::uint32_t get(const Pixels& pixels, int x, int y);  // 0 outside
    static void set(Pixels& pixels, int x, int y, std::uint32_t argb);
    static void fill(Pixels& pixels, const Rect& area, std::uint32_t argb);
    // Replaces what was there, or lies over it.
    static void copy(Pixels& target, const Pixels& from, const Rect& area, Point to, bool fOver = false);
    // Only how opaque the pixels are.
    static void copyAlpha(Pixels& target, const Pixels& from, const Rect& area, Point to);
    // Pixels with less alpha become clear.
    static void clearFaint(Pixels& pixels, int alpha);
    // Around all pixels with at least that alpha; empty when there is none.
    static Rect visibleArea(const Pixels& pixels, int alpha = 1);
    static bool isEqual(const Pixels& one, const Pixels& other);

    // Clouds in grey, opaque: layers of smooth noise, each half as large and half as strong. The same seed gives the
    // same ones.
    static void fillClouds(Pixels& pixels, double width, double height, int layers, std::uint32_t seed);
};

}  // namespace runtime

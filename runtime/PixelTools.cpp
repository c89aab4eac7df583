/*
 * Draws objects and pictures into pixels in memory, and copies, edits, measures and compares them.
 * Styled drawing goes through a command list that lives for one call: drawStyled() wraps what its
 * caller records in a clip and a layer, and drawOver() carries the list out on the target. Direct
 * edits write premultiplied pixels and then call touch(), so that caches going by the version
 * notice the change.
 */
#include "runtime/PixelTools.h"

#include <array>
#include <cstring>
#include <numeric>

#include "runtime/DisplayObject.h"
#include "runtime/DisplayObjectExtras.h"
#include "runtime/Loop.h"
#include "runtime/Painter.h"
#include "runtime/Recorder.h"
#include "runtime/painter/Rasters.h"
#include "runtime/painter/ShapePainter.h"

namespace runtime {

namespace {

struct PixelBox {
    int x0, y0, x1, y1;
};

PixelBox insideOf(const Pixels& pixels, const Rect& area) {
    // Adds a little before rounding down, so that 2.9995 becomes 3 and not 2. Both edges round
    // alike, so areas that share an edge neither overlap nor leave a gap.
    auto whole = [](double v, int limit) { return int(std::clamp(std::floor(v + 0.001), 0.0, double(limit))); };
    return {whole(area.x, pixels.width()), whole(area.y, pixels.height()), whole(area.right(), pixels.width()),
            whole(area.bottom(), pixels.height())};
}

// Calls row(to, from, count) for each row of the area that lies in both pictures.
template <class Row>
void eachRowOfBoth(Pixels& target, const Pixels& from, const Rect& area, Point to, Row&& row) {
    PixelBox b = insideOf(from, area);
    const int dx = int(std::floor(to.x)) - int(std::floor(area.x)),
              dy = int(std::floor(to.y)) - int(std::floor(area.y));
    // Keeps x + dx and y + dy inside the target. With area.x 10 and to.x -5, dx is -15 and x0
    // rises to 15, the column that lands at 0.
    b = {std::max(b.x0, -dx), std::max(b.y0, -dy), std::min(b.x1, target.width() - dx),
         std::min(b.y1, target.height() - dy)};
    if (b.x0 >= b.x1) return;
    // Upwards when rows move down within one picture.
    const bool fUp = &target == &from && dy > 0;
    for (int i = 0; i < b.y1 - b.y0; ++i) {
        // When rows move down by 2, row 0 overwrites row 2, so row 2 must have been read by then.
        const int y = fUp ? b.y1 - 1 - i : b.y0 + i;
        row(target.row(y + dy) + b.x0 + dx, from.row(y) + b.x0, b.x1 - b.x0);
    }
    target.touch();
}

// The clip is opened first and closed last, so it also cuts the blended layer. Each opening needs
// its end() under the same condition, or the list no longer pairs up.
template <class Record>
void drawStyled(Pixels& target, const DrawStyle& style, const Rect& bounds, Record&& record) {
    DrawList list;
    Recorder recorder(list, Recorder::Aside);
    recorder.setUnit(style.unit);
    if (style.clip) recorder.clip(*style.clip);
    const bool fLayer = style.blend != BlendMode::Normal;
    if (fLayer) recorder.layer(style.blend, bounds);
    recorder.colored(style.color, [&] { record(recorder); });
    if (fLayer) recorder.end();
    if (style.clip) recorder.end();
    drawOver(list, target);
}

}  // namespace

// Swaps alpha, colours and blend mode for neutral ones while recording and puts them back
// afterwards. The object really changes for that time despite the const, so no other thread may
// use it meanwhile.
void DisplayObject::recordAlone(Recorder& recorder, const Matrix& matrix) const {
    auto* self = const_cast<DisplayObject*>(this);
    self->beforeDraw();
    const double alpha = std::exchange(self->alpha_, 1);
    const ColorTransform color = extras_ ? std::exchange(extras_->color, {}) : ColorTransform();
    const BlendMode blend = extras_ ? std::exchange(extras_->blend, BlendMode::Normal) : BlendMode::Normal;
    recordFlat(recorder, matrix);
    self->alpha_ = alpha;
    if (!extras_) return;
    extras_->color = color;
    extras_->blend = blend;
}

void PixelTools::draw(Pixels& target, const DisplayObject& object, const Matrix& matrix, const DrawStyle& style) {
    drawStyled(target, style, matrix * object.localBounds(), [&](Recorder& recorder) {
        object.recordAlone(recorder, matrix);
    });
}

// Records at once on the calling thread; a worker gets nothing but shapes. If any command is
// something else, `done` is called before this returns, so callers must be ready for both orders.
void PixelTools::drawLater(const Ref<DisplayObject>& object, std::shared_ptr<Pixels> target, const Matrix& matrix,
                           Callback<void(std::shared_ptr<Pixels>)> done) {
    DrawList list;
    Recorder recorder(list, Recorder::Aside);
    object->recordAlone(recorder, matrix);
    std::vector<ShapeRaster> shapes;
    for (const DrawCommand& c : list.commands) {
        if (c.kind != DrawCommand::Shape || c.blend != BlendMode::Normal || c.color >= 0) {
            drawOver(list, *target);
            return done(target);
        }
        shapes.emplace_back(*c.drawing, c.matrix, false);
    }
    const auto paint = [target, shapes = std::move(shapes)] {
        for (const ShapeRaster& shape : shapes) {
            paintShape(*target, shape.drawing, Matrix::translation(shape.x, shape.y) * shape.matrix, 0, 0, false);
        }
    };
    Loop::get().work(paint, [object, target, done] { done(target); });  // the object holds its drawings
}

void PixelTools::draw(Pixels& target, const Drawing& drawing, const Matrix& matrix) {
    paintShape(target, drawing, matrix, 0, 0, false);
}

void PixelTools::draw(Pixels& target, const Pixels& picture, const Matrix& matrix, const DrawStyle& style) {
    const Rect all{0, 0, double(picture.width()), double(picture.height())};
    // Drawing would read pixels it has already changed, so the source becomes a copy that outlives
    // the call.
    if (&target == &picture) return draw(target, Pixels(picture), matrix, style);
    drawStyled(
        target, style, matrix * all, [&](Recorder& recorder) { recorder.picture(picture, matrix, style.fSmooth); });
}

std::uint32_t PixelTools::get(const Pixels& pixels, int x, int y) {
    if (x < 0 || y < 0 || x >= pixels.width() || y >= pixels.height()) return 0;
    return unpremultiplied(pixels.row(y)[x]);
}

void PixelTools::set(Pixels& pixels, int x, int y, std::uint32_t argb) {
    fill(pixels, {double(x), double(y), 1, 1}, argb);
}

void PixelTools::fill(Pixels& pixels, const Rect& area, std::uint32_t argb) {
    const PixelBox b = insideOf(pixels, area);
    const std::uint32_t pixel = premultiplied(argb);
    // An area of width -5 at x 10 gives x0 10 and x1 5, but std::fill needs an end that isn't
    // before its start.
    for (int y = b.y0; y < b.y1; ++y) std::fill(pixels.row(y) + b.x0, pixels.row(y) + std::max(b.x0, b.x1), pixel);
    pixels.touch();
}

void PixelTools::copy(Pixels& target, const Pixels& from, const Rect& area, Point to, bool fOver) {
    if (fOver) {
        DrawStyle style;
        const Point by = to - Point{area.x, area.y};
        style.clip = Rect{to.x, to.y, area.width, area.height};
        return draw(target, from, Matrix::translation(std::floor(by.x), std::floor(by.y)), style);
    }
    eachRowOfBoth(target, from, area, to, [](std::uint32_t* out, const std::uint32_t* in, int count) {
        std::memmove(out, in, count * sizeof *in);
    });
}

void PixelTools::copyAlpha(Pixels& target, const Pixels& from, const Rect& area, Point to) {
    eachRowOfBoth(target, from, area, to, [](std::uint32_t* out, const std::uint32_t* in, int count) {
        for (int i = 0; i < count; ++i) {
            if (in[i] >> 24 == 255 && out[i] >> 24 == 255) continue;
            // Takes the colour out of its old alpha and multiplies it by the new: 0xFF804020 with
            // alpha 0x80 becomes 0x80402010. A target pixel that was clear has no colour left and
            // turns black.
            out[i] = in[i] >> 24 == 0 ? 0 : premultiplied((unpremultiplied(out[i]) & 0xFFFFFF) | (in[i] & 0xFF000000));
        }
    });
}

void PixelTools::clearFaint(Pixels& pixels, int alpha) {
    for (int y = 0; y < pixels.height(); ++y) {
        std::uint32_t* row = pixels.row(y);
        for (int x = 0; x < pixels.width(); ++x) {
            if (int(row[x] >> 24) < alpha) row[x] = 0;
        }
    }
    pixels.touch();
}

// Right and bottom lie one past the last visible pixel. The search from a row's right end stops at
// the edge found so far, since a row that reaches less far can't widen the area: with right at 40,
// it stops at column 40.
Rect PixelTools::visibleArea(const Pixels& pixels, int alpha) {
    int left = pixels.width(), right = 0, top = pixels.height(), bottom = 0;
    for (int y = 0; y < pixels.height(); ++y) {
        const std::uint32_t *row = pixels.row(y), *end = row + pixels.width();
        auto isSeen = [alpha](std::uint32_t p) { return int(p >> 24) >= alpha; };
        const std::uint32_t* first = std::find_if(row, end, isSeen);
        if (first == end) continue;
        top = std::min(top, y);
        bottom = y + 1;
        left = std::min(left, int(first - row));
        while (end - row > right && !isSeen(end[-1])) --end;
        right = std::max(right, int(end - row));
    }
    return right > 0 ? Rect::fromEdges(left, top, right, bottom) : Rect();
}

bool PixelTools::isEqual(const Pixels& one, const Pixels& other) {
    return one.width() == other.width() && one.height() == other.height() &&
           std::memcmp(one.row(0), other.row(0), one.bytes()) == 0;
}

// --- clouds ---

namespace {

class Noise {
public:
    explicit Noise(std::uint32_t seed) {
        std::iota(order_.begin(), order_.begin() + 256, 0);
        for (int i = 255; i > 0; --i) {
            // Wraps at 32 bits. The lowest bits of such a generator repeat after few steps, so the
            // place comes from higher ones.
            seed = seed * 1664525 + 1013904223;
            std::swap(order_[i], order_[(seed >> 8) % (i + 1)]);
        }
        // Doubled, so that a table value of 255 plus a row of 255 finds index 510 without
        // wrapping.
        std::copy(order_.begin(), order_.begin() + 256, order_.begin() + 256);
    }

    // -1 to 1, smooth, 0 at whole places.
    double at(double x, double y) const {
        const double left = std::floor(x), top = std::floor(y);
        x -= left, y -= top;
        const int column = int(left) & 255, row = int(top) & 255;
        const double u = eased(x), v = eased(y);
        const auto corner = [&](int dx, int dy) {
            const double angle = order_[order_[column + dx] + ((row + dy) & 255)] * (6.283185307179586 / 256);
            // The table gives each corner one of 256 directions. Mixed products with the way from
            // the corner reach about 0.707 at most, hence the factor.
            return (std::cos(angle) * (x - dx) + std::sin(angle) * (y - dy)) * 1.41;
        };
        return std::lerp(std::lerp(corner(0, 0), corner(1, 0), u), std::lerp(corner(0, 1), corner(1, 1), u), v);
    }

private:
    static double eased(double t) { return t * t * t * (t * (t * 6 - 15) + 10); }
    std::array<int, 512> order_;
};

}  // namespace

void PixelTools::fillClouds(Pixels& pixels, double width, double height, int layers, std::uint32_t seed) {
    const Noise noise(seed);
    for (int y = 0; y < pixels.height(); ++y) {
        for (int x = 0; x < pixels.width(); ++x) {
            double sum = 0, strength = 1, size = 1;
            for (int i = 0; i < layers; ++i, strength /= 2, size /= 2) {
                // With width 64, cells are 64 pixels wide in layer 0 and 32 in layer 1. The
                // offsets lead each layer to other cells.
                sum += noise.at(x / (width * size) + i * 17, y / (height * size) + i * 31) * strength;
            }
            // Layers can add up to more than 1, as 1 + 0.5 + 0.25, hence the clamp. A sum of 0
            // gives 127.
            const std::uint32_t grey = std::uint32_t(std::clamp((sum + 1) * 127.5, 0.0, 255.0));
            pixels.row(y)[x] = 0xFF000000 | grey * 0x010101;
        }
    }
    pixels.touch();
}

}  // namespace runtime

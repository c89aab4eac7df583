/*
 * Changes a picture in place by a list of filters: blurs, colour matrices, glows and shadows.
 * applyFilters() runs them in order, so each works on what the one before it left. Blurs and halos
 * share one running-sum box blur, over four channels or over opacity alone. The picture never
 * grows here and what spreads past its edge is lost, so the room that filterReach() reports has to
 * be around it beforehand.
 */
#include "runtime/player/Filters.h"

#include <numbers>

namespace runtime {

namespace {

// As a compiler vector, the four channels of a pixel go through the blur's sums together, in the
// same template that serves plain floats.
typedef float Four __attribute__((vector_size(16)));

// One pass of a box blur of real width along lines of `step` apart values: the mean of the width around each value.
template <class T>
void blurLine(T* line, int count, std::ptrdiff_t step, double width, std::vector<T>& copy) {
    // The window is the value itself, the whole neighbours on both sides and a part of the next
    // ones. A width of 4 has radius 1.5: three full values and half of one at each end. The width
    // must be at least 1.
    const float radius = float((width - 1) / 2);
    const int whole = int(radius);
    const float part = radius - float(whole), by = 1 / float(width);
    // Zeros around the copy let the window run over both ends without tests, so a line fades out
    // there.
    const int margin = whole + 2;
    copy.assign(count + 2 * margin, T{});
    for (int i = 0; i < count; ++i) copy[margin + i] = line[i * step];
    T sum{};
    const T* in = copy.data() + margin;
    // Starts one value short: the loop adds the right end before it uses the sum and takes off the
    // left end afterwards. So the time per value does not grow with the width.
    for (int i = -whole; i < whole; ++i) sum += in[i];
    for (int i = 0; i < count; ++i) {
        sum += in[i + whole];
        line[i * step] = (sum + (in[i - whole - 1] + in[i + whole + 1]) * part) * by;
        sum -= in[i - whole];
    }
}

template <class T>
void boxBlur(std::vector<T>& values, int width, int height, double blurX, double blurY, int quality) {
    std::vector<T> copy;
    for (int pass = 0; pass < quality; ++pass) {
        if (blurX > 1) {
            for (int y = 0; y < height; ++y) blurLine(values.data() + std::size_t(y) * width, width, 1, blurX, copy);
        }
        if (blurY > 1) {
            for (int x = 0; x < width; ++x) blurLine(values.data() + x, height, width, blurY, copy);
        }
    }
}

// Zero or less means no pass. Drawing and filterReach() both take their limits from here and from
// blurred(), so that they agree.
int passes(const Filter& f) {
    return std::clamp(f.quality, 0, 15);
}

double blurred(double size) {
    return std::clamp(size, 0.0, 255.0);
}

void blur(Pixels& pixels, const Filter& f) {
    const std::size_t count = pixels.bytes() / 4;
    std::uint32_t* p = pixels.row(0);
    std::vector<Four> values(count);
    for (std::size_t i = 0; i < count; ++i) {
        values[i] = Four{float(p[i] & 255), float(p[i] >> 8 & 255), float(p[i] >> 16 & 255), float(p[i] >> 24)};
    }
    boxBlur(values, pixels.width(), pixels.height(), blurred(f.blurX), blurred(f.blurY), passes(f));
    for (std::size_t i = 0; i < count; ++i) {
        const Four v = values[i] + 0.5f;
        p[i] = std::uint32_t(v[0]) | std::uint32_t(v[1]) << 8 | std::uint32_t(v[2]) << 16 | std::uint32_t(v[3]) << 24;
    }
}

void colorMatrix(Pixels& pixels, const std::array<double, 20>& m) {
    std::uint32_t* p = pixels.row(0);
    for (std::size_t i = 0; i < pixels.bytes() / 4; ++i) {
        // Empty pixels stay empty, whatever the matrix adds. For the others it works on colours
        // without their opacity, which is multiplied in again at the end.
        if (p[i] == 0) continue;
        const std::uint32_t c = unpremultiplied(p[i]);
        const double in[] = {double(c >> 16 & 255), double(c >> 8 & 255), double(c & 255), double(c >> 24)};
        std::uint32_t out = 0;
        for (int row = 0; row < 4; ++row) {
            // Four factors and an amount to add, on the scale of 0 to 255. Rows 0 to 3 go to bits
            // 16, 8, 0 and 24.
            const double* k = m.data() + 5 * row;
            const double v = k[0] * in[0] + k[1] * in[1] + k[2] * in[2] + k[3] * in[3] + k[4];
            out |= std::uint32_t(std::clamp(v + 0.5, 0.0, 255.0)) << (row == 3 ? 24 : 16 - 8 * row);
        }
        p[i] = premultiplied(out);
    }
}

Point shadowPlace(const Filter& f) {
    if (f.kind != Filter::DropShadow) return {};
    const double angle = f.angle * std::numbers::pi / 180;
    return {std::cos(angle) * f.distance, std::sin(angle) * f.distance};
}

// How opaque the picture is, moved by some pixels and blurred: 0 to 1.
std::vector<float> haloOf(const Pixels& pixels, const Filter& f) {
    const int width = pixels.width(), height = pixels.height();
    const Point by = shadowPlace(f);
    // Rounded down, so that the fraction is never negative: a move by -0.25 becomes -1 and 0.75.
    // Each pixel then mixes the four that it falls between.
    const int dx = int(std::floor(by.x)), dy = int(std::floor(by.y));
    const float fx = float(by.x - dx), fy = float(by.y - dy);
    auto alpha = [&](int x, int y) {
        return x >= 0 && y >= 0 && x < width && y < height ? float(pixels.row(y)[x] >> 24) / 255 : 0.0f;
    };
    std::vector<float> halo(std::size_t(width) * height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            float v = alpha(x - dx, y - dy);
            if (fx > 0.01f || fy > 0.01f) {
                v = v * (1 - fx) * (1 - fy) + alpha(x - dx - 1, y - dy) * fx * (1 - fy) +
                    alpha(x - dx, y - dy - 1) * (1 - fx) * fy + alpha(x - dx - 1, y - dy - 1) * fx * fy;
            }
            halo[std::size_t(y) * width + x] = v;
        }
    }
    boxBlur(halo, width, height, blurred(f.blurX), blurred(f.blurY), passes(f));
    return halo;
}

// Glows and shadows: a halo in one colour, behind the picture or, as an inner one, on it.
void halo(Pixels& pixels, const Filter& f) {
    const std::vector<float> halo = haloOf(pixels, f);
    const float color[] = {float(f.color & 255), float(f.color >> 8 & 255), float(f.color >> 16 & 255), 255};
    const float strength = float(std::clamp(f.strength, 0.0, 255.0)), alpha = float(std::clamp(f.alpha, 0.0, 1.0));
    std::uint32_t* p = pixels.row(0);
    for (std::size_t i = 0; i < halo.size(); ++i) {
        const float own = float(p[i] >> 24) / 255;
        // Strength is cut off at 1 before alpha applies: 0.5 with strength 4 and alpha 0.5 gives
        // 0.5, not 1.
        float shade = std::clamp((f.fInner ? 1 - halo[i] : halo[i]) * strength, 0.0f, 1.0f) * alpha;
        float keep = 1;  // of the picture
        if (f.fInner) {
            // Taken before shade is multiplied by own: what the picture loses the halo fills, and
            // its opacity stays the same.
            keep = 1 - shade;
            shade *= own;
        } else if (!f.fHideObject || f.fKnockout) {
            // Only what the picture lets through shows the halo behind it. A hidden object without
            // knockout skips this, and its halo is whole.
            shade *= 1 - own;
        }
        if (f.fKnockout || f.fHideObject) keep = 0;
        std::uint32_t out = 0;
        for (int c = 0; c < 4; ++c) {
            const float v = float(p[i] >> (8 * c) & 255) * keep + color[c] * shade;
            out |= std::uint32_t(std::min(v + 0.5f, 255.0f)) << (8 * c);
        }
        p[i] = out;
    }
}

}  // namespace

Box filterReach(std::span<const Filter> filters) {
    Box reach;
    for (const Filter& f : filters) {
        if (f.kind == Filter::ColorMatrix || f.fInner) continue;
        const Point by = shadowPlace(f);
        // A blur of 4 in 3 passes reaches 6 pixels, and one more is for rounding.
        const int x = int(std::ceil(blurred(f.blurX) / 2 * passes(f))) + 1;
        const int y = int(std::ceil(blurred(f.blurY) / 2 * passes(f))) + 1;
        // Sides add up because each filter spreads the outcome of the last. They never shrink: a
        // shadow 10 to the right that reaches 7 adds 0 on the left and 17 on the right.
        reach.x0 += std::min(Box::whole(std::floor(by.x)) - x, 0);
        reach.y0 += std::min(Box::whole(std::floor(by.y)) - y, 0);
        reach.x1 += std::max(Box::whole(std::ceil(by.x)) + x, 0);
        reach.y1 += std::max(Box::whole(std::ceil(by.y)) + y, 0);
    }
    return reach;
}

void applyFilters(Pixels& pixels, std::span<const Filter> filters) {
    // The filters take row(0) without asking, so an empty picture must not get to them.
    if (pixels.bytes() == 0) return;
    for (const Filter& f : filters) {
        if (f.kind == Filter::Blur) {
            blur(pixels, f);
        } else if (f.kind == Filter::ColorMatrix) {
            colorMatrix(pixels, f.matrix);
        } else {
            halo(pixels, f);
        }
    }
}

}  // namespace runtime

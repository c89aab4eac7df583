#include "runtime/painter/Filters.h"

#include <numbers>

namespace runtime {

namespace {

typedef float Four __attribute__((vector_size(16)));

// Box blurs of real width down the columns: each value becomes the mean of that many around it. Whole rows at a time,
// which the compiler turns into vectors.
template <class T>
void blurDown(std::vector<T>& values, int width, int height, double size, int passes) {
    const float radius = float((size - 1) / 2);
    const int whole = int(radius);
    const float part = radius - float(whole), by = 1 / float(size);
    const std::vector<T> none(width);
    std::vector<T> copy, sum;
    for (int pass = 0; pass < passes; ++pass) {
        copy = values;
        sum.assign(width, T{});
        auto row = [&](int y) { return y >= 0 && y < height ? copy.data() + std::size_t(y) * width : none.data(); };
        T* __restrict total = sum.data();
        for (int y = 0; y < std::min(whole, height); ++y) {
            const T* in = row(y);
            for (int x = 0; x < width; ++x) total[x] += in[x];
        }
        for (int y = 0; y < height; ++y) {
            const T *first = row(y - whole), *last = row(y + whole), *before = row(y - whole - 1),
                    *after = row(y + whole + 1);
            T* __restrict out = values.data() + std::size_t(y) * width;
            for (int x = 0; x < width; ++x) {
                const T all = total[x] + last[x];
                out[x] = (all + (before[x] + after[x]) * part) * by;
                total[x] = all - first[x];
            }
        }
    }
}

template <class T>
void transpose(std::vector<T>& values, int width, int height) {
    constexpr int block = 16;
    std::vector<T> out(values.size());
    for (int top = 0; top < height; top += block) {
        for (int left = 0; left < width; left += block) {
            for (int y = top; y < std::min(top + block, height); ++y) {
                for (int x = left; x < std::min(left + block, width); ++x) {
                    out[std::size_t(x) * height + y] = values[std::size_t(y) * width + x];
                }
            }
        }
    }
    values = std::move(out);
}

template <class T>
void boxBlur(std::vector<T>& values, int width, int height, double blurX, double blurY, int quality) {
    if (blurY > 1) blurDown(values, width, height, blurY, quality);
    if (blurX <= 1) return;
    transpose(values, width, height);
    blurDown(values, height, width, blurX, quality);
    transpose(values, height, width);
}

int passes(const Filter& f) { return std::clamp(f.quality, 0, 15); }

double blurred(double size) { return std::clamp(size, 0.0, 255.0); }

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
        if (p[i] == 0) continue;
        const std::uint32_t c = unpremultiplied(p[i]);
        const double in[] = {double(c >> 16 & 255), double(c >> 8 & 255), double(c & 255), double(c >> 24)};
        std::uint32_t out = 0;
        for (int row = 0; row < 4; ++row) {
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

// How opaque the picture is, moved by some pixels and blurred: 0 to 255.
std::vector<float> haloOf(const Pixels& pixels, const Filter& f) {
    const int width = pixels.width(), height = pixels.height();
    const Point by = shadowPlace(f);
    const int dx = int(std::floor(by.x)), dy = int(std::floor(by.y));
    const float fx = float(by.x - dx), fy = float(by.y - dy);
    std::vector<float> halo(std::size_t(width) * height);
    auto add = [&](int dx, int dy, float weight) {
        if (weight < 0.01f) return;
        for (int y = std::max(dy, 0); y < std::min(height + dy, height); ++y) {
            const std::uint32_t* in = pixels.row(y - dy) - dx;
            float* out = halo.data() + std::size_t(y) * width;
            for (int x = std::max(dx, 0); x < std::min(width + dx, width); ++x) {
                out[x] += float(int(in[x] >> 24)) * weight;
            }
        }
    };
    add(dx, dy, (1 - fx) * (1 - fy));
    add(dx + 1, dy, fx * (1 - fy));
    add(dx, dy + 1, (1 - fx) * fy);
    add(dx + 1, dy + 1, fx * fy);
    boxBlur(halo, width, height, blurred(f.blurX), blurred(f.blurY), passes(f));
    return halo;
}

std::uint32_t faintPixel(std::uint32_t pixel, std::uint32_t a) {
    std::uint32_t rb = (pixel & 0x00FF00FF) * a + 0x00800080, ag = (pixel >> 8 & 0x00FF00FF) * a + 0x00800080;
    rb = (rb + (rb >> 8 & 0x00FF00FF)) >> 8 & 0x00FF00FF;
    ag = (ag + (ag >> 8 & 0x00FF00FF)) & 0xFF00FF00;
    return rb | ag;
}

// Glows and shadows: a halo in one colour, behind the picture or, as an inner one, on it.
void halo(Pixels& pixels, const Filter& f) {
    const std::vector<float> halo = haloOf(pixels, f);
    const float strength = float(std::clamp(f.strength, 0.0, 255.0)), alpha = float(std::clamp(f.alpha, 0.0, 1.0));
    std::uint32_t shades[256];
    for (std::uint32_t a = 0; a < 256; ++a) shades[a] = faintPixel(0xFF000000 | f.color, a);
    const bool fHidden = f.fKnockout || f.fHideObject, fBehind = !f.fHideObject || f.fKnockout;
    std::uint32_t* p = pixels.row(0);
    for (std::size_t i = 0; i < halo.size(); ++i) {
        const float dark = (f.fInner ? 255 - halo[i] : halo[i]) * strength;
        const float shade = (dark < 255 ? std::max(dark, 0.0f) : 255) * alpha;
        const std::uint32_t own = p[i] >> 24, part = std::uint32_t(shade + 0.5f);
        if (f.fInner) {
            const std::uint32_t inside = faintPixel(shades[part], own);
            p[i] = fHidden ? inside : faintPixel(p[i], 255 - part) + inside;
        } else {
            const std::uint32_t visible = fBehind ? std::uint32_t(shade * float(int(255 - own)) / 255 + 0.5f) : part;
            p[i] = (fHidden ? 0 : p[i]) + shades[visible];
        }
    }
}

}  // namespace

Box filterReach(std::span<const Filter> filters) {
    Box reach;
    for (const Filter& f : filters) {
        if (f.kind == Filter::ColorMatrix || f.fInner) continue;
        const Point by = shadowPlace(f);
        const int x = int(std::ceil(blurred(f.blurX) / 2 * passes(f))) + 1;
        const int y = int(std::ceil(blurred(f.blurY) / 2 * passes(f))) + 1;
        reach.x0 += std::min(Box::whole(std::floor(by.x)) - x, 0);
        reach.y0 += std::min(Box::whole(std::floor(by.y)) - y, 0);
        reach.x1 += std::max(Box::whole(std::ceil(by.x)) + x, 0);
        reach.y1 += std::max(Box::whole(std::ceil(by.y)) + y, 0);
    }
    return reach;
}

void applyFilters(Pixels& pixels, std::span<const Filter> filters) {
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

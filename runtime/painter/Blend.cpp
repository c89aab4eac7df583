#include "runtime/painter/Blend.h"

#include "runtime/painter/Rasters.h"

namespace runtime {

namespace {

int by255(int v) {
    v += 128;
    return (v + (v >> 8)) >> 8;
}

// One colour channel; l and u are premultiplied with la and ua.
template <BlendMode mode>
int blendedChannel(int l, int u, int la, int ua) {
    const int over = by255(u * (255 - la) + l * (255 - ua));  // where only one of them is
    if constexpr (mode == BlendMode::Multiply) return over + by255(l * u);
    if constexpr (mode == BlendMode::Screen) return l + u - by255(l * u);
    if constexpr (mode == BlendMode::Overlay) {
        return over + (2 * l <= la ? by255(2 * l * u) : by255(ua * la - 2 * (la - l) * (ua - u)));
    }
    return l;
}

template <BlendMode mode>
void separable(std::uint32_t* lower, const std::uint32_t* upper, int count) {
    for (int i = 0; i < count; ++i) {
        const std::uint32_t l = lower[i], u = upper[i];
        const int la = int(l >> 24), ua = int(u >> 24);
        if (ua == 0) continue;
        std::uint32_t out = std::uint32_t(la + ua - by255(la * ua)) << 24;
        for (int shift = 0; shift < 24; shift += 8) {
            const int v = blendedChannel<mode>(l >> shift & 255, u >> shift & 255, la, ua);
            out |= std::uint32_t(std::clamp(v, 0, 255)) << shift;
        }
        lower[i] = out;
    }
}

std::uint32_t times(std::uint32_t pixel, int a) {
    std::uint32_t rb = (pixel & 0x00FF00FF) * a + 0x00800080, ag = (pixel >> 8 & 0x00FF00FF) * a + 0x00800080;
    rb = (rb + (rb >> 8 & 0x00FF00FF)) >> 8 & 0x00FF00FF;
    ag = (ag + (ag >> 8 & 0x00FF00FF)) & 0xFF00FF00;
    return rb | ag;
}

std::uint32_t added(std::uint32_t l, std::uint32_t u) {
    std::uint32_t out = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        out |= std::min((l >> shift & 255) + (u >> shift & 255), 255u) << shift;
    }
    return out;
}

}  // namespace

void blendPixels(std::uint32_t* lower, const std::uint32_t* upper, int count, BlendMode mode) {
    switch (mode) {
        case BlendMode::Multiply:
            return separable<BlendMode::Multiply>(lower, upper, count);
        case BlendMode::Screen:
            return separable<BlendMode::Screen>(lower, upper, count);
        case BlendMode::Overlay:
            return separable<BlendMode::Overlay>(lower, upper, count);
        case BlendMode::Add:
            for (int i = 0; i < count; ++i) lower[i] = added(lower[i], upper[i]);
            return;
        case BlendMode::Erase:
            for (int i = 0; i < count; ++i) lower[i] = times(lower[i], 255 - int(upper[i] >> 24));
            return;
        case BlendMode::Alpha:
            for (int i = 0; i < count; ++i) lower[i] = times(lower[i], int(upper[i] >> 24));
            return;
        case BlendMode::Normal:
        case BlendMode::Layer:
            for (int i = 0; i < count; ++i) lower[i] = upper[i] + times(lower[i], 255 - int(upper[i] >> 24));
    }
}

void mixByMask(std::uint32_t* lower, const std::uint32_t* upper, const std::uint32_t* mask, int count) {
    for (int i = 0; i < count; ++i) {
        const int a = int(mask[i] >> 24);
        if (a) lower[i] = added(times(upper[i], a), times(lower[i], 255 - a));
    }
}

// --- triangles ---

namespace {

std::uint32_t between(std::uint32_t p, std::uint32_t q, std::uint32_t f) {
    const std::uint32_t rb = ((p & 0x00FF00FF) * (256 - f) + (q & 0x00FF00FF) * f + 0x00800080) >> 8 & 0x00FF00FF;
    const std::uint32_t ag = ((p >> 8 & 0x00FF00FF) * (256 - f) + (q >> 8 & 0x00FF00FF) * f + 0x00800080) & 0xFF00FF00;
    return rb | ag;
}

std::uint32_t pixelAt(const Pixels& pixels, double u, double v, bool fSmooth) {
    const int right = pixels.width() - 1, bottom = pixels.height() - 1;
    if (!fSmooth) return pixels.row(std::clamp(int(v), 0, bottom))[std::clamp(int(u), 0, right)];
    u = std::clamp(u - 0.5, 0.0, double(right));
    v = std::clamp(v - 0.5, 0.0, double(bottom));
    const int x = int(u), y = int(v), x2 = std::min(x + 1, right);
    const std::uint32_t fx = std::uint32_t((u - x) * 256), fy = std::uint32_t((v - y) * 256);
    const std::uint32_t *upper = pixels.row(y), *lower = pixels.row(std::min(y + 1, bottom));
    return between(between(upper[x], upper[x2], fx), between(lower[x], lower[x2], fx), fy);
}

// a + b x + c y over the tile.
struct Plane {
    double a, b, c;
    double at(double x, double y) const { return a + b * x + c * y; }
};

// How far a pixel lies inside the edge from p to q, in pixels.
Plane edgePlane(Point p, Point q, double side) {
    const Point along = q - p;
    const double by = side / std::max(along.length(), 1e-9);
    return {(along.y * p.x - along.x * p.y) * by, -along.y * by, along.x * by};
}

}  // namespace

void paintTriangle(std::uint32_t* tile, TileBox box, const Pixels& picture, const Vertex* t, bool fSmooth,
                   bool fShapeOnly) {
    const Point ab = t[1].at - t[0].at, ac = t[2].at - t[0].at;
    const double area = ab.x * ac.y - ab.y * ac.x;
    if (!(std::abs(area) > 1e-6) || !(t[0].q > 0 && t[1].q > 0 && t[2].q > 0)) return;

    const Pixels* pixels = &picture;
    double scale = 1;
    const Point uv1 = t[1].texture - t[0].texture, uv2 = t[2].texture - t[0].texture;
    const double step = std::sqrt(std::abs((uv1.x * uv2.y - uv1.y * uv2.x) / area));
    if (fSmooth && step > 1.42 && step < 1e5) {
        const int times = std::min(int(std::lround(std::log2(step))), 15);
        pixels = &picture.halved(times);
        scale = std::ldexp(1.0, -times);
    }
    // Values that run evenly over the screen: the texture's place and 1, all by depth.
    auto plane = [&](double v0, double v1, double v2) {
        const double d1 = v1 - v0, d2 = v2 - v0;
        const double b = (d1 * ac.y - d2 * ab.y) / area, c = (d2 * ab.x - d1 * ac.x) / area;
        return Plane{v0 - b * t[0].at.x - c * t[0].at.y, b, c};
    };
    const Plane q = plane(t[0].q, t[1].q, t[2].q);
    auto texturePlane = [&](double Point::* v) {
        return plane(
            t[0].texture.*v * scale * t[0].q, t[1].texture.*v * scale * t[1].q, t[2].texture.*v * scale * t[2].q);
    };
    const Plane u = texturePlane(&Point::x), v = texturePlane(&Point::y);
    const double side = area > 0 ? 1 : -1;
    const Plane edges[] = {
        edgePlane(t[0].at, t[1].at, side), edgePlane(t[1].at, t[2].at, side), edgePlane(t[2].at, t[0].at, side)};
    auto span = [&](double Point::* v, int low, int high) {
        auto [least, most] = std::minmax({t[0].at.*v, t[1].at.*v, t[2].at.*v});
        return std::pair(int(std::clamp(std::floor(least - 0.5), double(low), double(high))),
                         int(std::clamp(std::ceil(most + 0.5), double(low), double(high))));
    };
    const auto [x0, x1] = span(&Point::x, box.x0, box.x1);
    const auto [y0, y1] = span(&Point::y, box.y0, box.y1);
    for (int row = y0; row < y1; ++row) {
        std::uint32_t* out = tile + row * kTile;
        const double y = row + 0.5;
        for (int column = x0; column < x1; ++column) {
            const double x = column + 0.5;
            const double inside = std::min({edges[0].at(x, y), edges[1].at(x, y), edges[2].at(x, y)}) + 0.5;
            if (inside <= 0) continue;
            const double depth = 1 / std::max(q.at(x, y), 1e-9);
            std::uint32_t p =
                fShapeOnly ? 0xFFFFFFFF : pixelAt(*pixels, u.at(x, y) * depth, v.at(x, y) * depth, fSmooth);
            if (inside < 1) p = times(p, int(inside * 255 + 0.5));
            // Neighbours add up to a full pixel; only what is more than that covers what was there.
            const int own = int(p >> 24), there = int(out[column] >> 24);
            out[column] =
                own + there <= 255 ? added(out[column], p) : added(times(out[column], 255 * (255 - own) / there), p);
        }
    }
}

}  // namespace runtime

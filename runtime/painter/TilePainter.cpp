#include "runtime/painter/TilePainter.h"

#include <cstring>

#include "runtime/painter/Blend.h"

namespace runtime {

constexpr TileBox kWholeTile = {0, 0, kTile, kTile};

// A tile's pixels, clear at first. Memory is kept for the thread's next one.
class TilePainter::Buffer {
public:
    explicit Buffer(TileBox area) {
        take();
        const std::uint64_t columns = ~std::uint64_t(0) >> (kTile - (area.x1 - area.x0)) << area.x0;
        for (int y = 0; y < kTile; ++y) buffer_->todo[y] = y >= area.y0 && y < area.y1 ? columns : 0;
        buffer_->rows = ~std::uint64_t(0) >> (kTile - (area.y1 - area.y0)) << area.y0;
    }
    // Copies only what is still to be done in the other one.
    explicit Buffer(const TileBuffer& like) {
        take();
        std::memcpy(buffer_->todo, like.todo, sizeof like.todo);
        buffer_->rows = like.rows;
    }
    Buffer(const Buffer&) = delete;
    ~Buffer() { free().push_back(std::move(buffer_)); }
    TileBuffer& operator*() const { return *buffer_; }
    TileBuffer* operator->() const { return buffer_.get(); }

private:
    static std::vector<std::unique_ptr<TileBuffer>>& free() {
        thread_local std::vector<std::unique_ptr<TileBuffer>> buffers;
        return buffers;
    }
    void take() {
        if (free().empty()) {
            buffer_ = std::make_unique<TileBuffer>();
        } else {
            buffer_ = std::move(free().back());
            free().pop_back();
            std::memset(buffer_->pixels, 0, sizeof buffer_->pixels);
        }
    }
    std::unique_ptr<TileBuffer> buffer_;
};

static Tint tintOf(const ColorTransform& t) {
    Tint tint;
    ColorTransform plain;
    plain.alpha = t.alpha;
    if (t == plain && t.alpha >= 0 && t.alpha <= 1) {
        tint.alpha = std::uint32_t(std::lround(t.alpha * 255));
        tint.kind = tint.alpha == 255 ? Tint::None : Tint::Alpha;
        return tint;
    }
    tint.kind = Tint::Full;
    const double times[] = {t.blue, t.green, t.red, t.alpha};
    const double plus[] = {t.blueOffset, t.greenOffset, t.redOffset, t.alphaOffset};
    std::copy(times, times + 4, tint.times);
    std::copy(plus, plus + 4, tint.plus);
    return tint;
}

static bool isBlank(const TileBuffer& buffer) {
    return std::all_of(buffer.pixels, buffer.pixels + kTile * kTile, [](std::uint32_t p) { return p == 0; });
}

static void putBelow(TileBuffer& out, const TileBuffer& below, const Tint& tint = {}) {
    kernels().copy(out, kWholeTile, below.pixels, kTile, tint);
}

TileBox TilePainter::inTile(const Box& box) const {
    const Box b = box.cut(tile_).moved(-tile_.x0, -tile_.y0);
    return {b.x0, b.y0, b.x1, b.y1};
}

void TilePainter::paint(const Box& area, Pixels& target, int x, int y, Ground ground) {
    const TileBox box = inTile(area.cut(Box{0, 0, target.width(), target.height()}.moved(x, y)));
    if (box.x0 >= box.x1 || box.y0 >= box.y1) return;
    const std::size_t bytes = std::size_t(box.x1 - box.x0) * sizeof(std::uint32_t);
    const auto shown = [&](int row) { return target.row(tile_.y0 + row - y) + (tile_.x0 + box.x0 - x); };
    Buffer out(box);
    bool fGround = false;
    const int end = int(entries_.size());
    if (scene_.blends()) {
        Buffer under(box);
        for (int row = box.y0; row < box.y1; ++row) {
            std::uint32_t* to = under->pixels + row * kTile + box.x0;
            if (ground.fKeep) {
                std::memcpy(to, shown(row), bytes);
            } else {
                std::fill_n(to, box.x1 - box.x0, ground.pixel);
            }
        }
        fGround = range(0, end, *out, &*under);
    } else {
        front(0, end, *out);
    }
    if (!fGround && ground.fKeep) kernels().copy(*out, box, shown(box.y0), target.width(), {});
    if (!fGround && ground.pixel) kernels().fill(*out, box, ground.pixel);
    for (int row = box.y0; row < box.y1; ++row) std::memcpy(shown(row), out->pixels + row * kTile + box.x0, bytes);
}

int TilePainter::entryOf(std::uint32_t item, int begin, int end) const {
    return int(std::lower_bound(entries_.begin() + begin, entries_.begin() + end, item) - entries_.begin());
}

int TilePainter::entryAfter(int entry, int end) const {
    const Scene::Item& i = item(entry);
    const bool fGroup = i.kind == Scene::Item::Layer || i.kind == Scene::Item::Clip || i.kind == Scene::Item::Mask;
    return fGroup ? entryOf(i.partner, entry, end) + 1 : entry + 1;
}

void TilePainter::front(int begin, int end, TileBuffer& out) {
    while (end > begin && out.rows) {
        const Scene::Item& last = item(end - 1);
        if (last.kind == Scene::Item::End) {
            const int first = entryOf(last.partner, begin, end);
            group(first, end, out);
            end = first;
        } else {
            --end;
            leaf(entries_[end], last, out);
        }
    }
}

bool TilePainter::range(int begin, int end, TileBuffer& out, const TileBuffer* ground) {
    bool fBlends = false;
    if (scene_.blends()) {
        for (int e = begin; e < end && !fBlends; e = entryAfter(e, end)) fBlends = item(e).fNeedsGround;
    }
    if (!fBlends) {
        front(begin, end, out);
        return false;
    }
    Buffer below(out);
    if (ground) std::memcpy(below->pixels, ground->pixels, sizeof below->pixels);
    int settled = begin;
    for (int e = begin; e < end;) {
        const int next = entryAfter(e, end);
        if (item(e).fNeedsGround) {
            if (settled < e) {
                Buffer part(out);
                front(settled, e, *part);
                putBelow(*part, *below);
                std::memcpy(below->pixels, part->pixels, sizeof below->pixels);
            }
            blended(e, next, *below);
            settled = next;
        }
        e = next;
    }
    front(settled, end, out);
    putBelow(out, *below);
    return true;
}

// Draws a group, from its first entry to behind its End.
void TilePainter::group(int begin, int end, TileBuffer& out) {
    const Scene::Item& first = item(begin);
    if (first.kind == Scene::Item::Layer) {
        if (begin + 2 == end) return;
        Buffer inner(out);
        range(begin + 1, end - 1, *inner, nullptr);
        putBelow(out, *inner, first.color < 0 ? Tint() : tintOf(scene_.list().colors[first.color]));
        return;
    }
    const int middle = first.kind == Scene::Item::Mask ? entryOf(first.middle, begin, end) : begin;
    if (middle + 2 >= end) return;
    Buffer mask(out);
    coverage(begin, middle, *mask);
    if (!mask->rows) return front(middle + 1, end - 1, out);
    if (isBlank(*mask)) return;
    Buffer inner(out);
    range(middle + 1, end - 1, *inner, nullptr);
    kernels().mask(inner->pixels, mask->pixels, kTile * kTile);
    putBelow(out, *inner);
}

void TilePainter::coverage(int begin, int middle, TileBuffer& out) {
    const Scene::Item& first = item(begin);
    if (first.kind == Scene::Item::Mask) {
        range(begin + 1, middle, out, nullptr);
    } else if (scene_.command(entries_[begin]).drawing) {
        shape(first, {}, out);
    } else {
        sample(entries_[begin], first, inTile(first.box), out);
    }
}

// Draws one entry or group that changes what lies below it.
void TilePainter::blended(int begin, int end, TileBuffer& below) {
    const Scene::Item& first = item(begin);
    Buffer own(below);
    if (first.kind == Scene::Item::Clip || first.kind == Scene::Item::Mask) {
        const int middle = first.kind == Scene::Item::Mask ? entryOf(first.middle, begin, end) : begin;
        Buffer mask(below);
        coverage(begin, middle, *mask);
        if (!range(middle + 1, end - 1, *own, &below)) putBelow(*own, below);
        mixByMask(below.pixels, own->pixels, mask->pixels, kTile * kTile);
        return;
    }
    if (first.kind == Scene::Item::Layer) {
        group(begin, end, *own);
    } else {
        leaf(entries_[begin], first, *own);
    }
    const TileBox box = inTile(first.box);
    for (int y = box.y0; y < box.y1; ++y) {
        const int at = y * kTile + box.x0;
        if (box.x0 < box.x1) blendPixels(below.pixels + at, own->pixels + at, box.x1 - box.x0, first.blend);
    }
}

// --- single items ---

void TilePainter::leaf(std::uint32_t index, const Scene::Item& item, TileBuffer& out) {
    const TileBox box = inTile(item.box);
    const Tint tint = item.color < 0 ? Tint() : tintOf(scene_.list().colors[item.color]);
    auto copy = [&](const Pixels& pixels) {
        if (box.x0 >= box.x1 || box.y0 >= box.y1) return;
        const std::uint32_t* from = pixels.row(tile_.y0 + box.y0 - item.dy) + (tile_.x0 + box.x0 - item.dx);
        kernels().copy(out, box, from, pixels.width(), tint);
    };
    switch (item.kind) {
        case Scene::Item::Fill:
            return kernels().fill(out, box, item.extra);
        case Scene::Item::Copy:
            return copy(*scene_.command(index).pixels);
        case Scene::Item::Effect:
            scene_.effect(item).draw();  // another scene may have been about to, but needs this one first
            return copy(*scene_.effect(item).picture->pixels);
        case Scene::Item::Sample:
        case Scene::Item::Block:
            return sample(index, item, box, out);
        case Scene::Item::Shape:
            return shape(item, tint, out);
        case Scene::Item::Triangles:
            return triangles(index, item, tint, out);
        default:
            return;
    }
}

void TilePainter::shape(const Scene::Item& item, const Tint& tint, TileBuffer& out) {
    const ShapeRaster& raster = scene_.shape(item);
    raster.eachPiece(tile_, [&](int column, int row) {
        KeptPicture& piece = raster.piece(column, row);
        raster.draw(piece, column, row);
        if (!piece.pixels) return;
        const Box place = piece.box.moved(raster.x, raster.y);
        const TileBox box = inTile(place.cut(item.box));
        if (box.x0 >= box.x1 || box.y0 >= box.y1) return;
        const std::uint32_t* from = piece.pixels->row(tile_.y0 + box.y0 - place.y0) + (tile_.x0 + box.x0 - place.x0);
        kernels().copy(out, box, from, piece.pixels->width(), tint);
    });
}

void TilePainter::sample(std::uint32_t index, const Scene::Item& item, TileBox box, TileBuffer& out) {
    const DrawCommand& c = scene_.command(index);
    const Matrix to = scene_.matrixOf(index);
    const Rect part{0, 0, c.source.width, c.source.height};
    Matrix from = to.inverse();
    if (item.kind == Scene::Item::Clip) from = Matrix::translation(-c.source.x, -c.source.y) * from;
    Sampling s;
    const Pixels* pixels = c.pixels;
    double scale = 1;
    if (item.kind != Scene::Item::Sample) {  // a single opaque pixel, as large as the rectangle
        static const Pixels white(1, 1, 0xFFFFFFFF);
        // In units of screen pixels, so that the edges are exact.
        const double x = std::hypot(to.a, to.b), y = std::hypot(to.c, to.d);
        from = Matrix::scaling(x, y) * from;
        s = {white.row(0), 1, 0, 0, 1, 1, 0, 0, part.width * x, part.height * y, 0, 0, 0, 0, 0, 0, true, true};
    } else {
        if (c.fSmooth) {
            const double step = from.scale();  // pixels of the picture a pixel of the screen
            if (const int times = step > 1.42 ? std::min(int(std::lround(std::log2(step))), 15) : 0) {
                pixels = &pixels->halved(times);
                scale = std::ldexp(1.0, -times);
            }
        }
        from = Matrix::scaling(scale, scale) * Matrix::translation(c.source.x, c.source.y) * from;
        const Rect shown = Matrix::scaling(scale, scale) * Rect(c.source);
        const Box readable = Box::around(shown).cut({0, 0, pixels->width(), pixels->height()});
        if (readable.isEmpty()) return;
        s = {pixels->row(0),
             pixels->width(),
             readable.x0,
             readable.y0,
             readable.x1,
             readable.y1,
             shown.x,
             shown.y,
             shown.right(),
             shown.bottom(),
             0,
             0,
             0,
             0,
             0,
             0,
             c.fSmooth,
             false};
    }
    if (const auto corners = item.kind == Scene::Item::Sample ? pixels->corners() : std::nullopt) {
        // A place mixes the pixels around it.
        s.fCorners = c.fSmooth;
        s.sumMin = corners->sumMin - 1, s.sumMax = corners->sumMax + 3;
        s.differenceMin = corners->differenceMin - 2, s.differenceMax = corners->differenceMax + 2;
        s.fClearEdge =
            corners->fClearEdge && part.width * scale == pixels->width() && part.height * scale == pixels->height();
    }
    const Point at = from * Point{tile_.x0 + 0.5, tile_.y0 + 0.5};
    s.u = at.x, s.v = at.y;
    s.ux = from.a, s.vx = from.b, s.uy = from.c, s.vy = from.d;
    kernels().sample(out, box, s, item.color < 0 ? Tint() : tintOf(scene_.list().colors[item.color]));
}

void TilePainter::triangles(std::uint32_t index, const Scene::Item& item, const Tint& tint, TileBuffer& out) {
    const DrawCommand& c = scene_.command(index);
    const Point corner = scene_.corner() + Point{double(tile_.x0), double(tile_.y0)};
    Buffer own(out);
    for (std::uint32_t v = c.first; v + 3 <= c.first + c.count; v += 3) {
        Vertex three[3];
        for (int i = 0; i < 3; ++i) {
            three[i] = scene_.list().vertices[v + i];
            three[i].at = three[i].at - corner;
        }
        paintTriangle(own->pixels, inTile(item.box), *c.pixels, three, c.fSmooth, item.fShapeOnly);
    }
    putBelow(out, *own, tint);
}

}  // namespace runtime

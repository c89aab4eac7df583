#pragma once
#include <span>

#include "runtime/painter/Kernels.h"
#include "runtime/painter/Scene.h"

namespace runtime {

// Draws one tile of a scene: from the front to the back, until no pixel lets anything through. Only where something
// blends with what lies below it, that is drawn first.
class TilePainter {
public:
    TilePainter(const Scene& scene, std::span<const std::uint32_t> entries, Box tile)
        : scene_(scene), entries_(entries), tile_(tile) {}

    // Only a part of the tile. (x, y) is the target's first pixel.
    void paint(const Box& area, Pixels& target, int x, int y, Ground ground);

private:
    class Buffer;  // lent to this thread

    const Scene::Item& item(int entry) const { return scene_.item(entries_[entry]); }
    int entryOf(std::uint32_t item, int begin, int end) const;
    int entryAfter(int entry, int end) const;

    // Each draws the entries [begin, end) below what the tile shows.
    void front(int begin, int end, TileBuffer& out);
    // The same, with blending. With a ground, it is in the outcome.
    bool range(int begin, int end, TileBuffer& out, const TileBuffer* ground);
    void group(int begin, int end, TileBuffer& out);
    void blended(int begin, int end, TileBuffer& below);
    void coverage(int begin, int end, TileBuffer& out);
    void leaf(std::uint32_t index, const Scene::Item& item, TileBuffer& out);
    void sample(std::uint32_t index, const Scene::Item& item, TileBox box, TileBuffer& out);
    void shape(const Scene::Item& item, const Tint& tint, TileBuffer& out);
    void triangles(std::uint32_t index, const Scene::Item& item, const Tint& tint, TileBuffer& out);

    TileBox inTile(const Box& box) const;

    const Scene& scene_;
    std::span<const std::uint32_t> entries_;
    Box tile_;
};

}  // namespace runtime

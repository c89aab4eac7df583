#pragma once
#include <memory>
#include <span>

#include "runtime/DrawList.h"
#include "runtime/painter/Rasters.h"

namespace runtime {

// What lies under the drawing in a target: one colour, or what the target already shows.
struct Ground {
    bool fKeep = false;
    std::uint32_t pixel = 0;
};

// What a target's tiles showed the last time.
struct Shown {
    struct Entry {
        std::uint64_t hash;
        Box box;
    };
    std::vector<std::uint64_t> tiles;
    std::vector<std::vector<Entry>> entries;  // of each tile; none: too many to remember
};

// A part of a list, ready to be drawn: every command knows which pixels it touches and has a number that changes when
// they do. What is filtered, or turned out of the plane, is a scene of its own.
class Scene {
public:
    struct Item {
        enum Kind : std::uint8_t {
            None,
            Fill,       // one colour on whole pixels
            Copy,       // a picture, pixel by pixel
            Sample,     // a picture under a matrix
            Block,      // a rectangle under a matrix, opaque
            Shape,      // a rasterised drawing
            Triangles,  // of a picture
            Effect,     // the picture of another scene
            Layer,
            Clip,
            Mask,
            MaskEnd,
            End
        };

        Kind kind = None;
        BlendMode blend = BlendMode::Normal;
        bool fNeedsGround = false;  // blends with what lies below, or holds something that does
        bool fShapeOnly = false;    // of a mask for which transparent things count
        std::int32_t color = -1;
        std::uint32_t partner = 0;  // the other end of a group
        std::uint32_t middle = 0;   // the MaskEnd of a Mask
        std::uint32_t extra = 0;    // Fill: the pixel; Shape and Clip: shape, from 1; Effect: effect
        std::int32_t dx = 0;        // Copy: where the picture's first pixel lies
        std::int32_t dy = 0;
        Box box;
        std::uint64_t hash = 0;
    };

    struct Effect {
        std::unique_ptr<Scene> scene;
        std::span<const Filter> filters;
        std::uint64_t key;
        Box area;  // of the scene: what the picture shows
        KeptPicture* picture = nullptr;

        // Does nothing when it is drawn already. Several threads may call it at once.
        void draw() const;
    };

    // The commands [begin, end). The corner is the place in the list's space that becomes (0, 0) here.
    void prepare(const DrawList& list, std::uint32_t begin, std::uint32_t end, Point corner, Box clip);

    // Draws what lies at (x, y) and on into the target. If it is known what that shows, only what is different now;
    // `changed` hears where.
    void draw(Pixels& target, int x, int y, Ground ground, Shown* shown = nullptr, std::vector<Box>* changed = nullptr);

    // What drawing to a target of that size needs first, as far as time allows.
    void makeAllPictures(int width, int height, double until);

    const Item& item(std::uint32_t i) const { return items_[i]; }
    const DrawList& list() const { return *list_; }
    const DrawCommand& command(std::uint32_t item) const { return list_->commands[begin_ + item]; }
    Matrix matrixOf(std::uint32_t item) const;
    Point corner() const { return corner_; }
    const Effect& effect(const Item& item) const { return effects_[item.extra]; }
    const ShapeRaster& shape(const Item& item) const { return shapes_[item.extra - 1]; }
    bool blends() const { return fBlends_; }

private:
    struct Context {
        Box clip;
        bool fShapeOnly = false;
    };
    struct Run {  // of commands that draw
        std::uint32_t begin, end;
        Context context;
    };
    struct Open {
        std::uint32_t item;
        Context context;       // around the group
        std::size_t runs = 0;  // before it
    };

    // Where the tiles of a target lie, and a part of the items, sorted by the tiles that they touch.
    struct Tiles {
        int x, y, columns, rows;
        int count() const { return columns * rows; }
        Box box(int tile) const;
    };
    struct Portion {
        std::vector<std::uint32_t> starts;  // of each tile's entries, and the end
        std::vector<std::uint32_t> entries;
    };

    void findGroups();
    void openClip(std::uint32_t i, Context& context);
    void closeMask(std::uint32_t i, Open& mask, Context& context);
    void close(std::uint32_t i, const Open& group);
    std::uint32_t openLayer(std::uint32_t i, const Context& context);
    void makeEffect(std::uint32_t i, std::uint32_t end, const Context& context);
    void prepareRuns(std::size_t first);
    void prepareBetween(std::uint32_t begin, std::uint32_t end);
    void prepareLeaf(std::uint32_t i, const Context& context);
    void preparePicture(Item& item, const DrawCommand& c, const Matrix& m, const Context& context);
    void prepareShape(Item& item, const DrawCommand& c, const Matrix& m, const Context& context);
    void prepareTriangles(Item& item, const DrawCommand& c, const Context& context);
    Box ink() const;
    std::uint64_t hash() const;

    void sortIntoTiles();
    void sort(Portion& portion, std::uint32_t begin, std::uint32_t end) const;
    void dropEmptyGroups(Portion& portion) const;
    std::span<const std::uint32_t> entriesOf(int tile) const;  // until this thread's next call
    bool isDifferent(int tile, Ground ground, Shown* shown) const;
    Box difference(int tile, Shown& shown) const;
    void makePictures(const std::vector<int>& tiles, double until = 1e300);

    const DrawList* list_ = nullptr;
    std::uint32_t begin_ = 0;
    std::uint32_t count_ = 0;
    Point corner_;
    Box clip_;
    bool fBlends_ = false;
    bool fPrepared_ = false;  // the runs too
    std::vector<Item> items_;
    std::vector<Run> runs_;
    std::vector<Effect> effects_;
    std::vector<ShapeRaster> shapes_;
    Tiles tiles_;
    std::vector<Portion> portions_;
    std::size_t entries_ = 0;  // of all portions
    bool fPictures_ = false;   // some items need a picture made first
};

// One colour through a transform; not premultiplied.
std::uint32_t transformed(const ColorTransform& t, std::uint32_t argb);

}  // namespace runtime

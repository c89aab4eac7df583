#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/garden/FlowerCode.h"
#include "runtime/Bitmap.h"

namespace zantalia {

class FlowerFactory;
using runtime::Point;
using runtime::Ref;

enum class Growth { Sprout, Leaf, Bud, Bloom, Wither, Dead };

// How far a flower is.
struct FlowerLook {
    int code = 0;
    FlowerCode::Type type = FlowerCode::Type::Normal;
    Growth growth = Growth::Dead;
    double hPct = 1;      // height of the stems
    double statePct = 1;  // how far the leaves are, while they grow
    double lean = 0;      // degrees, a flower's own
};

// Grows a flower from its code: stems fork and bend, pieces sit at their joints and tips. Units are the flower's own,
// its foot is at (0, -8).
class FlowerDrawing {
public:
    static constexpr double kScale = 0.9;

    struct Stem {
        Point from, to;
        int level;  // also its width
    };
    struct Piece {
        runtime::DisplayObject* asset;
        runtime::Matrix matrix;
        const char* painted;  // the part of it that takes the colour
        std::uint32_t color;
    };
    struct Layer {
        std::vector<Stem> stems;
        std::vector<Piece> leaves;
    };

    FlowerDrawing(const FlowerLook& look, const FlowerFactory& pieces);
    // One picture of all; none for a flower that grows in no way.
    Ref<runtime::Bitmap> paint() const;

    const std::vector<Layer>& layers() const { return layers_; }
    const std::vector<Piece>& heads() const { return heads_; }

private:
    struct Node {
        Point at;
        double angle, length;
        int level;
        std::string branch;
        int stem = 0;
    };
    void growStem(Node node);
    void growThree(const Node& root);
    void growBranches(const Node& node);
    Point addStem(const Node& node);
    std::optional<double> leafTurn(int level, const Node& node) const;
    bool hasHead(int level, const std::string& branch) const;
    void placeLeaf(Point at, double angle, double turn);
    void placeHead(Point at, double angle);
    std::uint32_t stemColor(int level) const;

    FlowerLook look_;
    const FlowerFactory& pieces_;
    FlowerCode::Algorithm algorithm_;
    std::vector<Layer> layers_;
    std::vector<Piece> heads_;
};

}  // namespace zantalia

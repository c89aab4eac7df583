/*
 * Turns a flower's looks into a single bitmap in two steps. The constructor picks a way of growing
 * from the code and walks it from the foot up, which fills layers_ with stems and leaves and
 * heads_ with buds or blooms; paint() then measures all of that and draws it into a picture of
 * that size. Nodes carry angles in radians and y grows downwards, so up is -pi/2, while lean and
 * branchAngle come in degrees. Leaves and heads hold plain pointers to pieces that the factory
 * owns, so a drawing must not outlive it.
 */
#include "client/garden/FlowerDrawing.h"

#include <cmath>
#include <numbers>

#include "client/garden/FlowerFactory.h"
#include "runtime/Chance.h"
#include "runtime/PixelTools.h"
#include "runtime/Sprite.h"

namespace zantalia {

using namespace runtime;

namespace {

struct Habit {
    int maxLevels;
    double branchAngle;  // degrees
    double trunkRatio, branchRatio;
    double heightScale, flowerScale, leafScale;
};
// One row for each Algorithm, in the order of the enum, which counts from 1. A new way of growing
// needs its row at the same place.
constexpr Habit kHabits[] = {
    {4, 37, 0.1, 0.4, 1.1, 1.1, 1.2},  {3, 30, 0.18, 1, 0.3, 1, 1},    {2, 40, 0.6, 0.4, 0.4, 1.2, 1},
    {4, 60, 0.25, 0.5, 0.4, 1.2, 0.8}, {3, 37, 0.1, 0.4, 1.2, 0.9, 1}, {4, 140, 0.3, 0.4, 0.5, 1, 1}};
constexpr Point kFoot{0, -8};
constexpr double kUp = -std::numbers::pi / 2, kFullHeight = 180;
// Added to the stem's angle and then cut to whole radians by placeLeaf(): on an upright stem
// (-1.57) they give 0, 1 and -1, so the last two turn opposite ways.
constexpr double kLeafTurns[] = {1, 3.4, -0.3};
constexpr double kHeadTurn = 1.5;  // at the tip of a single stem
constexpr std::uint32_t kWithered = 0x332200;
constexpr double kSharpness = 3;  // pixels a unit

double radians(double degrees) { return degrees * std::numbers::pi / 180; }

bool endsWithOneOf(const std::string& branch, std::initializer_list<std::string_view> ends) {
    return std::ranges::any_of(ends, [&](std::string_view end) { return branch.ends_with(end); });
}

// Must not be called with 0, which stands for no way of growing, as the index would be -1. The
// constructor returns before anything grows then, and paint() before it asks for a colour.
const Habit& habitOf(FlowerCode::Algorithm algorithm) { return kHabits[int(algorithm) - 1]; }

}  // namespace

FlowerDrawing::FlowerDrawing(const FlowerLook& look, const FlowerFactory& pieces)
    : look_(look),
      pieces_(pieces),
      algorithm_(FlowerCode::getDrawingAlgoFromCode(look.code).value_or(FlowerCode::Algorithm(0))) {
    if (!algorithm_) return;
    const Habit& habit = habitOf(algorithm_);
    const Node root{kFoot, kUp, kFullHeight * habit.heightScale * look.hPct * kScale, habit.maxLevels, "0"};
    // addStem() and placeLeaf() write to layers_.back(), so one layer has to be there before
    // anything grows.
    layers_.emplace_back();
    if (algorithm_ == FlowerCode::STEMLEAF) {
        growStem(root);
    } else if (algorithm_ == FlowerCode::FLOW3) {
        growThree(root);
    } else {
        growBranches(root);
    }
}

// --- growing ---

// The outer two sway.
void FlowerDrawing::growThree(const Node& root) {
    // In radians, about 14 to 20 degrees, and drawn anew for each drawing: the same looks give a
    // slightly different picture.
    const auto sway = [] { return Chance::between(0.25, 0.35); };
    const std::pair<double, int> stems[] = {{sway(), 3}, {0, 2}, {-sway(), 3}};
    for (const auto& [turn, number] : stems) {
        // Each stem has a layer of its own, so that a later one is painted over the leaves of
        // those before it. The first takes the empty layer from the constructor.
        if (!layers_.back().stems.empty()) layers_.emplace_back();
        Node stem = root;
        stem.angle += turn;
        // The number shifts the parity in leafTurn(), so leaves of the middle stem begin on the
        // other side from those of the outer two.
        stem.stem = number;
        growStem(stem);
    }
}

Point FlowerDrawing::addStem(const Node& node) {
    const double length = node.length * habitOf(algorithm_).trunkRatio;
    const Point end = node.at + Point{std::cos(node.angle), std::sin(node.angle)} * length;
    layers_.back().stems.push_back({node.at, end, node.level});
    return end;
}

// Draws maxLevels + 1 lengths of stem, levels 4 down to 0 for STEMLEAF, each 0.9 times as long as
// the one before. The node is a copy because it moves along the stem.
void FlowerDrawing::growStem(Node node) {
    const double rest = 1 - habitOf(algorithm_).trunkRatio;
    for (;; --node.level) {
        const Point end = addStem(node);
        if (node.level == 0) {
            if (look_.growth == Growth::Bud || look_.growth == Growth::Bloom) placeHead(end, node.angle + kHeadTurn);
            return;
        }
        // The lean adds up from joint to joint: with 10 degrees, the last length of a STEMLEAF has
        // bent by 40.
        node.angle += radians(look_.lean);
        if (const auto turn = leafTurn(node.level - 1, node)) placeLeaf(end, node.angle, *turn);
        node.at = end;
        node.length *= rest;
        node.branch += "0";
    }
}

// What sits at a joint comes after all that grows from it, and lies above.
void FlowerDrawing::growBranches(const Node& node) {
    const Habit& habit = habitOf(algorithm_);
    const Point end = addStem(node);
    // All three children start from the bent angle, so the lean adds up here too. With its 140
    // degrees, PINE has side branches that hang down from an upright stem.
    const double angle = node.angle + radians(look_.lean), side = radians(habit.branchAngle);
    // Nodes of level 1 and of level 0 both get 0 here, so a test for level 0 in leafTurn() or
    // hasHead() meets the last forks as well as the tips.
    const int level = std::max(0, node.level - 1);
    if (node.level > 0) {
        // The branch spells the way from the root "0": 1 and 2 for the sides, 0 for straight on.
        // leafTurn() and hasHead() choose joints by it. Three children for each node above level 0
        // make 40 stems for BUSHY and 121 for FERN or PINE, so one more level costs about three
        // times the work.
        growBranches({end, angle - side, node.length * habit.branchRatio, level, node.branch + "1"});
        growBranches({end, angle + side, node.length * habit.branchRatio, level, node.branch + "2"});
        growBranches({end, angle, node.length * (1 - habit.trunkRatio), level, node.branch + "0"});
    }
    if (const auto turn = leafTurn(level, node)) placeLeaf(end, angle, *turn);
    const bool fFlowers = look_.growth == Growth::Bud || look_.growth == Growth::Bloom;
    if (fFlowers && hasHead(level, node.branch)) placeHead(end, angle);
}

// Gives the turn to add to the stem's angle, or none where no leaf grows. The level is the one
// growStem() and growBranches() work out for the next stem, not the node's own.
std::optional<double> FlowerDrawing::leafTurn(int level, const Node& node) const {
    if (look_.growth == Growth::Dead) return std::nullopt;
    const auto when = [](bool fLeaf, int kind) { return fLeaf ? std::optional(kLeafTurns[kind]) : std::nullopt; };
    const bool fEnd = node.branch.ends_with("0");
    switch (algorithm_) {
        case FlowerCode::STEMLEAF:
            // Odd and even levels take opposite sides: levels 3, 2, 1, 0 turn the leaves of an
            // upright stem by -1, 1, -1, 1.
            return when(true, level % 2 ? 2 : 1);
        case FlowerCode::FLOW3:
            return when(true, (level + node.stem) % 2 ? 2 : 1);
        case FlowerCode::BUSHY:
            return when(level == 0 && fEnd, 0);
        case FlowerCode::FERN:
            return when(level == 3 || fEnd, 0);
        case FlowerCode::PINE:
            return when(level > 0, 1);
        case FlowerCode::LACE:
            break;
    }
    if (level != 0) return std::nullopt;
    // Only LACE gets here. Its first forks "00", "01" and "02" leave nothing after the cut and
    // follow the last rule, as do tips that end in 0: they bear a leaf while the growth is Leaf or
    // Bud. Tips that end in 1 or 2 keep theirs until the flower is dead.
    const std::string last = node.branch.substr(std::min<std::size_t>(2, node.branch.size()));
    if (last == "1" || last == "2") return when(true, last == "1" ? 2 : 1);
    return when(look_.growth == Growth::Leaf || look_.growth == Growth::Bud, 0);
}

bool FlowerDrawing::hasHead(int level, const std::string& branch) const {
    switch (algorithm_) {
        case FlowerCode::BUSHY:
            // A last fork "000" and the tip "0000" beyond it both pass, since level is 0 for both.
            return level == 0 && endsWithOneOf(branch, {"00", "111", "222"});
        case FlowerCode::FERN:
            return level == 1 && endsWithOneOf(branch, {"00", "111", "222", "011", "022"});
        case FlowerCode::LACE:
            // Tips have three digits here; these are the ones that run straight on from each of
            // the first forks.
            return branch == "000" || branch == "010" || branch == "020";
        case FlowerCode::PINE:
            return branch == "00" || branch == "0000" || branch == "0200" || branch.ends_with("100");
        default:
            return true;
    }
}

// --- pieces: they stand on whole units, and leaves turn by whole radians, as they are drawn for ---

static Matrix placed(Point at, double scale, double turn) {
    // Works from right to left: scale, turn, then move, so that the piece's own origin ends up on
    // the joint.
    return Matrix::translation(std::trunc(at.x), std::trunc(at.y)) * Matrix::rotation(turn) *
           Matrix::scaling(scale, scale);
}

void FlowerDrawing::placeLeaf(Point at, double angle, double turn) {
    const auto path = FlowerCode::getLeafHeadFromCode(look_.code);
    DisplayObject* asset = path ? pieces_.getOriginal(FlowerFactory::LEAF, *path) : nullptr;
    // A piece that hasn't come is left out. The flower is painted again once more of its pieces
    // are there.
    if (!asset) return;
    const double grown = look_.growth == Growth::Leaf ? look_.statePct * look_.statePct : 1;
    // As statePct is squared, young leaves stay small for long: halfway through Leaf they have a
    // quarter of their size.
    const double scale = look_.growth == Growth::Sprout ? 0.01 : 0.06 * kScale * habitOf(algorithm_).leafScale * grown;
    layers_.back().leaves.push_back(
        {asset, placed(at, scale, std::trunc(angle + turn)), "leaf_col",
         look_.growth == Growth::Wither ? kWithered : FlowerCode::getLeafColorFromCode(look_.code)});
}

void FlowerDrawing::placeHead(Point at, double angle) {
    const double scale = 0.08 * kScale * habitOf(algorithm_).flowerScale;
    if (look_.growth == Growth::Bud) {
        DisplayObject* bud = pieces_.getOriginal(FlowerFactory::BUD, FlowerCode::getBudFromType(look_.type));
        if (!bud) return;
        const Rect area = bud->localBounds();
        // Puts the middle of the bud's lower edge on the joint. The bounds are in the bud's own
        // units, hence the scale.
        const Point foot{at.x - area.center().x * scale, at.y - area.bottom() * scale};
        heads_.push_back({bud, placed(foot, scale, 0), "", 0});
        return;
    }
    const auto path = FlowerCode::getFlowerHeadFromCode(look_.code);
    DisplayObject* head = path ? pieces_.getOriginal(FlowerFactory::HEAD, *path) : nullptr;
    if (!head) return;
    heads_.push_back({head, placed(at, scale, radians(std::trunc(angle))), "flower_col",
                      FlowerCode::getFlowerColorFromCode(look_.code)});
}

// --- painting ---

std::uint32_t FlowerDrawing::stemColor(int level) const {
    const bool fBrown = look_.growth == Growth::Wither || look_.growth == Growth::Dead;
    const std::array<int, 3> base =
        fBrown                                  ? std::array{90, 30, 0}
        : look_.type == FlowerCode::Type::Space ? std::array{220, 220, 255}
        : look_.type == FlowerCode::Type::Fruit
            ? std::array{0, 255, 180}
            : std::array{0, 200, 0};
    std::uint32_t color = 0;
    for (int channel : base) {
        // The thicker the stem, the darker: a normal BUSHY has green 200 at level 0, 100 at level
        // 2 and 50 at level 3. The + 1 keeps the thickest from turning black.
        color = color << 8 | std::uint32_t(channel * (1 - double(level) / (habitOf(algorithm_).maxLevels + 1)));
    }
    return color;
}

static void paintPieces(Pixels& picture, const std::vector<FlowerDrawing::Piece>& pieces, const Matrix& view) {
    for (const FlowerDrawing::Piece& piece : pieces) {
        auto* container = dynamic_cast<Container*>(piece.asset);
        if (DisplayObject* part = container ? container->childByName(piece.painted) : nullptr) {
            // The original is shared by all flowers that use it, so its colour holds just until
            // the next piece is painted and must be set right before drawing.
            part->setColorTransform(ColorTransform::tint(piece.color));
        }
        PixelTools::draw(picture, *piece.asset, view * piece.matrix);
    }
}

Ref<Bitmap> FlowerDrawing::paint() const {
    Rect area;
    // The first part replaces the empty area instead of being united with it, so that the starting
    // value adds nothing to the bounds.
    const auto cover = [&](const Rect& part) { area = area.isEmpty() ? part : area.united(part); };
    const auto coverPieces = [&](const std::vector<Piece>& pieces) {
        for (const Piece& piece : pieces) cover(piece.matrix * piece.asset->localBounds());
    };
    for (const Layer& layer : layers_) {
        for (const Stem& stem : layer.stems) {
            // An upright stem has a box without width, so it is grown by half of the line and one
            // unit more.
            cover(Rect::fromEdges(std::min(stem.from.x, stem.to.x), std::min(stem.from.y, stem.to.y),
                                  std::max(stem.from.x, stem.to.x), std::max(stem.from.y, stem.to.y))
                      .grown(stem.level / 2.0 + 1));
        }
        coverPieces(layer.leaves);
    }
    coverPieces(heads_);
    if (area.isEmpty()) return nullptr;
    // Rounded up so that the edge isn't cut off: 50.2 units make 150.6 and so 151 pixels.
    auto picture =
        std::make_shared<Pixels>(int(std::ceil(area.width * kSharpness)), int(std::ceil(area.height * kSharpness)));
    const Matrix view = Matrix::scaling(kSharpness, kSharpness) * Matrix::translation(-area.x, -area.y);
    // A single stem wears its leaves above its head.
    const bool fHeadsBelow = algorithm_ == FlowerCode::STEMLEAF;
    for (const Layer& layer : layers_) {
        auto stems = make<Sprite>();
        for (const Stem& stem : layer.stems) {
            stems->graphics().lineStyle(std::max(0.3, double(stem.level)), stemColor(stem.level));
            stems->graphics().moveTo(stem.from.x, stem.from.y);
            stems->graphics().lineTo(stem.to.x, stem.to.y);
        }
        PixelTools::draw(*picture, *stems, view);
        // Heads belong to the whole flower, not to a layer. This works because STEMLEAF has a
        // single layer; with more, they would be painted once for each.
        if (fHeadsBelow) paintPieces(*picture, heads_, view);
        paintPieces(*picture, layer.leaves, view);
    }
    if (!fHeadsBelow) paintPieces(*picture, heads_, view);
    auto bitmap = make<Bitmap>(picture);
    // Undoes the view, so that the foot is at kFoot again for whoever holds the bitmap.
    bitmap->setPosition(area.x, area.y);
    bitmap->setScale(1 / kSharpness);
    return bitmap;
}

}  // namespace zantalia

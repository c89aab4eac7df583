/*
 * Runs one frame of the toy for each call of Update(): it moves the world, draws the ball, lays
 * paint behind it, takes away sleeping bodies and then tells the listeners. The physics counts in
 * lengths of 30 pixels, so positions are scaled on their way to the slate. The ball and its paint
 * are set by a derived class; while theBall is 0, drawing and trail are skipped.
 */
#include "client/roomgames/paint/Test.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

// ResetSimulation() gives the body the same 11 pixels. Change both together, or the ball is drawn
// larger or smaller than it collides.
static constexpr double kBallRadius = 11;

Test::Test(Slate& slate)
    : world_({0, kGravity}),
      slate_(slate),
      mcPaintBucketStroke(ArtLibrary::create("PaintBucketStroke")),
      mcNarrowBrushStroke(ArtLibrary::create("NarrowBrushStroke")),
      mcBoarder(ArtLibrary::create("BoarderPic")),
      mcTriangle(ArtLibrary::create("Triangle")),
      mcEllipse(ArtLibrary::create("Ellipse")),
      mcPaintBombStroke(ArtLibrary::create("PaintBombStroke")) {
    addWalls();
}

void Test::addWalls() {
    constexpr Physics::Material kWall = {.restitution = 0.7};
    // Centre and half size, not corner and size: the right wall spans 970 - 100 = 870 to 1070, so
    // its inner face is the slate's edge.
    constexpr Rect walls[] = {
        {-100, 261.5, 100, 400}, {970, 261.5, 100, 400}, {490, -100, 600, 100}, {490, 622, 600, 100}};
    for (const Rect& wall : walls) {
        const Point half{wall.width, wall.height};
        world_.addBox(Point{wall.x, wall.y} * (1 / physScale_), half * (1 / physScale_), 0, kWall);
    }
}

void Test::Update() {
    world_.step(timeStep_, iterations_);
    slate_.ball().clear();
    if (theBall) {
        drawBall();
        const Point velocity = world_.velocity(theBall);
        updateHeading(velocity);
        if (velocity.length() > 0.1 && inkVolume > 0) layTrail(velocity.length());
    }
    const std::vector<Physics::Id> asleep = world_.removeAsleep();
    // These bodies have already left the world, so onAsleep() can compare their ids but not ask
    // for a position or speed.
    for (Physics::Id body : asleep) onAsleep(body);
    slate_.showPaint();
    if (!asleep.empty()) dispatchEvent(Event(BALL_STOPPED));
}

void Test::onAsleep(Physics::Id body) {
    if (body == theBall) theBall = 0;
}

// In the colour that it paints with, and with a cross that shows how it spins.
void Test::drawBall() {
    const Point at = ballInPixels();
    const double turn = world_.angle(theBall);
    Graphics& g = slate_.ball();
    g.lineStyle(1, Colors::Ink);
    g.beginFill(inkVolume > 0 ? inkColor : Colors::White);
    g.drawCircle(at.x, at.y, kBallRadius);
    g.endFill();
    for (double axis : {turn, turn + kPi / 2}) {
        const Point end{std::cos(axis) * kBallRadius, std::sin(axis) * kBallRadius};
        g.moveTo(at.x - end.x, at.y - end.y);
        g.lineTo(at.x + end.x, at.y + end.y);
    }
}

// A slow ball keeps its last one.
void Test::updateHeading(Point velocity) {
    if (velocity.length() <= 1) return;
    const Point d = velocity * (10 / velocity.length());
    heading_ = std::atan2(d.y, d.x);
    if (d.x < 0 && d.y < 0.001) heading_ += kPi;
    // Down and left becomes up and right, on the same axis: a velocity of (-3, 4) gives d = (-6,
    // 8), whose angle of 2.21 turns into -0.93.
    if (d.x < 0 && d.y > 0.001) heading_ -= kPi;
    mirror_ = std::abs(heading_) > 1.575 ? -1 : 1;
}

// --- paint ---

void Test::layTrail(double speed) {
    const Point ball = ballInPixels();
    if (trailType == kMarker) return drawEllipse(ball, inkColor, heading_);
    const double spread = trailType == kBucket ? Chance::part() * 7 + 0.5 : trailType == kNarrowBrush ? 1 : 2;
    const auto offset = [&] {
        // Two chance factors multiplied crowd the stamps near the ball, and a faster ball scatters
        // them wider.
        return Chance::part() * spread * speed * Chance::part() * (Chance::part() > 0.5 ? 1 : -1);
    };
    // The number of stamps grows with the speed as well: 4.2 lays 5 of them.
    for (int i = 0; i < speed; ++i) {
        const double x = offset();
        const Point at = ball + Point{x, offset()};
        if (trailType == kBucket) drawSpot(at, inkColor);
        if (trailType == kNarrowBrush) drawBox(at, inkColor, heading_);
        if (trailType == kWideBrush) drawBoarder(at, inkColor, heading_);
        if (trailType == kSprayCan) drawTriangle(at, inkColor);
    }
}

void Test::stamp(const Ref<DisplayObject>& clip, Point at, std::uint32_t color, double turn, Point scale) {
    const double cos = std::cos(turn), sin = std::sin(turn);
    // With no turn and a scale of {1, 1} this is a plain shift to the pixel, as for the drops of a
    // bomb.
    const Matrix place{cos * scale.x, sin * scale.y, -sin * scale.x, cos * scale.y, at.x, at.y};
    slate_.stamp(*clip, place, ColorTransform::tint(color));  // the stamps are black: tinted or added to is the same
}

void Test::drawSpot(Point at, std::uint32_t color) {
    const double turn = Chance::part() * 2 * kPi, size = Chance::part();
    stamp(mcPaintBucketStroke, at, color, turn, {size, size});
}
void Test::drawSpot2(Point at, std::uint32_t color) { stamp(mcPaintBombStroke, at, color); }
void Test::drawBox(Point at, std::uint32_t color, double turn) {
    stamp(mcNarrowBrushStroke, at, color, turn, {0.3, 0.3});
}
void Test::drawBoarder(Point at, std::uint32_t color, double turn) {
    stamp(mcBoarder, at, color, turn, {1, double(mirror_)});
}
void Test::drawTriangle(Point at, std::uint32_t color) { stamp(mcTriangle, at, color, heading_, {1, double(mirror_)}); }
void Test::drawEllipse(Point at, std::uint32_t color, double turn) {
    stamp(mcEllipse, at, color, turn, {1, double(mirror_)});
}

}  // namespace zantalia

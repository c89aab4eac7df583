#pragma once
#include <numbers>

#include "client/roomgames/paint/Physics.h"
#include "client/roomgames/paint/Slate.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// The world under the paint toy: a box as large as the slate, in which one ball falls, rolls, and paints wherever it
// has picked up paint. Raises "BallStopped" when something has come to rest and was taken away.
class Test : public runtime::EventDispatcher {
public:
    static constexpr char BALL_STOPPED[] = "BallStopped";
    static constexpr double physScale_ = 30;       // pixels
    static constexpr double timeStep_ = 1 / 30.0;  // seconds that a frame takes, however long it is
    static constexpr int iterations_ = 10;
    static constexpr double kGravity = 10;
    static constexpr double kPi = std::numbers::pi;

    explicit Test(Slate& slate);
    virtual void Update();  // a frame

protected:
    using Point = runtime::Point;
    enum TrailType { kBucket, kNarrowBrush, kWideBrush, kSprayCan, kMarker };

    virtual void onAsleep(Physics::Id body);
    Point ballInPixels() const { return world_.position(theBall) * physScale_; }

    // One stamp of each brush, at a pixel.
    void drawSpot(Point at, std::uint32_t color);
    void drawSpot2(Point at, std::uint32_t color);  // of a bomb
    void drawBox(Point at, std::uint32_t color, double turn);
    void drawBoarder(Point at, std::uint32_t color, double turn);
    void drawTriangle(Point at, std::uint32_t color);
    void drawEllipse(Point at, std::uint32_t color, double turn);

    Physics world_;
    Slate& slate_;
    Physics::Id theBall = 0;
    std::uint32_t inkColor = 0;
    double inkVolume = 0;  // above 0 the ball paints
    int trailType = -1;

private:
    void addWalls();
    void drawBall();
    void updateHeading(Point velocity);
    void layTrail(double speed);
    void stamp(const Ref<runtime::DisplayObject>& clip, Point at, std::uint32_t color, double turn = 0,
               Point scale = {1, 1});

    double heading_ = 0;  // radians, held to the right half
    int mirror_ = 1;
    Ref<runtime::DisplayObject> mcPaintBucketStroke, mcNarrowBrushStroke, mcBoarder, mcTriangle, mcEllipse,
        mcPaintBombStroke;
};

}  // namespace zantalia

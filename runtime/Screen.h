#pragma once
#include <deque>

#include "runtime/Painter.h"
#include "runtime/Stage.h"

namespace runtime {

// Draws a stage whenever something on it changed, as often as the display shows pictures at most. A run without a
// window has only this; Window shows what it draws.
class Screen {
public:
    explicit Screen(Ref<Stage> stage);
    virtual ~Screen();
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    Stage& stage() const { return *stage_; }
    // Gives the loop what it needs to run this screen.
    virtual void connect();
    // Drawn above everything else; the program's stage knows nothing of it.
    void setOverlay(Ref<DisplayObject> overlay);

    // What the screen shows at this moment.
    const Pixels& picture();

    struct FrameTimes {  // milliseconds
        double at = 0, move = 0, record = 0, paint = 0;
        std::size_t commands = 0;
        double total() const { return move + record + paint; }
    };
    const std::deque<FrameTimes>& frames() const { return frames_; }  // the last 120 that were drawn
    double firstPictureAt() const { return firstPictureAt_; }

protected:
    // What frame ticks and drawing do in a turn of the loop.
    void tick();
    void drawIfDue();
    void drawAhead();
    // Milliseconds until a change that came too early for drawing is due, or the next picture of what glides; none:
    // nothing waits.
    std::optional<double> drawingDue() const;
    void setRefreshRate(double picturesPerSecond);
    virtual void present(const Pixels&) {}
    // What the last picture shows in another way than the one before.
    const std::vector<Rect>& changedAreas() const { return painter_.changedAreas(); }

private:
    void draw(double moving = 0);
    bool needsDrawing() const;

    Ref<Stage> stage_;
    Ref<DisplayObject> overlay_;
    Painter painter_;
    DrawList list_;
    std::unique_ptr<Pixels> pixels_;
    std::deque<FrameTimes> frames_;
    double shortestFrame_;
    double drawnAt_ = -1e9;
    double firstPictureAt_ = 0;
    bool fConnected_ = false;
};

}  // namespace runtime

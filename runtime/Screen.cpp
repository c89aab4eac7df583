#include "runtime/Screen.h"

#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Recorder.h"

namespace runtime {

constexpr double kDrawAhead = 6;  // of a frame

Screen::Screen(Ref<Stage> stage) : stage_(std::move(stage)) { setRefreshRate(60); }
Screen::~Screen() {
    if (fConnected_) Loop::get().setDisplay({});
}

void Screen::connect() {
    fConnected_ = true;
    Loop::Display display;
    display.frame = [this] { tick(); };
    display.draw = [this] { drawIfDue(); };
    display.due = [this] { return drawingDue(); };
    Loop::get().setDisplay(std::move(display));
}

void Screen::setOverlay(Ref<DisplayObject> overlay) {
    overlay_ = std::move(overlay);
    pixels_ = nullptr;
}

void Screen::tick() {
    DisplayObject::tickAll();
    drawAhead();
}

void Screen::drawAhead() {
    if (stage_->soonShown_.empty()) return;
    const double until = Clock::now() + kDrawAhead;
    std::erase_if(stage_->soonShown_, [&](const Weak<DisplayObject>& soon) {
        const Ref<DisplayObject> hidden(soon.get());
        if (!hidden || hidden->visible() || hidden->stage() != stage_) return true;
        DrawList list;
        Recorder recorder(list, Recorder::Ahead);
        recorder.setUnit(stage_->unit_);
        hidden->record(recorder, hidden->parent()->matrixTo(nullptr) * hidden->matrix());
        runtime::drawAhead(list, int(stage_->stageWidth()), int(stage_->stageHeight()), until);
        return false;
    });
}

bool Screen::needsDrawing() const { return !pixels_ || stage_->needsDrawing() || (overlay_ && overlay_->isChanged()); }

// A little earlier than the display, so as not to miss one of its pictures.
void Screen::setRefreshRate(double picturesPerSecond) {
    shortestFrame_ = 1000 / std::clamp(picturesPerSecond, 24.0, 120.0) - 1;
}

std::optional<double> Screen::drawingDue() const {
    if (stage_->isInBackground()) return std::nullopt;
    const bool fChanged = needsDrawing();
    if (!fChanged && !Loop::get().isGliding()) return std::nullopt;
    double pause = shortestFrame_;
    // A slow machine has better things to do than to draw more often than the program ticks.
    if (!fChanged && !frames_.empty()) pause = std::max(pause, 2 * frames_.back().total());
    return std::max(0.0, drawnAt_ + pause - Clock::now());
}

void Screen::drawIfDue() {
    if (drawingDue() != 0) return;
    const double start = Clock::now();
    Loop::get().moveGliding();
    if (needsDrawing()) return draw(Clock::now() - start);
    drawnAt_ = start;
}

const Pixels& Screen::picture() {
    if (needsDrawing()) draw();
    return *pixels_;
}

void Screen::draw(double moving) {
    FrameTimes times;
    times.at = drawnAt_ = Clock::now();
    times.move = moving;
    stage_->record(list_);
    if (overlay_) Recorder(list_).object(*overlay_);
    const double recorded = Clock::now();
    const int width = std::max(1, int(stage_->stageWidth())), height = std::max(1, int(stage_->stageHeight()));
    if (!pixels_ || pixels_->width() != width || pixels_->height() != height) {
        pixels_ = std::make_unique<Pixels>(width, height);
    }
    painter_.paint(list_, *pixels_, 0xFF000000 | stage_->color());
    present(*pixels_);
    times.record = recorded - times.at;
    times.paint = Clock::now() - recorded;
    times.commands = list_.commands.size();
    frames_.push_back(times);
    if (frames_.size() > 120) frames_.pop_front();
    if (firstPictureAt_ == 0) firstPictureAt_ = Clock::now();
}

}  // namespace runtime

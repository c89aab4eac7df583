#include "runtime/Screen.h"

#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Recorder.h"

namespace runtime {

constexpr double kShortestFrame = 1000.0 / 60 - 1;
constexpr double kDrawAhead = 6;  // of a frame

Screen::Screen(Ref<Stage> stage) : stage_(std::move(stage)) {}
Screen::~Screen() {
    if (fConnected_) Loop::get().setDisplay({});
}

void Screen::connect() {
    fConnected_ = true;
    Loop::Display display;
    display.frame = [this] { tick(); };
    display.draw = [this] { drawIfDue(); };
    Loop::get().setDisplay(std::move(display));
}

void Screen::setOverlay(Ref<DisplayObject> overlay) {
    overlay_ = std::move(overlay);
    pixels_ = nullptr;
}

void Screen::tick() {
    DisplayObject::tickAll();
    if (!stage_->soonShown_.empty()) drawAhead();
}

void Screen::drawAhead() {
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

bool Screen::needsDrawing() const {
    return !pixels_ || stage_->needsDrawing() || (overlay_ && overlay_->isChanged());
}

std::optional<double> Screen::drawingDue() const {
    if (stage_->isInBackground() || !needsDrawing()) return std::nullopt;
    return std::max(0.0, drawnAt_ + kShortestFrame - Clock::now());
}

void Screen::drawIfDue() {
    if (drawingDue() == 0) draw();
}

const Pixels& Screen::picture() {
    if (needsDrawing()) draw();
    return *pixels_;
}

void Screen::draw() {
    FrameTimes times;
    times.at = drawnAt_ = Clock::now();
    stage_->record(list_);
    if (overlay_) Recorder(list_).object(*overlay_);
    const double recorded = Clock::now();
    const int width = std::max(1, int(stage_->stageWidth())), height = std::max(1, int(stage_->stageHeight()));
    if (!pixels_ || pixels_->width() != width || pixels_->height() != height) {
        pixels_ = std::make_unique<Pixels>(width, height);
    }
    player_.play(list_, *pixels_, 0xFF000000 | stage_->color());
    present(*pixels_);
    times.record = recorded - times.at;
    times.play = Clock::now() - recorded;
    times.commands = list_.commands.size();
    frames_.push_back(times);
    if (frames_.size() > 120) frames_.pop_front();
    if (firstPictureAt_ == 0) firstPictureAt_ = Clock::now();
}

}  // namespace runtime

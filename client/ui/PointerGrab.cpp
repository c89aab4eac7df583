#include "client/ui/PointerGrab.h"

#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/ui/SpriteStage2d.h"

namespace zantalia {

using namespace runtime;

static constexpr int kBeforeAll = 1000;

PointerGrab::PointerGrab(Until until, Function onMove, Function onRelease)
    : move_(std::move(onMove)),
      release_(std::move(onRelease)),
      stage_(stageGlobal()),
      fPressed_(until == Until::Release) {
    if (stage_) listen(true);
}

PointerGrab::~PointerGrab() = default;

void PointerGrab::listen(bool fOn) {
    auto change = [&](const char* type, const Listener& listener) {
        if (fOn) {
            stage_->addEventListener(type, listener, true, kBeforeAll);
        } else {
            stage_->removeEventListener(type, listener, true);
        }
    };
    for (const char* type : {"mouseDown", "mouseMove", "mouseUp"}) change(type, {this, &PointerGrab::onEvent});
}

void PointerGrab::stop() {
    if (stage_) listen(false);
    stage_ = nullptr;
}

void PointerGrab::onEvent(MouseEvent& event) {
    if (event.type() == "mouseUp" && !fPressed_) return;
    event.stopPropagation();
    const Ref<PointerGrab> hold(this);
    const Point at = stage2d()->globalToLocal(event.stagePosition());
    if (event.type() == "mouseDown") fPressed_ = true;
    move_(at);
    if (event.type() != "mouseUp") return;
    // The tap ends here: the click that comes right after it is meant for nobody else.
    Ref<Stage> stage = stage_.lock();
    const Listener swallow(this, [](Event& click) { click.stopPropagation(); });
    stage->addEventListener("click", swallow, true, kBeforeAll);
    Delayer::queue([hold, stage, swallow] { stage->removeEventListener("click", swallow, true); });
    stop();
    release_(at);
}

}  // namespace zantalia

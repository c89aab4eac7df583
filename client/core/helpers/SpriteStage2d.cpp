#include "client/core/helpers/SpriteStage2d.h"

#include "client/core/helpers/Escape.h"
#include "client/diag/Output.h"
#include "runtime/Loop.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

namespace {

struct Stages {
    Ref<Stage> global;
    Ref<Container> stage2d;
    bool fUseStage2d = false;
    double lifted = 0;
    std::vector<Weak<DisplayObject>> liftedChildren;  // without a stage2d of its own
};

Stages& stages() {
    static Stages stages;
    return stages;
}

void stopAdded(Event& event) { event.stopPropagation(); }

void warnAdded(Event&) { Output::warn("Nothing else should be added to the stage!"); }

}  // namespace

Stage* stageGlobal() { return stages().global.get(); }

Container* stage2d() { return stages().stage2d.get(); }

void SpriteStage2d::init(Stage* stage, bool fStage2d) {
    Stages& s = stages();
    if (s.stage2d && s.fUseStage2d) return;
    s.global = stage;
    s.fUseStage2d = fStage2d;
    Escape::watch(*stage);
    if (fStage2d) {
        s.stage2d = make<SpriteStage2d>();
        stage->addChild(s.stage2d);
    } else {
        s.stage2d = stage;
    }
}

void SpriteStage2d::reset() {
    if (stages().fUseStage2d && stages().stage2d) stages().stage2d->removeFromParent();
    stages() = Stages();
}

bool SpriteStage2d::fUseStage2d() { return stages().fUseStage2d; }

void SpriteStage2d::lockStage() {
    if (!fUseStage2d()) return;
    stage2d()->addEventListener("added", Listener(stopAdded));
    stageGlobal()->addEventListener("added", Listener(warnAdded));
}

void SpriteStage2d::unlockStage() {
    if (!fUseStage2d()) return;
    stage2d()->removeEventListener("added", Listener(stopAdded));
    stageGlobal()->removeEventListener("added", Listener(warnAdded));
}

void SpriteStage2d::lift(double pixels) {
    Stages& s = stages();
    const double before = std::exchange(s.lifted, pixels);
    if (s.fUseStage2d) return s.stage2d->setY(s.stage2d->y() + before - pixels);
    // Only what was lifted comes down again: a dialog may have opened meanwhile.
    for (const Weak<DisplayObject>& child : std::exchange(s.liftedChildren, {})) {
        if (child) child->setY(child->y() + before);
    }
    if (pixels == 0) return;
    for (const Ref<DisplayObject>& child : s.stage2d->children()) {
        child->setY(child->y() - pixels);
        s.liftedChildren.emplace_back(child);
    }
}

Point SpriteStage2d::mapCoordToGlobal(const DisplayObject* object, Point point) {
    if (!object) return point;
    Point window = object->localToGlobal(point);
    return fUseStage2d() ? stage2d()->globalToLocal(window) : window;
}

Point SpriteStage2d::mapCoordToLocal(const DisplayObject* object, Point point) {
    return object->globalToLocal(fUseStage2d() ? stage2d()->localToGlobal(point) : point);
}

// As if nothing were lifted: what that uncovers lies under the keyboard.
Rect SpriteStage2d::window() {
    const double scale = fUseStage2d() ? stage2d()->scaleX() : 1;
    const Point size{stageGlobal()->stageWidth() / scale, stageGlobal()->stageHeight() / scale};
    if (!fUseStage2d()) return {0, 0, size.x, size.y};
    return {(designWidth - size.x) / 2, (designHeight - size.y) / 2, size.x, size.y};
}

int SpriteStage2d::stageWidth() { return int(stageGlobal()->stageWidth()); }
int SpriteStage2d::stageHeight() { return int(stageGlobal()->stageHeight()); }
DisplayObject* SpriteStage2d::focus() { return stageGlobal()->focus(); }
void SpriteStage2d::setFocus(DisplayObject* object) { stageGlobal()->setFocus(object); }
std::string SpriteStage2d::displayState() { return stageGlobal()->displayState(); }
void SpriteStage2d::setDisplayState(const std::string& state) { stageGlobal()->setDisplayState(state); }
double SpriteStage2d::frameRate() { return Loop::get().frameRate(); }
void SpriteStage2d::setFrameRate(double rate) { Loop::get().setFrameRate(rate); }

SpriteStage2d::SpriteStage2d() {
    setMeant(*this, Meant::Layers);
    stageGlobal()->listen("resize", this, &SpriteStage2d::onStageResize);
    onStageResize();
}

void SpriteStage2d::onStageResize() {
    double width = stageGlobal()->stageWidth(), height = stageGlobal()->stageHeight();
    double scale = std::min(width / designWidth, height / designHeight);
    setScale(scale);
    stageGlobal()->setUnit(scale);
    setPosition((width - designWidth * scale) / 2, (height - designHeight * scale) / 2 - stages().lifted);
}

static bool isKeyEvent(EventType type) {
    static const EventType down = "keyDown", up = "keyUp";
    return type == down || type == up;
}

void SpriteStage2d::addEventListener(EventType type, Listener listener, bool fCapture, int priority) {
    if (isKeyEvent(type)) return stageGlobal()->addEventListener(type, std::move(listener), fCapture, priority);
    Sprite::addEventListener(type, std::move(listener), fCapture, priority);
}

void SpriteStage2d::removeEventListener(EventType type, const Listener& listener, bool fCapture) {
    if (isKeyEvent(type)) return stageGlobal()->removeEventListener(type, listener, fCapture);
    Sprite::removeEventListener(type, listener, fCapture);
}

}  // namespace zantalia

#include "runtime/GpuStage.h"

#include "runtime/Stage.h"

namespace runtime {

using Phase = GpuTouch::Phase;

Point GpuTouch::locationIn(const DisplayObject& space) const {
    const DisplayObject* root = &space;
    while (root->parent()) root = root->parent();
    return space.globalToLocal(root->matrix() * at);
}

const GpuTouch* GpuTouchEvent::touch(const DisplayObject* on, std::optional<Phase> phase) const {
    for (const GpuTouch& t : touches_) {
        if (phase && t.phase != *phase) continue;
        for (const DisplayObject* o = t.target.get(); o; o = o->parent()) {
            if (o == on) return &t;
        }
    }
    return nullptr;
}

GpuStage::GpuStage(double width, double height) : size_{width, height}, viewPort_{0, 0, width, height} { place(); }

void GpuStage::setViewPort(const Rect& viewPort) {
    viewPort_ = viewPort;
    place();
}

void GpuStage::place() {
    setMatrix({viewPort_.width / size_.x, 0, 0, viewPort_.height / size_.y, viewPort_.x, viewPort_.y});
    setClipRect(Rect{0, 0, size_.x, size_.y});
}

DisplayObject* GpuStage::pointerTarget() const {
    const auto pointer = touches_.find(kPointer);
    return pointer == touches_.end() ? nullptr : pointer->second.target.get();
}

DisplayObject* GpuStage::targetAt(Point inWindow) {
    if (touchGroup()) return this;
    DisplayObject* found = Stage::objectAt(*this, inWindow);
    return found ? found : this;
}

void GpuStage::raise(GpuTouch& changed, const Ref<DisplayObject>& left) {
    std::vector<GpuTouch> all{changed};
    for (const auto& [id, touch] : touches_) {
        if (id == changed.id) continue;
        all.push_back(touch);
        if (touch.phase != Phase::Hover) all.back().phase = Phase::Stationary;
    }
    GpuTouchEvent event(std::move(all));
    if (left && left != changed.target) left->dispatchEvent(event);
    if (Ref<DisplayObject> target = changed.target) target->dispatchEvent(event);
}

void GpuStage::takeTouch(int id, DisplayObject& object) {
    auto found = touches_.find(id);
    if (found == touches_.end() || found->second.phase == Phase::Hover || found->second.target == &object) return;
    const Ref<DisplayObject> left = std::exchange(found->second.target, Ref<DisplayObject>(&object));
    found->second.phase = Phase::Moved;
    GpuTouch touch = found->second;
    raise(touch, left);
}

void GpuStage::objectRemoved(const DisplayObject& object, DisplayObject& parent) {
    if (!contains(&parent)) return;
    for (const auto& [id, touch] : std::map(touches_)) {
        const DisplayObject* target = touch.target.get();
        while (target && target != &object) target = target->parent();
        if (target) takeTouch(id, parent);
    }
}

void GpuStage::inputMoved(int id, Point at) {
    GpuTouch touch;
    auto found = touches_.find(id);
    if (found != touches_.end()) touch = found->second;
    const bool fPressed = found != touches_.end() && touch.phase != Phase::Hover;
    if (std::exchange(fIgnoreNext_, false) && !fPressed) return inputLeft(id);

    const Ref<DisplayObject> before = touch.target;
    touch.id = id;
    touch.at = matrix().inverse() * at;
    touch.phase = fPressed ? Phase::Moved : Phase::Hover;
    if (!fPressed) touch.target = Ref<DisplayObject>(targetAt(at));
    touches_[id] = touch;
    raise(touch, before);
}

void GpuStage::inputBegan(int id, Point at) {
    if (std::exchange(fIgnoreNext_, false)) return inputLeft(id);
    GpuTouch touch{id, Phase::Began, matrix().inverse() * at, Ref<DisplayObject>(targetAt(at))};
    const Ref<DisplayObject> before = touches_[id].target;
    touches_[id] = touch;
    raise(touch, before);
}

// A touch that this tree took ends here, whoever lies above it by now.
void GpuStage::inputEnded(int id, Point at) {
    fIgnoreNext_ = false;
    auto found = touches_.find(id);
    if (found == touches_.end() || found->second.phase == Phase::Hover) return;
    GpuTouch touch = found->second;
    touches_.erase(found);
    touch.phase = Phase::Ended;
    touch.at = matrix().inverse() * at;
    raise(touch, nullptr);
}

void GpuStage::inputCancelled(int id) { inputEnded(id, {-1e6, -1e6}); }

void GpuStage::inputLeft(int id) {
    auto found = touches_.find(id);
    if (found == touches_.end()) return;
    GpuTouch gone = found->second;
    touches_.erase(found);
    const Ref<DisplayObject> left = std::exchange(gone.target, nullptr);
    if (gone.phase == Phase::Hover) raise(gone, left);
}

}  // namespace runtime

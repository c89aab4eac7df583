#include "runtime/Stage.h"

#include "runtime/GpuStage.h"
#include "runtime/Recorder.h"

namespace runtime {

void Stage::resize(double width, double height) {
    if (size_ == Point{width, height}) return;
    size_ = {width, height};
    changed();
    dispatchEvent(Event("resize"));
}

void Stage::setColor(std::uint32_t rgb) {
    color_ = rgb & 0xFFFFFF;
    changed();
}

void Stage::setUnit(double unit) {
    unit_ = unit;
    changed();
}

void Stage::record(DrawList& list) {
    list.clear();
    Recorder recorder(list);
    recorder.setUnit(unit_);
    DisplayObject::record(recorder, matrix());
    if (popup_) recorder.object(*popup_);
    looseMaskChanged() = false;
}

void Stage::setGpuStage(Ref<GpuStage> gpuStage) {
    if (gpuStage_) {
        gpuStage_->raiseStageEvent(false);
        gpuStage_->setStage(nullptr);
    }
    gpuStage_ = std::move(gpuStage);
    if (gpuStage_) {
        gpuStage_->setStage(this);
        gpuStage_->raiseStageEvent(true);
    }
    changed();
}

void Stage::setPopup(Ref<DisplayObject> popup) {
    if (popup_) popup_->setStage(nullptr);
    popup_ = std::move(popup);
    if (popup_) popup_->setStage(this);
    changed();
}

void Stage::draw(Recorder& recorder) const {
    if (gpuStage_) recorder.object(*gpuStage_);
    Container::draw(recorder);
}

void Stage::setInBackground(bool fBackground) {
    if (fBackground == fBackground_) return;
    fBackground_ = fBackground;
    dispatchEvent(Event(fBackground ? "background" : "foreground"));
}

bool Stage::isStopped(const DisplayObject& object) const {
    return gpuStage_ && !gpuStage_->isRunning() && gpuStage_->contains(&object);
}

bool Stage::needsDrawing() const {
    return isChanged() || (popup_ && popup_->isChanged()) || (gpuStage_ && gpuStage_->isChanged()) ||
           looseMaskChanged();
}

}  // namespace runtime

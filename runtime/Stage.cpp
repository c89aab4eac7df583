#include "runtime/Stage.h"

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

void Stage::record(DrawList& list) {
    list.clear();
    Recorder recorder(list);
    DisplayObject::record(recorder, matrix());
    looseMaskChanged() = false;
}

bool Stage::needsDrawing() const {
    return isChanged() || looseMaskChanged();
}

}  // namespace runtime

#include "runtime/Stage.h"

#include "runtime/Recorder.h"

namespace runtime {

void Stage::resize(double width, double height) {
    if (size_ == Point{width, height}) return;
    size_ = {width, height};
    changed();
    dispatchEvent(Event("resize"));
}

void Stage::record(DrawList& list) {
    list.clear();
    Recorder recorder(list);
    DisplayObject::record(recorder, matrix());
}

}  // namespace runtime

#pragma once
#include "runtime/DisplayObject.h"

namespace runtime {

// The root of everything shown. What the window brings comes in here, from tests and scripts too.
class Stage : public Container {
public:
    Stage(double width, double height);
    ~Stage() override;

    double stageWidth() const { return size_.x; }
    double stageHeight() const { return size_.y; }
    void resize(double width, double height);  // raises "resize"
    Point pointer() const { return pointer_; }

    // Records the whole tree into the list.
    void record(DrawList& list);

private:
    friend class Container;
    void objectRemoved(DisplayObject* object);

    Point size_;
    Point pointer_;
};

}  // namespace runtime

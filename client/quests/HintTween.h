#pragma once
#include <array>

#include "runtime/DisplayObject.h"

namespace runtime {
class Bitmap;
}

namespace zantalia {

using runtime::Ref;

// Lets the pointer of a quest hint fly to its next place, with a trail that fades. Raises "complete" when it ends.
class HintTween : public runtime::EventDispatcher {
public:
    // The destination is a point of that container; without one, of the pointer's parent.
    HintTween(Ref<runtime::DisplayObject> hint, runtime::Point dest, runtime::Container* parent = nullptr);
    ~HintTween() override;

    void setEnd(runtime::Point dest, runtime::Container* parent = nullptr);  // another goal on the way
    void createTrail();
    void removeTrail();
    void stop();
    bool isActive() const;

private:
    void onFrame();
    runtime::Point at(double t, runtime::Point start, runtime::Point end) const;
    void placeTrail(runtime::Point start, runtime::Point end, double now);
    void paintTrail();

    Ref<runtime::DisplayObject> hint_;
    runtime::Weak<runtime::Container> container_;
    runtime::Point start_, end_;  // on the stage, and in the container
    double startTime_ = 0, endTime_ = 0;
    bool fRunning_ = false;
    std::array<Ref<runtime::Bitmap>, 3> trail_;  // the one next to the pointer first
};

}  // namespace zantalia

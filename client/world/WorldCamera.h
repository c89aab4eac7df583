#pragma once
#include "client/rooms/Camera3D.h"

namespace zantalia {

// The one camera of the world. Its screen points lie in the room that is shown.
class WorldCamera : public Camera3D {
public:
    static const Ref<WorldCamera>& getCam();

    void setTargetCoordinateSpace(runtime::DisplayObject* target) { tcs_ = target; }  // none between two rooms
    runtime::DisplayObject* getCameraCoordinateSpace() const { return tcs_.get(); }
    Point localToCameraCoordinateSpace(Point point, const runtime::DisplayObject* local) const;
};

}  // namespace zantalia

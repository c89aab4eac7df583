#include "client/world/WorldCamera.h"

#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

const Ref<WorldCamera>& WorldCamera::getCam() {
    static const Ref<WorldCamera> camera = runtime::make<WorldCamera>();
    return camera;
}

Point WorldCamera::localToCameraCoordinateSpace(Point point, const runtime::DisplayObject* local) const {
    point = SpriteStage2d::mapCoordToGlobal(local, point);
    return tcs_ ? SpriteStage2d::mapCoordToLocal(tcs_.get(), point) : point;
}

}  // namespace zantalia

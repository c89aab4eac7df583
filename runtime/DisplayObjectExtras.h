#pragma once
#include "runtime/ContextMenu.h"

namespace runtime {

struct DisplayObject::Extras {
    ColorTransform color;
    BlendMode blend = BlendMode::Normal;
    std::vector<Filter> filters;
    std::optional<Rect> clip;  // in the object's own space
    bool fScrolls = false;     // the clip's corner is moved to (0, 0)
    Point pivot;
    Ref<DisplayObject> mask;
    MaskKind maskKind = MaskKind::Shape;
    Ref<DisplayObject> hitArea;
    double rotationX = 0;
    double rotationY = 0;
    double z = 0;
    std::unique_ptr<Pixels> flat;  // what a turned object shows, before it is turned
    double flatScale = 0;
    ColorTransform flatColor;
    Ref<ContextMenu> contextMenu;
};

}  // namespace runtime

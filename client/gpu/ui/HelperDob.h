#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

// What widgets of the GPU side need to know and do about objects and their places.
class HelperDob {
public:
    // As large as fits into the box, in its proportions.
    static void scaleToFit(runtime::DisplayObject& dob, double width, double height);
    // Never larger than it is. A side below 0 is free.
    static void shrinkToFit(runtime::DisplayObject& dob, double width, double height);
    // On top of another container, where it shows at the same place, size and angle.
    static void moveToParent(runtime::DisplayObject& dob, runtime::Container& dobcNew);
    static bool fHasUntouchableAncestor(const runtime::DisplayObject& dob);

    // The native stage is the classic one, which lies over the whole window and holds the fields that people type into.
    static runtime::Rect computeNativeStageRectangle(const runtime::DisplayObject& dob, const runtime::Rect& rcLocal);
    static runtime::Point globalToNativeStage(runtime::Point global);  // from the GPU stage
    static bool fRotated();                                            // the GPU stage, against the native one
};

}  // namespace zantalia

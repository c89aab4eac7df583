/*
 * Scales display objects into boxes, moves them between containers and converts places from the
 * GPU stage to the native one. Both fitting methods share fittingFactor and multiply the scale
 * that is already set, so the proportions stay. The stage queries do without a GPU stage: points
 * come back unchanged, and nothing counts as rotated.
 */
#include "client/gpu/ui/HelperDob.h"

#include "client/core/helpers/stageGlobal.h"
#include "runtime/GpuStage.h"

namespace zantalia {

using namespace runtime;

namespace {

// The largest factor that keeps a size inside a box; sides without a length or a limit don't count.
double fittingFactor(const DisplayObject& dob, double width, double height, double most) {
    double factor = most;
    const double widthNow = dob.width(), heightNow = dob.height();
    // An object of 200 by 100 in a box of 100 by 80 gets min(0.5, 0.8) = 0.5.
    if (width >= 0 && widthNow > 0) factor = std::min(factor, width / widthNow);
    if (height >= 0 && heightNow > 0) factor = std::min(factor, height / heightNow);
    return factor;
}

const GpuStage* gpuStageShown() { return stageGlobal() ? stageGlobal()->gpuStage() : nullptr; }

}  // namespace

void HelperDob::scaleToFit(DisplayObject& dob, double width, double height) {
    constexpr double kFree = 1e9;
    const double factor = fittingFactor(dob, width, height, kFree);
    // A factor still at kFree means that no side counted, so the scale is left alone.
    if (factor < kFree) dob.setScale(dob.scaleX() * factor, dob.scaleY() * factor);
}

void HelperDob::shrinkToFit(DisplayObject& dob, double width, double height) {
    const double factor = fittingFactor(dob, width, height, 1);
    if (factor < 1) dob.setScale(dob.scaleX() * factor, dob.scaleY() * factor);
}

void HelperDob::moveToParent(DisplayObject& dob, Container& dobcNew) {
    // Holds the object while it has no parent.
    const Ref<DisplayObject> keep(&dob);
    // Taken before the removal, while the old parents still count in the object's matrix.
    const Matrix matrix = dobcNew.matrixTo(nullptr).inverse() * dob.matrixTo(nullptr);
    dob.removeFromParent();
    dobcNew.addChild(keep);
    dob.setMatrix(matrix);
}

bool HelperDob::fHasUntouchableAncestor(const DisplayObject& dob) {
    for (const Container* o = dob.parent(); o; o = o->parent()) {
        if (!o->touchable()) return true;
    }
    return false;
}

Rect HelperDob::computeNativeStageRectangle(const DisplayObject& dob, const Rect& rcLocal) {
    return dob.matrixTo(nullptr) * rcLocal;
}

Point HelperDob::globalToNativeStage(Point global) {
    const GpuStage* stage = gpuStageShown();
    return stage ? stage->matrix() * global : global;
}

bool HelperDob::fRotated() {
    const GpuStage* stage = gpuStageShown();
    return stage && stage->rotation() != 0;
}

}  // namespace zantalia

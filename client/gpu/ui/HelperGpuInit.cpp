/*
 * Moves the GPU stage's view up while the soft keyboard would cover the field in use, and back
 * afterwards. One shared instance, made by init, remembers the lift and the view it set, and the
 * next call starts from there.
 */
#include "client/gpu/ui/HelperGpuInit.h"

#include "client/core/helpers/stageGlobal.h"
#include "runtime/GpuStage.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static Ref<HelperGpuInit>& gpuInit() {
    static auto& instance = *new Ref<HelperGpuInit>;
    return instance;
}

HelperGpuInit* HelperGpuInit::instance() { return gpuInit().get(); }

void HelperGpuInit::init() { gpuInit() = make<HelperGpuInit>(); }

void HelperGpuInit::reset() { gpuInit() = nullptr; }

void HelperGpuInit::updateViewportForSoftKeyboard(std::optional<Rect> rcField) {
    constexpr double kSpaceBelow = 10;
    GpuStage* gpuStage = stageGlobal() ? stageGlobal()->gpuStage() : nullptr;
    if (!gpuStage) return;
    Rect view = gpuStage->viewPort();
    if (view != lifted_) lift_ = 0;  // it was placed anew meanwhile
    double lift = 0;
    if (rcField && stageGlobal()->softKeyboard()) {
        // The field was measured with the view already lifted, so lift_ is added back. With the
        // keyboard at 600, a bottom of 700 gives a lift of 110; measured again at 590, it gives
        // 110 once more.
        const double bottom = rcField->bottom() + lift_;
        lift = std::trunc(std::max(bottom + kSpaceBelow - stageGlobal()->softKeyboard()->y, 0.0));
    }
    if (lift == lift_) return;
    view.y += lift_ - lift;
    lift_ = lift;
    lifted_ = view;
    gpuStage->setViewPort(view);
}

}  // namespace zantalia

#pragma once
#include "client/gpuui/Kmodal.h"

namespace runtime {
class GpuQuad;
class GpuSprite;
}  // namespace runtime

namespace zantalia {

class SpriteGpu;

// Shows objects in the middle of the GPU side's screen, over a dark veil that keeps touches from what lies below.
class ModalLayer : public Kmodal {
public:
    using FunctionShowing = Callback<void(bool fShowing)>;  // hears when the first object comes and when the last goes
    explicit ModalLayer(SpriteGpu& root, FunctionShowing functionShowing = nullptr);

    // Makes it the program's modal layer.
    static void install(SpriteGpu& root, const FunctionShowing& functionShowing = nullptr);

private:
    void show(runtime::DisplayObject& dob);
    void hide(runtime::DisplayObject& dob);
    bool fTouching(const runtime::GpuTouch& touch) const;

    runtime::Weak<SpriteGpu> root_;
    Ref<runtime::GpuSprite> sprite_;  // on the root while it shows something
    Ref<runtime::GpuQuad> quadVeil_;
    FunctionShowing functionShowing_;
};

}  // namespace zantalia

#pragma once
#include "client/gpu/ui/Kmodal.h"

namespace runtime {
class GpuImage;
class GpuQuad;
class GpuSprite;
}  // namespace runtime

namespace zantalia {

class SpriteGpu;

// Shows objects in the middle of the GPU side's screen, over a dark veil that keeps touches from what lies below. Where
// the classic screens above have to make way, a picture of them stays behind the veil.
class ModalLayer : public Kmodal {
public:
    using FunctionShowing = Callback<void(bool fShowing)>;  // hears when the first object comes and when the last goes
    explicit ModalLayer(SpriteGpu& root, FunctionShowing onShowing = nullptr);
    ~ModalLayer() override;

    // Makes it the program's modal layer.
    static void install(SpriteGpu& root, const FunctionShowing& onShowing = nullptr);
    // Ends all screens of the GPU side: the player leaves.
    static void closeScreens();

private:
    void show(runtime::DisplayObject& dob);
    void hide(runtime::DisplayObject& dob);
    bool fTouching(const runtime::GpuTouch& touch) const;
    void addBackdrop();

    runtime::Weak<SpriteGpu> root_;
    Ref<runtime::GpuSprite> sprite_;  // on the root while it shows something
    Ref<runtime::GpuQuad> quadVeil_;
    Ref<runtime::GpuImage> imageBackdrop_;
    FunctionShowing onShowing_;
};

}  // namespace zantalia

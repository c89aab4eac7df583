#pragma once
#include <string>
#include <vector>

#include "runtime/GpuStage.h"

namespace zantalia {

using runtime::Ref;

class UpdateManager;

// The root of the GPU side's screens: a space of 3240 x 2160 units over the letterboxed stage, and below it.
class SpriteGpu : public runtime::GpuSprite {
public:
    static constexpr int dxWidth = 3240, dyHeight = 2160;

    // Later calls change nothing.
    static void init();
    // Answers at once, or as soon as the GPU side has begun.
    static void getInst(const runtime::Callback<void(SpriteGpu&)>& callback);
    static double scaleFactor();  // units to a unit of the classic screens
    static void reset();

    SpriteGpu();
    ~SpriteGpu() override;

private:
    void onStageResize();
    void filterEventForGpu(runtime::Event& event);
};

// A shared object that moves by itself.
class Updatable {
public:
    virtual ~Updatable() = default;
    virtual void update(double elapsed) = 0;  // seconds
};

// Updates objects once a frame, in the order in which they came.
class UpdateManager : public runtime::Shared {
public:
    UpdateManager();
    ~UpdateManager() override;

    static void register_(Updatable& updatable);
    static void unregister(Updatable& updatable);  // at once
    static void forceUnregister(Updatable& updatable) { unregister(updatable); }
    static void unregisterAll();
    // Whose frames count.
    static void setStage(runtime::DisplayObject* stage);

private:
    void onFrame();

    std::vector<runtime::Weak<Updatable>> updatables_;
    runtime::Weak<runtime::DisplayObject> stage_;
    double last_ = 0;
    std::size_t next_ = 0;
};

// Hands the versions of the classic side to the GPU side.
class VersionFxForNative {
public:
    static void init(const std::string& client, const std::string& serverMain, const std::string& serverCore);
};

}  // namespace zantalia

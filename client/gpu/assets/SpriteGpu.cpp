#include "client/gpu/assets/SpriteGpu.h"

#include <stdexcept>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Tracking.h"
#include "client/gpu/core/DialogError.h"
#include "client/gpu/core/Version.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

namespace {

struct GpuRoot {
    Ref<GpuStage> stage;
    Ref<SpriteGpu> root;
    Ref<UpdateManager> updates;
    std::vector<Callback<void(SpriteGpu&)>> waiting;
};
GpuRoot& gpuRoot() {
    static auto& root = *new GpuRoot;
    return root;
}

}  // namespace

void SpriteGpu::init() {
    GpuRoot& gpu = gpuRoot();
    if (gpu.root && gpu.root->stage() == stageGlobal()) return;
    gpu.root = nullptr;
    gpu.updates = nullptr;
    gpu.stage = make<GpuStage>(dxWidth, dyHeight);
    gpu.updates = make<UpdateManager>();
    gpu.root = gpu.stage->addChild(make<SpriteGpu>());
    stageGlobal()->setGpuStage(gpu.stage);
    UpdateManager::setStage(gpu.stage.get());
    GoogleTrack::track("GpuInit_software");
    GoogleTrack::track("GpuDriver_software");
    for (const auto& function : std::exchange(gpu.waiting, {})) function(*gpu.root);
}

void SpriteGpu::getInst(const Callback<void(SpriteGpu&)>& callback) {
    GpuRoot& gpu = gpuRoot();
    if (gpu.root) {
        callback(*gpu.root);
    } else if (callback) {
        gpu.waiting.push_back(callback);
    }
}

double SpriteGpu::scaleFactor() { return dyHeight / stage2d()->height(); }

void SpriteGpu::reset() {
    if (stageGlobal()) stageGlobal()->setGpuStage(nullptr);
    gpuRoot() = {};
}

SpriteGpu::SpriteGpu() {
    stageGlobal()->listen("resize", this, &SpriteGpu::onStageResize);
    for (const char* input : {"touchBegin", "touchMove", "touchEnd", "mouseDown", "mouseMove", "mouseUp"}) {
        // Input is filtered on its way down, too: a classic object may stop it there.
        for (bool fCapture : {true, false}) {
            stageGlobal()->addEventListener(input, {this, &SpriteGpu::filterEventForGpu}, fCapture);
        }
    }
    onStageResize();
}

SpriteGpu::~SpriteGpu() = default;

// What a classic object takes is not for the screens below it.
void SpriteGpu::filterEventForGpu(Event& event) {
    const bool fTaken = event.target() != stageGlobal() || !SpriteDebugContainer::fEnableGpuTouch;
    gpuRoot().stage->setIgnoreNextInput(fTaken);
}

// The GPU stage covers the letterboxed one, as it stands when no keyboard lifts it.
void SpriteGpu::onStageResize() {
    const Stage& window = *stageGlobal();
    const bool fStage2d = SpriteStage2d::fUseStage2d();
    const double left = fStage2d ? stage2d()->x() : 0;
    const double top = fStage2d ? (window.stageHeight() - SpriteStage2d::designHeight * stage2d()->scaleY()) / 2 : 0;
    gpuRoot().stage->setViewPort({std::trunc(left), std::trunc(top), std::trunc(window.stageWidth() - 2 * left),
                                  std::trunc(window.stageHeight() - 2 * top)});
}

// --- updates ---

static UpdateManager*& updateManager() {
    static UpdateManager* manager = nullptr;
    return manager;
}

UpdateManager::UpdateManager() {
    if (updateManager()) throw std::logic_error("UpdateManager is a Singleton and is already instantiated");
    updateManager() = this;
}

UpdateManager::~UpdateManager() { updateManager() = nullptr; }

static UpdateManager& neededUpdateManager() {
    if (!updateManager()) throw std::logic_error("UpdateManager has not been instantiated!");
    return *updateManager();
}

void UpdateManager::register_(Updatable& updatable) {
    auto& all = neededUpdateManager().updatables_;
    if (std::none_of(all.begin(), all.end(), [&](const auto& u) { return u == &updatable; })) {
        all.emplace_back(&updatable);
    }
}

void UpdateManager::unregister(Updatable& updatable) {
    UpdateManager& manager = neededUpdateManager();
    auto& all = manager.updatables_;
    auto found = std::find_if(all.begin(), all.end(), [&](const auto& u) { return u == &updatable; });
    if (found == all.end()) return;
    if (std::size_t(found - all.begin()) < manager.next_) --manager.next_;
    all.erase(found);
}

void UpdateManager::unregisterAll() { neededUpdateManager().updatables_.clear(); }

void UpdateManager::setStage(DisplayObject* stage) {
    UpdateManager& manager = neededUpdateManager();
    const Listener onFrame(&manager, &UpdateManager::onFrame);
    if (manager.stage_) manager.stage_->removeEventListener("enterFrame", onFrame);
    manager.stage_ = stage;
    manager.last_ = Clock::now();
    if (stage) stage->addEventListener("enterFrame", onFrame);
}

// What comes during the pass is updated in it.
void UpdateManager::onFrame() {
    const double now = Clock::now(), elapsed = (now - std::exchange(last_, now)) / 1000;
    for (next_ = 0; next_ < updatables_.size();) {
        Ref<Updatable> updatable = updatables_[next_++].lock();
        if (updatable) updatable->update(elapsed);
    }
    std::erase_if(updatables_, [](const auto& updatable) { return !updatable; });
}

void VersionFxForNative::init(const std::string& client, const std::string& serverMain, const std::string& serverCore) {
    gpu::Version::init(client, serverMain, serverCore);
}

}  // namespace zantalia

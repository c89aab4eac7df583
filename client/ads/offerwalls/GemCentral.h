#pragma once
#include "client/boot/Component.h"
#include "client/gpu/Gpu.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class MavGemCentral;
class MavGemProvider;

// The module "gemcentral_gpu": says that gem central is on its way, and brings it.
class GemCentralModule : public DialogMessageBox, public IComponentParams {
public:
    GemCentralModule();
    bool initComponent(const Ref<NamedValues>&) override { return true; }
    void open();
};

// All the ways to earn gems, a tile for each, and the player's own gems above.
class DialogGemCentralGpu : public Dialog {
public:
    explicit DialogGemCentralGpu(const Ref<GemCentralModule>& module);
    void dispose() override;

private:
    void onManifest();
    void layOut();
    void addGems();
    void showGems();
    void addDivider();
    void addHeading(const char* key, double x, double y, std::uint32_t color);
    Ref<Button> makeTile(MavGemProvider& provider);
    void buyGems();

    const Ref<GemCentralModule> module_;
    Ref<MavGemCentral> central_;
    Ref<runtime::GpuSprite> gems_;  // how many there are
    Ref<Button> buy_;               // more of them
    bool fArt_ = false, fHidesShell_ = false;
};

}  // namespace zantalia

/*
 * Starts the GPU side: passes the program's settings, version and kind of device on to that side's
 * own classes, installs the modal layer and loads the shared textures. The caller's callback goes
 * along with that last load.
 */
#include "client/gpuui/GpuStart.h"

#include "client/assets/gpu/ManifestTexture.h"
#include "client/assets/gpu/SpriteGpu.h"
#include "client/assets/gpu/TxShared.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/game_context/Future.h"
#include "client/core/game_context/Plat.h"
#include "client/gpuui/Button.h"
#include "client/gpuui/HelperGpuInit.h"
#include "client/gpuui/ModalLayer.h"
#include "client/gpuui/Scrollbar.h"

namespace zantalia {

void GpuStart::begin(const Callback<void()>& functionReady) {
    // Nothing is set up in this environment, but the caller still waits for its callback; the
    // delay keeps it from running inside begin().
    if (Kenv::current().fTollimar()) return Delayer::nextFrame(functionReady);
    gpu::Future::setEnabledDoNotCall(Future::fEnabled());
    SpriteGpu::init();
    VersionFxForNative::init(Version::getVersion(), Version::getVersion(), Version::getCoreVersion());
    const bool fMobile = Plat::current().fSupportsTouchInput();
    // Has to come before the next line, which reads the touch setting back from it.
    gpu::Plat::init(fMobile ? gpu::Kdevprofile::Tablet : gpu::Kdevprofile::DesktopWebBrowser, gpu::Kdistributor::None);
    Button::fTouchDisplay = gpu::Plat::fTouchDisplay();
    Scrollbar::initNative(fMobile);
    HelperGpuInit::init();
    Kmodal::reset();
    SpriteGpu::getInst([](SpriteGpu& root) { ModalLayer::install(root); });
    ManifestTexture::init(Interface::imagePathOffset(), Plat::current().stFileFormatForTextureAtlas(),
                          Kenv::current() == Kenv::Pemberlit ? "pb" : "qv", "en", "1080");
    ManifestTexture::load(nullptr, TxShared::manifest, functionReady);
}

}  // namespace zantalia

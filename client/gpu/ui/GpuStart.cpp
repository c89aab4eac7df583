/*
 * Starts the GPU side in one pass and ends with loading the shared textures, which leads to
 * functionReady. The order matters: Button copies gpu::Plat::fTouchDisplay, so gpu::Plat has to be
 * initialized first, and Kmodal is emptied before ModalLayer is installed, so that its slots start
 * from zero.
 */
#include "client/gpu/ui/GpuStart.h"

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/core/Future.h"
#include "client/gpu/core/Plat.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/HelperGpuInit.h"
#include "client/gpu/ui/ModalLayer.h"
#include "client/gpu/ui/Scrollbar.h"

namespace zantalia {

void GpuStart::begin(const Callback<void()>& functionReady) {
    // When fTollimar holds, none of the steps below run; functionReady still comes a frame later
    // and not inside begin.
    if (Kenv::current().fTollimar()) return Delayer::nextFrame(functionReady);
    gpu::Future::setEnabledDoNotCall(Future::fEnabled());
    SpriteGpu::init();
    VersionFxForNative::init(Version::getVersion(), Version::getVersion(), Version::getCoreVersion());
    const bool fMobile = Plat::current().fSupportsTouchInput();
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

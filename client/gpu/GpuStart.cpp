#include "client/gpu/GpuStart.h"

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/core/DialogError.h"
#include "client/gpu/core/Future.h"
#include "client/gpu/core/Output.h"
#include "client/gpu/core/Plat.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/HelperGpuInit.h"
#include "client/gpu/ui/ModalLayer.h"
#include "client/gpu/ui/Scrollbar.h"

namespace zantalia {

void GpuStart::begin(const Callback<void()>& onReady, const Callback<void(bool)>& onShowing) {
    gpu::Future::setEnabledDoNotCall(Future::fEnabled());
    if (gpu::Future::fEnabled()) {
        gpu::Output::setErrorDialog([](std::string_view text) {
            stageGlobal()->addChild(runtime::make<DialogError>(std::string(text)));
        });
    }
    if (Kenv::current().fTollimar()) return Delayer::nextFrame(onReady);
    SpriteGpu::init();
    VersionFxForNative::init(Version::getVersion(), Version::getVersion(), Version::getCoreVersion());
    const bool fMobile = Plat::current().fSupportsTouchInput();
    gpu::Plat::init(fMobile ? gpu::Kdevprofile::Tablet : gpu::Kdevprofile::DesktopWebBrowser, gpu::Kdistributor::None);
    Button::fTouchDisplay = gpu::Plat::fTouchDisplay();
    Scrollbar::initNative(fMobile);
    HelperGpuInit::init();
    Kmodal::reset();
    SpriteGpu::getInst(
        {HelperGpuInit::instance(), [onShowing](SpriteGpu& root) { ModalLayer::install(root, onShowing); }});
    ManifestTexture::init(Interface::imagePathOffset(), Plat::current().fileFormatForTextureAtlas(),
                          Kenv::current() == Kenv::Pemberlit ? "pb" : "qv", "en", "1080");
    ManifestTexture::load(nullptr, TxShared::manifest, onReady);
}

}  // namespace zantalia

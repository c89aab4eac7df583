#include "client/assets/gpu/GpuStart.h"

#include "client/assets/gpu/ManifestTexture.h"
#include "client/assets/gpu/SpriteGpu.h"
#include "client/assets/gpu/TxShared.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/game_context/Future.h"

namespace zantalia {

void GpuStart::begin(const Callback<void()>& functionReady) {
    if (Kenv::current().fTollimar()) return Delayer::nextFrame(functionReady);
    gpu::Future::setEnabledDoNotCall(Future::fEnabled());
    SpriteGpu::init();
    VersionFxForNative::init(Version::getVersion(), Version::getVersion(), Version::getCoreVersion());
    ManifestTexture::init(Interface::imagePathOffset(), Plat::current().stFileFormatForTextureAtlas(),
                          Kenv::current() == Kenv::Pemberlit ? "pb" : "qv", "en", "1080");
    ManifestTexture::load(nullptr, TxShared::manifest, functionReady);
}

}  // namespace zantalia

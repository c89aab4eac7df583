/*
 * Builds the picture path for each guide style and loads it as an SVG through one queue that all
 * styles share. A style keeps only a pointer to a path function, so the path is asked for afresh
 * at each load.
 */
#include "client/ui/Kmascot.h"

#include "client/boot/Interface.h"
#include "client/ui/MascotPath.h"

namespace zantalia {

constinit const Kmascot Kmascot::style1{&MascotPath::urlStyle1};
constinit const Kmascot Kmascot::style2{&MascotPath::urlStyle2};
constinit const Kmascot Kmascot::style3{&MascotPath::urlStyle3};
constinit const Kmascot Kmascot::style4{&MascotPath::urlStyle4};
constinit const Kmascot Kmascot::style5{&MascotPath::urlStyle5};
constinit const Kmascot Kmascot::halloween{&MascotPath::urlHalloween};
constinit const Kmascot Kmascot::summer{&MascotPath::urlSummer};
// Lists the addresses of the styles above; a new style must be added here too and the array size
// raised.
constinit const std::array<const Kmascot*, 7> Kmascot::rg = {
    &style1, &style2, &style3, &style4, &style5, &halloween, &summer};

Ref<QloaderAsset> Kmascot::load(Qloadmgr::Function onComplete, Qloadmgr::Progress onProgress,
                                Qloadmgr::Function onError) const {
    // Made at the first load and never destroyed, so it outlasts whatever still waits in it at
    // exit.
    static auto& queue = *new Ref<Qloadmgr>(runtime::make<Qloadmgr>(1));
    return queue->add(runtime::make<QloaderAsset>(Interface::imagePathOffset() + getFilename() + ".svg"),
                      std::move(onComplete), std::move(onProgress), std::move(onError));
}

}  // namespace zantalia

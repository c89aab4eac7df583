#include "client/ui/MascotPath.h"

#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/diag/Output.h"

namespace zantalia {

static const MascotPaths*& installedMascot() {
    static const MascotPaths* paths = nullptr;
    return paths;
}

void MascotPath::setPath(const MascotPaths* paths) {
    if (installedMascot()) return Output::warn("MascotPath() - The concretePath has already been set.", true);
    if (!paths) return Output::warn("MascotPath() - passed in concretePath must be non-null.", true);
    installedMascot() = paths;
}

void MascotPath::clearPath() { installedMascot() = nullptr; }

std::string MascotPath::style(int index) { return installedMascot() ? installedMascot()->styles[index] : ""; }
std::string MascotPath::urlHalloween() { return installedMascot() ? installedMascot()->halloween : ""; }
std::string MascotPath::urlSummer() { return installedMascot() ? installedMascot()->summer : ""; }

static MascotPaths sameEverywhere(const std::string& path) { return {{path, path, path, path, path}, path, path}; }

const MascotPaths& MascotPath::pathFor(const Kworld& world, const Kenv& env) {
    static const std::string qv = "i/qv/avatars/mascot/veviv/", arm = "_left_arm_up";
    static const std::string bexmoor = "i/qv/avatars/mascot/bexmoor_veviv/default_left_arm_up";
    static const std::string parrot1 = "i/qv/avatars/mascot/tollimar/parrot1",
                             parrot2 = "i/qv/avatars/mascot/tollimar/parrot2";
    static const MascotPaths zantalia = sameEverywhere("i/avatars/mascot/zor/zor");
    static const MascotPaths dazmora{
        {qv + "default_hair1" + arm, qv + "default_hair2" + arm, qv + "default_hair3" + arm, qv + "default_hair4" + arm,
         qv + "default_hair5" + arm},
        qv + "veviv_halloween",
        qv + "veviv_summer"};
    static const MascotPaths inBexmoor{
        {bexmoor, bexmoor, bexmoor, bexmoor, bexmoor}, dazmora.halloween, dazmora.summer};
    static const MascotPaths tollimar{{parrot1, parrot2, parrot2, parrot1, parrot1}, parrot1, parrot1};
    static const MascotPaths pemberlit = sameEverywhere("i/pb/avatars/mascot/guide");
    if (!world.fDazmora()) return zantalia;
    if (env.fBexmoor()) return inBexmoor;
    if (env.fTollimar()) return tollimar;
    return env.fPemberlit() ? pemberlit : dazmora;
}

}  // namespace zantalia

#include "client/modules.h"

#include "client/ads/offerwalls/OfferWallLauncher.h"
#include "client/boot/Props.h"
#include "client/payment/PropsData.h"
#include "client/payment/store/TestStore.h"

namespace zantalia {

void registerModules() {
    Props::AppStore::setLookup(&PropsData::lookup);
    OfferWallLauncher::setImpl(std::make_unique<MobileOfferWallLauncherImpl>());
    Props::AppStore::setTestStore(&TestStore::provide);
}

}  // namespace zantalia

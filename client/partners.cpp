#include "client/partners.h"

#include "client/ads/offerwalls/OfferWallLauncher.h"
#include "client/model/Props.h"
#include "client/payment/PropsData.h"
#include "client/payment/store/TestStore.h"

namespace zantalia {

void connectPartners() {
    Props::AppStore::setLookup(&PropsData::lookup);
    OfferWallLauncher::setImpl(std::make_unique<MobileOfferWallLauncherImpl>());
    Props::AppStore::setTestStore(&TestStore::provide);
}

}  // namespace zantalia

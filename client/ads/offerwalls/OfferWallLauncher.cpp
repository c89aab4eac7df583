#include "client/ads/offerwalls/OfferWallLauncher.h"

#include <stdexcept>

#include "client/ads/offerwalls/OfferPartner.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/core/localization/LString.h"
#include "client/core/web/URLHelper.h"
#include "client/model/NativeProperties.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

using runtime::DeviceService;
using runtime::DeviceServices;
using runtime::Json;

static const OfferPartner& partnerNamed(const std::string& key) {
    const OfferPartner* partner = OfferPartner::find(key);
    if (!partner) throw std::invalid_argument("Provider " + key + " not found!");
    return *partner;
}

void DefaultOfferWallLauncherImpl::showWall(const std::string& key, int userid, const std::string& userGender,
                                            int userAge) {
    const OfferPartner& partner = partnerNamed(key);
    const std::string address = partner.address({userid, userGender, userAge});
    partner.trackOpened();
    URLHelper::openWindow(
        address + (address.find('?') == std::string::npos ? "?env=" : "&env=") + Kenv::current().toString());
}

void OverlayOfferWallLauncherImpl::showWall(const std::string& key, int userid, const std::string& userGender,
                                            int userAge) {
    const OfferPartner& partner = partnerNamed(key);
    const std::string address = partner.address({userid, userGender, userAge}, true), notice = partner.notice;
    partner.trackOpened();
    if (key == "jungroup") return URLHelper::openWindow(address);  // its films need a page of their own
    URLHelper::openOverlay(address, notice.empty() ? "" : LS(notice).toString());
}

void MobileOfferWallLauncherImpl::showWall(const std::string& key, int userid, const std::string&, int) {
    if (key != "tapjoy") throw std::invalid_argument("Provider " + key + " not found!");
    if (DeviceServices::has(DeviceService::OfferWall)) {
        DeviceServices::call(DeviceService::OfferWall, "show", Json::object({{"userID", userid}}));
    } else {
        URLHelper::openWindow(Interface::hostPathOffset() + "offers/");
    }
}

// --- the one that is used ---

static std::unique_ptr<IOfferWallLauncherImpl>& launcher() {
    static std::unique_ptr<IOfferWallLauncherImpl> impl;
    return impl;
}

void OfferWallLauncher::setImpl(std::unique_ptr<IOfferWallLauncherImpl> impl) { launcher() = std::move(impl); }

void OfferWallLauncher::showWall(const std::string& partner, int userid, const std::string& userGender, int userAge) {
    constexpr int kOverlay = 1;
    if (!launcher()) {
        if (NativeProperties::kOfferWallMode == kOverlay) {
            launcher() = std::make_unique<OverlayOfferWallLauncherImpl>();
        } else {
            launcher() = std::make_unique<DefaultOfferWallLauncherImpl>();
        }
    }
    launcher()->showWall(partner, userid, userGender, userAge);
}

}  // namespace zantalia

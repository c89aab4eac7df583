#include "client/ads/offerwalls/GemProviders.h"

#include "client/ads/OfferDisplayed.h"
#include "client/ads/offerwalls/OfferPartner.h"
#include "client/ads/offerwalls/OfferWallLauncher.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/core/web/URLHelper.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

using runtime::make;

int MavGemProvider::providerId() const { return kgemprovider_->id; }

FString MavGemProvider::stProviderName() const { return FS(kgemprovider_->name); }

std::string MavGemProvider::stProviderIcon() const {
    return std::string("features/gem_center/icons/") + kgemprovider_->logo;
}

void MavGemProvider::trackOfferWallUse() const {
    constexpr int kUserChoice = 1, kAnyAge = 55;
    static bool fFirst = true;
    WebserverRequest::kPromoService.send({{"action", "8"}, {"partnerID", std::to_string(providerId())}});
    const Player* me = Pcache::playerMe();
    OfferDisplayed report{
        .partner = providerId(), .method = OfferDisplayed::kGemCentral, .reason = kUserChoice, .gems = 0};
    for (const auto& other : central_.rgmavGemProvider()) report.addAvailable(other->providerId());
    report.send(
        {.country = "US",
         .age = kAnyAge,
         .gender = me && me->isMale() ? "male" : "female",
         .guest = me && me->isGuest,
         .member = me && me->isMember},
        fFirst);
}

void MavGemProvider::showOfferWall() {
    constexpr int kOverlay = 1;
    trackOfferWallUse();
    const Player* me = Pcache::playerMe();
    const std::string address = kgemprovider_->address({Pcache::useridMe(), me && me->isMale() ? "m" : "f"});
    const bool fOverlay = std::string_view(kgemprovider_->key) != "jungroup" &&
                          URLHelper::getProtocol() != "https://" && NativeProperties::kOfferWallMode == kOverlay;
    if (!fOverlay) return URLHelper::openWindow(address);
    URLHelper::openOverlay(address, *kgemprovider_->notice ? LS(kgemprovider_->notice).toString() : "");
}

void MavGemProviderMobileTapjoy::showOfferWall() {
    trackOfferWallUse();
    OfferWallLauncher::showWall("tapjoy", Pcache::useridMe());
}

MavGemCentral::MavGemCentral() {
    const auto add = [this](const char* key) {
        providers_.push_back(make<MavGemProvider>(*this, *OfferPartner::find(key)));
    };
    if (Plat::current().fTablet()) {
        providers_.push_back(make<MavGemProviderMobileTapjoy>(*this));
        add("jungroup");
    } else if (Kenv::current().fIsFacebookEnv()) {
        add("trialpay");
        add("supersonic");
    } else {
        for (const char* key : {"jungroup", "trialpay", "virool", "superrewards", "supersonic", "personaly",
                                "paygarden", "gwallet", "sponsorpay", "adgatemedia", "offertoro", "revenueuniverse"}) {
            add(key);
        }
    }
}

}  // namespace zantalia

#include "client/ads/offerwalls/OfferPartner.h"

#include <chrono>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/WebserverRequest.h"
#include "runtime/Clock.h"

namespace zantalia {

const std::vector<OfferPartner>& OfferPartner::all() {
    static const std::vector<OfferPartner> partners = {
#define PARTNER(key, id, name, logo, host, page, notice) {key, id, name, logo, &NativeProperties::host, page, notice},
#include "client/ads/offerwalls/OfferPartners.def"
#undef PARTNER
    };
    return partners;
}

const OfferPartner* OfferPartner::find(std::string_view key) {
    for (const OfferPartner& partner : all()) {
        if (partner.key == key) return &partner;
    }
    return nullptr;
}

// The partners count months from 0.
static std::string birthday() {
    const Player* me = Pcache::playerMe();
    if (!me || !me->getBirthday()) return {};
    const std::chrono::year_month_day day = std::chrono::floor<std::chrono::days>(
        std::chrono::sys_time<std::chrono::milliseconds>(std::chrono::milliseconds(std::int64_t(*me->getBirthday()))));
    return std::to_string(int(day.year())) + "-" + std::to_string(unsigned(day.month()) - 1) + "-" +
           std::to_string(unsigned(day.day()));
}

std::string OfferPartner::address(const Visitor& visitor, bool fOverlay) const {
    using P = NativeProperties;
    const std::string hostpath = Interface::hostPathOffset();
    const std::pair<const char*, std::string> values[] = {
        {"uid", std::to_string(visitor.userid)},
        {"gender", visitor.gender},
        {"age", std::to_string(visitor.age)},
        {"birthday", birthday()},
        {"email", URLHelper::encode(Interface::getUserEmail().value_or(""))},
        {"postback", URLHelper::encode(hostpath + "completePayGarden")},
        {"now", std::to_string(runtime::Clock::date())},
        {"world", Kworld::current().fDazmora() ? "qv" : "zt"},
        {"overlay", fOverlay ? "true" : "false"},
        {"overlayLocale", fOverlay ? "&locale=" + GlobalStringResources::getLocale() : ""},
        {"jungroup", P::kJunGroupCampaign},
        {"jungroupSite", P::kJunGroupSite},
        {"trialpay", P::kTrialPayNonFBCampaign},
        {"virool", P::kVirool},
        {"superrewards", P::kSuperRewardsCampaign},
        {"supersonic", P::kSuperSonicCampaign},
        {"personaly", P::kPersonalyAppID},
        {"gwallet", P::kGwalletCampaign},
        {"sponsorpay", P::kSponsorPayCampaign},
        {"adgatemedia", P::kAdGateMediaWallID},
        {"offertoro", P::kOfferToroAppID},
        {"offertoroPublisher", P::kOfferToroPublisher},
        {"revenueuniverse", P::kRevenueUniverseDeploymentID},
        {"gambit", P::kGambitCampaign},
        {"matomy", P::kMatomyCampaign},
        {"adknowledge", P::kAdKnowledgeAffiliateID},
        {"adknowledgeToken", P::kAdKnowledgeAuthToken},
        {"hostpath", hostpath},
    };
    std::string address = *host + page;
    for (const auto& [name, value] : values) {
        address = HelperString::replaceAll(address, "{" + std::string(name) + "}", value);
    }
    return address;
}

void OfferPartner::trackOpened() const {
    constexpr const char* kWallOpened = "8";
    WebserverRequest::kPromoService.send({{"action", kWallOpened}, {"partnerID", std::to_string(id)}});
}

}  // namespace zantalia

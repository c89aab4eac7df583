#include "client/ads/AdInterface.h"

#include <map>

#include "client/ads/FeaturedOffers.h"
#include "client/ads/OfferDisplayed.h"
#include "client/ads/ZantaliaAd.h"
#include "client/boot/Kenv.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::Event;

static Ref<AdInterface>& instance() {
    static auto& ads = *new Ref<AdInterface>;
    return ads;
}
static AdWrapper* wrapper = nullptr;

AdInterface& AdInterface::getInstance() {
    if (!instance()) instance() = runtime::make<AdInterface>();
    return *instance();
}

void AdInterface::reload() {
    if (instance()) instance()->stopWaiting();
    instance() = nullptr;
}

void AdInterface::setWrapper(AdWrapper* newWrapper) { wrapper = newWrapper; }

// --- start ---

bool AdInterface::enabledTest() const {
    return enabled || (Kenv::current() == Kenv::Drummock && type_ == AdType::kGemCentral);
}

void AdInterface::startAd(runtime::Container& parent, int type, const AdProvider* provider, const Ref<Offer>& offer) {
    stopWaiting();
    type_ = type;
    offer_ = offer;
    fReports_ = true;
    startTime_ = Clock::now();
    fGemCentral_ = type == AdType::kGemCentral;
    provider_ = &AdProvider::Zantalia;
    alternate_ = AdProvider::Zantalia.id;
    const bool fNetworks = type == AdType::kExternal || type == AdType::kGemCentral;
    if (enabledTest() && AdProviders::getInstance() && fNetworks) choose(provider, offer);
    getDemographics(Pcache::playerMe());
    sendOut(parent);
}

void AdInterface::choose(const AdProvider* wanted, Ref<Offer> offer) {
    AdProviders& providers = *AdProviders::getInstance();
    AdAudience audience;
    const Player* me = Pcache::playerMe();
    if (!wanted && me) {
        audience = {me->isGuest, me->isMember, me->isYoung()};
        if (me->isMember && !me->getGemAdsForResidents()) {
            wanted = &AdProvider::Zantalia;
            fReports_ = false;
        }
    }
    if (!wanted) {
        providers.getProviderID(audience);
        wanted = providers.getSelectedProvider();
        if (providers.getSelectedOffer()) {
            offer = providers.getSelectedOffer();
            if (!fGemCentral_) offer->shownDuringRoomLoad = true;
        }
    }
    provider_ = wanted ? wanted : &AdProvider::Zantalia;  // an id without a network is the house's
    alternate_ = providers.getAlternateProviderID(provider_->id, audience);
    offer_ = offer;
}

void AdInterface::sendOut(runtime::Container& parent) {
    fFinished_ = false;
    if (provider_ == &AdProvider::Zantalia) return startZantaliaAd(parent, type_);
    const bool fSent = wrapper && wrapper->showAd({provider_->id, alternate_, demographics_, fGemCentral_, offer_});
    if (fSent) {
        houseAd_ = nullptr;
        return waitAtMost(kAdStartTimeout);
    }
    type_ = AdType::kInternal;
    startZantaliaAd(parent, type_);
}

void AdInterface::startZantaliaAd(runtime::Container& parent, int type) {
    constexpr double kMiddle = 320;
    houseAd_ = runtime::make<ZantaliaAd>(0, kMiddle, type);
    houseAd_->listen(ZantaliaAd::AD_STARTED, this, [this] { dispatchEvent(Event(AD_STARTED)); });
    houseAd_->listen(ZantaliaAd::AD_FINISHED, this, &AdInterface::finish);
    parent.addChild(houseAd_);
    fFinished_ = houseAd_->isFinished();
}

// --- the wrapper's news ---

void AdInterface::adStarted(const Started& ad) {
    stopWaiting();
    adTime_ = ad.lengthMs;
    gemsEarned_ = ad.gems;
    AdProviders* providers = AdProviders::getInstance();
    AdReasonShown why =
        fGemCentral_ ? AdReasonShown::kUserChoice
        : providers  ? providers->getWhySelected()
                     : AdReasonShown::kUnknown;
    if (!fGemCentral_ && provider_ && provider_->id != ad.providerID) {
        if (providers) providers->disable(*provider_);
        const AdProvider* playing = AdProvider::fromID(ad.providerID);
        provider_ = playing ? playing : &AdProvider::Zantalia;
        why = AdReasonShown::kFailover;
    }
    if (fReports_ || fGemCentral_) notifyOfferDisplayed(ad.providerID, ad.gems, ad.offerID, fGemCentral_, why);
    dispatchEvent(Event(AD_STARTED));
    if (!isGemVideoAd()) waitAtMost(kAdFinishTimeout);
}

void AdInterface::adFinished() {
    stopWaiting();
    finish();
}

void AdInterface::finish() {
    if (!std::exchange(fFinished_, true)) dispatchEvent(Event(AD_FINISHED));
}

void AdInterface::waitAtMost(double dtick) {
    stopWaiting();
    timeout_ = Delayer::call(dtick, {this, &AdInterface::onTimeout});
}

void AdInterface::stopWaiting() {
    if (timeout_) std::exchange(timeout_, nullptr)->cancel();
}

void AdInterface::onTimeout() {
    timeout_ = nullptr;
    if (wrapper) wrapper->killAd();
    countFailure();
    finish();
}

void AdInterface::countFailure() {
    if (failures_++ > kMaxRetries) enabled = false;
}

double AdInterface::getPercentComplete() const {
    constexpr double kUsualLength = 15000;
    if (fFinished_) return 1;
    return houseAd_ ? houseAd_->getPercentComplete() : std::min(1.0, (Clock::now() - startTime_) / kUsualLength);
}

void AdInterface::hide() {
    if (const Ref<ZantaliaAd> ad = std::exchange(houseAd_, nullptr)) ad->hide();
}

void AdInterface::reset() {
    provider_ = nullptr;
    failures_ = 0;
}

// --- who sees it ---

const AdDemographics& AdInterface::getDemographics(const Player* player) {
    demographics_.refill(player);
    return demographics_;
}

void AdInterface::notifyOfferDisplayed(int adProvider, int gemsEarned, const std::string& offerID, bool fGemCentral,
                                       AdReasonShown whyShown) {
    OfferDisplayed report{
        .partner = adProvider,
        .method = fGemCentral ? OfferDisplayed::kGemCentral : OfferDisplayed::kVideoInterstitial,
        .reason = int(whyShown),
        .gems = gemsEarned,
        .offerID = offerID};
    for (const Ref<Offer>& offer : FeaturedOffers::rgOffers()) {
        if (offer->provider >= AdProviders::kFirstID && offer->provider <= AdProviders::kLastID) {
            report.addAvailable(offer->provider);
        }
    }
    report.send(demographics_, fFirstNotify_);
}

}  // namespace zantalia

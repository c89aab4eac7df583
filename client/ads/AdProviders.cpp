#include "client/ads/AdProviders.h"

#include <algorithm>

#include "client/ads/FeaturedOffers.h"
#include "client/boot/Kenv.h"
#include "client/core/PlayerReset.h"
#include "client/core/text/Utf.h"
#include "runtime/Chance.h"

namespace zantalia {

#define AD_PROVIDER(constant, id, name, hasGemAds, isForYoung) \
    const AdProvider AdProvider::constant{id, name, hasGemAds, isForYoung};
#include "client/ads/AdProvider.def"
#undef AD_PROVIDER

const AdProvider* AdProvider::fromID(int id) {
    static const AdProvider* all[] = {
#define AD_PROVIDER(constant, ...) &AdProvider::constant,
#include "client/ads/AdProvider.def"
#undef AD_PROVIDER
    };
    const auto found = std::ranges::find(all, id, &AdProvider::id);
    return found == std::end(all) ? nullptr : *found;
}

bool AdProviderInfo::shouldShow(const AdAudience& audience) const {
    if (Kenv::current().fIsFacebookEnv() && !isFacebookApproved) return false;
    if ((audience.isYoung && !isForYoung) || (audience.isResident && !isForResidents)) return false;
    if (audience.isGuest && !isForGuests) return false;
    return id != AdProvider::MediaBrix.id || count > 0;
}

// --- the table ---

static Ref<AdProviders>& currentTable() {
    static auto& table = *new Ref<AdProviders>;
    return table;
}

Ref<AdProviders> AdProviders::init(const std::string& country, const std::string& ipAddress, bool isEnglish) {
    return currentTable() = runtime::make<AdProviders>(country, ipAddress == "null" ? "" : ipAddress, isEnglish);
}

AdProviders* AdProviders::getInstance() { return currentTable().get(); }
void AdProviders::reset() { currentTable() = nullptr; }
static const PlayerReset::Entry kForgetNetworks(&AdProviders::reset);

AdProviders::AdProviders(std::string country, std::string ipAddress, bool isEnglish)
    : country_(std::move(country)), ipAddress_(std::move(ipAddress)), fEnglish_(isEnglish) {
    for (int id = 0; id <= kLastID; ++id) {
        infos_[id].id = id;
        const AdProvider* provider = AdProvider::fromID(id);
        infos_[id].isForYoung = !provider || provider->isForYoung;
    }
}

void AdProviders::clear() {
    for (AdProviderInfo& info : infos_) info.probability = info.count = 0;
}

void AdProviders::disable(const AdProvider& provider) {
    infos_[provider.id].probability = infos_[provider.id].count = 0;
}

void AdProviders::add(const AdProviderInfo& wanted) {
    if (wanted.id < 0 || wanted.id > kLastID) return;
    AdProviderInfo& info = infos_[wanted.id];
    info.probability = wanted.probability;
    info.count = wanted.count;
    info.isForGuests = wanted.isForGuests;
    info.isForResidents = wanted.isForResidents;
    info.isFacebookApproved = wanted.isFacebookApproved;
}

// The player's own country counts before his language, and that before the rest.
void AdProviders::take(const AdTable& table) {
    const auto weigh = [this](const std::string& place) {
        if (place == lowerCase(country_)) return 3;
        return place == "english" && fEnglish_ ? 2 : place == "default" ? 1 : 0;
    };
    int best = 0, rank = 0;
    for (const AdCountry& country : table.countries) {
        const int weight = weigh(lowerCase(country.name));
        if (weight <= best) continue;
        best = weight;
        clear();
        for (const AdNetwork& network : country.networks) {
            const bool fBarred = Kenv::current().fIsFacebookEnv() && !network.fApproved;
            add({.id = network.id,
                 .count = fBarred ? 0 : network.count,
                 .probability = fBarred ? 0 : network.weight,
                 .isForGuests = network.fGuests,
                 .isForResidents = network.fResidents,
                 .isFacebookApproved = network.fApproved});
        }
    }
    for (const auto& [id, placement, rating] : table.ratings) {
        const int place = rank++;
        if (id < 0 || id > kLastID) continue;
        const bool fTransition = placement == 1;
        (fTransition ? infos_[id].ratingTransition : infos_[id].ratingGemCentral) = rating;
        (fTransition ? infos_[id].rankTransition : infos_[id].rankGemCentral) = place;
    }
}

// --- the choice ---

double AdProviders::randomPart() { return random ? random() : runtime::Chance::part(); }

// Mostly the best paid first; now and then another one gets its chance.
void AdProviders::order(std::vector<AdProviderInfo*>& candidates) {
    constexpr double kByRank = 0.9;
    if (randomPart() < kByRank) {
        std::ranges::stable_sort(candidates, {}, &AdProviderInfo::rankTransition);
        why_ = AdReasonShown::kTopExpectedRevenue;
        return;
    }
    const auto any = [&] { return std::size_t(randomPart() * double(candidates.size())); };
    for (std::size_t i = 0; i < 2 * candidates.size(); ++i) {
        const std::size_t a = any(), b = any();
        std::swap(candidates[a], candidates[b]);
    }
    why_ = AdReasonShown::kRandomPick;
}

static Ref<Offer> freshOfferOf(int provider) {
    for (const Ref<Offer>& offer : FeaturedOffers::rgOffers()) {
        if (offer->provider == provider && !offer->shownDuringRoomLoad && !offer->fPromoOffer) return offer;
    }
    return nullptr;
}

int AdProviders::getProviderID(const AdAudience& audience) {
    selectedProvider_ = nullptr;
    selectedOffer_ = nullptr;
    std::vector<AdProviderInfo*> candidates;
    for (int id = kFirstID; id <= kLastID; ++id) {
        AdProviderInfo& info = infos_[id];
        const bool fBarred = (id == AdProvider::JunGroup.id && ipAddress_.empty()) || id == AdProvider::BrandConnect.id;
        if (!fBarred && info.shouldShow(audience) && (info.count > 0 || audience.isResident)) {
            candidates.push_back(&info);
        }
    }
    if (!candidates.empty()) order(candidates);
    // Residents see only what pays them gems.
    AdProviderInfo* choice = candidates.empty() || audience.isResident ? nullptr : candidates.front();
    for (AdProviderInfo* candidate : candidates) {
        const bool fEndsHere = candidate->id == AdProvider::SponsorPay.id && !audience.isResident;
        if (!fEndsHere) selectedOffer_ = freshOfferOf(candidate->id);
        if (!fEndsHere && !selectedOffer_) continue;
        choice = candidate;
        break;
    }
    if (choice && choice->count > 0) --choice->count;
    if (!choice) why_ = AdReasonShown::kCPMAd;
    const int id = choice ? choice->id : chooseAdProvider(audience);
    selectedProvider_ = AdProvider::fromID(id);
    return id;
}

int AdProviders::chooseAdProvider(const AdAudience& audience) const {
    int total = 0;
    for (int id = kFirstID; id <= kLastID; ++id) {
        if (infos_[id].shouldShow(audience)) total += infos_[id].probability;
    }
    const int wanted = int(randomPart() * total);
    for (int id = kFirstID, sum = 0; id <= kLastID; ++id) {
        if (infos_[id].shouldShow(audience)) sum += infos_[id].probability;
        if (wanted < sum) return id;
    }
    return AdProvider::Zantalia.id;
}

int AdProviders::getAlternateProviderID(int firstchoice, const AdAudience& audience) {
    if (firstchoice < 0 || firstchoice > kLastID) return chooseAdProvider(audience);
    const int before = std::exchange(infos_[firstchoice].probability, 0);
    const int id = chooseAdProvider(audience);
    infos_[firstchoice].probability = before;
    return id;
}

std::vector<int> AdProviders::getSortedProviderIDList(const AdAudience& audience) const {
    std::vector<const AdProviderInfo*> shown;
    for (int id = kFirstID; id <= kLastID; ++id) {
        if (infos_[id].count > 0 && infos_[id].shouldShow(audience)) shown.push_back(&infos_[id]);
    }
    std::ranges::stable_sort(shown, {}, &AdProviderInfo::rankTransition);
    std::vector<int> ids;
    for (const AdProviderInfo* info : shown) ids.push_back(info->id);
    return ids;
}

const AdProviderInfo* AdProviders::getProviderInfo(int provider) const {
    return provider < 0 || provider > kLastID ? nullptr : &infos_[provider];
}

bool AdProviders::canShowOffersFromProvider(int provider) const {
    const AdProviderInfo* info = getProviderInfo(provider);
    return info && (!Kenv::current().fIsFacebookEnv() || info->isFacebookApproved);
}

}  // namespace zantalia

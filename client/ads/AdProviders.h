#pragma once
#include <array>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "client/ads/AdMessages.h"
#include "client/ads/Offer.h"

namespace zantalia {

using runtime::Ref;

struct AdProvider {
    int id;
    const char* name;
    bool hasGemAds, isForYoung;

#define AD_PROVIDER(constant, id, name, hasGemAds, isForYoung) static const AdProvider constant;
#include "client/ads/AdProvider.def"
#undef AD_PROVIDER
    static const AdProvider* fromID(int id);
};

// Why an ad was shown, as the server counts it.
enum class AdReasonShown {
    kUnknown,
    kUserChoice,
    kTopExpectedRevenue,
    kRandomPick,
    kFailover,
    kCPMAd,
    kUserChoiceGCPromo,
    kUserChoiceEmailPromo
};

// Who looks.
struct AdAudience {
    bool isGuest = false, isResident = false, isYoung = true;
};

struct AdProviderInfo {
    int id = 0;
    int count = 0;        // ranked showings that are left
    int probability = 0;  // in the weighted pick
    bool isForGuests = false, isForResidents = false, isForYoung = true, isFacebookApproved = false;
    int ratingTransition = 0, rankTransition = std::numeric_limits<int>::max();
    int ratingGemCentral = 0, rankGemCentral = std::numeric_limits<int>::max();

    bool shouldShow(const AdAudience& audience) const;
};

// Which networks may show ads to this player, how often and how likely, as the game server says. Chooses one.
class AdProviders : public runtime::Shared {
public:
    static constexpr int kFirstID = 17, kLastID = 78;

    // The new table is the one that counts from now on.
    static Ref<AdProviders> init(const std::string& country, const std::string& ipAddress, bool isEnglish);
    static AdProviders* getInstance();  // none before the server has answered
    static void reset();
    AdProviders(std::string country, std::string ipAddress, bool isEnglish);

    void take(const AdTable& table);
    void clear();
    void disable(const AdProvider& provider);
    void add(const AdProviderInfo& wanted);

    // The network, with an offer of it that was collected, if there is a fresh one.
    int getProviderID(const AdAudience& audience);
    const AdProvider* getSelectedProvider() const { return selectedProvider_; }
    const Ref<Offer>& getSelectedOffer() const { return selectedOffer_; }
    AdReasonShown getWhySelected() const { return why_; }
    int getAlternateProviderID(int firstchoice, const AdAudience& audience);
    std::vector<int> getSortedProviderIDList(const AdAudience& audience) const;
    bool canShowOffersFromProvider(int provider) const;
    const AdProviderInfo* getProviderInfo(int provider) const;

    const std::string& getCountry() const { return country_; }
    const std::string& getIPAddress() const { return ipAddress_; }  // empty: not known

    static inline std::function<double()> random;  // a test sets its own
    static double randomPart();                    // from 0 up to 1

private:
    int chooseAdProvider(const AdAudience& audience) const;
    void order(std::vector<AdProviderInfo*>& candidates);

    std::string country_, ipAddress_;
    bool fEnglish_;
    std::array<AdProviderInfo, kLastID + 1> infos_;
    const AdProvider* selectedProvider_ = nullptr;
    Ref<Offer> selectedOffer_;
    AdReasonShown why_ = AdReasonShown::kUnknown;
};

}  // namespace zantalia

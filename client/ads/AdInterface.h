#pragma once
#include "client/ads/AdDemographics.h"
#include "client/ads/AdProviders.h"
#include "client/core/time/Delayer.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Player;
class ZantaliaAd;

// The program that plays the networks' ads, where there is one.
class AdWrapper {
public:
    struct Order {
        int provider, alternate;
        AdDemographics demographics;
        bool fGemCentral;
        Ref<Offer> offer;
    };
    virtual ~AdWrapper() = default;
    // False: it can't be reached.
    virtual bool showAd(const Order& order) = 0;
    virtual void killAd() = 0;
};

// Shows one ad at a time: a network's, by the wrapper, or the program's own. Raises "adStarted" and "adFinished".
class AdInterface : public runtime::EventDispatcher {
public:
    static constexpr char AD_STARTED[] = "adStarted", AD_FINISHED[] = "adFinished";
    static constexpr double kAdStartTimeout = 30000, kAdFinishTimeout = 60000;
    static constexpr int kMaxRetries = 3;
    static inline bool enabled = true;  // network ads

    static AdInterface& getInstance();
    static void reload();
    static void setWrapper(AdWrapper* wrapper);

    void startAd(runtime::Container& parent, int type, const AdProvider* provider = nullptr,
                 const Ref<Offer>& offer = nullptr);
    void startZantaliaAd(runtime::Container& parent, int type);
    void hide();
    void reset();

    const AdDemographics& getDemographics(const Player* player);
    void notifyOfferDisplayed(int adProvider, int gemsEarned, const std::string& offerID, bool fGemCentral,
                              AdReasonShown whyShown);

    // What the wrapper tells.
    struct Started {
        int providerID = 0;
        std::string offerID = {};
        int lengthMs = 0, gems = 0;
    };
    void adStarted(const Started& ad);
    void adFinished();

    bool isFinished() const { return fFinished_; }
    bool isZantaliaAd() const { return houseAd_ != nullptr; }
    double getPercentComplete() const;
    const AdProvider* getAdProvider() const { return provider_; }
    int getAdTime() const { return adTime_; }
    int getGemsEarned() const { return gemsEarned_; }
    bool getGemCentral() const { return fGemCentral_; }
    bool isGemVideoAd() const { return provider_ && provider_->hasGemAds && gemsEarned_ != 0; }
    int getType() const { return type_; }

private:
    bool enabledTest() const;
    void choose(const AdProvider* wanted, Ref<Offer> offer);
    void sendOut(runtime::Container& parent);
    void waitAtMost(double dtick);
    void stopWaiting();
    void onTimeout();
    void countFailure();
    void finish();

    AdDemographics demographics_;
    const AdProvider* provider_ = nullptr;
    int alternate_ = 25, type_ = -1;
    Ref<Offer> offer_;
    Ref<ZantaliaAd> houseAd_;
    Ref<Cancellable> timeout_;
    double startTime_ = 0;
    int adTime_ = 0, gemsEarned_ = 0, failures_ = 0;
    bool fFinished_ = false, fGemCentral_ = false, fReports_ = true, fFirstNotify_ = true;
};

}  // namespace zantalia

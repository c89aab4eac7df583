#pragma once
#include "client/ads/AdProviders.h"
#include "client/ads/OfferFeeds.h"
#include "runtime/HttpRequest.h"
#include "runtime/Sprite.h"
#include "runtime/Xml.h"

namespace zantalia {

struct OfferFeed;
class Cancellable;
class MHandlerOffers;
class Player;

// Collects what there is to do for gems: asks one partner after the other, and the web server for the world's own
// promotions. The best paid ones are featured.
class FeaturedOffers : public runtime::Shared {
public:
    static constexpr double kPatience = 10000;  // with each partner

    // The first call with networks decides in which order they are asked.
    static FeaturedOffers& getInstance();
    static void reset();
    FeaturedOffers();
    ~FeaturedOffers() override;
    // Without a country the game server is asked for it.
    void begin(const std::vector<int>& providers, const std::string& country = {});
    void setCountryAndGetProviderData(const std::string& country);
    const std::string& getCountry() const { return country_; }

    static OfferList& rgOffers();  // all that were collected
    static int getNumFreeGems();

    // Calls, perhaps more than once, when there are so many, or as many as can be had.
    void getNOffers(int count, runtime::Callback<void()> callback, bool fExcludePromos = false);
    const OfferList& getFeaturedOffers() const { return featured_; }
    // For whoever shows the offers again: what was done pays no more, and each day has its own.
    void lookAgain(runtime::Callback<void()> callback);
    // The player has opened it.
    void viewOffer(const Ref<Offer>& offer, bool fAutoComplete = true);

    // The promotions for the mail page; none when there is none that he has not done.
    Ref<Offer> getEmailPromo() const { return promotionFor(Offer::kTeaserTypeEmailBanner); }
    Ref<Offer> getFakeEmailPromo() const { return promotionFor(Offer::kTeaserTypeEmail); }
    Ref<runtime::Sprite> getEmailOfferSprite();

    static bool isNonUSEnglishSpeaking(const std::string& country);
    // One promotion of the web server's list, and whether it is meant for that player.
    static Ref<Offer> readPromoServiceOffer(const runtime::Xml& row, const AdDemographics& to);
    bool testPromo(const Offer& promotion, const Player& player, const std::string& country) const;

private:
    void askForPromotions();
    void onPromotions(runtime::Event& event);
    void resume();
    void tellWhoWaits();
    bool askForCountry();
    void ask(int provider);
    void askPage();
    void onPageOffers(const runtime::Json& answer);
    void onReply(const OfferFeed& feed);
    void take(int provider, const OfferList& offers);
    void evaluate();
    void add(const Ref<Offer>& offer);
    Ref<Offer> promotionFor(int teaserType) const;
    bool isCompleted(const Offer& promotion) const;
    void complete(const Offer& promotion);
    static std::string memory();

    std::vector<int> toAsk_, answering_;               // networks: still to be asked, and those that had a list
    Ref<runtime::HttpRequest> request_;                // while a partner is asked
    Ref<Cancellable> pagePatience_, countryPatience_;  // while the page is asked, and the game server
    Ref<Cancellable> askingAgain_;                     // for the promotions
    Ref<MHandlerOffers> handler_;
    std::string country_;
    OfferList featured_, promotions_;
    std::vector<int> completed_;
    runtime::Callback<void()> callback_;
    int wanted_ = 0;
    bool fBegun_ = false, fExcludePromos_ = false, fAskedForCountry_ = false;
};

}  // namespace zantalia

#include "client/ads/FeaturedOffers.h"

#include <algorithm>

#include "client/ads/AdInterface.h"
#include "client/ads/MHandlerOffers.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/diag/SpriteOutput.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/Experiments.h"
#include "client/protocol/WebserverRequest.h"
#include "client/shell/partner/PartnerPage.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Event;
using runtime::HttpRequest;
using runtime::Json;
using runtime::make;
using runtime::Xml;

static Ref<FeaturedOffers>& collector() {
    static auto& offers = *new Ref<FeaturedOffers>;
    return offers;
}

FeaturedOffers& FeaturedOffers::getInstance() {
    if (!collector()) collector() = make<FeaturedOffers>();
    return *collector();
}

static const PlayerReset::Entry kForgetOffers(&FeaturedOffers::reset);

void FeaturedOffers::reset() {
    collector() = nullptr;
    rgOffers().clear();
}

OfferList& FeaturedOffers::rgOffers() {
    static auto& offers = *new OfferList;
    return offers;
}

int FeaturedOffers::getNumFreeGems() {
    int gems = 0;
    for (const Ref<Offer>& offer : rgOffers()) gems += std::max(0, offer->numGems);
    return gems;
}

FeaturedOffers::FeaturedOffers() = default;
FeaturedOffers::~FeaturedOffers() = default;

// What developers see of it, in the inspector.
static void note(const std::string& status, const std::string& detail = {}) {
    ToggleData::updateToggleData("FeaturedOffers", status, detail);
}
static void noteOf(int provider, const std::string& status, const std::string& detail = {}) {
    ToggleData::updateToggleData(std::string("GC-") + AdProvider::fromID(provider)->name, status, detail);
}

void FeaturedOffers::begin(const std::vector<int>& providers, const std::string& country) {
    if (!country.empty()) country_ = country;
    if (std::exchange(fBegun_, true) || !Kenv::current().hasFeaturedOfferJSON()) return;
    std::vector<int> always = {AdProvider::BrandConnect.id, AdProvider::Gambit.id, AdProvider::Matomy.id,
                               AdProvider::JunGroup.id,     AdProvider::Virool.id, AdProvider::Encrave.id};
    if (Future::fEnabled()) always.push_back(AdProvider::SuperSonic.id);
    std::vector<std::string> names;
    for (const std::vector<int>* list : {&providers, static_cast<const std::vector<int>*>(&always)}) {
        for (int id : *list) {
            if (!AdProvider::fromID(id) || std::ranges::count(toAsk_, id)) continue;
            toAsk_.push_back(id);
            names.emplace_back(AdProvider::fromID(id)->name);
        }
    }
    note("providerlist:" + HelperString::join(names, ","));
    handler_ = make<MHandlerOffers>(*this);
    Pcache::waitForPlayerMe({this, &FeaturedOffers::askForPromotions});
}

// --- partners, one after the other ---

void FeaturedOffers::getNOffers(int count, runtime::Callback<void()> callback, bool fExcludePromos) {
    ToggleData::updateToggleData("ABTest", OfferOrderingStrategy::strategy().value());
    wanted_ = count;
    callback_ = std::move(callback);
    fExcludePromos_ = fExcludePromos;
    evaluate();
    if (int(featured_.size()) >= wanted_) return callback_();
    Pcache::waitForPlayerMe({this, &FeaturedOffers::resume});
}

void FeaturedOffers::lookAgain(runtime::Callback<void()> callback) {
    if (answering_.empty() || !toAsk_.empty() || request_ || pagePatience_ || countryPatience_) return;
    callback_ = std::move(callback);
    toAsk_ = answering_;
    resume();
}

void FeaturedOffers::setCountryAndGetProviderData(const std::string& country) {
    if (!country.empty()) country_ = country;
    if (countryPatience_) std::exchange(countryPatience_, nullptr)->cancel();
    Pcache::waitForPlayerMe({this, &FeaturedOffers::resume});
}

void FeaturedOffers::resume() {
    while (!request_ && !pagePatience_ && !countryPatience_) {  // the end of these goes on
        if (askForCountry()) return;
        note("getProviderData - needData " + std::to_string(toAsk_.size()));
        tellWhoWaits();
        if (toAsk_.empty()) return;
        const int provider = toAsk_.front();
        toAsk_.erase(toAsk_.begin());
        ask(provider);
    }
}

// The server is asked once: whoever has no country does without.
bool FeaturedOffers::askForCountry() {
    if (!country_.empty() || !handler_ || std::exchange(fAskedForCountry_, true)) return false;
    handler_->getPlayerCountry();
    countryPatience_ = Delayer::call(kPatience, {this, [this] { setCountryAndGetProviderData(""); }});
    return true;
}

void FeaturedOffers::tellWhoWaits() {
    const bool fEnough = int(featured_.size()) >= wanted_;
    if (!fEnough && !toAsk_.empty()) return;
    if (!fEnough && featured_.empty()) {
        auto house = make<Offer>();
        house->valid = true;
        featured_.push_back(house);
    }
    callback_();
}

void FeaturedOffers::ask(int provider) {
    note(std::string("getProviderData:") + AdProvider::fromID(provider)->name);
    const AdProviders* providers = AdProviders::getInstance();
    if (providers && !providers->canShowOffersFromProvider(provider)) {
        return Output::trace(std::string("skipping offers from ") + AdProvider::fromID(provider)->name);
    }
    if (provider == AdProvider::BrandConnect.id) return askPage();
    const OfferFeed* feed = OfferFeed::of(provider);
    if (!feed) return note(std::string("couldn't lookup provider:") + AdProvider::fromID(provider)->name);
    AdDemographics to = AdInterface::getInstance().getDemographics(Pcache::playerMe());
    if (!country_.empty()) to.country = country_;
    const std::string address = feed->address(to);
    if (address.empty()) return;
    noteOf(provider, "request: " + address);
    request_ = make<HttpRequest>(address);
    request_->setTimeout(kPatience);
    request_->setLargest(HttpRequest::kLargestText);
    for (const char* end : {"complete", "ioError", "securityError"}) {
        request_->listen(end, this, [this, feed] { onReply(*feed); });
    }
    request_->start();
}

void FeaturedOffers::onReply(const OfferFeed& feed) {
    const Ref<HttpRequest> request = std::exchange(request_, nullptr);
    const std::optional<OfferList> offers = request->isComplete() ? feed.read(request->text()) : std::nullopt;
    noteOf(feed.provider, request->isComplete() ? "offerJSON" : "request load error", request->text());
    if (!offers) Output::info("No offers from " + std::string(AdProvider::fromID(feed.provider)->name));
    if (offers) noteOf(feed.provider, "offers:" + std::to_string(offers->size()));
    if (offers) take(feed.provider, *offers);
    evaluate();
    resume();
}

// What he lists no longer goes.
void FeaturedOffers::take(int provider, const OfferList& offers) {
    if (!std::ranges::count(answering_, provider)) answering_.push_back(provider);
    std::erase_if(rgOffers(), [&](const Ref<Offer>& known) {
        const bool fHis = known->provider == provider && !known->fPromoOffer;
        return fHis && !std::ranges::count(offers, known->oid, &Offer::oid);
    });
    for (const Ref<Offer>& offer : offers) add(offer);
}

// This partner speaks with the page around the game only.
void FeaturedOffers::askPage() {
    if (!PartnerPage::fThere()) return;
    PartnerPage::registerCallback(
        "onBCResponseCallback", [](const Json& answer) { getInstance().onPageOffers(answer); });
    noteOf(AdProvider::BrandConnect.id, "request");
    pagePatience_ = Delayer::call(kPatience, {this, [this] { onPageOffers({}); }});
    PartnerPage::call("brandConnectTestOffers", NativeProperties::kSuperSonicInterstitial);
}

void FeaturedOffers::onPageOffers(const Json& answer) {
    if (!pagePatience_) return;  // too late
    std::exchange(pagePatience_, nullptr)->cancel();
    const OfferList offers = OfferFeed::readBrandConnect(answer);
    noteOf(AdProvider::BrandConnect.id, offers.empty() ? "no BC offers" : "has BC offers");
    for (const Ref<Offer>& offer : offers) add(offer);
    evaluate();
    resume();
}

void FeaturedOffers::add(const Ref<Offer>& offer) {
    if (!std::ranges::count(rgOffers(), offer->oid, &Offer::oid)) rgOffers().push_back(offer);
}

// The best paid first, and not too many promotions among them.
void FeaturedOffers::evaluate() {
    constexpr int kMostPromotions = 4;
    OfferList candidates;
    for (const Ref<Offer>& offer : rgOffers()) {
        const bool fHere =
            !offer->fPromoOffer || (!fExcludePromos_ && (offer->teaserType == Offer::kTeaserTypeGemCentral ||
                                                         offer->teaserType == Offer::kTeaserTypeGCPersistant));
        if (offer->valid && !offer->completed && !offer->autoPlay && fHere) candidates.push_back(offer);
    }
    std::ranges::stable_sort(candidates, std::greater(), &Offer::numGems);
    featured_.clear();
    int promotions = 0;
    for (const Ref<Offer>& offer : candidates) {
        if (int(featured_.size()) >= wanted_) return;
        if (!offer->fPromoOffer || promotions++ < kMostPromotions) featured_.push_back(offer);
    }
}

void FeaturedOffers::viewOffer(const Ref<Offer>& offer, bool fAutoComplete) {
    if (offer->fPromoOffer) {
        complete(*offer);
        const bool fMail =
            offer->teaserType == Offer::kTeaserTypeEmailBanner || offer->teaserType == Offer::kTeaserTypeEmail;
        AdInterface& ads = AdInterface::getInstance();
        ads.getDemographics(Pcache::playerMe());
        ads.notifyOfferDisplayed(offer->provider, offer->numGems, std::to_string(offer->message_id), false,
                                 fMail ? AdReasonShown::kUserChoiceEmailPromo : AdReasonShown::kUserChoiceGCPromo);
    }
    if (std::ranges::count(rgOffers(), offer)) {
        offer->shown = true;
        offer->completed |= fAutoComplete;
    }
    evaluate();
}

// --- the world's own promotions ---

std::string FeaturedOffers::memory() { return TownMemory::ofPlayer("FOdata"); }

static constexpr const char* kCompleted = "rgCompletePromos";

void FeaturedOffers::complete(const Offer& promotion) {
    completed_.push_back(promotion.message_id);
    Json list = Json::list();
    for (int id : completed_) list.append(id);
    SharedObjectHelper::write(kCompleted, list, true, memory());
    ToggleData::updateToggleData("GC-SO", list.write());
}

bool FeaturedOffers::isCompleted(const Offer& promotion) const {
    return std::ranges::count(completed_, promotion.message_id) > 0;
}

static void notePromotions(const std::string& status, const std::string& detail = {}) {
    ToggleData::updateToggleData("GC-Promo", status, detail);
}

// Promotions name what there is to do today: the next day has others.
void FeaturedOffers::askForPromotions() {
    const auto askAgainIn = [this](Date wait) {
        if (askingAgain_) askingAgain_->cancel();
        askingAgain_ = Delayer::call(double(wait), {this, &FeaturedOffers::askForPromotions});
    };
    const Date now = CacheSystemInfo::now();
    askAgainIn(beginOf(dayOf(now) + 1) - now);
    const Json known = SharedObjectHelper::read(kCompleted, memory());
    completed_.clear();
    for (const Json& id : known) completed_.push_back(int(id.integer()));
    ToggleData::updateToggleData("GC-SO", completed_.empty() ? "empty" : known.write());
    notePromotions("start");
    WebserverRequest::kPromoService.send(
        {{"t", std::to_string(runtime::Clock::date())}}, {this, &FeaturedOffers::onPromotions},
        {this, [] { notePromotions("security error"); }},
        {this, [askAgainIn] {
             notePromotions("io error");
             askAgainIn(kMinutes);  // a phone may just wake up
         }});
}

void FeaturedOffers::onPromotions(Event& event) {
    const Player* me = Pcache::playerMe();
    const Xml xml = Xml::parse(event.targetAs<HttpRequest>()->text());
    if (!xml || !me) {
        notePromotions("xml parse error");
        return Output::info("onPromoLoad xml parse error");
    }
    notePromotions("onData", event.targetAs<HttpRequest>()->text());
    const AdDemographics& to = AdInterface::getInstance().getDemographics(me);
    promotions_.clear();
    for (const Xml& row : xml.children()) {
        const Ref<Offer> promotion = readPromoServiceOffer(row, to);
        if (!testPromo(*promotion, *me, to.country)) continue;
        add(promotion);
        promotions_.push_back(promotion);
    }
    notePromotions("numPromos:" + std::to_string(promotions_.size()));
}

Ref<Offer> FeaturedOffers::readPromoServiceOffer(const Xml& row, const AdDemographics& to) {
    std::map<std::string, std::string> columns;
    for (const Xml& column : row.descendants("col")) columns[column["name"]] = column["value"];
    const auto number = [&](const char* name) { return std::atoi(columns[name].c_str()); };
    auto offer = make<Offer>();
    offer->message_id = number("message_id");
    offer->oid = "promo" + columns["message_id"];
    offer->fActive = columns["active"] == "true";
    offer->provider = number("ad_partner_id");
    offer->country = columns["country"];
    offer->displayMethod = number("display_method");
    offer->isVideo = columns["display_method"] == "1";
    offer->gender = number("gender");
    offer->minAge = number("minimum_age");
    offer->teaserType = number("teaser_type");
    offer->title = columns["title"];
    offer->body = columns["description"] + "  " + columns["legal_text"];
    offer->numGems = number("gems");
    offer->imageUrl = columns["creative_URL"];
    offer->fPromoOffer = offer->valid = true;
    offer->offerUrl = columns["offer_URL"];
    const std::pair<const char*, std::string> places[] = {
        {"${USERID}", std::to_string(to.userid) + "x" + columns["message_id"]},
        {"${GENDER}", to.gender == "male" ? "m" : "f"},
        {"${AGE}", std::to_string(to.age)},
        {"${COUNTRY}", offer->country},
        {"${TIMESTAMP}", std::to_string(runtime::Clock::date())}};
    for (const auto& [place, value] : places) {
        offer->offerUrl = HelperString::replaceAll(offer->offerUrl, place, value);
    }
    return offer;
}

bool FeaturedOffers::isNonUSEnglishSpeaking(const std::string& country) {
    constexpr std::string_view kCodes[] = {"ca", "au", "uk", "gb", "ie", "nz"};
    return std::ranges::count(kCodes, std::string_view(lowerCase(country))) > 0;
}

bool FeaturedOffers::testPromo(const Offer& promotion, const Player& player, const std::string& country) const {
    constexpr int kTester = 100, kOldEnoughForAll = 13;
    const std::string& wanted = promotion.country;
    const bool fCountry =
        wanted == "all" || (!country.empty() && lowerCase(wanted) == lowerCase(country)) ||
        (wanted == "english" && isNonUSEnglishSpeaking(country)) ||
        (wanted == "vol" && player.isModeratorVolunteer()) || (wanted == "test" && player.moderator >= kTester);
    const bool fGender = promotion.gender == 0 || promotion.gender == (player.isMale() ? 1 : 2);
    const bool fAge = promotion.minAge <= kOldEnoughForAll || !player.isYoung();
    const bool fAgain = promotion.teaserType == Offer::kTeaserTypeGCPersistant || !isCompleted(promotion);
    return !wanted.empty() && fCountry && fGender && promotion.fActive && fAge && fAgain;
}

Ref<Offer> FeaturedOffers::promotionFor(int teaserType) const {
    for (const Ref<Offer>& offer : promotions_) {
        if (offer->teaserType == teaserType && !offer->shown && !isCompleted(*offer)) return offer;
    }
    return nullptr;
}

}  // namespace zantalia

// What begins when the game server has told which networks there are: with the player's first details.
#include "client/ads/AdInterface.h"
#include "client/ads/AdProviders.h"
#include "client/ads/FeaturedOffers.h"
#include "client/ads/HelperAdPixels.h"
#include "client/ads/ZantaliaAd.h"
#include "client/assets/HelperQload.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/web/URLHelper.h"
#include "client/menus/TopBarMenus.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/Message.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellSettings.h"

namespace zantalia {

static std::string wayTo(const Offer& offer) { return offer.fPromoOffer ? offer.offerUrl : offer.callbackUrl; }

// Some partners show their offers only while one changes rooms.
static Ref<Offer> bestOffer() {
    for (const Ref<Offer>& offer : FeaturedOffers::getInstance().getFeaturedOffers()) {
        if (!offer->title.empty() && !wayTo(*offer).empty()) return offer;
    }
    return nullptr;
}

// The best one stands in the menu of the gems, as long as there is one.
static void showBestOffer() {
    Shell* shell = ShellSingleton::shell();
    const Ref<Offer> best = bestOffer();
    if (!shell) return;
    shell->getUI().updateTopBar(runtime::make<NamedValues>(std::initializer_list<std::pair<const std::string, Value>>{
        {"bestoffer", best ? best->title : ""}, {"bestoffergems", best ? best->numGems : 0}}));
}

[[maybe_unused]] static const auto kLooksAgain =
    GemChoiceMenu::onOpened = [] { FeaturedOffers::getInstance().lookAgain(&showBestOffer); };

// Below them one of the town's small pictures.
static void showHouseAd(Shell& shell) {
    const InternalAd ad = InternalAd::getRandomAd(false, true);
    if (ad.file.empty()) return;
    HelperQload::loadFile(
        ad.address(), {&shell, [shell = &shell](const LoadedFile& file) {
                           if (!file.asset) return;
                           file.asset->setName("smallHouseAd");
                           shell->getUI().updateTopBar(runtime::make<NamedValues>(
                               std::initializer_list<std::pair<const std::string, Value>>{{"housead", file.asset}}));
                       }});
}

static void beginOffers(const AdProviders& providers) {
    constexpr int kFeatured = 8;
    const Player* me = Pcache::playerMe();
    FeaturedOffers& offers = FeaturedOffers::getInstance();
    offers.begin(
        providers.getSortedProviderIDList(me ? AdAudience{me->isGuest, me->isMember, me->isYoung()} : AdAudience()),
        providers.getCountry());
    offers.getNOffers(kFeatured, {&offers, [] {
                                      showBestOffer();
                                      Shell* shell = ShellSingleton::shell();
                                      if (shell) InternalAd::init({shell, [shell] { showHouseAd(*shell); }});
                                  }});
}

static Ref<runtime::DisplayObject> openBestOffer(Shell&, int) {
    const Ref<Offer> best = bestOffer();
    if (!best) return nullptr;
    URLHelper::openWindow(wayTo(*best));
    FeaturedOffers::getInstance().viewOffer(best);
    showBestOffer();
    return nullptr;
}
static const ShellDialogs::Entry kBestOffer("bestoffer", &openBestOffer);

static const ServerNews::Entry kTable(MsgTag::kTagMessageAdProviders, [](Shell&, const MessageBody& body) {
    const auto news = readRecord<AdProvidersNews>(body);
    const Ref<AdProviders> providers = AdProviders::init(news.country, news.address, news.fEnglish);
    providers->take(news.table);
    if (ShellSettings::getInstance()) AdInterface::enabled = ShellSettings::getInstance()->externalAdsEnabled();
    HelperAdPixels::run(Pcache::useridMe());
    beginOffers(*providers);
    // They are told in the player's language.
    GlobalStringResources::bundleGlobal()->listen("complete", providers, [providers = providers.get()] {
        FeaturedOffers::reset();
        beginOffers(*providers);
    });
});

}  // namespace zantalia

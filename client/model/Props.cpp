#include "client/model/Props.h"

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kdazmora.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kmobilestore.h"
#include "client/boot/Kworld.h"
#include "client/boot/LaunchParameters.h"
#include "client/boot/Plat.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/Ktutorial.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"

namespace zantalia {

using runtime::Json;

namespace {

struct PropsState {
    std::function<Json(const std::string&)> lookup;
    void (*provideTestStore)() = nullptr;
    std::optional<int> playersForTotemParty;
    bool fEqualTreatOdds = false;
    bool fHasNetwork = false;
    bool fShowCondoUi = true;
};

PropsState& propsState() {
    static PropsState state;
    return state;
}

// Some stores lack some data: nothing then, and a line in the log.
Json storeData(const std::string& key) {
    try {
        if (propsState().lookup) return propsState().lookup(key);
    } catch (const std::exception& error) {
        Output::warn("App store data \"" + key + "\": " + error.what(), false, true);
    }
    return {};
}

bool isDazmora() { return Kworld::current().fDazmora(); }

}  // namespace

void Props::reset() { propsState() = PropsState(); }

std::string Props::Shell::urlLogoPathForWorld() {
    if (!isDazmora()) return Interface::imagePathOffset() + "i/zt/t/logos/";
    const Kenv& env = Kenv::current();
    const char* folder =
        env.fTollimar()        ? "tollimar/"
        : env.fOrrinhall()     ? "orrinhall/"
        : env.fTumblegate()    ? "tumblegate/"
        : env.fBexmoor()       ? "bexmoor/"
        : env.fQuessexCasino() ? "quessex/"
        : env.fPemberlit()     ? "pemberlit/"
                               : "dazmora/";
    return Interface::imagePathOffset() + "i/qv/t/logos/" + folder;
}

bool Props::Shell::fCompletelyHideShell() { return Kenv::current() == Kenv::TollimarMobile; }
bool Props::Shell::fBlockShellToolbars() { return Kenv::current().fTollimar(); }
bool Props::Shell::fAllowVeroZidudaAndLoveHotel() {
    return isDazmora() && (Kdazmora::current() == Kdazmora::Default || Kdazmora::current() == Kdazmora::Pemberlit);
}
std::string Props::Shell::stEnvForSettings() {
    return Plat::current().isDeviceBuild() ? "mobile" : Kenv::current().toString();
}
bool Props::Shell::fShowInterstitialAds() {
    return !isDazmora() && (!stageGlobal() || SpriteStage2d::displayState() == "normal");
}
bool Props::Shell::fShowRoomTransitionProTips() { return isDazmora() && !Kenv::current().fTollimar(); }
bool Props::Shell::fBragBagEnabled() { return !isDazmora(); }

int Props::Shell::cplayerRequiredToStartTotemParty() {
    std::optional<int>& count = propsState().playersForTotemParty;
    if (!count) count = Kdazmora::current() == Kdazmora::QuessexCasino ? 10 : 20;
    return *count;
}
void Props::Shell::setCplayerRequiredToStartTotemParty(int count) { propsState().playersForTotemParty = count; }
int Props::Shell::cplayerMaximumToStartParty() { return Kdazmora::current() == Kdazmora::QuessexCasino ? 10 : 25; }

std::string Props::Shell::stWrongServerNeedRefresh() {
    return GlobalStringResources::getString(
        Plat::current().isDeviceBuild() ? "wrong_server_need_refresh.app" : "wrong_server_need_refresh.browser");
}
bool Props::Shell::fDailyFantasyEnabled() { return !Plat::current().fTablet() || Future::fEnabled(); }

void Props::Shell::getfBonusCoinsRunOutEnabled(const runtime::Callback<void(bool)>& callback) {
    const Player* me = Pcache::playerMe();
    if (isDazmora() && me && !UIFlag::fDazmoraRanOutOfCoins.fEnabled()) return me->fAccountCreatedToday(callback);
    Delayer::queue([callback] { callback(false); });
}

std::string Props::Shell::stkeyHotelFloorName(const std::string& value) {
    std::string key = "dazmora_hotel.floor_name." + value;
    bool fOwn =
        Kdazmora::current() == Kdazmora::Bexmoor && GlobalStringResources::bundleGlobal()->hasKey("bexmoor." + key);
    return fOwn ? "bexmoor." + key : key;
}

bool Props::Cheats::fEqualTreatOdds() { return Future::fEnabled() && propsState().fEqualTreatOdds; }
void Props::Cheats::setFEqualTreatOdds(bool fEqual) { propsState().fEqualTreatOdds = fEqual; }
bool Props::Cheats::fShowCondoUi() { return propsState().fShowCondoUi; }
void Props::Cheats::setFShowCondoUi(bool fShow) { propsState().fShowCondoUi = fShow; }

std::string Props::UserSettings::steventComboboxOpen() { return Plat::current().fTablet() ? "click" : "mouseDown"; }
bool Props::UserSettings::fShowPlatinumIcons() {
    const Player* me = Pcache::playerMe();
    return !(me && me->isPlatinum) && !isDazmora() && Plat::current().fSupportsResidencyPurchase();
}

bool Props::Social::fUseFacebookIcon() { return SharedObjectHelper::readBoolean("useFacebookIcon"); }
void Props::Social::setFUseFacebookIcon(bool fUse) { SharedObjectHelper::write("useFacebookIcon", fUse, true); }
bool Props::Social::fFacebookCompatible() {
    const Kenv& env = Kenv::current();
    return (env == Kenv::Home || env.fBexmoor()) && (propsState().fHasNetwork || !Plat::current().fTablet());
}
void Props::Social::setFHasNetwork(bool fHas) { propsState().fHasNetwork = fHas; }
bool Props::Social::isAlone() { return LaunchParameters::current()->has("alone"); }

bool Props::ComponentLoading::fUnloadDialogQuickBuy() { return Plat::current().fTablet(); }
bool Props::ComponentLoading::fCacheFurnitureXML() { return isDazmora(); }

void Props::AppStore::setLookup(std::function<Json(const std::string&)> lookup) {
    propsState().lookup = std::move(lookup);
}
void Props::AppStore::setTestStore(void (*provide)()) { propsState().provideTestStore = provide; }
void Props::AppStore::openTestStore() {
    if (propsState().provideTestStore) propsState().provideTestStore();
}
Json Props::AppStore::rgGemProducts() { return storeData("gemProducts"); }
Json Props::AppStore::stReviewStringKeys() { return storeData("reviewStringKeys"); }
std::string Props::AppStore::stPublicKey() { return storeData("appStorePublicKey").text(); }
std::string Props::AppStore::stReviewUrl() {
    return Plat::current().fHasAppStore() ? storeData("appStoreDetailsURL").text() : "";
}

void Props::Marketing::recordInAppPurchase() { SharedObjectHelper::write("fHasMadePurchase", true, true); }
bool Props::Marketing::fHasMadeInAppPurchase() { return SharedObjectHelper::readBoolean("fHasMadePurchase"); }
bool Props::Marketing::fPromptAppReview() {
    const Kenv& env = Kenv::current();
    return isDazmora() && (env == Kenv::Home || env == Kenv::Slots) && Plat::fSupportsAppStorePayment();
}

bool Props::Payment::universalPaymentCenter() {
    return LaunchParameters::current()->text("universalPaymentCenter") != "false";
}
bool Props::Mobile::isUniversalPaymentCenter() {
    return Plat::current().isDeviceBuild() && Payment::universalPaymentCenter();
}

bool Props::Totem::fShowIntroCharmParty() { return isDazmora() && !Ktutorial::IntroCharmParty.fComplete(); }
bool Props::Totem::fShowKpopupFirstCharmPayout() {
    const Player* me = Pcache::playerMe();
    return me && me->level < 10;
}

}  // namespace zantalia

#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/Callback.h"
#include "runtime/Json.h"

namespace zantalia {

// Feature switches: what this world, edition and platform offer, worked out at each reading.
class Props {
public:
    static void reset();

    class Shell {
    public:
        static constexpr int levelMinimumShowHotelNotification = 4;
        static std::string urlLogoPathForWorld();
        static bool fCompletelyHideShell();
        static bool fBlockShellToolbars();
        static bool fAllowVeroZidudaAndLoveHotel();
        static std::string stEnvForSettings();
        static bool fShowInterstitialAds();
        static bool fShowRoomTransitionProTips();
        static bool fScaleRoomTransition() { return true; }  // the stage never scales by itself
        static bool fBragBagEnabled();
        static bool isLocalHost() { return true; }  // there is no host page
        static int cplayerRequiredToStartTotemParty();
        static void setCplayerRequiredToStartTotemParty(int count);
        static int cplayerMaximumToStartParty();
        static std::string stWrongServerNeedRefresh();
        static bool fDailyFantasyEnabled();
        // Answers in a later frame.
        static void getfBonusCoinsRunOutEnabled(const runtime::Callback<void(bool)>& callback);
        static std::string stkeyHotelFloorName(const std::string& value);
    };
    class Cheats {
    public:
        static bool fEqualTreatOdds();
        static void setFEqualTreatOdds(bool fEqual);
        static bool fShowCondoUi();
        static void setFShowCondoUi(bool fShow);
    };
    class UserSettings {
    public:
        static std::string steventComboboxOpen();
        static bool fShowPlatinumIcons();
    };
    class Social {
    public:
        static bool fUseFacebookIcon();
        static void setFUseFacebookIcon(bool fUse);
        static bool fFacebookCompatible();
        static void setFHasNetwork(bool fHas);  // one came with the world, for every device
        static bool isAlone();                  // the player has this world for himself: nobody runs it, nobody comes
    };
    class ComponentLoading {
    public:
        static bool fUnloadDialogQuickBuy();
        static bool fUnloadProfile() { return false; }
        static bool fUnloadPlayerSave() { return true; }
        static bool fCacheFurnitureXML();
    };
    class AppStore {
    public:
        // The store's data by key; throws for an unknown one.
        static void setLookup(std::function<runtime::Json(const std::string& key)> lookup);
        // A store for tests, where a device asks a server that has one.
        static void setTestStore(void (*provide)());
        static void openTestStore();
        static runtime::Json rgGemProducts();
        static runtime::Json stReviewStringKeys();
        static std::string stPublicKey();
        static std::string stReviewUrl();
    };
    class Marketing {
    public:
        static void recordInAppPurchase();
        static bool fHasMadeInAppPurchase();
        static bool fPromptAppReview();
    };
    class Mobile {
    public:
        static bool isUniversalPaymentCenter();
    };
    class Payment {
    public:
        // "universalPaymentCenter=false" brings back the older wizard, and the gem dialog of devices.
        static bool universalPaymentCenter();
    };
    class Totem {
    public:
        static bool fShowIntroCharmParty();
        static bool fShowKpopupFirstCharmPayout();
    };
};

using PropsTotem = Props::Totem;

}  // namespace zantalia

#pragma once
#include <cstdint>
#include <string>

#include "client/boot/Kworld.h"
#include "client/core/time/Time.h"
#include "client/protocol/LockedFeatures.h"
#include "runtime/Xml.h"

namespace zantalia {

// What the edition of the program offers (from shell_settings.xml), two switches of the host description, and the fixed
// values of the shell.
class ShellSettings {
public:
    static constexpr int kChatWidthExpanded = 600;
    static constexpr int kGameMaxY = 530;
    static constexpr int kMaxLevelCap = kLevelCap;
    static constexpr int kMaxConsecutiveMovesClicks = 20;
    static constexpr int kConsecutiveMovesTimeLimit = 5 * kMinutes;
    // Feature modules, below "games/info/".
    static constexpr const char* kNavMenuModule = "navmenu";
    static constexpr const char* kPrizeWheelModule = "prizewheel";
    static constexpr const char* kProfileModule = "profile";
    static constexpr const char* kAccountCenterModule = "accountcenter";
    static constexpr const char* kWorldModule = "worldclient";
    static constexpr const char* kHelpCenterModule = "helpcenter";
    static constexpr const char* kWorldMapModule = "worldmap";
    static constexpr const char* kDefaultWrapper = "gamewrappers/generic";
    static constexpr const char* kDialogPath = "i/zt/dialog/";
    static constexpr const char* kUpsellMovie = "i/zt/dialog/upsell/upsell_splash.svg";
    static constexpr const char* kPlacePoolLobby = "districts/electric_avenue/rack_n_roll_lobby";
    // Below "i/audio/".
    static constexpr const char* kSoundVesk = "vesknotification_new.mp3";
    static constexpr const char* kSoundMail = "newmail.mp3?v=1";
    static constexpr const char* kSoundCamera = "camera.mp3";
    static constexpr const char* kSoundWhisper = "whisper_chat.mp3";
    static constexpr const char* kWorldPath = "i/world/";
    static constexpr const char* kDefaultRoom = Kworld::kFirstRoom;
    static const char* defaultRoom();  // the sister world begins elsewhere
    static constexpr const char* kDefaultRoomGuest = Kworld::kFirstRoom;
    static constexpr const char* kDefaultCondoRoom = "condos/condo1";
    static constexpr const char* kDefaultCondoGpuRoom = "condo_gpu";
    static constexpr const char* kDisplayName = "Zantalia";
    static constexpr int kCrewInviteX = 782, kCrewInviteY = 312, kCrewInviteYInRoom = 82;
    static constexpr bool kDanceOffEnabled = true, kThrowingEnabled = true;
    static constexpr bool kHasMiniProfileCondoButton = false;
    static constexpr bool kLeaveGroupIfNotFollow = false;
    static constexpr bool kUseLockedFeaturesToUnlockPlaces = true;
    static constexpr std::uint32_t kWhatsNewPanelColor = 0x7E63C4;
    struct WhatsNewButton {
        const char *name, *icon, *textKey, *link;
    };
    static const WhatsNewButton kWhatsNewButtons[4];
    static constexpr const char* kPlacesXML = "places_zt.xml";  // shipped

    // Reads the settings of the running edition. The shell's first steps.
    static void initialize();
    // None before that.
    static ShellSettings* getInstance();
    static void reset();
    // Shows places and features that are not open yet.
    static bool isFutureOn() { return getInstance() && getInstance()->isFutureEnabled(); }
    static std::string getDisplayName();

    ShellSettings(const runtime::Xml& settings, const std::string& environment);
    void readFromHostXML(const runtime::Xml& host);

    // The sections in force.
    const runtime::Xml& xml() const { return xml_; }
    runtime::Xml getGemsMenuXML() const { return xml_.child("gemsmenu"); }
    runtime::Xml getHelpOptions() const { return xml_.child("help"); }  // none on devices
    bool gemChoiceShowFree() const;
    bool gemChoiceShowFreeCount() const;
    bool upsellBonusGems() const { return xml_.child("upsell")["bonusGems"] == "true"; }
    bool usePaymentDialog() const { return xml_.child("upsell")["usePaymentDialog"] == "true"; }
    std::string paymentURL() const { return upsellAddress("url"); }
    std::string getPaymentURL() const { return upsellAddress("getPaymentURL"); }
    std::string upsellDialogURL() const;
    std::string partnerURL() const { return upsellAddress("partner"); }  // who sells memberships himself; or empty
    bool showWhatsNew() const { return true; }
    bool showUpsell() const { return true; }
    // Empty: there is none.
    std::string forumHost() const { return xml_.child("links")["forum"]; }
    std::string bokuService() const { return xml_.child("upsell")["bokuService"]; }  // of carrier billing
    std::string socialDomain() const { return xml_.child("links")["social"]; }
    bool externalAdsEnabled() const { return xml_.child("ads")["external"] != "false"; }
    bool externalLinksEnabled() const { return xml_.child("games")["external_links"] != "false"; }

    bool isAudioEnabled() const;
    bool isFutureEnabled() const { return fFuture_; }
    bool skipauth() const { return fSkipauth_; }  // a developer may become another player
    bool isCheatsEnabled() const { return fCheats_; }
    void setIsCheatsEnabled(bool fOn) { fCheats_ = fOn; }
    const std::string& country() const { return country_; }  // of the player, in small letters
    void setCountry(const std::string& code);

private:
    std::string upsellAddress(std::string_view attribute) const;

    runtime::Xml xml_;
    bool fSkipauth_ = false, fFuture_ = false, fCheats_ = false;
    std::string country_ = "us";
};

}  // namespace zantalia

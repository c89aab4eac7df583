#pragma once
#include <map>
#include <string>
#include <string_view>

namespace zantalia {

class Kmobilestore;
class NamedValues;

enum class PlatDevice { iOS = 1, Android = 2, Kindle = 3 };

// What the platform can do. The program presents itself as one of the devices; pointer and operating system are the
// machine's own. PlatTable.def holds the values.
class Plat {
public:
    struct Machine {
        bool fMouseOnly = false;     // a mouse, no touch screen, and no device asked for
        bool fDesktopSystem = true;  // Windows, Mac or Linux
        bool fOwnDevice = false;     // nobody asked for one of the devices
    };

    static Plat& current();
    // Start-up only, before anybody reads the platform.
    static void init(PlatDevice device, Machine machine);
    static void init(PlatDevice device) { init(device, Machine()); }
    // An unknown name is a warning and gives Android.
    static PlatDevice deviceFromName(std::string_view name);
    void setParameters(const NamedValues& parameters);
    void setProperties(std::map<std::string, std::string, std::less<>> properties);  // from the mobile server

    int id() const { return int(device_); }
    PlatDevice device() const { return device_; }
#define PLAT(type, name, android, ios, web) \
    const type& name() const { return values_.name; }
#include "client/boot/PlatTable.def"
#undef PLAT
    void setFSupportsComplexAnimations(bool fOn) { values_.fSupportsComplexAnimations = fOn; }
    void setSlots_fUseBitmapReelsInSlots(bool fOn) { values_.Slots_fUseBitmapReelsInSlots = fOn; }
    void setSlots_cframeSkipBitmapReel(int count) { values_.Slots_cframeSkipBitmapReel = count; }
    static std::string stageScaleMode_NoScale() { return "noScale"; }

    bool fUseLargeDialogCloseButton() const;
    bool fOverrideModalOverlay() const { return fUseLargeDialogCloseButton(); }
    double fModalOverlayAlpha() const { return fOverrideModalOverlay() ? 1 : 0.5; }
    bool fAllowFilters() const;
    void setFidelity(int fidelity) { fidelity_ = fidelity; }  // 1 allows filters, -1 forbids them, 0 leaves it open
    bool fSupressIAPFailureError() const;
    bool fSupportsFeature(std::string_view name) const;
    bool fSupportsPlaceId(int idPlace) const;

    // Where there is a store, it takes the money. Elsewhere players choose how to pay, and can buy memberships.
    static bool fSupportsAppStorePayment();
    static bool fSupportsResidencyPurchase() { return !fSupportsAppStorePayment(); }

    // None before the launch parameters were read.
    const Kmobilestore* mobileStore() const { return store_; }
    bool fHasAppStore() const { return store_; }
    bool fShowFreeGems() const;
    bool fSupportsAppStoreiOS() const;
    bool fSupportsAppStoreGooglePlay() const;
    bool fSupportsAppStoreKindle() const;
    int idMobileStorePaymentMethod() const;

private:
    struct Values {
#define PLAT(type, name, android, ios, web) type name;
#include "client/boot/PlatTable.def"
#undef PLAT
    };
    static const Values androidValues, iosValues, webValues;
    Plat();
    bool hasProperty(std::string_view name, std::string_view value) const;

    PlatDevice device_ = PlatDevice::Android;
    Machine machine_;
    Values values_;
    int fidelity_ = 0;
    const Kmobilestore* store_ = nullptr;
    std::map<std::string, std::string, std::less<>> properties_;
};

}  // namespace zantalia

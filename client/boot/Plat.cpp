#include "client/boot/Plat.h"

#include <stdexcept>

#include "client/boot/Kenv.h"
#include "client/boot/Kmobilestore.h"
#include "client/core/helpers/NamedValues.h"
#include "client/diag/Output.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

#define PLAT(type, name, android, ios, web) android,
const Plat::Values Plat::androidValues = {
#include "client/boot/PlatTable.def"
};
#undef PLAT
#define PLAT(type, name, android, ios, web) ios,
const Plat::Values Plat::iosValues = {
#include "client/boot/PlatTable.def"
};
#undef PLAT
#define PLAT(type, name, android, ios, web) web,
const Plat::Values Plat::webValues = {
#include "client/boot/PlatTable.def"
};
#undef PLAT

Plat::Plat() : values_(androidValues) {}

Plat& Plat::current() {
    static Plat plat;
    return plat;
}

void Plat::init(PlatDevice device, Machine machine) {
    Plat plat;
    plat.device_ = device;
    plat.machine_ = machine;
    plat.values_ = device == PlatDevice::iOS ? iosValues : androidValues;
    if (machine.fMouseOnly) {
        plat.values_.fSupportsTouchInput = webValues.fSupportsTouchInput;
        plat.values_.fButtonClickOnMouseDown = webValues.fButtonClickOnMouseDown;
        plat.values_.eventClick = webValues.eventClick;
        plat.values_.fUseTouchClickHack = webValues.fUseTouchClickHack;
        plat.values_.pctDialogScale = webValues.pctDialogScale;
        plat.values_.fUseLargeComboBoxes = webValues.fUseLargeComboBoxes;
        plat.values_.pctShellMenuScale = webValues.pctShellMenuScale;
        plat.values_.scaleAccountCenterButton = webValues.scaleAccountCenterButton;
        plat.values_.dyAccountCenterSpacing = webValues.dyAccountCenterSpacing;
        plat.values_.fUseScaleSliders = webValues.fUseScaleSliders;
        plat.values_.dxButtonRemoveFriend = webValues.dxButtonRemoveFriend;
        plat.values_.scalePokerRaiseDialog = webValues.scalePokerRaiseDialog;
    }
    current() = plat;
}

PlatDevice Plat::deviceFromName(std::string_view name) {
    if (name == "ios") return PlatDevice::iOS;
    if (name == "kindle") return PlatDevice::Kindle;
    if (name != "android") Output::warn("Unknown device \"" + std::string(name) + "\": android is used");
    return PlatDevice::Android;
}

void Plat::setParameters(const NamedValues& parameters) {
    if (parameters.text("fSupportsComplexAnimations") == "false") values_.fSupportsComplexAnimations = false;
    if (store_) return;
    if (auto name = parameters.text("supportedAppStore")) {
        store_ = Kmobilestore::fromName(*name);
        if (!store_) Output::warn("Unknown app store \"" + *name + "\"");
    }
    if (!store_) {
        store_ = device_ == PlatDevice::iOS ? &Kmobilestore::iOSAppStore
                 : device_ == PlatDevice::Kindle
                     ? &Kmobilestore::KindleAppStore
                     : &Kmobilestore::GooglePlayStore;
    }
}

void Plat::setProperties(std::map<std::string, std::string, std::less<>> properties) {
    properties_ = std::move(properties);
}

bool Plat::hasProperty(std::string_view name, std::string_view value) const {
    auto found = properties_.find(name);
    return found != properties_.end() && found->second == value;
}

bool Plat::fSupportsAppStorePayment() { return runtime::DeviceServices::has(runtime::DeviceService::Store); }

bool Plat::fUseLargeDialogCloseButton() const { return isDeviceBuild() && Kenv::current() == Kenv::Slots; }

bool Plat::fAllowFilters() const {
    if (fidelity_ != 0) return fidelity_ > 0;
    return properties_.contains("allow-filters") ? hasProperty("allow-filters", "true") : machine_.fDesktopSystem;
}

bool Plat::fSupressIAPFailureError() const { return hasProperty("supress-iap-failure-error", "true"); }

bool Plat::fSupportsFeature(std::string_view name) const {
    if (machine_.fOwnDevice) return true;
    for (std::string_view missing :
         {"Zuvorud Evedo", "Vira Varur External", "challenge", "Duruv Adazuv", "voririzezor", "quessexAccount"}) {
        if (name == missing) return false;
    }
    return !fIsiOSDevice() || (name != "rezuri" && name != "Pool");
}

bool Plat::fSupportsPlaceId(int idPlace) const {
    // Places that a device, world and edition leave out: none at present.
    static constexpr std::array<int, 0> excluded = {};
    return std::find(excluded.begin(), excluded.end(), idPlace) == excluded.end();
}

bool Plat::fShowFreeGems() const { return store_ != &Kmobilestore::DisableStore; }
bool Plat::fSupportsAppStoreiOS() const { return store_ == &Kmobilestore::iOSAppStore; }
bool Plat::fSupportsAppStoreGooglePlay() const { return store_ == &Kmobilestore::GooglePlayStore; }
bool Plat::fSupportsAppStoreKindle() const { return store_ == &Kmobilestore::KindleAppStore; }

int Plat::idMobileStorePaymentMethod() const {
    if (!store_) throw std::logic_error("No mobile store supported");
    return store_->idPaymentMethod();
}

}  // namespace zantalia

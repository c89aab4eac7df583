#include "client/diag/Tracking.h"

#include "client/boot/Interface.h"
#include "client/diag/Output.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

const Trk TrackPath::kPrizeCentral{"PrizeCentral"}, TrackPath::kUpsellFacebook{"UpsellFacebook"},
    TrackPath::kUpsellResident{"UpsellResident"}, TrackPath::kUpsellGems{"UpsellGems"},
    TrackPath::kUpsellInviteFriends{"UpsellInviteFriends"}, TrackPath::kDialogGuestSave{"SaveGuestDialog"},
    TrackPath::kVerbView{"view"}, TrackPath::kVerbClick{"click"},
    TrackPath::kButtonInviteFromActionPrompt{"ActionBarInvite"};

void GoogleTrack::track(const std::string& event) {
    using namespace runtime;
    if (DeviceServices::has(DeviceService::Analytics)) return DeviceServices::call(DeviceService::Analytics, event);
    Output::trace("Event: " + event);
}

Tracker& Tracker::instance() {
    static Tracker tracker;
    return tracker;
}

void Tracker::inAppPurchaseCompleted(const std::string& productId, const std::string& orderId) {
    GoogleTrack::track("InAppPurchaseCompleted_" + productId + "_" + orderId);
}

void Tracker::inAppPurchaseCancelled(const std::string& productId, const std::string& orderId) {
    GoogleTrack::track("InAppPurchaseCancelled_" + productId + "_" + orderId);
}

void TrackPath::send() const {
    std::string path;
    for (const Trk& token : tokens_) path += "/" + token.st;
    Output::trace("TrackPath: " + path);
    Interface::call("googleTracking", path);
}

}  // namespace zantalia

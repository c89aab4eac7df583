#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace zantalia {

// Named events for the device's analytics service. Without one they are lines in the log: nothing leaves the machine.
class GoogleTrack {
public:
    static constexpr char kSaveCharacterShown[] = "SaveCharacterShown";
    static constexpr char kSaveCharacterSignIn[] = "SaveCharacterSignIn";
    static constexpr char kSaveCharacterSignInQuessexAccount[] = "SaveCharacterSignInQuessexAccount";
    static constexpr char kSaveCharacterAttempt[] = "SaveCharacterAttempt";
    static constexpr char kSaveCharacterSuccess[] = "SaveCharacterSuccess";

    static void track(const std::string& event);
    static void trackLowVolume(std::string_view) {}  // needs a host page
};

// Purchases in the device's store.
class Tracker {
public:
    static Tracker& instance();
    void inAppPurchaseCompleted(const std::string& productId, const std::string& orderId);
    void inAppPurchaseCancelled(const std::string& productId, const std::string& orderId);
};

class TrackHelperExitButton {
public:
    static void send(bool fExitButton) { GoogleTrack::track(fExitButton ? "ExitButton_true" : "ExitButton_false"); }
};

struct Trk {
    std::string st;
};

// Where in the program something happened: "/UpsellGems/view".
class TrackPath {
public:
    static const Trk kPrizeCentral, kUpsellFacebook, kUpsellResident, kUpsellGems, kUpsellInviteFriends,
        kDialogGuestSave, kVerbView, kVerbClick, kButtonInviteFromActionPrompt;

    TrackPath(std::vector<Trk> tokens = {}) : tokens_(std::move(tokens)) {}
    void send() const;
    static Trk getTrkPixel(const std::string& name) { return {"pixel=" + name}; }

private:
    std::vector<Trk> tokens_;
};

}  // namespace zantalia

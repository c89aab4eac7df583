#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "runtime/Ref.h"

namespace zantalia {

class NamedValues;

// The registry of paths, user and session id. Paths end in "/". A host page's bridge does not exist on this platform.
class Interface {
public:
    Interface() = default;
    // Also takes over the launch parameters; a module started on its own gives its relative offset.
    explicit Interface(const NamedValues* parameters, std::optional<std::string> relativeOffset = std::nullopt);

    static void init(const NamedValues& parameters);
    static void reset();

    static std::string hostPathOffset();        // web server
    static std::string secureHostPathOffset();  // its secure side
    static std::string cdnPathOffset();         // modules, configuration, texts, fonts
    static std::string imagePathOffset();       // rooms, sounds, items: everything below "i/"
    static std::string cdnDynamicPersonal();
    static std::string cdnDynamicPhotos();
    static std::string cdnDynamicContests();
    static std::string cdnDynamicCrews();
    static std::string getHostPathOffset(std::string_view fallback = {});
    static std::string getPathOffset() { return cdnPathOffset(); }
    static std::string getCDNPathOffset() { return cdnPathOffset(); }
    static std::string getImagePathOffset(std::string_view fallback = {});
    static std::string getPathGameImages();
    static std::string getPathDynamicPersonal() { return cdnDynamicPersonal(); }
    static std::string getPathDynamicPhotos() { return cdnDynamicPhotos(); }
    static std::string getPathDynamicContests() { return cdnDynamicContests(); }

    static int userID();
    static int getUserID() { return userID(); }
    static int defaultUserID();
    static void setDefaultUserID(int id);  // forgets the present id
    static std::string sessionID();
    static std::string getSessionID() { return sessionID(); }
    static std::string defaultSessionID();
    static void setDefaultSessionID(std::string id);
    static int getPrivateID();  // a tester's identity, 0 when none

    // What a host page would do; without one these answer that nothing happened.
    static bool isJavaScriptAvailable() { return false; }
    static bool isJavaScriptReady() { return false; }
    template <class... Arguments>
    static std::optional<std::string> call(std::string_view /*name*/, Arguments&&...) {
        return std::nullopt;
    }
    static std::optional<std::string> getUserEmail() { return std::nullopt; }
    static void allowDomain(std::string_view) {}
    static void sendGameToBack() {}
    static void showAlert(std::string_view) {}
    static void setCookie(std::string_view, std::string_view, int /*minutes*/ = 525600) {}
    static void navigateToLogoutPage() {}

    // Opens the system's browser; anything but a web address or a store's own link is refused.
    static void navigateToUrl(std::string_view address, std::string_view window = "_blank");
};

}  // namespace zantalia

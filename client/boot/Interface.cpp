/*
 * Keeps one shared record of server paths, user id and session id, which the static getters read.
 * init fills it from the launch parameters; paths go in through setPath and come out through
 * registeredPath. The ids are settled on first reading, when the default is copied in, and a new
 * default clears that copy. Setting a default after an explicit id therefore discards the explicit
 * one.
 */
#include "client/boot/Interface.h"

#include <map>

#include "client/boot/Kworld.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"

namespace zantalia {

namespace {

struct InterfaceState {
    std::map<std::string, std::string, std::less<>> paths;
    std::optional<int> userID;
    int defaultUserID = 4;
    std::optional<std::string> sessionID;
    std::string defaultSessionID;
    int privateID = 0;
};

InterfaceState& interfaceState() {
    static InterfaceState state;
    return state;
}

void setPath(const std::string& name, std::string path) {
    // The slash is added first so that the test below also catches a path without one: for
    // "image", "pics/i" becomes "pics/i/" and then "pics/".
    if (!path.ends_with('/')) path += '/';
    // Item addresses begin with "i/" themselves.
    if (name == "image" && path.ends_with("/i/")) path.resize(path.size() - 2);
    interfaceState().paths[name] = path;
}

// A fallback is stored on the first miss and from then on is the registered path, even for a
// caller with a different fallback. Without one, a miss is reported, gives an empty string and
// stores nothing.
std::string registeredPath(const std::string& name, std::string_view fallback = {}) {
    auto& paths = interfaceState().paths;
    if (auto found = paths.find(name); found != paths.end()) return found->second;
    if (fallback.empty()) {
        Output::error("No path \"" + name + "\"", false, true);
        return "";
    }
    setPath(name, std::string(fallback));
    return paths[name];
}

// With no path of its own, a name becomes a folder under the image path: "pics/" and "crews" give
// "pics/crews/". The result isn't stored, so a path registered later still takes effect.
std::string pathBesideImages(const std::string& name) {
    auto& paths = interfaceState().paths;
    if (!paths.contains(name) && paths.contains("image")) return registeredPath("image") + name + "/";
    return registeredPath(name);
}

}  // namespace

Interface::Interface(const NamedValues* parameters, std::optional<std::string> relativeOffset) {
    if (parameters) init(*parameters);
    // Applied after the parameters, so it replaces their main, cdn and image paths. An offset of
    // "../" puts the images at "../../".
    if (relativeOffset) {
        setPath("main", *relativeOffset);
        setPath("cdn", *relativeOffset);
        setPath("image", *relativeOffset + "../");
    }
}

void Interface::init(const NamedValues& parameters) {
    InterfaceState& s = interfaceState();
    for (const char* name :
         {"main", "sslmain", "cdn", "image", "gameimage", "personal", "photos", "contests", "crews"}) {
        if (auto path = parameters.text(name); path && !path->empty()) setPath(name, *path);
    }
    auto number = [&](std::string_view name) -> std::optional<int> {
        auto value = HelperString::toWholeNumber(parameters.text(name).value_or(""));
        // Accepts 1 to INT32_MAX; a missing, zero, negative or larger value leaves the setting as
        // it was.
        return value && *value > 0 && *value <= INT32_MAX ? std::optional<std::int32_t>(*value) : std::nullopt;
    };
    // A private id of 7 makes 5007 the default user and "7" the default session.
    if (auto id = number("privateID")) {
        s.privateID = *id;
        setDefaultUserID(*id + 5000);
        setDefaultSessionID(std::to_string(*id));
    }
    // The explicit ids must come after the private one, whose setters clear the present user and
    // session.
    if (auto id = number("userID")) s.userID = id;
    if (auto id = parameters.text("sessionID"); id && !id->empty()) {
        Output::hide(*id);
        s.sessionID = id;
    }
}

void Interface::reset() { interfaceState() = InterfaceState(); }

std::string Interface::hostPathOffset() { return registeredPath("main", "../../"); }
// The argument is worked out first, so this also registers "main" when it is missing. Without an
// "sslmain" path the main one is copied, and a later change of "main" doesn't reach that copy.
std::string Interface::secureHostPathOffset() { return registeredPath("sslmain", hostPathOffset()); }
std::string Interface::cdnPathOffset() { return registeredPath("cdn"); }
std::string Interface::imagePathOffset() { return registeredPath("image"); }
std::string Interface::cdnDynamicPersonal() { return pathBesideImages("personal"); }
std::string Interface::cdnDynamicPhotos() { return pathBesideImages("photos"); }
std::string Interface::cdnDynamicContests() { return pathBesideImages("contests"); }
std::string Interface::cdnDynamicCrews() { return pathBesideImages("crews"); }
std::string Interface::getHostPathOffset(std::string_view fallback) {
    return registeredPath("main", fallback.empty() ? "../../" : fallback);
}
std::string Interface::getImagePathOffset(std::string_view fallback) { return registeredPath("image", fallback); }
std::string Interface::getPathGameImages() {
    if (interfaceState().paths.contains("gameimage")) return registeredPath("gameimage");
    // With the image path "pics/" and the world Zantalia this gives "pics/i/zt/".
    return imagePathOffset() + "i/" + Kworld::current().imageExtension() + "/";
}

int Interface::userID() {
    InterfaceState& s = interfaceState();
    if (!s.userID) s.userID = s.defaultUserID;
    return *s.userID;
}
int Interface::defaultUserID() { return interfaceState().defaultUserID; }
void Interface::setDefaultUserID(int id) {
    interfaceState().defaultUserID = id;
    interfaceState().userID.reset();
}
std::string Interface::sessionID() {
    InterfaceState& s = interfaceState();
    if (!s.sessionID) s.sessionID = s.defaultSessionID;
    return *s.sessionID;
}
std::string Interface::defaultSessionID() { return interfaceState().defaultSessionID; }
void Interface::setDefaultSessionID(std::string id) {
    Output::hide(id);
    interfaceState().defaultSessionID = std::move(id);
    interfaceState().sessionID.reset();
}
int Interface::getPrivateID() { return interfaceState().privateID; }

void Interface::navigateToUrl(std::string_view address, std::string_view) { URLHelper::openWindow(address); }

}  // namespace zantalia

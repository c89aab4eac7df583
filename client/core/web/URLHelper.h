#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace zantalia {

class URLHelper {
public:
    // The address with the version of its kind, so that no stale copy is used.
    static std::string urlWithVersion(std::string_view address);
    static std::string alignProtocol(std::string_view address) { return std::string(address); }  // there is no page
    static std::string getProtocol();
    // Opens web and mail addresses and the stores' own links in the device's programs; refuses everything else.
    static void openWindow(std::string_view address, std::string_view target = "_blank");
    static void openOverlay(std::string_view address, std::string_view notice);

    static bool fMayOpen(std::string_view address);
    static bool fThisMachine(std::string_view address);
    // What nobody else may read goes over a safe line, or stays on this machine.
    static bool fKeepsSecrets(std::string_view address);
    static void setOpener(std::function<void(const std::string&)> opener);
    // The developer's harness serves files without versions.
    static void setFStandalone(bool fStandalone);

    static std::string encode(std::string_view text);  // for one value of a link or form
    static std::string decode(std::string_view text);  // "%" and "+"
};

}  // namespace zantalia

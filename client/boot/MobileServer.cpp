#include "client/boot/MobileServer.h"

#include <sys/utsname.h>

#include "client/boot/Version.h"
#include "client/core/helpers/Utf.h"
#include "client/diag/Output.h"
#include "runtime/Json.h"

namespace zantalia {

using runtime::Json;

runtime::FormVariables MobileServer::query(const std::string& env, const std::string& device,
                                           const std::string& fingerprint) {
    return {{"version", Version::getVersion()}, {"env", env}, {"device", device}, {"fingerprint", fingerprint}};
}

std::optional<MobileServer::Reply> MobileServer::read(const std::string& text) {
    Json json = Json::parse(text);
    if (!json.isObject()) return std::nullopt;
    Reply reply{json["url"].text(),  json["action"].text(),    json["title"].text(),
                json["text"].text(), json["messageID"].text(), {}};
    if (reply.url.ends_with('/')) reply.url.pop_back();
    for (const auto& [name, value] : json["properties"].members()) reply.properties[name] = value.text();
    bool fEnds = reply.action == "stop" || reply.action == "update";
    if (!fEnds && reply.action != "" && reply.action != "info") {
        Output::warn("The mobile server's action \"" + reply.action + "\" is unknown");
        reply.action = "";
    }
    bool fWeb = reply.url.starts_with("http://") || reply.url.starts_with("https://");
    if (!fEnds && !fWeb) return std::nullopt;
    return reply;
}

std::string deviceLanguage() {
    const char* setting = std::getenv("LANG");  // "pt_BR.UTF-8"
    std::string language = lowerCase(std::string(setting ? setting : "").substr(0, 2));
    bool fLetters = language.size() == 2 && std::isalpha((unsigned char)language[0]) &&
                    std::isalpha((unsigned char)language[1]) && language != "po";  // POSIX
    return fLetters ? language : "en";
}

static std::string screenSize;

void setDeviceScreen(double width, double height) {
    screenSize = std::to_string(int(width)) + "x" + std::to_string(int(height));
}

std::string deviceFingerprint() {
    utsname system{};
    uname(&system);
    return Json::object({{"os", system.sysname},
                         {"osVersion", system.release},
                         {"model", "desktop"},
                         {"language", deviceLanguage()},
                         {"screen", screenSize},
                         {"dpi", 96}})
        .write();
}

}  // namespace zantalia

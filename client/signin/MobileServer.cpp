#include "client/signin/MobileServer.h"

#include "client/boot/Version.h"
#include "client/diag/Output.h"
#include "runtime/DeviceServices.h"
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

std::string deviceFingerprint() {
    runtime::DeviceFacts facts = runtime::DeviceServices::facts();
    return Json::object({{"os", facts.os},
                         {"osVersion", facts.osVersion},
                         {"model", facts.model},
                         {"language", facts.language},
                         {"screen", std::to_string(facts.screenWidth) + "x" + std::to_string(facts.screenHeight)},
                         {"dpi", facts.dpi}})
        .write();
}

}  // namespace zantalia

#include "client/signin/HostDescription.h"

#include "client/boot/Interface.h"
#include "runtime/Chance.h"

namespace zantalia {

std::string HostDescription::address(int placeID, int ownerID) {
    std::string url =
        Interface::hostPathOffset() + "config/host?r=" + std::to_string(runtime::Chance::below(0x7FFFFFFF)) +
        "&userID=" + std::to_string(Interface::userID());
    if (placeID > 0) url += "&placeID=" + std::to_string(placeID) + "&ownerID=" + std::to_string(ownerID);
    return url;
}

static bool isHostName(const std::string& host) {
    return !host.empty() && host.size() <= 253 &&
           host.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789.-_:[]") ==
               std::string::npos;
}

std::string HostDescription::read(std::string_view text) {
    xml = runtime::Xml::parse(text);
    runtime::Xml server = xml.child("server");
    if (!server) return "failed to parse host.xml";
    if (server.has("error")) return server["error"];
    if (!server.has("gameserver")) return "gameserver attribute not found in host.xml";
    gameserver = server["gameserver"];
    if (!isHostName(gameserver)) return "invalid host attribute " + gameserver;
    port = server.integer("port");
    port2 = server.integer("port2", port);
    runtime::Xml repeater = xml.child("repeater");
    repeaterHost = repeater["host"];
    repeaterPort = repeater.integer("port");
    fFuture = xml.child("future")["enabled"] == "true";
    return "";
}

std::string HostDescription::portFault() const {
    return port >= 1 && port <= 65535 ? "" : "invalid port " + std::to_string(port);
}

}  // namespace zantalia

#include "client/signin/Config.h"

#include "client/diag/Output.h"
#include "runtime/Files.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::Files;
using runtime::Xml;

static const char kConfigFile[] = "config.xml";

Config Config::load() {
    Config config;
    auto own = Files::read(kConfigFile);
    if (own && config.read(*own)) return config;
    if (own) {
        Output::warn("config.xml is broken: set aside");
        Files::write("config.xml.broken", *own);
    }
    config = Config();
    std::string shipped = Files::readShipped(kConfigFile).value_or("");
    if (!config.read(shipped)) Output::error("The shipped config.xml cannot be read");
    Files::write(kConfigFile, shipped);
    return config;
}

bool Config::read(const std::string& text) {
    Xml root = Xml::parse(text);
    Xml chosen = root.childWith("server", "name", root["server"]);
    if (!chosen) chosen = root.child("server");
    if (!chosen || chosen["url"].empty()) return false;
    text_ = text;
    server = chosen["name"];
    url = chosen["url"];
    if (chosen.has("env")) env = chosen["env"];
    lastMessage = root.child("message")["last"];
    storeName = root.child("store")["name"];
    storeUrl = root.child("store")["url"];
    if (root.child("device").has("name")) device = root.child("device")["name"];
    for (auto& [name, value] : root.child("parameters").attributes()) parameters.set(name, value);
    return true;
}

void Config::save() const {
    Xml root = Xml::parse(text_);
    Xml message = root.child("message");
    if (!message) message = root.add("message");
    message.set("last", lastMessage);
    Files::write(kConfigFile, "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n" + root.write() + "\n");
}

}  // namespace zantalia

#include "client/shell/ShellSettings.h"

#include <memory>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/model/Props.h"
#include "client/world/WorldSounds.h"
#include "runtime/Files.h"

namespace zantalia {

using runtime::Xml;

const ShellSettings::WhatsNewButton ShellSettings::kWhatsNewButtons[4] = {
    {"messages", "UC_Inbox", "shell.profile.email", "profile/email"},
    {"comments", "Profile_Comments", "shell.profile.comments", "profile/comments"},
    {"games", "Nav_Game", "shell.whatsnew.games", "menu/games?submenu=9"},
    {"events", "events_icon", "shell.menu.events", "menu/events"},
};

static std::unique_ptr<ShellSettings>& shellSettings() {
    static std::unique_ptr<ShellSettings> settings;
    return settings;
}

void ShellSettings::initialize() {
    std::string error;
    Xml text = Xml::parse(runtime::Files::readShipped("shell_settings.xml").value_or(""), &error);
    if (!text) throw std::runtime_error("shell_settings.xml: " + error);
    shellSettings() = std::make_unique<ShellSettings>(text, Props::Shell::stEnvForSettings());
}

ShellSettings* ShellSettings::getInstance() { return shellSettings().get(); }

void ShellSettings::reset() { shellSettings().reset(); }

// Whole sections of the environment take the place of the default ones: nothing is merged inside a section.
ShellSettings::ShellSettings(const Xml& settings, const std::string& environment) : xml_(Xml::make("settings")) {
    Xml environments = settings.child("environments");
    Xml own = environments.child(environment);
    for (const Xml& section : environments.child("default").children()) {
        if (!own || !own.child(section.name())) xml_.add(section);
    }
    if (!own) return;
    for (const Xml& section : own.children()) xml_.add(section);
}

void ShellSettings::readFromHostXML(const Xml& host) {
    fSkipauth_ = host.child("server")["skipauth"] == "true";
    fFuture_ = fCheats_ = host.child("future")["enabled"] == "true";
}

std::string ShellSettings::upsellAddress(std::string_view attribute) const {
    static constexpr std::string_view hostPath = "{hostpath}";
    std::string address = xml_.child("upsell")[attribute];
    std::size_t at = address.find(hostPath);
    if (at != address.npos) address.replace(at, hostPath.size(), Interface::hostPathOffset());
    return address;
}

std::string ShellSettings::upsellDialogURL() const {
    std::string dialog = xml_.child("upsell")["dialog"];
    if (dialog.empty()) dialog = kUpsellMovie;
    return dialog.starts_with("i/") ? Interface::imagePathOffset() + dialog : dialog;
}

bool ShellSettings::gemChoiceShowFree() const {
    return Plat::current().fShowFreeGems() && getGemsMenuXML()["showFree"] != "false";
}

bool ShellSettings::gemChoiceShowFreeCount() const { return getGemsMenuXML().child("topAd")["provider"] == "jsonFeed"; }

bool ShellSettings::isAudioEnabled() const { return WorldSounds::enabled(); }

void ShellSettings::setCountry(const std::string& code) {
    country_ = code;
    for (char& c : country_) c = char(std::tolower(std::uint8_t(c)));
}

const char* ShellSettings::defaultRoom() { return Kworld::current().firstRoom(); }

std::string ShellSettings::getDisplayName() {
    std::string name = GlobalStringResources::getString("reserved.Zantalia");
    return name.starts_with("reserved.") ? kDisplayName : name;
}

}  // namespace zantalia

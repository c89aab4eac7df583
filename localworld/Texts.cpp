#include "localworld/Texts.h"

#include "client/core/localization/Placeholders.h"
#include "client/core/localization/Properties.h"
#include "client/core/text/HelperString.h"
#include "localworld/Plan.h"
#include "runtime/Files.h"
#include "runtime/Utf.h"

namespace localworld {

using zantalia::HelperString;

// As people type it.
static std::string plain(const std::string& text) {
    return HelperString::replaceAll(runtime::lowerCase(text), "é", "e");
}

Texts::Texts(const std::string& content, std::string prefix, bool fAlone) : prefix_(std::move(prefix)) {
    constexpr std::string_view kAlone = "alone.";
    // Of a text that is broken into two lines, the second would go unread.
    readLines(content + "/config/strings_en.properties", [&](const std::string& line) -> std::string {
        const std::string whole = HelperString::trim(line);
        if (fAlone && whole.starts_with(kAlone)) alone_ += whole.substr(kAlone.size()) + "\n";
        bool fText = whole.empty() || whole[0] == '#', fNew = true;
        zantalia::readProperties(line, [&](const std::string& key, std::string text) {
            fText = true;
            fNew = texts_.emplace(key, std::move(text)).second;
        });
        return !fText ? "no \"key = text\"" : !fNew ? "another text has that key" : "";
    });
    read(alone_);
    const runtime::Xml places = readXmlPlan(runtime::Files::shippedFolder() + "/places_zt.xml");
    for (const runtime::Xml& place : places.descendants()) {
        if (!place.has("id")) continue;
        places_.emplace(place["url"], place.integer("id"));
        if (place.has("details"))
            places_.emplace(place["url"] + place["details"].substr(place["details"].rfind(',')), place.integer("id"));
        if (place.flag("future")) continue;
        open_.emplace(place.integer("id"), place["url"]);
        if (place.has("details") || place.flag("exclude")) continue;
        const std::string name = plain(placeName(place["url"]));
        spoken_.emplace(name.starts_with("the ") ? name.substr(4) : name, place["url"]);
        spoken_.emplace(place["url"].substr(place["url"].rfind('/') + 1), place["url"]);
    }
}

void Texts::read(std::string_view properties) {
    zantalia::readProperties(
        properties, [this](const std::string& key, std::string text) { texts_[key] = std::move(text); });
}

std::string Texts::ownKey(const std::string& key) const { return texts_.contains(prefix_ + key) ? prefix_ + key : key; }

std::string Texts::text(const std::string& key) const {
    const auto found = texts_.find(ownKey(key));
    return found == texts_.end() ? key : found->second;
}

std::string Texts::text(const std::string& key, const std::vector<std::string>& values) const {
    return zantalia::fillPlaceholders(
        text(key), [&](std::size_t n) { return n < values.size() ? std::optional(values[n]) : std::nullopt; });
}

int Texts::placeId(const std::string& path) const {
    auto found = places_.find(path);
    return found == places_.end() ? 0 : found->second;
}

bool Texts::fOpenPlace(const std::string& path) const { return open_.contains(placeId(path)); }

std::string Texts::placePath(int id) const {
    auto found = open_.find(id);
    return found == open_.end() ? "" : found->second;
}

std::string Texts::placeIn(const std::string& line) const {
    const std::string said = plain(line);
    const std::pair<const std::string, std::string>* found = nullptr;
    for (const auto& place : spoken_) {
        const bool fLonger = !found || place.first.size() > found->first.size();
        if (fLonger && said.find(place.first) != said.npos) found = &place;
    }
    return found ? found->second : "";
}

std::string Texts::placeName(const std::string& path, const std::string& show) const {
    const int shown = placeId(path + "," + show), id = shown ? shown : placeId(path);
    return id ? text("shell.place.name" + std::to_string(id)) : path;
}

}  // namespace localworld

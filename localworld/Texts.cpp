#include "localworld/Texts.h"

#include <sstream>

#include "client/core/helpers/HelperString.h"
#include "runtime/Files.h"
#include "runtime/Utf.h"
#include "runtime/Xml.h"

namespace localworld {

using zantalia::HelperString;

// As people type it.
static std::string plain(const std::string& text) {
    return HelperString::replaceAll(runtime::lowerCase(text), "é", "e");
}

Texts::Texts(const std::string& content, std::string prefix) : prefix_(std::move(prefix)) {
    std::istringstream lines(runtime::Files::readAnywhere(content + "/config/strings_en.properties").value_or(""));
    for (std::string line; std::getline(lines, line);) {
        const std::size_t equals = line.find('=');
        if (line.starts_with('#') || equals == line.npos) continue;
        const std::size_t value = line.find_first_not_of(' ', equals + 1);
        texts_[line.substr(0, line.find_last_not_of(' ', equals - 1) + 1)] =
            value == line.npos ? "" : HelperString::replaceAll(line.substr(value), "\\n", "\n");
    }
    const runtime::Xml places = runtime::Xml::parse(runtime::Files::readShipped("places_zt.xml").value_or(""));
    for (const runtime::Xml& place : places.descendants()) {
        if (!place.has("url")) continue;
        places_.emplace(place["url"], place.integer("id"));
        if (place.flag("future")) continue;
        open_.emplace(place.integer("id"), place["url"]);
        if (place.has("details") || place.flag("exclude")) continue;
        const std::string name = plain(placeName(place["url"]));
        spoken_.emplace(name.starts_with("the ") ? name.substr(4) : name, place["url"]);
        spoken_.emplace(place["url"].substr(place["url"].rfind('/') + 1), place["url"]);
    }
}

std::string Texts::text(const std::string& key) const {
    auto found = texts_.find(prefix_ + key);
    if (found == texts_.end()) found = texts_.find(key);
    return found == texts_.end() ? key : found->second;
}

std::string Texts::text(const std::string& key, const std::vector<std::string>& values) const {
    std::string text = this->text(key);
    for (std::size_t i = 0; i < values.size(); ++i) {
        const std::string place = "{" + std::to_string(i) + "}";
        for (std::size_t at = 0; (at = text.find(place, at)) != text.npos; at += values[i].size()) {
            text.replace(at, place.size(), values[i]);
        }
    }
    return text;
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

std::string Texts::placeName(const std::string& path) const {
    const int id = placeId(path);
    return id ? text("shell.place.name" + std::to_string(id)) : path;
}

}  // namespace localworld

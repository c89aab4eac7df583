#include "client/core/localization/LocaleFont.h"

#include <map>

#include "client/boot/Interface.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "runtime/Codec.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Files.h"
#include "runtime/Fonts.h"
#include "runtime/HttpRequest.h"
#include "runtime/Json.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

namespace {

const std::map<std::string, std::string> builtInMap{
    {Klocalefont::NORMAL, Klocalefont::NORMAL},
    {Klocalefont::BOLD, Klocalefont::BOLD},
    {Klocalefont::BLACK_OBLIQUE, Klocalefont::BLACK_OBLIQUE},
    {Klocalefont::BLACK, Klocalefont::BLACK}};

struct LocaleFontState : runtime::Shared {
    std::map<std::string, std::string> fontMap = builtInMap;
    std::string fontLocale = "en";
    bool isExternalFontsLoaded = false;
    Ref<runtime::HttpRequest> loader;
    std::vector<Callback<void()>> waiting;

    void load();
    void loaded();
    void merge(std::string_view archive);
};

Ref<LocaleFontState>& localeFontState() {
    static Ref<LocaleFontState> state = runtime::make<LocaleFontState>();
    return state;
}

void LocaleFontState::load() {
    std::string address = Interface::cdnPathOffset() + "games/info/fonts/fonts_" + fontLocale + ".zip";
    loader = runtime::make<runtime::HttpRequest>(URLHelper::urlWithVersion(address));
    for (const char* end : {"complete", "ioError", "securityError"}) {
        loader->listen(end, this, &LocaleFontState::loaded);
    }
    loader->start();
}

void LocaleFontState::loaded() {
    isExternalFontsLoaded = true;
    if (loader->isComplete()) merge(loader->bytes());
    loader = nullptr;
    for (const auto& callback : std::exchange(waiting, {})) callback();
}

// The archive holds face files and "fonts.json", which says what they are for. It is data, never run.
void LocaleFontState::merge(std::string_view archive) {
    auto entries = runtime::readZip(archive, 64 << 20);
    std::map<std::string, std::string> files;
    for (auto& entry : entries.value_or(std::vector<runtime::ZipEntry>())) files[entry.name] = std::move(entry.bytes);
    runtime::Json fonts = runtime::Json::parse(files["fonts.json"]);
    for (const auto& [face, file] : fonts["faces"].members()) {
        std::string path = "fonts/" + runtime::md5(face);
        auto bytes = files.find(file.text());
        bool fAdded = bytes != files.end() && runtime::Files::write(path, bytes->second) &&
                      runtime::Fonts::add(face, runtime::Files::fullPath(path).value_or(""));
        if (!fAdded) Output::warn("The font \"" + face + "\" cannot be used");
    }
    for (const auto& [name, face] : fonts["fontMap"].members()) {
        if (!runtime::Fonts::exists(face.text())) continue;
        fontMap[name] = face.text();
        Output::trace(" " + name + " " + face.text());
    }
}

}  // namespace

void LocaleFont::reset() { localeFontState() = runtime::make<LocaleFontState>(); }

void LocaleFont::ensureFontsLoaded(std::string_view locale, const Callback<void()>& callback) {
    LocaleFontState& s = *localeFontState();
    std::string code = locale.empty() || locale == "xx" ? "en" : std::string(locale);
    if (s.fontLocale != code) {
        s.loader = nullptr;
        s.isExternalFontsLoaded = false;
        s.fontLocale = code;
    }
    if (s.isExternalFontsLoaded) return callback();
    // Whoever waited for another locale is told with this one.
    s.waiting.push_back(callback);
    if (!s.loader) s.load();
}

void LocaleFont::registerFont(const std::string& fontFile, const std::string& fontName,
                              const std::string& alternateFontName, const std::vector<std::string>& validLocales) {
    LocaleFontState& s = *localeFontState();
    bool fValid = std::find(validLocales.begin(), validLocales.end(), s.fontLocale) != validLocales.end();
    s.fontMap[fontName] = fValid ? fontName : alternateFontName;
    if (!runtime::Fonts::add(fontName, fontFile)) {
        Output::warn("LocaleFont failed to register font. fontName: " + fontName, true, false, true);
    }
}

std::string LocaleFont::BlackOblique() {
    return localeFontState()->fontLocale == "el" ? Klocalefont::BOLD : Klocalefont::BLACK_OBLIQUE;
}

std::string LocaleFont::getFont(const std::string& fontName, bool embedFonts) {
    auto& fontMap = localeFontState()->fontMap;
    if (!embedFonts) return fontName;
    if (auto found = fontMap.find(fontName); found != fontMap.end()) return found->second;
    if (doesFontExist(fontName)) return fontName;
    Output::warn("invalid font " + fontName, false, true);
    std::string lower = lowerCase(fontName);
    bool fBold = lower.find("bold") != std::string::npos || lower.find("black") != std::string::npos;
    return fontMap[fBold ? Klocalefont::BOLD : Klocalefont::NORMAL];
}

runtime::TextFormat LocaleFont::ensureValidFont(runtime::TextFormat format, bool embedFonts) {
    if (format.font) format.font = getFont(*format.font, embedFonts);
    return format;
}

// A tag that names the logical font gets the mapped one; a tag that has the mapped one keeps it.
static std::string mapFontTag(std::string tag) {
    for (const auto& [name, face] : localeFontState()->fontMap) {
        if (name == face || tag.find(face) != std::string::npos) continue;
        std::size_t at = tag.find(name);
        if (at != std::string::npos) return tag.replace(at, name.size(), face);
    }
    return tag;
}

std::string LocaleFont::mapHtmlFonts(std::string_view html) {
    std::string mapped, lower = lowerCase(html);
    std::size_t done = 0;
    for (std::size_t open; (open = lower.find('<', done)) != std::string::npos;) {
        std::size_t end = lower.find('>', open);
        if (end == std::string::npos) break;
        std::size_t name = lower.find_first_not_of(" \t\r\n", open + 1);
        std::string tag(html.substr(open, end + 1 - open));
        mapped += html.substr(done, open - done);
        mapped += lower.compare(name, 4, "font") == 0 ? mapFontTag(tag) : tag;
        done = end + 1;
    }
    return mapped + std::string(html.substr(done));
}

bool LocaleFont::doesFontExist(std::string_view fontName, bool) { return runtime::Fonts::exists(fontName); }

}  // namespace zantalia

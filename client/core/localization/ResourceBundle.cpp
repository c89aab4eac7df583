#include "client/core/localization/ResourceBundle.h"

#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/Placeholders.h"
#include "client/core/localization/Properties.h"
#include "client/core/localization/Unzip.h"
#include "client/diag/Output.h"
#include "runtime/Codec.h"
#include "runtime/FileCache.h"
#include "runtime/Fonts.h"
#include "runtime/HttpRequest.h"
#include "runtime/TextFormat.h"

namespace zantalia {

static std::string& localeOverride() {
    static std::string locale;
    return locale;
}

ResourceBundle::ResourceBundle(std::optional<std::string> stVersionOverride)
    : m_versionOverride(std::move(stVersionOverride)) {}

ResourceBundle::~ResourceBundle() = default;

void ResourceBundle::reset() {
    localeOverride().clear();
    m_preserved = 0;
}

std::optional<std::string> ResourceBundle::validLocale(std::string_view locale) {
    std::string code = lowerCase(locale);
    int group = 0;
    bool fValid = !code.empty();
    for (char c : code) {
        bool fLetter = (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
        bool fMark = (c == '_' || c == '-') && group > 0;
        group = fLetter ? group + 1 : 0;
        fValid = fValid && (fLetter || fMark) && group <= 8;
    }
    if (!fValid || group == 0) {
        if (!code.empty()) Output::warn("\"" + std::string(locale.substr(0, 40)) + "\" is no locale");
        return std::nullopt;
    }
    if (std::size_t hyphen = code.find('-'); hyphen != std::string::npos) code[hyphen] = '_';
    return code;
}

void ResourceBundle::setLocale(std::string_view locale) { localeOverride() = validLocale(locale).value_or(""); }

void ResourceBundle::getBundle(std::string_view baseName, std::optional<std::string> locale) {
    std::string base = lowerCase(baseName);
    if (base.ends_with(".properties")) base.resize(base.size() - 11);
    std::optional<std::string> code = locale ? validLocale(*locale) : std::nullopt;
    if (!code && !localeOverride().empty()) code = localeOverride();
    m_locale = code ? *code : m_locale.empty() ? "en" : m_locale;
    runtime::Fonts::setLanguage(m_locale);

    m_codes = {m_locale};
    std::size_t mark = m_locale.rfind('_');
    std::string language = m_locale.substr(0, mark);
    if (mark != std::string::npos && mark > 0) m_codes.push_back(language);
    if (language != "en") m_codes.push_back("en");
    m_urls.clear();
    for (const std::string& c : m_codes) m_urls.push_back(base + "_" + c + ".properties");

    m_isStringsLoaded = false;
    m_urlIndex = 0;
    ++m_search;  // what an older search still fetches is dropped
    loadNext();
}

bool ResourceBundle::loadNext() {
    if (m_loader) m_loader->cancel();
    m_loader = nullptr;
    if (m_urlIndex >= m_urls.size()) {
        // Never inside getBundle.
        Delayer::nextFrame({this, [this, search = m_search] {
                                if (search == m_search) raise(m_isStringsLoaded);
                            }});
        return false;
    }
    createLoader();
    ++m_urlIndex;
    return true;
}

void ResourceBundle::raise(bool fComplete) {
    if (fComplete) {
        dispatchEvent(Event("complete"));
    } else {
        std::string text = "failed to load " + HelperString::join(m_urls, ",");
        Output::warn(text);
        runtime::TextEvent event("error", text);
        dispatchEvent(event);
    }
}

std::string ResourceBundle::stFileVersion() const { return m_versionOverride.value_or(Version::getVersion()); }

void ResourceBundle::createLoader() { fetch(m_urls[m_urlIndex] + "?v=" + stFileVersion()); }

// Texts stay on the device with the tag that the server gave them: while they are the same, it doesn't send them again.
static Ref<runtime::FileCache> keptTexts() { return runtime::make<runtime::FileCache>("texts", 2 << 20, 1 << 20); }

void ResourceBundle::fetch(const std::string& address) {
    constexpr double kPatience = 20000;
    m_loader = runtime::make<runtime::HttpRequest>(address);
    m_kept = keptTexts()->fetch(address).value_or("");
    if (!m_kept.empty()) m_loader->setHeader("If-None-Match", m_kept.substr(0, m_kept.find('\n')));
    m_loader->setLargest(runtime::HttpRequest::kLargestText);
    m_loader->setTimeout(kPatience);
    m_loader->listen("complete", this, &ResourceBundle::onLoaded);
    m_loader->listen("ioError", this, &ResourceBundle::onLoadError);
    m_loader->listen("securityError", this, &ResourceBundle::onLoadError);
    m_loader->start();
}

void ResourceBundle::onLoadError() { loadNext(); }

void ResourceBundle::onLoaded() {
    const bool fKept = m_loader->status() == 304;
    readFile(fKept ? m_kept.substr(m_kept.find('\n') + 1) : m_loader->bytes());
    if (m_isStringsLoaded) {
        const std::string tag = m_loader->reply().header("ETag");
        if (!fKept && !tag.empty()) keptTexts()->store(m_loader->url(), tag + "\n" + m_loader->bytes());
        m_locale = m_codes[m_urlIndex - 1];
        m_urlIndex = m_urls.size();
    }
    loadNext();
}

void ResourceBundle::readFile(const std::string& bytes) { parseStrings(bytes); }

std::string ResourceBundle::replaceWords(std::string text) {
    if (fPreserveRuntimeVariables()) return text;
    auto search = Kenv::current().getStringSearch(), replace = Kenv::current().getStringReplace();
    for (std::size_t i = 0; i < search.size(); ++i) {
        text = HelperString::replaceAll(std::move(text), search[i], replace[i]);
    }
    return text;
}

void ResourceBundle::parseStrings(std::string_view content) {
    readProperties(
        content, [this](const std::string& key, std::string text) { put(key, replaceWords(std::move(text))); });
    m_isStringsLoaded = true;
}

void ResourceBundle::put(const std::string& key, std::string text) {
    if (m_texts.insert_or_assign(key, std::move(text)).second) m_keys.push_back(key);
    m_keysByText.clear();
}

void ResourceBundle::update(const std::string& key, std::string text) { put(key, std::move(text)); }

const std::string* ResourceBundle::find(std::string_view key) const {
    const Kworld& world = Kworld::current();
    if (world.translateOverrides()) {
        auto own = m_texts.find(world.stringPrefix() + std::string(key));
        if (own != m_texts.end()) return &own->second;
    }
    auto found = m_texts.find(key);
    return found == m_texts.end() ? nullptr : &found->second;
}

std::string ResourceBundle::getString(std::string_view key, const std::vector<std::string>& vals) const {
    const std::string* text = find(key);
    if (!text) return std::string(key);
    return fillPlaceholders(*text, [&](std::size_t n) -> std::optional<std::string> {
        if (n >= vals.size()) return std::nullopt;
        return replaceWords(vals[n]);
    });
}

int ResourceBundle::countStrings(const std::string& key, int first) const {
    const Kworld& world = Kworld::current();
    const std::string own = world.stringPrefix() + key;
    const bool fOwn = world.translateOverrides() && m_texts.contains(own + std::to_string(first));
    int count = 0;
    while (m_texts.contains((fOwn ? own : key) + std::to_string(first + count))) ++count;
    return count;
}

std::optional<std::string> ResourceBundle::lookupKey(std::string_view text, bool (*accepts)(std::string_view)) const {
    if (m_keysByText.empty()) {
        for (std::size_t i = 0; i < m_keys.size(); ++i) m_keysByText.emplace(m_texts.find(m_keys[i])->second, i);
    }
    std::size_t first = m_keys.size();
    auto [begin, end] = m_keysByText.equal_range(text);
    for (auto i = begin; i != end; ++i) {
        if (i->second < first && (!accepts || accepts(m_keys[i->second]))) first = i->second;
    }
    return first < m_keys.size() ? std::optional(m_keys[first]) : std::nullopt;
}

void ResourceBundleZip::createLoader() { fetch(m_urls[m_urlIndex] + ".zip?v=" + stFileVersion()); }

void ResourceBundleZip::readFile(const std::string& bytes) {
    if (Plat::current().fSupportsNativeApplication()) {
        Unzip::extract(bytes, [this](const std::string& text) { parseStrings(text); });
        return;
    }
    auto entries = runtime::readZip(bytes, 16 << 20);
    for (const runtime::ZipEntry& entry : entries.value_or(std::vector<runtime::ZipEntry>())) parseStrings(entry.bytes);
}

}  // namespace zantalia

#include "client/core/localization/ResourceBundle.h"

#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/localization/Placeholders.h"
#include "client/core/localization/Properties.h"
#include "client/core/localization/Unzip.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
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

ResourceBundle::ResourceBundle(std::optional<std::string> versionOverride)
    : versionOverride_(std::move(versionOverride)) {}

ResourceBundle::~ResourceBundle() = default;

void ResourceBundle::reset() {
    localeOverride().clear();
    preserved_ = 0;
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
    locale_ = code ? *code : locale_.empty() ? "en" : locale_;
    runtime::Fonts::setLanguage(locale_);

    codes_ = {locale_};
    std::size_t mark = locale_.rfind('_');
    std::string language = locale_.substr(0, mark);
    if (mark != std::string::npos && mark > 0) codes_.push_back(language);
    if (language != "en") codes_.push_back("en");
    urls_.clear();
    for (const std::string& c : codes_) urls_.push_back(base + "_" + c + ".properties");

    isStringsLoaded_ = false;
    urlIndex_ = 0;
    ++search_;  // what an older search still fetches is dropped
    loadNext();
}

bool ResourceBundle::loadNext() {
    if (loader_) loader_->cancel();
    loader_ = nullptr;
    if (urlIndex_ >= urls_.size()) {
        // Never inside getBundle.
        Delayer::nextFrame({this, [this, search = search_] {
                                if (search == search_) raise(isStringsLoaded_);
                            }});
        return false;
    }
    createLoader();
    ++urlIndex_;
    return true;
}

void ResourceBundle::raise(bool fComplete) {
    if (fComplete) {
        dispatchEvent(Event("complete"));
    } else {
        std::string text = "failed to load " + HelperString::join(urls_, ",");
        Output::warn(text);
        runtime::TextEvent event("error", text);
        dispatchEvent(event);
    }
}

std::string ResourceBundle::stFileVersion() const { return versionOverride_.value_or(Version::getVersion()); }

void ResourceBundle::createLoader() { fetch(urls_[urlIndex_] + "?v=" + stFileVersion()); }

// Texts stay on the device with the tag that the server gave them: while they are the same, it doesn't send them again.
static Ref<runtime::FileCache> keptTexts() { return runtime::make<runtime::FileCache>("texts", 2 << 20, 1 << 20); }

void ResourceBundle::fetch(const std::string& address) {
    constexpr double kPatience = 20000;
    loader_ = runtime::make<runtime::HttpRequest>(address);
    kept_ = keptTexts()->fetch(address).value_or("");
    if (!kept_.empty()) loader_->setHeader("If-None-Match", kept_.substr(0, kept_.find('\n')));
    loader_->setLargest(runtime::HttpRequest::kLargestText);
    loader_->setTimeout(kPatience);
    loader_->listen("complete", this, &ResourceBundle::onLoaded);
    loader_->listen("ioError", this, &ResourceBundle::onLoadError);
    loader_->listen("securityError", this, &ResourceBundle::onLoadError);
    loader_->start();
}

void ResourceBundle::onLoadError() { loadNext(); }

void ResourceBundle::onLoaded() {
    const bool fKept = loader_->status() == 304;
    readFile(fKept ? kept_.substr(kept_.find('\n') + 1) : loader_->bytes());
    if (isStringsLoaded_) {
        const std::string tag = loader_->reply().header("ETag");
        if (!fKept && !tag.empty()) keptTexts()->store(loader_->url(), tag + "\n" + loader_->bytes());
        locale_ = codes_[urlIndex_ - 1];
        urlIndex_ = urls_.size();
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
    isStringsLoaded_ = true;
}

void ResourceBundle::put(const std::string& key, std::string text) {
    if (texts_.insert_or_assign(key, std::move(text)).second) keys_.push_back(key);
    keysByText_.clear();
}

void ResourceBundle::update(const std::string& key, std::string text) { put(key, std::move(text)); }

const std::string* ResourceBundle::find(std::string_view key) const {
    const Kworld& world = Kworld::current();
    if (world.translateOverrides()) {
        auto own = texts_.find(world.stringPrefix() + std::string(key));
        if (own != texts_.end()) return &own->second;
    }
    auto found = texts_.find(key);
    return found == texts_.end() ? nullptr : &found->second;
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
    const bool fOwn = world.translateOverrides() && texts_.contains(own + std::to_string(first));
    int count = 0;
    while (texts_.contains((fOwn ? own : key) + std::to_string(first + count))) ++count;
    return count;
}

std::optional<std::string> ResourceBundle::lookupKey(std::string_view text, bool (*accepts)(std::string_view)) const {
    if (keysByText_.empty()) {
        for (std::size_t i = 0; i < keys_.size(); ++i) keysByText_.emplace(texts_.find(keys_[i])->second, i);
    }
    std::size_t first = keys_.size();
    auto [begin, end] = keysByText_.equal_range(text);
    for (auto i = begin; i != end; ++i) {
        if (i->second < first && (!accepts || accepts(keys_[i->second]))) first = i->second;
    }
    return first < keys_.size() ? std::optional(keys_[first]) : std::nullopt;
}

void ResourceBundleZip::createLoader() { fetch(urls_[urlIndex_] + ".zip?v=" + stFileVersion()); }

void ResourceBundleZip::readFile(const std::string& bytes) {
    if (Plat::current().fSupportsNativeApplication()) {
        Unzip::extract(bytes, [this](const std::string& text) { parseStrings(text); });
        return;
    }
    auto entries = runtime::readZip(bytes, 16 << 20);
    for (const runtime::ZipEntry& entry : entries.value_or(std::vector<runtime::ZipEntry>())) parseStrings(entry.bytes);
}

}  // namespace zantalia

#include "client/core/localization/GlobalStringResources.h"

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/localization/LocaleFont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "runtime/HttpRequest.h"
#include "runtime/Xml.h"

namespace zantalia {

extern const std::string_view englishTexts;  // content/config/strings_en.properties, put in by the build

using runtime::Callback;
using runtime::make;

class GlobalBundle : public ResourceBundleZip {
public:
    explicit GlobalBundle(std::optional<std::string> version) : ResourceBundleZip(std::move(version)) {
        ResourceBundle::parseStrings(englishTexts);
        isStringsLoaded_ = false;
        addEventListener("complete", {this, [] { GlobalStringResources::onTexts(); }}, false, 1);
        addEventListener("error", {this, [] { GlobalStringResources::onFailure(); }}, false, 1);
    }
    // English shows where the other language has a gap, never the language before.
    void parseStrings(std::string_view content) override {
        if (textsOf_ != locale()) ResourceBundle::parseStrings(englishTexts);
        textsOf_ = locale();
        ResourceBundle::parseStrings(content);
    }
    void languagesLoaded();
    void retry(double delay) {
        Delayer::call(delay, {this, [this, url = url_, code = code_] {
                                  if (url == url_ && code == code_ && fSearching_) getBundle(url_, code_);
                              }});
    }

    std::string url_;
    std::optional<std::string> code_;
    std::string textsOf_ = "en";
    std::optional<std::string> version_;
    bool fSearching_ = false;  // repeated tries included
    bool fTexts_ = false;      // there, or given up
    int failures_ = 0;
    std::vector<Callback<void()>> waiting_;
    Ref<runtime::HttpRequest> languagesRequest_;
    bool fLanguages_ = false;  // read, or failed
    std::vector<std::string> available_{"en"}, translate_;
};

static std::optional<std::string>& versionOverride() {
    static std::optional<std::string> version;
    return version;
}

static Ref<ResourceBundle>& globalBundleSlot() {
    static Ref<ResourceBundle> bundle;
    return bundle;
}

static GlobalBundle& globalBundle() { return static_cast<GlobalBundle&>(*GlobalStringResources::bundleGlobal()); }

const Ref<ResourceBundle>& GlobalStringResources::bundleGlobal() {
    Ref<ResourceBundle>& slot = globalBundleSlot();
    if (!slot) slot = make<GlobalBundle>(versionOverride());
    return slot;
}

Ref<ResourceBundle> GlobalStringResources::init(std::optional<std::string> url, std::optional<std::string> locale) {
    GlobalBundle& bundle = globalBundle();
    std::string address = url.value_or(Interface::cdnPathOffset() + "config/strings");
    if (bundle.fSearching_ && bundle.url_ == address && bundle.code_ == locale) return &bundle;
    bundle.url_ = address;
    bundle.code_ = locale;
    bundle.fSearching_ = true;
    bundle.fTexts_ = false;
    bundle.failures_ = 0;
    bundle.getBundle(address, locale);
    return &bundle;
}

void GlobalStringResources::onTexts() {
    GlobalBundle& bundle = globalBundle();
    bundle.fSearching_ = false;
    bundle.fTexts_ = true;
    StringUtils::readThousandsSeparator();
    LocaleTextField::refreshAll();
    LocaleFont::ensureFontsLoaded(bundle.locale(), {&bundle, [] { loadLanguages(); }});
    for (const auto& callback : std::exchange(bundle.waiting_, {})) callback();
}

void GlobalStringResources::onFailure() {
    GlobalBundle& bundle = globalBundle();
    // Nobody waits for a server that doesn't answer: the program's own texts serve until it does.
    if (bundle.failures_++ == 0) {
        Output::warn("No texts could be loaded: the program's own serve");
        onTexts();
    }
    if (bundle.failures_ <= 3) bundle.retry(1000 << bundle.failures_);
}

void GlobalStringResources::loadLanguages() {
    GlobalBundle& bundle = globalBundle();
    if (bundle.fLanguages_ || bundle.languagesRequest_) return;
    std::string address = URLHelper::urlWithVersion(Interface::cdnPathOffset() + "config/languages.xml");
    bundle.languagesRequest_ = make<runtime::HttpRequest>(address);
    for (const char* end : {"complete", "ioError", "securityError"}) {
        bundle.languagesRequest_->listen(end, &bundle, &GlobalBundle::languagesLoaded);
    }
    bundle.languagesRequest_->start();
}

void GlobalBundle::languagesLoaded() {
    fLanguages_ = true;
    runtime::Xml list = runtime::Xml::parse(languagesRequest_->isComplete() ? languagesRequest_->text() : "");
    languagesRequest_ = nullptr;
    if (!list) {
        Output::warn("The languages list cannot be read");
        return;
    }
    available_.clear();
    std::vector<std::string> seen;
    for (runtime::Xml language : list.children()) {
        auto code = validLocale(language["locale"]);
        if (!code || std::find(seen.begin(), seen.end(), *code) != seen.end()) continue;
        seen.push_back(*code);
        std::vector<std::string> platforms = HelperString::split(language["platforms"], ' ');
        std::string own = std::to_string(Plat::current().id());
        if (language.has("platforms") && std::find(platforms.begin(), platforms.end(), own) == platforms.end())
            continue;
        if (language["ui"] == "true") available_.push_back(*code);
        if (language["translate"] == "true") translate_.push_back(*code);
    }
    if (available_.empty()) available_.push_back("en");
    dispatchEvent(Event("languages"));
}

bool GlobalStringResources::isInitialized() { return globalBundle().fTexts_ && globalBundle().fLanguages_; }

void GlobalStringResources::ensureStringsAndFontsLoaded(const Callback<void()>& callback) {
    GlobalBundle& bundle = globalBundle();
    LocaleFont::ensureFontsLoaded(getLocale(), {&bundle, [&bundle, callback] {
                                                    if (bundle.fTexts_) {
                                                        callback();
                                                    } else {
                                                        bundle.waiting_.push_back(callback);
                                                    }
                                                }});
}

std::string GlobalStringResources::getString(std::string_view key, const std::vector<std::string>& values) {
    return bundleGlobal()->getString(key, values);
}

int GlobalStringResources::countStrings(const std::string& key, std::string_view told, int first) {
    if (!bundleGlobal()->hasKey(told)) return bundleGlobal()->countStrings(key, first);
    return int(HelperString::toWholeNumber(getString(told)).value_or(0));
}

std::string GlobalStringResources::getLocale() {
    const std::string& locale = bundleGlobal()->locale();
    return locale.empty() ? "en" : locale;
}

std::vector<std::string> GlobalStringResources::availableLocales() { return globalBundle().available_; }

std::vector<std::string> GlobalStringResources::translateLocales() { return globalBundle().translate_; }

void GlobalStringResources::setStVersionOverride(std::string version) { versionOverride() = std::move(version); }

void GlobalStringResources::reset() {
    globalBundleSlot() = nullptr;
    versionOverride().reset();
    ResourceBundle::reset();
    LocaleFont::reset();
}

}  // namespace zantalia

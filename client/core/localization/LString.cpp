#include "client/core/localization/LString.h"

#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/Placeholders.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"

namespace zantalia {

const FString FString::Empty;

std::string FString::toString() const { return localized_ ? GlobalStringResources::getString(key(), params()) : text_; }

const std::string& FString::key() const { return localized_ ? localized_->key : Empty.text_; }

std::vector<std::string> FString::params() const {
    std::vector<std::string> texts;
    if (!localized_) return texts;
    for (const FString& param : localized_->params) texts.push_back(param.toString());
    return texts;
}

std::string FString::toHtml() const {
    if (!localized_) return HelperString::escapeHtml(text_);
    ResourceBundle& bundle = *GlobalStringResources::bundleGlobal();
    if (!bundle.hasKey(localized_->key)) return HelperString::escapeHtml(localized_->key);
    std::string raw = bundle.getString(localized_->key);
    return fillPlaceholders(raw, [&](std::size_t n) -> std::optional<std::string> {
        if (n >= localized_->params.size()) return std::nullopt;
        return ResourceBundle::replaceWords(localized_->params[n].toHtml());
    });
}

int FString::length() const { return utf16Length(toString()); }

bool FString::operator==(const FString& other) const {
    if (!localized_ || !other.localized_) return !localized_ && !other.localized_ && text_ == other.text_;
    return localized_->key == other.localized_->key && localized_->params == other.localized_->params;
}

LString::LString(std::string key) { localized_ = std::make_shared<Localized>(Localized{std::move(key), {}}); }

LString::LString(std::string key, std::vector<FString> params) {
    for (const FString& param : params) {
        if (!param.isLocalized() && param.toString() == "null") {
            Output::warn("Text \"" + key + "\" has a parameter that is missing", false, true);
        }
    }
    localized_ = std::make_shared<Localized>(Localized{std::move(key), std::move(params)});
}

std::string LString::getRawString() const { return GlobalStringResources::getString(key()); }

std::string LString::locale() { return GlobalStringResources::getLocale(); }

std::string detail::numberParameter(double number) { return HelperNumber::toText(number); }

}  // namespace zantalia

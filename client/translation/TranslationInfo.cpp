#include "client/translation/TranslationInfo.h"

#include <algorithm>
#include <ranges>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/translation/TranslateUtils.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

using runtime::make;

// --- states ---

bool TranslationStatus::hasRating() const { return rating != TranslationInfo::kRatingUnknown; }

bool TranslationStatus::needsReview() const {
    return (rating == TranslationInfo::kRatingReview && numSubmissions > 0) ||
           (rating == TranslationInfo::kRatingNone && translationSource == TranslationInfo::kSourceOther);
}

bool TranslationStatus::needsTranslation() const {
    const bool fFresh =
        translationSource == TranslationInfo::kSourceSeed || translationSource == TranslationInfo::kSourceUnknown;
    return rating == TranslationInfo::kRatingRejected || (rating == TranslationInfo::kRatingNone && fFresh);
}

bool TranslationStatus::isTranslated() const {
    const bool fInUse =
        translationSource == TranslationInfo::kSourceProd || translationSource == TranslationInfo::kSourcePlaytest;
    return rating == TranslationInfo::kRatingBest || (rating == TranslationInfo::kRatingNone && fInUse);
}

TranslateFlags TranslateFlags::of(std::string_view locale) {
    static constexpr std::string_view kAll[] = {"tr", "pl", "ro", "pt", "fr", "de", "es", "ru", "el", "lv", "ar"};
    const bool fAll = std::ranges::find(kAll, locale) != std::end(kAll);
    return {fAll, fAll, fAll};
}

// --- the model ---

static Ref<TranslationInfo>& currentInfo() {
    static Ref<TranslationInfo> instance_;
    return instance_;
}

Ref<TranslationInfo> TranslationInfo::init(const std::string& locale) {
    Output::trace("translationInfo init " + locale);
    return currentInfo() = make<TranslationInfo>(locale);
}

TranslationInfo* TranslationInfo::getInstance() { return currentInfo().get(); }

void TranslationInfo::forget() { currentInfo() = nullptr; }

TranslationInfo::TranslationInfo(const std::string& locale)
    : localeTranslate_(lowerCase(locale)), flags_(TranslateFlags::of(localeTranslate_)) {
    Output::trace(
        "translation of names " + std::to_string(flags_.fItemNames) + ", descriptions " +
        std::to_string(flags_.fItemDescriptions) + ", reserved words " + std::to_string(flags_.fReservedWords));
    const char* own = Kworld::current().translateOverrides() ? "config/overrides_strings" : "config/strings";
    getBundle(Interface::cdnPathOffset() + own, "en");
}

void TranslationInfo::parseStrings(std::string_view content) {
    ResourceBundleMovie::parseStrings(content);
    markExceptions();
    for (const std::string& key : getKeys()) states_.try_emplace(key);
    collectWords();
    if (localeTranslate_.empty()) return;
    loadSeeds();
    localeStrings_ = make<ResourceBundleMovie>();
    localeStrings_->getBundle(Interface::cdnPathOffset() + "config/strings", localeTranslate_);
}

// Two names of games are also plain words, where it isn't the game that is meant.
void TranslationInfo::markExceptions() {
    struct Exception {
        const char* word;
        std::vector<std::string_view> keys;
    };
    static const Exception kExceptions[] = {
        {"Garage", {"condo", "store", "whatsnew"}}, {"Beach", {"contests", "whatsnew"}}};
    ResourceBundle& shown = *GlobalStringResources::bundleGlobal();
    const auto marked = [](std::string text, const char* word) {
        const std::size_t at = text.find(word);
        const bool fMarked = at != text.npos && at > 0 && text[at - 1] == kExceptionMark;
        return at == text.npos || fMarked ? text : text.insert(at, 1, kExceptionMark);
    };
    for (const Exception& exception : kExceptions) {
        for (const std::string& key : std::vector(getKeys())) {
            const bool fPlain = std::ranges::any_of(
                exception.keys, [&](std::string_view part) { return key.find(part) != std::string::npos; });
            const std::string text = fPlain ? ResourceBundle::getString(key) : "";
            if (text.find(exception.word) == text.npos) continue;
            update(key, marked(text, exception.word));
            if (shown.hasKey(key)) shown.update(key, marked(shown.getString(key), exception.word));
        }
    }
}

void TranslationInfo::collectWords() {
    for (const std::string& key : getKeys()) {
        const std::string text = ResourceBundle::getString(key);
        if (text.empty()) continue;
        if (isReserved(key)) reservedWords_.insert(text);
        if (!key.starts_with("game.name")) continue;
        gameNames_.insert(text);
        if (text == "Red" || text == "Blast") continue;
        std::string sentence = text;
        if (text.find(' ') != text.npos) {
            std::size_t first = 0;
            nextCharacter(text, first);
            sentence = capitals(text.substr(0, first)) + lowerCase(text.substr(first));
        }
        reservedWords_.insert({text, capitals(text), sentence});
        if (const std::size_t at = sentence.find('&'); at != sentence.npos) {
            reservedWords_.insert(sentence.replace(at, 1, "and"));
        }
    }
}

void TranslationInfo::loadSeeds() {
    const std::string address = Interface::cdnPathOffset() + "config/translation_" + localeTranslate_ + ".properties";
    seeds_ = make<runtime::HttpRequest>(address + "?v=" + stFileVersion());
    seeds_->listen("complete", this, &TranslationInfo::onSeeds);
    for (const char* failed : {"ioError", "securityError"}) {
        seeds_->listen(failed, this, [address] { Output::trace("failed to load " + address); });
    }
    seeds_->start();
}

void TranslationInfo::onSeeds() {
    for (const std::string& line : HelperString::split(seeds_->text(), '\n')) {
        const std::size_t equals = line.find('=');
        if (equals == 0 || equals == line.npos) continue;
        const std::string key = HelperString::trim(line.substr(0, equals));
        const int source = std::atoi(HelperString::trim(line.substr(equals + 1)).c_str());
        TranslationStatus* status = key.starts_with('#') ? nullptr : find(key);
        if (status && source > 0) status->translationSource = source;
    }
}

// --- texts ---

std::optional<std::string> TranslationInfo::getEnglishString(const std::string& key, const Values& values) const {
    if (!hasKey(key)) return std::nullopt;
    return TranslateUtils::insertParameters(ResourceBundle::getString(key), values);
}

std::optional<std::string> TranslationInfo::getTranslatedString(const std::string& key, const Values& values) const {
    if (!localeStrings_ || !localeStrings_->hasKey(key)) return std::nullopt;
    const std::string text = localeStrings_->getString(key);
    if (text == getEnglishString(key)) return std::nullopt;
    return TranslateUtils::insertParameters(text, values);
}

void TranslationInfo::updateTranslation(const std::string& key, const std::string& text) {
    if (localeStrings_) localeStrings_->update(key, text);
}

std::string TranslationInfo::getAcceptedTranslation(const std::string& key, const Values& values) const {
    const TranslationStatus& status = statusOf(key);
    if (!status.acceptedTranslation.empty()) {
        return TranslateUtils::insertParameters(status.acceptedTranslation, values);
    }
    const bool fInUse = status.rating == kRatingNone && status.isTranslated();
    return fInUse ? getTranslatedString(key, values).value_or("") : "";
}

void TranslationInfo::setAcceptedTranslation(const std::string& key, const std::string& text) {
    if (TranslationStatus* status = find(TranslateUtils::getKey(key))) status->acceptedTranslation = text;
}

// --- states by key ---

const TranslationStatus& TranslationInfo::statusOf(const std::string& key) const {
    static const TranslationStatus kNone;
    const auto found = states_.find(key);
    return found == states_.end() ? kNone : found->second;
}

TranslationStatus* TranslationInfo::find(const std::string& key) {
    const auto found = states_.find(key);
    return found == states_.end() ? nullptr : &found->second;
}

void TranslationInfo::take(const TranslationStates& states) {
    for (const TranslationState& state : states.texts | std::views::reverse) {
        TranslationStatus* status = find(state.key);
        if (!status) {
            Output::trace("invalid key " + state.key);
            continue;
        }
        status->translationSource = kSourceDatabase;
        status->rating = state.rating;
        status->numSubmissions = int(state.proposals.to64());
    }
}

void TranslationInfo::setRating(const std::string& key, int rating) {
    if (TranslationStatus* status = find(key)) status->rating = rating;
}

void TranslationInfo::incrementSubmissionCount(const std::string& key) {
    TranslationStatus* status = find(key);
    if (!status) return;
    ++status->numSubmissions;
    if (status->rating < kRatingReview) status->rating = kRatingReview;
}

std::string TranslationInfo::getTranslationSource(const std::string& key) const {
    switch (statusOf(key).translationSource) {
        case kSourceSeed:
            return "seed";
        case kSourceOther:
            return "offline";
        case kSourcePlaytest:
            return "playtest";
        case kSourceProd:
            return "prod";
        case kSourceDatabase:
            return "database";
        default:
            return "unknown";
    }
}

// --- rules ---

bool TranslationInfo::canTranslate(const std::string& key) const {
    if (!states_.contains(key)) return false;
    if (!flags_.fItemDescriptions && key.starts_with("item")) return false;
    if (!flags_.fItemNames && TranslateUtils::isItemNameKey(key)) return false;
    const std::string english = ResourceBundle::getString(key);
    if (key.starts_with("game.name") || english.empty() || english == "{0}" || TranslateUtils::isDigits(english)) {
        return false;
    }
    if (key.starts_with("sideshow.select")) return false;  // by these words the servers know the theatres
    if (isReserved(key)) return false;
    return flags_.fReservedWords || !reservedWords_.contains(english) ||
           statusOf(key).translationSource != kSourceUnknown;
}

int TranslationInfo::getTranslateableStringCount() const {
    return int(std::ranges::count_if(getKeys(), [this](const std::string& key) { return canTranslate(key); }));
}

}  // namespace zantalia

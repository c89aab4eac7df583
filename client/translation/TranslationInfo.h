#pragma once
#include <set>

#include "client/core/localization/ResourceBundle.h"
#include "client/translation/TranslationMessages.h"

namespace zantalia {

// How far a text is translated.
struct TranslationStatus {
    int rating = -3;
    int numSubmissions = 0;
    std::string acceptedTranslation;
    int translationSource = 0;

    bool hasRating() const;
    bool needsReview() const;
    bool needsTranslation() const;
    bool isTranslated() const;
};

// What people who write a language may translate.
struct TranslateFlags {
    bool fItemNames = false, fItemDescriptions = false, fReservedWords = false;
    static TranslateFlags of(std::string_view locale);
};

// The English texts, how far each is translated into one language, and the words that stay as they are. Keys are those
// that TranslateUtils::getKey gives. What is asked of a key that is missing is false, none or 0.
class TranslationInfo : public ResourceBundleMovie {
public:
    enum Rating { kRatingUnknown = -3, kRatingNone = -2, kRatingRejected = -1, kRatingReview = 0, kRatingBest = 100 };
    enum Source {
        kSourceUnknown = 0,
        kSourceSeed = 1,
        kSourceOther = 2,
        kSourcePlaytest = 3,
        kSourceProd = 4,
        kSourceDatabase = 10
    };
    // Before a word: here it is none of the reserved ones. Texts show nothing for it.
    static constexpr char kExceptionMark = 27;
    using Values = std::vector<std::string>;
    using Words = std::set<std::string, std::less<>>;

    // Takes the place of the model before, with all that it knew.
    static Ref<TranslationInfo> init(const std::string& locale);
    static TranslationInfo* getInstance();
    static void forget();

    explicit TranslationInfo(const std::string& locale);
    void parseStrings(std::string_view content) override;

    // --- texts ---
    std::optional<std::string> getEnglishString(const std::string& key, const Values& values = {}) const;
    std::optional<std::string> getString(const std::string& key, const Values& values = {}) const {
        return getEnglishString(key, values);
    }
    // In use in the language. English that fills a gap is none.
    std::optional<std::string> getTranslatedString(const std::string& key, const Values& values = {}) const;
    void updateTranslation(const std::string& key, const std::string& text);
    std::string getAcceptedTranslation(const std::string& key, const Values& values = {}) const;
    void setAcceptedTranslation(const std::string& key, const std::string& text);  // empty: none

    // --- states ---
    void take(const TranslationStates& states);
    void setRating(const std::string& key, int rating);
    void incrementSubmissionCount(const std::string& key);
    bool hasStatus(const std::string& key) const { return statusOf(key).hasRating(); }
    bool needsReview(const std::string& key) const { return statusOf(key).needsReview(); }
    bool needsTranslation(const std::string& key) const { return hasKey(key) && statusOf(key).needsTranslation(); }
    bool isTranslated(const std::string& key) const { return statusOf(key).isTranslated(); }
    bool isRejected(const std::string& key) const { return statusOf(key).rating == kRatingRejected; }
    std::string getTranslationSource(const std::string& key) const;

    // --- rules ---
    bool canTranslate(const std::string& key) const;
    static bool isReserved(std::string_view key) { return key.starts_with("reserved."); }
    const Words& getReservedWords() const { return reservedWords_; }
    const Words& getGameNames() const { return gameNames_; }
    bool canTranslateItemNames() const { return flags_.fItemNames; }
    bool canTranslateItemDescriptions() const { return flags_.fItemDescriptions; }
    bool canTranslateReservedWords() const { return flags_.fReservedWords; }
    int getStringCount() const { return int(getKeys().size()); }
    int getTranslateableStringCount() const;

private:
    const TranslationStatus& statusOf(const std::string& key) const;
    TranslationStatus* find(const std::string& key);
    void markExceptions();
    void collectWords();
    void loadSeeds();
    void onSeeds();

    std::string localeTranslate_;
    Ref<ResourceBundleMovie> localeStrings_;
    TranslateFlags flags_;
    Words reservedWords_, gameNames_;
    std::unordered_map<std::string, TranslationStatus> states_;
    Ref<runtime::HttpRequest> seeds_;
};

}  // namespace zantalia

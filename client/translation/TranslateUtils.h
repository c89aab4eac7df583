#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "client/protocol/Sreq.h"
#include "client/translation/TranslationMessages.h"
#include "runtime/Ref.h"

namespace runtime {
class DisplayObject;
class TextField;
}  // namespace runtime

namespace zantalia {

class LocaleTextField;

// The rules for translated texts, and how they travel. "Values" are those of a text's placeholders.
class TranslateUtils {
public:
    using Values = std::vector<std::string>;
    using TextField = runtime::TextField;
    static constexpr int kMaxLength = kLongestTranslation;  // of a text, and of a piece of it
    static constexpr std::uint32_t kColorParameter = 0xCC00CC, kColorHtml = 0x0000FF, kColorReserved = 0xFF0000;
    static constexpr char kDoNotColor[] = "do_not_color";  // name of what colouring and updateKey pass by

    // --- keys ---
    // The form in which the model has them: in a world with texts of its own, with that world's prefix.
    static std::string getKey(const std::string& key);
    static bool isKeyPrefixed(std::string_view key);
    static std::string makePartKey(const std::string& key, int part);  // from 2
    static std::string getBaseKeyFromKey(const std::string& key);
    static int getPartFromKey(const std::string& key);  // 0 for none

    // --- messages ---
    using Proposals = SreqAsk<ProposalList>::Function;
    static void requestTranslation(const std::string& key, const std::string& locale, Proposals proposals);
    static void submitTranslation(const std::string& key, const std::string& text, int rating,
                                  const std::string& locale, int maxLength = 0, int actualLength = 0);
    static std::vector<std::string> piecesOf(const std::string& escaped);
    // Characters above 255 as "\u" and four digits.
    static std::string escapeUnicodeChars(std::string_view text);
    static std::string UnescapeUnicodeChars(std::string_view text);
    static bool isTranslationTooLong(std::string_view translation);  // says so, too

    // --- placeholders and markup ---
    static std::string insertParameters(std::string text, const Values& values);
    static std::vector<std::size_t> placesOf(std::string_view text, const Values& values, std::size_t start = 0);
    static std::string removeParameters(std::string text, const Values& values);
    static bool validateParameters(std::string_view text, const Values& values);
    static bool validateHtml(std::string_view text, std::string_view reference);
    static bool containsHtmlTags(std::string_view text);

    // --- what stays as it is ---
    static bool isReservedWord(std::string_view text);
    // Every reserved word of the English text is in the translation; says which one is missing.
    static bool isLegalTranslation(std::string_view english, std::string_view translation);
    static bool isGameName(std::string_view text);
    static bool isItemName(std::string_view text);
    static bool isItemNameKey(std::string_view key);
    static bool isNumber(std::string_view text);
    static bool isDigits(std::string_view text);

    // --- capitals ---
    static bool isCapitalized(std::string_view text);
    static bool isCapitalizedAll(std::string_view text);
    static std::string capitalize(std::string_view text, bool fAllLetters = false);

    // --- texts on the screen ---
    static void resetTextColor(TextField& field);
    static void colorParameters(TextField& field, const Values& values, std::size_t start = 0);
    static void colorHtml(TextField& field, std::size_t start = 0);
    static void colorReservedWords(TextField& field);
    static bool isPassedBy(const runtime::DisplayObject& object);  // it, not what it is in
    static void visitAllTextFields(runtime::DisplayObject* object, const std::function<void(TextField&)>& visit);
    static void showAgain(LocaleTextField& field);
    // The new text shows at once wherever the key does.
    static void updateKey(const std::string& key, const std::string& text);
    static void forgetUpdates();  // all keys say again what they said before

private:
    static void showAllAgain(const std::function<bool(const std::string& key)>& isChanged);
};

}  // namespace zantalia

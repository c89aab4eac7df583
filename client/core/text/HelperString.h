/*
 * Declares a set of static text functions, so they need no instance and no order of calls. They
 * take views and return strings of their own, so a result does not depend on the lifetime of the
 * text passed in; the map list functions differ and return references into the caller's map.
 * Searches report a missing match as -1, and number readers return an empty optional. StringUtils
 * derives from this class to add locale-dependent number forms.
 */
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zantalia {

// A duration reduced to one unit, ready for display: the count is already rounded down, and the
// key is chosen to agree with it in number.
struct TimeRemaining {
    double dDuration = 0;
    std::string durationUnits;  // key of the unit's text
};

// Text operations that follow no locale.
class HelperString {
public:
    static std::string trimLeft(std::string_view s);
    static std::string trimRight(std::string_view s);
    // Removes only the five ASCII characters of isWhitespaceChar; the two one-sided functions
    // above know the spaces of all scripts.
    static std::string trim(std::string_view st);
    static bool isWhitespaceChar(char32_t c);
    static std::string removeDotsFromPath(std::string_view path);
    static std::string addEllipses(std::string_view st, int cchar);
    static std::string padLeft(std::string_view o, int desiredLength, std::string_view pad = "0");
    static std::string padLeft(std::int64_t o, int desiredLength, std::string_view pad = "0") {
        // The minus sign is part of the padded text and counts towards the length, so -5 padded to
        // 3 gives "0-5".
        return padLeft(std::to_string(o), desiredLength, pad);
    }
    static std::string getRankString(int rank);
    // Tests for emptiness only: a text of spaces has a value.
    static bool stringHasValue(std::string_view s) { return !s.empty(); }

    // Byte offset of the address that would be linked, or -1 when there is none.
    static int findURL(std::string_view s);
    static std::string insertLink(std::string_view s, int start, int end, std::string_view url,
                                  std::string_view target = "_blank", std::uint32_t color = 255);
    // Links one address at most; text without one comes back unchanged.
    static std::string makeURLLink(std::string_view s, std::uint32_t color = 255);
    static std::string escapeHtml(std::string_view text);

    static bool isValidUserName(std::string_view s);
    static std::string makeAlphanumeric(std::string_view st);
    static bool isEmailValid(std::string_view email);
    static bool isEmailListValid(std::string_view emailList, bool fCommaSeparatedList);
    static bool isDigits(std::string_view s);

    static std::string chatFormatToHtml(std::string_view s);
    static std::string removeLinefeeds(std::string_view st, int cLinefeedsToAllow = 0,
                                       std::string_view characterToReplaceWith = {});
    static std::string removeCharacters(std::string_view st, char chToRemove, int cCharactersToAllow = 0,
                                        std::string_view characterToReplaceWith = {});
    // Puts in a comma whatever the locale; StringUtils::formatInteger uses the locale's separator.
    static std::string AddCommasToNumber(std::string_view number);
    // Digits in groups of three.
    static std::string groupDigits(std::string_view digits, std::string_view separator);

    using MapList = std::map<std::string, std::vector<std::string>, std::less<>>;
    static std::vector<std::string>& addToMapList(MapList& mpkey_rgst, const std::string& key, std::string value);
    static std::vector<std::string>& getMapList(MapList& mpkey_rgst, const std::string& key);

    static TimeRemaining convertMillisecondsToTimeRemaining(double milliseconds);

    static std::string getURLServerNameWithPort(std::string_view url);
    static std::string getURLServerName(std::string_view url);
    static std::uint32_t getURLPort(std::string_view url);

    // Position of the count-th occurrence, -1 without one.
    static int nIndexOf(std::string_view toSearch, std::string_view toSearchFor, int ichStart, int count,
                        bool fForward);

    // Join with the same separator restores the original text, because empty pieces are kept.
    static std::vector<std::string> split(std::string_view text, char separator);
    static std::string join(const std::vector<std::string>& texts, std::string_view separator);
    static std::string replaceAll(std::string text, std::string_view search, std::string_view replacement);
    // The number that the whole text says, white space around it aside.
    static std::optional<double> toNumber(std::string_view text);
    // Empty for text with anything besides the number, unlike Parsing::leadingInteger, which
    // ignores what follows.
    static std::optional<std::int64_t> toWholeNumber(std::string_view text);
};

}  // namespace zantalia

/*
 * Implements text work that needs no state between calls: trimming, paths, links and HTML
 * escaping, checks of names and e-mail addresses, URL parts, digit grouping, durations and strict
 * number reading. Larger functions are built from smaller ones, with split, trim and the ASCII
 * tests underneath. A link passes from findURL through makeURLLink to insertLink, and a port from
 * hostStart through portMark to toWholeNumber. Positions are byte offsets into the text, and the
 * tests for white space of all scripts step through it with nextCharacter, which moves the offset
 * past the character it reads.
 */
#include "client/core/text/HelperString.h"

#include "client/core/text/Utf.h"
#include "runtime/NumberText.h"

namespace zantalia {

namespace {

// Plain range tests accept ASCII alone, so each byte of a multi-byte UTF-8 character fails here
// and in the tests built on this one.
bool isAsciiLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isAsciiDigit(char c) { return c >= '0' && c <= '9'; }
bool isWordChar(char c) { return isAsciiLetter(c) || isAsciiDigit(c) || c == '_'; }

// White space of all scripts.
bool isAnySpace(char32_t c) {
    // A wider set than isWhitespaceChar: it also takes form feed, the no-break spaces and U+FEFF.
    // It needs a decoded character, not a byte.
    return (c >= 9 && c <= 13) || c == 32 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) || c == 0x2028 ||
           c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000 || c == 0xFEFF;
}

// Returns the first index at or after i whose byte fails the test, or the size of s when none
// does. A result equal to i means an empty run.
std::size_t skipWhile(std::string_view s, std::size_t i, bool (*test)(char)) {
    while (i < s.size() && test(s[i])) ++i;
    return i;
}

bool isHostChar(char c) { return isWordChar(c) || c == '-'; }

// The end of `count` runs of host characters joined by dots, or npos.
std::size_t hostGroups(std::string_view s, std::size_t i, int count) {
    // With count 2, "a.b.com" gives 3: the run "a", a dot, then the run "b". Text after the last
    // run is left for the caller to judge.
    for (int group = 0; group < count; ++group) {
        // The index moves past the dot within the test itself, so the next run starts right behind
        // it.
        if (group > 0 && (i >= s.size() || s[i++] != '.')) return std::string_view::npos;
        std::size_t end = skipWhile(s, i, isHostChar);
        // An empty run fails the whole match, which rules out "a..b" and a leading dot.
        if (end == i) return std::string_view::npos;
        i = end;
    }
    return i;
}

bool isFullAddress(std::string_view lower, std::size_t i) {
    for (std::string_view scheme : {"ftp://", "http://", "https://"}) {
        if (lower.substr(i).starts_with(scheme)) return hostGroups(lower, i + scheme.size(), 3) != std::string::npos;
    }
    return false;
}

bool isWwwAddress(std::string_view lower, std::size_t i) {
    return lower.substr(i).starts_with("www.") && hostGroups(lower, i + 4, 2) != std::string::npos;
}

bool isBareAddress(std::string_view lower, std::size_t i) {
    std::size_t end = hostGroups(lower, i, 2);
    // The two runs must be followed by another dot, since the domain ending is checked separately
    // below.
    if (end == std::string_view::npos || end >= lower.size() || lower[end] != '.') return false;
    std::string_view rest = lower.substr(end + 1);
    for (std::string_view domain : {"com", "net", "edu", "org", "gov", "mil"}) {
        if (!rest.starts_with(domain)) continue;
        std::size_t next = end + 1 + domain.size();
        // The ending has to be complete: "a.b.com" and "a.b.com/x" match, while "a.b.community"
        // fails because an "m" follows "com". No ending in the list is the start of another, so
        // the first that fits can decide.
        if (next == lower.size() || lower[next] == '/') return true;
        return isAnySpace(nextCharacter(lower, next));
    }
    return false;
}

std::size_t hostStart(std::string_view url) {
    std::size_t slash = url.find('/');
    return slash == std::string_view::npos ? url.size() : std::min(url.size(), slash + 2);
}

std::size_t portMark(std::string_view host) {
    // An IPv6 host has colons inside its brackets, so the search starts at the closing one:
    // "[::1]:80" gives 5. If that bracket is absent, the search covers the whole host. The result
    // is npos when there is no port.
    std::size_t bracket = host.starts_with('[') ? host.find(']') : 0;
    return host.find(':', bracket == std::string_view::npos ? 0 : bracket);
}

}  // namespace

std::string HelperString::trimLeft(std::string_view s) {
    std::size_t start = 0;
    // The start moves only after a character has proved to be white space, so it stays at the
    // first byte of the first other character.
    for (std::size_t i = 0; i < s.size() && isAnySpace(nextCharacter(s, i));) start = i;
    return std::string(s.substr(start));
}

std::string HelperString::trimRight(std::string_view s) {
    std::size_t end = 0;
    // Walks forward because characters vary in byte length; end remembers the offset just behind
    // the last character that is not white space. Text made only of white space leaves it at 0 and
    // gives an empty string.
    for (std::size_t i = 0; i < s.size();) {
        if (!isAnySpace(nextCharacter(s, i))) end = i;
    }
    return std::string(s.substr(0, end));
}

// Works byte by byte with the short list of isWhitespaceChar, so no-break spaces stay, unlike in
// trimLeft and trimRight. The five codes are all ASCII and cannot occur inside a multi-byte
// character.
std::string HelperString::trim(std::string_view st) {
    while (!st.empty() && isWhitespaceChar((unsigned char)st.front())) st.remove_prefix(1);
    while (!st.empty() && isWhitespaceChar((unsigned char)st.back())) st.remove_suffix(1);
    return std::string(st);
}

bool HelperString::isWhitespaceChar(char32_t c) { return c == 32 || c == 13 || c == 9 || c == 10 || c == 11; }

std::string HelperString::removeDotsFromPath(std::string_view path) {
    std::vector<std::string> kept;
    for (std::string& segment : split(path, '/')) {
        if (segment == ".") continue;
        // A ".." removes the segment before it, unless that is itself an unresolved ".." or the
        // empty one before a leading slash. So "a/./b/../c" becomes "a/c", "a/../../b" becomes
        // "../b", and "/../a" stays as it is.
        if (segment == ".." && !kept.empty() && kept.back() != ".." && !kept.back().empty()) {
            kept.pop_back();
        } else {
            kept.push_back(std::move(segment));
        }
    }
    return join(kept, "/");
}

std::string HelperString::addEllipses(std::string_view st, int cchar) {
    // The limit counts UTF-16 units, not bytes. The three dots come on top of it, so a shortened
    // text is longer than cchar by up to three.
    if (utf16Length(st) <= cchar) return std::string(st);
    return std::string(utf16Prefix(st, cchar)) + "...";
}

std::string HelperString::padLeft(std::string_view o, int desiredLength, std::string_view pad) {
    std::string padded(o);
    int length = utf16Length(o), step = utf16Length(pad);
    // Whole pads are added until the length is reached, so a pad of several units can overshoot:
    // "xyz" padded to 4 with "ab" becomes "abxyz". An empty pad has step 0 and must end the loop
    // at once, or it would never finish.
    for (; step > 0 && length < desiredLength; length += step) padded.insert(0, pad);
    return padded;
}

std::string HelperString::getRankString(int rank) {
    int last = rank % 10;
    // The tens digit decides before the last digit does: 11 and 112 take "th", while 21 and 121
    // take "st".
    bool fTeen = rank > 10 && rank / 10 % 10 == 1;
    const char* ending = fTeen ? "th" : last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
    return std::to_string(rank) + ending;
}

int HelperString::findURL(std::string_view s) {
    std::string lower = lowerCase(s);
    for (auto isAddress : {isFullAddress, isWwwAddress, isBareAddress}) {
        for (std::size_t i = 0; i < lower.size(); ++i) {
            // Only a run's first character needs a try: the later ones match only when it does.
            if (isAddress == isBareAddress && i > 0 && isHostChar(lower[i - 1]) && isHostChar(lower[i])) continue;
            if (isAddress(lower, i)) return int(i);
        }
    }
    return -1;
}

// The offsets are in bytes, with end just behind the linked text. The text of s between them stays
// the visible part, while url goes only into the href.
std::string HelperString::insertLink(std::string_view s, int start, int end, std::string_view url,
                                     std::string_view target, std::uint32_t color) {
    // A 32-bit colour takes at most eight hex digits, so the buffer has room for them and the
    // terminator.
    char hex[16];
    std::snprintf(hex, sizeof(hex), "%x", color);
    std::string link = std::string("<font color=\"#") + hex + "\"><a href=\"" + escapeHtml(url) + "\" target=\"" +
                       std::string(target) + "\"><u>" + std::string(s.substr(start, end - start)) + "</u></a></font>";
    return std::string(s.substr(0, start)) + link + std::string(s.substr(end));
}

std::string HelperString::makeURLLink(std::string_view s, std::uint32_t color) {
    int start = findURL(s);
    if (start < 0) return std::string(s);
    std::size_t end = start;
    // The link runs to the next white space of any script or to the end of the text, so a path or
    // query behind the host is part of it.
    for (std::size_t i = start; i < s.size() && !isAnySpace(nextCharacter(s, i));) end = i;
    std::string url(s.substr(start, end - start));
    if (url.find("://") == std::string::npos) url.insert(0, "http://");
    return insertLink(s, start, int(end), url, "_blank", color);
}

// Reads the input once and writes to a second string, so the ampersands it adds are not escaped
// again. Single quotes pass unchanged: an attribute that holds the result must stand in double
// quotes, as in insertLink.
std::string HelperString::escapeHtml(std::string_view text) {
    std::string escaped;
    for (char c : text) {
        switch (c) {
            case '&':
                escaped += "&amp;";
                break;
            case '<':
                escaped += "&lt;";
                break;
            case '>':
                escaped += "&gt;";
                break;
            case '"':
                escaped += "&quot;";
                break;
            default:
                escaped += c;
        }
    }
    return escaped;
}

bool HelperString::isValidUserName(std::string_view s) {
    int spaces = 0;
    for (char c : s) {
        if (c == ' ') {
            ++spaces;
        } else if (!isAsciiLetter(c) && !isAsciiDigit(c)) {
            return false;
        }
    }
    // Every character accepted above is one byte, so the size is also the number of characters.
    // Spaces count towards the 2 to 16.
    return s.size() >= 2 && s.size() <= 16 && spaces <= 2;
}

std::string HelperString::makeAlphanumeric(std::string_view st) {
    std::string kept;
    for (char c : st) {
        if (isAsciiLetter(c) || isAsciiDigit(c) || c == ' ') kept += c;
    }
    return kept;
}

bool HelperString::isEmailValid(std::string_view email) {
    std::size_t at = email.find('@');
    // The first "@" divides the address. A second one ends up in the domain part, where the label
    // check refuses it.
    if (at == std::string_view::npos || at == 0) return false;
    for (char c : email.substr(0, at)) {
        if (!isWordChar(c) && c != '-' && c != '+' && c != '.') return false;
    }
    std::vector<std::string> labels = split(email.substr(at + 1), '.');
    if (labels.size() < 2) return false;
    for (std::size_t i = 0; i < labels.size(); ++i) {
        bool fLast = i + 1 == labels.size();
        if (labels[i].empty() || (fLast && (labels[i].size() < 2 || labels[i].size() > 7))) return false;
        for (char c : labels[i]) {
            if (!isWordChar(c) && (fLast || c != '-')) return false;
        }
    }
    return true;
}

bool HelperString::isEmailListValid(std::string_view emailList, bool fCommaSeparatedList) {
    if (!fCommaSeparatedList) return isEmailValid(emailList);
    // Split yields an empty piece for an empty list or a trailing comma, and an empty address is
    // invalid, so both make the list fail. White space around an address is allowed only in this
    // mode.
    for (const std::string& address : split(emailList, ',')) {
        if (!isEmailValid(trim(address))) return false;
    }
    return true;
}

bool HelperString::isDigits(std::string_view s) { return !s.empty() && skipWhile(s, 0, isAsciiDigit) == s.size(); }

std::string HelperString::chatFormatToHtml(std::string_view s) {
    if (s.empty()) return "";
    std::vector<std::string> parts = split(s, ',');
    // Missing fields become empty strings, so the four indexes read below exist even for a format
    // that is only a font name.
    parts.resize(std::max<std::size_t>(parts.size(), 4));
    const char* style = parts[3] == "italic" ? "<i></b>" : parts[3] == "bold" ? "</i><b>" : "</i></b>";
    return "<font face=\"" + escapeHtml(parts[0]) + "\" size=\"" + escapeHtml(parts[1]) + "\" color=\"#" +
           escapeHtml(parts[2]) + "\">" + style;
}

std::string HelperString::removeLinefeeds(std::string_view st, int cLinefeedsToAllow,
                                          std::string_view characterToReplaceWith) {
    // Carriage returns and line feeds have separate allowances, so an allowance of 1 keeps one of
    // each. With a replacement text and no allowance, a "\r\n" pair yields the replacement twice.
    std::string without = removeCharacters(st, '\r', cLinefeedsToAllow, characterToReplaceWith);
    return removeCharacters(without, '\n', cLinefeedsToAllow, characterToReplaceWith);
}

std::string HelperString::removeCharacters(std::string_view st, char chToRemove, int cCharactersToAllow,
                                           std::string_view characterToReplaceWith) {
    std::string kept;
    for (char c : st) {
        if (c != chToRemove) {
            // The allowance is spent on the first occurrences in the text; those after them are
            // replaced, by nothing when the replacement is empty.
            kept += c;
        } else if (cCharactersToAllow-- > 0) {
            kept += c;
        } else {
            kept += characterToReplaceWith;
        }
    }
    return kept;
}

std::string HelperString::groupDigits(std::string_view digits, std::string_view separator) {
    std::string grouped;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        // A separator goes in wherever the digits still to come are a multiple of three: "1234567"
        // gets one before "2" and one before "5". Each byte counts as a digit, so a sign has to be
        // taken off beforehand.
        if (i > 0 && (digits.size() - i) % 3 == 0) grouped += separator;
        grouped += digits[i];
    }
    return grouped;
}

std::string HelperString::AddCommasToNumber(std::string_view number) { return groupDigits(number, ","); }

// The first value for a key creates its list. The reference points into the map and stays valid
// while other keys are added, until this entry is erased.
std::vector<std::string>& HelperString::addToMapList(MapList& mpkey_rgst, const std::string& key, std::string value) {
    std::vector<std::string>& list = mpkey_rgst[key];
    list.push_back(std::move(value));
    return list;
}

std::vector<std::string>& HelperString::getMapList(MapList& mpkey_rgst, const std::string& key) {
    // Asking for an unknown key adds an empty list under it, so the map can grow from a mere
    // lookup.
    return mpkey_rgst[key];
}

TimeRemaining HelperString::convertMillisecondsToTimeRemaining(double milliseconds) {
    // Negative durations count as 0. Each unit is rounded down from the one before, so a part of a
    // unit is dropped, not rounded up.
    double s = std::floor(std::max(milliseconds, 0.0) / 1000), m = std::floor(s / 60), h = std::floor(m / 60),
           d = std::floor(h / 24);
    auto record = [](double count, const std::string& unit) {
        // Only a count of exactly 1 takes the singular key; 0 takes the plural.
        return TimeRemaining{count, "time_remaining." + unit + (count == 1 ? "" : "s")};
    };
    // Limits are inclusive: 60000 ms gives 60 seconds, and 61000 ms gives 1 minute. The same holds
    // for 60 minutes, 24 hours and 30 days.
    if (s <= 60) return record(s, "second");
    if (m <= 60) return record(m, "minute");
    if (h <= 24) return record(h, "hour");
    if (d <= 30) return record(d, "time.day");
    // A month counts as 30 days, so 31 to 59 days give 1.
    return record(std::floor(d / 30), "time.month");
}

std::string HelperString::getURLServerNameWithPort(std::string_view url) {
    std::string_view host = url.substr(hostStart(url));
    return std::string(host.substr(0, host.find('/')));
}

std::string HelperString::getURLServerName(std::string_view url) {
    std::string host = getURLServerNameWithPort(url);
    // Without a port the mark is npos and substr returns the whole host.
    return host.substr(0, portMark(host));
}

std::uint32_t HelperString::getURLPort(std::string_view url) {
    std::string host = getURLServerNameWithPort(url);
    std::size_t mark = portMark(host);
    std::optional<std::int64_t> port;
    if (mark != std::string::npos) port = toWholeNumber(std::string_view(host).substr(mark + 1));
    // 0 stands for a missing port as well as for one that is negative or not a whole number.
    return port && *port >= 0 ? std::uint32_t(*port) : 0;
}

int HelperString::nIndexOf(std::string_view toSearch, std::string_view toSearchFor, int ichStart, int count,
                           bool fForward) {
    int found = -1;
    for (int i = 0; i < count; ++i) {
        // Steps one byte on from the last match, not past it, so matches may overlap: the second
        // "aa" in "aaa" is at 1.
        int from = i == 0 ? ichStart : fForward ? found + 1 : found - 1;
        // After a backward match at 0 the next start would be -1, which as an unsigned position
        // would make rfind search from the end again.
        if (from < 0) return -1;
        std::size_t at = fForward ? toSearch.find(toSearchFor, from) : toSearch.rfind(toSearchFor, from);
        if (at == std::string_view::npos) return -1;
        found = int(at);
    }
    return found;
}

std::vector<std::string> HelperString::split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    while (true) {
        // Empty pieces are kept, so n separators give n + 1 pieces and an empty text gives one
        // empty piece. Callers may rely on at least one element.
        std::size_t end = text.find(separator);
        pieces.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

std::string HelperString::join(const std::vector<std::string>& texts, std::string_view separator) {
    std::string joined;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        if (i > 0) joined += separator;
        joined += texts[i];
    }
    return joined;
}

std::string HelperString::replaceAll(std::string text, std::string_view search, std::string_view replacement) {
    // An empty search text would be found at each position without end, so it leaves the text
    // unchanged.
    for (std::size_t at = 0; !search.empty() && (at = text.find(search, at)) != std::string::npos;) {
        text.replace(at, search.size(), replacement);
        // Moves past the inserted text, so a replacement that contains the search text is not
        // replaced again.
        at += replacement.size();
    }
    return text;
}

// Accepts a text only if the number fills it completely once trimmed. The pointers refer to the
// trimmed copy, which must therefore outlive the parse.
template <class T>
static std::optional<T> wholeTextAs(std::string_view text) {
    std::string trimmed = HelperString::trim(text);
    const char* start = trimmed.data() + (trimmed.starts_with('+') ? 1 : 0);
    const char* end = trimmed.data() + trimmed.size();
    T value{};
    auto [stop, error] = runtime::fromChars(start, end, value);
    // A stop before the end means leftover characters, as in "12abc"; equal start and end means
    // there was nothing to read, as with "" or "+".
    if (error != std::errc() || stop != end || start == end) return std::nullopt;
    return value;
}

std::optional<double> HelperString::toNumber(std::string_view text) {
    std::optional<double> number = wholeTextAs<double>(text);
    // Infinity and NaN count as no number, so a caller that gets a value can calculate with it.
    return number && std::isfinite(*number) ? number : std::nullopt;
}

std::optional<std::int64_t> HelperString::toWholeNumber(std::string_view text) {
    return wholeTextAs<std::int64_t>(text);
}

}  // namespace zantalia

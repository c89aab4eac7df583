#include "localworld/Words.h"

#include <algorithm>
#include <array>
#include <sstream>

#include "localworld/Plan.h"
#include "runtime/Utf.h"

namespace localworld {

namespace {

constexpr std::string_view kBlanks = " \t\r\n";
constexpr int kDigitsOfANumber = 7;  // to call somebody

char plainLetter(char c) {
    constexpr std::string_view digits = "013457", letters = "oieast";
    const std::size_t digit = digits.find(c);
    return digit == digits.npos ? char(std::tolower(std::uint8_t(c))) : letters[digit];
}

// The end of the word that begins there, or the place itself. Letters of every language are part of it, and digits that
// stand for some; but not the quotes, dots and pictures that phones put beside it.
std::size_t endOfWord(std::string_view text, std::size_t begin) {
    const auto isPart = [](char32_t c) { return c < 0x80 ? std::isalnum(int(c)) != 0 : c >= 0xC0 && c < 0x2000; };
    for (std::size_t next = begin; next < text.size() && isPart(runtime::nextCharacter(text, next));) begin = next;
    return begin;
}

int digitsIn(std::string_view text) {
    return int(std::count_if(text.begin(), text.end(), [](char c) { return std::isdigit(std::uint8_t(c)); }));
}
bool isPartOfNumber(std::string_view piece) {
    return digitsIn(piece) > 0 && piece.find_first_not_of("0123456789+-/().,!?") == piece.npos;
}
bool isAddress(std::string_view piece) {
    const std::size_t at = piece.find('@');
    if (at != piece.npos && at > 0 && at + 1 < piece.size()) return true;
    if (piece.find("://") != piece.npos || piece.find("www.") != piece.npos) return true;
    constexpr std::array<std::string_view, 3> endings = {".com", ".net", ".org"};
    return std::any_of(endings.begin(), endings.end(), [&](std::string_view ending) {
        const std::size_t found = piece.find(ending), after = found + ending.size();
        return found != piece.npos && endOfWord(piece, after) == after;
    });
}

bool beginsPiece(std::string_view text, std::size_t at) {
    return at == 0 || kBlanks.find(text[at - 1]) != kBlanks.npos;
}

// The end of the address or number that begins there, or the place itself.
std::size_t endOfContact(std::string_view text, std::size_t begin) {
    const auto endOfPiece = [&](std::size_t at) { return std::min(text.find_first_of(kBlanks, at), text.size()); };
    std::size_t end = endOfPiece(begin);
    if (isAddress(text.substr(begin, end - begin))) return end;
    end = begin;
    for (std::size_t next = begin; next < text.size() && isPartOfNumber(text.substr(next, endOfPiece(next) - next));) {
        end = endOfPiece(next);
        next = std::min(text.find_first_not_of(kBlanks, end), text.size());
    }
    return digitsIn(text.substr(begin, end - begin)) >= kDigitsOfANumber ? end : begin;
}

}  // namespace

Words::Words(const std::string& content) {
    // What people write is looked up in plain letters: another line would never be found.
    readLines(content + "/refused_words.txt", [this](const std::string& line) {
        const bool fPlain =
            endOfWord(line, 0) == line.size() && std::ranges::all_of(line, [](char c) { return plainLetter(c) == c; });
        if (fPlain && !line.empty()) refused_.insert(line);
        return fPlain ? "" : "no word in small letters";
    });
}

bool Words::isRefused(std::string_view word) const {
    if (std::ranges::all_of(word, [](char c) { return std::isdigit(std::uint8_t(c)); })) return false;  // as 455 coins
    std::string plain(word);
    std::transform(plain.begin(), plain.end(), plain.begin(), plainLetter);
    if (refused_.contains(plain)) return true;
    if (!plain.ends_with('s')) return false;
    plain.pop_back();
    return refused_.contains(plain);
}

std::string Words::mark(std::string_view text, bool fForAll) const {
    std::string marked;
    bool fAny = false;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t end = fForAll && beginsPiece(text, at) ? endOfContact(text, at) : at;
        bool fRefused = end > at;
        if (!fRefused) {
            end = endOfWord(text, at);
            fRefused = end > at && isRefused(text.substr(at, end - at));
            end = std::max(end, at + 1);
        }
        const std::string part(text.substr(at, end - at));
        marked += fRefused ? "<bad>" + part + "</bad>" : part;
        fAny = fAny || fRefused;
        at = end;
    }
    return fAny ? marked : "";
}

std::string Words::starred(std::string text) const {
    for (std::size_t at = 0, end; at < text.size(); at = std::max(end, at + 1)) {
        end = endOfWord(text, at);
        if (isRefused(std::string_view(text).substr(at, end - at))) text.replace(at, end - at, end - at, '*');
    }
    return text;
}

bool Words::leadOutside(std::string_view text) {
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (beginsPiece(text, at) && endOfContact(text, at) > at) return true;
    }
    return false;
}

bool Words::holdHiddenSigns(std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t sign = runtime::nextCharacter(text, at);
        const bool fControls = sign < 0x20 || (sign >= 0x7F && sign < 0xA0);
        const bool fTurns = (sign >= 0x202A && sign <= 0x202E) || (sign >= 0x2066 && sign <= 0x2069);
        if (fControls || fTurns || sign == 0x200B) return true;
    }
    return false;
}

std::string Words::rest(std::string_view marked) {
    constexpr std::string_view open = "<bad>", close = "</bad>";
    std::string kept;
    while (!marked.empty()) {
        const std::size_t bad = std::min(marked.find(open), marked.size()), end = marked.find(close, bad);
        kept += marked.substr(0, bad);
        marked.remove_prefix(end == marked.npos ? marked.size() : end + close.size());
    }
    std::istringstream words(kept);
    std::string rest;
    for (std::string word; words >> word;) rest += (rest.empty() ? "" : " ") + word;
    return rest;
}

}  // namespace localworld

#include "client/translation/TranslateUtils.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <stdexcept>

#include "client/boot/Kworld.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/translation/TranslationInfo.h"
#include "client/ui/ask.h"

namespace zantalia {

using runtime::make;

namespace {

constexpr std::string_view kPartMark = "(part_";

bool isAsciiDigit(char c) { return c >= '0' && c <= '9'; }

bool isWordCharacter(char c) { return isAsciiDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }

// Where "(part_12)" begins, and its number.
std::pair<std::size_t, int> partMarkOf(std::string_view key) {
    for (std::size_t at = 0; (at = key.find(kPartMark, at)) != key.npos; ++at) {
        const std::size_t digits = at + kPartMark.size();
        std::size_t end = digits;
        while (end < key.size() && isAsciiDigit(key[end])) ++end;
        if (end == digits || end - digits > 9 || end == key.size() || key[end] != ')') continue;
        return {at, std::stoi(std::string(key.substr(digits, end - digits)))};
    }
    return {key.npos, 0};
}

std::string placeholder(std::size_t index) { return "{" + std::to_string(index) + "}"; }

std::string replaceFirst(std::string text, const std::string& wanted, const std::string& replacement) {
    const std::size_t at = text.find(wanted);
    return at == text.npos ? text : text.replace(at, wanted.size(), replacement);
}

}  // namespace

// --- keys ---

bool TranslateUtils::isKeyPrefixed(std::string_view key) { return key.starts_with(Kworld::current().stringPrefix()); }

std::string TranslateUtils::getKey(const std::string& key) {
    const Kworld& world = Kworld::current();
    return world.translateOverrides() && !isKeyPrefixed(key) ? world.stringPrefix() + key : key;
}

std::string TranslateUtils::makePartKey(const std::string& key, int part) {
    if (part < 2) throw std::invalid_argument("invalid part " + std::to_string(part));
    return getBaseKeyFromKey(key) + std::string(kPartMark) + std::to_string(part) + ")";
}

std::string TranslateUtils::getBaseKeyFromKey(const std::string& key) {
    const std::size_t mark = partMarkOf(key).first;
    return mark == 0 ? key : key.substr(0, mark);
}

int TranslateUtils::getPartFromKey(const std::string& key) { return partMarkOf(key).second; }

// --- messages ---

void TranslateUtils::requestTranslation(const std::string& key, const std::string& locale, Proposals proposals) {
    runtime::make<SreqAsk<ProposalList>>(MsgTag::kTagMessageGetTranslations, ProposalsWish(key, locale))
        ->send(std::move(proposals));
}

// The first ones end at a blank, which begins the next; no escape is cut.
std::vector<std::string> TranslateUtils::piecesOf(const std::string& escaped) {
    const std::u32string text = runtime::toCharacters(escaped);
    std::vector<std::string> pieces;
    std::size_t begin = 0;
    do {
        std::size_t end = begin + kMaxLength;
        if (end >= text.size()) {
            end = text.size();
        } else if (const std::size_t blank = text.rfind(U' ', end); blank != text.npos && blank > begin) {
            end = blank;
        } else {
            const std::size_t escape = text.rfind(U"\\u", end - 1);
            if (escape != text.npos && escape > begin && escape + 6 > end) end = escape;
        }
        std::string& piece = pieces.emplace_back();
        for (; begin < end; ++begin) appendUtf8(piece, text[begin]);
    } while (begin < text.size());
    return pieces;
}

void TranslateUtils::submitTranslation(const std::string& key, const std::string& text, int rating,
                                       const std::string& locale, int maxLength, int actualLength) {
    int part = 1;
    for (const std::string& piece : piecesOf(escapeUnicodeChars(text))) {
        const NewProposal proposal{
            part == 1 ? key : makePartKey(key, part), locale, piece, rating, maxLength, actualLength};
        ClientSocket::info().keep(MsgTag::kTagMessageSubmitTranslation, proposal);
        ++part;
    }
}

std::string TranslateUtils::escapeUnicodeChars(std::string_view text) {
    std::string escaped;
    const auto escape = [&](unsigned unit) {
        char code[8];
        std::snprintf(code, sizeof code, "\\u%04x", unit);
        escaped += code;
    };
    for (std::size_t at = 0; at < text.size();) {
        const char32_t character = nextCharacter(text, at);
        if (character < 0x100) {
            appendUtf8(escaped, character);
        } else if (character < 0x10000) {
            escape(character);
        } else {
            escape(0xD800 + ((character - 0x10000) >> 10));
            escape(0xDC00 + (character & 0x3FF));
        }
    }
    return escaped;
}

std::string TranslateUtils::UnescapeUnicodeChars(std::string_view text) {
    std::string result;
    char32_t high = 0;  // the first half of a pair
    for (std::size_t at = 0; at < text.size();) {
        if (text.substr(at, 2) != "\\u") {
            result += text[at++];
            high = 0;
            continue;
        }
        char32_t unit = 0;
        for (std::size_t i = at + 2; i < std::min(at + 6, text.size()) && std::isxdigit(std::uint8_t(text[i])); ++i) {
            unit = unit << 4 | char32_t(isAsciiDigit(text[i]) ? text[i] - '0' : (text[i] | 0x20) - 'a' + 10);
        }
        at = std::min(at + 6, text.size());
        const bool fHigh = unit >= 0xD800 && unit < 0xDC00, fLow = unit >= 0xDC00 && unit < 0xE000;
        if (fLow && high) {
            appendUtf8(result, 0x10000 + ((high - 0xD800) << 10) + (unit - 0xDC00));
        } else if (!fHigh) {
            appendUtf8(result, fLow ? 0xFFFD : unit);
        }
        high = fHigh ? unit : 0;
    }
    return result;
}

bool TranslateUtils::isTranslationTooLong(std::string_view translation) {
    if (utf16Length(translation) <= kMaxLength) return false;
    inform(LS("translate.toolong.title"), LS("translate.toolong", kMaxLength));
    return true;
}

// --- placeholders and markup ---

std::string TranslateUtils::insertParameters(std::string text, const Values& values) {
    for (std::size_t i = 0; i < values.size(); ++i) text = replaceFirst(std::move(text), placeholder(i), values[i]);
    return text;
}

// Each value has a place of its own, also where two are equal. The longest choose first: a 1 stands in a 10, too.
std::vector<std::size_t> TranslateUtils::placesOf(std::string_view text, const Values& values, std::size_t start) {
    std::vector<std::size_t> order(values.size()), places(values.size(), text.npos);
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater(), [&](std::size_t i) { return values[i].size(); });
    for (const std::size_t i : order) {
        const auto isTaken = [&](std::size_t at) {
            return std::ranges::any_of(order, [&](std::size_t other) {
                const std::size_t begin = places[other];
                return begin != text.npos && at < begin + values[other].size() && begin < at + values[i].size();
            });
        };
        std::size_t at = text.find(values[i], start);
        while (at != text.npos && isTaken(at)) at = text.find(values[i], at + 1);
        places[i] = at;
    }
    return places;
}

std::string TranslateUtils::removeParameters(std::string text, const Values& values) {
    std::multimap<std::size_t, std::size_t, std::greater<>> fromTheEnd;
    for (const std::size_t at : placesOf(text, values)) fromTheEnd.emplace(at, fromTheEnd.size());
    for (const auto& [at, i] : fromTheEnd) {
        if (at != text.npos) text.replace(at, values[i].size(), placeholder(i));
    }
    return text;
}

bool TranslateUtils::validateParameters(std::string_view text, const Values& values) {
    Output::trace("validateParameters " + std::string(text) + " " + HelperString::join(values, ","));
    return std::ranges::count(placesOf(text, values), text.npos) == 0;
}

bool TranslateUtils::validateHtml(std::string_view text, std::string_view reference) {
    std::size_t at = 0, there = 0;
    while ((there = reference.find('<', there)) != reference.npos) {
        at = text.find('<', at);
        if (at == text.npos) return false;
        const std::size_t thereEnd = reference.find('>', there);
        if (thereEnd == reference.npos || thereEnd == there + 1) {  // no tag
            ++there;
            ++at;
            continue;
        }
        const std::size_t end = text.find('>', at);
        if (end == text.npos) return false;
        if (lowerCase(text.substr(at, end - at)) != lowerCase(reference.substr(there, thereEnd - there))) return false;
        there = thereEnd + 1;
        at = end + 1;
    }
    return true;
}

bool TranslateUtils::containsHtmlTags(std::string_view text) {
    for (std::size_t at = 0; (at = text.find('<', at)) != text.npos; ++at) {
        const std::size_t end = text.find_first_of("<>", at + 1);
        if (end != text.npos && text[end] == '>' && end > at + 1) return true;
    }
    return false;
}

// --- what stays as it is ---

bool TranslateUtils::isReservedWord(std::string_view text) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    return info && info->getReservedWords().contains(text);
}

bool TranslateUtils::isLegalTranslation(std::string_view english, std::string_view translation) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    if (!info) return true;
    const auto endsThere = [](std::string_view text, std::size_t end) {
        return end >= text.size() || !isWordCharacter(text[end]);
    };
    for (const std::string& word : info->getReservedWords()) {
        const std::size_t at = english.find(word);
        const bool fException = at != english.npos && at > 0 && english[at - 1] == TranslationInfo::kExceptionMark;
        if (at == english.npos || fException || !endsThere(english, at + word.size())) continue;
        const std::size_t there = translation.find(word);
        if (there != translation.npos && endsThere(translation, there + word.size())) continue;
        inform(LS("translate.invalid.title"), LS("translate.invalid", word));
        return false;
    }
    return true;
}

bool TranslateUtils::isGameName(std::string_view text) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    return info && info->getGameNames().contains(text);
}

bool TranslateUtils::isItemName(std::string_view text) {
    const auto key = GlobalStringResources::bundleGlobal()->lookupKey(text);
    return key && isItemNameKey(*key);
}

bool TranslateUtils::isItemNameKey(std::string_view key) {
    return key.starts_with("item") && key.size() == 14 && !key.ends_with('2');
}

bool TranslateUtils::isNumber(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of('-'), text.size()));
    return !text.empty() && text.find_first_not_of("0123456789.,") == text.npos;
}

bool TranslateUtils::isDigits(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, isAsciiDigit);
}

// --- capitals ---

// Calls for each word that may change, with its place.
static bool everyWord(std::string_view text, const std::function<bool(std::size_t begin, std::size_t end)>& visit) {
    for (std::size_t begin = 0; begin < text.size();) {
        const std::size_t end = std::min(text.find_first_of(" \t\r\n", begin), text.size());
        const bool fWord = end > begin && !TranslateUtils::isReservedWord(text.substr(begin, end - begin));
        if (fWord && !visit(begin, end)) return false;
        begin = end + 1;
    }
    return true;
}

bool TranslateUtils::isCapitalized(std::string_view text) {
    return everyWord(text, [&](std::size_t begin, std::size_t) {
        const char first = text[begin];
        const bool fMark = std::ispunct(std::uint8_t(first)) && first != '/';
        return isAsciiDigit(first) || fMark || (first >= 'A' && first <= 'Z');
    });
}

bool TranslateUtils::isCapitalizedAll(std::string_view text) { return !isNumber(text) && capitals(text) == text; }

std::string TranslateUtils::capitalize(std::string_view text, bool fAllLetters) {
    if (fAllLetters) return capitals(text);
    std::string result;
    std::size_t copied = 0;
    everyWord(text, [&](std::size_t begin, std::size_t) {
        std::size_t next = begin;
        nextCharacter(text, next);
        result += text.substr(copied, begin - copied);
        result += capitals(text.substr(begin, next - begin));
        copied = next;
        return true;
    });
    return result += text.substr(copied);
}

}  // namespace zantalia

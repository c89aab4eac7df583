#include "client/core/localization/Properties.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"

namespace zantalia {

// Four hexadecimal digits behind "\u", or -1.
static int escapedUnit(std::string_view text, std::size_t at) {
    if (at + 6 > text.size() || text[at] != '\\' || text[at + 1] != 'u') return -1;
    int unit = 0;
    for (char c : text.substr(at + 2, 4)) {
        int digit = c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 87 : c >= 'A' && c <= 'F' ? c - 55 : -1;
        if (digit < 0) return -1;
        unit = unit << 4 | digit;
    }
    return unit;
}

static std::string withoutEscapes(std::string_view value) {
    std::string text;
    for (std::size_t i = 0; i < value.size(); ++i) {
        char next = i + 1 < value.size() ? value[i + 1] : 0;
        if (value[i] != '\\') {
            text += value[i];
        } else if (std::size_t known = std::string_view("tnr\\").find(next); next && known != std::string_view::npos) {
            text += "\t\n\r\\"[known];
            ++i;
        } else if (int unit = escapedUnit(value, i); unit >= 0) {
            int low = unit >= 0xD800 && unit < 0xDC00 ? escapedUnit(value, i + 6) : -1;
            bool fPair = low >= 0xDC00 && low < 0xE000;
            bool fHalf = unit >= 0xD800 && unit < 0xE000 && !fPair;
            appendUtf8(text, fPair ? 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00) : fHalf ? 0xFFFD : unit);
            i += fPair ? 11 : 5;
        } else {
            text += '\\';
        }
    }
    return text;
}

void readProperties(std::string_view content, const std::function<void(std::string, std::string)>& entry) {
    if (content.starts_with("\xEF\xBB\xBF")) content.remove_prefix(3);
    std::string valid = validUtf8(content);
    for (std::string_view rest = valid; !rest.empty();) {
        std::size_t end = std::min(rest.find_first_of("\r\n"), rest.size());
        std::string_view line = rest.substr(0, end);
        rest.remove_prefix(std::min(end + 1, rest.size()));
        std::size_t equals = line.find('=');
        std::string key = HelperString::trim(line.substr(0, equals));
        if (key.empty() || key[0] == '#' || equals == std::string_view::npos) continue;
        std::string_view value = line.substr(equals + 1);
        std::size_t start = 0;
        while (start < value.size() && HelperString::isWhitespaceChar((unsigned char)value[start])) ++start;
        entry(std::move(key), withoutEscapes(value.substr(start == value.size() ? 0 : start)));
    }
}

}  // namespace zantalia

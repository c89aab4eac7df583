/*
 * Takes apart short command texts with HelperString's split and trim, and reads integers that may
 * have other text behind them.
 */
#include "client/core/text/Parsing.h"

#include <cstdlib>

#include "client/core/text/HelperString.h"

namespace zantalia {

std::vector<std::string> Parsing::parseVerbNoun(std::string_view st) {
    std::size_t open = st.find('('), close = st.rfind(')');
    std::vector<std::string> words;
    words.push_back(open == std::string_view::npos ? "" : HelperString::trim(st.substr(0, open)));
    std::size_t start = open == std::string_view::npos ? 0 : open + 1;
    // The verb is in place by now, empty if there was no "(", so index 0 always exists. The last
    // ")" closes the list, so inner brackets stay in the nouns.
    if (close == std::string_view::npos || close == 0 || close < start) return words;
    for (const std::string& piece : HelperString::split(st.substr(start, close - start), ',')) {
        std::string noun = HelperString::trim(piece);
        if (!noun.empty()) words.push_back(std::move(noun));
    }
    return words;
}

int Parsing::leadingInteger(std::string_view st) {
    const std::string text(st);
    const std::size_t digits = text.find_first_not_of(" \t\r\n+-");
    // Naming the base keeps "010" at 10, where automatic detection would read octal. The sign is
    // skipped for this test only: "-0x1F" gives -31.
    const bool fHex = digits != text.npos && (text.compare(digits, 2, "0x") == 0 || text.compare(digits, 2, "0X") == 0);
    return int(std::strtoll(text.c_str(), nullptr, fHex ? 16 : 10));
}

}  // namespace zantalia

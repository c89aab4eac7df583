#include "client/core/helpers/Parsing.h"

#include "client/core/helpers/HelperString.h"

namespace zantalia {

std::vector<std::string> Parsing::parseVerbNoun(std::string_view st) {
    std::size_t open = st.find('('), close = st.rfind(')');
    std::vector<std::string> words;
    words.push_back(open == std::string_view::npos ? "" : HelperString::trim(st.substr(0, open)));
    std::size_t start = open == std::string_view::npos ? 0 : open + 1;
    if (close == std::string_view::npos || close == 0 || close < start) return words;
    for (const std::string& piece : HelperString::split(st.substr(start, close - start), ',')) {
        std::string noun = HelperString::trim(piece);
        if (!noun.empty()) words.push_back(std::move(noun));
    }
    return words;
}

}  // namespace zantalia

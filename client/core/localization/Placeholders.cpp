#include "client/core/localization/Placeholders.h"

namespace zantalia {

// The number of the placeholder that begins at `open`, and its end; none when it is no placeholder.
static std::optional<std::size_t> placeholderNumber(std::string_view text, std::size_t open, std::size_t& end) {
    std::size_t i = open + 1, number = 0;
    for (; i < text.size() && text[i] >= '0' && text[i] <= '9' && i < open + 8; ++i)
        number = number * 10 + text[i] - '0';
    if (i == open + 1 || i >= text.size()) return std::nullopt;
    if (text[i] == ',') i = text.find_first_of("{}", i);
    if (i >= text.size() || text[i] != '}') return std::nullopt;
    end = i + 1;
    return number;
}

std::string fillPlaceholders(std::string_view text,
                             const std::function<std::optional<std::string>(std::size_t)>& parameter) {
    std::string filled;
    std::size_t done = 0, end = 0;
    for (std::size_t open; (open = text.find('{', std::max(done, end))) != std::string_view::npos;) {
        std::optional<std::string> value;
        if (auto number = placeholderNumber(text, open, end)) {
            value = parameter(*number);
        } else {
            end = open + 1;
        }
        if (!value) continue;
        filled += text.substr(done, open - done);
        filled += *value;
        done = end;
    }
    return filled + std::string(text.substr(done));
}

}  // namespace zantalia

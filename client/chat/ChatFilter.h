#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace zantalia {

// What a typed line is put through. "Al: hello" is a line to Al.
class ChatFilter {
public:
    static std::string filter(std::string_view message) { return std::string(message); }
    static std::string removeHtmlTags(std::string_view message);
    static std::string escapeHtml(std::string_view message);

    // Whom the line names in front, whether there is such a player or not. What the program has filled in there counts
    // however long it is: townspeople may be called more than players.
    static std::optional<std::string> extractRecipientName(std::string_view message, const std::string& filledIn = {});
    static std::string removeRecipientName(std::string_view message);
};

}  // namespace zantalia

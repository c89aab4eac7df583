/*
 * Works on single lines of chat: it removes or escapes markup, and parts a line at its first colon
 * into the name in front and the words behind.
 */
#include "client/chat/ChatFilter.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

// A tag runs from "<" to the next ">" and is dropped with both signs. A "<" that is never closed
// is no tag, so "1 < 2" comes out whole.
std::string ChatFilter::removeHtmlTags(std::string_view message) {
    std::string text;
    for (std::size_t i = 0; i < message.size();) {
        std::size_t begin = message.find('<', i);
        std::size_t end = begin == std::string_view::npos ? begin : message.find('>', begin);
        if (end == std::string_view::npos) return text.append(message.substr(i));
        text += message.substr(i, begin - i);
        i = end + 1;
    }
    return text;
}

std::string ChatFilter::escapeHtml(std::string_view message) {
    return HelperString::replaceAll(HelperString::replaceAll(std::string(message), "<", "&lt;"), ">", "&gt;");
}

std::optional<std::string> ChatFilter::extractRecipientName(std::string_view message, const std::string& filledIn) {
    std::size_t colon = message.find(':');
    if (colon == std::string_view::npos) return std::nullopt;
    // The filled-in name must match to the letter, before any trimming, and is taken before the
    // limits below apply.
    if (!filledIn.empty() && message.substr(0, colon) == filledIn) return filledIn;
    int place = utf16Length(message.substr(0, colon));
    // One unit more than the longest name leaves room for a space, which trim takes away before
    // the name itself is measured.
    if (place < kShortestPlayerName || place > kLongestPlayerName + 1) return std::nullopt;
    std::string name = HelperString::trim(message.substr(0, colon));
    int length = utf16Length(name);
    return length < kShortestPlayerName || length > kLongestPlayerName ? std::nullopt : std::optional(name);
}

// Whether a name stands in front isn't checked here: "at 10:30" becomes "30". Without a colon the
// whole line is kept.
std::string ChatFilter::removeRecipientName(std::string_view message) {
    std::size_t colon = message.find(':');
    return HelperString::trimLeft(colon == std::string_view::npos ? message : message.substr(colon + 1));
}

}  // namespace zantalia

/*
 * Turns the look of a line into comma-separated text and back, and into the opening of a font tag.
 * Reading starts from the defaults and replaces them field by field, so a text that ends early is
 * still good. Writing puts the fields in the order in which read() takes them.
 */
#include "client/chat/ChatFormat.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include "client/core/localization/LocaleFont.h"
#include "client/core/text/HelperString.h"

namespace zantalia {

// The whole text has to be a number: "ff0000" in base 16 gives 0xFF0000, while "#ff0000" and ""
// give 0. The mask keeps the lower 24 bits.
static std::uint32_t readColor(const std::string& digits, int base) {
    std::int64_t value = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, base);
    return error == std::errc() && end == digits.data() + digits.size() ? std::uint32_t(value) & 0xFFFFFF : 0;
}

// The name goes into markup.
static bool isFaceName(std::string_view text) {
    // Unsigned, because isalnum must not be given the negative values that a plain char may have.
    return !text.empty() && std::ranges::all_of(text, [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == ' ' || c == '-';
    });
}

std::optional<ChatFormat> ChatFormat::read(std::string_view text) {
    if (text.empty() || text == "null") return std::nullopt;
    std::vector<std::string> fields = HelperString::split(text, ',');
    ChatFormat format;
    if (isFaceName(fields[0])) format.face = fields[0];
    if (fields.size() > 1) {
        // "40" becomes 16, "3" becomes 8, and what is no number leaves the default of 11.
        format.size = std::clamp(HelperString::toNumber(fields[1]).value_or(format.size), kSmallest, kLargest);
    }
    if (fields.size() > 2) format.color = readColor(fields[2], 16);
    if (fields.size() > 3) format.style = fields[3];
    if (fields.size() > 4) format.background = readColor(fields[4], 10);
    return format;
}

static std::string hexColor(std::uint32_t color, const char* form) {
    // Room for the eight hex digits of any 32-bit value and the closing zero.
    char text[9];
    std::snprintf(text, sizeof text, form, unsigned(color));
    return text;
}

std::string ChatFormat::fontTag() const {
    return "<font face=\"" + LocaleFont::getFont(face) + "\" size=\"" + std::to_string(int(size)) + "\" color=\"#" +
           hexColor(color, "%06x") + "\">";
}

// The text colour goes out in hex and the background in decimal, as read() expects them. A
// fraction of the size is cut off.
std::string ChatFormat::write() const {
    return face + "," + std::to_string(int(size)) + "," + hexColor(color, "%x") + "," + style + "," +
           std::to_string(background);
}

}  // namespace zantalia

#include <array>

#include "runtime/Codec.h"

namespace runtime {

namespace {

constexpr char kDigits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::uint8_t kNoDigit = 255;
constexpr auto kDigitValues = [] {
    std::array<std::uint8_t, 256> values;
    values.fill(kNoDigit);
    for (std::uint8_t i = 0; i < 64; ++i) values[std::uint8_t(kDigits[i])] = i;
    return values;
}();

// One group of up to four digits, blanks between them passed over. After a "=" nothing of the group counts.
// False when it is no group.
bool decodeGroup(const char*& from, const char* end, std::uint8_t*& to) {
    std::uint32_t bits = 0;
    int digits = 0, places = 0;
    for (; from < end && places < 4; ++from) {
        if (*from == ' ' || (*from >= '\t' && *from <= '\r')) continue;
        ++places;
        if (digits == places - 1 && *from != '=') {
            const std::uint8_t value = kDigitValues[std::uint8_t(*from)];
            if (value == kNoDigit) return false;
            bits |= std::uint32_t(value) << (18 - 6 * digits++);
        } else if (*from != '=') {
            return false;
        }
    }
    if (places && digits < 2) return false;
    // Nothing comes behind a group that is not full.
    while (digits < 4 && from < end && (*from == '=' || *from == ' ' || (*from >= '\t' && *from <= '\r'))) ++from;
    if (digits < 4 && from < end) return false;
    for (int i = 0; i < digits - 1; ++i) *to++ = std::uint8_t(bits >> (16 - 8 * i));
    return true;
}

}  // namespace

std::string base64Encode(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, '=');
    const auto* from = reinterpret_cast<const std::uint8_t*>(bytes.data());
    const std::uint8_t* end = from + bytes.size();
    char* to = text.data();
    for (; from < end; from += 3, to += 4) {
        const auto left = end - from;
        const std::uint32_t bits =
            std::uint32_t(from[0] << 16 | (left > 1 ? from[1] << 8 : 0) | (left > 2 ? from[2] : 0));
        to[0] = kDigits[bits >> 18];
        to[1] = kDigits[bits >> 12 & 63];
        if (left > 1) to[2] = kDigits[bits >> 6 & 63];
        if (left > 2) to[3] = kDigits[bits & 63];
        if (left < 3) break;
    }
    return text;
}

std::optional<std::string> base64Decode(std::string_view text) {
    std::string bytes((text.size() + 3) / 4 * 3, '\0');
    auto* to = reinterpret_cast<std::uint8_t*>(bytes.data());
    const char *from = text.data(), *end = from + text.size();
    while (from < end) {
        for (; end - from >= 4; from += 4) {  // as nearly all are: four digits, and no blanks
            std::uint32_t bits = 0, marks = 0;
            for (int i = 0; i < 4; ++i) {
                const std::uint8_t value = kDigitValues[std::uint8_t(from[i])];
                bits = bits << 6 | value;
                marks |= value;
            }
            if (marks == kNoDigit) break;
            for (int shift : {16, 8, 0}) *to++ = std::uint8_t(bits >> shift);
        }
        if (!decodeGroup(from, end, to)) return std::nullopt;
    }
    bytes.resize(std::size_t(to - reinterpret_cast<std::uint8_t*>(bytes.data())));
    return bytes;
}

}  // namespace runtime

#include <array>
#include <cstring>

#include "runtime/Codec.h"

#if defined(__x86_64__)
#include <smmintrin.h>
#endif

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

// Each takes as many whole groups as it can, moves both ends along, and leaves the rest to the plain loops below.
#if defined(__x86_64__)
// 12 bytes become 16 digits a step. Reads 16 bytes.
__attribute__((target("sse4.1"))) void encodeFast(const std::uint8_t*& from, const std::uint8_t* end, char*& to) {
    const __m128i spread = _mm_set_epi8(10, 11, 9, 10, 7, 8, 6, 7, 4, 5, 3, 4, 1, 2, 0, 1);
    // What to add to a value to get its digit, for 26 to 51, each of 52 to 61, 62, 63 and 0 to 25.
    constexpr char kNumber = '0' - 52;
    const __m128i offsets = _mm_setr_epi8('a' - 26, kNumber, kNumber, kNumber, kNumber, kNumber, kNumber, kNumber,
                                          kNumber, kNumber, kNumber, '+' - 62, '/' - 63, 'A', 0, 0);
    for (; end - from >= 16; from += 12, to += 16) {
        const __m128i bytes = _mm_shuffle_epi8(_mm_loadu_si128(reinterpret_cast<const __m128i*>(from)), spread);
        const __m128i odd =
            _mm_mulhi_epu16(_mm_and_si128(bytes, _mm_set1_epi32(0x0FC0FC00)), _mm_set1_epi32(0x04000040));
        const __m128i even =
            _mm_mullo_epi16(_mm_and_si128(bytes, _mm_set1_epi32(0x003F03F0)), _mm_set1_epi32(0x01000010));
        const __m128i values = _mm_or_si128(odd, even);
        const __m128i upper = _mm_and_si128(_mm_cmpgt_epi8(_mm_set1_epi8(26), values), _mm_set1_epi8(13));
        const __m128i range = _mm_or_si128(_mm_subs_epu8(values, _mm_set1_epi8(51)), upper);
        const __m128i digits = _mm_add_epi8(_mm_shuffle_epi8(offsets, range), values);
        _mm_storeu_si128(reinterpret_cast<__m128i*>(to), digits);
    }
}

// 16 digits become 12 bytes a step. Writes 16 bytes. Stops at the first group that holds anything else.
__attribute__((target("sse4.1"))) void decodeFast(const char*& from, const char* end, std::uint8_t*& to) {
    // A digit is one when the marks of its two halves have no bit in common.
    const __m128i lowMarks =
        _mm_setr_epi8(0x15, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x13, 0x1A, 0x1B, 0x1B, 0x1B, 0x1A);
    const __m128i highMarks =
        _mm_setr_epi8(0x10, 0x10, 0x01, 0x02, 0x04, 0x08, 0x04, 0x08, 0x10, 0x10, 0x10, 0x10, 0x10, 0x10, 0x10, 0x10);
    const __m128i offsets =
        _mm_setr_epi8(0, 63 - '/', 62 - '+', 52 - '0', -'A', -'A', 26 - 'a', 26 - 'a', 0, 0, 0, 0, 0, 0, 0, 0);
    const __m128i slash = _mm_set1_epi8('/');
    const __m128i order = _mm_setr_epi8(2, 1, 0, 6, 5, 4, 10, 9, 8, 14, 13, 12, -1, -1, -1, -1);
    for (; end - from >= 24; from += 16, to += 12) {
        const __m128i digits = _mm_loadu_si128(reinterpret_cast<const __m128i*>(from));
        const __m128i high = _mm_and_si128(_mm_srli_epi32(digits, 4), slash), low = _mm_and_si128(digits, slash);
        if (!_mm_testz_si128(_mm_shuffle_epi8(lowMarks, low), _mm_shuffle_epi8(highMarks, high))) return;
        const __m128i range = _mm_add_epi8(_mm_cmpeq_epi8(digits, slash), high);
        const __m128i values = _mm_add_epi8(digits, _mm_shuffle_epi8(offsets, range));
        const __m128i pairs = _mm_maddubs_epi16(values, _mm_set1_epi32(0x01400140));
        const __m128i groups = _mm_madd_epi16(pairs, _mm_set1_epi32(0x00011000));
        _mm_storeu_si128(reinterpret_cast<__m128i*>(to), _mm_shuffle_epi8(groups, order));
    }
}

const bool fFast = __builtin_cpu_supports("sse4.1");
#else
void encodeFast(const std::uint8_t*&, const std::uint8_t*, char*&) {}
void decodeFast(const char*&, const char*, std::uint8_t*&) {}
constexpr bool fFast = false;
#endif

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
    if (fFast) encodeFast(from, end, to);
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
    std::string bytes(text.size() / 4 * 3 + 16, '\0');
    auto* to = reinterpret_cast<std::uint8_t*>(bytes.data());
    const char *from = text.data(), *end = from + text.size();
    while (from < end) {
        if (fFast) decodeFast(from, end, to);
        // A few groups the plain way, past what the fast way would not take.
        for (int i = 0; i < 8 && from < end; ++i) {
            if (!decodeGroup(from, end, to)) return std::nullopt;
        }
    }
    bytes.resize(std::size_t(to - reinterpret_cast<std::uint8_t*>(bytes.data())));
    return bytes;
}

}  // namespace runtime

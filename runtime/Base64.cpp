#include <array>
#include <cstring>

#include "runtime/Codec.h"

#if defined(__x86_64__)
#include <immintrin.h>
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
#define AVX2 __attribute__((target("avx2")))

// The same 16 bytes in both halves.
template <class... Bytes>
AVX2 inline __m256i twice(Bytes... bytes) {
    return _mm256_broadcastsi128_si256(_mm_setr_epi8(char(bytes)...));
}
AVX2 inline __m128i load(const void* from) { return _mm_loadu_si128(static_cast<const __m128i*>(from)); }

// 24 bytes become 32 digits a step. Reads 28 bytes.
AVX2 void encodeFast(const std::uint8_t*& from, const std::uint8_t* end, char*& to) {
    const __m256i spread = twice(1, 0, 2, 1, 4, 3, 5, 4, 7, 6, 8, 7, 10, 9, 11, 10);
    // What to add to a value to get its digit, for 26 to 51, each of 52 to 61, 62, 63 and 0 to 25.
    constexpr char kNumber = '0' - 52;
    const __m256i offsets = twice('a' - 26, kNumber, kNumber, kNumber, kNumber, kNumber, kNumber, kNumber, kNumber,
                                  kNumber, kNumber, '+' - 62, '/' - 63, 'A', 0, 0);
    for (; end - from >= 28; from += 24, to += 32) {
        const __m256i bytes = _mm256_shuffle_epi8(_mm256_set_m128i(load(from + 12), load(from)), spread);
        const __m256i odd =
            _mm256_mulhi_epu16(_mm256_and_si256(bytes, _mm256_set1_epi32(0x0FC0FC00)), _mm256_set1_epi32(0x04000040));
        const __m256i even =
            _mm256_mullo_epi16(_mm256_and_si256(bytes, _mm256_set1_epi32(0x003F03F0)), _mm256_set1_epi32(0x01000010));
        const __m256i values = _mm256_or_si256(odd, even);
        const __m256i upper = _mm256_and_si256(_mm256_cmpgt_epi8(_mm256_set1_epi8(26), values), _mm256_set1_epi8(13));
        const __m256i range = _mm256_or_si256(_mm256_subs_epu8(values, _mm256_set1_epi8(51)), upper);
        const __m256i digits = _mm256_add_epi8(_mm256_shuffle_epi8(offsets, range), values);
        _mm256_storeu_si256(reinterpret_cast<__m256i*>(to), digits);
    }
}

// 32 digits become 24 bytes a step. Writes 28 bytes. Stops at the first group that holds anything else.
AVX2 void decodeFast(const char*& from, const char* end, std::uint8_t*& to) {
    // A digit is one when the marks of its two halves have no bit in common.
    const __m256i lowMarks =
        twice(0x15, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x11, 0x13, 0x1A, 0x1B, 0x1B, 0x1B, 0x1A);
    const __m256i highMarks =
        twice(0x10, 0x10, 0x01, 0x02, 0x04, 0x08, 0x04, 0x08, 0x10, 0x10, 0x10, 0x10, 0x10, 0x10, 0x10, 0x10);
    const __m256i offsets =
        twice(0, 63 - '/', 62 - '+', 52 - '0', -'A', -'A', 26 - 'a', 26 - 'a', 0, 0, 0, 0, 0, 0, 0, 0);
    const __m256i order = twice(2, 1, 0, 6, 5, 4, 10, 9, 8, 14, 13, 12, -1, -1, -1, -1);
    const __m256i slash = _mm256_set1_epi8('/');
    for (; end - from >= 40; from += 32, to += 24) {
        const __m256i digits = _mm256_loadu_si256(reinterpret_cast<const __m256i*>(from));
        const __m256i high = _mm256_and_si256(_mm256_srli_epi32(digits, 4), slash);
        const __m256i low = _mm256_and_si256(digits, slash);
        if (!_mm256_testz_si256(_mm256_shuffle_epi8(lowMarks, low), _mm256_shuffle_epi8(highMarks, high))) return;
        const __m256i range = _mm256_add_epi8(_mm256_cmpeq_epi8(digits, slash), high);
        const __m256i values = _mm256_add_epi8(digits, _mm256_shuffle_epi8(offsets, range));
        const __m256i pairs = _mm256_maddubs_epi16(values, _mm256_set1_epi32(0x01400140));
        const __m256i groups = _mm256_madd_epi16(pairs, _mm256_set1_epi32(0x00011000));
        const __m256i bytes = _mm256_shuffle_epi8(groups, order);
        _mm_storeu_si128(reinterpret_cast<__m128i*>(to), _mm256_castsi256_si128(bytes));
        _mm_storeu_si128(reinterpret_cast<__m128i*>(to + 12), _mm256_extracti128_si256(bytes, 1));
    }
}

const bool fFast = __builtin_cpu_supports("avx2");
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

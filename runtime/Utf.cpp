#include "runtime/Utf.h"

#include <unicase.h>

#include <cstdlib>
#include <memory>

namespace runtime {

char32_t nextCharacter(std::string_view text, std::size_t& position) {
    unsigned char first = text[position++];
    if (first < 0x80) return first;
    int more =
        first >= 0xF0 && first < 0xF5   ? 3
        : first >= 0xE0 && first < 0xF0 ? 2
        : first >= 0xC2 && first < 0xE0
            ? 1
            : 0;
    if (!more || position + more > text.size()) return 0xFFFD;
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        unsigned char next = text[position + i];
        if ((next & 0xC0) != 0x80) return 0xFFFD;
        character = character << 6 | (next & 0x3F);
    }
    static constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    bool fSurrogate = character >= 0xD800 && character < 0xE000;
    if (character < smallest[more] || character > 0x10FFFF || fSurrogate) return 0xFFFD;
    position += more;
    return character;
}

void appendUtf8(std::string& text, char32_t c) {
    if (c < 0x80) {
        text += char(c);
    } else if (c < 0x800) {
        text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
        text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
        text += {
            char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    }
}

int utf16Length(std::string_view text) {
    int units = 0;
    for (std::size_t i = 0; i < text.size();) units += nextCharacter(text, i) > 0xFFFF ? 2 : 1;
    return units;
}

std::string_view utf16Prefix(std::string_view text, int units) {
    std::size_t end = 0;
    for (std::size_t i = 0; i < text.size(); end = i) {
        units -= nextCharacter(text, i) > 0xFFFF ? 2 : 1;
        if (units < 0) break;
    }
    return text.substr(0, end);
}

std::u32string toCharacters(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) characters += nextCharacter(text, i);
    return characters;
}

std::string validUtf8(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size());
    for (std::size_t i = 0; i < bytes.size();) appendUtf8(text, nextCharacter(bytes, i));
    return text;
}

std::string lowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) c = c >= 'A' && c <= 'Z' ? c + 32 : c;
    return lower;
}

std::string upperCase(std::string_view text) {
    std::string upper(text);
    for (char& c : upper) c = c >= 'a' && c <= 'z' ? c - 32 : c;
    return upper;
}

std::string capitals(std::string_view text) {
    const std::string valid = validUtf8(text);
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(valid.data());
    std::size_t length = 0;
    const std::unique_ptr<std::uint8_t, void (*)(void*)> upper(
        u8_toupper(bytes, valid.size(), nullptr, nullptr, nullptr, &length), std::free);
    return {reinterpret_cast<const char*>(upper.get()), length};
}

}  // namespace runtime

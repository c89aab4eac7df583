#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace runtime {

// Texts are UTF-8; servers and limits count in 16-bit units.
int utf16Length(std::string_view text);
// The first units of a text, never half a character.
std::string_view utf16Prefix(std::string_view text, int units);
void appendUtf8(std::string& text, char32_t character);
// The character at the position, which moves behind it; bytes that are no UTF-8 give U+FFFD.
char32_t nextCharacter(std::string_view text, std::size_t& position);
std::u32string toCharacters(std::string_view text);
// Replaces whatever is no UTF-8 by U+FFFD.
std::string validUtf8(std::string_view bytes);

// Letters of plain ASCII only.
std::string lowerCase(std::string_view text);
std::string upperCase(std::string_view text);
// In the capitals of every script.
std::string capitals(std::string_view text);

}  // namespace runtime

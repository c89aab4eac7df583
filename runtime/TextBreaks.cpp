#include "runtime/TextBreaks.h"

#include <thai/thbrk.h>
#include <thai/thwchar.h>
#include <unictype.h>
#include <unigbrk.h>
#include <unilbrk.h>
#include <uniwbrk.h>

#include <string>

namespace runtime {

namespace {

constexpr char32_t kFirstChinese = 0x2E80;  // from here on: Chinese, Japanese, Korean, emoji

// Smileys, addresses and times, where some versions of the library would begin a new line.
bool staysTogether(std::u32string_view text, std::size_t at) {
    constexpr std::u32string_view kNoWord = U" :;=";  // "well-known" may be parted, " -5" and ":-D" may not
    const char32_t before = text[at - 1];
    if (before == '-') return at == 1 || kNoWord.find(text[at - 2]) != kNoWord.npos;
    return (before == '.' || before == ',' || before == ':' || before == ';') && text[at] < kFirstChinese;
}

enum class Kana { None, Hiragana, Katakana };
Kana kanaOf(char32_t c) {
    return c < 0x3040 || c >= 0x3100 ? Kana::None : c < 0x30A0 ? Kana::Hiragana : Kana::Katakana;
}

// Of writings without blanks the library takes each letter for a word. Japanese words often end in Hiragana.
bool isOneWord(char32_t before, char32_t after) {
    if ((before < kFirstChinese) != (after < kFirstChinese)) return false;
    return kanaOf(before) == kanaOf(after) || (kanaOf(before) == Kana::None && kanaOf(after) == Kana::Hiragana);
}

bool isThai(char32_t c) { return c >= 0xE00 && c < 0xE80; }

// Thai words are told apart by a dictionary.
void partThai(std::u32string_view text, std::vector<TextBreak>& breaks) {
    static ThBrk* dictionary;
    if (!dictionary) dictionary = th_brk_new(nullptr);
    if (!dictionary) return;
    std::vector<thchar_t> letters;
    for (char32_t c : text) letters.push_back(th_uni2tis(c));
    letters.push_back(0);
    std::vector<int> found(text.size());
    found.resize(th_brk_find_breaks(dictionary, letters.data(), found.data(), found.size()));
    for (int at : found) {
        if (isThai(text[at - 1]) && isThai(text[at])) {
            breaks[at].fLine = breaks[at].fWordBegin = breaks[at].fWordEnd = true;
        }
    }
}

}  // namespace

std::vector<TextBreak> findBreaks(std::u32string_view text) {
    const std::size_t length = text.size();
    const auto* characters = reinterpret_cast<const std::uint32_t*>(text.data());
    std::string lines(length, 0), carets(length, 0), words(length, 0);
    u32_possible_linebreaks(characters, length, "UTF-8", lines.data());
    u32_grapheme_breaks(characters, length, carets.data());
    u32_wordbreaks(characters, length, words.data());

    std::vector<TextBreak> breaks(length + 1);
    std::size_t begin = 0;  // of a word, or of what stands between two
    bool fWord = false, fThai = false;
    for (std::size_t i = 0; i < length; ++i) {
        const char32_t c = text[i];
        const bool fLetter = uc_is_alnum(c);
        if (words[i] && !(fWord && fLetter && isOneWord(text[i - 1], c))) {
            breaks[i].fWordEnd = fWord;
            fWord = false;
            begin = i;
        }
        if (fLetter && !fWord) fWord = breaks[begin].fWordBegin = true;
        breaks[i].fLine = i > 0 && lines[i] == UC_BREAK_POSSIBLE && !staysTogether(text, i);
        breaks[i].fBlank = uc_is_property_white_space(c);
        breaks[i].fCaret = carets[i];
        breaks[i + 1].fTypedApart = c >= 0x590 && c < 0x1D00;  // from Hebrew to the scripts of South Asia
        fThai = fThai || isThai(c);
    }
    breaks[length].fLine = breaks[length].fCaret = true;
    breaks[length].fWordEnd = fWord;
    if (fThai) partThai(text, breaks);
    return breaks;
}

}  // namespace runtime

#include "runtime/TextBreaks.h"

#include <gtest/gtest.h>

#include "runtime/Utf.h"

namespace runtime {
namespace {

// The text with a sign wherever the flag is set.
std::string marked(std::string_view text, bool TextBreak::*flag) {
    const std::u32string characters = toCharacters(text);
    const std::vector<TextBreak> breaks = findBreaks(characters);
    std::string result;
    for (std::size_t i = 0; i < characters.size(); ++i) {
        if (breaks[i].*flag) result += '|';
        appendUtf8(result, characters[i]);
    }
    return result;
}

TEST(TextBreaks, NoLineEndsWithinWhatIsReadAsOne) {
    for (const char* lines : {
             "A |well-|known |price: |$12.50, |-5 |or |50%!",
             "Hi :-D :-( :( :D |<3 |-_- |so...|👍🏽|👨‍👩‍👧|🇩🇪|🇫🇷",
             "play.example.com:8090/|a/|b.html |and/|or |24/7",
             "你|好，|世|界！",
             "ภาษา|ไทย|ไม่|มี|ช่องว่าง",
         }) {
        std::string text = lines;
        std::erase(text, '|');
        EXPECT_EQ(marked(text, &TextBreak::fLine), lines);
    }
}

TEST(TextBreaks, Words) {
    for (const char* words : {"|don't |pay €|9,99 :) |twice", "|日本語を|話す", "|ภาษา|ไทย", "|नमस्ते |दुनिया"}) {
        std::string text = words;
        std::erase(text, '|');
        EXPECT_EQ(marked(text, &TextBreak::fWordBegin), words);
    }
}

}  // namespace
}  // namespace runtime

#include "evening/LongWords.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <sstream>
#include <string>

#include "client/core/localization/Properties.h"
#include "localworld/World.h"
#include "runtime/Files.h"

namespace {

// What the program reads itself, and the languages' own names.
bool isRule(const std::string& key) {
    const auto begins = [&key](const char* begin) { return key.starts_with(begin); };
    return std::ranges::any_of(
        std::array{"locale ", "format.date", "format.time", "thousands.", "account.language."}, begins);
}

// How long the tag, placeholder or escape is that begins there, or 0.
std::size_t markAt(const std::string& text, std::size_t at) {
    constexpr std::size_t kLongestEntity = 8;
    const char mark = text[at];
    if (mark == '\\') return text.substr(at, 2) == "\\u" ? 6 : 2;
    const std::size_t end = text.find(mark == '<' ? '>' : mark == '{' ? '}' : ';', at);
    const bool fMark = mark == '<' || mark == '{' || (mark == '&' && end - at < kLongestEntity);
    return fMark && end != text.npos ? end + 1 - at : 0;
}

// Of ten letters four stand there twice.
std::string longer(const std::string& line) {
    constexpr int kMore = 4, kOf = 10;
    const std::size_t begin = line.find('=');
    if (begin == line.npos || line.starts_with('#') || isRule(line)) return line;
    std::string longer = line.substr(0, begin);
    int owed = kOf / 2;
    for (std::size_t i = begin; i < line.size(); ++i) {
        if (const std::size_t mark = markAt(line, i)) {
            longer += line.substr(i, mark);
            i += mark - 1;
            continue;
        }
        longer += line[i];
        if (!std::isalpha((unsigned char)line[i]) || (owed += kMore) < kOf) continue;
        longer += char(std::tolower(line[i]));
        owed -= kOf;
    }
    return longer;
}

}  // namespace

void translateAll(localworld::World& world) {
    std::istringstream english(
        runtime::Files::readAnywhere(world.content() + "/config/strings_en.properties").value_or(""));
    std::string all;
    for (std::string line; std::getline(english, line);) all += longer(line) + "\n";
    world.translate(kLongLanguage, all);
    world.store().together([&] {
        world.store().run("DELETE FROM translations WHERE language = ?", {kLongLanguage});
        zantalia::readProperties(all, [&world](const std::string& key, const std::string& text) {
            world.store().run("INSERT INTO translations (key, language, text, rating) VALUES (?, ?, ?, 100)",
                              {key, kLongLanguage, text});
        });
    });
}

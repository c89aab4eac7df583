/*
 * Guards the localization files from two sides. One test searches the client sources for literal
 * LS keys and looks each up in the English strings; the other goes through the properties files
 * and holds keys and placeholders against English. Both read files through textsOf, where a later
 * duplicate key replaces an earlier one.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "client/core/localization/Properties.h"
#include "runtime/Files.h"

namespace zantalia {
namespace {

namespace fs = std::filesystem;
using Texts = std::map<std::string, std::string>;

std::string contentOf(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

Texts textsOf(const fs::path& file) {
    Texts texts;
    readProperties(contentOf(file), [&](const std::string& key, std::string text) { texts[key] = std::move(text); });
    return texts;
}

// Finds an opening brace followed by a digit and keeps just those two characters: "{0} of {1}"
// gives "{0" and "{1". Being a set, it ignores order and repeats, which a translation may change.
std::set<std::string> placeholdersOf(const std::string& text) {
    std::set<std::string> found;
    for (std::size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at) {
        if (at + 1 < text.size() && std::isdigit((unsigned char)text[at + 1])) found.insert(text.substr(at, 2));
    }
    return found;
}

const fs::path project = fs::path(runtime::Files::shippedFolder()) / "..";

TEST(Texts, EveryKeyInTheProgramHasItsWords) {
    Texts english = textsOf(project / "content/config/strings_en.properties");
    for (const auto& entry : fs::recursive_directory_iterator(project / "client")) {
        std::string path = entry.path().string(), source;
        // Matches forward slashes, so the paths must be written with them.
        if (path.find("/tests/") != path.npos || path.find("/gallery/") != path.npos) continue;
        // For other extensions the source stays empty, so the searches below find nothing.
        if (entry.path().extension() == ".cpp") source = contentOf(entry.path());
        const std::pair<std::string, std::string> marks[] = {
            {" LS(\"", ""}, {"(LS(\"", ""}, {"{LS(\"", ""}, {" box(LS(\"", ".help"}};  // the box of a setting
        for (const auto& [mark, more] : marks) {
            // No step in the loop header: the mark's length is added first thing in the body, so
            // the continue below still moves on.
            for (std::size_t at = 0; (at = source.find(mark, at)) != std::string::npos;) {
                at += mark.size();
                std::size_t end = source.find('"', at);
                // A key that is put together from parts cannot be looked up here.
                if (source[end + 1] != ')' && source[end + 1] != ',') continue;
                std::string key = source.substr(at, end - at) + more;
                EXPECT_TRUE(english.contains(key)) << key << " in " << path;
            }
        }
    }
}

TEST(Texts, EveryLanguageFillsInTheSame) {
    Texts english = textsOf(project / "content/config/strings_en.properties");
    for (const auto& entry : fs::directory_iterator(project / "content/config")) {
        if (entry.path().extension() != ".properties") continue;
        for (const auto& [key, text] : textsOf(entry.path())) {
            auto found = english.find(key);
            // Ends the test here, as the next line reads through found.
            ASSERT_NE(found, english.end()) << key << " of " << entry.path() << " has no English";
            EXPECT_EQ(placeholdersOf(text), placeholdersOf(found->second)) << key << " of " << entry.path();
        }
    }
}

}  // namespace
}  // namespace zantalia

#pragma once
#include <set>
#include <string>
#include <string_view>

namespace localworld {

// Words that people may not write to each other.
class Words {
public:
    explicit Words(const std::string& content);

    // The text with each such word between "<bad>" and "</bad>"; empty when there is none.
    std::string marked(std::string_view text) const { return mark(text, false); }
    // The same for what everybody reads for days: there, ways to reach somebody outside the world count as well.
    std::string markedForAll(std::string_view text) const { return mark(text, true); }
    // The same text with stars in place of these words, for chat: nobody is asked there to write it anew.
    std::string starred(std::string text) const;
    // The text names an address or a telephone number.
    static bool leadOutside(std::string_view text);
    // It holds what nobody sees, or what breaks or turns the line: no name does, in any language.
    static bool holdHiddenSigns(std::string_view text);
    // What is left of a marked text without those words.
    static std::string rest(std::string_view marked);

private:
    std::string mark(std::string_view text, bool fForAll) const;
    bool isRefused(std::string_view word) const;

    std::set<std::string> refused_;
};

}  // namespace localworld

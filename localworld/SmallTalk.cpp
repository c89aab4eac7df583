#include "localworld/SmallTalk.h"

#include "client/core/helpers/HelperString.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;
using runtime::Json;

std::set<std::string> wordsOf(const std::string& text) {
    std::set<std::string> words;
    std::string word;
    for (char c : text + " ") {
        if (std::isalpha(std::uint8_t(c)) || (c & 0x80)) {
            word += char(std::tolower(std::uint8_t(c)));
        } else if (!word.empty()) {
            words.insert(std::exchange(word, ""));
        }
    }
    return words;
}

std::string addressed(std::string line, const std::string& name) {
    const std::size_t at = line.find("{0}");
    return at == line.npos ? line : line.replace(at, 3, name);
}

std::string anyLine(const Json& lines) {
    return lines.size() ? Chance::oneOf(lines).text() : "";
}

SmallTalk::SmallTalk(const World& world, const Json& everybodys, const Json& own)
    : world_(world), all_(everybodys), own_(own["answers"]) {}

std::string linkTo(const std::string& link, const std::string& words) {
    return "<a href=\"" + link + "\"><u>" + zantalia::HelperString::escapeHtml(words) + "</u></a>";
}

// Who asks for something that every newcomer needs hears that first.
const Json* SmallTalk::topicOf(const std::string& text) const {
    const std::set<std::string> words = wordsOf(text);
    const bool fAsks = text.find('?') != text.npos || words.contains("how") || words.contains("where");
    const Json &questions = all_["questions"], none = {};
    const Json& town = world_.isDazmora() ? all_["dazmora"] : none;  // who asks there means this
    for (const Json* topics : {&town, fAsks ? &questions : &none, &own_, &questions, &all_["everyone"]}) {
        for (const Json& topic : *topics) {
            if (topic["asks"].flag() && !fAsks) continue;
            if (topic["place"].flag() && world_.texts().placeIn(text).empty()) continue;
            for (const Json& word : topic["words"]) {
                if (words.contains(word.text())) return &topic;
            }
        }
    }
    return nullptr;
}

std::string SmallTalk::wayOf(const Json& topic, const std::string& text) const {
    std::string link = topic["link"].text(), words = topic["way"].text();
    if (topic["place"].flag()) {
        const std::string place = world_.texts().placeIn(text);
        link = "place/" + place;
        words = addressed(words, world_.texts().placeName(place));
    }
    if (link.empty()) return {};
    return linkTo(link, words);
}

SmallTalk::Answer SmallTalk::answer(const std::string& text, const std::string& name) const {
    const Json* topic = topicOf(text);
    if (!topic) return {addressed(anyLine(all_["otherwise"]), name)};
    const bool fSister = world_.isDazmora() && topic->has("sister");
    return {addressed(anyLine((*topic)[fSister ? "sister" : "say"]), name), (*topic)["move"].text(),
            wayOf(*topic, text)};
}

}  // namespace localworld

#include "localworld/SmallTalk.h"

#include <algorithm>

#include "client/core/text/HelperString.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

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

// His words as they sound, each between two blanks.
static std::string spoken(const std::string& text) {
    std::string words = " ";
    for (char c : text) {
        const bool fLetter = std::isalpha(std::uint8_t(c)) || (c & 0x80);
        if (fLetter || words.back() != ' ') words += fLetter ? char(std::tolower(std::uint8_t(c))) : ' ';
    }
    return words.back() == ' ' ? words : words + " ";
}

// One of a thing or several.
static bool isIn(const std::string& spoken, const std::string& phrase) {
    return spoken.find(" " + phrase + " ") != spoken.npos || spoken.find(" " + phrase + "s ") != spoken.npos;
}

bool says(const std::string& text, const std::string& phrase) { return isIn(spoken(text), phrase); }

std::string addressed(std::string line, const std::string& name) {
    const std::size_t at = line.find("{0}");
    return at == line.npos ? line : line.replace(at, 3, name);
}

std::string anyLine(const Json& lines) { return lines.size() ? Chance::oneOf(lines).text() : ""; }

SmallTalk::SmallTalk(World& world, const Json& everybodys, const Json& own)
    : world_(world), all_(everybodys), own_(own["answers"]), me_(int(own["user"].integer())) {}

std::string linkTo(const std::string& link, const std::string& words) {
    return "<a href=\"" + link + "\"><u>" + zantalia::HelperString::escapeHtml(words) + "</u></a>";
}

static bool isQuestion(const std::string& text) {
    return text.find('?') != text.npos || says(text, "how") || says(text, "where");
}

// Who asks for something that every newcomer needs hears that first. Who says thanks needs nothing.
const Json* SmallTalk::topicOf(const std::string& text) const {
    constexpr int kCallsOnly = 3;  // "Hello, Marlo?"
    const std::string words = spoken(text);
    const bool fAsks = isQuestion(text);
    const bool fWantsAnswer = fAsks && std::ranges::count(words, ' ') - 1 > kCallsOnly;
    const bool fThanks = !fAsks && isIn(words, "thank");
    const Json none;
    const Json& questions = fThanks ? none : all_["questions"];
    const Json& town = world_.isDazmora() && !fThanks ? all_["dazmora"] : none;  // who asks there means this
    const Json& alone = world_.isAlone() ? all_["alone"] : none;
    for (const Json* topics : {&alone, &town, fAsks ? &questions : &none, &own_, &questions, &all_["everyone"]}) {
        for (const Json& topic : *topics) {
            if (topic["asks"].flag() && !fAsks) continue;
            if (topic["greets"].flag() && fWantsAnswer) continue;
            if (topic["place"].flag() && world_.texts().placeIn(text).empty()) continue;
            for (const Json& word : topic["words"]) {
                if (isIn(words, word.text())) return &topic;
            }
        }
    }
    return nullptr;
}

bool SmallTalk::helps(const std::string& text) const {
    const Json* topic = isQuestion(text) ? topicOf(text) : nullptr;
    const auto isThere = [topic](const Json& topics) {
        return std::ranges::any_of(topics, [topic](const Json& one) { return &one == topic; });
    };
    return isThere(all_["questions"]) || isThere(all_["dazmora"]);
}

std::string SmallTalk::wayOf(const Json& topic, const std::string& text) const {
    std::string link = addressed(topic["link"].text(), std::to_string(me_)), words = topic["way"].text();
    if (topic["place"].flag()) {
        const std::string place = world_.texts().placeIn(text);
        link = "place/" + place;
        words = addressed(words, world_.texts().placeName(place));
    }
    if (link.empty()) return {};
    return linkTo(link, words);
}

// Something worth doing, and the way there. Of all that is open to him it is what he has not heard of for longest.
// Nobody sends him to himself, or to where the player is.
SmallTalk::Answer SmallTalk::lead(const Person& player) const {
    // Has he been at home, or had to do with coins of that kind?
    const auto hasDone = [&](const std::string& what) {
        const Cell found =
            what == "home"
                ? world_.store().one("SELECT 1 FROM furnished WHERE owner = ?", {player.id()})
                : world_.store().one("SELECT 1 FROM books WHERE player = ? AND why = ?", {player.id(), what});
        return !found.isNull();
    };
    const std::string here = player.room() ? "place/" + player.room()->path() : "";
    const auto isOpen = [&](const Json& way) {
        if (way["link"].text() == here) return false;
        const int giver = int(way["task"].integer());
        const std::string until = way["until"].text();
        return (!giver || (giver != me_ && world_.hasTask(giver, player))) && (until.empty() || !hasDone(until));
    };
    const auto fact = [](const Json& way) { return "led." + way["link"].text(); };
    const auto heard = [&](const Json& way) { return player.account.facts[fact(way)].integer(); };
    const Json* next = nullptr;
    for (const Json& way : all_[world_.isDazmora() ? "sister leads" : "leads"]) {
        if (isOpen(way) && (!next || heard(way) < heard(*next))) next = &way;
    }
    if (!next) return {};
    world_.accounts().change(
        player.account, [&](Account& changed) { changed.facts.set(fact(*next), runtime::Clock::date()); });
    return {addressed(anyLine((*next)["say"]), world_.nameToSay(player.account)), {}, wayOf(*next, {})};
}

SmallTalk::Answer SmallTalk::answer(const std::string& text, const Person& to) const {
    const std::string name = world_.nameToSay(to.account);
    const Json* topic = topicOf(text);
    const bool fHelps = isHelping(world_, me_, to.id()) && text.ends_with("?");
    if (!topic) return {addressed(anyLine(all_[fHelps ? "no idea" : "otherwise"]), name)};
    if ((*topic)["leads"].flag() && !world_.hasTask(me_, to)) return lead(to);
    const bool fSister = world_.isDazmora() && topic->has("sister");
    return {
        addressed(anyLine((*topic)[fSister ? "sister" : "say"]), name), (*topic)["move"].text(), wayOf(*topic, text)};
}

}  // namespace localworld

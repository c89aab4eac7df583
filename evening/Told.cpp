#include "evening/Told.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <regex>
#include <sstream>

#include "localworld/Connection.h"
#include "runtime/Clock.h"
#include "runtime/Utf.h"

using zantalia::Long;
using zantalia::MessageBody;
using zantalia::MessageField;
using zantalia::MsgTag;
using zantalia::Tag;

namespace {

constexpr std::size_t kLongestValue = 80, kLongestWords = 40;

enum class Noise { Line, After, Field, Secret, Nobody };
constexpr std::pair<Noise, std::string_view> kNoise[] = {
#define NOISE(kind, name) {Noise::kind, name},
#include "evening/Noise.def"
#undef NOISE
};
bool isNoise(Noise kind, std::string_view name) {
    return std::ranges::find(kNoise, std::pair(kind, name)) != std::end(kNoise);
}

// Names are told without what all of a table begin with.
constexpr std::string_view kPrefixes[] = {"kTagMessage", "kTag", "kDB"};
std::string shortName(const std::string& name) {
    for (const std::string_view prefix : kPrefixes) {
        if (name.starts_with(prefix)) return name.substr(prefix.size());
    }
    return name;
}

// Seconds or milliseconds since 1970.
bool isTime(const std::string& digits) {
    constexpr double kYear = 366.0 * 24 * 3600;
    const double now = double(runtime::Clock::date()) / 1000, number = std::atof(digits.c_str());
    return std::abs(number - now) < kYear || std::abs(number / 1000 - now) < kYear;
}

// Times, and the long numbers by which programs know each other, are others in each run.
std::string steady(std::string_view text) {
    constexpr std::size_t kShortestTime = 10, kShortestCode = 32;
    std::string result;
    while (!text.empty()) {
        const std::size_t digits = std::min(text.find_first_not_of("0123456789"), text.size()),
                          code = std::min(text.find_first_not_of("0123456789abcdef"), text.size());
        const std::string word(text.substr(0, std::max<std::size_t>(code, 1)));
        const bool fTime = digits == code && digits >= kShortestTime && isTime(word);
        result += fTime ? "(time)" : code >= kShortestCode ? "(code)" : word;
        text.remove_prefix(word.size());
    }
    return result;
}

std::string shortText(std::string text, std::size_t longest) {
    std::ranges::replace(text, '\n', ' ');
    return text.size() > longest ? std::string(runtime::utf16Prefix(text, int(longest))) + "..." : text;
}

std::string valueText(const std::string& value) {
    if (runtime::validUtf8(value) != value || value.find('\0') != value.npos) return "(bytes)";
    return shortText(steady(value), kLongestValue);
}

// Clocks go on, and a moment more or less changes nothing. Nor does a new text for the translators.
std::string seenText(const std::string& words) {
    static const std::regex kClock("[0-9]+(:[0-9][0-9])+|[0-9]+(?= (seconds?|min|minutes?)\\b)"), kGaps("\\s+"),
        kTexts("(Strings: )[0-9]+");
    const std::string steady = std::regex_replace(std::regex_replace(words, kClock, "(time)"), kTexts, "$1(all)");
    return shortText(std::regex_replace(steady, kGaps, " "), kLongestWords);
}

// The fields of that name: some are in both tables.
std::vector<Tag> tagsNamed(const std::string& name) {
    std::vector<Tag> tags;
    for (const std::string_view prefix : kPrefixes) {
        if (const Tag tag = Tag::makeTagFromName(std::string(prefix) + name)) tags.push_back(tag);
    }
    return tags;
}

// Whoever asks for a text can read the value, and whoever asks for a number.
void addField(MessageBody& body, Tag tag, const std::string& value) {
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    const bool fNumber = error == std::errc() && end == value.data() + value.size();
    if (value == "true" || value == "false") return body.addBoolean(tag, value == "true");
    if (!fNumber) return body.addString(tag, value);
    std::in_range<std::int32_t>(number) ? body.addInteger(tag, number) : body.addLong(tag, Long::from64(number));
}

// Up to the end of this part.
void readFields(std::istringstream& words, MessageBody& body, const std::string& me) {
    std::vector<Tag> tags;
    std::string value;
    const auto add = [&] {
        for (const Tag tag : std::exchange(tags, {})) addField(body, tag, value == "me" ? me : value);
    };
    for (std::string word; words >> word && word != ")";) {
        const std::size_t end = std::min(word.find_first_of("=("), word.size());
        std::vector<Tag> next = tagsNamed(word.substr(0, end));
        if (end == word.size() || next.empty()) {
            value += " " + word;
        } else if (add(); word[end] == '(') {
            readFields(words, body.createChild(next[0]), me);
        } else {
            tags = std::move(next);
            value = word.substr(end + 1);
        }
    }
    add();
}

}  // namespace

std::string Told::field(const std::string& name, const std::string& value) const {
    if (isNoise(Noise::Field, name) || value.empty()) return "";
    if (isNoise(Noise::Secret, name)) return " " + name + "=(" + std::to_string(value.size()) + " hidden)";
    const bool fThing = name.find("tem") != name.npos;  // its number may be his
    const std::string text = value == me_ && !fThing ? "me" : valueText(value);
    return text == "(time)" || text == "(code)" ? "" : " " + name + "=" + text;
}

std::string Told::fieldsOf(const MessageBody& body) const {
    std::string text;
    for (const MessageField& each : body.getFields()) {
        const std::string name = shortName(each.tag.toDebugString());
        const Long* number = std::get_if<Long>(&each.value);
        if (number && name == "ID") continue;  // the world counts its letters and photos
        text += field(name, number ? std::to_string(number->to64()) : each.valueText());
    }
    for (const MessageBody* child : body.children()) {
        text += " " + shortName(child->getTag().toDebugString()) + "(" + fieldsOf(*child) + " )";
    }
    return text;
}

std::string Told::nameOf(zantalia::MsgTag kind) { return shortName(kind.toDebugString()); }

runtime::Ref<zantalia::Message> Told::message(const std::string& line, int me) {
    static const std::map<std::string, MsgTag> kinds = [] {
        std::map<std::string, MsgTag> named;
        for (const MsgTag kind : MsgTag::getMessagesToCheck()) named.emplace(nameOf(kind), kind);
        return named;
    }();
    std::istringstream words(line);
    std::string name;
    words >> name;
    const auto kind = kinds.find(name);
    if (kind == kinds.end()) return nullptr;
    const auto message = zantalia::Message::makeMessage(kind->second);
    readFields(words, message->getBody(), std::to_string(me));
    return message;
}

bool Told::isLeftOut(const std::string& line) {
    const auto begins = [begun = line + " "](const auto& noise) {
        return noise.first == Noise::Line && begun.starts_with(noise.second);
    };
    return std::ranges::any_of(kNoise, begins);
}

bool Told::isForNobody(const std::string& name) { return isNoise(Noise::Nobody, name); }

bool Told::add(const std::string& line) {
    if (line.empty() || isLeftOut(line)) return false;
    if (!lines_.empty() && lines_.back().first == line) {
        ++lines_.back().second;
    } else {
        lines_.emplace_back(line, 1);
    }
    return true;
}

void Told::begin(localworld::World& world, int player, bool fAlone) {
    first_ = me_ = std::to_string(player);
    before_.emplace(world, fAlone ? std::set<std::string>() : std::set{me_});
}

bool Told::frame(std::string_view frame, int player) {
    if (player) setPlayer(player);
    if (!hasBegun()) return false;
    const auto message = localworld::messageOf(frame);
    return add(message ? nameOf(message->getTag()) + fieldsOf(message->getBody()) : "nonsense");
}

// What the program offers, the world does.
void Told::answer(std::string_view frame) {
    const auto message = hasBegun() ? localworld::messageOf(frame) : nullptr;
    const int status = message ? message->getBody().getKserror().code() : 0;
    if (status != 0) add("refused " + nameOf(message->getTag()) + " Status=" + std::to_string(status));
}

bool Told::page(const runtime::HttpQuery& query) {
    if (!hasBegun()) return false;
    std::string line = query.path();
    for (const auto& [name, value] : query.variables()) line += field(name, value);
    for (const runtime::HttpFile& file : query.files()) line += field("file", file.name);
    return add(line);
}

void Told::leaveNetwork(double milliseconds) {
    backAt_ = runtime::Clock::now() + milliseconds;
    if (onLeave) onLeave();
}

std::string Told::seen(const std::string& file, const std::vector<std::string>& words, const std::string& name) {
    std::string line = "seen " + std::filesystem::path(file).stem().string() + ":", before;
    for (std::string each : words) {
        if (const std::size_t at = name.empty() ? each.npos : each.find(name); at != each.npos)
            each.replace(at, name.size(), "(me)");
        if (!isNoise(Noise::After, before)) line += (line.ends_with(':') ? " " : " | ") + seenText(each);
        before = each;
    }
    return words.empty() ? "" : line;
}

std::string Told::text(localworld::World& world) const {
    Told all = *this;
    all.me_ = first_;
    if (hasBegun()) {
        for (const auto& [table, row] : Known(world, before_->players()).since(*before_)) {
            std::string line = table;
            for (const auto& [name, value] : row) line += value == "0" ? "" : all.field(name, value);
            if (line != table) all.add(line);
        }
    }
    std::string text;
    for (const auto& [line, times] : all.lines_) text += line + (times > 1 ? "  x" + std::to_string(times) : "") + "\n";
    return text;
}

#include "evening/Others.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <set>
#include <sstream>

#include "client/diag/Output.h"
#include "evening/Told.h"

using localworld::Person;
using localworld::Room;
using localworld::Visitor;
using zantalia::MsgTag;

namespace {

int below(std::minstd_rand& dice, std::size_t end) { return int(dice() / 8 % end); }

const auto& oneOf(std::minstd_rand& dice, const auto& list) { return list[std::size_t(below(dice, std::size(list)))]; }

std::string kindOf(const std::string& line) { return line.substr(0, line.find(' ')); }

// "Echo User=me Text=PlaceOrder"
std::string verbOf(const std::string& line) { return line.substr(0, line.find_first_of(":(")); }

// Where the values of a line begin, and how long they are: "me", "PlaceOrder", "5" and "Fries".
std::vector<std::pair<std::size_t, std::size_t>> valuesIn(const std::string& line) {
    std::vector<std::pair<std::size_t, std::size_t>> values;
    for (std::size_t at = 0; (at = line.find_first_of("=:,", at)) != line.npos;) {
        const std::size_t end = std::min(line.find_first_of("=:, ", ++at), line.size());
        values.emplace_back(at, end - at);
    }
    return values;
}

}  // namespace

Others::Others(const runtime::Ref<localworld::World>& world, const Told& player) : world_(world), player_(player) {
    // Both sign in at once: whoever says nothing in a shorter script has his number all the same.
    for (const char* name : {"ben", "cat"}) visitors_.try_emplace(name, world, name).first->second.signIn();
}

const Room* Others::room() const {
    const Person* player = world_->person(player_.player());
    return player ? player->room() : nullptr;
}

void Others::follow(Visitor& one) const {
    if (!one.town || !one.town->isOpen()) {
        one.signIn(one.id);
        one.enter();
    }
    one.say(one.info, MsgTag::kTagMessageAlive, zantalia::Nothing());
    const Room* there = room();
    const Person* person = world_->person(one.id);
    if (!there || !person || person->room() == there) return;
    const zantalia::RoomWish wish{
        .type = "town", .room = there->path(), .owner = there->owner(), .details = there->details()};
    one.say(one.town, MsgTag::kTagMessageChangeRoom, wish);
    one.stand(person->at());
}

std::string Others::play(const std::string& name, const std::string& line) {
    std::istringstream text(line);
    std::string verb, words;
    text >> verb >> std::quoted(words);
    const auto found = visitors_.find(name);
    if (found == visitors_.end()) return "nobody here is called " + name;
    Visitor& one = found->second;
    const auto message = Told::message(words, one.id);
    if (verb != "say" || !message) return "without a program one can only say a message, as .told files name it";
    for (auto& [other, visitor] : visitors_) {
        follow(visitor);
        visitor.heard.clear();
    }
    // Most of it the world refuses, and says so.
    runtime::setLogSink([](runtime::LogLevel, std::string_view text) {
        if (text.find("nothing is there") != text.npos) zantalia::Output::write(zantalia::OutputLevel::Error, text);
    });
    one.say(one.town, *message);
    zantalia::Output::install();
    for (const auto& [other, visitor] : visitors_) {
        if (other != name && visitor.last(message->getTag())) heard_.insert(kindOf(words));
    }
    return "";
}

void Others::readTold() {
    namespace fs = std::filesystem;
    for (const fs::path& file : std::set<fs::path>(fs::directory_iterator("evening"), {})) {  // in an order
        if (file.extension() != ".told") continue;
        std::ifstream told(file);
        std::string room;
        for (std::string line; std::getline(told, line);) {
            line.resize(std::min(line.find("  x"), line.size()));  // said so often
            const auto message = Told::message(line, 0);
            if (!message) continue;
            if (message->getTag() == MsgTag::kTagMessageChangeRoom) {
                room = message->getString(zantalia::Tag::kTagPlaceName);
            } else if (Lines& lines = told_[room]; !std::ranges::count(lines, verbOf(line), verbOf)) {
                lines.push_back(line);
            }
        }
    }
}

// What was said there comes up again and again, and some of what was said elsewhere.
void Others::learnRoom(std::minstd_rand& dice) {
    constexpr int kFromElsewhere = 5;
    path_ = room()->path();
    topics_ = told_[path_];
    for (int i = 0; i < kFromElsewhere; ++i) {
        const auto& lines = std::next(told_.begin(), below(dice, told_.size()))->second;
        if (!lines.empty()) topics_.push_back(oneOf(dice, lines));
    }
}

std::string Others::anyWord(std::minstd_rand& dice) const {
    static constexpr const char* kLimits[] = {"", "-1", "2147483647", "-2147483648", "99999999999"};
    constexpr int kSmall = 12;
    switch (below(dice, 6)) {
        case 0:
            return oneOf(dice, kLimits);
        case 1:
            return std::to_string(below(dice, kSmall));
        case 2:
            return std::to_string(oneOf(dice, room()->people())->id());
        default:
            const std::string& line = oneOf(dice, topics_);
            const auto values = valuesIn(line);
            if (values.empty()) return "";
            const auto& [at, size] = oneOf(dice, values);
            return line.substr(at, size);
    }
}

// One of each kind: a seat, a job.
Others::Lines Others::freeSlots() const {
    const auto& slots = room()->plan().slots;
    std::set<std::string> kinds;
    Lines lines;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (room()->slots()[i] == 0 && kinds.insert(slots[i].type).second)
            lines.push_back("SlotChange Slot=" + std::to_string(i) + " Take=true");
    }
    return lines;
}

std::string Others::anything(std::minstd_rand& dice) {
    constexpr int kTogether = 6, kLong = 20;
    // They say for a while what belongs together, some of it again with other words, and rather what others hear.
    if (below(dice, kLong) == 0) at_ = std::size_t(below(dice, topics_.size()));
    if (below(dice, 4)) last_.clear();
    for (int tries = 4; tries > 0 && !heard_.contains(kindOf(last_)); --tries)
        last_ = topics_[(at_ + std::size_t(below(dice, kTogether))) % topics_.size()];
    std::string line = last_;
    for (auto values = valuesIn(line); !values.empty() && below(dice, 2); values = valuesIn(line)) {
        const auto& [at, size] = oneOf(dice, values);
        line.replace(at, size, anyWord(dice));
    }
    return line;
}

std::string Others::improvise(std::minstd_rand& dice) {
    constexpr int kMost = 7, kMoment = 25;
    if (!room()) return "";
    if (told_.empty()) readTold();
    const bool fNew = path_ != room()->path();
    if (fNew) learnRoom(dice);
    const int pause = kMoment << below(dice, 7);  // some talk fast, some slowly
    const bool fBen = below(dice, 4);             // he has the jobs: much counts only of who works
    std::ostringstream lines;
    const auto say = [&lines](const char* who, const std::string& line) {
        lines << "with " << who << ": say " << std::quoted(line) << "\n";
    };
    if (fNew || below(dice, 4) == 0) {
        for (const std::string& line : freeSlots()) say("ben", line);
    }
    for (int i = below(dice, kMost); i >= 0; --i) {
        const std::string line = anything(dice);
        if (fBen || !line.starts_with("SlotChange")) say(fBen ? "ben" : "cat", line);
        if (below(dice, 2)) lines << "wait " << pause << "\n";
    }
    return lines.str();
}

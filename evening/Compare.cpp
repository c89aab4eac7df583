#include "evening/Compare.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <regex>
#include <set>
#include <sstream>
#include <stdexcept>

#include "client/core/web/SystemLink.h"
#include "evening/Walk.h"
#include "evening/apart.h"
#include "localworld/Dates.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Loop.h"
#include "runtime/Screen.h"
#include "runtime/painter/Workers.h"

using namespace runtime;

namespace {

constexpr char kNext = '\f';
constexpr const char *kIs = "is", *kShould = "should be";
constexpr const char* kHome = "place/arcadia-boardwalk-exterior";

bool isMeant(Compare::By by, const std::string& line) {
    static const std::pair<Compare::By, std::regex> kMeant[] = {
#define DIFFERS(by, pattern, why) {Compare::By::by, std::regex(pattern)},
#include "evening/Differs.def"
#undef DIFFERS
    };
    return std::ranges::any_of(
        kMeant, [&](const auto& one) { return one.first == by && std::regex_search(line, one.second); });
}

void play(Day& day, const std::string& script) {
    std::istringstream lines(script);
    const std::string fault = day.improvise([&lines] {
        std::string line;
        std::getline(lines, line);
        return line;
    });
    if (!fault.empty()) throw std::runtime_error(fault);
}

void signIn(Day& day) {
    play(day,
         "tap \"nameField\"\nkey Ctrl+A\ntext \"ada@example.com\"\ntap \"passwordField\"\ntext \"plum cake\"\n"
         "tap \"signInButton\"\nexpect players \"Ada Plum\"");
}

using Look = std::function<void(const Walk::Way&, Walk&)>;

// Opens each screen at its own moment after that date, so that both programs show it at the same one. Says when he is
// back in the first room.
std::int64_t goRound(Day& day, std::int64_t date, const Look& look = nullptr) {
    constexpr std::int64_t kBegun = 60000, kEach = 5000;
    const auto pass = [&day](double milliseconds) { day.pass(milliseconds); };
    const auto waitUntil = [&](std::int64_t moment) { pass(std::max(0.0, double(moment - Clock::date()))); };
    Walk walk(day.screen(), pass);
    waitUntil(date += kBegun);
    for (const Walk::Way& way : Walk::ways(day.stage())) {
        waitUntil(date);
        look ? look(way, walk) : void(walk.open(way));
        if (!walk.leave()) throw std::runtime_error(way.name + ": no way back");
        date += kEach;
    }
    zantalia::SystemLink::navigateTo(kHome);
    waitUntil(date += kBegun);
    return date;
}

// What he opens next opens while this still loads.
void hurry(Day& day) {
    constexpr double kHaste = 300;
    zantalia::SystemLink::navigateTo("profile/friends");
    day.pass(kHaste);
}

// Nobody is there for so long.
void leaveOn(double milliseconds) {
    constexpr double kFrames = 0.1;  // a second
    const double usual = Loop::get().frameRate();
    Loop::get().setFrameRate(kFrames);
    Loop::get().step(milliseconds);
    Loop::get().setFrameRate(usual);
}

std::vector<std::pair<std::string, Sight>> screensOf(const std::string& seen) {
    std::vector<std::pair<std::string, Sight>> screens;
    for (std::size_t at = seen.find(kNext), end; at != seen.npos; at = end) {
        end = seen.find(kNext, at + 1);
        const std::string one = seen.substr(at + 1, end - at - 1);
        const std::size_t name = one.find('\n');
        screens.emplace_back(one.substr(0, name), Sight(one.substr(name + 1)));
    }
    return screens;
}

void tell(const std::vector<std::string>& lines) {
    constexpr std::size_t kMost = 8;
    for (std::size_t i = 0; i < std::min(kMost, lines.size()); ++i) std::fprintf(stderr, "    %s\n", lines[i].c_str());
    if (lines.size() > kMost) std::fprintf(stderr, "    and %zu more\n", lines.size() - kMost);
}

}  // namespace

std::optional<Compare::By> Compare::byName(const std::string& name) {
    int width = 0, height = 0;
    if (std::sscanf(name.c_str(), "%dx%d", &width, &height) == 2) return By::Size;
    return name == "words"    ? std::optional(By::Words)
           : name == "player" ? std::optional(By::Player)
           : name == "days"   ? std::optional(By::Days)
                              : std::nullopt;
}

Compare::Compare(const Day::Settings& settings, std::int64_t date, const std::string& by,
                 std::vector<std::string> screens)
    : by_(byName(by).value()),
      used_(settings),
      new_(settings),
      date_(by_ == By::Days ? date + localworld::kWeeks : date),  // into another year
      screens_(std::move(screens)) {
    used_.fLongWords = by_ == By::Words;
    used_.open = new_.open = kHome;
    if (by_ == By::Player) new_.open = "";  // who comes by a link isn't asked who he is
    if (by_ == By::Size) std::sscanf(by.c_str(), "%dx%d", &new_.width, &new_.height);
    new_.folder += ".new";
    std::filesystem::create_directories(new_.folder);
}

Compare::~Compare() { std::filesystem::remove_all(new_.folder); }

std::string Compare::pictureOf(const std::string& screen, const char* whose) const {
    std::string name = screen + " " + whose + ".png";
    std::ranges::replace(name, '/', '-');
    return used_.pictures + "/" + name;
}

void Compare::handOver(Day& day) const {
    apart([&] {
        day.moveTo(new_.folder);
        return day.end();
    });
    if (by_ != By::Player) return;
    for (const auto& file : std::filesystem::directory_iterator(new_.folder)) {
        if (!file.path().filename().string().starts_with("localworld")) std::filesystem::remove_all(file);
    }
}

std::string Compare::playUsed() const {
    Day day(used_, date_);
    day.arrive();
    if (by_ == By::Words) return seeAll(day, date_, kIs);
    std::int64_t date = goRound(day, date_);
    if (by_ == By::Size) {
        day.stage().resize(new_.width, new_.height);
        return seeAll(day, date, kIs);
    }
    by_ == By::Days ? leaveOn(3.0 * localworld::kDays) : play(day, "tap \"Account\"\ntap \"Sign out\"\nwait 3000");
    date = Clock::date();
    handOver(day);
    if (by_ == By::Player) signIn(day);
    return seeAll(day, date, kIs);
}

std::string Compare::playNew(std::int64_t date) const {
    const bool fSameEvening = by_ == By::Size || by_ == By::Words;
    Day day(new_, fSameEvening ? date_ : date);
    if (by_ == By::Player) signIn(day);
    day.arrive();
    if (by_ == By::Size) goRound(day, date_);
    return seeAll(day, date, kShould);
}

std::string Compare::seeAll(Day& day, std::int64_t date, const char* whose) const {
    std::string seen = std::to_string(date);
    goRound(day, date, [&](const Walk::Way& way, Walk& walk) {
        if (!screens_.empty() && std::ranges::find(screens_, way.name) == screens_.end()) return;
        Chance::begin(1);
        day.stage().pointerMoved({});  // what is under it looks otherwise
        if (by_ == By::Player) hurry(day);
        const bool fThere = walk.open(way);
        seen += kNext + way.name + "\n" + (fThere ? Sight(day.stage(), walk.faults()).text() : "");
        if (!used_.pictures.empty()) savePng(day.screen().picture(), pictureOf(way.name, whose));
    });
    return seen;
}

std::vector<std::string> Compare::differences(const std::string& screen, const Sight& is, const Sight& should) const {
    constexpr double kFar = 0.02;  // of the window
    std::vector<std::string> lines = is.faultsBeside(should);
    if (by_ != By::Words) {
        const auto changes = is.changesFrom(should, kFar * std::min(new_.width, new_.height));
        lines.insert(lines.end(), changes.begin(), changes.end());
    }
    std::erase_if(lines, [&](const std::string& line) { return isMeant(by_, screen + ": " + line); });
    return lines;
}

int Compare::countFaults(const std::string& command) const {
    Workers::stayAlone();
    const std::string is = apart([this] { return playUsed(); });
    const std::string should = apart([&] { return playNew(std::atoll(is.c_str())); });
    for (const std::string& seen : {is, should}) {
        if (seen.find(kNext) != seen.npos) continue;
        std::fprintf(stderr, "No screen was seen: %s\n", seen.c_str());
        return 1;
    }
    int count = 0;
    std::set<std::string> told;  // what stands on several screens is told with the first
    const auto seen = screensOf(is);
    for (const auto& [screen, sight] : screensOf(should)) {
        const auto same = std::ranges::find(seen, screen, [](const auto& one) { return one.first; });
        std::vector<std::string> lines = differences(screen, same == seen.end() ? Sight("") : same->second, sight);
        std::erase_if(lines, [&told](const std::string& line) { return !told.insert(line).second; });
        count += int(lines.size());
        if (!lines.empty()) {
            std::fprintf(stderr, "%s '%s'\n", command.c_str(), screen.c_str());
            tell(lines);
        } else if (!used_.pictures.empty()) {
            for (const char* whose : {kIs, kShould}) std::filesystem::remove(pictureOf(screen, whose));
        }
    }
    std::printf("%s: %d differences\n", command.c_str(), count);
    return count;
}

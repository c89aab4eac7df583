#include "evening/Monkey.h"

#include <algorithm>
#include <cmath>
#include <iomanip>
#include <sstream>

#include "evening/Walk.h"
#include "runtime/GpuStage.h"
#include "runtime/Inspector.h"
#include "runtime/LastTap.h"
#include "runtime/Script.h"
#include "runtime/Stage.h"
#include "runtime/TextClient.h"

using namespace runtime;

namespace {

constexpr const char* kKeys[] = {"Escape", "Escape", "Enter", "Tab",  "Shift+Tab", "Delete", "Backspace", "Space",
                                 "Left",   "Right",  "Up",    "Down", "PageDown",  "End",    "Ctrl+A",    "Ctrl+V"};
constexpr const char* kTexts[] = {
    "Hello",        "Marlo",       "3",
    "-1",           "99999999999", " ",
    "<b>a & b</b>", "Grüße 🍰",    "a very long word: Donaudampfschifffahrtsgesellschaftskapitänsmützenabzeichen"};
constexpr const char* kCommands[] = {"/club 30", "/experience 40000", "/gems 500", "eggs", "treats halloween"};
constexpr int kRiches = 2;  // of these open him most doors
// What leads away from all that is still on its way.
constexpr const char* kWaysOut[] = {
    "Back", "Yes", "No", "OK", "close", "closeProfile", "closeMenu", "Close", "Cancel", "closeDialog"};
// What a player looks for who wants to get out of something.
constexpr const char* kWaysBack[] = {
    "guestButton", "Don't ask me again",
    "closeDialog", "close",
    "closeButton", "closeMenu",
    "closeDrawer", "closeProfile",
    "closePrizes", "closeStore",
    "closeShop",   "closeX",
    "Close",       "Cancel",
    "Not now",     "No",
    "OK",          "BACK",
    "Leave",       "Skip"};

std::string quoted(const std::string& text) {
    std::string result = "\"";
    for (const char c : text) result += (c == '"' || c == '\\' ? "\\" : "") + std::string(1, c);
    return result + "\"";
}

void collect(const DisplayObject& object, std::vector<const DisplayObject*>& takers) {
    static const EventType kPresses[] = {"click", "mouseDown", "touch"};
    if (!object.visible()) return;
    if (std::ranges::any_of(kPresses, [&](const EventType& type) { return object.hasEventListener(type); }))
        takers.push_back(&object);
    if (auto* group = dynamic_cast<const Container*>(&object)) {
        for (const Ref<DisplayObject>& child : group->children()) collect(*child, takers);
    }
}

// The words on it, if there are some.
std::string wordsOn(const DisplayObject& object) {
    if (auto* text = dynamic_cast<const TextClient*>(&object)) return text->text();
    auto* group = dynamic_cast<const Container*>(&object);
    if (!group) return "";
    for (const Ref<DisplayObject>& child : group->children()) {
        if (std::string words = wordsOn(*child); !words.empty()) return words;
    }
    return "";
}

std::string numbers(Point at) { return std::to_string(std::lround(at.x)) + " " + std::to_string(std::lround(at.y)); }

}  // namespace

bool Monkey::isThere(const std::string& name) const { return Script::find(stage_, name).has_value(); }

// He is on his way into the world, or between two rooms.
bool Monkey::isAway() const { return Walk::ways(stage_).empty(); }

bool Monkey::canTap(const std::string& name) const {
    const auto target = Script::find(stage_, name);
    return target && LastTap::of(stage_).isFree(stage_, target->at);
}

std::string Monkey::anyPoint() {
    return numbers({double(below(int(stage_.stageWidth()))), double(below(int(stage_.stageHeight())))});
}

// A point that is on the screen however the phone is held.
std::string Monkey::anyInBoth() {
    const int side = int(std::min(stage_.stageWidth(), stage_.stageHeight()));
    return numbers({double(below(side)), double(below(side))});
}

// What is there, as a script would call it.
std::string Monkey::nameOf(const DisplayObject& object, Point at) const {
    for (const std::string& name : {object.name(), wordsOn(object)}) {
        const auto found = name.empty() || name.find('\n') != name.npos ? std::nullopt : Script::find(stage_, name);
        if (found && numbers(found->at) == numbers(at)) return quoted(name);
    }
    return numbers(at);
}

// Something that can be pressed, mostly in front. Of some he takes what he has pressed least.
std::string Monkey::anyTarget() {
    constexpr int kTries = 20, kChoice = 3;
    std::vector<const DisplayObject*> all;
    if (stage_.gpuStage()) collect(*stage_.gpuStage(), all);
    collect(stage_, all);
    std::vector<std::string> found;
    for (int i = 0; i < kTries && found.size() < kChoice && !all.empty(); ++i) {
        const DisplayObject& object = *all[std::size_t(std::max(below(int(all.size())), below(int(all.size()))))];
        const std::optional<Point> at = Script::reach(stage_, object);
        if (!at || !LastTap::of(stage_).isFree(stage_, *at)) continue;  // a script would wait, and it may be gone then
        found.push_back(nameOf(object, *at));
    }
    if (found.empty()) return anyPoint();
    const auto target = std::ranges::min_element(found, {}, [this](const std::string& one) { return pressed_[one]; });
    ++pressed_[*target];
    return *target;
}

// He comes back to screens that lie side by side: what he has begun there is still on its way.
std::string Monkey::anyScreen() {
    constexpr int kTogether = 3;
    std::vector<Walk::Way> ways = Walk::ways(stage_);
    if (ways.empty()) return leave();
    // Rooms take long. Who began in one also goes from room to room.
    const bool fRooms = !seen_.empty() && seen_.front().starts_with("open \"place/") && below(2);
    if (fRooms || below(3)) std::erase_if(ways, [=](const Walk::Way& way) { return way.room.empty() == fRooms; });
    const std::size_t screen = below(3) ? likes_ + std::size_t(below(kTogether)) : dice_();
    const Walk::Way& way = ways[screen % ways.size()];
    return "open " + quoted(way.name) + "\nwait " + std::to_string(100 * below(20));
}

// What takes several lines goes on as long as it can be done.
std::string Monkey::planned() {
    while (!plan_.empty()) {
        const auto [verb, words] = plan_.front();
        plan_.pop_front();
        if (verb == "tap" ? canTap(words) : stage_.wantsText())
            return verb + " " + (verb == "key" ? words : quoted(words));
        plan_.clear();
    }
    return "";
}

std::string Monkey::begin(Plan plan) {
    plan_ = std::move(plan);
    const std::string line = planned();
    return line.empty() ? "tap " + anyTarget() : line;
}

std::string Monkey::leave() {
    std::vector<std::string> ways;
    std::ranges::copy_if(kWaysOut, std::back_inserter(ways), [this](const char* name) { return isThere(name); });
    return ways.empty() ? "key Escape" : begin({{"tap", ways[std::size_t(below(int(ways.size())))]}});
}

bool Monkey::canDo(const std::string& line) const {
    std::istringstream words(line);
    std::string verb, target;
    words >> verb >> std::quoted(target);
    if (verb == "open") return !isAway();
    if (verb == "text" || (verb == "key" && target != "Escape")) return stage_.wantsText();
    return line.find('"') == line.npos || canTap(target);
}

// The next thing that he has seen, as soon as it can be done; after the last he begins anew.
std::string Monkey::follow() {
    constexpr int kLooks = 8, kLoads = 30;
    for (; at_ < seen_.size(); ++at_) {
        if (canDo(seen_[at_])) {
            looks_ = 0;
            return seen_[at_++];
        }
        if (++looks_ < (isAway() ? kLoads : kLooks)) {
            const std::string other = isAway() || below(calm_) ? "" : otherwise();
            if (!other.empty()) return other;
            if (waits_-- > 0) ++steps_;
            return "wait 500";
        }
    }
    at_ = 0;
    return "";
}

// Something else that he has seen and can do here: what belongs together comes in another order.
std::string Monkey::otherwise() {
    constexpr int kTries = 20;
    for (int i = 0; i < kTries && !seen_.empty(); ++i) {
        const std::string& line = seen_[std::size_t(below(int(seen_.size())))];
        if (line.starts_with("tap \"") && canDo(line)) return line;
    }
    return "";
}

// He signs out once he has closed what is in his way.
std::string Monkey::signOut() {
    if (closes_-- > 0 && !canTap("Account")) return leave();
    closes_ = 0;
    return begin({{"tap", "Account"}, {"tap", "Sign out"}});
}

// He runs away from what he has just begun: its answers find him elsewhere.
std::string Monkey::runAway() {
    left_ = seen_.empty() ? std::max(0, below(6) - 2) : below(2 * calm_);
    if (poor_ > 0) return begin({{"tap", "chat"}, {"text", kCommands[--poor_]}, {"key", "Enter"}});
    switch (below(10)) {
        case 0:
        case 1:
            closes_ = 5;
            return signOut();
        case 2:
            return leave();
        case 3:  // the same once more
            at_ -= at_ > 0;
            return follow();
        case 4:
        case 5: {
            left_ = below(3);
            const std::string line = otherwise();
            return line.empty() ? leave() : line;
        }
        default:
            return anyScreen();
    }
}

// He comes back as somebody new, who has nothing yet.
std::string Monkey::signIn() {
    poor_ = seen_.empty() ? kRiches : 0;
    if (std::exchange(fInside_, false)) at_ = 0;
    if (at_ < seen_.size() && canDo(seen_[at_])) return seen_[at_++];
    if (!below(12)) return habit();
    return canTap("guestButton") ? "tap \"guestButton\"" : "wait 500";
}

std::string Monkey::anything() {
    std::string line = planned();
    if (line.empty() && isThere("guestButton")) return signIn();
    fInside_ |= !isAway();
    if (line.empty() && closes_ > 0) line = signOut();
    if (line.empty() && fInside_ && left_-- <= 0) line = runAway();
    if (line.empty()) line = follow();
    if (line.empty() && isAway() && below(4)) line = "wait 500";
    return line.empty() ? habit() : line;
}

std::string Monkey::habit() {
    const auto oneOf = [this](const auto& list) { return std::string(list[below(int(std::size(list)))]); };
    const auto tap = [this] { return "tap " + anyTarget(); };
    const std::pair<int, std::function<std::string()>> habits[] = {
        {60, tap},
        {25, [&] { return leave(); }},
        {2, [&] { return "tap " + anyPoint(); }},
        {2, [&] { return "drag " + anyPoint() + " " + anyPoint(); }},
        {2, [&] { return "menu " + anyTarget(); }},
        {2, [&] { return "point " + anyTarget(); }},
        {3, [&] { return "key " + oneOf(kKeys); }},
        {5, [&] { return begin({{"text", oneOf(kTexts)}}); }},
        {6, [&] { return "wait " + std::to_string(100 * (1 + below(20))); }},
        {3,
         [&] {
             return begin({{"tap", "chat"}, {"text", "/drop " + std::to_string(100 * below(40))}, {"key", "Enter"}});
         }},
        {3, [&] { return begin({{"tap", "chat"}, {"text", oneOf(kCommands)}, {"key", "Enter"}}); }},
        {stage_.fingerSize() > 0 ? 1 : 0, [&] { return "away " + std::to_string(1000 * (1 + below(30))); }},
        {stage_.fingerSize() > 0 ? 2 : 0, [&] { return "turn\ntap " + anyInBoth() + "\nwait 500\nturn"; }},
    };
    int at = 0;
    for (const auto& [share, line] : habits) at += share;
    at = below(at);
    for (const auto& [share, line] : habits) {
        if ((at -= share) < 0) return line();
    }
    return "";
}

// What closes something, if there is such a thing. What is still there after some taps is a word like any other, and
// what was tapped a moment ago may go by itself.
std::string Monkey::close() {
    constexpr int kMostTaps = 6;
    for (const char* name : kWaysBack) {
        const auto way = Script::find(stage_, name);
        if (!way) continue;
        if (!LastTap::of(stage_).isFree(stage_, way->at)) return "wait 500";
        taps_ = std::exchange(closing_, name) == name ? taps_ + 1 : 1;
        if (taps_ <= kMostTaps) return "tap " + quoted(name) + "\nwait 1000";
    }
    return "";
}

// Nothing when he is free to go on.
std::string Monkey::wayBack() {
    if (const std::string way = close(); !way.empty()) return way;
    if (isThere("mainButton") && isThere("chat")) return "";
    switch (patience_ % 4) {
        case 0:
            return "key Escape\nwait 500";
        case 1:
            return "wait 5000";
        default:
            return "tap " + anyTarget() + "\nwait 500";
    }
}

// Everybody has a home with a floor.
std::string Monkey::travel() {
    constexpr int kTries = 12;
    const bool fThere = Inspector::text("players").find(" in condos/") != std::string::npos;
    // He may be on his way out, by a door that he has just tapped.
    if (fThere && !std::exchange(fWasThere_, true)) return "wait 10000";
    fWasThere_ = fThere;
    if (fThere || ++tries_ == kTries) {
        tries_ = 0;
        ++check_;
        return "expect players \" in condos/\"\nwait 3000";
    }
    if (isThere("My home")) return "tap \"My home\"\nwait 3000";
    // Something may lie on the menu.
    const std::string way = tries_ % 2 ? "" : close();
    if (!way.empty()) return way;
    return isThere("mainButton") && tries_ % 4 != 3 ? "tap \"mainButton\"\nwait 1000" : "key Escape\nwait 3000";
}

// Not everywhere is floor: people stand there, and tables.
std::string Monkey::walk() {
    constexpr int kTries = 16;
    const bool fWalks = Inspector::text("players").find("walks") != std::string::npos;
    if (fWalks || ++tries_ == kTries) {
        ++check_;
        return fWalks ? "wait 100" : "expect players \"walks\"";
    }
    if (const std::string way = close(); !way.empty() && patience_-- > 0) {
        --tries_;
        return way;
    }
    // On a slow line he is there long before he sees it, and his tools. A menu may also lie over them.
    if (!isThere("inspect") && patience_-- > 0) {
        --tries_;
        return "key Escape\nwait 1000";
    }
    if (tries_ % 4 == 2) return "key Escape\nwait 500";
    // He may have a tool in his hand.
    const std::string tool = tries_ == 12 ? "edit" : "inspect";
    if (tries_ % 4 == 0 && isThere(tool)) return "tap " + quoted(tool) + "\nwait 500";
    // Upright, the room is a strip in the middle.
    const double width = stage_.stageWidth(), height = stage_.stageHeight();
    return "tap " + numbers({width * (1 + tries_ * 5 % kTries) / (kTries + 1),
                             height / 2 + 0.3 * std::min(height, width * 0.625)});
}

std::string Monkey::next() {
    if (!first_.empty()) return std::exchange(first_, "");
    if (steps_ > 0) {
        constexpr int kLooks = 4;
        return anything() + (--steps_ % kLooks ? "" : "\nlook");
    }
    if (!std::exchange(fWantsToGoOn_, true)) dice_.seed(seed_);  // whatever came before
    switch (check_) {
        case 0:
            if (const std::string back = patience_-- > 0 ? wayBack() : ""; !back.empty()) return back;
            ++check_;
            [[fallthrough]];
        case 1:
            return travel();
        case 2:
            return walk();
        case 3:
            ++check_;
            // The line takes the place of what he had begun to write: that may be a developer's command. Guests hear
            // how they can speak.
            return "tap \"chat\"\nkey Ctrl+A\ntext \"Is anybody here?\"\nkey Enter\nexpect " +
                   std::string(Inspector::text("players").starts_with("Guest") ? "tree \"Sign up\""
                                                                               : "told \"Is anybody here?\"");
        case 4:
            ++check_;
            return "wait 5000\nexpect purse \"as the world says\"";
        default:
            return "";
    }
}

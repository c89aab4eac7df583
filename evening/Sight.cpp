#include "evening/Sight.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <sstream>

#include "runtime/GpuStage.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

using namespace runtime;

namespace {

std::string inOneLine(std::string words) {
    std::ranges::replace_if(
        words, [](unsigned char c) { return c < ' '; }, ' ');
    return words;
}

std::string textOf(const Rect& place) {
    char text[80];
    std::snprintf(text, sizeof text, "%.0f,%.0f %.0fx%.0f", place.x, place.y, place.width, place.height);
    return text;
}

double distance(const Rect& one, const Rect& other) {
    return std::max({std::abs(one.x - other.x), std::abs(one.y - other.y), std::abs(one.right() - other.right()),
                     std::abs(one.bottom() - other.bottom())});
}

// What the other one lacks.
template <class T>
std::vector<T> only(const std::vector<T>& in, std::vector<T> others) {
    std::vector<T> result;
    for (const T& one : in) {
        const auto found = std::ranges::find(others, one);
        found == others.end() ? result.push_back(one) : void(others.erase(found));
    }
    return result;
}

}  // namespace

Sight::Sight(const Stage& stage, const std::vector<Eyes::Fault>& faults) {
    if (stage.gpuStage()) see(*stage.gpuStage());
    see(stage);
    if (stage.popup()) see(*stage.popup());
    for (const Eyes::Fault& fault : faults) {
        const std::string kind = fault.what.substr(0, fault.what.find(':')),
                          way = fault.what.substr(fault.what.rfind(", "));
        faults_.push_back({kind + way, inOneLine(fault.what)});
    }
}

void Sight::see(const DisplayObject& object) {
    if (!object.visible() || object.alpha() == 0 || object.isMask() || isMeant(object, Meant::Away)) return;
    const auto* text = dynamic_cast<const TextClient*>(&object);
    const auto* field = dynamic_cast<const TextField*>(&object);
    const bool fKey = object.buttonMode();
    const Rect shown = Stage::shownOf(object);
    if (((text && !text->text().empty()) || fKey) && !shown.isEmpty()) {
        std::string name = wayTo(object);
        if (text) name = "\"" + inOneLine(text->text()) + "\" in " + name;
        if (fKey && (!object.mouseEnabled() || !object.touchable())) name += " (off)";
        things_.push_back({name, shown, field ? letterSize(*field) : 0});
    }
    const auto* group = dynamic_cast<const Container*>(&object);
    if (!group) return;
    for (const Ref<DisplayObject>& child : group->children()) see(*child);
}

std::string Sight::text() const {
    std::ostringstream text;
    for (const Thing& thing : things_) {
        const Rect& place = thing.place;
        text << thing.name << "\t" << place.x << " " << place.y << " " << place.width << " " << place.height << " "
             << thing.letters << "\n";
    }
    for (const Fault& fault : faults_) text << fault.what << "\t" << fault.kind << "\tfault\n";
    return text.str();
}

Sight::Sight(const std::string& text) {
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        const std::size_t end = line.find('\t');
        const std::string name = line.substr(0, end), rest = line.substr(end + 1);
        if (rest.ends_with("\tfault")) {
            faults_.push_back({rest.substr(0, rest.find('\t')), name});
        } else {
            Thing thing{name, {}};
            std::istringstream(rest) >> thing.place.x >> thing.place.y >> thing.place.width >> thing.place.height >>
                thing.letters;
            things_.push_back(thing);
        }
    }
}

std::vector<std::string> Sight::faultsBeside(const Sight& other) const {
    static constexpr std::string_view kWorst[] = {"on other words", "covered", "cut off"};
    std::vector<std::string> lines;
    for (const Fault& fault : only(faults_, other.faults_)) lines.push_back(fault.what);
    std::ranges::stable_sort(lines, {}, [](const std::string& line) {
        return std::ranges::find_if(kWorst, [&line](std::string_view kind) { return line.starts_with(kind); }) - kWorst;
    });
    return lines;
}

std::vector<std::string> Sight::changesFrom(const Sight& other, double far) const {
    constexpr double kSameLetters = 0.06;
    std::vector<std::string> lines, letters, moved;
    for (const Thing& thing : only(other.things_, things_)) lines.push_back("gone: " + thing.name);
    for (const Thing& thing : only(things_, other.things_)) lines.push_back("new: " + thing.name);
    std::vector<Thing> others = other.things_;
    for (const Thing& thing : things_) {
        const auto same = std::ranges::find(others, thing);
        if (same == others.end()) continue;
        char sizes[80];
        std::snprintf(sizes, sizeof sizes, "letters of %.1f pixels, not %.1f: ", thing.letters, same->letters);
        if (std::abs(thing.letters - same->letters) > kSameLetters * same->letters)
            letters.push_back(sizes + thing.name);
        if (distance(thing.place, same->place) > far)
            moved.push_back("at " + textOf(thing.place) + ", not " + textOf(same->place) + ": " + thing.name);
        others.erase(same);
    }
    lines.insert(lines.end(), letters.begin(), letters.end());
    lines.insert(lines.end(), moved.begin(), moved.end());
    return lines;
}

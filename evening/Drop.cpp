#include "evening/Drop.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <set>
#include <stdexcept>

#include "client/protocol/ClientSocket.h"
#include "evening/Copies.h"
#include "runtime/GpuStage.h"
#include "runtime/Inspector.h"
#include "runtime/Meant.h"
#include "runtime/Stage.h"
#include "runtime/TextClient.h"
#include "runtime/painter/Workers.h"

using namespace runtime;
using zantalia::ClientSocket;

namespace {

constexpr char kThen = '\f';
constexpr double kSettles = 1000;         // what he did last is answered
constexpr double kBackAndSettled = 5000;  // two seconds away, and two later

// What is on the screen, but for people and their words: a line for each thing, with what it lies in.
void see(const Stage& stage, const DisplayObject& object, std::string way, std::string& lines) {
    if (!object.visible() || object.alpha() == 0 || isMeant(object, Meant::Away)) return;
    if (object.name() == "spark" || object.name() == "spinner") return;  // of meters: they pass
    const auto* text = dynamic_cast<const TextClient*>(&object);
    if (text || !object.name().empty()) {
        way += "/" + (object.name().empty() ? object.className() : object.name());
        lines += way;
        if (!object.mouseEnabled() || !object.touchable()) lines += " (takes no taps)";
        if (stage.focus() == &object) lines += " (in focus)";
        if (object.scrollRect()) lines += " (from " + std::to_string(std::lround(object.scrollRect()->y)) + " on)";
        if (text) lines += ": ";
        for (const char c : text ? text->text() : "") lines += c == '\n' ? '|' : c;
        lines += '\n';
    }
    const auto* group = dynamic_cast<const Container*>(&object);
    if (!group) return;
    for (const Ref<DisplayObject>& child : group->children()) see(stage, *child, way, lines);
}

std::string seen(const Day& day) {
    std::string lines = "/player: " + Inspector::text("players");
    const Stage& stage = day.stage();
    if (stage.gpuStage()) see(stage, *stage.gpuStage(), "", lines);
    see(stage, stage, "", lines);
    if (stage.popup()) see(stage, *stage.popup(), "/popup", lines);
    return lines;
}

std::vector<std::string> linesOf(const std::string& text) {
    std::vector<std::string> lines;
    for (std::size_t at = 0, end; (end = text.find('\n', at)) != text.npos; at = end + 1)
        lines.push_back(text.substr(at, end - at));
    return lines;
}

// The lines that the other one lacks. What lies in something that is named already says nothing new.
std::string only(const char* mark, const std::string& in, const std::string& other) {
    const std::vector<std::string> others = linesOf(other);
    std::multiset<std::string> known(others.begin(), others.end());
    std::string result, named;
    for (const std::string& line : linesOf(in)) {
        if (const auto found = known.find(line); found != known.end()) {
            known.erase(found);
        } else if (named.empty() || !line.starts_with(named) || line.find(": ") != line.npos) {
            result += std::string("  ") + mark + line + "\n";
            named = line + "/";
        }
    }
    return result;
}

}  // namespace

bool playDropping(const Day::Settings& settings, std::int64_t date, const std::string& script, int every) {
    Workers::stayAlone();
    Day day(settings, date);
    Copies copies(day, settings.folder, script, every, "with broken lines at time");
    std::string screen, twin;  // what he saw then; the same of who has waited as long, and his evening's end
    int toOther = -1;          // of the twin
    int last = 0;
    const std::string fault = day.play(script, [&](int line) {
        if (std::exchange(last, line) == line || line == 0) return;
        if (!day.isConnected(ClientSocket::kTypeInfo) || !day.isConnected(ClientSocket::kTypeTown)) return;
        if (!copies.begin("line " + std::to_string(line))) return;
        day.pass(kSettles);
        const std::string folder = settings.folder + ".twin" + std::to_string(line);
        int ends[2];
        std::fflush(nullptr);
        const pid_t other = pipe(ends) == 0 ? fork() : -1;
        if (other < 0) throw std::runtime_error("Can't start another process");
        if (other == 0) {
            toOther = ends[1];
            day.moveTo(folder);
        } else {
            close(ends[1]);
            char bytes[4096];
            for (ssize_t size; (size = read(ends[0], bytes, sizeof bytes)) > 0;) twin.append(bytes, std::size_t(size));
            waitpid(other, nullptr, 0);
            std::filesystem::remove_all(folder);
            day.breakLines();
        }
        const auto isOnTheWay = [&day] { return seen(day).find("/transition") != std::string::npos; };
        const bool fWasOnTheWay = isOnTheWay();  // he arrives later, then
        day.pass(settings.dead + kBackAndSettled);
        screen = fWasOnTheWay ? "" : seen(day);
        const std::string whole = twin.substr(0, twin.find(kThen));
        const std::string differs = only("gone: ", whole, screen) + only("new:  ", screen, whole);
        if (toOther < 0 && !isOnTheWay() && !differs.empty()) copies.complain("another screen\n" + differs);
    });
    const std::string end = kThen + (fault.empty() ? day.belongings() : fault);
    if (toOther >= 0) {
        const std::string words = screen + end;
        std::_Exit(write(toOther, words.data(), words.size()) == ssize_t(words.size()) ? 0 : 1);
    }
    if (copies.isCopy()) {
        const std::string other = twin.substr(std::min(twin.find(kThen), twin.size()));
        if (other != end) copies.complain("another end:" + end + "\nin place of" + other);
        copies.endAnyhow();
    }
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    return copies.allEndAs(day.belongings()) && fault.empty();
}

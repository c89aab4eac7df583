#include "runtime/Inspector.h"

#include <algorithm>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>

#include "runtime/GpuStage.h"
#include "runtime/Recorder.h"
#include "runtime/Screen.h"
#include "runtime/TextField.h"

namespace runtime {

namespace {

std::set<std::string>& hiddenFields() {
    static std::set<std::string> names;
    return names;
}

std::string inspectorNumber(double value) {
    char text[32];
    std::snprintf(text, sizeof(text), "%.1f", value);
    std::string number = text;
    if (number.ends_with(".0")) number.resize(number.size() - 2);
    return number == "-0" ? "0" : number;
}

void writeObject(const DisplayObject& object, int depth, std::string& out) {
    const Rect box = object.bounds(nullptr);
    out.append(std::size_t(depth) * 2, ' ');
    out += object.className();
    if (!object.name().empty()) out += " \"" + object.name() + "\"";
    out += " " + inspectorNumber(box.x) + "," + inspectorNumber(box.y) + " " + inspectorNumber(box.width) + "x" +
           inspectorNumber(box.height);
    if (!object.visible()) out += " hidden";
    if (object.alpha() != 1) out += " alpha " + inspectorNumber(object.alpha() * 100) + "%";
    if (object.rotation() != 0) out += " turned " + inspectorNumber(object.rotation());
    if (object.isMask()) out += " mask";
    if (object.mask()) out += " masked";
    if (object.scrollRect()) out += " scrolled";
    if (object.clipRect()) out += " clipped";
    if (!object.filters().empty()) out += " filtered";
    if (object.blendMode() != BlendMode::Normal) out += " blended";
    if (!object.mouseEnabled() || !object.touchable()) out += " untouchable";
    if (auto* field = dynamic_cast<const TextField*>(&object)) {
        std::string text = Inspector::shownText(*field);
        std::ranges::replace(text, '\n', '|');
        out += ": " + text;
    }
    out += '\n';
    if (auto* stage = dynamic_cast<const Stage*>(&object); stage && stage->gpuStage()) {
        writeObject(*stage->gpuStage(), depth + 1, out);
    }
    if (auto* container = dynamic_cast<const Container*>(&object)) {
        for (const Ref<DisplayObject>& child : container->children()) writeObject(*child, depth + 1, out);
    }
}

std::map<std::string, std::function<std::string()>>& inspectorTexts() {
    static std::map<std::string, std::function<std::string()>> texts;
    return texts;
}

}  // namespace

std::string Inspector::tree(const DisplayObject& root) {
    std::string out;
    writeObject(root, 0, out);
    return out;
}

void Inspector::hideTextOf(const std::string& name) { hiddenFields().insert(name); }

std::string Inspector::shownText(const TextField& field) {
    const bool fSecret = field.displayAsPassword() || hiddenFields().contains(field.name());
    return fSecret ? std::string(field.text().size(), '*') : field.text();
}

std::string Inspector::frameTimes(const Screen& screen) {
    const auto& frames = screen.frames();
    if (frames.empty()) return "no picture yet\n";
    const std::size_t count = frames.size();
    const auto median = [&](auto&& of, double part = 0.5) {
        std::vector<double> values;
        for (const Screen::FrameTimes& f : frames) values.push_back(of(f));
        std::sort(values.begin(), values.end());
        return inspectorNumber(values[std::min(count - 1, std::size_t(double(count) * part))]);
    };
    const auto total = [](const Screen::FrameTimes& f) { return f.total(); };
    const double seconds = (frames.back().at - frames.front().at) / 1000;
    std::ostringstream text;
    text << "first picture after " << inspectorNumber(screen.firstPictureAt()) << " ms\nlast " << count
         << " frames: " << inspectorNumber(seconds > 0 ? double(count - 1) / seconds : 0) << " a second, median "
         << median(total) << " ms (" << median([](auto& f) { return f.move; }) << " to move, "
         << median([](auto& f) { return f.record; }) << " to record, " << median([](auto& f) { return f.paint; })
         << " to draw), 95 % below " << median(total, 0.95) << " ms, slowest " << median(total, 1) << " ms, "
         << frames.back().commands << " commands\n";
    return text.str();
}

Pixels Inspector::picture(const DisplayObject& object) {
    const Rect box = object.bounds(nullptr);
    DrawList list;
    Recorder recorder(list, Recorder::Aside);
    const Matrix toScreen = object.parent() ? object.parent()->matrixTo(nullptr) : Matrix();
    object.record(recorder, Matrix::translation(-std::floor(box.x), -std::floor(box.y)) * toScreen * object.matrix());
    return drawn(
        list, std::clamp(int(std::ceil(box.width)) + 1, 1, 4096), std::clamp(int(std::ceil(box.height)) + 1, 1, 4096));
}

void Inspector::addText(const std::string& name, std::function<std::string()> text) {
    inspectorTexts()[name] = std::move(text);
}

std::string Inspector::text(const std::string& name) {
    auto found = inspectorTexts().find(name);
    if (found == inspectorTexts().end()) throw std::invalid_argument("There is no text \"" + name + "\"");
    return found->second();
}

}  // namespace runtime

#include "runtime/Script.h"

#include <sstream>
#include <stdexcept>

#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/GpuStage.h"
#include "runtime/Inspector.h"
#include "runtime/KeyCodes.h"
#include "runtime/LastTap.h"
#include "runtime/Loop.h"
#include "runtime/NumberText.h"
#include "runtime/Screen.h"
#include "runtime/TextClient.h"
#include "runtime/Utf.h"

namespace runtime {

namespace {

constexpr double kPatience = 10000;  // milliseconds until a target must be there
constexpr int kFinger = 1;
constexpr double kBeat = 50;  // between the steps of a gesture

std::vector<std::string> scriptWords(std::string_view line) {
    std::vector<std::string> words;
    for (std::size_t i = 0; i < line.size();) {
        if (std::isspace(static_cast<unsigned char>(line[i]))) {
            ++i;
        } else if (line[i] == '"') {
            std::string word;
            for (++i; i < line.size() && line[i] != '"'; ++i) {
                if (line[i] == '\\' && i + 1 < line.size()) ++i;
                word += line[i];
            }
            if (i == line.size()) throw std::invalid_argument("a quote is not closed");
            ++i;
            words.push_back(std::move(word));
        } else {
            std::size_t end = i;
            while (end < line.size() && !std::isspace(static_cast<unsigned char>(line[end]))) ++end;
            words.emplace_back(line.substr(i, end - i));
            i = end;
        }
    }
    return words;
}

std::vector<double> scriptNumbers(const std::vector<std::string>& words) {
    std::vector<double> numbers;
    for (std::size_t i = 1; i < words.size(); ++i) {
        const std::string& text = words[i];
        double value = 0;
        auto [end, error] = fromChars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size()) {
            throw std::invalid_argument("\"" + text + "\" is no number");
        }
        numbers.push_back(value);
    }
    return numbers;
}

}  // namespace

Script::Script(Screen& screen, std::string_view lines, std::string name) : screen_(screen), name_(std::move(name)) {
    readAll(lines);
}

void Script::readAll(std::string_view lines) {
    while (!lines.empty()) {
        const std::size_t end = std::min(lines.find('\n'), lines.size());
        ++lines_;
        try {
            read(lines.substr(0, end), lines_);
        } catch (const std::invalid_argument& error) {
            throw std::invalid_argument(name_ + ":" + std::to_string(lines_) + ": " + error.what());
        }
        lines.remove_prefix(std::min(end + 1, lines.size()));
    }
}

static std::string besideScript(const std::string& name, const std::string& by) {
    return by.substr(0, by.rfind('/') + 1) + name;
}

std::optional<std::string> Script::readPlayed(const std::string& name, const std::string& by) {
    std::optional<std::string> lines = Files::readAnywhere(besideScript(name, by));
    return lines ? lines : Files::readAnywhere(name);
}

// The file's lines count as the one that names it.
void Script::readFile(const std::string& name, int number) {
    const std::optional<std::string> lines = readPlayed(name, name_);
    if (!lines) throw std::invalid_argument("there is no file " + name);
    std::istringstream file(*lines);
    for (std::string line; std::getline(file, line);) read(line, number);
}

void Script::read(std::string_view line, int number) {
    struct Form {
        std::string_view verb;
        Action::Kind kind;
        std::size_t words;
        bool fNumbers;
        const char* example;  // in the first row of a verb
    };
    static constexpr Form kForms[] = {
        {"tap", Action::Tap, 2, true, "tap \"NAME OR TEXT\" or tap X Y"},
        {"tap", Action::Tap, 1, false, ""},
        {"menu", Action::Menu, 2, true, "menu \"NAME OR TEXT\" or menu X Y"},
        {"menu", Action::Menu, 1, false, ""},
        {"point", Action::Point, 2, true, "point \"NAME OR TEXT\" or point X Y"},
        {"point", Action::Point, 1, false, ""},
        {"drag", Action::Drag, 4, true, "drag X1 Y1 X2 Y2"},
        {"pinch", Action::Pinch, 3, true, "pinch X Y SCALE"},
        {"seek", Action::Seek, 1, false, "seek \"NAME OR TEXT\""},
        {"text", Action::Text, 1, false, "text \"WHAT TO WRITE\""},
        {"key", Action::Key, 1, false, "key NAME"},
        {"wait", Action::Wait, 1, true, "wait MILLISECONDS"},
        {"away", Action::Away, 1, true, "away MILLISECONDS"},
        {"turn", Action::Turn, 0, false, "turn"},
        {"offline", Action::Offline, 1, true, "offline MILLISECONDS"},
        {"restart", Action::Restart, 0, false, "restart"},
        {"open", Action::Open, 1, false, "open \"SCREEN\""},
        {"look", Action::Look, 0, false, "look"},
        {"say", Action::Say, 1, false, "say \"MESSAGE\""},
        {"expect", Action::Expect, 2, false, "expect INSPECTOR-TEXT \"WHAT IT CONTAINS\""},
        {"not", Action::Not, 2, false, "not INSPECTOR-TEXT \"WHAT IT DOESN'T CONTAIN\""},
        {"picture", Action::Picture, 1, false, "picture FILE.png or picture FILE.png \"NAME OR TEXT\""},
        {"picture", Action::Picture, 2, false, ""}};
    std::vector<std::string> words = scriptWords(line);
    const bool fOnce = words.size() > 2 && words[0] == "tap" && words.back() == "once";
    if (fOnce) words.pop_back();
    if (words.empty() || words[0].starts_with('#')) return;
    if (words[0] == "play" && words.size() == 2) return readFile(words[1], number);
    if (words[0] == "with" && words.size() > 2 && words[1].ends_with(':')) {
        const std::size_t before = actions_.size();
        std::string his(line.substr(line.find(':') + 1));
        // The companion doesn't know beside which script that file lies.
        if (const std::string beside = besideScript(words.back(), name_);
            words[2] == "play" && Files::readAnywhere(beside))
            his = "play \"" + beside + "\"";
        read(his, number);  // to see whether it can be understood
        actions_.resize(before);
        actions_.push_back({Action::With, number, words[1].substr(0, words[1].size() - 1), std::move(his), {}});
        return;
    }
    const char* example = nullptr;
    for (const Form& form : kForms) {
        if (form.verb != words[0]) continue;
        if (!example) example = form.example;
        if (form.words != words.size() - 1) continue;
        Action action{form.kind, number, words.size() > 1 ? words[1] : "", words.size() > 2 ? words[2] : "", {}, fOnce};
        if (form.fNumbers) action.numbers = scriptNumbers(words);
        if (form.kind == Action::Key && !keyStroke(words[1])) {
            throw std::invalid_argument("there is no key \"" + words[1] + "\"");
        }
        actions_.push_back(std::move(action));
        return;
    }
    throw std::invalid_argument(example ? std::string("expected ") + example : "\"" + words[0] + "\" is no action");
}

void Script::start(std::function<void(const std::string&)> done) {
    done_ = std::move(done);
    next();
}

void Script::later(double milliseconds, std::function<void()> function) {
    Loop::get().callAt(Clock::now() + milliseconds, {this, [function = std::move(function)] { function(); }});
}

void Script::next(double pause) {
    waitingSince_.reset();
    later(pause, [this] { run(); });
}

void Script::fail(const Action& action, const std::string& reason) {
    if (done_) done_(name_ + ":" + std::to_string(action.line) + ": " + reason);
}

void Script::again(const Action& action, const std::string& reason) {
    if (!waitingSince_) waitingSince_ = Clock::now();
    if (Clock::now() - *waitingSince_ >= kPatience + longer_) return fail(action, reason);
    later(kBeat, [this] { run(); });
}

void Script::rest(double milliseconds) {
    restsUntil_ = Clock::now() + milliseconds;
    if (waitingSince_) waitingSince_ = restsUntil_;
}

void Script::run() {
    if (Clock::now() < restsUntil_) return later(restsUntil_ - Clock::now(), [this] { run(); });
    if (at_ == actions_.size() && more_) {
        try {
            readAll(more_());
        } catch (const std::invalid_argument& error) {
            if (done_) done_(error.what());
            return;
        }
    }
    if (at_ == actions_.size()) {
        if (done_) done_("");
        return;
    }
    const Action& action = actions_[at_];
    switch (action.kind) {
        case Action::Tap:
        case Action::Menu:
        case Action::Point:
            return tap(action);
        case Action::Drag:
            return drag(action);
        case Action::Pinch:
            return pinch(action);
        case Action::Seek:
            return seek(action);
        case Action::Text:
            return type(action);
        case Action::Key:
            return press(action);
        case Action::Wait:
            ++at_;
            return next(action.numbers[0] + longer_);
        case Action::Away:
            return lookAway(action.numbers[0]);
        case Action::Turn:
            ++at_;
            screen_.stage().resize(screen_.stage().stageHeight(), screen_.stage().stageWidth());
            return next(kBeat);
        case Action::Offline:
            if (!offline_) return fail(action, "only evenings have a network that can be left");
            ++at_;
            offline_(action.numbers[0]);
            return next();
        case Action::Restart:
            if (!restart_) return fail(action, "only who plays beside somebody can restart his program");
            ++at_;
            restart_();
            return next();
        case Action::Open:
            if (!open_) return fail(action, "only evenings open screens by their names");
            if (!open_(action.text)) return again(action, "nobody is there who could open " + action.text);
            ++at_;
            return next(kBeat);
        case Action::Say:
            return fail(action, "only who has no program says messages");
        case Action::Expect:
        case Action::Not:
            return expect(action);
        case Action::Look:
            (void)screen_.picture();
            ++at_;
            return next();
        case Action::Picture:
            return save(action);
        case Action::With:
            return leaveToOther(action);
    }
}

namespace {

bool holds(const DisplayObject* object, const DisplayObject* other) {
    auto* group = dynamic_cast<const Container*>(object);
    return object == other || (group && group->contains(other));
}

}  // namespace

std::optional<Point> Script::reach(const Stage& stage, const DisplayObject& object) {
    const double bottom = stage.softKeyboard() ? stage.softKeyboard()->y : stage.stageHeight();
    const Rect seen = object.bounds(nullptr).intersected({0, 0, stage.stageWidth(), bottom});
    const DisplayObject* there = takerAt(stage, seen.center());
    const bool fReached = there != &stage && (holds(&object, there) || holds(there, &object));
    return !seen.isEmpty() && fReached ? std::optional(seen.center()) : std::nullopt;
}

std::optional<Point> Script::reachCorner(const Stage& stage, const DisplayObject& object) {
    constexpr int kParts = 6;
    const Rect seen = object.bounds(nullptr).intersected({0, 0, stage.stageWidth(), stage.stageHeight()});
    for (int i = 0; i < kParts * kParts && !seen.isEmpty(); ++i) {
        const Point at{
            seen.x + seen.width * (i % kParts + 0.5) / kParts, seen.y + seen.height * (i / kParts + 0.5) / kParts};
        if (const DisplayObject* there = takerAt(stage, at); there != &stage && holds(&object, there)) return at;
    }
    return std::nullopt;
}

std::optional<Script::Target> Script::find(const Stage& stage, const std::string& wanted, const Reach& reach) {
    std::optional<Target> found;
    bool fByName = false;  // somebody's name plate is not himself
    const std::function<void(DisplayObject&)> search = [&](DisplayObject& object) {
        if (!object.visible()) return;
        auto* text = dynamic_cast<const TextClient*>(&object);
        const bool fNamed = object.name() == wanted;
        if (fNamed || (text && text->text() == wanted && !fByName)) {
            if (const auto at = reach(stage, object)) {
                found = Target{&object, *at};
                fByName = fNamed;
            }
        }
        auto* group = dynamic_cast<const Container*>(&object);
        if (!group) return;
        for (const Ref<DisplayObject>& child : group->children()) search(*child);
    };
    if (stage.gpuStage()) search(*stage.gpuStage());
    for (const Ref<DisplayObject>& child : stage.children()) search(*child);
    if (stage.popup()) search(*stage.popup());
    return found;
}

std::optional<Script::Target> Script::await(const Action& action, const std::string& wanted) {
    constexpr double kLooksCloser = 3000;
    if (auto target = find(screen_.stage(), wanted)) return target;
    if (waitingSince_ && Clock::now() - *waitingSince_ >= kLooksCloser) {
        if (auto target = find(screen_.stage(), wanted, &reachCorner)) return target;
    }
    if (screen_.stage().softKeyboard()) screen_.stage().setFocus(nullptr);  // it may be in the way: he puts it away
    again(action, "nothing that can be tapped is named or shows \"" + wanted + "\"");
    return std::nullopt;
}

void Script::putDown(Point at) {
    Stage& stage = screen_.stage();
    stage.fingerSize() > 0 ? stage.touchBegan(kFinger, at) : stage.pointerPressed(at);
}

void Script::moveTo(Point at) {
    Stage& stage = screen_.stage();
    stage.fingerSize() > 0 ? stage.touchMoved(kFinger, at) : stage.pointerMoved(at);
}

void Script::lift(Point at) {
    Stage& stage = screen_.stage();
    stage.fingerSize() > 0 ? stage.touchEnded(kFinger, at) : stage.pointerReleased(at);
}

void Script::tap(const Action& action) {
    Stage& stage = screen_.stage();
    Point at;
    if (!action.numbers.empty()) {
        at = {action.numbers[0], action.numbers[1]};
    } else if (auto target = await(action, action.text)) {
        at = target->at;
    } else {
        return;
    }
    if (action.kind == Action::Tap && !awaitRest(action, at)) return;
    ++at_;
    if (action.kind != Action::Tap || stage.fingerSize() == 0) stage.pointerMoved(at);
    if (action.kind == Action::Menu) stage.contextMenuAsked(at);
    if (action.kind != Action::Tap) return next(kBeat);
    // Fingers rest longer than a mouse's button, and slip a little.
    const bool fFinger = stage.fingerSize() > 0;
    const double length = (fFinger ? 4 : 2) * kBeat;
    const auto tapAfter = [this, at, length, to = fFinger ? at + runtime::Point{3, 2} : at](double pause) {
        later(pause + kBeat, [this, at] { putDown(at); });
        if (!(to == at)) later(pause + length - kBeat / 2, [this, to] { moveTo(to); });
        later(pause + length, [this, to] { lift(to); });
    };
    tapAfter(0);
    if (haste_ == Haste::Twice && !action.fOnce) tapAfter(length);
    later((haste_ == Haste::None ? 1 : 2) * length, [this] { next(kBeat); });
}

bool Script::awaitRest(const Action& action, Point at) {
    if (LastTap::of(screen_.stage()).isFree(screen_.stage(), at)) return true;
    again(action, "what is there changes all the time");
    return false;
}

void Script::drag(const Action& action) {
    const Point from{action.numbers[0], action.numbers[1]}, to{action.numbers[2], action.numbers[3]};
    constexpr int kSteps = 10;
    if (!awaitRest(action, from)) return;
    ++at_;
    if (screen_.stage().fingerSize() == 0) screen_.stage().pointerMoved(from);
    later(kBeat, [this, from] { putDown(from); });
    for (int i = 1; i <= kSteps; ++i) {
        const Point at = from + (to - from) * (double(i) / kSteps);
        later(kBeat * (1 + i * 0.5), [this, at] { moveTo(at); });
    }
    later(kBeat * (2 + kSteps * 0.5), [this, to] {
        lift(to);
        next(kBeat);
    });
}

// Two fingers beside that point, which move apart, or together with a scale below 1.
void Script::pinch(const Action& action) {
    const Point middle{action.numbers[0], action.numbers[1]};
    constexpr int kSteps = 10;
    constexpr double kBeside = 30;
    Stage& stage = screen_.stage();
    if (stage.fingerSize() == 0) return fail(action, "a mouse can't do that");
    if (!awaitRest(action, middle)) return;
    ++at_;
    const auto both = [this, middle](double apart, void (Stage::*what)(int, Point)) {
        (screen_.stage().*what)(kFinger, middle - Point{apart, 0});
        (screen_.stage().*what)(kFinger + 1, middle + Point{apart, 0});
    };
    const double scale = action.numbers[2];
    later(kBeat, [both] { both(kBeside, &Stage::touchBegan); });
    for (int i = 1; i <= kSteps; ++i) {
        const double apart = kBeside * (1 + (scale - 1) * i / kSteps);
        later(kBeat * (1 + i * 0.5), [both, apart] { both(apart, &Stage::touchMoved); });
    }
    later(kBeat * (2 + kSteps * 0.5), [this, both, apart = kBeside * scale] {
        both(apart, &Stage::touchEnded);
        next(kBeat);
    });
}

void Script::seek(const Action& action) {
    constexpr double kLines = 3;
    const bool fShows = find(screen_.stage(), action.text).has_value();
    // The wheel turns once more when the text has come: most of its row may still be below the edge.
    if (!fShows || waitingSince_) screen_.stage().wheelTurned(-kLines);
    if (!fShows) return again(action, "nowhere in the list is \"" + action.text + "\"");
    ++at_;
    next(kBeat);
}

void Script::type(const Action& action) {
    Stage& stage = screen_.stage();
    for (std::size_t at = 0; at < action.text.size();) {
        if (!stage.wantsText()) return fail(action, "no text field has the focus");
        const std::size_t begin = at;
        const KeyStroke stroke = keyStrokeFor(nextCharacter(action.text, at));
        stage.keyPressed(stroke.keyCode, stroke.charCode, stroke.modifiers);
        stage.typeText(std::string_view(action.text).substr(begin, at - begin));
        stage.keyReleased(stroke.keyCode, stroke.charCode, stroke.modifiers);
    }
    ++at_;
    next(kBeat);
}

void Script::press(const Action& action) {
    const KeyStroke stroke = *keyStroke(action.text);
    Stage& stage = screen_.stage();
    ++at_;
    stage.keyPressed(stroke.keyCode, stroke.charCode, stroke.modifiers);
    if (stroke.charCode >= ' ' && !stroke.modifiers.fCtrl && !stroke.modifiers.fAlt && stroke.charCode < 128) {
        stage.typeText(std::string(1, char(stroke.charCode)));
    }
    stage.keyReleased(stroke.keyCode, stroke.charCode, stroke.modifiers);
    next(kBeat);
}

void Script::lookAway(double milliseconds) {
    Stage& stage = screen_.stage();
    ++at_;
    stage.setActive(false);
    stage.setInBackground(true);
    later(milliseconds, [this, &stage] {
        stage.setInBackground(false);
        stage.setActive(true);
        next(kBeat);
    });
}

void Script::expect(const Action& action) {
    std::string text;
    try {
        text = Inspector::text(action.text);
    } catch (const std::exception& error) {
        return fail(action, error.what());
    }
    const bool fThere = text.find(action.more) != text.npos;
    if (fThere && action.kind == Action::Not)
        return fail(action, "\"" + action.more + "\" is in the text \"" + action.text + "\"");
    if (!fThere && action.kind == Action::Expect) {
        constexpr std::size_t kShort = 1000;
        const std::string there = text.size() < kShort ? ", which is\n" + text : "";
        return again(action, "\"" + action.more + "\" is not in the text \"" + action.text + "\"" + there);
    }
    ++at_;
    next();
}

void Script::save(const Action& action) {
    std::optional<Target> target;
    if (!action.more.empty() && !(target = await(action, action.more))) return;
    try {
        savePng(target ? Inspector::picture(*target->object) : screen_.picture(), action.text);
    } catch (const std::exception& error) {
        return fail(action, error.what());
    }
    if (pictured_) pictured_(action.text);
    ++at_;
    next();
}

void Script::leaveToOther(const Action& action) {
    if (!other_) return fail(action, "nobody plays beside");
    const auto done = [this](const std::string& error) {
        const Action& his = actions_[at_];
        if (!error.empty()) return fail(his, his.text + ": " + error);
        ++at_;
        next();
    };
    other_(action.text, action.more, {this, done});
}

}  // namespace runtime

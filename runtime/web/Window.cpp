#include "runtime/Window.h"

#include <emscripten.h>
#include <wasm_simd128.h>

#include "runtime/Clipboard.h"
#include "runtime/Clock.h"
#include "runtime/Cursor.h"
#include "runtime/DeviceKeys.h"
#include "runtime/Inspector.h"
#include "runtime/KeyCodes.h"
#include "runtime/LastTap.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Script.h"
#include "runtime/System.h"
#include "runtime/TextField.h"
#include "runtime/Utf.h"
#include "runtime/web/Taken.h"

EM_JS(void, web_open, (const char* title), { Canvas.open(UTF8ToString(title)); });
EM_JS(void, web_wake, (), { Turns.soon(); });
EM_JS(void, web_ask_for_picture, (), { Canvas.askForPicture(); });
EM_JS(void, web_show, (const void* pixels, int width, int height, int x, int y),
      { Canvas.show(pixels, width, height, x, y); });
EM_JS(void, web_set_full_screen, (bool fFull), { Canvas.setFull(fFull); });
EM_JS(void, web_keep_lit, (bool fLit), { Canvas.keepLit(fLit); });
EM_JS(void, web_write, (const char* kind, const char* text, int begin, int end, bool fAnew),
      { Keys.write(UTF8ToString(kind), UTF8ToString(text), begin, end, fAnew); });
EM_JS(void, web_stop_writing, (), { Keys.stop(); });
EM_JS(void, web_write_at, (double left, double top, double width, double height, double x, double y, double line),
      { Keys.standAt([ left, top, width, height ], [ x, y, line ]); });
EM_JS(void, web_set_cursor, (const char* name), { Canvas.element.style.cursor = UTF8ToString(name); });
EM_JS(char*, web_cursor_of, (const void* pixels, int width, int height, double x, double y),
      { return stringToNewUTF8(Canvas.cursorOf(pixels, width, height, x, y)); });

namespace runtime {

struct Window::Native {
    std::vector<std::uint32_t> part;    // of the picture, as a canvas wants it
    std::vector<std::string> pictures;  // of the own cursor that is shown
    int pictureVersion = 0;
    std::string cursor;
    int keyboardRequests = 0;
    bool fWrites = false;
    Weak<DisplayObject> writesIn;
    const char* kind = "";  // of the browser's text field
    std::string written;    // what it holds, and where its caret is
    std::pair<int, int> selection;
    std::pair<Rect, Rect> place;  // of the text field, and in it the caret
    bool fFullScreen = false;
    bool fAwake = false;

    void followText(Stage& stage);
};

// What the browser calls.
static struct {
    std::vector<std::function<void(Stage&)>> events;  // since the last turn
    std::function<void()> draw;
    Stage* stage;
    std::optional<double> keyboardTop;  // on a phone's screen
    bool fWritten;                      // the browser's text field has changed
    bool fCleared;                      // the canvas has got a size, and shows nothing
} page;

static void take(std::function<void(Stage&)> event) {
    page.events.push_back(std::move(event));
    web_wake();
}

Window::Window(Ref<Stage> stage, const std::string& title) : Screen(stage), native_(std::make_unique<Native>()) {
    setRefreshRate(120);  // the browser asks for no more pictures than it shows
    page.stage = &this->stage();
    web_open(title.c_str());
    takeInput();  // its size
}

Window::~Window() {
    Loop::get().setDisplay({});
    page = {};
}

void Window::connect() {
    const auto ask = [this] {
        if (drawingDue()) web_ask_for_picture();
    };
    page.draw = [this, ask] {
        drawIfDue();
        ask();
    };
    Loop::get().setDisplay(
        {.input = [this] { takeInput(); }, .frame = [this] { tick(); }, .draw = ask, .wake = &web_wake});
}

void Window::takeInput() {
    for (const auto& event : std::exchange(page.events, {})) guarded("Input", [&] { event(stage()); });
    followStage();
    followCursor();
    if (!page.fCleared || frames().empty()) return;
    const Pixels& pixels = picture();
    if (page.fCleared) present(pixels);
}

static TextField* writtenIn(Stage& s) { return s.wantsText() ? dynamic_cast<TextField*>(s.focus()) : nullptr; }

static const char* kindOf(const TextField& field) {
    const std::optional<std::string> allowed = field.restrict_();
    if (field.displayAsPassword()) return "secret";
    if (isForAddress(field)) return "address";
    if (allowed == "0-9" || allowed == "0-9 ") return "digits";
    if (allowed && !allowed->starts_with('^')) return "name";
    return field.multiline() ? "lines" : "text";
}

// The browser's own text field holds what the program's does.
void Window::Native::followText(Stage& s) {
    const bool fAsked = std::exchange(keyboardRequests, s.keyboardRequests()) != s.keyboardRequests();
    const bool fChanged = std::exchange(page.fWritten, false);
    TextField* field = writtenIn(s);
    if (!field) {
        writesIn = nullptr;  // it may be gone already, with its window
        if (std::exchange(fWrites, false)) web_stop_writing();
        return;
    }
    const char* now = kindOf(*field);  // a password's shows what to write there until somebody does
    const bool fAnew = std::exchange(kind, now) != std::string_view(now) || fAsked || writesIn != field;
    const std::pair selected{field->selectionBegin(), field->selectionEnd()};
    if (fAnew || fChanged || selected != selection || field->text() != written) {
        fWrites = true;
        writesIn = field;
        written = field->text();
        selection = selected;
        web_write(kind, written.c_str(), selected.first, selected.second, fAnew);
    }
    const std::pair at{field->bounds(nullptr), field->matrixTo(nullptr) * field->caretBox()};
    const auto& [box, caret] = at;
    if (fAnew || at != place) web_write_at(box.x, box.y, box.width, box.height, caret.x, caret.y, caret.height);
    place = at;
}

void Window::followStage() {
    Native& n = *native_;
    Stage& s = stage();
    if (const bool fFull = s.displayState() != "normal"; fFull != n.fFullScreen) {
        web_set_full_screen(n.fFullScreen = fFull);
    }
    if (System::keepAwake() != n.fAwake) web_keep_lit(n.fAwake = System::keepAwake());
    n.followText(s);
    const double top = std::min(page.keyboardTop.value_or(0), s.stageHeight());
    // What made way for it needn't any more: the phone was turned.
    if (page.keyboardTop && s.softKeyboard() && s.softKeyboard()->y < top) s.setSoftKeyboard(std::nullopt);
    s.setSoftKeyboard(
        page.keyboardTop ? std::optional(Rect{0, top, s.stageWidth(), s.stageHeight() - top}) : std::nullopt);
}

// A canvas has red and blue in the other places.
static void recolour(const std::uint32_t* from, std::size_t count, std::uint32_t* to) {
    std::size_t i = 0;
    for (; i + 4 <= count; i += 4) {
        const v128_t four = wasm_v128_load(from + i);
        wasm_v128_store(to + i, wasm_i8x16_shuffle(four, four, 2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15));
    }
    for (; i < count; ++i) {
        const std::uint32_t p = from[i];
        to[i] = (p & 0xFF00FF00) | (p >> 16 & 0xFF) | (p & 0xFF) << 16;
    }
}

static std::vector<std::string> cursorsOf(const Cursor::Picture& picture) {
    std::vector<std::string> cursors;
    for (const PixelsPtr& frame : picture.frames) {
        std::vector<std::uint32_t> plain(frame->row(0), frame->row(0) + frame->width() * frame->height());
        for (std::uint32_t& p : plain) p = unpremultiplied(p);
        recolour(plain.data(), plain.size(), plain.data());
        cursors.push_back(
            taken(web_cursor_of(plain.data(), frame->width(), frame->height(), picture.hotSpot.x, picture.hotSpot.y)));
    }
    return cursors;
}

void Window::followCursor() {
    Native& n = *native_;
    const Cursor::Shape shape = Cursor::shapeOn(stage());
    std::string cursor =
        shape == Cursor::Shape::Hidden ? "none"
        : shape == Cursor::Shape::Hand ? "pointer"
        : shape == Cursor::Shape::Text
            ? "text"
            : "default";
    if (shape == Cursor::Shape::Picture) {
        const Cursor::Picture& picture = *Cursor::picture();
        if (std::exchange(n.pictureVersion, picture.version) != picture.version) n.pictures = cursorsOf(picture);
        cursor = n.pictures[std::size_t(Clock::now() * picture.frameRate / 1000) % n.pictures.size()];
    }
    if (cursor != n.cursor) web_set_cursor((n.cursor = std::move(cursor)).c_str());
}

// Each part that goes to a canvas has its price, in some browsers a high one: what lies close together goes as one.
static std::vector<Rect> partsOf(const std::vector<Rect>& changed) {
    constexpr double kPrice = 4000;  // pixels
    const auto area = [](const Rect& r) { return r.width * r.height; };
    std::vector<Rect> parts;
    for (Rect next : changed) {
        for (auto part = parts.begin(); part != parts.end();) {
            const Rect both = next.united(*part);
            if (area(both) - area(next) - area(*part) > kPrice) {
                ++part;
                continue;
            }
            next = both;
            parts.erase(part);
            part = parts.begin();
        }
        parts.push_back(next);
    }
    return parts;
}

void Window::present(const Pixels& pixels) {
    const bool fAll = std::exchange(page.fCleared, false);
    const Rect all{0, 0, double(pixels.width()), double(pixels.height())};
    std::vector<std::uint32_t>& shown = native_->part;
    for (const Rect& part : fAll ? std::vector{all} : partsOf(changedAreas())) {
        const int x = int(part.x), y = int(part.y), width = int(part.width), height = int(part.height);
        shown.resize(std::size_t(width) * std::size_t(height));
        for (int row = 0; row < height; ++row) {
            recolour(pixels.row(y + row) + x, std::size_t(width), shown.data() + std::size_t(row) * std::size_t(width));
        }
        web_show(shown.data(), width, height, x, y);
    }
}

static Modifiers modifiersOf(int held) { return {(held & 1) != 0, (held & 2) != 0, (held & 4) != 0}; }

extern "C" {

EMSCRIPTEN_KEEPALIVE void web_draw() {
    if (page.draw) guarded("Drawing", page.draw);
}

EMSCRIPTEN_KEEPALIVE void web_resized(int width, int height, double sharpness) {
    take([=](Stage& s) {
        const double before = System::sharpness();
        System::setSharpness(sharpness);
        s.resize(width, height);
        if (System::sharpness() != before) s.dispatchEvent(Event("resize"));  // a browser's zoom leaves it as large
        page.fCleared = true;
    });
}
EMSCRIPTEN_KEEPALIVE void web_shown(bool fShown) {
    take([=](Stage& s) {
        if (!fShown) s.setActive(false);
        s.setInBackground(!fShown);
        if (fShown) s.setActive(true);
    });
}
EMSCRIPTEN_KEEPALIVE void web_active(bool fActive) {
    take([=](Stage& s) { s.setActive(fActive); });
}
EMSCRIPTEN_KEEPALIVE void web_leaves() {
    take([](Stage& s) { s.dispatchEvent(Event("quit")); });
}
EMSCRIPTEN_KEEPALIVE void web_left_full_screen() {
    take([](Stage& s) { s.setDisplayState("normal"); });
}

EMSCRIPTEN_KEEPALIVE void web_moved(double x, double y, int held) {
    take([=](Stage& s) { s.pointerMoved({x, y}, modifiersOf(held)); });
}
EMSCRIPTEN_KEEPALIVE void web_pressed(double x, double y, int held) {
    take([=](Stage& s) { s.pointerPressed({x, y}, modifiersOf(held)); });
}
EMSCRIPTEN_KEEPALIVE void web_released(double x, double y, int held) {
    take([=](Stage& s) { s.pointerReleased({x, y}, modifiersOf(held)); });
}
EMSCRIPTEN_KEEPALIVE void web_menu_asked(double x, double y) {
    take([=](Stage& s) { s.contextMenuAsked({x, y}); });
}
EMSCRIPTEN_KEEPALIVE void web_pointer_left() {
    take([](Stage& s) { s.pointerLeft(); });
}
EMSCRIPTEN_KEEPALIVE void web_wheel(double lines, int held) {
    take([=](Stage& s) { s.wheelTurned(lines, modifiersOf(held)); });
}
EMSCRIPTEN_KEEPALIVE void web_finger_down(int finger, double x, double y) {
    take([=](Stage& s) { s.touchBegan(finger, {x, y}); });
}
EMSCRIPTEN_KEEPALIVE void web_finger_moved(int finger, double x, double y) {
    take([=](Stage& s) { s.touchMoved(finger, {x, y}); });
}
EMSCRIPTEN_KEEPALIVE void web_finger_up(int finger, double x, double y) {
    take([=](Stage& s) { s.touchEnded(finger, {x, y}); });
}

// A finger, or -1 for the mouse.
EMSCRIPTEN_KEEPALIVE void web_pointer_lost(int finger) {
    take([=](Stage& s) { finger < 0 ? s.endPress() : s.touchLost(finger); });
}

EMSCRIPTEN_KEEPALIVE void web_key_pressed(int code, int letter, int held, bool fRepeat) {
    take([=](Stage& s) { s.keyPressed(code, char32_t(letter), modifiersOf(held), fRepeat); });
}
EMSCRIPTEN_KEEPALIVE void web_key_released(int code, int letter, int held) {
    take([=](Stage& s) { s.keyReleased(code, char32_t(letter), modifiersOf(held)); });
}
// What stands between two places of the text is replaced.
EMSCRIPTEN_KEEPALIVE void web_written(int begin, int end, const char* text, int anchor, int caret) {
    take([=, text = std::string(text)](Stage& s) {
        page.fWritten = true;
        const Ref<TextField> field(writtenIn(s));
        if (!field) return;
        const int length = field->length() - (end - begin) + utf16Length(text);
        if (begin < end || !text.empty()) field->setSelection(begin, end);
        if (!text.empty()) {
            s.typeText(text);
        } else if (begin < end) {
            s.keyPressed(key::Backspace, '\b');
            s.keyReleased(key::Backspace, '\b');
        }
        if (field->length() == length) field->setSelection(anchor, caret);  // the program took it as it is
    });
}
// The same, while an input method is still at work on it.
EMSCRIPTEN_KEEPALIVE void web_composed(int begin, int end, const char* text, int caret) {
    take([=, text = std::string(text)](Stage& s) {
        if (TextField* field = writtenIn(s)) field->setSelection(begin, end);
        s.compose(text, caret);
    });
}
// How many things Escape would close, one after the other.
EMSCRIPTEN_KEEPALIVE int web_count_open() { return page.stage && countOpen ? countOpen(*page.stage) : 0; }
// `top` of a phone's keyboard on the stage, less than none when it is away.
EMSCRIPTEN_KEEPALIVE void web_covered(double top) {
    const auto keyboard = top < 0 ? std::nullopt : std::optional(top);
    if (std::exchange(page.keyboardTop, keyboard) != keyboard) web_wake();
}
EMSCRIPTEN_KEEPALIVE void web_pasted(const char* text) {
    take([text = std::string(text)](Stage& s) {
        Clipboard::setText(text);
        s.keyPressed('V', 'v', {.fCtrl = true});
        s.keyReleased('V', 'v', {.fCtrl = true});
    });
}

// For the browser's console, and for who plays the page from outside.
EMSCRIPTEN_KEEPALIVE const char* web_text(const char* name) {
    static std::string text;
    text = Inspector::text(name);
    std::erase(text, '\0');  // messages have pictures in them, and JavaScript would read no further
    return text.c_str();
}
// Where a tap on that object or text counts now; without a name, whether one does at that point.
EMSCRIPTEN_KEEPALIVE const Point* web_place_of(const char* name, double x, double y) {
    static Point place;
    if (!page.stage) return nullptr;
    const auto target = *name ? Script::find(*page.stage, name) : Script::Target{nullptr, {x, y}};
    if (!target || !LastTap::of(*page.stage).isFree(*page.stage, target->at)) return nullptr;
    return &(place = target->at);
}
}

}  // namespace runtime

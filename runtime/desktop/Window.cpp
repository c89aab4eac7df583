#include "runtime/Window.h"

#include <SDL.h>

#include <cmath>
#include <map>
#include <stdexcept>
#include <string_view>

#include "runtime/Cursor.h"
#include "runtime/KeyCodes.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/System.h"
#include "runtime/TextClient.h"

namespace runtime {

struct Window::Native {
    SDL_Window* window = nullptr;
    std::map<int, SDL_Cursor*> cursors;  // the system's, by their number
    std::vector<SDL_Cursor*> pictures;   // of the own cursor that is shown
    int pictureVersion = 0;
    SDL_Cursor* shown = nullptr;
    bool fCursorHidden = false;
    bool fFullScreen = false;
    bool fAwake = false;
    bool fTyping = true;     // SDL begins with text input on
    bool fCommand = false;   // the key pressed last, as Ctrl+C: boards of other letters write theirs even then
    bool fComposes = false;  // an input method has a word at work
    Weak<DisplayObject> writesIn;
    int keyboardRequests = 0;
    bool fExposed = false;
    double pixelsPerUnit = 1;

    ~Native() {
        for (auto& [id, cursor] : cursors) SDL_FreeCursor(cursor);
        for (SDL_Cursor* cursor : pictures) SDL_FreeCursor(cursor);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};

namespace {

Modifiers modifiersOf(int state) {
    return {(state & (KMOD_CTRL | KMOD_GUI)) != 0, (state & KMOD_ALT) != 0, (state & KMOD_SHIFT) != 0};
}

// What a key writes: the text that follows it in the queue, where text input is on.
char32_t characterOf(const SDL_Keysym& key) {
    SDL_Event next;
    if (SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT) == 1) {
        const auto first = static_cast<unsigned char>(next.text.text[0]);
        if (first < 128) return first;
    }
    if (key.sym <= 0 || key.sym >= 128) return 0;
    const bool fCapital = ((key.mod & KMOD_SHIFT) != 0) != ((key.mod & KMOD_CAPS) != 0);
    return char32_t(fCapital && key.sym >= 'a' && key.sym <= 'z' ? key.sym - 'a' + 'A' : key.sym);
}

// False for other events.
bool takePointer(Stage& s, const SDL_Event& e, double pixelsPerUnit) {
    const Modifiers modifiers = modifiersOf(SDL_GetModState());
    const auto at = [&](int x, int y) { return Point{double(x), double(y)} * pixelsPerUnit; };
    const auto finger = [&] { return int(e.tfinger.fingerId & 0x7FFFFFFF); };
    const auto fingerAt = [&] { return Point{e.tfinger.x * s.stageWidth(), e.tfinger.y * s.stageHeight()}; };
    switch (e.type) {
        case SDL_MOUSEMOTION:
            s.pointerMoved(at(e.motion.x, e.motion.y), modifiers);
            return true;
        case SDL_MOUSEBUTTONDOWN:
            if (e.button.button == SDL_BUTTON_LEFT) s.pointerPressed(at(e.button.x, e.button.y), modifiers);
            if (e.button.button == SDL_BUTTON_RIGHT) s.contextMenuAsked(at(e.button.x, e.button.y));
            return true;
        case SDL_MOUSEBUTTONUP:
            if (e.button.button == SDL_BUTTON_LEFT) s.pointerReleased(at(e.button.x, e.button.y), modifiers);
            return true;
        case SDL_MOUSEWHEEL:
            s.wheelTurned(e.wheel.preciseY * (e.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -3 : 3), modifiers);
            return true;
        case SDL_FINGERDOWN:
            s.touchBegan(finger(), fingerAt());
            return true;
        case SDL_FINGERMOTION:
            s.touchMoved(finger(), fingerAt());
            return true;
        case SDL_FINGERUP:
            s.touchEnded(finger(), fingerAt());
            return true;
    }
    return false;
}

// 0 for keys that have none.
int codeOf(SDL_Keycode key) {
    static constexpr std::pair<SDL_Keycode, int> kCodes[] = {
        {SDLK_KP_ENTER, key::Enter},
        {SDLK_LSHIFT, key::Shift},
        {SDLK_RSHIFT, key::Shift},
        {SDLK_LCTRL, key::Ctrl},
        {SDLK_RCTRL, key::Ctrl},
        {SDLK_LGUI, key::Ctrl},
        {SDLK_RGUI, key::Ctrl},
        {SDLK_LALT, key::Alt},
        {SDLK_RALT, key::Alt},
        {SDLK_CAPSLOCK, key::CapsLock},
        {SDLK_AC_BACK, key::Back},
        {SDLK_MENU, key::Menu},
        {SDLK_PAGEUP, key::PageUp},
        {SDLK_PAGEDOWN, key::PageDown},
        {SDLK_END, key::End},
        {SDLK_HOME, key::Home},
        {SDLK_LEFT, key::Left},
        {SDLK_UP, key::Up},
        {SDLK_RIGHT, key::Right},
        {SDLK_DOWN, key::Down},
        {SDLK_INSERT, key::Insert},
        {SDLK_KP_0, key::Keypad0},
        {SDLK_KP_MULTIPLY, key::KeypadMultiply},
        {SDLK_KP_PLUS, key::KeypadAdd},
        {SDLK_KP_MINUS, key::KeypadSubtract},
        {SDLK_KP_PERIOD, key::KeypadDecimal},
        {SDLK_KP_DIVIDE, key::KeypadDivide},
    };
    if (key >= SDLK_F1 && key <= SDLK_F12) return key::F1 + (key - SDLK_F1);
    if (key >= SDLK_KP_1 && key <= SDLK_KP_9) return key::Keypad0 + 1 + (key - SDLK_KP_1);
    for (const auto& [symbol, code] : kCodes) {
        if (symbol == key) return code;
    }
    return keyCodeOf(char32_t(key));  // others are what they write
}

// Boards of other letters, as Russian ones, copy with the key that has C elsewhere.
int codeOf(const SDL_Keysym& key) {
    const int code = codeOf(key.sym);
    const bool fLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    return code || !fLetter ? code : 'A' + key.scancode - SDL_SCANCODE_A;
}

// Some input methods, as Vietnamese ones, give a word only after the key that ended it: Enter would send the rest.
bool takeWord(Stage& s) {
    SDL_Event word;
    if (SDL_PeepEvents(&word, 1, SDL_GETEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT) != 1) return false;
    s.typeText(word.text.text);
    return true;
}

// What was held with a key stands in its event: a program that pastes by Ctrl+V has long let go.
void takeKeys(Stage& s, const SDL_Event& e, bool& fCommand, bool& fComposes) {
    const SDL_Keysym& key = e.key.keysym;
    const Modifiers held = modifiersOf(key.mod);
    switch (e.type) {
        case SDL_KEYDOWN:
            if (fComposes && takeWord(s)) fComposes = false;
            fCommand = held.fCtrl && !held.fAlt && !(key.sym & SDLK_SCANCODE_MASK);
            return s.keyPressed(codeOf(key), characterOf(key), held, e.key.repeat != 0);
        case SDL_KEYUP:
            fCommand = false;
            return s.keyReleased(codeOf(key), characterOf(key), held);
        case SDL_TEXTINPUT:
            fComposes = false;
            if (!fCommand) s.typeText(e.text.text);
            return;
        case SDL_TEXTEDITING:
            fComposes = e.edit.text[0];
            return s.compose(e.edit.text, e.edit.start, e.edit.length);
    }
}

void windowChanged(Stage& s, int event) {
    switch (event) {
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            return s.setInBackground(true);
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SHOWN:
            return s.setInBackground(false);
        case SDL_WINDOWEVENT_LEAVE:
            return s.pointerLeft();
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return s.setActive(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return s.setActive(false);
    }
}

}  // namespace

Window::Window(Ref<Stage> stage, const std::string& title) : Screen(stage), native_(std::make_unique<Native>()) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // the stage makes pointer events of touches
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    const bool fStarted = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    // Where it finds no display, SDL draws for nobody. Here it does so only if it is asked to.
    const bool fUnseen = fStarted && SDL_GetCurrentVideoDriver() == std::string_view("offscreen");
    if (!fStarted || (fUnseen && !SDL_GetHint(SDL_HINT_VIDEODRIVER)))
        throw std::runtime_error("No display. ./run --web plays in a browser, --headless without a window");
    // Finding out whether a GPU would help takes 300 ms, but on Wayland SDL can't draw in another way.
    if (SDL_GetCurrentVideoDriver() != std::string_view("wayland")) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    const int width = int(stage->stageWidth()), height = int(stage->stageHeight());
    constexpr int kTitleBar = 40;
    SDL_Rect free;
    const bool fTooLarge = SDL_GetDisplayUsableBounds(0, &free) == 0 && (width > free.w || height + kTitleBar > free.h);
    native_->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                       SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!native_->window) throw std::runtime_error(std::string("No window: ") + SDL_GetError());
    if (fTooLarge) SDL_MaximizeWindow(native_->window);  // created so, some Wayland desktops would end the program
    SDL_SetWindowMinimumSize(native_->window, 320, 240);
    measure();
}

// The stage counts the display's own pixels, of which sharp displays have more than SDL's window units.
void Window::measure() {
    int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
    SDL_GetWindowSize(native_->window, &width, &height);
    SDL_GetWindowSizeInPixels(native_->window, &pixelWidth, &pixelHeight);
    native_->pixelsPerUnit = width > 0 ? double(pixelWidth) / width : 1;
    System::setSharpness(native_->pixelsPerUnit);
    stage().resize(pixelWidth, pixelHeight);
    SDL_DisplayMode mode;
    const bool fKnown =
        SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(native_->window), &mode) == 0 && mode.refresh_rate > 0;
    setRefreshRate(fKnown ? mode.refresh_rate : 60);
}

Window::~Window() { Loop::get().setDisplay({}); }

void Window::connect() {
    Loop::get().setDisplay(
        {.input = [this] { takeInput(); },
         .frame = [this] { tick(); },
         .draw = [this] { drawIfDue(); },
         .due = [this] { return drawingDue(); },
         .wait = [](double milliseconds) { SDL_WaitEventTimeout(nullptr, int(std::ceil(milliseconds))); },
         .wake =
             [] {
                 SDL_Event event{};
                 event.type = SDL_USEREVENT;
                 SDL_PushEvent(&event);
             }});
}

void Window::takeInput() {
    Stage& s = stage();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT:
                Loop::get().quit();
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                s.setActive(false);
                s.setInBackground(true);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                s.setInBackground(false);
                s.setActive(true);
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) measure();
                if (event.window.event == SDL_WINDOWEVENT_EXPOSED) native_->fExposed = true;
                windowChanged(s, event.window.event);
                break;
            default:
                if (!takePointer(s, event, native_->pixelsPerUnit)) {
                    takeKeys(s, event, native_->fCommand, native_->fComposes);
                }
        }
    }
    followStage();
    followCursor();
    if (std::exchange(native_->fExposed, false)) present(picture());
}

void Window::followStage() {
    Native& n = *native_;
    Stage& s = stage();
    if (const bool fFull = s.displayState() != "normal"; fFull != n.fFullScreen) {
        n.fFullScreen = fFull;
        SDL_SetWindowFullscreen(n.window, fFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
    if (System::keepAwake() != n.fAwake) {
        n.fAwake = System::keepAwake();
        n.fAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    }
    const bool fAsked = s.keyboardRequests() != n.keyboardRequests;
    n.keyboardRequests = s.keyboardRequests();
    if (s.wantsText() != n.fTyping || (fAsked && n.fTyping)) {
        n.fTyping = s.wantsText();
        n.fTyping ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    if (n.fTyping) {
        // The field that was left has kept the word that was being composed.
        if (n.writesIn != s.focus()) SDL_ClearComposition();
        n.writesIn = s.focus();
        auto* text = dynamic_cast<TextClient*>(s.focus());
        const Rect caret = s.focus()->matrixTo(nullptr) * text->caretBox();
        const double unit = 1 / n.pixelsPerUnit;
        const SDL_Rect box{
            int(caret.x * unit), int(caret.y * unit), int(caret.width * unit) + 1, int(caret.height * unit) + 1};
        SDL_SetTextInputRect(&box);
    }
    if (!SDL_HasScreenKeyboardSupport()) return;
    // SDL does not tell how high the keyboard is; phones give it the lower half at most.
    const bool fShown = SDL_IsScreenKeyboardShown(n.window);
    s.setSoftKeyboard(
        fShown ? std::optional(Rect{0, s.stageHeight() / 2, s.stageWidth(), s.stageHeight() / 2}) : std::nullopt);
}

void Window::followCursor() {
    Native& n = *native_;
    const Cursor::Shape shape = Cursor::shapeOn(stage());
    const bool fHidden = shape == Cursor::Shape::Hidden;
    if (fHidden != n.fCursorHidden) {
        n.fCursorHidden = fHidden;
        SDL_ShowCursor(fHidden ? SDL_DISABLE : SDL_ENABLE);
    }
    if (fHidden) return;

    SDL_Cursor* cursor = nullptr;
    if (shape == Cursor::Shape::Picture) {
        const Cursor::Picture& picture = *Cursor::picture();
        if (picture.version != n.pictureVersion) {
            n.pictureVersion = picture.version;
            std::vector<SDL_Cursor*> old = std::move(n.pictures);
            n.pictures.clear();
            for (const PixelsPtr& frame : picture.frames) {
                std::vector<std::uint32_t> plain(frame->row(0), frame->row(0) + frame->width() * frame->height());
                for (std::uint32_t& p : plain) p = unpremultiplied(p);
                SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
                    plain.data(), frame->width(), frame->height(), 32, frame->width() * 4, SDL_PIXELFORMAT_ARGB8888);
                n.pictures.push_back(SDL_CreateColorCursor(surface, int(picture.hotSpot.x), int(picture.hotSpot.y)));
                SDL_FreeSurface(surface);
            }
            SDL_SetCursor(n.pictures.front());
            n.shown = n.pictures.front();
            for (SDL_Cursor* c : old) SDL_FreeCursor(c);
        }
        cursor = n.pictures[std::size_t(SDL_GetTicks() * picture.frameRate / 1000) % n.pictures.size()];
    } else {
        const int id =
            shape == Cursor::Shape::Hand ? SDL_SYSTEM_CURSOR_HAND
            : shape == Cursor::Shape::Text
                ? SDL_SYSTEM_CURSOR_IBEAM
                : SDL_SYSTEM_CURSOR_ARROW;
        if (!n.cursors.contains(id)) n.cursors[id] = SDL_CreateSystemCursor(SDL_SystemCursor(id));
        cursor = n.cursors[id];
    }
    if (cursor && cursor != n.shown) SDL_SetCursor(cursor);
    if (cursor) n.shown = cursor;
}

void Window::present(const Pixels& pixels) {
    SDL_Surface* surface = SDL_GetWindowSurface(native_->window);
    if (!surface) return logError(std::string("The window can't be drawn: ") + SDL_GetError());
    const int width = std::min(surface->w, pixels.width()), height = std::min(surface->h, pixels.height());
    SDL_ConvertPixels(width, height, SDL_PIXELFORMAT_RGB888, pixels.row(0), pixels.width() * 4, surface->format->format,
                      surface->pixels, surface->pitch);
    SDL_UpdateWindowSurface(native_->window);
}

}  // namespace runtime

#include "runtime/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "runtime/Clipboard.h"
#include "runtime/Loop.h"
#include "runtime/TextField.h"

namespace runtime {
namespace {

struct Press {
    SDL_Keycode key;
    SDL_Scancode place;
    std::uint16_t held = KMOD_NONE;
    const char* writes = nullptr;
    const char* composed = nullptr;  // before it, by an input method
};

void push(const Press& press) {
    SDL_Event event{};
    if (press.composed) {
        event.type = SDL_TEXTEDITING;
        SDL_strlcpy(event.edit.text, press.composed, sizeof event.edit.text);
        SDL_PushEvent(&event);
        event = {};
    }
    event.type = SDL_KEYDOWN;
    event.key.keysym = {press.place, press.key, press.held, 0};
    SDL_PushEvent(&event);
    if (!press.writes) return;
    event = {};
    event.type = SDL_TEXTINPUT;
    SDL_strlcpy(event.text.text, press.writes, sizeof event.text.text);
    SDL_PushEvent(&event);
}

// As the system brings them: what was held is let go by the time that they are read.
TEST(Window, TakesCommandsFromEachKeyboard) {
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    auto stage = make<Stage>(400, 300);
    Window window(stage, "Keys");
    window.connect();
    auto field = stage->addChild(make<TextField>());
    field->setType(TextField::Type::Input);
    field->setMultiline(true);
    constexpr int kRussianVe = 0x43C, kRussianEf = 0x444;  // where others have V and A
    const struct {
        std::vector<Press> presses;
        const char* text;
    } rows[] = {
        {{{SDLK_v, SDL_SCANCODE_V, KMOD_NONE, "v"}}, "onev"},
        {{{SDLK_v, SDL_SCANCODE_V, KMOD_LCTRL}}, "onepasted"},
        {{{kRussianVe, SDL_SCANCODE_V, KMOD_NONE, "м"}}, "oneм"},
        {{{kRussianEf, SDL_SCANCODE_A, KMOD_LCTRL, "ф"}, {kRussianVe, SDL_SCANCODE_V, KMOD_LCTRL, "м"}}, "pasted"},
        {{{SDLK_q, SDL_SCANCODE_Q, KMOD_LCTRL | KMOD_RALT, "@"}}, "one@"},
        {{{SDLK_KP_ENTER, SDL_SCANCODE_KP_ENTER}}, "one\n"},
        {{{SDLK_RETURN, SDL_SCANCODE_RETURN, KMOD_NONE, "chào", "chào"}}, "onechào\n"},
    };
    Clipboard::setText("pasted");
    for (const auto& row : rows) {
        field->setText("one");
        stage->setFocus(field.get());
        field->setSelection(3, 3);
        for (const Press& press : row.presses) push(press);
        Loop::get().step(0);
        EXPECT_EQ(field->text(), row.text);
    }
}

TEST(Window, IsNotDrawnForNobody) {
    for (const char* display : {"SDL_VIDEODRIVER", "DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(display);
    try {
        const Window window(make<Stage>(400, 300), "Nobody's");
        EXPECT_STRNE(SDL_GetCurrentVideoDriver(), "offscreen");  // a machine may have a screen without them
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "No display. ./run --web plays in a browser, --headless without a window");
    }
}

}  // namespace
}  // namespace runtime

#include "runtime/KeyCodes.h"

#include <SDL_keycode.h>

#include <cctype>

namespace runtime {

namespace {

struct NamedKey {
    int sdl;
    int code;
    std::string_view name;
};

constexpr NamedKey kNamedKeys[] = {
    {SDLK_BACKSPACE, key::Backspace, "backspace"},
    {SDLK_TAB, key::Tab, "tab"},
    {SDLK_RETURN, key::Enter, "enter"},
    {SDLK_KP_ENTER, key::Enter, ""},
    {SDLK_LSHIFT, key::Shift, "shift"},
    {SDLK_RSHIFT, key::Shift, ""},
    {SDLK_LCTRL, key::Ctrl, "ctrl"},
    {SDLK_RCTRL, key::Ctrl, ""},
    {SDLK_LGUI, key::Ctrl, ""},
    {SDLK_RGUI, key::Ctrl, ""},
    {SDLK_LALT, key::Alt, "alt"},
    {SDLK_RALT, key::Alt, ""},
    {SDLK_CAPSLOCK, key::CapsLock, "capslock"},
    {SDLK_ESCAPE, key::Escape, "escape"},
    {SDLK_AC_BACK, key::Back, "back"},
    {SDLK_MENU, key::Menu, "menu"},
    {SDLK_SPACE, key::Space, "space"},
    {SDLK_PAGEUP, key::PageUp, "pageup"},
    {SDLK_PAGEDOWN, key::PageDown, "pagedown"},
    {SDLK_END, key::End, "end"},
    {SDLK_HOME, key::Home, "home"},
    {SDLK_LEFT, key::Left, "left"},
    {SDLK_UP, key::Up, "up"},
    {SDLK_RIGHT, key::Right, "right"},
    {SDLK_DOWN, key::Down, "down"},
    {SDLK_INSERT, key::Insert, "insert"},
    {SDLK_DELETE, key::Delete, "delete"},
    {SDLK_KP_0, key::Keypad0, ""},
    {SDLK_KP_MULTIPLY, key::KeypadMultiply, ""},
    {SDLK_KP_PLUS, key::KeypadAdd, ""},
    {SDLK_KP_MINUS, key::KeypadSubtract, ""},
    {SDLK_KP_PERIOD, key::KeypadDecimal, ""},
    {SDLK_KP_DIVIDE, key::KeypadDivide, ""},
    {SDLK_SEMICOLON, 186, ";"},
    {SDLK_PLUS, key::Plus, "+"},
    {SDLK_EQUALS, key::Plus, "="},
    {SDLK_COMMA, 188, ","},
    {SDLK_MINUS, key::Minus, "-"},
    {SDLK_PERIOD, 190, "."},
    {SDLK_SLASH, 191, "/"},
    {SDLK_BACKQUOTE, 192, "`"},
    {SDLK_LEFTBRACKET, 219, "["},
    {SDLK_BACKSLASH, 220, "\\"},
    {SDLK_RIGHTBRACKET, 221, "]"},
    {SDLK_QUOTE, 222, "'"},
};

}  // namespace

int keyCodeOf(int sdlKey) {
    if (sdlKey >= 'a' && sdlKey <= 'z') return sdlKey - 'a' + 'A';
    if (sdlKey >= '0' && sdlKey <= '9') return sdlKey;
    if (sdlKey >= SDLK_F1 && sdlKey <= SDLK_F12) return key::F1 + (sdlKey - SDLK_F1);
    if (sdlKey >= SDLK_KP_1 && sdlKey <= SDLK_KP_9) return key::Keypad0 + 1 + (sdlKey - SDLK_KP_1);
    for (const NamedKey& k : kNamedKeys) {
        if (k.sdl == sdlKey) return k.code;
    }
    return 0;
}

KeyStroke keyStrokeFor(char32_t character) {
    KeyStroke stroke{0, character, {}};
    if (character < 128) {
        stroke.modifiers.fShift = std::isupper(int(character));
        stroke.keyCode = keyCodeOf(std::tolower(int(character)));
    }
    return stroke;
}

std::optional<KeyStroke> keyStroke(std::string_view name) {
    Modifiers modifiers;
    for (std::size_t plus = name.find('+'); plus != std::string_view::npos && plus > 0 && plus + 1 < name.size();
         plus = name.find('+')) {
        const std::string_view modifier = name.substr(0, plus);
        if (modifier == "Ctrl") {
            modifiers.fCtrl = true;
        } else if (modifier == "Alt") {
            modifiers.fAlt = true;
        } else if (modifier == "Shift") {
            modifiers.fShift = true;
        } else {
            return std::nullopt;
        }
        name.remove_prefix(plus + 1);
    }
    KeyStroke stroke;
    if (name.size() == 1) {
        stroke = keyStrokeFor(static_cast<unsigned char>(name[0]));
    } else {
        std::string lower(name);
        for (char& c : lower) c = char(std::tolower(static_cast<unsigned char>(c)));
        for (const NamedKey& k : kNamedKeys) {
            if (!k.name.empty() && k.name == lower) stroke.keyCode = k.code;
        }
        if (lower.size() > 1 && lower[0] == 'f' && std::isdigit(static_cast<unsigned char>(lower[1]))) {
            const int number = std::atoi(lower.c_str() + 1);
            if (number >= 1 && number <= 12) stroke.keyCode = key::F1 + number - 1;
        }
        if (stroke.keyCode == key::Space) stroke.charCode = ' ';
        if (stroke.keyCode == key::Enter) stroke.charCode = '\r';
    }
    if (!stroke.keyCode) return std::nullopt;
    modifiers.fShift = modifiers.fShift || stroke.modifiers.fShift;
    stroke.modifiers = modifiers;
    return stroke;
}

}  // namespace runtime

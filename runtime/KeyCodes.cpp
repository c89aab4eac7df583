#include "runtime/KeyCodes.h"

#include <cctype>

namespace runtime {

namespace {

struct KnownKey {
    int code;
    std::string_view name;
    char32_t character = 0;
};

constexpr KnownKey kKnownKeys[] = {
    {key::Backspace, "backspace", '\b'},
    {key::Tab, "tab", '\t'},
    {key::Enter, "enter", '\r'},
    {key::Shift, "shift"},
    {key::Ctrl, "ctrl"},
    {key::Alt, "alt"},
    {key::CapsLock, "capslock"},
    {key::Escape, "escape", '\x1B'},
    {key::Back, "back"},
    {key::Menu, "menu"},
    {key::Space, "space", ' '},
    {key::PageUp, "pageup"},
    {key::PageDown, "pagedown"},
    {key::End, "end"},
    {key::Home, "home"},
    {key::Left, "left"},
    {key::Up, "up"},
    {key::Right, "right"},
    {key::Down, "down"},
    {key::Insert, "insert"},
    {key::Delete, "delete", '\x7F'},
    {186, "", ';'},
    {key::Plus, "", '+'},
    {key::Plus, "", '='},
    {188, "", ','},
    {key::Minus, "", '-'},
    {190, "", '.'},
    {191, "", '/'},
    {192, "", '`'},
    {219, "", '['},
    {220, "", '\\'},
    {221, "", ']'},
    {222, "", '\''},
};

}  // namespace

int keyCodeOf(char32_t character) {
    if (character >= 'a' && character <= 'z') return int(character) - 'a' + 'A';
    if (character >= '0' && character <= '9') return int(character);
    for (const KnownKey& k : kKnownKeys) {
        if (character && k.character == character) return k.code;
    }
    return 0;
}

KeyStroke keyStrokeFor(char32_t character) {
    KeyStroke stroke{0, character, {}};
    if (character < 128) {
        stroke.modifiers.fShift = std::isupper(int(character));
        stroke.keyCode = keyCodeOf(char32_t(std::tolower(int(character))));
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
        for (const KnownKey& k : kKnownKeys) {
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

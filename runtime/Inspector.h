#pragma once
#include <functional>
#include <string>

#include "runtime/Pixels.h"

namespace runtime {

class DisplayObject;
class Screen;
class TextField;

// Looks into the running program, for people who search a fault.
class Inspector {
public:
    // One line an object: class, name, where it is on the screen, what makes it special, the text it shows.
    static std::string tree(const DisplayObject& root);
    // Whatever is typed into fields of that name is shown as stars there, as passwords are.
    static void hideTextOf(const std::string& name);
    static std::string shownText(const TextField& field);
    static std::string frameTimes(const Screen& screen);
    // One object alone, as large as it is on the screen.
    static Pixels picture(const DisplayObject& object);

    // Texts that can be asked for by name: "tree", "frames" and what the program adds.
    static void addText(const std::string& name, std::function<std::string()> text);
    static std::string text(const std::string& name);  // throws for an unknown name
};

}  // namespace runtime

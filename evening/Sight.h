#pragma once
#include <string>
#include <vector>

#include "evening/Eyes.h"

// What stands on a screen, but for people and what they say.
class Sight {
public:
    Sight(const runtime::Stage& stage, const std::vector<Eyes::Fault>& faults);
    explicit Sight(const std::string& text);  // another one's
    std::string text() const;

    // What is wrong here and not there, the worst first.
    std::vector<std::string> faultsBeside(const Sight& other) const;
    // What else differs. `far`: so many pixels away a thing stands elsewhere.
    std::vector<std::string> changesFrom(const Sight& other, double far) const;

private:
    struct Thing {
        std::string name;  // its way, and its words
        runtime::Rect place;
        double letters = 0;  // pixels high
        bool operator==(const Thing& other) const { return name == other.name; }
    };
    struct Fault {
        std::string kind, what;
        bool operator==(const Fault& other) const { return kind == other.kind; }
    };
    void see(const runtime::DisplayObject& object);

    std::vector<Thing> things_;
    std::vector<Fault> faults_;
};

#pragma once
#include "runtime/TextField.h"

namespace runtime {

struct TextField::Input {
    int anchor = 0;
    int caret = 0;
    int maxChars = 0;
    std::optional<std::string> allowed;
    std::string composition;  // shown in place of the selection
    int compositionCaret = 0;
    double wantedX = -1;   // where up and down go, as long as nothing else moves the caret
    int pressedBegin = 0;  // what the press selected; dragging keeps it
    int pressedEnd = 0;
    int clicks = 1;
    // How it stood before a finger pressed it there.
    struct {
        Point at;
        int anchor = 0, caret = 0, line = 1;
        double x = 0;
        bool fSlides = false;
    } pressed;
    struct Version {
        std::string text;
        int anchor, caret;
    };
    std::vector<Version> before, after;  // Ctrl+Z goes back through the user's changes, Ctrl+Y forth
    bool fFocused = false;
    bool fCaretShown = false;
    std::uint64_t blinkCall = 0;
    DrawingPtr selectionDrawing, caretDrawing;

    // Fingers move the text itself, and the caret stays: what they had selected the next letter would replace.
    void slide(TextField& field, Point local);
    void remember(const TextField& field);
    void takeBack(TextField& field, std::vector<Version>& from, std::vector<Version>& to);
    int begin() const { return std::min(anchor, caret); }
    int end() const { return std::max(anchor, caret); }
    void clamp(int length) {
        anchor = std::clamp(anchor, 0, length);
        caret = std::clamp(caret, 0, length);
    }
};

}  // namespace runtime

#pragma once
#include <string_view>

#include "runtime/Geometry.h"
#include "runtime/InputEvents.h"

namespace runtime {

// What a text field is to the stage. While it has the focus it gets keys, typed text and compositions; while it is
// pressed, the pointer. Events are raised first; what a listener cancels does not come here.
class TextClient {
public:
    // Whether it may have the focus (input or selectable), and whether text can be written into it.
    virtual bool takesFocus() const = 0;
    virtual bool isEditable() const = 0;
    virtual const std::string& text() const = 0;
    virtual bool displayAsPassword() const { return false; }
    virtual bool isLinkAt(Point local) const = 0;  // for the hand cursor

    virtual void focusChanged(bool fFocused) = 0;
    // Keys that act (arrows, Backspace, Enter, Ctrl+C ...). What keys write comes as typeText.
    virtual void keyPressed(const KeyboardEvent& event) = 0;
    virtual void typeText(std::string_view text) = 0;
    // Text that an input method still works on, shown at the caret; empty when it ends. `begin` and `length`: the part
    // at work, in characters.
    virtual void compose(std::string_view text, int begin, int length) = 0;
    // Press (`clicks` 1 to 3), the moves until the release, wherever the pointer is, and the release.
    virtual void pointerPressed(const MouseEvent& event) = 0;
    virtual void pointerDragged(Point local) = 0;
    virtual void pointerReleased() = 0;
    // In the field's space: where input methods put their lists, and what the soft keyboard must not cover.
    virtual Rect caretBox() const = 0;

    // These come to every field, whether it takes the focus or not.
    virtual void clicked(Point /*local*/) {}       // follows links
    virtual void wheelTurned(double /*lines*/) {}  // up is positive

protected:
    ~TextClient() = default;
};

}  // namespace runtime

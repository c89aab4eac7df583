#pragma once
#include <string>

#include "runtime/Event.h"
#include "runtime/Geometry.h"

namespace runtime {

class DisplayObject;

// Pixels of a plain display: Stage::tapReach().
constexpr double kTapReach = 8;

struct Modifiers {
    bool fCtrl = false;
    bool fAlt = false;
    bool fShift = false;
    bool operator==(const Modifiers&) const = default;
};

// "mouseMove", "mouseDown", "mouseUp", "click", "doubleClick", "mouseOver", "mouseOut", "rollOver", "rollOut",
// "mouseWheel", "mouseLeave" (at the stage: the pointer left the window).
//
// "mouseMove" and "mouseUp" go to what lies below the pointer. What was pressed hears of its press by events of its
// own, wherever the pointer is: "pressMove", then "pressEnd" or, when the press is taken away, "pressLost". That one
// doesn't bubble: each object that loses the press hears it. The related object is who has it now, or none.
class MouseEvent : public Event {
public:
    explicit MouseEvent(EventType type, bool fBubbles = true, Point stage = {}, Modifiers modifiers = {});
    ~MouseEvent() override;
    std::unique_ptr<Event> clone() const override;

    double stageX() const { return stage_.x; }
    double stageY() const { return stage_.y; }
    Point stagePosition() const { return stage_; }
    // In the target's space, as the target stood when the event was raised.
    double localX() const { return local_.x; }
    double localY() const { return local_.y; }
    Point localPosition() const { return local_; }
    // Over and out: where the pointer came from or goes to.
    DisplayObject* relatedObject() const { return related_.get(); }
    bool buttonDown() const { return fButton_; }
    bool ctrlKey() const { return modifiers_.fCtrl; }
    bool altKey() const { return modifiers_.fAlt; }
    bool shiftKey() const { return modifiers_.fShift; }
    const Modifiers& modifiers() const { return modifiers_; }
    double delta() const { return delta_; }  // "mouseWheel": lines, up is positive
    int clicks() const { return clicks_; }   // "mouseDown": 2 for the second press of a double one, and so on

protected:
    MouseEvent(const MouseEvent&);

private:
    friend class Stage;

    Point stage_;
    Point local_;
    Modifiers modifiers_;
    Ref<DisplayObject> related_;
    double delta_ = 0;
    int clicks_ = 1;
    bool fButton_ = false;
};

// "touchBegin", "touchMove", "touchEnd": one finger. They come beside the mouse events that the first finger makes.
class TouchEvent : public Event {
public:
    explicit TouchEvent(EventType type, int id = 0, Point stage = {}, Point local = {})
        : Event(type, true), id_(id), stage_(stage), local_(local) {}
    std::unique_ptr<Event> clone() const override { return std::unique_ptr<Event>(new TouchEvent(*this)); }

    int id() const { return id_; }
    double stageX() const { return stage_.x; }
    double stageY() const { return stage_.y; }
    Point stagePosition() const { return stage_; }
    double localX() const { return local_.x; }
    double localY() const { return local_.y; }

protected:
    TouchEvent(const TouchEvent&) = default;

private:
    int id_;
    Point stage_;
    Point local_;
};

// "swipe": a quick stroke of the pointer or the first finger, raised when it ends, at the object where it began. One of
// the offsets is -1 or 1, the other 0.
class SwipeEvent : public Event {
public:
    SwipeEvent(int offsetX, int offsetY, Point stage = {})
        : Event("swipe", true), offsetX_(offsetX), offsetY_(offsetY), stage_(stage) {}
    std::unique_ptr<Event> clone() const override { return std::unique_ptr<Event>(new SwipeEvent(*this)); }

    int offsetX() const { return offsetX_; }
    int offsetY() const { return offsetY_; }
    Point stagePosition() const { return stage_; }

protected:
    SwipeEvent(const SwipeEvent&) = default;

private:
    int offsetX_;
    int offsetY_;
    Point stage_;
};

// "pinch": two fingers move apart or together, raised at every move at what lies between them.
class PinchEvent : public Event {
public:
    PinchEvent(double scale, Point stage) : Event("pinch", true), scale_(scale), stage_(stage) {}
    std::unique_ptr<Event> clone() const override { return std::unique_ptr<Event>(new PinchEvent(*this)); }

    double scale() const { return scale_; }  // how much farther apart than at the last move
    Point stagePosition() const { return stage_; }

protected:
    PinchEvent(const PinchEvent&) = default;

private:
    double scale_;
    Point stage_;
};

// Letters are their capital's code, digits their character's.
namespace key {
enum Code : int {
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Shift = 16,
    Ctrl = 17,
    Alt = 18,
    CapsLock = 20,
    Escape = 27,
    Space = 32,
    PageUp = 33,
    PageDown = 34,
    End = 35,
    Home = 36,
    Left = 37,
    Up = 38,
    Right = 39,
    Down = 40,
    Insert = 45,
    Delete = 46,
    Keypad0 = 96,
    KeypadMultiply = 106,
    KeypadAdd = 107,
    KeypadSubtract = 109,
    KeypadDecimal = 110,
    KeypadDivide = 111,
    F1 = 112,
    Plus = 187,
    Minus = 189,
    Menu = 0x01000012,  // of phones, and "browser back"
    Back = 0x01000016,
};
}

// "keyDown" and "keyUp", at the focused object, else at the stage.
class KeyboardEvent : public Event {
public:
    explicit KeyboardEvent(EventType type, int keyCode = 0, char32_t charCode = 0, Modifiers modifiers = {},
                           bool fRepeat = false)
        : Event(type, true, true), keyCode_(keyCode), charCode_(charCode), modifiers_(modifiers), fRepeat_(fRepeat) {}
    std::unique_ptr<Event> clone() const override { return std::unique_ptr<Event>(new KeyboardEvent(*this)); }

    int keyCode() const { return keyCode_; }
    char32_t charCode() const { return charCode_; }  // 0 for keys that write nothing
    bool ctrlKey() const { return modifiers_.fCtrl; }
    bool altKey() const { return modifiers_.fAlt; }
    bool shiftKey() const { return modifiers_.fShift; }
    const Modifiers& modifiers() const { return modifiers_; }
    bool isRepeat() const { return fRepeat_; }

protected:
    KeyboardEvent(const KeyboardEvent&) = default;

private:
    int keyCode_;
    char32_t charCode_;
    Modifiers modifiers_;
    bool fRepeat_;
};

// "focusIn" and "focusOut"; they name the object that had the focus, or gets it.
class FocusEvent : public Event {
public:
    explicit FocusEvent(EventType type, DisplayObject* related = nullptr);
    ~FocusEvent() override;
    std::unique_ptr<Event> clone() const override;

    DisplayObject* relatedObject() const { return related_.get(); }

protected:
    FocusEvent(const FocusEvent&);

private:
    Ref<DisplayObject> related_;
};

}  // namespace runtime

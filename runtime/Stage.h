#pragma once
#include <memory>

#include "runtime/DisplayObject.h"
#include "runtime/InputEvents.h"

namespace runtime {

class TextClient;

// The root of everything shown. What the window brings comes in here, from tests and scripts too. Positions are in the
// stage's own units.
class Stage : public Container {
public:
    Stage(double width, double height);
    ~Stage() override;

    double stageWidth() const { return size_.x; }
    double stageHeight() const { return size_.y; }
    void resize(double width, double height);  // raises "resize"
    Point pointer() const { return pointer_; }

    // The object that gets the keys, or none.
    DisplayObject* focus() const;
    void setFocus(DisplayObject* object);
    // To the next object in the tab order.
    void moveFocus(bool fBack = false);

    // --- what the window brings ---
    void pointerMoved(Point at, Modifiers modifiers = {});
    void pointerPressed(Point at, Modifiers modifiers = {});
    void pointerReleased(Point at, Modifiers modifiers = {});
    void pointerLeft();  // the window
    void wheelTurned(double lines, Modifiers modifiers = {});
    void click(Point at);  // a move, a press and a release
    // Fingers. The first one also moves and presses the pointer.
    void touchBegan(int finger, Point at);
    void touchMoved(int finger, Point at);
    void touchEnded(int finger, Point at);
    void keyPressed(int keyCode, char32_t charCode = 0, Modifiers modifiers = {}, bool fRepeat = false);
    void keyReleased(int keyCode, char32_t charCode = 0, Modifiers modifiers = {});
    void typeText(std::string_view text);
    void compose(std::string_view text, int begin = 0, int length = 0);
    // The window gained or lost the focus: "activate", "deactivate". Presses and held keys end.
    void setActive(bool fActive);
    bool isActive() const;

    // What takes the pointer there: the stage itself where nothing else does.
    DisplayObject* objectAt(Point at) const;

    // Records the whole tree into the list.
    void record(DrawList& list);

private:
    friend class Container;
    struct Input;

    void objectRemoved(DisplayObject* object);
    // What of this object and its children takes the pointer. `forParent` is set when only something did that leaves it
    // to its parent.
    static DisplayObject* pick(DisplayObject& object, Point inParent, bool& fForParent);
    void raise(EventType type, DisplayObject* target, bool fBubbles = true, DisplayObject* related = nullptr);
    void raiseTouch(EventType type, int finger, Point at, bool fPrimary);
    void setOver(DisplayObject* target);
    void endPress();

    Point size_;
    Point pointer_;
    std::unique_ptr<Input> input_;
};

}  // namespace runtime

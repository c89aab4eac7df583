#pragma once
#include <memory>

#include "runtime/DisplayObject.h"
#include "runtime/InputEvents.h"

namespace runtime {

class GpuStage;
class Sprite;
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

    // "normal" or "fullScreen"; the window follows.
    const std::string& displayState() const { return displayState_; }
    void setDisplayState(std::string state) { displayState_ = std::move(state); }
    std::uint32_t color() const { return color_; }  // 0xRRGGBB, behind everything
    void setColor(std::uint32_t rgb);

    // A second tree, drawn below this one; it gets the input that nothing here takes.
    GpuStage* gpuStage() const { return gpuStage_.get(); }
    void setGpuStage(Ref<GpuStage> gpuStage);
    bool isStopped(const DisplayObject& object) const;

    // Moves the sprite with the pointer, its position held inside the limits (in its parent's space).
    void startDrag(Sprite* sprite, bool fLockCenter, std::optional<Rect> limits);
    void stopDrag(const Sprite* sprite);

    // A press belongs to what it began on and its parents, wherever the pointer goes ("pressMove", "pressEnd"). Who
    // makes a drag of it takes it for itself: all others hear "pressLost", and no click follows. False: somebody was
    // faster.
    bool takePress(DisplayObject& object);
    // Something comes between: everybody loses the press, and nothing is clicked.
    void endPress();

    // One thing that lies above everything for a moment and belongs to no tree; a press beside it takes it away.
    DisplayObject* popup() const { return popup_.get(); }
    void setPopup(Ref<DisplayObject> popup);

    // The object that gets the keys, or none.
    DisplayObject* focus() const;
    void setFocus(DisplayObject* object);
    double focusSince() const;  // by the clock
    // To the next object in the tab order.
    void moveFocus(bool fBack = false);

    // --- what the window brings ---
    void pointerMoved(Point at, Modifiers modifiers = {});
    void pointerPressed(Point at, Modifiers modifiers = {});
    void pointerReleased(Point at, Modifiers modifiers = {});
    void pointerLeft();               // the window
    void contextMenuAsked(Point at);  // second button, or a long touch
    void wheelTurned(double lines, Modifiers modifiers = {});
    void click(Point at);  // a move, a press and a release
    // How large a key must be for a finger. A press beside a smaller one is for it if nothing else takes it. 0 for
    // mice.
    void setFingerSize(double size) { fingerSize_ = size; }
    double fingerSize() const { return fingerSize_; }
    // Where a press there goes: to a key beside it, or nowhere else.
    Point aimed(Point at) const;
    // Whoever moves less between press and release has tapped: fingers slip more pixels on sharp displays.
    double tapReach() const;
    // Fingers. The first one also moves and presses the pointer; what others tap is pressed once they are lifted.
    void touchBegan(int finger, Point at);
    void touchMoved(int finger, Point at);
    void touchEnded(int finger, Point at);
    void touchLost(int finger);  // the system has taken it, as a palm or for a call: that was no tap
    void keyPressed(int keyCode, char32_t charCode = 0, Modifiers modifiers = {}, bool fRepeat = false);
    void keyReleased(int keyCode, char32_t charCode = 0, Modifiers modifiers = {});
    void typeText(std::string_view text);
    void compose(std::string_view text, int begin = 0, int length = 0);
    // What the soft keyboard covers, none when it is away. Raises "softKeyboardActivate" and "softKeyboardDeactivate"
    // at the focus, else at the stage; the first one again when it covers something else. Told in each frame,
    // since it waits for fingers to lift.
    void setSoftKeyboard(std::optional<Rect> area);
    const std::optional<Rect>& softKeyboard() const { return softKeyboard_; }
    // Editable text has the focus: the soft keyboard comes by itself. Asking brings it back after the user closed it.
    bool wantsText() const;
    void requestSoftKeyboard() { ++keyboardRequests_; }
    int keyboardRequests() const { return keyboardRequests_; }
    // The window gained or lost the focus: "activate", "deactivate". Presses and held keys end.
    void setActive(bool fActive);
    // Nobody can see the program: it is minimised, or a phone shows another one. Raises "background" and "foreground".
    void setInBackground(bool fBackground);
    bool isInBackground() const { return fBackground_; }
    // When somebody last moved, pressed or wrote something here; long ago once he has gone to another program.
    double lastInput() const { return lastInput_; }

    // What takes the pointer there: the stage itself where nothing else does.
    DisplayObject* objectAt(Point at) const;
    // The same in any tree: none where nothing takes it. `at` is in the space that the root's matrix leads to.
    static DisplayObject* objectAt(Container& root, Point at);
    // Neither covered by something else nor outside.
    bool isReached(const DisplayObject& object) const;
    // What shows of an object: cut by those that hold it, not by what lies above.
    static Rect shownOf(const DisplayObject& object);
    // What the pointer was on when it last moved, or none.
    DisplayObject* pointerTarget() const;

    // Records the whole tree into the list.
    void record(DrawList& list);
    // How large what is designed in pixels is shown: blurs and shadows grow with that, whatever the scale of the
    // objects that have them.
    void setUnit(double unit);
    bool needsDrawing() const;  // something visible changed since
    // Will be shown soon, all at once: the screen draws it bit by bit while it is hidden, so that no frame takes long.
    void drawAhead(DisplayObject& hidden) { soonShown_.push_back(&hidden); }

protected:
    void draw(Recorder& recorder) const override;

private:
    friend class Container;
    struct Input;

    void objectRemoved(DisplayObject* object, DisplayObject& parent);
    // What of this object and its children takes the pointer. `forParent` is set when only something did that leaves it
    // to its parent.
    static DisplayObject* pick(DisplayObject& object, Point inParent, bool& fForParent);
    void raise(EventType type, DisplayObject* target, bool fBubbles = true, DisplayObject* related = nullptr);
    void raiseTouch(EventType type, int finger, Point at);
    void forgetThumb();
    void pinch(int finger, Point at);
    void setOver(DisplayObject* target);
    void passPress(DisplayObject* next, bool fTaken);
    bool isClick(const DisplayObject& pressed, const DisplayObject& target) const;
    void movePointer(Point at, Modifiers modifiers);
    void raiseSwipe(DisplayObject& from, Point to);
    void drag();

    friend class Screen;
    std::vector<Weak<DisplayObject>> soonShown_;
    Ref<GpuStage> gpuStage_;
    Ref<DisplayObject> popup_;
    Point size_;
    Point pointer_;
    std::string displayState_ = "normal";
    std::uint32_t color_ = 0xFFFFFF;
    double unit_ = 1;
    double fingerSize_ = 0;
    std::optional<Rect> softKeyboard_;
    int keyboardRequests_ = 0;
    bool fBackground_ = false;
    double lastInput_;
    std::unique_ptr<Input> input_;
};

}  // namespace runtime

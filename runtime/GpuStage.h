#pragma once
#include <map>

#include "runtime/GpuSprite.h"

namespace runtime {

// One finger, or the pointer, as the GPU tree sees it.
struct GpuTouch {
    enum class Phase { Hover, Began, Moved, Stationary, Ended };

    int id = 0;
    Phase phase = Phase::Hover;
    Point at;  // on the GPU stage
    Ref<DisplayObject> target;

    Point locationIn(const DisplayObject& space) const;
};

// "touch": something about the touches changed. It goes to what a touch is on, and once more to what it has left.
class GpuTouchEvent : public Event {
public:
    explicit GpuTouchEvent(std::vector<GpuTouch> touches) : Event("touch", true), touches_(std::move(touches)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<GpuTouchEvent>(touches_); }

    const std::vector<GpuTouch>& touches() const { return touches_; }
    // The first touch on the object or what it holds, in that phase if one is given; or none.
    const GpuTouch* touch(const DisplayObject* on, std::optional<GpuTouch::Phase> phase = std::nullopt) const;

private:
    std::vector<GpuTouch> touches_;
};

// The root of the GPU tree: a space of its own size, shown in a part of the window. Stage::setGpuStage puts it below
// the classic tree, from where it gets its input.
class GpuStage : public GpuSprite {
public:
    GpuStage(double width, double height);

    Point stageSize() const { return size_; }
    // Where it is shown, in the window's pixels.
    const Rect& viewPort() const { return viewPort_; }
    void setViewPort(const Rect& viewPort);

    // While stopped, its objects get no frame ticks; what they show stays.
    void start() { fRunning_ = true; }
    void stop() { fRunning_ = false; }
    bool isRunning() const { return fRunning_; }

    // The classic tree took the input that is being handled.
    void setIgnoreNextInput(bool fIgnore) { fIgnoreNext_ = fIgnore; }

    // A touch belongs to what it began on, wherever it goes. Who makes a drag of it takes it: what had it hears that it
    // is gone.
    void takeTouch(int id, DisplayObject& object);

    DisplayObject* pointerTarget() const;  // none where the classic tree has the pointer

    // What the stage brings, in the window's pixels. Pointer and fingers are told apart by their id.
    static constexpr int kPointer = -1;
    void inputMoved(int id, Point at);
    void inputBegan(int id, Point at);
    void inputEnded(int id, Point at);
    void inputLeft(int id);  // no longer anywhere
    // The touch ends out of reach of everything, so that nothing takes it for a tap.
    void inputCancelled(int id);

    bool isObjectOf(const DisplayObject& object) const { return contains(&object); }

private:
    friend class Stage;

    void objectRemoved(const DisplayObject& object, DisplayObject& parent);
    void place();
    DisplayObject* targetAt(Point inWindow);
    void raise(GpuTouch& changed, const Ref<DisplayObject>& left);

    Point size_;
    Rect viewPort_;
    std::map<int, GpuTouch> touches_;
    bool fRunning_ = true;
    bool fIgnoreNext_ = false;
};

}  // namespace runtime

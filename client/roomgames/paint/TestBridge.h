#pragma once
#include "client/roomgames/paint/Course.h"
#include "client/roomgames/paint/Test.h"
#include "client/roomgames/paint/Tools.h"
#include "runtime/InputEvents.h"

namespace runtime {
class Clip;
}

namespace zantalia {

struct ToolKind;

// The paint toy itself: the ball, what people place on the slate and draw there, and what the ball does when it touches
// it. Raises "ColorChanged", "placeItem" for a tool that somebody placed, "aiming" when a cannon begins or ends to
// follow the pointer, and "change" when the course is another.
class TestBridge : public Test {
public:
    static constexpr char COLOR_CHANGED[] = "ColorChanged", PLACE_ITEM[] = "placeItem", CHANGE[] = "change",
                          AIMING[] = "aiming";

    explicit TestBridge(Slate& slate);
    void Update() override;
    void RemoveMouseEvents() { setListening(false); }

    void setPaintMode(const std::string& tool) { paintMode = tool; }
    const std::string& getPaintMode() const { return paintMode; }
    void setCurrentColor(std::uint32_t color);
    std::uint32_t getCurrentColor() const { return currentColor; }
    void setCurentBackgroundColor(std::uint32_t color);
    std::uint32_t getCurrentBackgroundColor() const { return currentBackgroundColor; }

    bool isRunning() const { return theBall; }
    bool isAiming() const { return bMouseDown && paintMode == Tools::CANNON; }
    void PlayPauseButtonPressed(bool fPause);
    void RefreshButtonPressed();
    void ResetSimulation();  // a new ball, from the start
    void stopSimulation();
    void ClearPainting() { slate_.clearPaint(); }
    void clearAll();

    // Adds to what is there.
    void buildWorld(const Course& course);
    Course getCourse() const;
    static void tintIcon(runtime::DisplayObject& icon, std::uint32_t color);
    int countTools() const { return int(aIcons.size()); }

private:
    struct Placed {
        Ref<runtime::Clip> mc;
        const ToolKind* kind;
        int counter = 0;  // frames until it can act again
        std::uint32_t color = 0;
    };
    struct LineBody {
        Physics::Id body;
        Course::Line line;
    };

    void setListening(bool fOn);
    void MousePress(runtime::MouseEvent& event);
    void MouseMove(runtime::MouseEvent& event);
    void MouseRelease();
    void drawTo(Point pointer);
    void Erase();
    void place(const ToolKind& kind, Point at, std::uint32_t color);
    void addLine(const Course::Line& line, const Course::LineParams& params);
    void touch(Placed& tool);
    void kick(double rotation);
    void CaptureInkwell(int type, std::uint32_t color);
    void CaptureSplatter(std::uint32_t color);
    void outlineLines();
    void onAsleep(Physics::Id body) override;
    void changed() { dispatchEvent(runtime::Event(CHANGE)); }

    std::string paintMode = Tools::LINE;
    std::uint32_t currentColor = 0, currentBackgroundColor = 0xFFFFFF;
    std::vector<Placed> aIcons;
    std::vector<LineBody> aLineBodies;
    bool fLinesChanged_ = false, fLinesFall_ = false;
    bool bMouseDown = false;
    Point cursorNode, gMouse;
};

// From a point to a piece of a line.
double linePointDist(runtime::Point a, runtime::Point b, runtime::Point c);

}  // namespace zantalia

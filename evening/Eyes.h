#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "evening/SeenText.h"
#include "runtime/DrawList.h"
#include "runtime/Meant.h"
#include "runtime/Painter.h"

namespace runtime {
class Stage;
class TextField;
}

// Its class and name after those of what holds it.
std::string wayTo(const runtime::DisplayObject& object);
// In pixels of the screen. With a mouse one sits before a larger one.
double letterSize(const runtime::TextField& field);

// Looks at what a stage shows as a player does, and says what he can't read or reach, unless it is meant so.
class Eyes {
public:
    struct Fault {
        runtime::Meant kind;
        std::string what;
        runtime::Rect place;
        double opacity = 1;  // while it changes, nobody knows how it will look
        bool operator==(const Fault& other) const { return what == other.what && opacity == other.opacity; }
    };
    std::vector<Fault> look(runtime::Stage& stage);
    // Prints it. With a folder, a picture of the place as it looked goes there.
    void tell(const std::string& where, const Fault& fault, const std::string& folder) const;

private:
    using Texts = std::vector<SeenText*>;

    std::vector<SeenText> findTexts();
    void draw(const Texts& texts, const runtime::ColorTransform& color, runtime::Pixels& into);
    void drawLetters(const Texts& texts);
    void read(std::vector<SeenText>& texts);
    void judge(const SeenText& text);
    bool isCutOff(const SeenText& text) const;
    bool isBesideWindow(const SeenText& text) const;
    void findMixed(const std::vector<SeenText>& texts);
    void complain(runtime::Meant kind, const runtime::DisplayObject& object, const runtime::Rect& place,
                  const std::string& more = "");

    runtime::Stage* stage_ = nullptr;
    runtime::Painter painter_, letterPainter_;
    runtime::DrawList list_;
    std::unique_ptr<runtime::Pixels> target_, seen_, bare_;     // all there is; the same without any text
    std::unique_ptr<runtime::Pixels> letters_, black_, white_;  // texts alone; all there is, with them in these colours
    std::vector<Fault> faults_;
};

// Looks now and then while somebody plays. What moves is looked at again before it counts.
class Onlooker {
public:
    explicit Onlooker(std::string folder) : folder_(std::move(folder)) {}
    void look(runtime::Stage& stage, const std::string& where);
    int countFaults() const { return int(told_.size()); }

private:
    Eyes eyes_;
    std::string folder_;
    std::vector<Eyes::Fault> before_;
    double at_ = -1e9;
    std::set<std::string> told_;
};

// The same for buttons and fields, by pointer or finger.
void findUnreachable(
    const runtime::Stage& stage,
    const std::function<void(runtime::Meant, const runtime::DisplayObject&, const runtime::Rect&)>& found);
// What its own settings and those of its holders leave of it.
double opacityOf(const runtime::DisplayObject& object);
bool isAbove(const runtime::DisplayObject& one, const runtime::DisplayObject& other);
// Whether what holds it cuts a little off, though nothing there scrolls so far.
bool isClipped(const runtime::DisplayObject& object, const runtime::Rect& place);
// Whether both belong to one window, so that neither should cover the other.
bool isTogether(const runtime::DisplayObject& one, const runtime::DisplayObject& other);

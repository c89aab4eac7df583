#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "evening/Eyes.h"
#include "runtime/Geometry.h"

namespace runtime {
class DisplayObject;
class Screen;
class Stage;
}  // namespace runtime

// Opens every dialog, menu, page and place of the program in turn, and closes each as a player would, by its buttons
// and by Escape. Faults are what the program complains of, texts without words, places that can't be reached, windows
// that open twice, and whatever has no way back.
class Walk {
public:
    // `pass` lets time pass, in milliseconds. With a folder, a picture of each goes there. `like` is the folder of a walk
    // whose pictures must be the same.
    Walk(runtime::Screen& screen, std::function<void(double)> pass, std::string folder = "", std::string like = "");
    ~Walk();

    int countFaults();
    // What could be pressed in each window, a line each.
    const std::string& keys() const { return keys_; }

    struct Way {
        std::string name;
        std::function<void()> open;
        std::string room = "";  // where it leads
    };
    // None while nobody is in the world.
    static std::vector<Way> ways(const runtime::Stage& stage);

    // False: nobody gets there.
    bool open(const Way& way);
    // What looks wrong for longer than a moment.
    std::vector<Eyes::Fault> faults();
    // As a player does, by buttons, and by Escape where there are none. False: there is no way back.
    bool leave();

private:
    void go(const Way& way);
    void judge(const Way& way);
    void compare(const std::string& file);
    void lookFor(const runtime::DisplayObject& textsIn);
    bool isNothingOpen() const;
    void closeAll();
    void openTwice(const Way& way);
    void leaveByEscape();
    void complain(std::string_view fault);

    runtime::Screen& screen_;
    std::function<void(double)> pass_;
    std::string folder_, like_;
    std::string keys_;
    std::uint64_t sink_;
    Eyes eyes_;
    std::set<std::string> seen_;    // faults that they saw
    std::set<std::string> faults_;  // of the way that is open
};

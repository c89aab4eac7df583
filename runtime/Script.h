#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/DisplayObject.h"

namespace runtime {

class Screen;

// Uses the program as a person would, one action a line. Where the stage expects fingers it is used by finger: nothing
// is pointed at before it is touched, and what the soft keyboard covers can't be.
//
//     tap "Play as a guest"            the object's name or the text it shows; it is waited for
//     tap 640 400
//     tap "+" once                     just that also where taps are doubled: two of them are two
//     menu "Play as a guest"           the second button, there or at a point
//     point 640 400                    moves the pointer there and leaves it; an object or text in quotes does, too
//     drag 600 500 400 500
//     seek "For trade"                 turns the wheel where the pointer is, until that shows
//     text "Hello"
//     key Ctrl+A
//     wait 2000                        milliseconds
//     away 60000                       looks at another program for so long, or takes a call
//     turn                             the phone, upright or back
//     offline 40000                    out of the network for so long, while he goes on
//     restart                          ends the program, and begins it anew on the same device
//     open "profile/inventory"         a screen by its name or link, wherever he is
//     expect messages "Hello"          one of the inspector's texts contains it; it is waited for
//     play FILE                        the lines of another script
//     picture FILE.png                 the screen, or with a name in quotes after it, that object alone
//     look                             draws the screen, and keeps nothing
//     with NAME: tap "OK"              the same for somebody who plays beside
//     with ben: say "Echo Text=hello"  a message of somebody who has no program
class Script : public Shared {
public:
    // Throws, naming the line, when one is not understood.
    Script(Screen& screen, std::string_view lines, std::string name = "script");

    // `done` is called once, with what went wrong or an empty text.
    void start(std::function<void(const std::string& error)> done);
    // Somebody who thinks of more while it is played: asked for further lines each time the last ones are done.
    void setMore(std::function<std::string()> more) { more_ = std::move(more); }
    // Does the lines of somebody else. `done` is called once, as that of start().
    using Done = Callback<void(const std::string& error)>;
    using Other = std::function<void(const std::string& name, const std::string& line, const Done& done)>;
    void setOther(Other other) { other_ = std::move(other); }
    // Called with the name of each picture that is taken.
    void setPictured(std::function<void(const std::string& file)> pictured) { pictured_ = std::move(pictured); }
    // Called when he leaves the network, with how many milliseconds he is out.
    void setOffline(std::function<void(double milliseconds)> offline) { offline_ = std::move(offline); }
    // Called when he ends the program, to begin it anew.
    void setRestart(std::function<void()> restart) { restart_ = std::move(restart); }
    // The player waits so much longer, each time that he waits.
    void setLonger(double milliseconds) { longer_ = milliseconds; }
    // Opens a screen by its name, or says that it can't be done yet.
    void setOpen(std::function<bool(const std::string& screen)> open) { open_ = std::move(open); }
    // He does nothing for so many milliseconds, whatever comes next.
    void rest(double milliseconds);
    // He taps everything twice, quickly, but where a line says "once"; or he only takes the time for it.
    enum class Haste { None, Slow, Twice };
    void setHaste(Haste haste) { haste_ = haste; }
    // Of the action that is being done, counted from 1; 0 after the last.
    int line() const { return at_ < actions_.size() ? actions_[at_].line : 0; }
    std::string place() const { return name_ + ":" + std::to_string(line()); }

    // What the line "play NAME" of a script stands for: that file lies beside it, or in the current folder.
    static std::optional<std::string> readPlayed(const std::string& name, const std::string& by);

    // The topmost visible object of that name which the pointer can reach, and where; without one, of that text.
    struct Target {
        DisplayObject* object;
        Point at;
    };
    using Reach = std::function<std::optional<Point>(const Stage& stage, const DisplayObject& object)>;
    static std::optional<Target> find(const Stage& stage, const std::string& nameOrText,
                                      const Reach& reach = &Script::reach);
    // Where the pointer reaches the middle of the object, if it does.
    static std::optional<Point> reach(const Stage& stage, const DisplayObject& object);
    // The same for somebody who is seen behind others.
    static std::optional<Point> reachCorner(const Stage& stage, const DisplayObject& object);

private:
    struct Action {
        enum Kind {
            Tap,
            Menu,
            Point,
            Drag,
            Pinch,
            Seek,
            Text,
            Key,
            Wait,
            Away,
            Turn,
            Offline,
            Restart,
            Open,
            Expect,
            Not,
            Picture,
            Look,
            Say,
            With
        };
        Kind kind;
        int line;
        std::string text, more;  // the words after the verb
        std::vector<double> numbers;
        bool fOnce = false;
    };

    // The target, or none: then the action runs again later, or has failed.
    std::optional<Target> await(const Action& action, const std::string& wanted);
    void readAll(std::string_view lines);
    void readFile(const std::string& name, int number);
    void read(std::string_view line, int number);
    void run();
    void tap(const Action& action);
    // Nobody taps where something has just come.
    bool awaitRest(const Action& action, Point at);
    void drag(const Action& action);
    void pinch(const Action& action);
    void seek(const Action& action);
    void type(const Action& action);
    void press(const Action& action);
    void putDown(Point at);
    void moveTo(Point at);
    void lift(Point at);
    void lookAway(double milliseconds);
    void expect(const Action& action);
    void save(const Action& action);
    void leaveToOther(const Action& action);
    void later(double milliseconds, std::function<void()> function);
    void next(double pause = 0);
    void fail(const Action& action, const std::string& reason);
    // Tries the action again soon, or fails when it has waited long enough.
    void again(const Action& action, const std::string& reason);

    Screen& screen_;
    std::string name_;
    std::vector<Action> actions_;
    int lines_ = 0;
    std::size_t at_ = 0;
    std::optional<double> waitingSince_;
    double restsUntil_ = 0, longer_ = 0;
    Haste haste_ = Haste::None;
    std::function<void(const std::string&)> done_;
    std::function<std::string()> more_;
    Other other_;
    std::function<void(const std::string&)> pictured_;
    std::function<void(double)> offline_;
    std::function<void()> restart_;
    std::function<bool(const std::string&)> open_;
};

}  // namespace runtime

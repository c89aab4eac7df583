#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "runtime/Callback.h"

namespace runtime {

// The program's one thread. Each turn takes input, then what workers, sockets and downloads brought, then timers, then
// the frame tick when one is due, and draws if something changed.
class Loop {
public:
    static Loop& get();

    // Runs the function on the program's thread in a coming turn. The only operation that other threads may call.
    void post(std::function<void()> function);

    // Runs a job on a worker thread, then `done` on the program's thread.
    void work(std::function<void()> job, std::function<void()> done);

    // Calls once, at or after the time (Clock::now). The result cancels it.
    std::uint64_t callAt(double time, Callback<void()> function);
    void cancel(std::uint64_t call);

    double frameRate() const;
    void setFrameRate(double framesPerSecond);

    // What the window does in a turn. `due`: milliseconds until it wants to draw, if it does. `wait` sleeps until input
    // comes or the milliseconds are over, `wake` ends it early.
    struct Display {
        std::function<void()> input, frame, draw;
        std::function<std::optional<double>()> due;
        std::function<void(double)> wait;
        std::function<void()> wake;
    };
    void setDisplay(Display display);
    // The program's share of every frame tick, after the display objects had theirs. It ticks without a window, too.
    void setTick(std::function<void()> tick);

    // Asked for in a tick: until the next one, each picture drawn in between calls the function first. For what moves
    // by time alone. Events, logic and clips keep to the ticks. What is not worth such pictures glides in those that
    // something else is worth.
    void glide(Callback<void()> function, bool fWorthPictures = true);
    bool isGliding() const;
    void moveGliding();

    // Runs turns until quit() and gives its status.
    int run();
    void quit(int status = 0);
    // The same for any device: `end` hears the status. Where the device has a loop of its own, as a browser has, this
    // comes back at once, and only `end` still holds what the program needs.
    void run(std::function<void(int status)> end);
    // One turn, for such a device. Milliseconds until the next one is due; none after quit().
    std::optional<double> runDue();
    int status() const;

    // On the test clock: lets so much time pass, with every timer, tick and finished job in its place.
    void step(double milliseconds);
    // Runs turns until the condition holds, for tests with real sockets and threads. False after `seconds` of real
    // time.
    bool runUntil(const std::function<bool()>& condition, double seconds = 10);
    // Forgets timers and what was posted, waits for workers.
    void reset();

private:
    Loop();
    ~Loop();
    void turn(double untilTime);
    double nextDue() const;

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace runtime

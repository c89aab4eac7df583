#pragma once
#include "runtime/Screen.h"

// Draws all the while, as a window would, and notes the longest turn of the loop: what keeps a player's picture
// waiting. Only the work of the program's own thread counts, so other programs of a busy machine don't.
class WatchedScreen : public runtime::Screen {
public:
    using Screen::Screen;
    void connect() override;

    struct Turn {                             // milliseconds
        double news = 0, tick = 0, draw = 0;  // what came from servers, workers and timers; the frame tick; drawing
        double total() const { return news + tick + draw; }
    };
    // The longest one since the last call.
    Turn takeLongest();

private:
    Turn turn_, longest_;
    double since_ = 0;
};

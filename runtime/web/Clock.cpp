#include "runtime/Clock.h"

#include <emscripten.h>
#include <emscripten/html5.h>

namespace runtime {

// In some browsers the clock stands still while the device sleeps. The date doesn't.
double Clock::ofDevice() {
    constexpr double kSlept = 2000;  // less is a date that was put right
    static double asleep = 0, known = emscripten_date_now() - emscripten_get_now();
    const double now = emscripten_get_now(), ahead = emscripten_date_now() - now;
    if (ahead - known > kSlept) asleep += ahead - known;
    known = ahead;
    return now + asleep;
}

}  // namespace runtime

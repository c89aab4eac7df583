#include "runtime/Loop.h"

#include <emscripten.h>

EM_JS(void, web_begin, (), { Turns.soon(); });

namespace runtime {

static std::function<void(int status)> atEnd;

// Comes back at once: from now on the browser asks for turns.
void Loop::run(std::function<void(int status)> end) {
    atEnd = std::move(end);
    web_begin();
}

// Milliseconds until the next one; less than none before the first and after the last.
extern "C" EMSCRIPTEN_KEEPALIVE double web_turn() {
    if (!atEnd) return -1;
    Loop& loop = Loop::get();
    if (const auto due = loop.runDue()) return *due;
    std::exchange(atEnd, nullptr)(loop.status());
    return -1;
}

}  // namespace runtime

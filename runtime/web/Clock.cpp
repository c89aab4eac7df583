#include "runtime/Clock.h"

#include <emscripten.h>

namespace runtime {

double Clock::ofDevice() { return emscripten_get_now(); }

}  // namespace runtime

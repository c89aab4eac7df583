#include "runtime/Loop.h"

namespace runtime {

void Loop::run(std::function<void(int status)> end) { end(run()); }

}  // namespace runtime

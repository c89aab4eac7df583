#include "runtime/painter/Workers.h"

namespace runtime {

// Threads are for secure pages only, which none in a home's network is.
int Workers::cores() { return 0; }

}  // namespace runtime

#include "runtime/painter/Workers.h"

#include <sched.h>

namespace runtime {

int Workers::cores() {
    cpu_set_t allowed;
    return sched_getaffinity(0, sizeof(allowed), &allowed) == 0 ? CPU_COUNT(&allowed) : 1;
}

}  // namespace runtime

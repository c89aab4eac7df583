#include "client/diag/Debugging.h"

#include "client/boot/Future.h"

namespace zantalia {

bool Debugging::fDevDebugMode() { return Future::fEnabled(); }

}  // namespace zantalia

#include "runtime/Secrets.h"

namespace runtime {

bool Secrets::areSafeInFiles() { return true; }
bool Secrets::areSafeOnTheLine() { return true; }

}  // namespace runtime

#include "client/modules.h"

#include "client/boot/ComponentFactory.h"

namespace zantalia {

// One line a module: its key and its main class.
void registerModules() {}

}  // namespace zantalia

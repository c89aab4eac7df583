#include "client/modules.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/ConnectedPage.h"

namespace zantalia {

// One line a module: its key and its main class.
void registerModules() {
    Components::register_<ConnectedPage>("shell");
}

}  // namespace zantalia

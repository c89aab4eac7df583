#include "client/modules.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/ConnectedPage.h"
#include "client/shell/Shell.h"

namespace zantalia {

// One line a module: its key and its main class.
void registerModules() {
    // Without a world client there is nothing that a shell could show: a page tells of the connection.
    if (Components::find("worldclient")) {
        Components::register_<ShellPreloader>("shell");
    } else {
        Components::register_<ConnectedPage>("shell");
    }
}

}  // namespace zantalia

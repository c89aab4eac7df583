#pragma once
#include <string>
#include <vector>

#include "runtime/DisplayObject.h"

namespace zantalia {

class Shell;

// The dialogs that Shell::showDialog opens by name. Each feature enters its own, once, beside the dialog:
//
//     static const ShellDialogs::Entry kWhatsNew("whatsnew", &makeWhatsNew);
class ShellDialogs {
public:
    // The dialog, for the middle of the dialog layer unless it shows itself; or none, when there is nothing to show or
    // to find again. Some are about a player.
    using Maker = runtime::Ref<runtime::DisplayObject> (*)(Shell& shell, int userid);
    struct Entry {
        Entry(const std::string& type, Maker maker) { add(type, maker); }
    };

    static void add(const std::string& type, Maker maker);
    static Maker find(const std::string& type);  // none for an unknown type
    static std::vector<std::string> names();
};

}  // namespace zantalia

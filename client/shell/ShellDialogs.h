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
    // The dialog, for the middle of the dialog layer; or none, when it shows itself or there is nothing to show. Some
    // are about a player.
    using Maker = runtime::Ref<runtime::DisplayObject> (*)(Shell& shell, int userID);
    struct Entry {
        Entry(const std::string& type, Maker maker) { add(type, maker); }
    };

    static void add(const std::string& type, Maker maker);
    static Maker find(const std::string& type);  // none for an unknown type
    static std::vector<std::string> names();
};

}  // namespace zantalia

#include "runtime/System.h"

#include <cctype>

#include "runtime/Log.h"

namespace runtime {

bool System::openAddress(const std::string& address) {
    std::string scheme = address.substr(0, address.find(':'));
    for (char& c : scheme) c = char(std::tolower(static_cast<unsigned char>(c)));
    if (scheme == "http" || scheme == "https" || scheme == "mailto") return hasOpened(address);
    logWarning("Not opened: \"" + address + "\" is no web address");
    return false;
}

}  // namespace runtime

#pragma once
#include <string>
#include <string_view>

#include "runtime/Xml.h"

namespace zantalia {

// Where the game server is, as the web server says.
struct HostDescription {
    runtime::Xml xml;
    std::string gameserver;
    int port = 0, port2 = 0;
    std::string repeaterHost;  // stands in for the game server when it names a port, too
    int repeaterPort = 0;
    bool fFuture = false;

    // An empty text, or what is wrong with the description.
    std::string read(std::string_view text);
    // A port that is none is reported, and the connection tried all the same.
    std::string portFault() const;
    static std::string address(int placeID, int ownerID);
};

}  // namespace zantalia

#pragma once
#include <map>
#include <optional>
#include <string>

#include "runtime/HttpRequest.h"

namespace zantalia {

// The server that tells a starting program where the world is.
class MobileServer {
public:
    struct Reply {
        std::string url;     // of the world, without a closing "/"
        std::string action;  // "" or "info": go on; "stop", "update"
        std::string title, text, messageID;
        std::map<std::string, std::string, std::less<>> properties;
    };
    static runtime::FormVariables query(const std::string& env, const std::string& device,
                                        const std::string& fingerprint);
    // None for a reply that cannot be used.
    static std::optional<Reply> read(const std::string& text);
};

// What this machine is, as a JSON text.
std::string deviceFingerprint();

}  // namespace zantalia

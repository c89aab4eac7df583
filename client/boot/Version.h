#pragma once
#include <string>

namespace zantalia {

class NamedValues;

// The versions put on addresses of the content server, so that no stale copy is used.
class Version {
public:
    // Reads "version", "v", "vc" and "vrandom"; what was set before stays.
    static void init(const NamedValues& parameters);
    static std::string getVersion();
    static std::string getCoreVersion();
    // What this program was built from, for logs.
    static const char* commit();
    static void reset();
};

}  // namespace zantalia

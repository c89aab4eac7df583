#pragma once
#include <string>

namespace zantalia::gpu {

// The versions that the GPU side puts on its downloads.
class Version {
public:
    static void init(std::string clientVersion, std::string serverVersion, std::string serverCoreVersion) {
        client_ = std::move(clientVersion);
        main_ = std::move(serverVersion);
        core_ = std::move(serverCoreVersion);
    }
    static std::string client() { return "215.5050.22.2016-05-12"; }
    static const std::string& serverMain() { return main_; }
    static const std::string& serverCore() { return core_; }

private:
    static inline std::string client_, main_, core_;
};

}  // namespace zantalia::gpu

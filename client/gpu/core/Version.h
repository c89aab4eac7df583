#pragma once
#include <string>

namespace zantalia::gpu {

// The versions that the GPU side puts on its downloads.
class Version {
public:
    static void init(std::string stClientVersion, std::string stServerVersion, std::string stServerCoreVersion) {
        client_ = std::move(stClientVersion);
        main_ = std::move(stServerVersion);
        core_ = std::move(stServerCoreVersion);
    }
    static std::string client() { return "215.5050.22.2016-05-12"; }
    static const std::string& serverMain() { return main_; }
    static const std::string& serverCore() { return core_; }

private:
    static inline std::string client_, main_, core_;
};

}  // namespace zantalia::gpu

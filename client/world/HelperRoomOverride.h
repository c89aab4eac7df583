#pragma once
#include <map>
#include <string>

namespace zantalia {

// Rooms that the game server knows by another name than that of their folder.
class HelperRoomOverride {
public:
    static std::string getRoomNameForServer(const std::string& path) {
        static const std::map<std::string, std::string> names;  // by folder; none yet
        auto name = names.find(path);
        return name == names.end() ? path : name->second;
    }
};

}  // namespace zantalia

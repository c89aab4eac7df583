#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace zantalia {

class Unzip {
public:
    // Walks an archive from its first byte and hands over each deflated entry. Stored entries, and those whose size
    // stands behind them, are passed over. An entry that is broken or too large ends the walk.
    static void extract(std::string_view bytes, const std::function<void(const std::string&)>& entryHandler);
};

}  // namespace zantalia

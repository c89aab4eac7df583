#pragma once
#include <string>

#include "runtime/Ref.h"

namespace zantalia {

class WorldClient;

// Commands for developers, written as chat. They work while the developer switch is on.
class WorldCheats : public runtime::Shared {
public:
    explicit WorldCheats(WorldClient& world);
    // Whether the text was a command.
    bool doCheat(const std::string& text);

private:
    WorldClient& world_;
    bool fEnabled_;
    bool fVisible_ = true;
};

}  // namespace zantalia

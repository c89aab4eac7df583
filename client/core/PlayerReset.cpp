#include "client/core/PlayerReset.h"

#include "runtime/Log.h"

namespace zantalia {

static std::vector<PlayerReset::Function>& playerResets() {
    static auto& functions = *new std::vector<PlayerReset::Function>;
    return functions;
}

void PlayerReset::add(Function forget) { playerResets().push_back(forget); }

void PlayerReset::run() {
    const std::vector<Function> functions = playerResets();
    for (Function forget : functions) runtime::guarded("Forgetting a player", forget);
}

}  // namespace zantalia

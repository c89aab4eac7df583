#include "client/core/helpers/Assert.h"

#include <string>

#include "client/core/game_context/Future.h"
#include "client/diag/debugging/Debugging.h"
#include "client/diag/debugging/Output.h"

namespace zantalia {

bool Assert::fEnabled() {
    return gpu::Future::fEnabled() || Debugging::fEnableAssertsOnFutureFlagFalse;
}

void Assert::check(bool fOkay, std::string_view stMessage) {
    if (!fOkay && fEnabled()) gpu::Output::error("Assert", "Assert: " + std::string(stMessage));
}

}  // namespace zantalia

#include "client/core/helpers/Assert.h"

#include <string>

#include "client/boot/Future.h"
#include "client/diag/Debugging.h"

namespace zantalia {

bool Assert::fEnabled() { return Future::fEnabled() || Debugging::fEnableAssertsOnFutureFlagFalse; }

void Assert::check(bool fOkay, std::string_view message) {
    if (!fOkay && fEnabled()) report("Assert", "Assert: " + std::string(message));
}

}  // namespace zantalia

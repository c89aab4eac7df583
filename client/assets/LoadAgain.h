#pragma once
#include "runtime/Callback.h"

namespace zantalia {

// What can't be had while the connection is away comes once it is back, to whoever still shows it.
class LoadAgain {
public:
    // For a load that has failed. True: the function is called in a moment, to try again.
    static bool later(const runtime::Callback<void()>& load);
};

}  // namespace zantalia

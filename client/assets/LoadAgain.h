#pragma once
#include "runtime/Callback.h"

namespace runtime {
class HttpRequest;
}

namespace zantalia {

// What can't be had while the connection is away comes once it is back, to whoever still shows it.
class LoadAgain {
public:
    // For a load that has failed. True: the function is called in a moment, to try again.
    static bool later(const runtime::Callback<void()>& load) { return later(load, false); }
    // For one file. Without any answer it is tried once more: perhaps nobody has noticed yet that the line is dead.
    bool later(const runtime::HttpRequest& failed, const runtime::Callback<void()>& load);

private:
    static bool later(const runtime::Callback<void()>& load, bool fOnceMore);

    bool fTriedTwice_ = false;
};

}  // namespace zantalia

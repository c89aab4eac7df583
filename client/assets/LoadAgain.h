#pragma once
#include <optional>

#include "runtime/Callback.h"

namespace zantalia {

// What can't be had while the connection is away comes once it is back, to whoever still shows it. One for each file.
class LoadAgain {
public:
    // For a request that has failed, with its status (0: no answer came). True: the function is called in a moment, to
    // try again. Unless the server refuses the file, that goes on for a while in any case: a dead line is noticed late,
    // and servers stumble.
    bool later(int status, const runtime::Callback<void()>& load);

private:
    std::optional<double> failedAt_;  // first, with a line that seemed well
};

}  // namespace zantalia

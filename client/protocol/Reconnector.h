#pragma once
#include <cstdint>
#include <optional>

#include "runtime/Callback.h"

namespace zantalia {

// The waits between tries to connect again: 2, 4 and then 8 seconds.
class Reconnector : public runtime::Shared {
public:
    Reconnector(int tries, runtime::Callback<void()> tryAgain) : tries_(tries), tryAgain_(std::move(tryAgain)) {}
    ~Reconnector() override { stop(); }

    // False when all tries are used up. While nobody looks, none are.
    bool wait(bool fNobodyLooks = false);
    void stop();
    // Connected: the next loss begins with the shortest wait.
    void reset();

private:
    void due();

    const int tries_;
    runtime::Callback<void()> tryAgain_;
    int tried_ = 0;
    std::uint64_t call_ = 0;
};

}  // namespace zantalia

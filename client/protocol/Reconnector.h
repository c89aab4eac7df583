#pragma once
#include <cstdint>
#include <optional>

#include "runtime/Callback.h"

namespace zantalia {

// The waits between tries to reach a server again: 2, 4, 8, 16 and 30 seconds, or the first few of them.
class Reconnector : public runtime::Shared {
public:
    static constexpr int kMostTries = 5;

    explicit Reconnector(runtime::Callback<void()> tryAgain, int mostTries = kMostTries)
        : tryAgain_(std::move(tryAgain)), mostTries_(mostTries) {}
    ~Reconnector() override { stop(); }

    // False when all tries are used up.
    bool wait();
    bool isWaiting() const { return call_ != 0; }
    void stop();
    // Connected: the next loss begins with the shortest wait.
    void reset();

private:
    void due();

    runtime::Callback<void()> tryAgain_;
    const int mostTries_;
    int tries_ = 0;
    std::uint64_t call_ = 0;
};

}  // namespace zantalia

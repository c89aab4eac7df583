#pragma once
#include <cstdint>
#include <optional>

#include "runtime/Callback.h"

namespace zantalia {

// The waits between tries to connect again: 2, 4, 8, 16 and 30 seconds, then no more.
class Reconnector : public runtime::Shared {
public:
    explicit Reconnector(runtime::Callback<void()> tryAgain) : tryAgain_(std::move(tryAgain)) {}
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
    int tries_ = 0;
    std::uint64_t call_ = 0;
};

}  // namespace zantalia

#include "runtime/painter/Workers.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <exception>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace runtime {

struct Workers::State {
    std::mutex sharing;  // held by the thread whose work is shared
    std::mutex mutex;
    std::condition_variable came, left;
    std::atomic<unsigned> round = 0;  // one more for each shared work
    bool fOpen = false;
    bool fStopping = false;
    int inside = 0;
    std::vector<std::thread> threads;

    void (*call)(void*, int) = nullptr;
    void* function = nullptr;
    int count = 0;
    int helpers = 0;    // at most so many inside
    int useful = 1000;  // so many have lately made work shorter
    int good = 0;       // how often in a row nobody was late
    std::atomic<int> next = 0;
    std::exception_ptr error;

    void take() {
        try {
            for (int i; (i = next.fetch_add(1, std::memory_order_relaxed)) < count;) call(function, i);
        } catch (...) {
            std::lock_guard lock(mutex);
            if (!error) error = std::current_exception();
            next = count;
        }
    }

    // On a busy machine the system puts helpers aside in the middle of their work, and everybody waits for them. Then
    // fewer are asked, down to none, and one more when all went well for a while.
    int allowed(int helpers) {
        constexpr int kAfter = 120;
        if (useful < int(threads.size()) && ++good >= kAfter) {
            ++useful;
            good = 0;
        }
        return std::min(helpers, useful);
    }
    using Time = std::chrono::steady_clock::duration;
    void learn(Time worked, Time waited, int helpers) {
        if (waited < std::chrono::milliseconds(1) || waited < worked) return;
        useful = std::min(useful, helpers) / 2;
        good = 0;
    }

    void serve();
};

static thread_local bool fSharedWork = false;

void Workers::State::serve() {
    fSharedWork = true;
    unsigned seen = 0;
    std::unique_lock lock(mutex);
    while (true) {
        if (round == seen) {  // the parts of a frame follow each other closely: sleep only after a while
            lock.unlock();
            auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(20);
            while (round.load(std::memory_order_relaxed) == seen && std::chrono::steady_clock::now() < end) {
            }
            lock.lock();
        }
        came.wait(lock, [&] { return fStopping || round != seen; });
        if (fStopping) return;
        seen = round;
        if (!fOpen || inside >= helpers) continue;
        ++inside;
        lock.unlock();
        take();
        lock.lock();
        if (--inside == 0) left.notify_all();
    }
}

std::atomic<bool> Workers::fAlone_ = cores() == 0;

void Workers::stayAlone() { fAlone_ = true; }

bool Workers::isAlone() { return fAlone_; }

Workers::Workers() : state_(std::make_unique<State>()) {
    const int threads = fAlone_ ? 1 : std::min(cores(), 32);
    for (int i = 1; i < threads; ++i) state_->threads.emplace_back([this] { state_->serve(); });
}

Workers::~Workers() {
    {
        std::lock_guard lock(state_->mutex);
        state_->fStopping = true;
    }
    state_->came.notify_all();
    for (std::thread& t : state_->threads) t.join();
}

Workers& Workers::get() {
    static Workers workers;
    return workers;
}

int Workers::threads() const { return int(state_->threads.size()) + 1; }

void Workers::run(int count, int helpers, void (*call)(void*, int), void* function) {
    State& s = *state_;
    std::unique_lock sharing(s.sharing, std::defer_lock);
    helpers = std::min({helpers, count - 1, int(s.threads.size())});
    const bool fShares = helpers > 0 && !fSharedWork && sharing.try_lock();
    if (fShares) helpers = s.allowed(helpers);
    if (!fShares || helpers == 0) {
        for (int i = 0; i < count; ++i) call(function, i);
        return;
    }
    {
        std::lock_guard lock(s.mutex);
        s.call = call;
        s.function = function;
        s.count = count;
        s.helpers = helpers;
        s.next = 0;
        s.error = nullptr;
        s.fOpen = true;
        ++s.round;
    }
    if (helpers == int(s.threads.size())) {
        s.came.notify_all();
    } else {
        for (int i = 0; i < helpers; ++i) s.came.notify_one();
    }
    fSharedWork = true;
    const auto begun = std::chrono::steady_clock::now();
    s.take();
    fSharedWork = false;
    const auto done = std::chrono::steady_clock::now();
    std::unique_lock lock(s.mutex);
    s.fOpen = false;  // who wakes up only now has nothing to do
    s.left.wait(lock, [&] { return s.inside == 0; });
    s.learn(done - begun, std::chrono::steady_clock::now() - done, helpers);
    if (s.error) std::rethrow_exception(std::exchange(s.error, nullptr));
}

}  // namespace runtime

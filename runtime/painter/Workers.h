#pragma once
#include <atomic>
#include <memory>

namespace runtime {

// Shares short work among all cores.
class Workers {
public:
    static Workers& get();

    // Calls function(i) for each i below count, in any order, and comes back when all are done. A call from within such
    // work, or while another thread shares work, does all itself.
    // Few helpers are faster for little work: waking them takes longer than a small tile.
    template <class F>
    void each(int count, F&& function, int helpers = 1000) {
        run(count, helpers, [](void* f, int i) { (*static_cast<std::remove_reference_t<F>*>(f))(i); }, &function);
    }
    int threads() const;

    // From now on everything is done on the program's own thread, the loop's jobs included: for a process that forks.
    static void stayAlone();
    static bool isAlone();

private:
    // Those that this process may use; 0 on a device that has no threads.
    static int cores();
    Workers();
    ~Workers();
    void run(int count, int helpers, void (*call)(void*, int), void* function);

    struct State;
    static std::atomic<bool> fAlone_;
    std::unique_ptr<State> state_;
};

}  // namespace runtime

#pragma once
#include <memory>

namespace runtime {

// Shares short work among all cores.
class Workers {
public:
    static Workers& get();

    // Calls function(i) for each i below count, in any order, and comes back when all are done. A call from within such
    // work, or while another thread shares work, does all itself.
    template <class F>
    void each(int count, F&& function) {
        run(
            count, [](void* f, int i) { (*static_cast<std::remove_reference_t<F>*>(f))(i); }, &function);
    }
    int threads() const;

private:
    Workers();
    ~Workers();
    void run(int count, void (*call)(void*, int), void* function);

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace runtime

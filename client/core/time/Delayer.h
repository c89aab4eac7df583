#pragma once
#include <functional>

#include "runtime/Callback.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

class Cancellable {
public:
    virtual ~Cancellable() = default;
    virtual void cancel() = 0;
};

// Calls on the frame tick. What a function asks for never happens inside the same call.
class Delayer {
public:
    static void nextFrame(const Callback<void()>& function);
    template <class... A, class... B>
    static void nextFrameWithParams(const Callback<void(A...)>& function, B... arguments) {
        if (accepts(bool(function))) queue([=] { function(arguments...); });
    }
    // On the first tick at or after now + dtick milliseconds. None for a dtick of 1 or less: that is the next frame.
    static Ref<Cancellable> call(double dtick, const Callback<void()>& function);
    template <class... A, class... B>
    static Ref<Cancellable> callWithParams(double dtick, const Callback<void(A...)>& function, B... arguments) {
        return accepts(bool(function)) ? queueAt(dtick, [=] { function(arguments...); }) : nullptr;
    }

    // The same for a function that is bound to nothing and holds what it needs.
    static void queue(std::function<void()> function);
    static Ref<Cancellable> queueAt(double dtick, std::function<void()> function);

    static void runBatch();
    static void runDue();
    static void reset();

private:
    static bool accepts(bool fFunction);
};

}  // namespace zantalia

#pragma once
#include "client/core/object_cleanup/Autoclean.h"
#include "client/core/time/Delayer.h"
#include "runtime/Callback.h"

namespace zantalia {

class CancellableFlag : public Shared, public Cancellable {
public:
    virtual bool fCancelled() const { return fCancelled_; }
    void cancel() override { fCancelled_ = true; }

private:
    bool fCancelled_ = false;
};

// Also cancelled when its scope is disposed.
class CancellableForAutoclean : public CancellableFlag, public Disposable {
public:
    explicit CancellableForAutoclean(Autocleaner* autocleaner) : place_(autocleaner, this) {}

    bool fCancelled() const override { return fDisposed_ || CancellableFlag::fCancelled(); }
    void cancel() override {
        CancellableFlag::cancel();
        dispose();
    }
    void dispose() override {
        Ref<Shared> keep(this);
        fDisposed_ = true;
        place_.leave();
    }

private:
    bool fDisposed_ = false;
    AutocleanPlace place_;
};

// Calls at most once, and never after it was cancelled or its scope disposed.
template <class... A>
class CancellableCallback : public CancellableForAutoclean {
public:
    CancellableCallback(Autocleaner* autocleaner, runtime::Callback<void(A...)> callback)
        : CancellableForAutoclean(autocleaner), callback_(std::move(callback)) {}

    void doCallback(A... arguments) {
        if (fCancelled()) return;
        Ref<Shared> keep(this);
        auto callback = std::exchange(callback_, nullptr);
        dispose();
        callback(arguments...);
    }

    void doCallbackNextFrame(A... arguments) {
        if (fCancelled()) return;
        // The queue keeps this object until its turn comes.
        Delayer::queue([self = Ref<CancellableCallback>(this), arguments...] { self->doCallback(arguments...); });
    }

private:
    runtime::Callback<void(A...)> callback_;
};

}  // namespace zantalia

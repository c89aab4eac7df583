#pragma once
#include <string>
#include <unordered_set>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;
using runtime::Shared;
using runtime::Weak;

class Autoclean;

// What a scope can dispose. In its dispose() it leaves the scope it was tracked in.
class Disposable {
public:
    virtual ~Disposable() = default;
    virtual void dispose() = 0;
};

// Whatever has a scope.
class Autocleaner {
public:
    virtual ~Autocleaner() = default;
    virtual Autoclean* autoclean() = 0;
};

// The disposal scope of one owner: disposes what registered with it, newest first, when the owner goes. The owner makes
// it with make<Autoclean>(parent, this), keeps it, and calls dispose(this) from its own dispose(). With a parent, the
// owner is tracked there.
class Autoclean : public Shared, public Autocleaner {
public:
    Autoclean(Autocleaner* autocleanerParent, Shared* objectOwner);
    ~Autoclean() override;

    Autoclean* autoclean() override { return this; }
    Autoclean* autocleanParent() const { return parent_.get(); }
    void trackObjectToDispose(Disposable* disposable);
    void untrackObjectToDispose(Disposable* disposable);
    void dispose(const Shared* objectOwner);
    void disposeChildren();  // the scope stays usable

    // For waits that look through a scope for what still loads.
    const std::vector<Ref<Disposable>>& rgdisposableSystemPrivate() const { return children_; }
    // Where the scope was made, when the switch for that is on.
    const std::string& stCallerLocation() const { return callerLocation_; }
    const std::string& stCallerLocationNext() const { return callerLocationNext_; }
    const std::string& stLocationStackTrace() const { return stackTrace_; }

private:
    void disposeNewest();

    std::vector<Ref<Disposable>> children_;
    std::unordered_set<const Disposable*> index_;  // once there are many
    Weak<Autoclean> parent_;
    Shared* owner_;
    bool fDisposed_ = false;
    std::string callerLocation_, callerLocationNext_, stackTrace_;
};

// A tracked object's place in its scope. dispose() calls leave(), which is harmless a second time, without a scope and
// after the scope has gone.
class AutocleanPlace {
public:
    AutocleanPlace(Autocleaner* autocleaner, Disposable* tracked) : tracked_(tracked) {
        if (!autocleaner) return;
        scope_ = autocleaner->autoclean();
        if (scope_) scope_->trackObjectToDispose(tracked);
    }
    AutocleanPlace(const AutocleanPlace&) = delete;
    // Only counts where a constructor throws: an object that is finished lives until it has left.
    ~AutocleanPlace() { leave(); }
    void leave() {
        Weak<Autoclean> scope = std::exchange(scope_, nullptr);
        if (scope) scope->untrackObjectToDispose(tracked_);
    }
    Autoclean* scope() const { return scope_.get(); }

private:
    Disposable* tracked_;
    Weak<Autoclean> scope_;
};

}  // namespace zantalia

#include "client/core/object_cleanup/Autoclean.h"

#include "client/core/helpers/Assert.h"
#include "client/core/helpers/HelperStackTrace.h"
#include "client/diag/Debugging.h"

namespace zantalia {

static constexpr std::size_t childrenWithIndex = 50;

Autoclean::Autoclean(Autocleaner* autocleanerParent, Shared* objectOwner) : owner_(objectOwner) {
    Assert::check(objectOwner, "You must pass in a valid objectOwner");
    if (autocleanerParent) {
        auto owner = dynamic_cast<Disposable*>(objectOwner);
        Assert::check(owner, "If you have an autocleanerParent then this object must be Disposable");
        Assert::check(dynamic_cast<Shared*>(autocleanerParent) != objectOwner,
                      "autocleanerParent and objectOwner cannot be the same object.");
        parent_ = autocleanerParent->autoclean();
        if (parent_ && owner) parent_->trackObjectToDispose(owner);
    }
    if (Debugging::fEnableCallstackLocationTracking()) {
        std::string trace = HelperStackTrace::getStacktTrace();
        callerLocation_ = HelperStackTrace::getCallerLocation(trace);
        callerLocationNext_ = HelperStackTrace::getCallerLocation(trace, 1);
        stackTrace_ = HelperStackTrace::cleanup(trace, 3);
    }
}

Autoclean::~Autoclean() {
    if (parent_) parent_->untrackObjectToDispose(dynamic_cast<Disposable*>(owner_));  // its constructor threw
    // The owner went without a word: what it made goes with it.
    while (!children_.empty()) {
        Ref<Disposable> child = children_.back();
        children_.pop_back();
        child->dispose();
    }
}

void Autoclean::trackObjectToDispose(Disposable* disposable) {
    Assert::check(!fDisposed_, "Cannot track object after disposing");
    if (children_.size() >= childrenWithIndex) {
        if (index_.empty()) {
            for (const Ref<Disposable>& child : children_) index_.insert(child.get());
        }
        if (!index_.insert(disposable).second) return;
    } else {
        for (const Ref<Disposable>& child : children_) {
            if (child == disposable) return;
        }
        if (!index_.empty()) index_.insert(disposable);
    }
    children_.emplace_back(disposable);
}

void Autoclean::untrackObjectToDispose(Disposable* disposable) {
    Assert::check(!fDisposed_, "Cannot untrack object after disposing");
    auto found = std::find(children_.rbegin(), children_.rend(), disposable);
    if (found == children_.rend()) return;
    Ref<Disposable> keep = *found;
    children_.erase(std::next(found).base());
    index_.erase(disposable);
}

void Autoclean::dispose(const Shared* objectOwner) {
    Assert::check(objectOwner == owner_, "Somebody other than this autoclean's owner is trying to dispose of it");
    Ref<Autoclean> keep(this);
    Ref<Shared> keepOwner(owner_);
    if (parent_) parent_->untrackObjectToDispose(dynamic_cast<Disposable*>(owner_));
    parent_ = nullptr;
    disposeChildren();
    fDisposed_ = true;
}

void Autoclean::disposeChildren() {
    Ref<Autoclean> keep(this);
    while (!children_.empty()) disposeNewest();
    index_.clear();
}

void Autoclean::disposeNewest() {
    std::size_t count = children_.size();
    Ref<Disposable> child = children_.back();
    Disposable& object = *child;
    std::string className = readableName(typeid(object).name());
    if (Debugging::fDisableFinallyAndCatchStatements()) {
        child->dispose();
    } else {
        try {
            child->dispose();
        } catch (const std::exception& error) {
            Assert::report("Autoclean", error.what());
        }
    }
    if (!children_.empty() && children_.back() == child.get()) {
        children_.pop_back();
        index_.erase(child.get());
        Assert::report(
            "Autoclean",
            "Child object was disposed but did not notify its parent. Did you forget to call "
            "super.dispose() or autoclean.untrackObjectToDispose? Object: " +
                className);
    }
    if (children_.size() > count - 1) {
        Assert::report(
            "Autoclean",
            "Something weird happened during dispose.  Either the child object wasn't removed from our "
            "list or a new one was added: cdisposable: " +
                std::to_string(count) + " rgdisposable.length: " + std::to_string(children_.size()));
    }
}

}  // namespace zantalia

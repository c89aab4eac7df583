/*
 * Holds a list of values and tells its subscribers after a real change, passing itself so they can
 * read the new state. Adding a value the ordered set already has, removing an absent one or
 * emptying an empty list tells nobody.
 */
#pragma once
#include <vector>

#include "client/core/data_structures/Value.h"
#include "runtime/Callback.h"

namespace zantalia {

// Values that several objects show, each as it likes; they hear of every change. An ordered set holds a value once.
class Mvector : public Shared {
public:
    using Function = runtime::Callback<void(Mvector&)>;

    explicit Mvector(bool fOrderedSet = true) : fOrderedSet_(fOrderedSet) {}

    bool fOrderedSet() const { return fOrderedSet_; }
    int length() const { return int(values_.size()); }
    const Value& getAtGeneric(int i) const { return values_.at(i); }
    int indexOf(const Value& value) const {
        auto found = std::find(values_.begin(), values_.end(), value);
        return found == values_.end() ? -1 : int(found - values_.begin());
    }

    void add(const Value& value) {
        if (fOrderedSet_ && indexOf(value) >= 0) return;
        values_.push_back(value);
        changed();
    }
    void remove(const Value& value) {
        // Finds the first match only, so in a list that allows repeats the later equal values
        // stay.
        const int i = indexOf(value);
        if (i < 0) return;
        values_.erase(values_.begin() + i);
        changed();
    }
    void removeAll() {
        if (std::exchange(values_, {}).size()) changed();
    }

    void subscribe(Shared* owner, Function callback, bool fCallNow = false) {
        subscriptions_.push_back({owner, callback});
        if (fCallNow) callback(*this);
    }
    void removeOwner(const Shared* owner) {
        // Drops subscriptions whose owner has died as well, as nothing else here clears those out.
        std::erase_if(subscriptions_, [&](const Subscription& s) { return !s.owner || s.owner == owner; });
    }

private:
    struct Subscription {
        runtime::Weak<Shared> owner;
        Function callback;
    };
    void changed() {
        // Goes over a copy, because a callback may subscribe or remove an owner, which would upset
        // iteration over the member itself.
        for (const Subscription& subscription : std::vector(subscriptions_)) {
            if (subscription.owner) subscription.callback(*this);
        }
    }

    bool fOrderedSet_;
    std::vector<Value> values_;
    std::vector<Subscription> subscriptions_;
};

}  // namespace zantalia

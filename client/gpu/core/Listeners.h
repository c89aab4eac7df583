#pragma once
#include <climits>
#include <deque>
#include <optional>

#include "client/core/data_structures/Value.h"
#include "client/core/object_cleanup/Autoclean.h"
#include "client/gpu/core/Entries.h"

namespace zantalia {

using runtime::Callback;

// What a detailed listener hears.
struct PropertyChange {
    Shared* owner;
    int prop;
    Value valueOld, valueNew;
};

// Tells listeners that a property of its owner changed. Properties are negative numbers that the broadcaster hands out:
// `const int prop_value = listeners()->propNext();`. A setter calls fireChange(prop_value, old, new). Plain listeners
// take no argument, detailed ones the change.
class Listeners {
public:
    using Function = Callback<void(const PropertyChange&)>;
    static constexpr int propGlobal = INT_MIN;

    explicit Listeners(Shared* owner) : owner_(owner) {}

    int propNext() { return next_--; }
    // Raised during a delivery, a change waits until every listener has heard the one before.
    void fireChange(int prop, Value valueOld, Value valueNew);
    // Tells the plain global listeners that everything may have changed.
    void fireGlobalRefresh();

    template <class T, class F>
    void add(int prop, T* objectOwner, F listener, bool fFireListener = false) {
        addFunction(prop, Function(objectOwner, listener), false, fFireListener);
    }
    template <class T, class F>
    void addDetailed(int prop, T* objectOwner, F listener) {
        addFunction(prop, Function(objectOwner, listener), true, false);
    }
    template <class T, class F>
    void addGlobal(T* objectOwner, F callback, bool fFireListener = false) {
        add(propGlobal, objectOwner, callback, fFireListener);
    }
    template <class T, class F>
    void addGlobalDetailed(T* objectOwner, F callback) {
        addDetailed(propGlobal, objectOwner, callback);
    }
    template <class T, class F>
    bool remove(int prop, T* objectOwner, F callback) {
        return removeFunction(prop, Function(objectOwner, callback));
    }
    template <class T, class F>
    bool removeGlobal(T* objectOwner, F callback) {
        return remove(propGlobal, objectOwner, callback);
    }
    void addFunction(int prop, Function function, bool fDetailed, bool fFireListener);
    bool removeFunction(int prop, const Function& function);
    int removeOwner(const Shared* objectOwner) { return entries_.removeOwner(objectOwner); }
    bool fHasOwner(const Shared* objectOwner) const { return entries_.fHasOwner(objectOwner); }

    // Counted. Meanwhile changes are gathered, each property's into one.
    void pauseDispatch();
    void resumeDispatch();
    void dispose();
    // Who listens to what, in the log.
    void debugTrace() const;

private:
    struct Change {
        int prop;
        Value valueOld, valueNew;
        bool fGlobalRefresh = false;
    };
    void keepWhilePaused(Change change);
    void deliver(const Change& change);
    void deliverPending();

    Shared* owner_;
    int next_ = -1;
    BroadcastEntries<Function> entries_;
    int pauseCount_ = 0;
    std::vector<Change> paused_;
    std::deque<Change> pending_;
    bool fDelivering_ = false;
};

// Marks what developer tools may list.
class Debugmav {
public:
    virtual ~Debugmav() = default;
};

// Whatever has property listeners.
class Broadcast : public Disposable, public Debugmav {
public:
    virtual Listeners* listeners() = 0;
};

}  // namespace zantalia

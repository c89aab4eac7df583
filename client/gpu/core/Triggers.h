#pragma once
#include "client/gpu/core/Entries.h"

namespace zantalia {

using runtime::Callback;
using runtime::Shared;

// Tells listeners that something happened to its owner: "clicked", "closed". What can happen is a negative number that
// the broadcaster hands out: `const int trig_clicked = triggers()->trigNext();`. A listener is given the owner and may
// take it as its own class: `button->triggers()->add(button->trig_clicked, this, &Screen::onClick)`.
class Triggers {
public:
    using Function = Callback<void(Shared&)>;
    static constexpr int trigFirst = -1;

    explicit Triggers(Shared* owner) : owner_(owner) {}

    int trigNext() { return next_--; }
    void fire(int trig);

    template <class T, class F>
    void add(int trig, T* objectOwner, F listener, bool fFireListener = false) {
        addFunction(trig, Function(objectOwner, listener), fFireListener);
    }
    template <class T, class F>
    bool remove(int trig, T* objectOwner, F listener) {
        return removeFunction(trig, Function(objectOwner, listener));
    }
    void addFunction(int trig, Function listener, bool fFireListener = false);
    bool removeFunction(int trig, const Function& listener);

    int removeOwner(const Shared* objectOwner) { return entries_.removeOwner(objectOwner); }
    bool fHasOwner(const Shared* objectOwner) const { return entries_.fHasOwner(objectOwner); }
    bool fHasTrigListener(int trig) const;
    void dispose() { entries_.dispose(); }

private:
    Shared* owner_;
    int next_ = trigFirst;
    BroadcastEntries<Function> entries_;
};

// Whatever has triggers.
class Triggering {
public:
    virtual ~Triggering() = default;
    virtual Triggers* triggers() = 0;
};

}  // namespace zantalia

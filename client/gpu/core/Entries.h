/*
 * Keeps listener registrations in a list that can be altered while it is being walked, and leaves
 * the meaning of the ids to its users. Adding refuses exact duplicates, both removals share one
 * helper, and a walk also clears out entries whose listener has gone.
 */
#pragma once
#include "client/gpu/core/VectorIterateModify.h"

namespace zantalia {

// The listeners of one broadcaster, each with the id it listens to and the object it belongs to.
template <class Function>
class BroadcastEntries {
public:
    struct Entry {
        int id;
        Function function;
        bool fDetailed = false;

        // Compares fDetailed too, so the same id and function with a different flag counts as a
        // new entry.
        bool operator==(const Entry&) const = default;
        const runtime::Shared* owner() const { return function.object(); }
    };

    VectorIterateModify<Entry>& list() { return list_; }
    const VectorIterateModify<Entry>& list() const { return list_; }

    bool add(Entry entry) {
        if (list_.indexOf(entry) >= 0) return false;
        list_.push(std::move(entry));
        return true;
    }
    bool remove(int id, const Function& function) {
        return removeIf([&](const Entry& e) { return e.id == id && e.function == function; }, 1) > 0;
    }
    int removeOwner(const runtime::Shared* owner) {
        return removeIf([&](const Entry& e) { return e.owner() == owner; }, list_.length());
    }
    bool fHasOwner(const runtime::Shared* owner) const {
        return has([&](const Entry& e) { return e.owner() == owner; });
    }
    template <class Test>
    bool has(Test test) const {
        return std::any_of(list_.values().begin(), list_.values().end(), test);
    }

    // Calls with every entry that was there at the start, is still there and whose listener lives.
    template <class Call>
    void walk(Call call) {
        for (auto i = list_.createIterator(); i.fHasNext();) {
            // A copy, so the call can go on using the entry even if the listener removes it from
            // the list.
            Entry entry = i.nextValue();
            if (entry.function) {
                call(entry);
            } else {
                list_.removeAt(i.ivalueCurrent());
            }
        }
    }
    void dispose() { list_.dispose(); }

private:
    template <class Test>
    int removeIf(Test test, int limit) {
        int count = 0;
        // The index moves on only when nothing was removed: with matches at 1 and 2, removing 1
        // brings the second match to 1, where it is tested next.
        for (int i = 0; i < list_.length() && count < limit;) {
            if (test(list_.values()[i])) {
                list_.removeAt(i);
                ++count;
            } else {
                ++i;
            }
        }
        return count;
    }

    VectorIterateModify<Entry> list_;
};

}  // namespace zantalia

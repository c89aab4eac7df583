#pragma once
#include <unordered_map>

#include "runtime/Ref.h"

namespace runtime {

// A table by object that keeps none of them alive and forgets those that are gone.
template <class T>
class WeakMap {
public:
    // None when the object has no entry.
    T* find(const Shared* key) {
        auto found = entries_.find(key);
        return found != entries_.end() && found->second.key ? &found->second.value : nullptr;
    }
    T& set(const Shared* key, T value) {
        if (entries_.size() >= 2 * kept_) forgetDead();
        Entry& entry = entries_[key];
        entry = {Weak<const Shared>(key), std::move(value)};
        return entry.value;
    }
    // The entry, made when there is none.
    T& operator[](const Shared* key) {
        T* found = find(key);
        return found ? *found : set(key, T());
    }
    void erase(const Shared* key) { entries_.erase(key); }
    void clear() { entries_.clear(); }

private:
    struct Entry {
        Weak<const Shared> key;
        T value;
    };
    void forgetDead() {
        std::erase_if(entries_, [](const auto& entry) { return !entry.second.key; });
        kept_ = std::max<std::size_t>(entries_.size(), 16);
    }

    std::unordered_map<const Shared*, Entry> entries_;
    std::size_t kept_ = 16;
};

}  // namespace runtime

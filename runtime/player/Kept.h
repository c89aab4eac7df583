#pragma once
#include <mutex>
#include <unordered_map>

#include "runtime/player/Hash.h"

namespace runtime {

// What was made once and may be of use again, within a memory limit. The values count their bytes, and stay where they
// are until trim().
template <class Value>
class Kept {
public:
    explicit Kept(std::size_t limit) : limit_(limit) {}

    // The value for the key, new and empty when there is none.
    Value& at(std::uint64_t key) {
        std::lock_guard lock(mutex_);
        Entry& entry = entries_[key];
        entry.used = turn_;
        return entry.value;
    }

    // Lets the oldest go while there is too much, but nothing that was used since the last call.
    void trim() {
        std::lock_guard lock(mutex_);
        std::uint64_t turn = turn_++;
        std::size_t all = 0;
        for (auto& [key, entry] : entries_) all += entry.value.bytes();
        if (all <= limit_ && entries_.size() < 100000) return;
        std::vector<std::pair<std::uint64_t, std::uint64_t>> byAge;
        for (auto& [key, entry] : entries_) {
            if (entry.used < turn) byAge.emplace_back(entry.used, key);
        }
        std::sort(byAge.begin(), byAge.end());
        for (std::size_t i = 0; i < byAge.size() && (all > limit_ / 4 * 3 || i < byAge.size() / 4); ++i) {
            auto entry = entries_.find(byAge[i].second);
            all -= entry->second.value.bytes();
            entries_.erase(entry);
        }
    }

private:
    struct Entry {
        Value value;
        std::uint64_t used = 0;
    };

    std::mutex mutex_;
    std::unordered_map<std::uint64_t, Entry, HashOfHash> entries_;
    std::uint64_t turn_ = 1;
    std::size_t limit_;
};

}  // namespace runtime

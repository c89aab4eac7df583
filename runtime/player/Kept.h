#pragma once
#include <algorithm>
#include <atomic>
#include <mutex>
#include <unordered_map>
#include <vector>

#include "runtime/player/Hash.h"

namespace runtime {

// What was made once and may be of use again, within a memory limit. Values stay where they are until trim().
template <class Value>
class Kept {
public:
    explicit Kept(std::size_t limit) : limit_(limit) {}

    // The value for the key, new and empty when there is none. It goes with its owner, if that is a number.
    Value& at(std::uint64_t key, std::uint64_t owner = 0) {
        std::lock_guard lock(mutex_);
        auto [found, fNew] = entries_.try_emplace(key);
        if (fNew && owner) byOwner_.emplace(owner, key);
        found->second.used = turn_;
        return found->second.value;
    }
    void grew(std::size_t bytes) { bytes_ += bytes; }
    // Its values go at the next trim(). Any thread may call this.
    void ownerIsGone(std::uint64_t owner) {
        std::lock_guard lock(mutex_);
        gone_.push_back(owner);
    }

    // Lets the oldest go while there is too much, but nothing that was used since the last call.
    void trim() {
        std::lock_guard lock(mutex_);
        for (std::uint64_t owner : gone_) {
            auto [begin, end] = byOwner_.equal_range(owner);
            for (auto i = begin; i != end; ++i) erase(i->second);
            byOwner_.erase(begin, end);
        }
        gone_.clear();
        const std::uint64_t turn = turn_++;
        if (bytes_ <= limit_) return;
        std::vector<std::pair<std::uint64_t, std::uint64_t>> byAge;
        for (auto& [key, entry] : entries_) {
            if (entry.used < turn) byAge.emplace_back(entry.used, key);
        }
        std::sort(byAge.begin(), byAge.end());
        for (std::size_t i = 0; i < byAge.size() && bytes_ > limit_ / 4 * 3; ++i) erase(byAge[i].second);
    }

private:
    struct Entry {
        Value value;
        std::uint64_t used = 0;
    };

    void erase(std::uint64_t key) {
        auto found = entries_.find(key);
        if (found == entries_.end()) return;
        bytes_ -= found->second.value.bytes();
        entries_.erase(found);
    }

    std::mutex mutex_;
    std::unordered_map<std::uint64_t, Entry, HashOfHash> entries_;
    std::unordered_multimap<std::uint64_t, std::uint64_t> byOwner_;
    std::vector<std::uint64_t> gone_;
    std::uint64_t turn_ = 1;
    std::atomic<std::size_t> bytes_ = 0;
    std::size_t limit_;
};

}  // namespace runtime

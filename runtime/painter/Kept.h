#pragma once
#include <algorithm>
#include <atomic>
#include <mutex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "runtime/Hash.h"

namespace runtime {

// What was made once and may be of use again, within a memory limit. Values stay where they are until trim(). While
// there are many, those that nobody used lately rest: they take less room then.
template <class Value>
class Kept {
public:
    explicit Kept(std::size_t limit) : limit_(limit) {}

    // The value for the key, new and empty when there is none. It goes with its owner, if that is a number.
    Value& at(std::uint64_t key, std::uint64_t owner = 0) {
        std::lock_guard lock(mutex_);
        auto [found, fNew] = entries_.try_emplace(key);
        if (fNew) bytes_ += found->second.value.bytes();
        if (fNew && owner) byOwner_.emplace(found->second.owner = owner, key);
        found->second.used = turn_;
        if (std::exchange(found->second.fRests, false)) resting_ -= found->second.value.bytes();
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
            for (auto of = byOwner_.find(owner); of != byOwner_.end(); of = byOwner_.find(owner)) erase(of->second);
        }
        gone_.clear();
        const std::uint64_t turn = turn_++;
        restSome(turn);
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
        std::uint64_t used = 0, owner = 0;
        bool fRests = false;
    };

    // Goes on a little at a time, so that no frame takes longer: much after somebody came into a room, little while
    // each frame brings new pictures.
    void restSome(std::uint64_t turn) {
        constexpr std::size_t kAwake = 12 << 20, kATurn = 64 << 10;
        constexpr std::uint64_t kLately = 8;
        mayRest_ = std::min(mayRest_ + kATurn, kMayRest);
        if (bytes_ - resting_ <= kAwake) return;
        const auto isIdle = [turn](const Entry& entry) { return !entry.fRests && entry.used + kLately < turn; };
        if (idle_.empty() && turn % kLately == 0) {
            for (const auto& [key, entry] : entries_) {
                if (isIdle(entry)) idle_.push_back(key);
            }
        }
        const std::size_t before = bytes_, enough = before - std::min((before - resting_ - kAwake) / 16, mayRest_);
        for (; bytes_ > enough && !idle_.empty(); idle_.pop_back()) {
            const auto found = entries_.find(idle_.back());
            if (found != entries_.end() && isIdle(found->second)) rest(found->second);
        }
        mayRest_ -= std::min(before - std::min<std::size_t>(bytes_, before), mayRest_);
    }

    void rest(Entry& entry) {
        bytes_ -= entry.value.bytes();
        entry.value.rest();
        entry.fRests = true;
        bytes_ += entry.value.bytes();
        resting_ += entry.value.bytes();
    }

    void erase(std::uint64_t key) {
        auto found = entries_.find(key);
        if (found == entries_.end()) return;
        const std::size_t bytes = found->second.value.bytes();
        bytes_ -= bytes;
        if (found->second.fRests) resting_ -= bytes;
        auto [of, end] = byOwner_.equal_range(found->second.owner);
        of = std::find_if(of, end, [key](const auto& owned) { return owned.second == key; });
        if (of != end) byOwner_.erase(of);
        entries_.erase(found);
    }

    std::mutex mutex_;
    std::unordered_map<std::uint64_t, Entry, HashOfHash> entries_;
    std::unordered_multimap<std::uint64_t, std::uint64_t> byOwner_;
    std::vector<std::uint64_t> gone_;
    std::vector<std::uint64_t> idle_;  // to rest soon
    std::uint64_t turn_ = 1;
    std::atomic<std::size_t> bytes_ = 0;
    std::size_t resting_ = 0;
    static constexpr std::size_t kMayRest = 48 << 20;
    std::size_t mayRest_ = kMayRest;  // so many bytes, for now
    std::size_t limit_;
};

}  // namespace runtime

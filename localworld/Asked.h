#pragma once
#include <set>
#include <utility>

namespace localworld {

// Who waits for whose answer. It counts once, and only from the one who was asked.
class Asked {
public:
    void ask(int from, int to) { open_.emplace(from, to); }
    bool answered(int from, int to) { return open_.erase({from, to}) > 0; }
    void forget(int user) {
        std::erase_if(open_, [user](const auto& one) { return one.first == user || one.second == user; });
    }

private:
    std::set<std::pair<int, int>> open_;
};

}  // namespace localworld

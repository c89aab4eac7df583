#pragma once
#include <set>
#include <utility>
#include <vector>

namespace localworld {

// Who waits for whose answer. It counts once, and only from the one who was asked.
class Asked {
public:
    void ask(int from, int to) { open_.emplace(from, to); }
    bool answered(int from, int to) { return open_.erase({from, to}) > 0; }
    // He has gone. Those who have asked him wait for nothing.
    std::vector<int> forget(int user) {
        std::vector<int> waiting;
        for (const auto& [from, to] : open_) {
            if (to == user) waiting.push_back(from);
        }
        std::erase_if(open_, [user](const auto& one) { return one.first == user || one.second == user; });
        return waiting;
    }

private:
    std::set<std::pair<int, int>> open_;
};

}  // namespace localworld

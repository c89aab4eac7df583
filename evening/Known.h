#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace localworld {
class World;
}

// What the world remembers of its players: each row of its memory that names one of them.
class Known {
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;

    // What is known of those players; of all who are there now, when none are named.
    explicit Known(localworld::World& world, std::set<std::string> players = {});
    const std::set<std::string>& players() const { return players_; }

    // What has come (+), gone (-) and changed (~) since then: the sign with the table's name, and the row.
    std::vector<std::pair<std::string, Fields>> since(const Known& before) const;

private:
    std::set<std::string> players_;
    std::map<std::string, std::map<std::int64_t, Fields>> tables_;
};

#pragma once
#include <map>
#include <string>
#include <vector>

namespace zantalia {

// A row in a menu of the top bar. A feature enters its own beside the screen that it opens; they come last there:
//
//     static const TopBarRow::Entry kScratchRow(TopBarRow::Games, {"scratch", "Icon_ScratchCard", "scratch.title",
//                                                                  "dialog/scratch"});
struct TopBarRow {
    enum Menu { Places, Games, Profile, Coins };
    using Shows = bool (*)();

    const char *name, *icon, *text;
    std::string link;
    bool fNew = false;
    Shows fShows = nullptr;  // always, unless it says no

    // By name, or the linker would order them.
    struct Entry {
        Entry(Menu menu, const TopBarRow& row) { entered()[menu][row.name] = row; }
    };
    static std::vector<TopBarRow> of(Menu menu) {
        std::vector<TopBarRow> rows;
        for (const auto& [name, row] : entered()[menu]) rows.push_back(row);
        return rows;
    }

private:
    static std::map<Menu, std::map<std::string, TopBarRow>>& entered() {
        static auto& all = *new std::map<Menu, std::map<std::string, TopBarRow>>;
        return all;
    }
};

}  // namespace zantalia

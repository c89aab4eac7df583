#pragma once
#include <optional>
#include <string>
#include <vector>

namespace zantalia {

// A game of others, which the program only hosts.
struct DataMultislotMachine {
    int gameID = 0;
    std::string bonusGameURL, gameCode;
    double gameScale = 1;
};

// A machine of the hall, as its list has it.
struct DataSlotMachine {
    std::string name;  // in links, and in the place's details
    std::string displayName;
    std::string moduleURL;  // below the world's image folder; its last part names the module
    std::string classIcon;
    std::optional<DataMultislotMachine> multislot = {};

    bool isMultislot() const { return multislot.has_value(); }

    // In the order of the list. Developers also see the sample of a hosted game.
    static const std::vector<DataSlotMachine>& all();
    static const DataSlotMachine* find(const std::string& name);
};

}  // namespace zantalia

#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/boot/ComponentFactory.h"

namespace zantalia {

struct SlotTheme;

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

    // A machine of our own enters itself, as a module and into this list, beside its class:
    //
    //     static const DataSlotMachine::Entry<ZizirUraz> kZizirUrazMachine("ziziruraz");
    template <class T>
    struct Entry {
        explicit Entry(const char* name) : module(name) { add(&T::look); }
        Components::Entry<T> module;
    };

    bool isMultislot() const { return multislot.has_value(); }

    // In the order of their games' numbers. Developers also see the sample of a hosted game.
    static const std::vector<DataSlotMachine>& all();
    static const DataSlotMachine* find(const std::string& name);

private:
    static void add(const SlotTheme& (*look)());
};

}  // namespace zantalia

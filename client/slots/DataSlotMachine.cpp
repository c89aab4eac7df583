#include "client/slots/DataSlotMachine.h"

#include <algorithm>

#include "client/boot/Future.h"
#include "client/boot/Kworld.h"
#include "client/slots/SlotTheme.h"

namespace zantalia {

static std::vector<const SlotTheme& (*)()>& enteredMachines() {
    static std::vector<const SlotTheme& (*)()> looks;
    return looks;
}

void DataSlotMachine::add(const SlotTheme& (*look)()) { enteredMachines().push_back(look); }

static std::vector<DataSlotMachine> listed(bool fSample) {
    std::ranges::sort(enteredMachines(), {}, [](auto* look) { return look().gameID; });
    std::vector<DataSlotMachine> machines;
    for (const auto look : enteredMachines()) {
        const SlotTheme& theme = look();
        machines.push_back(
            {theme.name, theme.displayName, "slotmachine/" + theme.name + "/" + theme.name, theme.classIcon});
    }
    if (fSample) {
        machines.push_back(
            {"orchard", "Midnight Orchard", "slotmachine/multislot/orchard", "Icon_Score",
             DataMultislotMachine{.gameID = 901, .bonusGameURL = "orchard_bonus", .gameCode = "orchard"}});
    }
    return machines;
}

const std::vector<DataSlotMachine>& DataSlotMachine::all() {
    static const std::vector<DataSlotMachine> usual = listed(false), forDevelopers = listed(true);
    return Future::fEnabled() && !Kworld::current().fDazmora() ? forDevelopers : usual;
}

const DataSlotMachine* DataSlotMachine::find(const std::string& name) {
    const auto found = std::ranges::find(all(), name, &DataSlotMachine::name);
    return found == all().end() ? nullptr : &*found;
}

}  // namespace zantalia

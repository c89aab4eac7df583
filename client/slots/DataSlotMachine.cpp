#include "client/slots/DataSlotMachine.h"

#include <algorithm>

#include "client/boot/Future.h"
#include "client/boot/Kworld.h"

namespace zantalia {

static std::vector<DataSlotMachine> listed(bool fSample) {
    std::vector<DataSlotMachine> machines = {
        {"ziziruraz", "Zizir Uraz!", "slotmachine/ziziruraz/ziziruraz", "SlotMachine_Icon_Sushi"},
        {"vodedudo", "Vodedudo Jackpot", "slotmachine/vodedudo/vodedudo", "SlotMachine_Icon_Vodedudo"}};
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

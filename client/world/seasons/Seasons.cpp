#include "client/world/seasons/Seasons.h"

#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/rooms/Room.h"
#include "client/world/WorldClient.h"
#include "client/world/seasons/EasterEgg.h"
#include "client/world/seasons/HolidayTreats.h"
#include "runtime/Clock.h"

namespace zantalia {

namespace {
struct TreatSeason {
    const char* name;
    HolidayTreats& (*treats)();
    bool (*shouldEnable)(double now);
    bool fBegun = false;

    bool isOn(double now) const { return fBegun || shouldEnable(now); }
};
TreatSeason seasons[] = {{"christmas", &ChristmasTreats::getInstance, &ChristmasTreats::shouldEnable},
                         {"halloween", &HalloweenTreats::getInstance, &HalloweenTreats::shouldEnable}};
bool fEggsBegun = false;
}  // namespace

static bool areEggsOn() { return fEggsBegun || EasterEgg::shouldEnable(); }

void Seasons::onWorldStart() {
    if (areEggsOn()) EasterEgg::populateWorldWithEggs();
}

void Seasons::onServerTime(WorldClient& world, double now) {
    for (const TreatSeason& season : seasons) {
        if (!season.isOn(now)) continue;
        season.treats().populateWorldWithBaskets(world);
        if (world.getRoom()) season.treats().addBasketsToRoom(*world.getRoom());
    }
}

void Seasons::onRoomLoaded(WorldClient& world) {
    if (areEggsOn()) EasterEgg::addEggsToRoom(world, *world.getRoom());
}

void Seasons::onInRoom(WorldClient& world) {
    for (const TreatSeason& season : seasons) {
        if (season.isOn(runtime::Clock::now())) season.treats().addBasketsToRoom(*world.getRoom());
    }
}

static void hold(WorldClient& world, const std::string& basket) {
    if (WorldPerson* me = world.getMe()) me->addItem(Interface::imagePathOffset() + basket, "holl", true);
}

bool Seasons::begin(WorldClient& world, const std::string& name) {
    if (!world.getRoom()) return false;
    if (name == "eggs") {
        fEggsBegun = true;
        EasterEgg::populateWorldWithEggs();
        EasterEgg::addEggsToRoom(world, *world.getRoom());
        hold(world, "i/avatars/events/easter/2016/outfit_013/fhold1/left");
        return true;
    }
    for (TreatSeason& season : seasons) {
        if (name != season.name) continue;
        season.fBegun = true;
        onServerTime(world, runtime::Clock::now());
        hold(world, season.treats().season().held[0]);
        return true;
    }
    return false;
}

}  // namespace zantalia

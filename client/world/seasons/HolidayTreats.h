#pragma once
#include <array>
#include <memory>
#include <string>

#include "client/boot/TownMemory.h"
#include "client/world/seasons/SeasonPlaces.h"
#include "client/world/seasons/SeasonPrize.h"
#include "runtime/Timer.h"

namespace zantalia {

class Room;
class TreatBasket;
class WorldClient;
class WorldPerson;

// Baskets of sweets that stand beside inhabitants as long as a season lasts. Whoever brings a basket of his own gets
// something out of one, and then waits until they are full again.
class HolidayTreats : public runtime::Shared {
public:
    static constexpr double kMinTimeBetweenTreats = kBetweenTreats;
    static constexpr int kTiers = 4;

    struct Season {
        const char *full, *empty;               // pictures of its baskets
        const char* itemName;                   // what one has to bring
        std::array<const char*, 2> held;        // and how that is worn
        int kearnitem;                          // to the server
        std::array<PrizeItems, kTiers> female;  // from common to very rare
        std::array<PrizeItems, kTiers> male;
    };

    explicit HolidayTreats(Season season);
    ~HolidayTreats() override;

    const Season& season() const { return season_; }
    void populateWorldWithBaskets(WorldClient& world);  // once
    void addBasketsToRoom(Room& room);
    // What the server was asked for, if anything.
    Ref<Item> collectTreat(TreatBasket& basket);
    void updateBaskets(bool fEnable);
    void setTreatCheat(int itemid);  // that is next

    // For the device's store.
    static std::string waitRegister() { return TownMemory::ofPlayer("world"); }

private:
    void waitFor(double milliseconds);
    void onTimer();
    void drawTreat();
    void onReply(TreatBasket& basket, int status, double next);
    WorldPerson* speakerAt(const TreatBasket& basket) const;

    runtime::Weak<WorldClient> world_;
    const Season season_;
    std::array<double, kTiers> chances_;
    std::vector<Ref<TreatBasket>> baskets_;
    Ref<runtime::Timer> timer_;
    runtime::Weak<Room> room_;
    Ref<SeasonPrize> prize_;
    bool fEnabled_ = false;
};

// Both are over for good; developers can still have them (Seasons.h).
struct ChristmasTreats {
    static HolidayTreats& getInstance();
    static bool shouldEnable(double /*now*/) { return false; }
};
struct HalloweenTreats {
    static HolidayTreats& getInstance();
    static bool shouldEnable(double /*now*/) { return false; }
};

}  // namespace zantalia

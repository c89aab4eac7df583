#pragma once
#include <vector>

#include "client/rooms/Position.h"
#include "client/world/seasons/SeasonPrize.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class ImageLoadHelper;
class RoomObject3D;
class WorldClient;
struct EggLocation;

// An egg that hides in a street. Whoever has a basket or a costume of the season opens it: there is a sweet inside, or
// he is a bunny or a chick for a while.
class EasterEgg : public runtime::Shared {
public:
    static constexpr int kCostumeTime = 5 * kMinutes;

    static bool shouldEnable() { return false; }  // over for good; developers can still have it (Seasons.h)
    static void populateWorldWithEggs();
    static void addEggsToRoom(WorldClient& world, Room& room);
    static Ref<EasterEgg> placeEgg(WorldClient& world, Room& room, const Position& position);
    static void clear();

    EasterEgg(WorldClient& world, Room& room, const Position& position);
    ~EasterEgg() override;
    void onClickEgg(runtime::Event& event);

private:
    void onLoaded();
    bool qualifies() const;
    void claim();
    void hop();
    void open();
    void smoke();
    void onReply(int status);
    void wearCostume();

    runtime::Weak<WorldClient> world_;
    runtime::Weak<Room> room_;
    const EggLocation* spot_ = nullptr;
    Ref<RoomObject3D> egg_;
    Ref<SeasonPrize> candy_;
    Ref<ImageLoadHelper> smoke_;
    double tapped_ = 0;  // when
    bool fOpened_ = false;
};

}  // namespace zantalia

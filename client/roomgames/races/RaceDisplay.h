#pragma once
#include <array>
#include <deque>

#include "client/roomgames/races/RaceLanes.h"
#include "client/roomgames/races/RaceMessages.h"
#include "client/roomgames/races/RacePrize.h"
#include "client/roomgames/races/Racer.h"
#include "runtime/Clip.h"

namespace zantalia {

class LocaleTextField;
class RoomObject;
class WorldClientInterface;

// A flag on a lane, with the name of who has planted it.
class RaceFlag : public runtime::Sprite {
public:
    RaceFlag(const Item& item, std::uint32_t color);
    void setName(const std::string& name);
    void turn(double degrees) { picture_->setRotation(degrees); }  // the name stays level

private:
    Ref<runtime::Sprite> picture_;
    Ref<LocaleTextField> name_;
};

// What one sees of a race: lanes with crabs, flags and ice, the prizes on their board, and confetti. It knows no rules.
// Points are seen from the middle of the room's upper edge.
class RaceDisplay : public runtime::Sprite, public RaceLanes {
public:
    explicit RaceDisplay(Ref<WorldClientInterface> world);
    ~RaceDisplay() override;

    static int getFlagSlot(runtime::Point point);     // where one plants a flag; -1: no lane
    int getSlotAtPoint(runtime::Point stage) const;   // where ice lands; -1: no lane
    int getRacerAtPoint(runtime::Point stage) const;  // whose crab is there; -1: nobody's

    void setFlag(const Item& item);
    void addFlag(int lane, const std::string& name);
    void removeFlags();

    // Turns the board in the middle to a frame. 0 takes it away.
    void setBackground(int frame, const runtime::Callback<void()>& onDone = nullptr);
    void showPrizes(const std::vector<Ref<RacePrize>>& prizes);
    void removePrizes();

    void addRacer(const Ref<Racer>& racer);
    void removeRacerAt(int lane);
    void setRacerName(const Racer& racer);
    void setRacerProgress(Racer& racer, double pct);

    void addIceToLane(int lane, double milliseconds);
    void playConfettiAnimation(const Racer& racer);

private:
    struct Lane {
        Ref<runtime::Sprite> sprite;
        Ref<LocaleTextField> name, place;
        Ref<RoomObject> overlay;  // what stands before its crab
        Ref<RaceFlag> flag;
        Ref<runtime::DisplayObject> ice;
        double iceEnds = 0;
    };
    struct Spin {
        int frame;
        runtime::Callback<void()> onDone;
    };

    Lane& lane(int number) { return lanes_.at(std::size_t(number)); }
    void makeOverlays();
    void cutOverlay(int number);
    void spin();
    void onSpin();
    void meltIce();

    Ref<WorldClientInterface> world_;
    std::array<Lane, RaceMessages::kLanes> lanes_;
    Ref<runtime::Clip> spinner_;
    std::deque<Spin> spins_;  // the first one is at work
    int hiddenAt_ = 0;        // the frame in which the board is seen from its edge
};

}  // namespace zantalia

#pragma once
#include <array>
#include <vector>

#include "client/core/time/Delayer.h"
#include "client/model/Mcache.h"
#include "client/roomgames/races/RacePrize.h"
#include "client/roomgames/races/Racer.h"

namespace zantalia {

class FamiliarRace;
class RaceClock;
class RaceStartDialog;

// Follows a race from the bets to the prizes: what the server says, and every frame in between.
class RaceControl : public runtime::Shared {
public:
    explicit RaceControl(FamiliarRace& app);
    ~RaceControl() override { cleanup(); }
    void cleanup();
    void beginAnew();  // on another track

    void readStatusFromMessage(const RaceStatus& status);
    void readPlaceFlagFromMessage(const FlagPlaced& news);
    void freeze(int lane, int milliseconds);
    void awaitStatus() { fReturns_ = true; }  // after a lost connection

    RaceState state() const { return state_; }
    bool isFree() const { return fFree_; }
    Racer* getRacerForLane(int lane) const;

private:
    void checkTransition(RaceState next);
    void freeFlagAndIce();
    void setState(RaceState state);
    void openBets();
    void startRace();
    void reset();
    void makeRacers();

    void readPrizes(const RaceStatus& status);
    void onItems(const ParamsGetItemInfo& found);
    void updateStartClock(std::int64_t start);
    void onStartClock();
    void hideStartClock();

    void showStartDialog();
    void offerFlag();
    void putFlagAway();  // the one in the hand
    void onPlaceFlag();
    void flagError(Kserror status);

    void onEnterFrame();
    void arrived(Racer& racer);
    void onAllArrived();
    void showResults();

    FamiliarRace& app_;
    RaceState state_ = RaceState::Unknown;
    bool fReturns_ = false;
    double startTime_ = 0;  // on the program's clock; 0 while no race is shown
    std::array<Ref<Racer>, RaceMessages::kLanes> racers_;
    std::vector<Ref<RacePrize>> prizes_;  // of this race, once they are known
    Ref<Item> itemFlag_;                  // what one bets with here
    bool fFree_ = false;                  // it costs him nothing
    Ref<RaceStartDialog> startDialog_;
    Ref<RaceClock> startClock_;
    Ref<Cancellable> pause_;  // after each race; then bets open
};

}  // namespace zantalia

#pragma once
#include <deque>

#include "client/core/helpers/NamedValues.h"
#include "client/core/time/Time.h"
#include "runtime/Sprite.h"

namespace zantalia {

class IIncentiveBanners;
class Place;

// Where the small offers stand: at the right, on the bottom bar's edge. Their module comes when the player has looked
// around.
class IncentiveStand : public runtime::Sprite {
public:
    static constexpr double kFirstAfter = 20000, kAgainAfter = 5 * kMinutes, kIsRead = 20000;
    // The edge takes this much of the bar's right end.
    static constexpr double kFromRight = 300, kAboveBar = 54;

    IncentiveStand();

    // Games and other people's homes are left in peace.
    void setPlace(const Place* place, int owner);
    // What is offered may depend on who is there, so one that he hasn't seen in the last room ends with it.
    void onRoomSeen();
    bool isEmpty() const;
    bool isReward() const;  // he has earned to see it at once
    // An offer that was seen for a while has been read, and goes until the next one is asked for.
    // True when the room shows this one for the first time.
    bool show(bool fRoom);
    IIncentiveBanners* banners() const { return banners_; }  // none before it has come
    // One comes after the other, and its coins fly once it is seen. The module comes for it, if it isn't there yet.
    void addReward(int action, int coins);
    void nextReward();

private:
    const runtime::DisplayObject* offer() const;  // that stands here
    bool isBarred() const;
    void load();
    void onLoaded(const Ref<runtime::DisplayObject>& module);

    Ref<NamedValues> params_;  // the module reads the place anew each time
    Ref<runtime::DisplayObject> module_;
    IIncentiveBanners* banners_ = nullptr;
    std::deque<std::pair<int, int>> rewards_;  // that wait
    double asked_ = 0;
    runtime::Weak<const runtime::DisplayObject> seen_;  // the last one shown
    double since_ = 0;                                  // when it was first seen
    bool fWaits_ = false, fLoads_ = false;
};

}  // namespace zantalia

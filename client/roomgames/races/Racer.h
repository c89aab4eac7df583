#pragma once
#include "client/assets/ImageLoadHelper.h"
#include "client/model/Item.h"
#include "client/roomgames/races/RaceCurve.h"
#include "client/roomgames/races/RaceMessages.h"
#include "runtime/Sprite.h"

namespace zantalia {

// One crab of a race, with its picture: drops into its lane, runs as the server has drawn it, freezes, hops for joy and
// leaves. It lives for one race.
class Racer : public runtime::Sprite {
public:
    explicit Racer(int lane);

    // False: another crab runs here now, the old picture has to go.
    bool readFromStatusMessageChild(const RacerNews& news);
    void updateItem(const Ref<Item>& item);

    const Ref<Item>& item() const { return item_; }
    int lane() const { return lane_; }
    int finishTime() const { return finishTime_; }
    int userid() const { return userid_; }  // whose flag stands there; 0: nobody's
    void setUserid(int userid) { userid_ = userid; }
    int place() const { return place_; }           // 0 until it has arrived
    bool hasArrived() const { return fArrived_; }  // here: the server may know earlier
    void arrive(int place) {
        place_ = place;
        fArrived_ = true;
    }

    // --- the race; times are milliseconds since it began ---
    void start(int longestFinishTime);
    double getProgress(double time);
    void freeze(double time, int length);

    // --- before and after it ---
    void startEntryAnimation();
    void startWinAnimation(int hops = 10);
    void startExitAnimation();
    bool isFacingLeft() const { return (scaleX() > 0) != fBackwards_; }
    void faceLeft() { face(true); }
    void faceRight() { face(false); }

private:
    enum Gait { Hop, Bob, Swim, SmallHop };
    using Step = void (Racer::*)(double sinceStart);

    void onPicture();
    void updateY(double time, bool fDone = false);
    void rotate(double radians);
    void face(bool fLeft);
    void showFrozen(bool fFrozen);

    void animate(Step step, double delay = 0);
    void stopAnimation();
    void onFrame();
    void stepEntry(double time);
    void stepWin(double time);
    void stepExit(double time);

    const int lane_;
    Ref<Item> item_;
    int finishTime_ = 0, noFreezeTime_ = 0, place_ = 0;
    bool fArrived_ = false;
    int userid_ = 0;

    Ref<ImageLoadHelper> loader_;
    Ref<runtime::DisplayObject> picture_;  // none until it has loaded
    runtime::Point rest_, center_;         // of the picture
    bool fBackwards_ = false;              // drawn looking right

    RaceCurve curve_;
    double frozenTime_ = 0, unfreezeTime_ = 0, frozenAt_ = 0;  // in all; when it ends, 0: it runs; how far it is
    Gait gait_ = Hop;
    double hopStart_ = 0, hopSpeed_ = 0, hopFall_, period_, amplitude_;
    std::optional<double> ground_;

    Step step_ = nullptr;
    double stepStart_ = 0;
    runtime::Point from_, velocity_;
    int hopsLeft_ = 0;
    bool fSomersault_ = false;
};

}  // namespace zantalia

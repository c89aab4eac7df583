#pragma once
#include "runtime/Clip.h"

namespace runtime {
class Bitmap;
}

namespace zantalia {

using runtime::Ref;

class LabelRoomLoadingProTips;
class LoadingAd;
class SpriteRoomLoadingAnimation;
class ZantaliaLoader2;

// Covers the way from one room to the next: the old view stands still while a loading screen fades in over it, and
// fades out again over the new room. Raises "completeIn", "completeLoad" and "completeOut".
class RoomTransition : public runtime::Sprite {
public:
    static constexpr char COMPLETE_IN[] = "completeIn";      // the screen covers everything
    static constexpr char COMPLETE_LOAD[] = "completeLoad";  // the room and the advertising are through
    static constexpr char COMPLETE_OUT[] = "completeOut";    // it is empty again
    static constexpr double kMinTimeBetweenAds = 5000;
    enum AdKind { kNoAd = -1, kUsualAd = 0, kInterstitial = 1, kGoingToHelp = 3 };

    RoomTransition();
    ~RoomTransition() override;

    void startIn(DisplayObject& target, int adKind = kUsualAd);
    void startAd();
    void startOut();
    void setProgress(double part);  // 0 to 1
    void showLoader(double part = 0);
    void hideLoader();
    bool isComplete() const;
    bool isShowingAd() const;
    void sizeToStage();
    void end();
    void cleanup();

private:
    void capture(const DisplayObject& target);
    void fadeIn();
    void fadeOut();
    double faded() const;
    void onCovered();
    void onLoadComplete();
    void onAdFinished();
    void hangAd();
    void removeExtras();
    void removeAnimation();
    bool isAdFinished() const;

    Ref<runtime::Bitmap> capture_;
    Ref<runtime::Sprite> screen_;
    Ref<ZantaliaLoader2> bar_;
    Ref<LoadingAd> ad_;
    Ref<SpriteRoomLoadingAnimation> animation_;
    Ref<LabelRoomLoadingProTips> tips_;
    int adKind_ = kUsualAd;
    double lastInterstitial_;
    double startValue_ = 0, endValue_ = 1, startTime_ = 0;
    bool fLoaded_ = false;
};

}  // namespace zantalia

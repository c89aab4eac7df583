#pragma once
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/slots/reels/ReelPositionMap.h"

namespace zantalia {

// How symbols behave that have pictures of several rows: always in one piece, or only once all reels stand.
enum class TallPieces { Always, LockInOnly };

// One reel: symbols that stand, or fly by twelve rows a second, whatever the frame rate.
class SpriteReel : public runtime::Sprite {
public:
    // The samples are the whole reel, in its order.
    SpriteReel(const Ref<ReelPositionMap>& symbols, Column samples, TallPieces tall);
    ~SpriteReel() override;

    void animateSpin(double delay);
    // It falls into place with what setReelAs() gave it.
    void animateStop(double duration, const Callback<void()>& done);
    void setReelAs(const Column& column);
    void animateReelFade(double delay);  // single symbols become tall ones

    const KposType* getVisiblePosType(int row) const;
    std::vector<const KposType*> lightUpScatter();
    // Only the symbol in that row is glad, all others are grey; -1: all are.
    void showWinner(int row);
    void hideHighlight();

private:
    struct Flying {
        const KposType* type;
        int height, begin;  // in rows from the reel's start
    };
    void layOut(const Column& column, bool fTall);
    double put(const KposType& type, int height, double y);
    SpriteReelPos* pieceAt(int row) const;
    void turn();
    void onFrame();
    void moveFlying();
    void moveStrip(double from, double to, double duration, EasingFunction easing, const Callback<void()>& done);
    void glideStrip();

    Ref<ReelPositionMap> symbols_;
    Column samples_, column_;
    TallPieces tall_;
    std::vector<Flying> flying_;
    int rows_ = 0;  // of all that flies by
    Ref<runtime::Sprite> strip_, blur_;
    std::vector<Ref<SpriteReelPos>> pieces_;
    std::vector<Ref<runtime::Bitmap>> bitmaps_;
    Ref<TweenHelper> move_;
    std::function<double(double now)> path_;  // of the strip, for pictures between two ticks
    Ref<Cancellable> turning_;
    double start_ = 0;
    bool fTurns_ = false;
};

}  // namespace zantalia

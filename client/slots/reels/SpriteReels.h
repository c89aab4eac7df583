#pragma once
#include <algorithm>
#include <optional>

#include "client/slots/reels/SpritePaylines.h"
#include "client/slots/reels/SpriteReel.h"
#include "runtime/Timer.h"

namespace zantalia {

// All reels of a machine. They stop from the left, each after the delay that its code says, and then show what was
// won, line by line. Raises the three events below.
class SpriteReels : public runtime::Sprite {
public:
    enum { kSpeedStop, kSpeedFast, kSpeedRegular, kSpeedSlow };
    static constexpr char LOCK_IN[] = "reel_lock_in";       // getCurrentSpinningReel() has just stopped
    static constexpr char HOLDING_REEL[] = "reel_holding";  // a long wait begins
    static constexpr char SPIN_COMPLETE[] = "reel_spin_complete";

    struct Options {
        int gap = 4;
        TallPieces tall = TallPieces::Always;
        std::string wildReel = {};                  // a clip that may cover a whole reel
        std::optional<std::uint32_t> outline = {};  // of what a line has won; none: the line's colour
        Callback<void(int, int)> tapped = {};       // a reel and a row, while they stand
    };
    SpriteReels(const Ref<ReelPositionMap>& symbols, const Ref<SpritePaylines>& paylines, int numReels,
                const Options& options);

    // --- turning ---
    void setReel(int reel, const Column& samples);
    void setReelAs(int reel, const Column& column);
    void animateSpin();
    // -1: they turn as long as they should at least.
    void animateReelStop(std::vector<int> codes, double dtickLeast = -1);
    void stopAsTheyAre();  // nothing came: no event follows
    void setQuickStop(bool fQuick);
    void setReelSpeed(int code, double dtick) { delays_.at(std::size_t(code)) = dtick; }
    bool isReady() const {
        return std::ranges::all_of(reels_, [](const auto& reel) { return bool(reel); });
    }
    int getCurrentSpinningReel() const { return next_; }
    const KposType* getVisiblePosType(int reel, int row) const;
    std::vector<const KposType*> lightUpScatter(int reel) { return reels_.at(std::size_t(reel))->lightUpScatter(); }

    // --- what was won ---
    SpritePaylines& paylines() { return *paylines_; }
    void setMultiplier(double multiplier) { multiplier_ = multiplier; }
    void animateWinningPaylines(double dtick = 1500);
    void stopPaylineAnimation();
    void showAmounts(bool fShows);
    void hideLightUp();

    // --- more to look at ---
    void setWildReel(int reel, bool fAnimate = true);
    void clearWildReelsNextSpin() { fClearWild_ = true; }
    void addForegroundElement(const Ref<DisplayObject>& element) { foreground_->addChild(element); }

private:
    double reelX(int reel) const { return reel * (symbols_->width + options_.gap); }
    void nextDelay();
    void stopNext();
    void onLastStopped();
    void showWinner();
    void floatAmount(const DataPayline& win);
    void clearWildReels();

    Ref<ReelPositionMap> symbols_;
    Ref<SpritePaylines> paylines_;
    Options options_;
    std::vector<Ref<SpriteReel>> reels_;
    std::array<double, 4> delays_;
    double least_;
    Ref<runtime::Sprite> row_, foreground_, wild_;
    std::vector<Ref<runtime::Clip>> wildReels_;
    bool fClearWild_ = false;

    std::vector<int> codes_;
    int next_ = 0;
    double started_ = 0;
    bool fQuick_ = false, fWaiting_ = false;
    Ref<runtime::Timer> stop_, cycle_;
    std::size_t winner_ = 0;
    double multiplier_ = 1;
    Ref<DisplayObject> amount_;
    bool fAmounts_ = true;
};

}  // namespace zantalia

#pragma once
#include <map>

#include "client/core/helpers/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/slots/SlotTheme.h"
#include "client/slots/SpinResult.h"
#include "runtime/Bitmap.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

// The pictures of a machine's symbols: moving ones, and blurred ones for reels that turn.
class ReelSymbols : public runtime::Shared {
public:
    explicit ReelSymbols(const SlotTheme& theme) : theme(theme) {}
    Ref<runtime::Sprite> piece(const KposType& kind) const;
    const std::shared_ptr<runtime::Pixels>& blurred(const KposType& kind);

    const SlotTheme& theme;

private:
    std::map<int, std::shared_ptr<runtime::Pixels>> blurred_;
};

// One reel: symbols that stand, or fly by twelve rows a second, whatever the frame rate.
class SpriteReel : public runtime::Sprite {
public:
    SpriteReel(const Ref<ReelSymbols>& symbols, Column samples);
    ~SpriteReel() override;

    void spin(double delay);
    void stop(const Column& column, double duration, const Callback<void()>& done);
    void show(const Column& column);
    const Column& column() const { return column_; }
    enum class Look { Plain, Grey, Glad };
    void light(int row, Look look);  // -1: all rows

private:
    void turn();
    void onFrame();

    Ref<ReelSymbols> symbols_;
    Column samples_, column_;
    Ref<runtime::Sprite> strip_, blur_;
    std::vector<Ref<runtime::Bitmap>> flying_;
    Ref<TweenHelper> move_;
    Ref<Cancellable> turning_;
    double start_ = 0;
    bool fTurns_ = false;
};

// Five reels. They stop from the left, wait where a bonus is near, and then show what was won, line by line.
class SpriteReels : public runtime::Sprite {
public:
    enum { kSpeedFast = 1, kSpeedRegular, kSpeedSlow };
    struct Listener {
        Callback<void(int reel)> lockedIn;
        Callback<void()> complete;
        Callback<void(int reel, int row)> tapped;
    };
    SpriteReels(const SlotTheme& theme, Listener listener);

    void setSamples(const std::vector<Column>& samples);
    void spin();
    void stop(const std::vector<Column>& columns, std::vector<int> codes, bool fAtOnce);
    void stopAsTheyAre();  // nothing came
    void showWins(std::vector<DataPayline> wins);
    void clearWins();
    const KposType* symbolAt(int reel, int row) const;

private:
    void dropNext();
    void showWin();
    double lineY(int line, int reel) const;

    const SlotTheme& theme_;
    Listener listener_;
    Ref<ReelSymbols> symbols_;
    std::vector<Ref<SpriteReel>> reels_;
    std::vector<Column> columns_;
    std::vector<int> codes_;
    std::size_t next_ = 0;
    double started_ = 0;
    Ref<runtime::Sprite> lines_;
    std::vector<DataPayline> wins_;
    std::size_t shown_ = 0;
    Ref<runtime::Timer> cycle_;
    Ref<Cancellable> step_;
};

}  // namespace zantalia

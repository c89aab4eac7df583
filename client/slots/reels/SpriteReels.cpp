/*
 * Runs all reels through a spin and then shows the wins. animateSpin() starts them and notes the
 * time; setReelAs() has to deliver the result before animateReelStop() is called. From there the
 * one-shot timer stop_ drives everything: it first waits out the least spinning time, then
 * nextDelay() and stopNext() call each other through it, reel by reel, until onLastStopped()
 * reports the end. Afterwards animateWinningPaylines() lets cycle_ go round the winners. Taps are
 * shut off from the start of a spin until onLastStopped() or stopAsTheyAre().
 */
#include "client/slots/reels/SpriteReels.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/protocol/Experiments.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

// From one reel's stop to the next.
static constexpr double MS_STOP = 50, MS_FAST = 200, MS_REGULAR = 500, MS_SLOW = 1600;
static constexpr double MIN_SPIN_TIME_MS = 1200;
// In a quick stop kQuick is both the wait before a reel and the length of its fall.
static constexpr double kDrop = 400, kQuick = 50;

// delays_ is indexed by the kSpeed codes, so its order must match theirs. A reel speed of 2 makes
// the regular delay 250 ms and the least spinning time 600; the other delays stay as they are.
SpriteReels::SpriteReels(const Ref<ReelPositionMap>& symbols, const Ref<SpritePaylines>& paylines, int numReels,
                         const Options& options)
    : symbols_(symbols),
      paylines_(paylines),
      options_(options),
      reels_(std::size_t(numReels)),
      delays_{MS_STOP, MS_FAST, std::floor(MS_REGULAR / SlotMachineOptions::reelSpeed()), MS_SLOW},
      least_(MIN_SPIN_TIME_MS / SlotMachineOptions::reelSpeed()),
      wildReels_(std::size_t(numReels)) {
    row_ = addChild(make<Sprite>());
    foreground_ = addChild(make<Sprite>());
    foreground_->setTouchable(false);
    wild_ = addChild(make<Sprite>());
    wild_->setTouchable(false);
    addChild(paylines);
    stop_ = make<Timer>(1000, 1, Listener(this, &SpriteReels::stopNext));
    cycle_ = make<Timer>(1500, 0, Listener(this, &SpriteReels::showWinner));
    listen("click", this, [this](MouseEvent& event) {
        const Point at = globalToLocal(event.stagePosition());
        // The gap belongs to the reel on its left: with width 100 and gap 4, x 102 is still reel 0
        // and x 104 is reel 1.
        options_.tapped(int(at.x / (symbols_->width + options_.gap)), int(at.y / symbols_->height));
    });
}

void SpriteReels::setReel(int reel, const Column& samples) {
    // Empty samples are refused because SpriteReel takes its first column modulo their number.
    if (reel < 0 || reel >= int(reels_.size()) || samples.empty()) return;
    Ref<SpriteReel>& slot = reels_[std::size_t(reel)];
    if (slot) slot->removeFromParent();
    slot = row_->addChildAt(make<SpriteReel>(symbols_, samples, options_.tall), 0);
    slot->setX(reelX(reel));
}

void SpriteReels::setReelAs(int reel, const Column& column) {
    if (reel >= 0 && reel < int(reels_.size()) && reels_[reel]) reels_[reel]->setReelAs(column);
}

const KposType* SpriteReels::getVisiblePosType(int reel, int row) const {
    return reel >= 0 && reel < int(reels_.size()) && reels_[reel] ? reels_[reel]->getVisiblePosType(row) : nullptr;
}

// --- turning ---

void SpriteReels::animateSpin() {
    stopPaylineAnimation();
    setMouseEnabled(false);
    setMouseChildren(false);
    started_ = Clock::now();
    double delay = 175;
    // Five reels begin to turn after 200, 225, 250, 275 and 300 ms. All must have been set, see
    // isReady(). The last delay is used again below, so wild reels vanish as the last reel begins
    // to turn.
    for (const Ref<SpriteReel>& reel : reels_) reel->animateSpin(delay += 25);
    if (std::exchange(fClearWild_, false)) Delayer::call(delay, {this, &SpriteReels::clearWildReels});
}

void SpriteReels::animateReelStop(std::vector<int> codes, double dtickLeast) {
    codes_ = std::move(codes);
    next_ = 0;
    const double least = fQuick_ ? 0 : dtickLeast < 0 ? least_ : dtickLeast;
    // The time since the spin began counts: of 1200 ms with 900 gone, 300 are left.
    const double left = least - (Clock::now() - started_);
    fWaiting_ = left > 0;
    if (!fWaiting_) return nextDelay();
    stop_->reset();
    stop_->setDelay(left);
    stop_->start();
}

// Until the next reel stops. Without a code it does so at once.
void SpriteReels::nextDelay() {
    const int code = codes_.empty() ? -1 : codes_.front();
    if (!codes_.empty()) codes_.erase(codes_.begin());
    const double delay = code >= 0 && code < int(delays_.size()) ? delays_[std::size_t(code)] : 0;
    stop_->reset();
    stop_->setDelay(fQuick_ ? kQuick : delay);
    stop_->start();
    // next_ already names the reel that is held. The first one is left out, as no reel has stopped
    // before it.
    if (code == kSpeedSlow && next_ > 0) dispatchEvent(Event(HOLDING_REEL));
}

void SpriteReels::stopNext() {
    // This was the wait for the least spinning time; the first reel's own delay only starts now.
    if (std::exchange(fWaiting_, false)) return nextDelay();
    if (next_ >= int(reels_.size())) return;
    const bool fLast = next_ + 1 == int(reels_.size());
    reels_[std::size_t(next_)]->animateStop(
        fQuick_ ? kQuick : kDrop, fLast ? Callback<void()>(this, &SpriteReels::onLastStopped) : Callback<void()>());
    // Sent before next_ moves on, so that getCurrentSpinningReel() still names this reel. Its fall
    // has only begun.
    dispatchEvent(Event(LOCK_IN));
    ++next_;
    if (!fLast) nextDelay();
}

void SpriteReels::onLastStopped() {
    if (options_.tall == TallPieces::LockInOnly) {
        double delay = 0;
        for (const Ref<SpriteReel>& reel : reels_) {
            reel->animateReelFade(delay);
            delay += 75;
        }
    }
    setMouseEnabled(true);
    setMouseChildren(true);
    dispatchEvent(Event(SPIN_COMPLETE));
}

void SpriteReels::setQuickStop(bool fQuick) {
    fQuick_ = fQuick;
    // Only the wait for the least time is cut short. A delay between two reels that already runs
    // is left to end, and the ones after it are quick.
    if (!fQuick || !std::exchange(fWaiting_, false)) return;
    nextDelay();
}

void SpriteReels::stopAsTheyAre() {
    stop_->reset();
    fWaiting_ = false;
    // Should stopNext() still be called, it finds no reel left to stop.
    next_ = int(reels_.size());
    for (const Ref<SpriteReel>& reel : reels_) {
        if (reel) reel->animateStop(kDrop, nullptr);
    }
    setMouseEnabled(true);
    setMouseChildren(true);
}

// --- what was won ---

void SpriteReels::animateWinningPaylines(double dtick) {
    stopPaylineAnimation();
    const std::size_t winners = paylines_->winners().size();
    if (winners == 0) return;
    // showWinner() steps on before it shows, so it starts from the last: with three winners, 2
    // becomes 0, the largest.
    winner_ = winners - 1;
    showWinner();
    if (winners == 1) return;
    cycle_->setDelay(dtick);
    cycle_->start();
}

void SpriteReels::showWinner() {
    // There must be a winner here, so cycle_ has to be reset before the list is cleared.
    winner_ = (winner_ + 1) % paylines_->winners().size();
    const DataPayline& win = paylines_->winners()[winner_];
    paylines_->animatePaylineWin(winner_);
    const std::array<int, 5>& rows = paylines_->rows(win.id);
    for (std::size_t reel = 0; reel < reels_.size(); ++reel) {
        // A win counts from the left: with patternLength 3 on five reels, reels 0 to 2 show their
        // symbol and the other two turn all grey.
        reels_[reel]->showWinner(int(reel) < win.patternLength && reel < rows.size() ? rows[reel] : -1);
    }
    floatAmount(win);
}

void SpriteReels::floatAmount(const DataPayline& win) {
    if (amount_) amount_->removeFromParent();
    if (!fAmounts_) return;
    std::string text = StringUtils::formatInteger(win.amount);
    if (multiplier_ > 1) {
        // The amount already contains the multiplier: 600 with a multiplier of 3 reads 200 x 3 =
        // 600.
        text = StringUtils::formatInteger(double(win.amount) / multiplier_) + " x " +
               StringUtils::formatInteger(multiplier_) + " = " + text;
    }
    auto amount = TextHelper::buildDialogText(FS(text), TextHelper::setFormat(45, Klocalefont::BOLD, Colors::White));
    amount->setFilters({Filter::glow(options_.outline.value_or(paylines_->getColor(win.id)), 1, 3, 3, 100, 3)});
    TextHelper::scaleToSize(*amount, reelX(int(reels_.size())) - 2 * symbols_->width / 3);
    amount->setTouchable(false);
    const double y = (paylines_->rows(win.id)[0] + 0.5) * symbols_->height - amount->height() / 2;
    addChild(amount)->setPosition(symbols_->width / 3, y);
    make<TweenHelper>(amount, "y", y, y - 80, 1000, Easing::linear)->start();
    // Starts half-way through the rise, so that both end after 1000 ms.
    make<TweenHelper>(amount, "alpha", 1, 0, 500, Easing::linear)->start(500, true);
    amount_ = amount;
}

void SpriteReels::stopPaylineAnimation() {
    cycle_->reset();
    paylines_->hideAllPaylines();
    if (amount_) amount_->removeFromParent();
    hideLightUp();
}

void SpriteReels::showAmounts(bool fShows) {
    fAmounts_ = fShows;
    if (amount_ && !fShows) amount_->removeFromParent();
}

void SpriteReels::hideLightUp() {
    for (const Ref<SpriteReel>& reel : reels_) {
        if (reel) reel->hideHighlight();
    }
}

// --- wild reels ---

void SpriteReels::setWildReel(int reel, bool fAnimate) {
    if (options_.wildReel.empty() || reel < 0 || reel >= int(reels_.size())) return;
    Ref<Clip>& clip = wildReels_[std::size_t(reel)];
    // A reel has one wild clip at most, so an earlier one is stopped and taken off first.
    if (clip) {
        ClipHelper::stopRealtime(clip.get());
        clip->removeFromParent();
    }
    clip = wild_->addChild(ArtLibrary::create<Clip>(options_.wildReel));
    clip->setX(reelX(reel));
    clip->setClipRect(Rect{0, 0, symbols_->width, symbols_->height * ReelPositionMap::kRows});
    clip->stop();
    if (fAnimate) ClipHelper::playRealtime(clip.get(), 1, clip->totalFrames(), 24, {}, nullptr, true, 1);
}

void SpriteReels::clearWildReels() {
    for (Ref<Clip>& clip : wildReels_) {
        if (!clip) continue;
        ClipHelper::stopRealtime(clip.get());
        std::exchange(clip, nullptr)->removeFromParent();
    }
}

}  // namespace zantalia

/*
 * Turns the reels of a slot machine, drops them on a given result and draws the winning lines over
 * them. setSamples must come first, as it builds the reels that the other calls work on. A spin
 * swaps each reel's standing symbols for blurred ones; stop then brings the results in from the
 * left through a chain of Delayer steps, of which step_ holds the pending one. The listener hears
 * of each reel as it drops and of the end through the last reel's tween. showWins comes after
 * that, and clearWins undoes it before the next spin.
 */
#include "client/slots/SpriteReels.h"

#include <random>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/StringUtils.h"
#include "client/diag/Experiments.h"
#include "client/diag/Output.h"
#include "client/slots/SlotLines.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr int kRows = 3;
static constexpr double kRowsASecond = 12;

// The count must be at least 1, since count - 1 would wrap at zero; setSamples keeps empty columns
// away from the reels.
static std::size_t anyOf(std::size_t count) {
    static std::minstd_rand source(std::random_device{}());
    return std::uniform_int_distribution<std::size_t>(0, count - 1)(source);
}

// --- symbols ---

Ref<Sprite> ReelSymbols::piece(const KposType& kind) const {
    // The moving picture goes in as child 0, where light() looks for it, and the x2 mark lies over
    // it. A symbol without a picture gives an empty Sprite, which light() allows for.
    auto piece = make<Sprite>();
    const std::string& picture = theme.picture(kind);
    if (picture.empty()) {
        Output::warn("No picture for symbol " + kind.toString());
        return piece;
    }
    auto clip = piece->addChild(ArtLibrary::create(picture));
    ClipHelper::stopRecursive(clip.get(), 1);
    // Compared by address, so a copy of DoubleWild would not get the mark.
    if (&kind == &KposType::DoubleWild) {
        auto times = TextHelper::buildDialogText(FS("x2"), TextHelper::setFormat(26, "FFF_LT65Bold", Colors::White));
        times->setFilters({Filter::glow(0xC0203A, 1, 5, 5, 8)});
        times->setPosition(theme.dxSymbol - times->width() - 4, theme.dySymbol - times->height());
        piece->addChild(times);
    }
    return piece;
}

const std::shared_ptr<Pixels>& ReelSymbols::blurred(const KposType& kind) {
    // Drawn once for each symbol id and then kept, as onFrame asks for it again and again. The
    // returned reference stays good, since std::map does not move its entries.
    std::shared_ptr<Pixels>& pixels = blurred_[kind.id()];
    if (!pixels) {
        pixels = std::make_shared<Pixels>(theme.dxSymbol, theme.dySymbol);
        auto holder = make<Sprite>();
        holder->addChild(piece(kind));
        holder->setFilters({Filter::blur(0, 24)});
        PixelTools::draw(*pixels, *holder);
        pixels->touch();
    }
    return pixels;
}

// --- a reel ---

SpriteReel::SpriteReel(const Ref<ReelSymbols>& symbols, Column samples)
    : symbols_(symbols), samples_(std::move(samples)) {
    addChild(ArtLibrary::create(symbols->theme.reel));
    setClipRect(Rect{0, 0, double(symbols->theme.dxSymbol), double(symbols->theme.dySymbol) * kRows});
    strip_ = addChild(make<Sprite>());
    blur_ = addChild(make<Sprite>());
    // One bitmap more than there are rows in view, because a reel between two rows shows parts of
    // four symbols.
    for (int i = 0; i <= kRows; ++i) flying_.push_back(blur_->addChild(make<Bitmap>()));
    blur_->setVisible(false);
    // The reel starts at a chance place with samples that follow each other, wrapping at the end:
    // of 20 samples, stop 19 gives 19, 0 and 1.
    const std::size_t stop = anyOf(samples_.size());
    Column column;
    for (int row = 0; row < kRows; ++row) column.push_back(samples_[(stop + row) % samples_.size()]);
    show(column);
    move_ = make<TweenHelper>(strip_, "y", 0, 0, 1);
}

SpriteReel::~SpriteReel() = default;

void SpriteReel::show(const Column& column) {
    column_ = column;
    strip_->removeChildren();
    strip_->setY(0);
    // One more below, which is seen while the reel falls into place.
    for (int row = 0; row <= int(column.size()); ++row) {
        const KposType& kind = row < int(column.size()) ? *column[row] : *samples_[anyOf(samples_.size())];
        strip_->addChild(symbols_->piece(kind))->setY(row * symbols_->theme.dySymbol);
    }
}

void SpriteReel::spin(double delay) {
    light(-1, Look::Plain);
    fTurns_ = true;
    // The strip moves up by half a symbol for just as long as turn() is put off, so the blurred
    // symbols take over when this wind-up ends.
    move_->setRange(0, -symbols_->theme.dySymbol / 2.0);
    move_->setDuration(delay);
    move_->setEasingFunction(Easing::inOut(Easing::cubicIn));
    move_->start();
    turning_ = Delayer::call(delay, {this, &SpriteReel::turn});
}

void SpriteReel::turn() {
    if (!fTurns_) return;
    strip_->setVisible(false);
    blur_->setVisible(true);
    // The start is set back by a chance number of rows, up to 999, so that the reels do not turn
    // in step.
    start_ = Clock::now() - double(anyOf(1000)) * 1000 / kRowsASecond;
    // Called at once, or the bitmaps would show old pictures or none until the next frame.
    onFrame();
    EnterFrameHelper::addListener({this, &SpriteReel::onFrame}, false);
}

void SpriteReel::onFrame() {
    const double rows = (Clock::now() - start_) / 1000 * kRowsASecond;
    const std::size_t first = std::size_t(rows);
    for (int i = 0; i <= kRows; ++i) {
        // Symbols travel downwards. At 7.25 rows first is 7, and samples 7, 6, 5 and 4 stand at
        // -0.75, 0.25, 1.25 and 2.25 rows. The added multiple of the size keeps the unsigned index
        // from wrapping below zero while first is less than i.
        const KposType& kind = *samples_[(first + samples_.size() * 1000 - i) % samples_.size()];
        flying_[i]->setPixels(symbols_->blurred(kind));
        flying_[i]->setY((rows - double(first) + i - 1) * symbols_->theme.dySymbol);
    }
}

void SpriteReel::stop(const Column& column, double duration, const Callback<void()>& done) {
    // A reel may be stopped while it still winds up; with this flag down, a turn() that comes late
    // does nothing.
    fTurns_ = false;
    if (turning_) turning_->cancel();
    EnterFrameHelper::removeListener({this, &SpriteReel::onFrame}, false);
    move_->stop(false, true);
    // Comes after the old tween has been stopped, which would otherwise go on moving the strip,
    // and before the new one, because show() sets y to 0.
    show(column);
    strip_->setVisible(true);
    blur_->setVisible(false);
    move_->setRange(-symbols_->theme.dySymbol, 0);
    move_->setDuration(duration);
    move_->setEasingFunction(Easing::elasticOut);
    move_->start(0, false, done);
}

void SpriteReel::light(int row, Look look) {
    // Row -1 reaches the extra symbol below as well. The strip holds nothing but what piece()
    // made, so the cast to Sprite is used unchecked.
    for (int i = 0; i < strip_->numChildren(); ++i) {
        if (row >= 0 && i != row) continue;
        auto* piece = dynamic_cast<Sprite*>(strip_->childAt(i));
        piece->setAlpha(look == Look::Grey ? 0.35 : 1);
        auto* clip = piece->numChildren() ? dynamic_cast<Clip*>(piece->childAt(0)) : nullptr;
        if (!clip) continue;
        ClipHelper::stopRealtime(clip);
        if (look == Look::Glad) {
            ClipHelper::playRealtime(clip, 2, clip->totalFrames(), 24, {}, nullptr, true, 2);
        } else {
            clip->gotoAndStop(1);
        }
    }
}

// --- all reels ---

SpriteReels::SpriteReels(const SlotTheme& theme, Listener listener)
    : theme_(theme), listener_(std::move(listener)), symbols_(make<ReelSymbols>(theme)) {
    lines_ = addChild(make<Sprite>());
    lines_->setTouchable(false);
    cycle_ = make<Timer>(1500, 0, runtime::Listener(this, &SpriteReels::showWin));
    // A gap counts to the reel on its left: with symbols 80 wide and a gap of 10, x 185 is reel 2.
    // The results are not held to the reels' range here; symbolAt answers null outside it.
    addEventListener("click", {this, [this](MouseEvent& event) {
                                   const Point at = globalToLocal(event.stagePosition());
                                   listener_.tapped(int(at.x / (theme_.dxSymbol + theme_.gap)),
                                                    int(at.y / theme_.dySymbol));
                               }});
}

void SpriteReels::setSamples(const std::vector<Column>& samples) {
    for (const Ref<SpriteReel>& reel : reels_) removeChild(reel);
    reels_.clear();
    for (const Column& column : samples) {
        // An empty column gets no reel and the next ones close up, so reel numbers count the reels
        // that were built, not the columns given.
        if (column.empty()) continue;
        auto reel = make<SpriteReel>(symbols_, column);
        reel->setX(double(reels_.size()) * (theme_.dxSymbol + theme_.gap));
        // Put in below lines_, which was added first and has to stay on top.
        addChildAt(reel, int(reels_.size()));
        reels_.push_back(reel);
        // Draws the blurred pictures ahead, so that the first turn need not.
        for (const KposType* kind : column) symbols_->blurred(*kind);
    }
}

void SpriteReels::spin() {
    clearWins();
    started_ = Clock::now();
    double delay = 175;
    // The first reel winds up for 200 ms, the second for 225, and so on.
    for (const Ref<SpriteReel>& reel : reels_) reel->spin(delay += 25);
}

void SpriteReels::stop(const std::vector<Column>& columns, std::vector<int> codes, bool fAtOnce) {
    columns_ = columns;
    codes_ = std::move(codes);
    next_ = 0;
    const double least = fAtOnce ? 0 : 1200 / SlotMachineOptions::reelSpeed();
    // Reels turn for a least time, counted from spin(). At speed 1, a result that comes after 500
    // ms waits 700 more; one that comes after 1500 ms waits 2.
    step_ = Delayer::queueAt(std::max(2.0, least - (Clock::now() - started_)),
                             Callback<void()>(this, [this] { dropNext(); }));
}

void SpriteReels::dropNext() {
    // Ends the chain. There must be a column for each reel, or the rest go on turning and complete
    // is not called.
    if (next_ >= reels_.size() || next_ >= columns_.size()) return;
    const int code = next_ < codes_.size() ? codes_[next_] : int(kSpeedFast);
    // The wait comes before the reel it belongs to. Codes 2, 2, 3 at speed 1 drop reels after 500,
    // 1000 and 2600 ms; reels without a code follow at 200 each.
    const double wait = code == kSpeedSlow ? 1600 : code == kSpeedRegular ? 500 / SlotMachineOptions::reelSpeed() : 200;
    step_ =
        Delayer::queueAt(wait, Callback<void()>(this, [this] {
                             const std::size_t reel = next_++;
                             const bool fLast = next_ == reels_.size();
                             reels_[reel]->stop(columns_[reel], 400, fLast ? listener_.complete : Callback<void()>());
                             listener_.lockedIn(int(reel));
                             for (int row = 0; row < kRows; ++row) {
                                 const KposType* kind = columns_[reel][row];
                                 for (const KposType* special : {&KposType::Scatter, &KposType::Wild,
                                                                 &KposType::Retention, &KposType::BonusGame}) {
                                     // Must follow the reel's stop(), which builds the pieces that
                                     // are lit here.
                                     if (kind == special) reels_[reel]->light(row, SpriteReel::Look::Glad);
                                 }
                             }
                             dropNext();
                         }));
}

void SpriteReels::stopAsTheyAre() {
    if (step_) step_->cancel();
    // Spinning leaves column_ alone, so each reel falls back to the symbols it showed before. The
    // copy keeps stop() from reading the same column_ that show() writes. With no callback,
    // complete stays silent.
    for (const Ref<SpriteReel>& reel : reels_) reel->stop(Column(reel->column()), 100, nullptr);
}

const KposType* SpriteReels::symbolAt(int reel, int row) const {
    if (reel < 0 || reel >= int(reels_.size()) || row < 0 || row >= kRows) return nullptr;
    return reels_[reel]->column()[row];
}

double SpriteReels::lineY(int line, int reel) const {
    static constexpr int kOffsets[] = {0, -6, -6, 6, 6, -18, -18, 18, 18};
    const int row = kSlotLines[line][reel];
    return (row + 0.5) * theme_.dySymbol + kOffsets[line] * (1 - row);
}

void SpriteReels::showWins(std::vector<DataPayline> wins) {
    clearWins();
    // The id is used as an index into the lines and their colours, so wins outside that range are
    // dropped. The rest go from the largest amount down, equal ones in their given order.
    std::erase_if(wins, [](const DataPayline& win) { return win.id < 0 || win.id >= int(kSlotLines.size()); });
    std::ranges::stable_sort(wins, std::greater(), &DataPayline::amount);
    wins_ = std::move(wins);
    if (wins_.empty()) return;
    shown_ = 0;
    showWin();
    if (wins_.size() > 1) cycle_->start();
}

// The line in full, its symbols glad, all others grey, and its amount rising from it.
void SpriteReels::showWin() {
    // Goes round: three wins show as 0, 1, 2, 0. The list must not be empty, as its size is the
    // divisor.
    const DataPayline& win = wins_[shown_++ % wins_.size()];
    lines_->removeChildren();
    lines_->graphics().clear();
    const std::uint32_t color = theme_.lineColors[win.id];
    Graphics& g = lines_->graphics();
    g.lineStyle(4, color);
    const double pitch = theme_.dxSymbol + theme_.gap;
    g.moveTo(0, lineY(win.id, 0));
    for (int reel = 0; reel < int(reels_.size()); ++reel) {
        g.lineTo(reel * pitch + theme_.dxSymbol / 2.0, lineY(win.id, reel));
        // The whole reel goes grey first, and then the winning symbol is lit again; the other way
        // round it would be grey too.
        reels_[reel]->light(-1, SpriteReel::Look::Grey);
        if (reel < win.patternLength) reels_[reel]->light(kSlotLines[win.id][reel], SpriteReel::Look::Glad);
    }
    g.lineTo(double(reels_.size()) * pitch - theme_.gap, lineY(win.id, int(reels_.size()) - 1));
    auto amount = TextHelper::buildDialogText(FS(StringUtils::formatInteger(win.amount)),
                                              TextHelper::setFormat(45, "FFF_LT65Bold", Colors::White));
    amount->setFilters({Filter::glow(color, 1, 3, 3, 100, 3)});
    lines_->addChild(amount);
    const double y = lineY(win.id, 0) - amount->height() / 2;
    amount->setPosition(theme_.dxSymbol / 3.0, y);
    make<TweenHelper>(amount, "y", y, y - 80, 1000, Easing::linear)->start();
    make<TweenHelper>(amount, "alpha", 1, 0, 500, Easing::linear)->start(500, true);
}

void SpriteReels::clearWins() {
    // The timer has to stop whenever wins_ is emptied, because showWin cannot work without a win.
    cycle_->reset();
    wins_.clear();
    lines_->removeChildren();
    lines_->graphics().clear();
    for (const Ref<SpriteReel>& reel : reels_) reel->light(-1, SpriteReel::Look::Plain);
}

}  // namespace zantalia

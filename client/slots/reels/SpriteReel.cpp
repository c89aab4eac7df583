/*
 * Shows one reel in two ways that take turns: strip_ holds the pieces that stand, blur_ a few
 * bitmaps that are placed anew while the reel spins. animateSpin() lifts the strip, and after the
 * delay turn() swaps it for the blur; animateStop() swaps back and lets the strip fall into place.
 * A new result therefore has to be laid out with setReelAs() before animateStop(). Positions come
 * from the clock, not from counted frames, and fTurns_ tells calls that arrive late that the spin
 * is over.
 */
#include "client/slots/reels/SpriteReel.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/time/EnterFrameHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

static constexpr int kRows = ReelPositionMap::kRows;
static constexpr double kRowsASecond = 12;

SpriteReel::SpriteReel(const Ref<ReelPositionMap>& symbols, Column samples, TallPieces tall)
    : symbols_(symbols), samples_(std::move(samples)), tall_(tall) {
    addChild(ArtLibrary::create(symbols->window));
    setClipRect(Rect{0, 0, symbols->width, symbols->height * kRows});
    strip_ = addChild(make<Sprite>());
    blur_ = addChild(make<Sprite>());
    blur_->setVisible(false);
    // With one-row symbols up to four show at a time, the first and last of them cut off; the
    // fifth is a spare that moveFlying() hides.
    for (int i = 0; i < kRows + 2; ++i) bitmaps_.push_back(blur_->addChild(make<Bitmap>()));
    for (const KposType* type : samples_) {
        const int height = tall == TallPieces::Always ? symbols->getPos(*type).getRandomHeight() : 1;
        // Each entry begins where the one before it ended: heights 1, 3 and 2 give begins 0, 1 and
        // 4, and rows_ ends at 6.
        flying_.push_back({type, height, rows_});
        rows_ += height;
        symbols->getBitmap(*type, height);
    }
    const int stop = Chance::below(int(samples_.size()));
    Column column;
    // The reel is a ring: of ten samples, stop 9 shows 9, 0 and 1. At least one sample is needed.
    for (int row = 0; row < kRows; ++row) column.push_back(samples_[(stop + row) % int(samples_.size())]);
    setReelAs(column);
    move_ = make<TweenHelper>(strip_, "y", 0, 0, 1);
    move_->listen("change", this, [this] { Loop::get().glide({this, &SpriteReel::glideStrip}); });
}

SpriteReel::~SpriteReel() = default;

// --- symbols that stand ---

void SpriteReel::setReelAs(const Column& column) {
    column_ = column;
    // layOut() reads kRows entries, so a short column is filled up here and a long one cut.
    column_.resize(kRows, &KposType::Any);
    layOut(column_, tall_ == TallPieces::Always);
}

double SpriteReel::put(const KposType& type, int height, double y) {
    const auto piece = symbols_->getPosAsMC(type, height);
    strip_->addChild(piece)->setPosition(0, y);
    pieces_.push_back(piece);
    return y + symbols_->height * height;
}

void SpriteReel::layOut(const Column& column, bool fTall) {
    for (const auto& piece : std::exchange(pieces_, {})) symbols_->destroyPosAsMC(piece);
    double y = 0;
    for (int row = 0; row < kRows;) {
        const ReelPosition& position = symbols_->getPos(*column[row]);
        int run = 1;
        while (row + run < kRows && column[row + run] == column[row]) ++run;
        // The tallest picture that fits into the run; what is left of the run is laid in the next
        // round.
        int height = fTall ? position.largestUpTo(run) : 1;
        const int covered = height;
        if (fTall && tall_ == TallPieces::Always && covered < position.maxHeight()) {
            // At the window's ends it may reach beyond.
            if (row == 0) {
                // The surplus goes above the window: a run of 1 with a picture of 3 starts two
                // rows higher, and the next piece still begins at row 1.
                height = position.getRandomHeight(covered);
                y -= symbols_->height * (height - covered);
            }
            // Here the surplus hangs out below. The height so far is the minimum, because a piece
            // that fills the window may already have grown upwards.
            if (row + covered == kRows) height = position.getRandomHeight(height);
        }
        y = put(*column[row], height, y);
        row += covered;
    }
    put(*Chance::oneOf(samples_), 1, y);  // is seen while the reel falls into place
}

const KposType* SpriteReel::getVisiblePosType(int row) const {
    return row >= 0 && row < kRows ? column_[row] : nullptr;
}

SpriteReelPos* SpriteReel::pieceAt(int row) const {
    const double middle = symbols_->height * (row + 0.5);
    for (const auto& piece : pieces_) {
        // A tall piece answers for each row it covers: with height 100, one of three rows at y
        // -100 ends at 200 and so holds rows 0 and 1.
        if (piece->y() < middle && piece->y() + symbols_->height * piece->numRowsTall > middle) return piece.get();
    }
    return nullptr;
}

std::vector<const KposType*> SpriteReel::lightUpScatter() {
    std::vector<const KposType*> lit;
    for (int row = 0; row < kRows; ++row) {
        for (const KposType* special :
             {&KposType::Scatter, &KposType::Wild, &KposType::Retention, &KposType::BonusGame}) {
            // Kinds are compared by address. A piece that covers two rows is listed twice, once
            // for each.
            if (column_[row] != special) continue;
            if (SpriteReelPos* piece = pieceAt(row)) piece->play();
            lit.push_back(special);
        }
    }
    return lit;
}

void SpriteReel::showWinner(int row) {
    const SpriteReelPos* winner = row < 0 ? nullptr : pieceAt(row);
    for (const auto& piece : pieces_) {
        piece->setEnabled(piece.get() == winner);
        piece.get() == winner ? piece->play() : piece->stop();
    }
}

void SpriteReel::hideHighlight() {
    for (const auto& piece : pieces_) {
        piece->setEnabled(true);
        piece->stop();
    }
}

// --- symbols that fly by ---

void SpriteReel::animateSpin(double delay) {
    hideHighlight();
    fTurns_ = true;
    moveStrip(0, -symbols_->height / 2, delay, Easing::inOut(Easing::cubicIn), nullptr);
    // Kept so that animateStop() can cancel it: if a new spin began soon after, fTurns_ would be
    // true again and the old call would turn the reel too early.
    turning_ = Delayer::call(delay, {this, &SpriteReel::turn});
}

void SpriteReel::turn() {
    if (!fTurns_) return;
    strip_->setVisible(false);
    blur_->setVisible(true);
    // Puts the start back so that a random symbol is just about to enter: begin 6 at twelve rows a
    // second means 500 ms, and moveFlying() then starts with at = 6.
    start_ = Clock::now() - double(Chance::oneOf(flying_).begin) * 1000 / kRowsASecond;
    onFrame();
    EnterFrameHelper::addListener({this, &SpriteReel::onFrame}, false);
}

void SpriteReel::onFrame() {
    moveFlying();
    Loop::get().glide({this, &SpriteReel::moveFlying});
}

// What lies highest came last: it is still entering.
void SpriteReel::moveFlying() {
    if (!fTurns_) return;
    const double at = std::fmod((Clock::now() - start_) / 1000 * kRowsASecond, rows_);
    std::size_t entry = flying_.size() - 1;
    while (entry > 0 && flying_[entry].begin > at) --entry;
    double bottom = at - flying_[entry].begin;  // rows below the window's upper edge
    for (const Ref<Bitmap>& bitmap : bitmaps_) {
        const Flying& symbol = flying_[entry];
        const double top = bottom - symbol.height;
        bitmap->setVisible(top < kRows);
        bitmap->setPixels(symbols_->getBitmap(*symbol.type, symbol.height));
        bitmap->setY(top * symbols_->height);
        // Going back in the list means going down the window: at 2.5 with one-row symbols the tops
        // are -0.5, 0.5, 1.5, 2.5 and 3.5, and the last is hidden.
        entry = (entry + flying_.size() - 1) % flying_.size();
        bottom += flying_[entry].height;
    }
}

void SpriteReel::animateStop(double duration, const Callback<void()>& done) {
    fTurns_ = false;
    if (turning_) turning_->cancel();
    EnterFrameHelper::removeListener({this, &SpriteReel::onFrame}, false);
    strip_->setVisible(true);
    blur_->setVisible(false);
    moveStrip(-symbols_->height, 0, duration, Easing::elasticOut, done);
}

void SpriteReel::moveStrip(double from, double to, double duration, EasingFunction easing,
                           const Callback<void()>& done) {
    // The path holds its own copy of the easing, since the other one is moved into the tween
    // below. Time is capped at the duration, so a late picture shows the end point.
    path_ = [=, begin = Clock::now()](double now) {
        return easing(std::min(now - begin, duration), from, to - from, duration);
    };
    move_->stop(false, true);
    move_->setRange(from, to);
    move_->setDuration(duration);
    move_->setEasingFunction(std::move(easing));
    move_->start(0, false, done);
}

void SpriteReel::glideStrip() {
    // A call that was asked for before the tween ended must not move the strip afterwards.
    if (move_->isRunning()) strip_->setY(path_(Clock::now()));
}

void SpriteReel::animateReelFade(double delay) {
    auto single = make<Sprite>();
    for (const auto& piece : pieces_) {
        const ReelPosition& position = symbols_->getPos(piece->type);
        // Fresh copies, not the pieces themselves: layOut() hands those back to the pool while the
        // copies still lie on top and fade.
        auto copy = make<SpriteReelPos>(position.fHas(1) ? position.pictures[0] : "", piece->type, 1);
        single->addChild(copy)->setY(piece->y());
    }
    layOut(column_, true);
    addChild(single);
    make<TweenHelper>(single, "alpha", 1, 0, 500)->start(delay, true);
}

}  // namespace zantalia

#include "client/roomgames/races/Racer.h"

#include <algorithm>
#include <numbers>

#include "client/roomgames/races/RaceLanes.h"
#include "client/ui/FilterHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Chance;
using runtime::Clock;
using runtime::Filter;
using runtime::Point;
using runtime::Rect;

// Pieces of the addresses of critters that look to the right, or have a gait of their own.
static constexpr std::string_view kBackwards[] = {
    "hatchling_017",
    "hatchling_018",
    "hatchling_028",
    "pixi_034",
    "adventure_time/outfit_019",
    "bc-avatars/attire/retail_card/2011/incentive_001"};
static constexpr std::string_view kSineAnim[] = {
    "hatchling_018",
    "pixi_018",
    "hatchling_015",
    "hatchling_002",
    "pixi_002",
    "pixi_030",
    "pixi_004",
    "adventure_time/outfit_012",
    "retailcard/2010/incentive_001/pixi1"};
static constexpr std::string_view kSwimAnim[] = {"pixi_014", "pixi_012", "hatchling_009", "hatchling_010"};
static constexpr std::string_view kSmallAnim[] = {
    "pixi_019", "hatchling_006", "transformation_box_001/outfit_011/pixi1"};
static constexpr std::string_view kTallOnes[] = {
    "mutants/hatchling", "pixi_025", "gem_egg_001", "frost_box_001", "charity"};

template <std::size_t N>
static bool holdsOneOf(const std::string& address, const std::string_view (&pieces)[N]) {
    return std::ranges::any_of(pieces, [&](std::string_view piece) { return address.find(piece) != address.npos; });
}

Racer::Racer(int lane)
    : lane_(lane),
      hopFall_(0.0016 + 0.001 * Chance::part()),
      period_(int(800 + 800 * Chance::part())),
      amplitude_(3 + 4 * Chance::part()) {
    setName("racer" + std::to_string(lane));
    setTouchable(false);
}

bool Racer::readFromStatusMessageChild(const RacerNews& news) {
    noFreezeTime_ = news.noFreezeTime;
    finishTime_ = news.finishTime;
    if (news.place) place_ = news.place;
    userid_ = news.userid;
    if (item_ && item_->getItemID() == news.familiar) return true;
    const bool fFirst = !item_;
    item_ = runtime::make<Item>(news.familiar);
    if (fFirst) return true;
    loader_ = nullptr;
    removeChild(std::exchange(picture_, nullptr));
    return false;
}

void Racer::updateItem(const Ref<Item>& item) {
    item_ = item;
    const std::string& address = item->getBaseURL();
    fBackwards_ = holdsOneOf(address, kBackwards);
    gait_ = holdsOneOf(address, kSmallAnim)  ? SmallHop
            : holdsOneOf(address, kSwimAnim) ? Swim
            : holdsOneOf(address, kSineAnim)
                ? Bob
                : Hop;
    if (loader_) return;
    const auto loaded = [this](ImageLoadHelper&, int) { onPicture(); };
    loader_ = runtime::make<ImageLoadHelper>(
        std::vector{item->getInventoryImageURL()}, ImageLoadHelper::Loaded(this, loaded));
    loader_->load();
}

void Racer::onPicture() {
    constexpr double kFeet = 30, kLowest = -48;
    picture_ = loader_->getContent(0);
    if (!picture_) return;
    const std::string& address = item_->getBaseURL();
    const double scale = address.find("pixi_015") == address.npos ? 0.5 : 0.45;
    const Rect b = picture_->localBounds();
    const double y = kFeet - b.y * scale - (holdsOneOf(address, kTallOnes) ? 0.65 : 0.8) * b.height * scale;
    picture_->setScale(scale);
    picture_->setPosition(-b.x * scale, std::min(y, kLowest));
    addChild(picture_);
    rest_ = picture_->position();
    faceLeft();
    center_ = {
        (b.width / 2 + b.x) * scale, (b.height / 2 + b.y) * scale + (gait_ == Swim ? 0 : 0.1 * b.height * scale)};
    if (parent() && visible() && finishTime_ == 0) startEntryAnimation();
}

// --- the race ---

void Racer::start(int longestFinishTime) {
    curve_.draw(finishTime_, noFreezeTime_, longestFinishTime);
    frozenTime_ = unfreezeTime_ = 0;
    hopStart_ = 0;
    hopSpeed_ = gait_ == SmallHop ? -0.08 - 0.02 * Chance::part() : -0.15 - 0.08 * Chance::part();
    hopFall_ = 0.0014 + 0.001 * Chance::part();
    ground_ = RaceLanes::getEnd(lane_).y;
    faceLeft();
    stopAnimation();
}

double Racer::getProgress(double time) {
    if (time <= 0 || finishTime_ == 0) return 0;
    if (time >= finishTime_) {
        if (unfreezeTime_) showFrozen(false);
        unfreezeTime_ = 0;
        if (ground_ && y() != *ground_ && !step_) updateY(time - frozenTime_, true);
        return 1;
    }
    if (time < unfreezeTime_) return frozenAt_;
    if (unfreezeTime_) showFrozen(false);
    unfreezeTime_ = 0;
    updateY(time - frozenTime_);
    return curve_.at(time - frozenTime_);
}

// Hops, or whatever it does instead.
void Racer::updateY(double time, bool fDone) {
    double up = 0;
    if (gait_ == Hop || gait_ == SmallHop) {
        const double s = time - hopStart_;
        up = hopSpeed_ * s + hopFall_ * s * s / 2;
    } else {
        const double turn = std::fmod(time, period_) * 2 * std::numbers::pi / period_;
        up = -(1 + std::sin(turn)) * amplitude_;
        if (gait_ == Swim) rotate(0.2 + 0.25 * std::cos(turn));
    }
    if (up > 0) {
        hopStart_ = time;
        up = 0;
    }
    if (fDone && up > -1) up = 0;
    if (!ground_) ground_ = y();
    setY(*ground_ + up);
}

void Racer::rotate(double radians) {
    if (!picture_) return;
    picture_->setRotation(radians * 180 / std::numbers::pi);
    const double c = std::cos(radians), s = std::sin(radians);
    picture_->setPosition(
        rest_.x + center_.x - (c * center_.x - s * center_.y), rest_.y + center_.y - (s * center_.x + c * center_.y));
}

void Racer::freeze(double time, int length) {
    if (time < unfreezeTime_) {
        unfreezeTime_ += length;
    } else {
        frozenAt_ = getProgress(time);
        unfreezeTime_ = time + length;
    }
    frozenTime_ += length;
    showFrozen(true);
}

void Racer::showFrozen(bool fFrozen) {
    if (!picture_) return;
    if (!fFrozen) return FilterHelper::removeFiltersFor(picture_.get());
    const Filter grey = Filter::colorMatrix({.3, .6, .1, 0, 0, .3, .6, .1, 0, 0, .3, .6, .1, 0, 0, 0, 0, 0, 1, 0});
    const Filter blue = Filter::colorMatrix({.5, 0, 0, 0, 125, 0, .6, 0, 0, 125, 0, 0, 1.6, 0, 125, 0, 0, 0, 1, 0});
    FilterHelper::setFiltersFor(picture_, {grey, blue});
}

// Turned round, it stays over the same stretch of its lane.
void Racer::face(bool fLeft) {
    if (!picture_ || isFacingLeft() == fLeft) return;
    rest_.x += fLeft == fBackwards_ ? -width() : width();
    setScaleX(-scaleX());
    picture_->setX(rest_.x);
}

// --- before and after the race ---

void Racer::animate(Step step, double delay) {
    stopAnimation();
    step_ = step;
    stepStart_ = Clock::now() + delay;
    listen("enterFrame", this, &Racer::onFrame);
}

void Racer::stopAnimation() {
    if (!step_) return;
    step_ = nullptr;
    setAlpha(1);  // it may not have jumped yet
    removeEventListener("enterFrame", {this, &Racer::onFrame});
}

void Racer::onFrame() {
    if (!parent()) return stopAnimation();
    const double time = Clock::now() - stepStart_;
    if (time >= 0) (this->*step_)(time);
}

void Racer::startEntryAnimation() {
    constexpr double kBelow = 100;
    setVisible(true);
    if (!picture_) return;
    if (!ground_ || !step_) ground_ = y();
    from_ = {x(), *ground_ + kBelow};
    velocity_ = {0, -0.5 - 0.5 * Chance::part()};
    setY(from_.y);
    animate(&Racer::stepEntry, 1000 * Chance::part());
    setAlpha(0);  // until it jumps
}

void Racer::stepEntry(double time) {
    constexpr double kFall = 0.001, kLastBounce = -0.1;
    setAlpha(1);
    const double before = y();
    setY(from_.y + velocity_.y * time + kFall * time * time);
    if (y() <= *ground_ || y() < before) return;
    setY(*ground_);
    velocity_.y /= 2;
    from_.y = *ground_;
    stepStart_ = Clock::now();
    if (velocity_.y >= kLastBounce) stopAnimation();
}

void Racer::startWinAnimation(int hops) {
    constexpr double kHop = -0.6;
    if (!loader_) return;
    from_ = {x(), ground_.value_or(y())};
    velocity_ = {0, kHop};
    hopsLeft_ = hops;
    fSomersault_ = false;
    animate(&Racer::stepWin);
}

void Racer::stepWin(double time) {
    constexpr double kHop = -0.6, kSomersault = -1, kFall = 0.0015;
    if (hopsLeft_ < 0 && isFacingLeft()) return stopAnimation();
    double up = std::trunc(velocity_.y * time + kFall * time * time);
    if (up > 0) {
        up = time = 0;
        stepStart_ = Clock::now();
        --hopsLeft_;
        if (Chance::part() < 0.5) {
            if (!isFacingLeft()) {
                faceLeft();
            } else if (hopsLeft_ > 0) {
                faceRight();
            }
        }
        fSomersault_ = hopsLeft_ > 0 && isFacingLeft() && Chance::part() >= 0.92;
        velocity_.y = fSomersault_ ? kSomersault : kHop;
    }
    if (fSomersault_) {
        const double speed = velocity_.y + 2 * kFall * time;
        rotate(std::abs(speed) < -kHop ? std::numbers::pi + speed * std::numbers::pi / kHop : 0);
    } else {
        rotate(0);
    }
    setY(from_.y + up);
}

void Racer::startExitAnimation() {
    if (!loader_) return;
    from_ = position();
    velocity_ = {-0.3, -0.6 - 0.4 * Chance::part()};
    animate(&Racer::stepExit, 1000 * Chance::part());
}

void Racer::stepExit(double time) {
    constexpr double kFall = 0.001, kGone = -600;
    setPosition(from_.x + velocity_.x * time, from_.y + velocity_.y * time + kFall * time * time);
    if (x() < kGone) removeFromParent();
}

}  // namespace zantalia

#include "client/prizes/wheel/Wheel.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/diag/Output.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kRadius = 192, kVerticalRange = -50, kFront = 1.3;
static constexpr int kMostExtraTime = 5000, kVolumePause = 200;

Wheel::Wheel(int numPrizes) : layer_(make<Sprite>()), body_(make<Sprite>()) {
    addChild(layer_);
    body_->addChild(ArtLibrary::create("BackSection"));
    body_->addChild(ArtLibrary::create("MiddleSection"));
    const auto logo = body_->addChild(ArtLibrary::create<Container>("VESK_Final"));
    for (int i = 0; i < numPrizes; ++i) {
        cards_.push_back(make<Prize>(i));
        cards_.back()->setAngle(360 - i * 360.0 / numPrizes);
    }
    addChild(ArtLibrary::create("ForwardSection"));
    lights_.push_back(addChild(ArtLibrary::create<Clip>("Top_Light")));
    for (int i = 0; i < std::min(2, logo->numChildren()); ++i) {
        if (auto* clip = dynamic_cast<Clip*>(logo->childAt(i))) lights_.emplace_back(clip);
    }
    setTouchable(false);
    listen("removedFromStage", this, &Wheel::stopTick);
    moveWheelTo(0);
    stopLightAnimation();
}

Wheel::~Wheel() { stopTick(); }

// --- what the server says ---

void Wheel::showCards(const std::vector<WheelCard>& cards, const std::string& pathOffset) {
    for (std::size_t i = 0; i < std::min(cards_.size(), cards.size()); ++i) {
        if (cards[i].fShown()) {
            cards_[i]->setItem(make<Item>(cards[i], pathOffset), Prize::kStateShowingItem, true);
        } else {
            cards_[i]->setItem(nullptr, Prize::kStateShowingBack);
            cards_[i]->setCategory(cards[i].category_);
        }
    }
}

// None for a card that isn't there.
Prize* Wheel::turningUp(const SpunCard& spun) const {
    if (spun.card < 0 || spun.card >= getNumberPrizes()) return nullptr;
    const std::string id = std::to_string(spun.item.itemID_), on = " on card " + std::to_string(spun.card);
    Output::trace("Item " + id + on);
    Prize* card = getPrize(spun.card);
    if (card->hasItem() && card->getItem()->getItemID() != spun.item.itemID_) {
        Output::trace("ERROR: Item " + std::to_string(card->getItem()->getItemID()) + " is already" + on);
    }
    return card;
}

void Wheel::setResult(const Spin& spin, const std::string& pathOffset) {
    cards_[std::size_t(won_)]->turnCardToShowBack(false);
    wonItem_ = nullptr;
    for (const SpunCard& revealed : spin.revealed) {
        Prize* card = turningUp(revealed);
        if (card) card->setItem(make<Item>(revealed.item, pathOffset), Prize::kStateRevealOnSpin);
    }
    Prize* card = spin.won ? turningUp(*spin.won) : nullptr;
    if (!card) return;
    won_ = spin.won->card;
    wonItem_ = make<Item>(spin.won->item, pathOffset);
    card->setItem(wonItem_, card->isShowing() ? Prize::kStateShowingItem : Prize::kStateRevealOnSpin, true);
}

// --- the turn ---

void Wheel::moveWheelTo(double degrees) {
    angle_ = kFront + std::fmod(degrees, 360);
    std::vector<Ref<Prize>> byDepth = cards_;
    for (const auto& card : cards_) card->move(angle_, kRadius, kRadius, kVerticalRange);
    std::ranges::stable_sort(byDepth, {}, &Prize::getZ);
    const std::size_t behind = byDepth.size() * 2 / 3;
    for (std::size_t i = 0; i < byDepth.size(); ++i) {
        if (i == behind) layer_->addChild(body_);
        layer_->addChild(byDepth[i]);
    }
}

void Wheel::startSpin(int duration, int laps, int target, int startUp, int delay) {
    const int stretch = int(target > angle_ ? target - angle_ : 360 + target - angle_);
    const double seconds = duration / 1000.0;
    startTime_ = Clock::now() + delay;
    duration_ = duration;
    target_ = target;
    startUp_ = startUp;
    fullSpeed_ = (laps * 360 + stretch - startUp) * 2 / seconds;
    deceleration_ = -fullSpeed_ / seconds;
    startUpTime_ = int(2000 * startUp / fullSpeed_);
    acceleration_ = fullSpeed_ / (startUpTime_ / 1000.0);
    initialAngle_ = angle_ - kFront;
    const double whole = std::fmod(target - initialAngle_ + 720, 360);
    remainder_ = (whole > 0 ? whole : 360) - stretch;
    extraTime_ = 0;
    stopTick();
    if (fSound_) {
        tick_ = Ksound::mk("i/audio/games/tick.mp3", 1, 0)->playWithLoop(this, Sound::kEndless);
        tick_->setVolume(0);
        nextVolume_ = Clock::now() + kVolumePause;
    }
    startLightAnimation();
}

// How far it has turned. While the won card has no picture yet, it goes round once more.
double Wheel::progressAt(int elapsed) {
    if (elapsed < startUpTime_) {
        const double t = elapsed / 1000.0;
        return 0.5 * acceleration_ * t * t;
    }
    if (elapsed < startUpTime_ + extraTime_) return startUp_ + fullSpeed_ * (elapsed - startUpTime_) / 1000.0;
    const double t = (elapsed - startUpTime_ - extraTime_) / 1000.0;
    if (!cards_[std::size_t(won_)]->isImagesLoaded() && extraTime_ < kMostExtraTime) {
        extraTime_ += int(360000 / fullSpeed_);
        Output::trace("adding extra time " + std::to_string(extraTime_));
        return startUp_ + fullSpeed_ * t;
    }
    return startUp_ + 0.5 * deceleration_ * t * t + fullSpeed_ * t;
}

void Wheel::spin() {
    if (!isSpinning() || Clock::now() < startTime_) return;
    const int elapsed = int(Clock::now() - startTime_), remaining = startUpTime_ + duration_ + extraTime_ - elapsed;
    if (remaining <= 0) {
        stopSpin();
        dispatchEvent(Event(SPIN_COMPLETE));
        return;
    }
    const double progress = progressAt(elapsed);
    updateVolume(elapsed, remaining);
    moveWheelTo(initialAngle_ + progress + remainder_ * elapsed / (elapsed + remaining));
}

void Wheel::stopSpin() {
    stopTick();
    startTime_ = 0;
    moveWheelTo(target_);
}

void Wheel::updateVolume(int elapsed, int remaining) {
    if (!tick_ || Clock::now() < nextVolume_) return;
    nextVolume_ += kVolumePause;
    if (elapsed < startUpTime_) {
        tick_->setVolume(double(elapsed) / startUpTime_);
    } else if (remaining < duration_ / 2) {
        tick_->setVolume(remaining / (duration_ / 2.0));
    }
}

void Wheel::stopTick() {
    if (tick_) tick_->stop();
    tick_ = nullptr;
}

void Wheel::enableSound(bool fOn) {
    fSound_ = fOn;
    if (!fOn) stopTick();
}

// --- what shows when it stands ---

void Wheel::flipCardToRevealPrize(int offset) {
    const int count = getNumberPrizes();
    Prize& card = *cards_[std::size_t((won_ + offset + count) % count)];
    if (card.isRevealOnSpin()) card.turnCardToRevealPrize();
}

void Wheel::wonItem() { cards_[std::size_t(won_)]->turnCardToShowBack(); }

void Wheel::startLightAnimation() {
    for (const auto& light : lights_) light->play();
}

void Wheel::stopLightAnimation() {
    for (const auto& light : lights_) light->gotoAndStop(1);
}

}  // namespace zantalia

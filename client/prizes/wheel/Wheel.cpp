#include "client/prizes/wheel/Wheel.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/diag/Output.h"
#include "client/protocol/MessageBody.h"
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

Wheel::~Wheel() {
    stopTick();
}

// --- what the server says ---

void Wheel::readFromMessage(const MessageBody& body, const std::string& pathOffset) {
    const auto children = body.children();
    const std::size_t count = std::min(cards_.size(), std::size_t(body.getNumberChildren()));
    for (std::size_t i = 0; i < count; ++i) {
        const MessageBody& child = *children[i];
        if (child.getTag() == Tag::kTagCard) {
            cards_[i]->setItem(nullptr, Prize::kStateShowingBack);
            cards_[i]->setCategory(child.getString(Tag::kDBCategory));
        } else {
            cards_[i]->setItem(make<Item>(readRecord<ItemRecord>(child), pathOffset), Prize::kStateShowingItem, true);
        }
    }
}

void Wheel::readPrizeFromMessage(const MessageBody& body, const std::string& pathOffset) {
    cards_[std::size_t(won_)]->turnCardToShowBack(false);
    wonItem_ = nullptr;
    for (const MessageBody* child : body.children()) {
        const bool fWon = child->getTag() == Tag::kTagPrize;
        const int number = child->getInteger(Tag::kTagCard);
        if ((!fWon && child->getTag() != Tag::kTagReplace) || !child->hasChildren()) continue;
        if (number < 0 || number >= getNumberPrizes()) continue;
        Prize& card = *cards_[std::size_t(number)];
        const Ref<Item> item = make<Item>(readRecord<ItemRecord>(*child->getChild(0)), pathOffset);
        const std::string id = std::to_string(item->getItemID()), on = " on card " + std::to_string(number);
        if (!fWon) {
            if (card.hasItem()) {
                Output::trace("ERROR: We are revealing the prize" + on + " but it already has been assigned an item");
            }
            Output::trace("Revealing item " + id + on);
            card.setItem(item, Prize::kStateRevealOnSpin);
            continue;
        }
        Output::trace("Prize won is " + id + on);
        won_ = number;
        if (card.hasItem() && !card.getItem()->equals(*item)) {
            Output::trace("ERROR: The item won is id " + id + " which does not match the one on our prize wheel " +
                          std::to_string(card.getItem()->getItemID()) + " -- something is mismatched");
        }
        card.setItem(item, card.isShowing() ? Prize::kStateShowingItem : Prize::kStateRevealOnSpin, true);
        wonItem_ = card.getItem();
    }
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

void Wheel::wonItem() {
    cards_[std::size_t(won_)]->turnCardToShowBack();
}

void Wheel::startLightAnimation() {
    for (const auto& light : lights_) light->play();
}

void Wheel::stopLightAnimation() {
    for (const auto& light : lights_) light->gotoAndStop(1);
}

}  // namespace zantalia

#pragma once
#include "client/core/audio/Ksound.h"
#include "client/model/PrizeMessages.h"
#include "client/prizes/wheel/Prize.h"

namespace zantalia {

// The ring of prize cards, seen from below, that turns until the won card hangs in front. Raises SPIN_COMPLETE.
class Wheel : public runtime::Sprite {
public:
    static constexpr char SPIN_COMPLETE[] = "spinComplete";

    explicit Wheel(int numPrizes);
    ~Wheel() override;

    // The cards of the day.
    void showCards(const std::vector<WheelCard>& cards, const std::string& pathOffset);
    // The won card, and those that turn over with it.
    void setResult(const Spin& spin, const std::string& pathOffset);

    // Speeds up over so many degrees, then slows down for `duration` until the target, after so many whole laps.
    void startSpin(int duration, int laps, int target, int startUp, int delay = 0);
    void spin();  // one frame of it
    void stopSpin();
    bool isSpinning() const { return startTime_ > 0; }
    void moveWheelTo(double degrees);

    // -1, 0 or 1 from the won card.
    void flipCardToRevealPrize(int offset);
    void wonItem();
    void startLightAnimation();
    void stopLightAnimation();
    void enableSound(bool fOn);

    int getNumberPrizes() const { return int(cards_.size()); }
    int getPrizePosition() const { return won_; }
    const Ref<Item>& getPrizeItem() const { return wonItem_; }
    Prize* getPrize(int card) const { return cards_[std::size_t(card)].get(); }

private:
    Prize* turningUp(const SpunCard& spun) const;
    double progressAt(int elapsed);
    void updateVolume(int elapsed, int remaining);
    void stopTick();

    std::vector<Ref<Prize>> cards_;
    Ref<runtime::Sprite> layer_, body_;
    std::vector<Ref<runtime::Clip>> lights_;
    double angle_ = 0;
    int won_ = 0;
    Ref<Item> wonItem_;

    // Of the turn: milliseconds, degrees, and degrees in a second.
    double startTime_ = 0;
    int duration_ = 0, target_ = 0, startUp_ = 0, startUpTime_ = 0, extraTime_ = 0;
    double fullSpeed_ = 0, acceleration_ = 0, deceleration_ = 0, initialAngle_ = 0;
    double remainder_ = 0;  // what whole degrees leave out, spread over the way

    bool fSound_ = true;
    Ref<Vesksound> tick_;
    double nextVolume_ = 0;
};

}  // namespace zantalia

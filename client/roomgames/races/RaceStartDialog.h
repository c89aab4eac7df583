#pragma once
#include "client/model/Item.h"
#include "runtime/InputEvents.h"
#include "runtime/Sprite.h"

namespace zantalia {

class RaceDisplay;
class SpriteButtonText;

// The crab that tells where the flag goes: hops in, speaks, and hops out again.
class RaceInstructions : public runtime::Sprite {
public:
    explicit RaceInstructions(bool fFree);
    ~RaceInstructions() override;
    void show();
    void hide();

private:
    void hopIn();
    void hopOut();
    void turnRound();

    Ref<runtime::DisplayObject> mascot_;
    Ref<runtime::Sprite> bubble_;
    double start_ = 0;
    bool fIn_ = false;
};

// Sells the flag of these races; whoever buys it carries it to a lane. Raises "placeFlag" there.
class RaceStartDialog : public runtime::Sprite {
public:
    static constexpr char PLACE_FLAG[] = "placeFlag";

    RaceStartDialog(const Ref<Item>& itemFlag, Ref<RaceDisplay> display);
    ~RaceStartDialog() override;

    void close() { removeFromParent(); }
    void removeFlag();
    bool isCarried() const { return screen_ && slot_ < 0; }  // not on a lane yet
    void setEnabled(bool fEnabled);
    int getFlagSlot() const { return slot_; }  // of the last drop; -1: on no lane

private:
    void buy(runtime::MouseEvent& event);
    void carryTo(runtime::Point stage);
    void follow(runtime::MouseEvent& event) { carryTo(event.stagePosition()); }
    void place(runtime::MouseEvent& event);
    void blink();
    void reset();

    const Ref<RaceDisplay> display_;
    Ref<SpriteButtonText> button_;
    Ref<runtime::Sprite> flag_;    // in the hand
    Ref<runtime::Sprite> screen_;  // takes all taps while the flag is carried; none otherwise
    Ref<RaceInstructions> instructions_;
    runtime::Point boughtAt_;
    int slot_ = -1;
};

}  // namespace zantalia

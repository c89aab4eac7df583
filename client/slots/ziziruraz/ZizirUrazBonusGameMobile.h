#pragma once
#include <vector>

#include "client/core/audio/Ksound.h"
#include "client/slots/BonusGame.h"
#include "runtime/Clip.h"

namespace zantalia {

// A plate of the belt, with an amount that rises from under its cover.
class SushiPlate : public runtime::Sprite {
public:
    enum State { StateRegular = 1, StateBroken, StateOnBelt, StateOnBeltWithLid };
    explicit SushiPlate(const std::string& color);

    static double plateWidth();
    void setState(State state) { plate_->gotoAndStop(int(state)); }
    void setLabel(double amount);  // hidden until it is revealed
    void animateWinnings(double endsAt = 8);

private:
    Ref<runtime::Clip> plate_;
    Ref<runtime::Sprite> label_;
};

// Six covered plates. Whichever one lifts, it holds what the spin has won; the others show what might have been.
class ZizirUrazBonusGameMobile : public BonusGame {
public:
    ZizirUrazBonusGameMobile();
    void update(const Prize& prize) override;
    void animateIn() override;
    void animateOut() override;

private:
    void buildScene();
    void pick(std::size_t index);
    void finale(std::size_t index);

    std::vector<Ref<SushiPlate>> plates_;
    std::vector<int> decoys_{50, 100, 150, 200, 250, 300};  // times the bet per line
    Ref<runtime::Clip> riceBomb_;
    Ref<runtime::DisplayObject> help_;
    Ref<Ksound> select_, music_;
    bool fPicked_ = false;
};

}  // namespace zantalia

/*
 * Declares a bonus round on a safe whose state lives in the object from one turn to the next: a
 * row of digits, an index into it, a count of tries and a flag. BonusGame is overridden in update,
 * animateIn and animateOut; onDial takes a point on the stage. The random engine is a member, so
 * its sequence runs on from one draw to the next.
 */
#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/NumberTweened.h"
#include "client/slots/BigMoney.h"
#include "client/slots/bonus/BonusGame.h"
#include "client/slots/bonus/SafePlan.h"
#include "client/world/RoomSound.h"
#include "runtime/Clip.h"

namespace zantalia {

// A safe with five numbers and eight tries. How far one comes was decided by the spin.
class SafeGame : public BonusGame {
public:
    SafeGame();
    void update(const Prize& prize) override;
    void animateIn() override;
    void animateOut() override;

private:
    void onDial(double stageX, double stageY);
    void answer();
    void showDial();
    void say(const FString& title, const FString& text);
    void end();
    Ref<RoomSound> sound(const char* file, double volume = 0.7) const;

    std::minstd_rand chance_;
    Ref<runtime::Clip> dial_, door_, rat_, busted_;
    std::vector<Ref<LocaleTextField>> numbers_;
    Ref<LocaleTextField> title_, text_, jackpot_, tries_;
    Ref<runtime::Sprite> safe_, clue_;
    Ref<BigMoney> won_;
    Ref<NumberTweened> counter_;
    std::vector<SafeDigit> digits_;
    std::size_t current_ = 0;
    int triesLeft_ = 0;
    bool fEnabled_ = false;
    Ref<RoomSound> sndThink_, sndWrong_, sndRight_, sndMusic_, sndBusted_;
};

}  // namespace zantalia

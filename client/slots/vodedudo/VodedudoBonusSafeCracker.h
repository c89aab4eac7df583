#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/NumberTweened.h"
#include "client/slots/BigMoney.h"
#include "client/slots/BonusGame.h"
#include "client/slots/vodedudo/SafePlan.h"
#include "client/ui/DialogBase2.h"
#include "client/world/RoomSound.h"
#include "runtime/Clip.h"

namespace zantalia {

// What to do at the safe, before it begins.
class DialogSafeCracker : public DialogMessageBox {
public:
    explicit DialogSafeCracker(double jackpot);
};

// A number of the combination: "-" while it waits, then the last guess and where to look, and a check mark at the end.
class SpriteSafeDigit : public runtime::Sprite {
public:
    SpriteSafeDigit();
    void reset();
    void show(const SafeDigit& digit, bool fClue);
    void showCheck();

private:
    Ref<LocaleTextField> number_;
    Ref<DisplayObject> up_, down_, check_;
};

// Turns to where the pointer is; a tap enters that number. Those that can't be the right one are pale.
class SpriteDial : public runtime::Sprite {
public:
    explicit SpriteDial(runtime::Callback<void(int value)> entered);
    void setTries(int tries);
    void setRange(int min, int max);
    void setEnabled(bool fEnabled);  // off: it thinks
    void rest() { art_->stop(); }

private:
    int pointedAt() const;
    bool isAllowed(int number) const { return number >= min_ && number <= max_; }
    void follow();
    void showNumbers();

    runtime::Callback<void(int)> entered_;
    Ref<runtime::Clip> art_;
    Ref<LocaleTextField> tries_;
    Ref<RoomSound> click_;
    int position_ = 0, min_ = 0, max_ = 9;
    bool fEnabled_ = false;
};

// A safe with five numbers and eight tries. How far one comes was decided by the spin.
class VodedudoBonusSafeCracker : public BonusGame {
public:
    VodedudoBonusSafeCracker();
    void update(const Prize& prize) override;
    void animateIn() override;
    void animateOut() override;

private:
    void begin();
    void onEntered(int value);
    void answer();
    void onCracked();
    void dropWinnings();
    void end();
    void open();
    void say(const FString& title, const FString& text, std::optional<std::uint32_t> color = {});
    Ref<runtime::Clip> addClip(const char* art, runtime::Point at);

    Ref<runtime::Sprite> safe_, play_, hint_, night_;  // what one plays with lies in `play_`
    Ref<runtime::Clip> door_, rat_, busted_;
    Ref<SpriteDial> dial_;
    std::vector<Ref<SpriteSafeDigit>> shown_;
    Ref<LocaleTextField> title_, text_, jackpot_;
    Ref<BigMoney> won_;
    Ref<NumberTweened> counter_;
    Ref<DialogSafeCracker> help_;
    std::vector<SafeDigit> digits_;
    std::size_t current_ = 0;
    int triesLeft_ = 0;
    Ref<RoomSound> sndThink_, sndWrong_, sndRight_, sndEarn_, sndMusic_, sndBusted_;
};

}  // namespace zantalia

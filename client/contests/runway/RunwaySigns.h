#pragma once
#include "client/contests/runway/Contest.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/SpriteButton.h"
#include "runtime/Timer.h"

namespace zantalia {

// Seconds that run out. Raises "timer" at the end; before it starts it shows a word.
class Counter : public runtime::Sprite {
public:
    static constexpr char TIMER[] = "timer";
    explicit Counter(const FString& waiting);
    void start(int seconds);

private:
    void showLeft();

    Ref<runtime::DisplayObject> background_;
    Ref<LocaleTextField> text_;
    Ref<runtime::Timer> timer_;
};

// How much of the round is over.
class CatwalkProgressBar : public runtime::Sprite {
public:
    CatwalkProgressBar();
    void update(const Contest& contest);
    double getLastUpdateTime() const { return updated_; }

private:
    Ref<runtime::DisplayObject> background_, fill_;
    Ref<LocaleTextField> text_;
    double updated_ = 0;
};

// Large words that drop in when the room agrees, one at a time.
class Flavor : public runtime::Sprite {
public:
    Flavor();
    bool start(const FString& text);  // false: the last ones came a moment ago

private:
    void shrink();

    Ref<runtime::Container> art_;
    double started_ = -1e9;
};

// Leads to the clothes of the entrant it points at.
class BuyOutfitButton : public SpriteButton {
public:
    BuyOutfitButton(const FString& toolTip, bool fRight, Btncontrol::Function onClick);
};

}  // namespace zantalia

#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The words over the meter of prize tokens, standing on their point: win something, or reach the next level.
class PrizePrompt : public runtime::Sprite {
public:
    enum State { kPrizePromptNever, kPrizePromptMouseOver, kPrizePromptAlways };

    PrizePrompt();

    void show(runtime::Container& parent);
    // Without force, the words about a level stay, and so do those that are always there.
    void hide(bool fForce);
    void update(bool fLevelUp);
    void enable(bool fAlways = false) { m_state = fAlways ? kPrizePromptAlways : kPrizePromptMouseOver; }
    void disable();
    bool isShown() const { return m_fShown; }
    bool isLevelUpPrompt() const { return m_isLevelUpPrompt; }
    State getState() const { return m_state; }
    void setState(State state) { m_state = state; }

protected:
    void tick() override;

private:
    void fadeTo(double alpha);

    Ref<DisplayObject> m_win, m_levelUp;
    Ref<TweenHelper> m_fader;
    State m_state = kPrizePromptMouseOver;
    bool m_isLevelUpPrompt = false, m_fShown = false;
    double m_bobSince;
};

}  // namespace zantalia

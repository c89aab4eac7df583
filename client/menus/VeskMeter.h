#pragma once
#include <array>

#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/VeskBoost.h"
#include "runtime/Clip.h"
#include "runtime/Timer.h"

namespace zantalia {

class PrizePrompt;

// The round meter at the lower left: how near the next prize token (vesk) is, and how many there are. A new token is
// celebrated. Raises "prizeWheel" when it is pressed.
class VeskMeter : public runtime::Sprite {
public:
    static constexpr char PRIZE_WHEEL[] = "prizeWheel";

    VeskMeter();

    // 0 to 1. After the delay it is back at what was true before a celebration.
    void setVeskLevel(double level, double delay = 20000);
    double getVeskLevel() const { return m_level; }
    void setVeskTokens(int tokens, bool fAnimate = true);
    int getVeskTokens() const { return m_numTokens; }
    void setTokensNeededToLevelUp(int tokens);
    void updatePrizePrompt();
    void disablePrizePrompt();
    void enablePrizePrompt(bool fAlways = false);
    void setVeskBoost(const Ref<VeskBoost>& boost);
    const Ref<VeskBoost>& getVeskBoost() const { return m_boost; }
    void removeParticles();

    double width() const override { return 74; }
    double height() const override { return 78; }

private:
    // What moves: the fill, a spinner while it rises, sparks that fly off it.
    void onFrame();
    void rise(double passed);
    bool isCelebrating() const { return m_level == 1 && m_numTokens > m_shownTokens; }
    void celebrate();
    void drawFill();
    void fadeSpinner(double alpha);
    void onSpinnerFaded();
    void updateParticles();
    void onEmptyTimer();
    void onInactive();

    void showTokens();
    void onClick();
    DisplayObject* part(const char* name) const;

    Ref<runtime::Container> m_art;
    Ref<runtime::Sprite> m_fillMask, m_particles, m_button, m_boostSign;
    Ref<LocaleTextField> m_count;
    Ref<runtime::Clip> m_particleEmitter;
    std::array<Ref<runtime::Clip>, 5> m_particlePool;
    std::array<Ref<runtime::Clip>, 2> m_veskAnimations;
    Ref<PrizePrompt> m_prizePrompt;
    Ref<VeskBoost> m_boost;
    Ref<TweenHelper> m_fader;
    Ref<runtime::Timer> m_emptyTimer, m_veskInactivityTimer;

    double m_level = 0, m_displayLevel = 0, m_levelSave = 0;
    double m_lastUpdateTime = 0, m_emitTime = 0;  // no sparks at 0
    std::size_t m_nextParticleIndex = 0;
    int m_numTokens = 0, m_shownTokens = 0, m_tokensNeededToLevelUp = -1;
    bool m_fMoving = false, m_fLevelWaits = false;
};

}  // namespace zantalia

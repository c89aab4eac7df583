#include "client/menus/PrizePrompt.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPromptFade = 500, kBob = 800, kBobHeight = 3;

static Ref<DisplayObject> makeFace(const char* art, const char* top, const char* low) {
    auto face = ArtLibrary::create<Container>(art);
    SpriteHelper::setLocalizedText(face.get(), {{"textTop", top}, {"textLow", low}});
    if (auto field = dynamic_cast<TextField*>(face->childByName("textLow"))) TextHelper::shrinkTextField(*field, 18, 9);
    return face;
}

PrizePrompt::PrizePrompt()
    : m_win(makeFace("PrizePrompt_Win", "shell.prompt.win", "shell.prompt.prizes")),
      m_levelUp(makeFace("PrizePrompt_LevelUp", "shell.prompt.level", "shell.prompt.up")),
      m_bobSince(Clock::now()) {
    setName("prizeprompt");
    setButtonMode(true);
    setMouseChildren(false);
    setAlpha(0);
    addChild(m_win);
}

void PrizePrompt::update(bool fLevelUp) {
    m_isLevelUpPrompt = fLevelUp && int(ShellPlayers::getMe()->level) < ShellSettings::kMaxLevelCap;
    removeChildren();
    addChild(m_isLevelUpPrompt ? m_levelUp : m_win);
    setTicking(m_fShown && !m_isLevelUpPrompt);
}

void PrizePrompt::tick() {
    const double part = std::fmod(Clock::now() - m_bobSince, kBob) / kBob;
    setY(kBobHeight * (1 + std::sin(2 * std::numbers::pi * part)));
}

void PrizePrompt::fadeTo(double alpha) {
    if (m_fader) m_fader->stop(false, true);
    m_fader = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", this->alpha(), alpha, kPromptFade);
    m_fader->start(0, alpha == 0);
}

void PrizePrompt::show(Container& parent) {
    if (m_state == kPrizePromptNever || m_fShown) return;
    m_fShown = true;
    parent.addChild(this);
    fadeTo(1);
    update(m_isLevelUpPrompt);
}

void PrizePrompt::hide(bool fForce) {
    if (!m_fShown || (!fForce && (m_state == kPrizePromptAlways || m_isLevelUpPrompt))) return;
    m_fShown = false;
    setTicking(false);
    fadeTo(0);
}

void PrizePrompt::disable() {
    m_state = kPrizePromptNever;
    hide(true);
}

}  // namespace zantalia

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
    : win_(makeFace("PrizePrompt_Win", "shell.prompt.win", "shell.prompt.prizes")),
      levelUp_(makeFace("PrizePrompt_LevelUp", "shell.prompt.level", "shell.prompt.up")),
      bobSince_(Clock::now()) {
    setName("prizeprompt");
    setButtonMode(true);
    setMouseChildren(false);
    setAlpha(0);
    addChild(win_);
}

void PrizePrompt::update(bool fLevelUp) {
    isLevelUpPrompt_ = fLevelUp && int(ShellPlayers::getMe()->level) < ShellSettings::kMaxLevelCap;
    removeChildren();
    addChild(isLevelUpPrompt_ ? levelUp_ : win_);
    setTicking(fShown_ && !isLevelUpPrompt_);
}

void PrizePrompt::tick() {
    const double part = std::fmod(Clock::now() - bobSince_, kBob) / kBob;
    setY(kBobHeight * (1 + std::sin(2 * std::numbers::pi * part)));
}

void PrizePrompt::fadeTo(double alpha) {
    if (fader_) fader_->stop(false, true);
    fader_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", this->alpha(), alpha, kPromptFade);
    fader_->start(0, alpha == 0);
}

void PrizePrompt::show(Container& parent) {
    if (state_ == kPrizePromptNever || fShown_) return;
    fShown_ = true;
    parent.addChild(this);
    fadeTo(1);
    update(isLevelUpPrompt_);
}

void PrizePrompt::hide(bool fForce) {
    if (!fShown_ || (!fForce && (state_ == kPrizePromptAlways || isLevelUpPrompt_))) return;
    fShown_ = false;
    setTicking(false);
    fadeTo(0);
}

void PrizePrompt::disable() {
    state_ = kPrizePromptNever;
    hide(true);
}

}  // namespace zantalia

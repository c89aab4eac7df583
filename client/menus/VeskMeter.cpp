#include "client/menus/VeskMeter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/menus/PrizePrompt.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr Point kMeterMiddle{37, 37};
static constexpr double kPerMillisecond = 0.0001, kFasterWhenFull = 8;  // a circle in ten seconds
static constexpr double kEmptyTick = 750, kAfterToken = 2000, kSpinnerFade = 1000;
static constexpr double kSparkRadius = 30, kSparkPause = 50, kSparkPauseMore = 200;
static constexpr int kMostSparks = 4;

DisplayObject* VeskMeter::part(const char* name) const { return art_->childByName(name); }

VeskMeter::VeskMeter()
    : art_(ArtLibrary::create<Container>("VeskMeter")),
      fillMask_(make<Sprite>()),
      particles_(make<Sprite>()),
      button_(make<Sprite>()),
      boostSign_(make<Sprite>()),
      count_(make<LocaleTextField>()),
      particleEmitter_(dynamic_cast<Clip*>(part("spinner"))),
      veskAnimations_{ArtLibrary::create<Clip>("VeskFanfare1"), ArtLibrary::create<Clip>("VeskFanfare2")},
      prizePrompt_(make<PrizePrompt>()),
      emptyTimer_(make<Timer>(kEmptyTick, 2, Listener(this, &VeskMeter::onEmptyTimer))),
      veskInactivityTimer_(make<Timer>(kAfterToken, 1, Listener(this, &VeskMeter::onInactive))) {
    setName("veskMeter");
    setMouseEnabled(false);
    art_->setMouseChildren(false);
    art_->setTouchable(false);
    addChild(art_);
    art_->addChild(fillMask_);
    part("fill")->setMask(fillMask_);
    particleEmitter_->setVisible(false);
    particleEmitter_->setAlpha(0);
    art_->addChildAt(particles_, art_->childIndex(particleEmitter_.get()));
    for (Ref<Clip>& spark : particlePool_) {
        spark = ArtLibrary::create<Clip>("VeskParticle");
        spark->setScale(0.75);
    }
    for (const char* hidden : {"tokens", "veskboost", "veskboost_plus"}) part(hidden)->setVisible(false);
    LocaleTextField::replaceTextField(
        dynamic_cast<TextField*>(static_cast<Container*>(part("plate"))->childByName("caption")), LS("shell.vesk"));
    count_->setAutoSize(TextField::AutoSize::Left);
    count_->setMouseEnabled(false);
    addChild(count_);
    boostSign_->setTouchable(false);
    addChild(boostSign_);
    DrawUtils::fillCircle(button_->graphics(), kMeterMiddle.x, kMeterMiddle.y, 34, 0, 0);
    button_->setButtonMode(true);
    addChild(button_);
    button_->listen("click", this, &VeskMeter::onClick);
    button_->listen("rollOver", this, [this] {
        if (numTokens_ > 0) prizePrompt_->show(*this);
    });
    button_->listen("rollOut", this, [this] { prizePrompt_->hide(false); });
    prizePrompt_->setX(kMeterMiddle.x);
    prizePrompt_->listen("click", this, &VeskMeter::onClick);
    fitLetters();
    drawFill();
}

void VeskMeter::fitLetters() {
    const double scale = TextHelper::legible(11) / 11;
    part("plate")->setScale(scale);
    part("plate")->setPosition(kMeterMiddle.x * (1 - scale), height() * (1 - scale));  // it grows upwards
    count_->setDefaultTextFormat(TextHelper::setFormat(19, Klocalefont::BLACK, Colors::Cream));
    showCount();
    setVeskBoost(boost_);
}

void VeskMeter::onClick() {
    prizePrompt_->hide(true);
    dispatchEvent(Event(PRIZE_WHEEL));
}

// --- the fill ---

void VeskMeter::setVeskLevel(double level, double delay) {
    level = std::min(1.0, std::max(0.0, level));  // 0 for what is no number, too
    if (isCelebrating()) {
        levelSave_ = level;  // shown when the celebration is over
        fLevelWaits_ = true;
        return;
    }
    if (level == level_) return;
    if (level > level_) {
        if (particleEmitter_->alpha() < 1) fadeSpinner(1);
        veskInactivityTimer_->setDelay(delay);
        veskInactivityTimer_->reset();
        veskInactivityTimer_->start();
    }
    level_ = level;
    lastUpdateTime_ = Clock::now();
    if (!std::exchange(fMoving_, true)) EnterFrameHelper::addListener({this, &VeskMeter::onFrame});
    levelSave_ = level == 1 ? 0 : level;
}

void VeskMeter::onFrame() {
    const double now = Clock::now(), passed = now - std::exchange(lastUpdateTime_, now);
    updateParticles();
    if (displayLevel_ == level_) {
        if (particleEmitter_->visible()) return;
        removeParticles();
        fMoving_ = false;
        return EnterFrameHelper::removeListener({this, &VeskMeter::onFrame});
    }
    if (displayLevel_ < level_) {
        rise(passed);
    } else {
        displayLevel_ = level_;
    }
    drawFill();
}

void VeskMeter::rise(double passed) {
    const double step = passed * kPerMillisecond * (level_ == 1 ? kFasterWhenFull : 1);
    displayLevel_ = std::min(level_, displayLevel_ + step);
    if (displayLevel_ == 1) celebrate();
}

void VeskMeter::celebrate() {
    emptyTimer_->reset();
    emptyTimer_->start();
    ShellResources::playSound(ShellSettings::kSoundVesk);
    const bool fSpecial = numTokens_ <= 1 || numTokens_ % 5 == 0;
    const Ref<Clip> animation = veskAnimations_[fSpecial ? 1 : 0];
    animation->setPosition(kMeterMiddle.x, kMeterMiddle.y);
    animation->setTouchable(false);
    animation->setFrameScript(animation->totalFrames(), {animation.get(), [clip = animation.get()] {
                                                             clip->stop();
                                                             clip->removeFromParent();
                                                         }});
    addChild(animation);
    animation->gotoAndPlay(1);
}

void VeskMeter::drawFill() {
    constexpr double kRadius = 50, kStep = 0.2;
    Graphics& g = fillMask_->graphics();
    g.clear();
    if (displayLevel_ <= 0) return;
    const double end = displayLevel_ * 2 * std::numbers::pi;
    g.beginFill(0);
    g.moveTo(kMeterMiddle.x, kMeterMiddle.y);
    for (double angle = 0;; angle = std::min(angle + kStep, end)) {
        g.lineTo(kMeterMiddle.x + kRadius * std::sin(angle), kMeterMiddle.y - kRadius * std::cos(angle));
        if (angle >= end) break;
    }
    g.lineTo(kMeterMiddle.x, kMeterMiddle.y);
    g.endFill();
}

// First the new number; then the meter begins anew.
void VeskMeter::onEmptyTimer() {
    if (emptyTimer_->currentCount() == 1) return showTokens();
    if (displayLevel_ != 1) return;
    if (!std::exchange(fLevelWaits_, false)) levelSave_ = 0;
    displayLevel_ = level_ = levelSave_;
    drawFill();
    setVeskTokens(numTokens_);
}

// --- spinner and sparks ---

void VeskMeter::fadeSpinner(double alpha) {
    if (fader_) fader_->stop(false, true);
    if (alpha > 0) {
        particleEmitter_->setVisible(true);
        particleEmitter_->play();
    }
    fader_ = make<TweenHelper>(
        Ref<DisplayObject>(particleEmitter_), "alpha", particleEmitter_->alpha(), alpha, kSpinnerFade);
    fader_->start(0, false, {this, &VeskMeter::onSpinnerFaded});
}

void VeskMeter::onSpinnerFaded() {
    if (particleEmitter_->alpha() < 0.2) {
        particleEmitter_->setVisible(false);
        particleEmitter_->stop();
    } else {
        emitTime_ = Clock::now();
    }
}

void VeskMeter::onInactive() {
    if (levelSave_ != level_) setVeskLevel(levelSave_);
    emitTime_ = 0;
    fadeSpinner(0);
}

void VeskMeter::updateParticles() {
    for (const Ref<Clip>& spark : particlePool_) {
        if (spark->parent() && spark->currentFrame() == spark->totalFrames()) spark->removeFromParent();
    }
    if (emitTime_ == 0 || Clock::now() < emitTime_ || particles_->numChildren() >= kMostSparks) return;
    const double pi = std::numbers::pi;
    const double turn = double(particleEmitter_->currentFrame()) / particleEmitter_->totalFrames();
    const double angle = turn * 2 * pi - pi / 2 - (0.5 + 2 * Chance::part()) * pi / 16;
    const Ref<Clip> spark = particlePool_[nextParticleIndex_];
    nextParticleIndex_ = (nextParticleIndex_ + 1) % particlePool_.size();
    spark->setPosition(
        kMeterMiddle.x + kSparkRadius * std::cos(angle), kMeterMiddle.y + kSparkRadius * std::sin(angle));
    particles_->addChild(spark);
    spark->gotoAndPlay(1);
    emitTime_ = Clock::now() + kSparkPause + kSparkPauseMore * Chance::part();
}

void VeskMeter::removeParticles() { particles_->removeChildren(); }

// --- tokens ---

void VeskMeter::setVeskTokens(int tokens, bool fAnimate) {
    if (fAnimate && tokens > numTokens_) {
        numTokens_ = tokens;
        if (level_ == 1) return;
        const double before = level_;
        setVeskLevel(1, kAfterToken);
        levelSave_ = before;
        return;
    }
    if (isCelebrating() && tokens == numTokens_) return;  // told twice
    numTokens_ = tokens;
    showTokens();
    updatePrizePrompt();
    if (tokens == 0 || prizePrompt_->isShown()) return;
    const bool fAlways = prizePrompt_->getState() == PrizePrompt::kPrizePromptAlways;
    if (fAlways || prizePrompt_->isLevelUpPrompt()) prizePrompt_->show(*this);
}

void VeskMeter::showTokens() {
    shownTokens_ = numTokens_;
    showCount();
}

void VeskMeter::showCount() {
    count_->setText(FS(std::to_string(shownTokens_)));
    count_->setPosition(kMeterMiddle.x - count_->width() / 2, kMeterMiddle.y - count_->height() / 2);
}

void VeskMeter::setTokensNeededToLevelUp(int tokens) {
    tokensNeededToLevelUp_ = tokens;
    updatePrizePrompt();
}

void VeskMeter::updatePrizePrompt() {
    if (tokensNeededToLevelUp_ >= 0) prizePrompt_->update(numTokens_ >= tokensNeededToLevelUp_);
}

void VeskMeter::enablePrizePrompt(bool fAlways) {
    prizePrompt_->enable(fAlways);
    setVeskTokens(numTokens_);
}
void VeskMeter::disablePrizePrompt() { prizePrompt_->disable(); }

// --- boost ---

void VeskMeter::setVeskBoost(const Ref<VeskBoost>& boost) {
    if (boost) boost_ = boost;
    const int total = boost_ ? boost_->total : 0;
    boostSign_->removeChildren();
    boostSign_->graphics().clear();
    if (total <= 0) return;
    constexpr double kHeight = 20, kMargin = 7;
    auto words = boostSign_->addChild(TextHelper::buildDialogText(
        FS("+" + LS("shell.veskboost", total).toString()), TextHelper::setFormat(12, Klocalefont::BLACK, Colors::Ink)));
    const double width = words->width() + 2 * kMargin;
    words->setPosition(kMargin, (kHeight - words->height()) / 2);
    DrawUtils::fillRoundRect(boostSign_->graphics(), 0, 0, width, kHeight, Colors::Teal, kHeight);
    boostSign_->setPosition(kMeterMiddle.x + 12, kMeterMiddle.y - 46);
}

}  // namespace zantalia

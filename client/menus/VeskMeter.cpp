#include "client/menus/VeskMeter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/localization/LocaleTextField.h"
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

DisplayObject* VeskMeter::part(const char* name) const { return m_art->childByName(name); }

VeskMeter::VeskMeter()
    : m_art(ArtLibrary::create<Container>("VeskMeter")),
      m_fillMask(make<Sprite>()),
      m_particles(make<Sprite>()),
      m_button(make<Sprite>()),
      m_boostSign(make<Sprite>()),
      m_count(make<LocaleTextField>()),
      m_particleEmitter(dynamic_cast<Clip*>(part("spinner"))),
      m_veskAnimations{ArtLibrary::create<Clip>("VeskFanfare1"), ArtLibrary::create<Clip>("VeskFanfare2")},
      m_prizePrompt(make<PrizePrompt>()),
      m_emptyTimer(make<Timer>(kEmptyTick, 2, Listener(this, &VeskMeter::onEmptyTimer))),
      m_veskInactivityTimer(make<Timer>(kAfterToken, 1, Listener(this, &VeskMeter::onInactive))) {
    setName("veskMeter");
    setMouseEnabled(false);
    m_art->setMouseChildren(false);
    m_art->setTouchable(false);
    addChild(m_art);
    m_art->addChild(m_fillMask);
    part("fill")->setMask(m_fillMask);
    m_particleEmitter->setVisible(false);
    m_particleEmitter->setAlpha(0);
    m_art->addChildAt(m_particles, m_art->childIndex(m_particleEmitter.get()));
    for (Ref<Clip>& spark : m_particlePool) {
        spark = ArtLibrary::create<Clip>("VeskParticle");
        spark->setScale(0.75);
    }
    for (const char* hidden : {"tokens", "veskboost", "veskboost_plus"}) part(hidden)->setVisible(false);
    LocaleTextField::replaceTextField(
        dynamic_cast<TextField*>(static_cast<Container*>(part("plate"))->childByName("caption")), LS("shell.vesk"));
    const double scale = TextHelper::legible(11) / 11;
    part("plate")->setScale(scale);
    part("plate")->setPosition(kMeterMiddle.x * (1 - scale), height() * (1 - scale));  // it grows upwards
    m_count->setDefaultTextFormat(TextHelper::setFormat(19, "FFF_LT75Black", Colors::Cream));
    m_count->setAutoSize(TextField::AutoSize::Left);
    m_count->setMouseEnabled(false);
    addChild(m_count);
    m_boostSign->setTouchable(false);
    addChild(m_boostSign);
    DrawUtils::fillCircle(m_button->graphics(), kMeterMiddle.x, kMeterMiddle.y, 34, 0, 0);
    m_button->setButtonMode(true);
    addChild(m_button);
    m_button->listen("click", this, &VeskMeter::onClick);
    m_button->listen("rollOver", this, [this] {
        if (m_numTokens > 0) m_prizePrompt->show(*this);
    });
    m_button->listen("rollOut", this, [this] { m_prizePrompt->hide(false); });
    m_prizePrompt->setX(kMeterMiddle.x);
    m_prizePrompt->listen("click", this, &VeskMeter::onClick);
    showTokens();
    drawFill();
}

void VeskMeter::onClick() {
    m_prizePrompt->hide(true);
    dispatchEvent(Event(PRIZE_WHEEL));
}

// --- the fill ---

void VeskMeter::setVeskLevel(double level, double delay) {
    level = std::min(1.0, std::max(0.0, level));  // 0 for what is no number, too
    if (isCelebrating()) {
        m_levelSave = level;  // shown when the celebration is over
        m_fLevelWaits = true;
        return;
    }
    if (level == m_level) return;
    if (level > m_level) {
        if (m_particleEmitter->alpha() < 1) fadeSpinner(1);
        m_veskInactivityTimer->setDelay(delay);
        m_veskInactivityTimer->reset();
        m_veskInactivityTimer->start();
    }
    m_level = level;
    m_lastUpdateTime = Clock::now();
    if (!std::exchange(m_fMoving, true)) EnterFrameHelper::addListener({this, &VeskMeter::onFrame});
    m_levelSave = level == 1 ? 0 : level;
}

void VeskMeter::onFrame() {
    const double now = Clock::now(), passed = now - std::exchange(m_lastUpdateTime, now);
    updateParticles();
    if (m_displayLevel == m_level) {
        if (m_particleEmitter->visible()) return;
        removeParticles();
        m_fMoving = false;
        return EnterFrameHelper::removeListener({this, &VeskMeter::onFrame});
    }
    if (m_displayLevel < m_level) {
        rise(passed);
    } else {
        m_displayLevel = m_level;
    }
    drawFill();
}

void VeskMeter::rise(double passed) {
    const double step = passed * kPerMillisecond * (m_level == 1 ? kFasterWhenFull : 1);
    m_displayLevel = std::min(m_level, m_displayLevel + step);
    if (m_displayLevel == 1) celebrate();
}

void VeskMeter::celebrate() {
    m_emptyTimer->reset();
    m_emptyTimer->start();
    ShellResources::playSound(ShellSettings::kSoundVesk);
    const bool fSpecial = m_numTokens <= 1 || m_numTokens % 5 == 0;
    const Ref<Clip> animation = m_veskAnimations[fSpecial ? 1 : 0];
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
    Graphics& g = m_fillMask->graphics();
    g.clear();
    if (m_displayLevel <= 0) return;
    const double end = m_displayLevel * 2 * std::numbers::pi;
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
    if (m_emptyTimer->currentCount() == 1) return showTokens();
    if (m_displayLevel != 1) return;
    if (!std::exchange(m_fLevelWaits, false)) m_levelSave = 0;
    m_displayLevel = m_level = m_levelSave;
    drawFill();
    setVeskTokens(m_numTokens);
}

// --- spinner and sparks ---

void VeskMeter::fadeSpinner(double alpha) {
    if (m_fader) m_fader->stop(false, true);
    if (alpha > 0) {
        m_particleEmitter->setVisible(true);
        m_particleEmitter->play();
    }
    m_fader = make<TweenHelper>(
        Ref<DisplayObject>(m_particleEmitter), "alpha", m_particleEmitter->alpha(), alpha, kSpinnerFade);
    m_fader->start(0, false, {this, &VeskMeter::onSpinnerFaded});
}

void VeskMeter::onSpinnerFaded() {
    if (m_particleEmitter->alpha() < 0.2) {
        m_particleEmitter->setVisible(false);
        m_particleEmitter->stop();
    } else {
        m_emitTime = Clock::now();
    }
}

void VeskMeter::onInactive() {
    if (m_levelSave != m_level) setVeskLevel(m_levelSave);
    m_emitTime = 0;
    fadeSpinner(0);
}

void VeskMeter::updateParticles() {
    for (const Ref<Clip>& spark : m_particlePool) {
        if (spark->parent() && spark->currentFrame() == spark->totalFrames()) spark->removeFromParent();
    }
    if (m_emitTime == 0 || Clock::now() < m_emitTime || m_particles->numChildren() >= kMostSparks) return;
    const double pi = std::numbers::pi;
    const double turn = double(m_particleEmitter->currentFrame()) / m_particleEmitter->totalFrames();
    const double angle = turn * 2 * pi - pi / 2 - (0.5 + 2 * Chance::part()) * pi / 16;
    const Ref<Clip> spark = m_particlePool[m_nextParticleIndex];
    m_nextParticleIndex = (m_nextParticleIndex + 1) % m_particlePool.size();
    spark->setPosition(
        kMeterMiddle.x + kSparkRadius * std::cos(angle), kMeterMiddle.y + kSparkRadius * std::sin(angle));
    m_particles->addChild(spark);
    spark->gotoAndPlay(1);
    m_emitTime = Clock::now() + kSparkPause + kSparkPauseMore * Chance::part();
}

void VeskMeter::removeParticles() { m_particles->removeChildren(); }

// --- tokens ---

void VeskMeter::setVeskTokens(int tokens, bool fAnimate) {
    if (fAnimate && tokens > m_numTokens) {
        m_numTokens = tokens;
        if (m_level == 1) return;
        const double before = m_level;
        setVeskLevel(1, kAfterToken);
        m_levelSave = before;
        return;
    }
    if (isCelebrating() && tokens == m_numTokens) return;  // told twice
    m_numTokens = tokens;
    showTokens();
    updatePrizePrompt();
    if (tokens == 0 || m_prizePrompt->isShown()) return;
    const bool fAlways = m_prizePrompt->getState() == PrizePrompt::kPrizePromptAlways;
    if (fAlways || m_prizePrompt->isLevelUpPrompt()) m_prizePrompt->show(*this);
}

void VeskMeter::showTokens() {
    m_shownTokens = m_numTokens;
    m_count->setText(FS(std::to_string(m_numTokens)));
    m_count->setPosition(kMeterMiddle.x - m_count->width() / 2, kMeterMiddle.y - m_count->height() / 2);
}

void VeskMeter::setTokensNeededToLevelUp(int tokens) {
    m_tokensNeededToLevelUp = tokens;
    updatePrizePrompt();
}

void VeskMeter::updatePrizePrompt() {
    if (m_tokensNeededToLevelUp >= 0) m_prizePrompt->update(m_numTokens >= m_tokensNeededToLevelUp);
}

void VeskMeter::enablePrizePrompt(bool fAlways) {
    m_prizePrompt->enable(fAlways);
    setVeskTokens(m_numTokens);
}
void VeskMeter::disablePrizePrompt() { m_prizePrompt->disable(); }

// --- boost ---

void VeskMeter::setVeskBoost(const Ref<VeskBoost>& boost) {
    if (boost) m_boost = boost;
    const int total = m_boost ? m_boost->total : 0;
    m_boostSign->removeChildren();
    m_boostSign->graphics().clear();
    if (total <= 0) return;
    constexpr double kHeight = 20, kMargin = 7;
    auto words = m_boostSign->addChild(TextHelper::buildDialogText(
        FS("+" + LS("shell.veskboost", total).toString()), TextHelper::setFormat(12, "FFF_LT75Black", Colors::Ink)));
    const double width = words->width() + 2 * kMargin;
    words->setPosition(kMargin, (kHeight - words->height()) / 2);
    DrawUtils::fillRoundRect(m_boostSign->graphics(), 0, 0, width, kHeight, Colors::Teal, kHeight);
    m_boostSign->setPosition(kMeterMiddle.x + 12, kMeterMiddle.y - 46);
}

}  // namespace zantalia

#include "client/menus/VeskMeter.h"

#include <algorithm>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr Point kMiddle{37, 37};
static constexpr double kPerMillisecond = 0.0001, kWhenWon = 8;  // a circle in ten seconds, or faster
static constexpr double kEmptyTick = 750;

VeskMeter::VeskMeter()
    : art_(as<Container>(ArtLibrary::create("VeskMeter"))),
      fillMask_(make<Sprite>()),
      count_(make<LocaleTextField>()),
      emptyTimer_(make<Timer>(kEmptyTick, 2, Listener(this, &VeskMeter::afterFull))) {
    setName("veskMeter");
    setButtonMode(true);
    setMouseChildren(false);
    addChild(art_);
    art_->addChild(fillMask_);
    if (DisplayObject* fill = art_->childByName("fill")) fill->setMask(fillMask_);
    spinner_ = Ref<Clip>(dynamic_cast<Clip*>(art_->childByName("spinner")));
    if (spinner_) spinner_->setVisible(false);
    for (const char* hidden : {"tokens", "veskboost", "veskboost_plus"}) {
        if (DisplayObject* field = art_->childByName(hidden)) field->setVisible(false);
    }
    count_->setDefaultTextFormat(TextHelper::setFormat(19, "FFF_LT75Black", 0xFFFFFF));
    count_->setAutoSize(TextField::AutoSize::Left);
    addChild(count_);
    addEventListener("click", {this, [this] {
                                   state_ = state_ == Never ? Never : PointerOver;
                                   dispatchEvent(Event(PRIZE_WHEEL));
                               }});
    addEventListener("rollOver", {this, [this] {
                                      fOver_ = true;
                                      updatePrompt();
                                  }});
    addEventListener("rollOut", {this, [this] {
                                     fOver_ = false;
                                     updatePrompt();
                                 }});
    showTokens();
    drawFill();
}

// --- fill ---

void VeskMeter::setVeskLevel(double level) {
    level = std::clamp(level, 0.0, 1.0);
    if (level_ == 1 && emptyTimer_->isRunning()) {
        saved_ = level;  // shown when the celebration is over
        return;
    }
    if (level == level_) return;
    if (level > level_ && spinner_) {
        spinner_->setVisible(true);
        spinner_->play();
    }
    level_ = level;
    saved_ = level == 1 ? 0 : level;
    last_ = Clock::now();
    setTicking(true);
}

void VeskMeter::tick() {
    const double passed = Clock::now() - std::exchange(last_, Clock::now());
    if (shown_ < level_) {
        shown_ = std::min(level_, shown_ + passed * kPerMillisecond * (level_ == 1 ? kWhenWon : 1));
        if (shown_ == 1) celebrate();
    } else {
        shown_ = level_;
    }
    drawFill();
    if (shown_ != level_) return;
    setTicking(false);
    if (spinner_) {
        spinner_->stop();
        spinner_->setVisible(false);
    }
}

void VeskMeter::drawFill() {
    Graphics& g = fillMask_->graphics();
    g.clear();
    if (shown_ <= 0) return;
    constexpr double kRadius = 50;
    const double end = shown_ * 2 * std::numbers::pi;
    g.beginFill(0);
    g.moveTo(kMiddle.x, kMiddle.y);
    for (double angle = 0;; angle = std::min(angle + 0.2, end)) {
        g.lineTo(kMiddle.x + kRadius * std::sin(angle), kMiddle.y - kRadius * std::cos(angle));
        if (angle >= end) break;
    }
    g.lineTo(kMiddle.x, kMiddle.y);
    g.endFill();
}

// --- tokens ---

void VeskMeter::setVeskTokens(int tokens, bool fAnimate) {
    if (fAnimate && tokens > tokens_) {
        const double before = level_ < 1 ? level_ : saved_;
        tokens_ = tokens;
        setVeskLevel(1);
        saved_ = before;
        return;
    }
    tokens_ = tokens;
    showTokens();
    updatePrompt();
}

void VeskMeter::showTokens() {
    count_->setText(FS(std::to_string(tokens_)));
    count_->setPosition(kMiddle.x - count_->width() / 2, kMiddle.y - count_->height() / 2);
}

void VeskMeter::celebrate() {
    emptyTimer_->reset();
    emptyTimer_->start();
    ShellResources::playSound(ShellSettings::kSoundVesk);
    if (fanfare_) fanfare_->removeFromParent();
    fanfare_ = ArtLibrary::create<Clip>(tokens_ <= 1 || tokens_ % 5 == 0 ? "VeskFanfare2" : "VeskFanfare1");
    fanfare_->setPosition(-12, -9);
    fanfare_->gotoAndPlay(1);
    addChild(fanfare_);
}

// First the new number, then the meter begins anew.
void VeskMeter::afterFull() {
    if (emptyTimer_->currentCount() == 1) return showTokens();
    if (fanfare_) fanfare_->removeFromParent();
    fanfare_.reset();
    emptyTimer_->reset();
    level_ = shown_ = saved_;
    drawFill();
    updatePrompt();
}

// --- words over it ---

bool VeskMeter::canLevelUp() const {
    return needed_ >= 0 && tokens_ >= needed_ && int(ShellPlayers::getMe()->level) < ShellSettings::kMaxLevelCap;
}

void VeskMeter::setTokensNeededToLevelUp(int tokens) {
    needed_ = tokens;
    updatePrompt();
}

void VeskMeter::updatePrompt() {
    if (prompt_) prompt_->removeFromParent();
    prompt_.reset();
    if (state_ == Never || tokens_ <= 0) return;
    if (state_ == PointerOver && !fOver_ && !canLevelUp()) return;
    prompt_ = addChild(ArtLibrary::create(canLevelUp() ? "PrizePrompt_LevelUp" : "PrizePrompt_Win"));
    prompt_->setPosition(kMiddle.x + 2, -2);
}

void VeskMeter::enablePrizePrompt(bool fAlways) {
    state_ = fAlways ? Always : PointerOver;
    updatePrompt();
}

void VeskMeter::disablePrizePrompt() {
    state_ = Never;
    updatePrompt();
}

void VeskMeter::setVeskBoost(const Ref<VeskBoost>& boost) {
    if (boost) boost_ = boost;
    const int total = boost_ ? boost_->getTotal() : 0;
    for (const char* name : {"veskboost", "veskboost_plus"}) {
        if (DisplayObject* field = art_->childByName(name)) field->setVisible(total > 0);
    }
    if (auto field = dynamic_cast<TextField*>(art_->childByName("veskboost"))) {
        field->setText(LS("shell.veskboost", total).toString());
    }
}

}  // namespace zantalia

#include "client/contests/runway/RunwaySigns.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/Tweener.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "runtime/Clock.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

// --- the countdown ---

static constexpr double kCounterWidth = 74;

Counter::Counter(const FString& waiting) : background_(addChild(ArtLibrary::create("timer_bg"))) {
    setTouchable(false);
    text_ = addChild(TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 15.5, .color = Colors::White}, waiting, kCounterWidth));
    text_->setY(11);
    setMeant(*text_, Meant::Outside);  // on the flaps
    timer_ = make<Timer>(1000, 0, Listener(this, &Counter::showLeft));
    timer_->listen("timerComplete", this, [this] { dispatchEvent(Event(TIMER)); });
}

void Counter::start(int seconds) {
    timer_->reset();
    timer_->setRepeatCount(seconds);
    timer_->start();
    text_->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 32, .color = Colors::White, .italic = true, .align = TextAlign::Center});
    text_->setY(0);
    showLeft();
}

void Counter::showLeft() {
    const int left = timer_->repeatCount() - timer_->currentCount();
    text_->setText((left < 10 ? "0" : "") + std::to_string(left));
}

// --- the round ---

CatwalkProgressBar::CatwalkProgressBar()
    : background_(addChild(ArtLibrary::create("ProgBar_BG"))), fill_(addChild(ArtLibrary::create("ProgBar_fill"))) {
    setTouchable(false);
    fill_->setPosition(2.5, 3);
    text_ = addChild(TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 15.5, .color = Colors::White}, FString::Empty, background_->width()));
    text_->setY(0);
    text_->setFilters({Filter::glow(Colors::Ink, 1, 3, 3, 6)});  // below it the bar fills with gold
    setMeant(*text_, Meant::Outside);
}

void CatwalkProgressBar::update(const Contest& contest) {
    const int length = contest.getTimePerRound();
    const double part = length > 0 ? 1 - double(contest.getTimeLeftInRound()) / length : 0;
    fill_->setScaleX(std::clamp(part, 0.0, 1.0));
    text_->setText(LS("catwalk.round", contest.getRound()));
    updated_ = Clock::now();
}

// --- the words ---

Flavor::Flavor() : art_(as<Container>(ArtLibrary::create("FlavorText"))) {
    addChild(art_);
    setTouchable(false);
    setMeant(*this, Meant::Far);  // its letters throw shadows, and fall over the show for a second
}

bool Flavor::start(const FString& text) {
    constexpr double kBetween = 5000, kDrop = 200, kHold = 1000, kY = 100;
    if (Clock::now() - started_ < kBetween) return false;
    started_ = Clock::now();
    SpriteHelper::visitAllChildren(art_.get(), [&](DisplayObject* part) {
        if (auto* field = dynamic_cast<TextField*>(part)) TextHelper::setFieldText(field, text.toString(), 0);
    });
    setScale(1);
    setAlpha(1);
    art_->setX(-art_->width() / 2);
    setPosition(0, -art_->height());
    Tweener::mk(nullptr, this, kDrop)
        ->tweenTo("y", kY)
        ->setComplete({this, [this](Tweener&) { Delayer::call(kHold, {this, &Flavor::shrink}); }})
        ->start();
    return true;
}

void Flavor::shrink() {
    constexpr double kShrink = 200;
    Tweener::mk(nullptr, this, kShrink)
        ->tweenTo("scaleX", 0)
        ->tweenTo("scaleY", 0)
        ->tweenTo("y", y() + art_->height() / 2)
        ->setComplete({this, [this](Tweener&) { removeFromParent(); }})
        ->start();
}

// --- the clothes ---

static const Ref<Kbutton>& outfitSkin() {
    static const auto& skin =
        *new Ref<Kbutton>(make<Kbutton>("OutFit_btn_default", "OutFit_btn_mouseOver", "OutFit_btn_mouseOver"));
    return skin;
}

BuyOutfitButton::BuyOutfitButton(const FString& toolTip, bool fRight, Btncontrol::Function onClick)
    : SpriteButton(outfitSkin(), std::move(onClick)) {
    constexpr double kWide = 10, kHigh = 16, kGap = 4;
    auto arrow = make<Sprite>();
    arrow->graphics().beginFill(Colors::White);
    arrow->graphics().moveTo(0, 0);
    arrow->graphics().lineTo(fRight ? -kWide : kWide, kHigh / 2);
    arrow->graphics().lineTo(0, kHigh);
    arrow->graphics().endFill();
    arrow->setPosition(fRight ? -kGap : width() + kGap, (height() - kHigh) / 2);
    ToolTip::addTooltipToObject(this, toolTip, ToolTip::kAlignBotCenter);
    addChild(arrow);
}

}  // namespace zantalia

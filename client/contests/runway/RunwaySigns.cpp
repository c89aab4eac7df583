#include "client/contests/runway/RunwaySigns.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/Delayer.h"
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

Counter::Counter(const FString& waiting) : m_background(addChild(ArtLibrary::create("timer_bg"))) {
    setTouchable(false);
    m_text = addChild(TextHelper::buildCenteredLabel(
        {.font = "FFF_LT65Bold", .size = 15.5, .color = Colors::White}, waiting, kCounterWidth));
    m_text->setY(11);
    setMeant(*m_text, Meant::Outside);  // on the flaps
    m_timer = make<Timer>(1000, 0, Listener(this, &Counter::showLeft));
    m_timer->listen("timerComplete", this, [this] { dispatchEvent(Event(TIMER)); });
}

void Counter::start(int seconds) {
    m_timer->reset();
    m_timer->setRepeatCount(seconds);
    m_timer->start();
    m_text->setDefaultTextFormat(
        {.font = "FFF_LT65Bold", .size = 32, .color = Colors::White, .italic = true, .align = TextAlign::Center});
    m_text->setY(0);
    showLeft();
}

void Counter::showLeft() {
    const int left = m_timer->repeatCount() - m_timer->currentCount();
    m_text->setText((left < 10 ? "0" : "") + std::to_string(left));
}

// --- the round ---

CatwalkProgressBar::CatwalkProgressBar()
    : m_background(addChild(ArtLibrary::create("ProgBar_BG"))), m_fill(addChild(ArtLibrary::create("ProgBar_fill"))) {
    setTouchable(false);
    m_fill->setPosition(2.5, 3);
    m_text = addChild(TextHelper::buildCenteredLabel(
        {.font = "FFF_LT65Bold", .size = 15.5, .color = Colors::White}, FString::Empty, m_background->width()));
    m_text->setY(0);
    m_text->setFilters({Filter::glow(Colors::Ink, 1, 3, 3, 6)});  // below it the bar fills with gold
    setMeant(*m_text, Meant::Outside);
}

void CatwalkProgressBar::update(const Contest& contest) {
    const int length = contest.getTimePerRound();
    const double part = length > 0 ? 1 - double(contest.getTimeLeftInRound()) / length : 0;
    m_fill->setScaleX(std::clamp(part, 0.0, 1.0));
    m_text->setText(LS("catwalk.round", contest.getRound()));
    m_updated = Clock::now();
}

// --- the words ---

Flavor::Flavor() : m_art(as<Container>(ArtLibrary::create("FlavorText"))) {
    addChild(m_art);
    setTouchable(false);
}

bool Flavor::start(const FString& text) {
    constexpr double kBetween = 5000, kDrop = 200, kHold = 1000, kY = 100;
    if (Clock::now() - m_started < kBetween) return false;
    m_started = Clock::now();
    SpriteHelper::visitAllChildren(m_art.get(), [&](DisplayObject* part) {
        if (auto* field = dynamic_cast<TextField*>(part)) TextHelper::setFieldText(field, text.toString(), 0);
    });
    setScale(1);
    setAlpha(1);
    m_art->setX(-m_art->width() / 2);
    setPosition(0, -m_art->height());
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
        ->tweenTo("y", y() + m_art->height() / 2)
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

#include "client/videopoker/Minigame.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/time/Delayer.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/TextHelper.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;
using runtime::DisplayObject;
using runtime::make;

static constexpr double kWidth = VideoPokerAssets::kWidth, kWhole = 500;
static constexpr runtime::Point kDish{635, 55};

// `step` gets the milliseconds since the start, as long as the thing lives.
static void moveFor(DisplayObject* thing, double duration, const std::function<void(double t)>& step,
                    const std::function<void()>& end = {}) {
    const auto ended = [step, end](double t) {
        step(t);
        if (end) end();
    };
    make<ValueTween>(ValueTween::Function(thing, [step](double t) { step(t); }), ValueTween::Function(thing, ended), 0,
                     duration, duration)
        ->setEasing(&Easing::linear);
}

static void popIn(DisplayObject* thing, double duration) {
    static const EasingFunction backOut = Easing::out(&Easing::backIn);
    moveFor(thing, duration, [thing, duration](double t) { thing->setScale(backOut(t, 0, 1, duration)); });
}

Minigame::Minigame(Ref<SpritePuppy> puppy, bool isPlayingWithCoins)
    : puppy_(std::move(puppy)), spriteWon_(make<SpriteChipsWon>(isPlayingWithCoins)) {}

void Minigame::start(std::vector<int> chipsPerClick, Done onComplete, Won onWonChips) {
    constexpr double kBeforeWords = 2500;
    stop();
    chipsPerClick_ = std::move(chipsPerClick);
    onComplete_ = std::move(onComplete);
    onWonChips_ = std::move(onWonChips);
    addLogo();
    addTreats();
    Delayer::call(kBeforeWords, {spriteLogo_, [this] { addInstructions(); }});
}

void Minigame::stop() {
    removeChildren();
    treats_.clear();
    hearts_.clear();
    spriteLogo_ = spriteInstructions_ = nullptr;
    onComplete_ = {};
}

void Minigame::addLogo() {
    spriteLogo_ = addChild(make<runtime::Sprite>());
    const auto lamps = spriteLogo_->addChild(ArtLibrary::create<runtime::Clip>("MC_Bonusgame_Logo"));
    lamps->setPosition(-200, -56);
    ClipHelper::playRealtime(lamps.get(), 1, lamps->totalFrames(), 24, {}, nullptr, true);
    spriteLogo_->setPosition(kWidth / 2, 65);
    spriteLogo_->setTouchable(false);
    popIn(spriteLogo_.get(), kWhole);
}

void Minigame::addTreats() {
    constexpr int kTreats = 7, kFirstRow = 4;
    constexpr double kFirst = 1400, kApart = 200, kPop = 300;
    std::vector<double> delays;
    for (int i = 0; i < kTreats; ++i) delays.push_back(kFirst + kApart * i);
    Chance::shuffle(delays, Chance::series());
    for (int i = 0; i < kTreats; ++i) {
        const auto treat = addChild(make<runtime::Sprite>());
        treat->graphics().beginFill(0, 0);  // a finger needn't hit the bone itself
        treat->graphics().drawRect(-40, -30, 80, 60);
        treat->graphics().endFill();
        treat->addChild(ArtLibrary::create("MC_Bonus_" + std::to_string(i + 1)));
        treat->setMouseChildren(false);
        treat->setName("treat" + std::to_string(i + 1));
        treat->setPosition(
            kWidth / 2 + (i < kFirstRow ? -225 + 150 * i : -165 + 150 * (i - kFirstRow)), i < kFirstRow ? 150 : 215);
        treat->setScale(0);
        treat->setButtonMode(true);
        FilterHelper::setFiltersFor(treat, {runtime::Filter::dropShadow(3, 60, Colors::Black, 0.5, 5, 5)});
        treat->listen("click", this, [this, treat = treat.get()] { pick(Ref<DisplayObject>(treat)); });
        treats_.push_back(treat);
        Delayer::call(delays[std::size_t(i)], {treat, [treat = treat.get()] { popIn(treat, kPop); }});
    }
}

void Minigame::addInstructions() {
    constexpr double kTextWidth = 340, kMargin = 8, kBelow = 200, kTop = 250;
    const auto words = make<LocaleTextField>();
    words->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 15, .color = Colors::White, .align = runtime::TextAlign::Center});
    words->setWordWrap(true);
    words->setWidth(kTextWidth);
    words->setAutoSize(runtime::TextField::AutoSize::Center);
    words->setText(LS("vpoker.bonus.puppy"));
    words->setPosition(kMargin, kMargin);
    spriteInstructions_ = addChild(make<runtime::Sprite>());
    spriteInstructions_->graphics().beginFill(Colors::Black, 0.6);
    spriteInstructions_->graphics().drawRoundRect(
        0, 0, kTextWidth + 2 * kMargin, words->height() + 2 * kMargin, 12, 12);
    spriteInstructions_->graphics().endFill();
    spriteInstructions_->addChild(words);
    spriteInstructions_->setX((kWidth - kTextWidth) / 2 - kMargin);
    spriteInstructions_->setTouchable(false);
    moveFor(spriteInstructions_.get(), kWhole, [box = spriteInstructions_.get()](double t) {
        box->setY(Easing::sineInOut(t, kTop + kBelow, -kBelow, kWhole));
    });
}

void Minigame::pick(const Ref<DisplayObject>& treat) {
    constexpr double kAbove = 10, kShown = 600;
    if (!onComplete_) return;
    VideoPokerAssets::playSound("PickTreat", this);
    if (chipsPerClick_.empty()) return end(treat);
    const int chips = chipsPerClick_.front();
    chipsPerClick_.erase(chipsPerClick_.begin());
    spriteWon_->setAmountWon(chips);
    spriteWon_->setPosition(treat->x(), treat->y() - kAbove);
    addChild(spriteWon_);
    spriteWon_->animateIn();
    onWonChips_(chips);
    puppy_->reactToTreat(true);
    addHeart();
    Delayer::call(kShown, {this, [this, treat] {
                               spriteWon_->animateOut();
                               if (treat->parent()) throwIntoDish(treat);
                           }});
}

void Minigame::throwIntoDish(const Ref<DisplayObject>& treat) {
    constexpr double kFlight = 600, kGravity = 0.0025, kSmall = 0.33, kFade = 330;
    const double x = treat->x(), y = treat->y(), up = (kDish.y - y) / kFlight - kGravity * kFlight;
    const auto fly = [treat = treat.get(), x, y, up](double t) {
        const double part = t / kFlight;
        treat->setPosition(x + (kDish.x - x) * part, y + up * t + kGravity * t * t);
        treat->setScale(1 + (kSmall - 1) * part);
        treat->setRotation(360 * part);
    };
    moveFor(treat.get(), kFlight, fly, [this, treat = treat.get()] {
        moveFor(treat, kFade, [treat](double t) { treat->setAlpha(1 - t / kFade); }, [this, treat] { landed(treat); });
    });
}

// Should it get all that lies there, the game is over as well.
void Minigame::landed(DisplayObject* treat) {
    VideoPokerAssets::playSound("TreatInDish", this);
    treat->setVisible(false);
    std::erase_if(treats_, [treat](const auto& other) { return other.get() == treat; });
    if (treats_.empty() && onComplete_) end(nullptr);
}

void Minigame::end(const Ref<DisplayObject>& lastTreat) {
    constexpr double kBeforeSound = 300, kBeforeExit = 1000, kTumble = 1000;
    std::exchange(onComplete_, {})();
    if (!spriteLogo_) return;
    moveFor(spriteLogo_.get(), kWhole, [logo = spriteLogo_.get()](double t) { logo->setScale(1 - t / kWhole); });
    if (spriteInstructions_) {
        const auto sink = [box = spriteInstructions_.get(), y = spriteInstructions_->y()](double t) {
            box->setY(Easing::sineInOut(t, y, 400 - y, kWhole));
            box->setAlpha(1 - t / kWhole);
        };
        moveFor(spriteInstructions_.get(), kWhole, sink);
    }
    for (const auto& things : {treats_, hearts_}) {
        for (const auto& thing : things) {
            if (thing != lastTreat) thing->removeFromParent();
        }
    }
    if (lastTreat) {
        const double x = lastTreat->x(), y = lastTreat->y(), aside = Chance::between(-0.4, 0.4);
        const auto tumble = [treat = lastTreat.get(), x, y, aside](double t) {
            treat->setPosition(x + aside * t, y - 0.8 * t + 0.00125 * t * t);
            treat->setRotation(360 * t / kTumble);
        };
        lastTreat->setTouchable(false);
        moveFor(lastTreat.get(), kTumble, tumble, [treat = lastTreat.get()] { treat->removeFromParent(); });
    }
    puppy_->reactToTreat(false);
    Delayer::call(kBeforeSound, {this, [this] { VideoPokerAssets::playSound("Disappointed", this); }});
    Delayer::call(kBeforeExit, {this, [this] { puppy_->exit(kWidth + 50); }});
}

// The heart rises from the bowl and leans along its way.
void Minigame::addHeart() {
    constexpr double kBonusHeartX = kWidth - 60, kBonusHeartY = 60;
    constexpr double kSize = 60, kScale = 0.33, kRise = 0.01, kTop = -20, kFadeIn = 330, kDegrees = 57.29578;
    const auto heart = addChild(make<runtime::Sprite>());
    const auto suit = heart->addChild(ArtLibrary::create("MC_Suit_Heart"));
    suit->setScale(kScale);
    suit->setPosition(-kSize * kScale / 2, -kSize * kScale / 2);
    heart->setTouchable(false);
    hearts_.push_back(heart);
    const double x = kBonusHeartX + 20 * Chance::part(), y = kBonusHeartY, wide = 5 + 10 * Chance::part(),
                 speed = 0.0005 + 0.001 * Chance::part();
    const auto rise = [heart = heart.get(), x, y, wide, speed](double t) {
        const double dx = wide * std::sin(t * speed), dy = -kRise * t;
        heart->setAlpha(std::min(1.0, 0.1 + t / kFadeIn));
        heart->setPosition(x + dx, y + dy);
        heart->setRotation(t > 0 ? std::atan2(dy, dx) * kDegrees + 90 : 0);
    };
    moveFor(heart.get(), (y - kTop) / kRise, rise, [heart = heart.get()] { heart->removeFromParent(); });
}

}  // namespace zantalia

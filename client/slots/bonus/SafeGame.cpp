#include "client/slots/bonus/SafeGame.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTries = 8;
static constexpr Point kDialCentre{103.8, 106.1};
static constexpr const char* kDialNames[] = {"zero", "one", "two",   "three", "four",
                                             "five", "six", "seven", "eight", "nine"};

SafeGame::SafeGame() : chance_(std::random_device{}()) {
    const auto label = [&](double size, std::uint32_t color) {
        return TextHelper::buildDialogText(FS(""), TextHelper::setFormat(size, "FFF_LT65Bold", color));
    };
    rat_ = addChild(ArtLibrary::create<Clip>("JJ_Safe_Rat"));
    rat_->setPosition(kWidth - 185, kHeight - 165);
    safe_ = addChild(make<Sprite>());
    safe_->setPosition((kWidth - 430) / 2, (kHeight - 480) / 2);
    auto background = safe_->addChild(ArtLibrary::create("JJ_Safe_Background"));
    const auto place = [&](const char* name) {
        const DisplayObject* box = SpriteHelper::getByName(background.get(), name);
        return box ? box->bounds(safe_.get()) : Rect{};
    };
    door_ = safe_->addChild(ArtLibrary::create<Clip>("JJ_Safe_Door"));
    door_->setPosition(place("door").x, place("door").y);
    dial_ = safe_->addChild(ArtLibrary::create<Clip>("JJ_Safe_Btn_Guess_Default"));
    dial_->setName("dial");
    dial_->setPosition(place("dial").x, place("dial").y);
    dial_->setButtonMode(true);
    dial_->addEventListener("click", {this, [this](MouseEvent& event) { onDial(event.stageX(), event.stageY()); }});
    const Rect row = place("digits");
    for (int i = 0; i < 5; ++i) {
        numbers_.push_back(safe_->addChild(label(28, 0xFAD225)));
        numbers_.back()->setPosition(row.x + 15 + i * 46.2, row.y + 4);
    }
    title_ = safe_->addChild(label(22, Colors::White));
    text_ = safe_->addChild(label(16, Colors::White));
    jackpot_ = safe_->addChild(label(24, 0xFAD225));
    title_->setY(place("title").y);
    text_->setY(place("text").y);
    jackpot_->setY(place("jackpot").y);
    tries_ = dial_->addChild(label(36, 0x9B6221));
    tries_->setTouchable(false);
    busted_ = ArtLibrary::create<Clip>("JJ_Safe_Busted");
    busted_->setPosition((kWidth - 400) / 2, 110);
    won_ = make<BigMoney>(kWidth);
    counter_ = make<NumberTweened>(
        0, NumberTweened::Function(this, [this](double value) { won_->setAmount(std::floor(value)); }));
    sndThink_ = sound("combination_lock_random_movement_05.mp3");
    sndWrong_ = sound("gameshow_buzzer_04.mp3");
    sndRight_ = sound("jj_correct.mp3");
    sndMusic_ = sound("jj_safecracker_music.mp3", 0.5);
    sndBusted_ = sound("game_show_lose_10.mp3");
}

Ref<RoomSound> SafeGame::sound(const char* file, double volume) const {
    const std::string address = std::string("i/world/slotmachine/vodedudo/sounds/") + file;
    return make<RoomSound>(Interface::imagePathOffset() + URLHelper::urlWithVersion(address), -1, volume, true);
}

void SafeGame::say(const FString& title, const FString& text) {
    title_->setText(title);
    text_->setText(text);
    title_->setX(215 - title_->width() / 2);
    text_->setX(215 - text_->width() / 2);
}

void SafeGame::update(const Prize& prize) {
    BonusGame::update(prize);
    triesLeft_ = kTries;
    current_ = 0;
    fEnabled_ = true;
    digits_.clear();
    for (int tries : planSafe(prize.rank, chance_)) digits_.emplace_back(tries, chance_);
    for (const auto& number : numbers_) {
        number->setText(FS("-"));
        number->setTextColor(0xFAD225);
    }
    jackpot_->setText(FS(StringUtils::formatInteger(prize.jackpot)));
    jackpot_->setX(215 - jackpot_->width() / 2);
    door_->gotoAndStop(1);
    rat_->gotoAndStop(1);
    dial_->setVisible(true);
    busted_->removeFromParent();
    won_->removeFromParent();
    showDial();
    say(LS("slotmachine.safe.welcome"), LS("slotmachine.safe.start", kTries));
}

void SafeGame::animateIn() {
    BonusGame::animateIn();
    ClipHelper::play(rat_.get(), "jump in", 24);
    sndMusic_->play(0, RoomSound::kEndless);
}

void SafeGame::animateOut() {
    sndMusic_->stop();
    sndThink_->stop();
    BonusGame::animateOut();
}

// Numbers that can't be the right one are pale; the one that was tried says where to look.
void SafeGame::showDial() {
    const SafeDigit& digit = digits_[std::min(current_, digits_.size() - 1)];
    dial_->gotoAndStop((1 + digit.value) * 3);
    for (int i = 0; i < 10; ++i) {
        if (DisplayObject* number = dial_->childByName(kDialNames[i])) {
            number->setAlpha(!fEnabled_ || (i >= digit.min && i <= digit.max) ? 1 : 0.2);
        }
    }
    dial_->setAlpha(fEnabled_ ? 1 : 0.6);
    tries_->setText(FS(std::to_string(triesLeft_)));
    tries_->setPosition(kDialCentre.x - tries_->width() / 2, kDialCentre.y - tries_->height() / 2);
    if (clue_) clue_->removeFromParent();
    if (!fEnabled_ || current_ >= digits_.size()) return;
    numbers_[current_]->setText(FS(std::to_string(digit.value)));
    numbers_[current_]->setTextColor(Colors::White);
    clue_ = make<Sprite>();
    clue_->addChild(ArtLibrary::create(digit.fHigher ? "JJ_Safe_Btn_Up_Clue" : "JJ_Safe_Btn_Down_Clue"));
    clue_->setPosition(numbers_[current_]->x() - 3, numbers_[current_]->y() + (digit.fHigher ? -14 : 36));
    safe_->addChild(clue_);
}

void SafeGame::onDial(double stageX, double stageY) {
    if (!fEnabled_) return;
    const Point at = dial_->globalToLocal({stageX, stageY});
    const double angle = std::atan2(at.x - kDialCentre.x, kDialCentre.y - at.y) * 180 / std::numbers::pi;
    const int guess = int(std::floor((angle + 360 + 18) / 36)) % 10;
    SafeDigit& digit = digits_[current_];
    if (guess < digit.min || guess > digit.max) return;
    digit.value = guess;
    numbers_[current_]->setText(FS(std::to_string(guess)));
    fEnabled_ = false;
    --triesLeft_;
    showDial();
    sndThink_->play(0, 10);
    say(LS("slotmachine.safe.verifying"), LS("slotmachine.safe.wait"));
    Delayer::call(1500, {this, &SafeGame::answer});
}

void SafeGame::answer() {
    if (!parent()) return;
    sndThink_->stop();
    SafeDigit& digit = digits_[current_];
    if (digit.attempt(digit.value, chance_)) {
        auto check = numbers_[current_];
        check->setTextColor(Colors::Leaf);
        ++current_;
        sndRight_->play();
        ClipHelper::play(rat_.get(), "correct", rat_->labelFrame("correct") + 23);
        say(LS("slotmachine.safe.correct"), current_ == digits_.size()
                                                ? FString(LS("slotmachine.safe.opening"))
                                                : FString(LS("slotmachine.safe.togo", int(digits_.size() - current_))));
    } else {
        sndWrong_->play();
        ClipHelper::play(rat_.get(), "wrong", rat_->labelFrame("wrong") + 23);
        say(LS("slotmachine.safe.error"), LS(digit.fHigher ? "slotmachine.safe.low" : "slotmachine.safe.high"));
    }
    fEnabled_ = triesLeft_ > 0 && current_ < digits_.size();
    showDial();
    if (!fEnabled_) Delayer::call(2000, {this, &SafeGame::end});
}

void SafeGame::end() {
    if (!parent()) return;
    const bool fOpens = prize().rank == 2;
    if (fOpens) {
        dial_->setVisible(false);
        ClipHelper::play(door_.get(), 1, door_->totalFrames(), 1, {door_, [door = door_.get()] { door->stop(); }});
    } else {
        addChild(busted_)->gotoAndPlay(1);
        sndBusted_->play();
        ClipHelper::play(rat_.get(), "busted", rat_->totalFrames());
    }
    won_->setPosition(kWidth / 2, fOpens ? kHeight / 2 : kHeight - 70);
    addChild(won_);
    make<TweenHelper>(won_, "scaleX", 0, fOpens ? 1 : 0.6, 1000, Easing::bounceOut)->start();
    make<TweenHelper>(won_, "scaleY", 0, fOpens ? 1 : 0.6, 1000, Easing::bounceOut)->start();
    counter_->setValue(0);
    counter_->setValue(prize().winnings, fOpens ? 3000 : 1000);
    Delayer::call(fOpens ? 8000 : 4000, {this, [this] { animateOut(); }});
}

}  // namespace zantalia

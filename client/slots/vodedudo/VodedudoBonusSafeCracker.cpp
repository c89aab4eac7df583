#include "client/slots/vodedudo/VodedudoBonusSafeCracker.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldSounds.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr int kJackpotRank = 2;
static constexpr std::uint32_t kGold = 0xFAD225;

static Ref<RoomSound> soundOf(const char* file, double volume = 0.7) {
    const std::string address = std::string("i/world/slotmachine/vodedudo/sounds/") + file;
    return make<RoomSound>(Interface::imagePathOffset() + URLHelper::urlWithVersion(address), -1, volume, true);
}

static Ref<LocaleTextField> labelOf(double size, std::uint32_t color) {
    return TextHelper::buildDialogText(FS(""), TextHelper::setFormat(size, Klocalefont::BOLD, color));
}

// --- what to do ---

static DialogRows helpRows(double jackpot) {
    const Player* me = Pcache::playerMe();
    const bool fCoins = !me || me->isAdult();
    const FString texts[] = {
        LS(fCoins ? "slotmachine.safe.help.1" : "slotmachine.safe.help.1.chips", StringUtils::formatInteger(jackpot)),
        LS("slotmachine.safe.help.2"), LS("slotmachine.safe.help.3", kSafeTries)};
    auto page = make<Sprite>();
    auto logo = ArtLibrary::create("JJ_Safe_Logo");
    Layr::List rows = {logo, 16};
    for (int i = 0; i < 3; ++i) {
        auto row = make<Sprite>();
        auto picture = ArtLibrary::create("JJ_Safe_Help_" + std::to_string(i + 1));
        TextFormat format = Styles::textformatDialogText;
        format.size = 16;
        auto text = TextHelper::buildWrappedText(format, texts[i], 330);
        Layr::listH(Layr::Left, 0, {picture, 20, text}, row.get());
        Layr::alignY(Layr::Center, int(picture->height() / 2), {picture, text});
        rows.insert(rows.end(), {row, 10});
    }
    Layr::listV(Layr::Top, 0, rows, page.get());
    Layr::alignX(Layr::Left, 30, rows);
    logo->setX(100);
    return {Ref<DisplayObject>(page)};
}

DialogSafeCracker::DialogSafeCracker(double jackpot)
    : DialogMessageBox(
          LS("slotmachine.safe.title"), helpRows(jackpot), Dlbs{make<Dlb>(LS("slotmachine.safe.begin"))}, 540, true) {}

// --- a number ---

SpriteSafeDigit::SpriteSafeDigit() {
    number_ = addChild(labelOf(28, kGold));
    up_ = addChild(ArtLibrary::create("JJ_Safe_Btn_Up_Clue"));
    down_ = addChild(ArtLibrary::create("JJ_Safe_Btn_Down_Clue"));
    check_ = addChild(ArtLibrary::create("JJ_Safe_Check"));
    for (const auto& clue : {up_, down_}) {
        clue->setScale(0.7);
        clue->setPosition(9, -5);
    }
    check_->setPosition(-15, -15);
}

void SpriteSafeDigit::reset() {
    number_->setText(FS("-"));
    number_->setTextColor(kGold);
    number_->setPosition(-number_->width() / 2, -number_->height() / 2);
    for (const auto& mark : {up_, down_, check_}) mark->setVisible(false);
}

void SpriteSafeDigit::show(const SafeDigit& digit, bool fClue) {
    number_->setText(FS(std::to_string(digit.value)));
    number_->setTextColor(Colors::White);
    number_->setPosition(-number_->width() / 2, -number_->height() / 2);
    up_->setVisible(fClue && digit.fHigher);
    down_->setVisible(fClue && !digit.fHigher);
}

void SpriteSafeDigit::showCheck() {
    up_->setVisible(false);
    down_->setVisible(false);
    check_->setVisible(true);
}

// --- the dial ---

static constexpr Point kDialCentre{103.8, 106.1};
static constexpr const char* kDialNames[] = {
    "zero", "one", "two", "three", "four", "five", "six", "seven", "eight", "nine"};

SpriteDial::SpriteDial(Callback<void(int)> entered)
    : entered_(std::move(entered)), art_(ArtLibrary::create<Clip>("JJ_Safe_Btn_Guess_Default")) {
    addChild(art_);
    tries_ = addChild(labelOf(36, Colors::Ink));
    setMouseChildren(false);
    click_ = soundOf("jj_safe_click.mp3");
    listen("mouseMove", this, &SpriteDial::follow);
    listen("click", this, [this] {
        follow();
        if (!fEnabled_ || !isAllowed(pointedAt())) return;
        setEnabled(false);
        entered_(position_);
    });
}

void SpriteDial::setTries(int tries) {
    tries_->setText(FS(std::to_string(tries)));
    tries_->setPosition(kDialCentre.x - tries_->width() / 2, kDialCentre.y - tries_->height() / 2);
}

void SpriteDial::setRange(int min, int max) {
    min_ = std::min(min, max);
    max_ = std::max(min, max);
}

void SpriteDial::setEnabled(bool fEnabled) {
    fEnabled_ = fEnabled;
    setButtonMode(fEnabled);
    art_->setColorTransform(fEnabled ? ColorTransform{} : ColorTransform{0.6, 0.6, 0.6});
    fEnabled ? art_->gotoAndStop((1 + position_) * 3) : art_->play();
    showNumbers();
}

int SpriteDial::pointedAt() const {
    const double angle = std::atan2(mouseX() - kDialCentre.x, kDialCentre.y - mouseY()) * 180 / std::numbers::pi;
    return int(std::floor((angle + 360 + 18) / 36)) % 10;
}

void SpriteDial::follow() {
    const int position = pointedAt();
    if (!fEnabled_ || position == position_ || !isAllowed(position)) return;
    position_ = position;
    click_->play();
    art_->gotoAndStop((1 + position) * 3);
    showNumbers();
}

void SpriteDial::showNumbers() {
    for (int i = 0; i < 10; ++i) {
        DisplayObject* number = art_->childByName(kDialNames[i]);
        if (!number) continue;
        number->setAlpha(!fEnabled_ || isAllowed(i) ? 1 : 0.2);
        number->setFilters(fEnabled_ && i == position_ ? std::vector{Filter::glow(Colors::White, 0.75, 6, 6, 2)}
                                                       : std::vector<Filter>());
    }
}

// --- the game ---

VodedudoBonusSafeCracker::VodedudoBonusSafeCracker() {
    rat_ = addClip("JJ_Safe_Rat", {kWidth - 185, kHeight - 165});
    safe_ = addChild(make<Sprite>());
    safe_->setPosition((kWidth - 430) / 2, (kHeight - 480) / 2);
    auto background = safe_->addChild(ArtLibrary::create("JJ_Safe_Background"));
    const auto place = [&](const char* name) {
        const DisplayObject* box = SpriteHelper::getByName(background.get(), name);
        return box ? box->bounds(safe_.get()) : Rect{};
    };
    door_ = safe_->addChild(ArtLibrary::create<Clip>("JJ_Safe_Door"));
    door_->setPosition(place("door").x, place("door").y);
    play_ = safe_->addChild(make<Sprite>());
    hint_ = play_->addChild(make<Sprite>());
    hint_->setPosition(place("title").x - 2, place("title").y + 2);
    dial_ = play_->addChild(make<SpriteDial>(Callback<void(int)>(this, &VodedudoBonusSafeCracker::onEntered)));
    dial_->setName("dial");
    dial_->setPosition(place("dial").x, place("dial").y);
    for (int i = 0; i < 5; ++i) {
        shown_.push_back(play_->addChild(make<SpriteSafeDigit>()));
        shown_.back()->setPosition(place("digits").x + 19 + i * 46.2, place("digits").center().y);
    }
    title_ = play_->addChild(labelOf(22, Colors::White));
    text_ = play_->addChild(labelOf(15, Colors::White));
    jackpot_ = play_->addChild(labelOf(24, kGold));
    for (const auto& words : {title_, text_}) words->setFilters({Filter::dropShadow(1, 90, 0, 0.6, 3, 3)});
    title_->setY(place("title").y - 2);
    text_->setY(place("text").y - 4);
    jackpot_->setY(place("jackpot").y);
    night_ = addChild(make<Sprite>());
    DrawUtils::fillRect(night_->graphics(), 0, 0, kWidth, kHeight, 0, 0.6);
    busted_ = addClip("JJ_Safe_Busted", {(kWidth - 400) / 2, 110});
    counter_ = make<NumberTweened>(
        0, NumberTweened::Function(this, [this](double value) { won_->setAmount(std::floor(value)); }));
    sndThink_ = soundOf("combination_lock_random_movement_05.mp3");
    sndWrong_ = soundOf("gameshow_buzzer_04.mp3");
    sndRight_ = soundOf("jj_correct.mp3");
    sndEarn_ = soundOf("jj_earn_money.mp3");
    sndMusic_ = soundOf("jj_safecracker_music.mp3", 0.5);
    WorldSounds::instance().listen("change", sndMusic_, &RoomSound::resume);
    sndBusted_ = soundOf("game_show_lose_10.mp3");
}

Ref<Clip> VodedudoBonusSafeCracker::addClip(const char* art, Point at) {
    auto clip = addChild(ArtLibrary::create<Clip>(art));
    clip->gotoAndStop(1);
    clip->setPosition(at.x, at.y);
    return clip;
}

// The box behind the words is green after a right number and red after a wrong one.
void VodedudoBonusSafeCracker::say(const FString& title, const FString& text, std::optional<std::uint32_t> color) {
    title_->setText(title);
    text_->setText(text);
    text_->setScale(std::min(1.0, 250 / text_->localBounds().width));
    title_->setX(215 - title_->width() / 2);
    text_->setX(215 - text_->width() / 2);
    hint_->graphics().clear();
    if (color) DrawUtils::fillRoundRect(hint_->graphics(), 0, 0, 254, 50, *color, 12);
}

void VodedudoBonusSafeCracker::update(const Prize& prize) {
    BonusGame::update(prize);
    Output::info("Slot: jackpot " + StringUtils::formatInteger(prize.jackpot) + " winnings " +
                 StringUtils::formatInteger(prize.winnings) + " prize rank " + std::to_string(prize.rank));
    triesLeft_ = kSafeTries;
    current_ = 0;
    digits_.clear();
    for (int tries : planSafe(prize.rank, Chance::series())) digits_.emplace_back(tries, Chance::series());
    for (const auto& digit : shown_) digit->reset();
    shown_[0]->show(digits_[0], true);
    jackpot_->setText(FS(StringUtils::formatInteger(prize.jackpot)));
    jackpot_->setX(215 - jackpot_->width() / 2);
    door_->gotoAndStop(1);
    rat_->gotoAndStop(1);
    removeChild(rat_.get());
    addChildAt(rat_, childIndex(safe_.get()));  // after a safe that stayed shut it stands in front
    busted_->setVisible(false);
    night_->setVisible(false);
    if (won_) won_->removeFromParent();
    won_ = make<BigMoney>(kWidth);
    dial_->setTries(triesLeft_);
    dial_->setRange(digits_[0].min, digits_[0].max);
    dial_->setEnabled(true);
    play_->setVisible(false);
    say(LS("slotmachine.safe.welcome"), LS("slotmachine.safe.start"));
}

void VodedudoBonusSafeCracker::animateIn() {
    BonusGame::animateIn();
    help_ = make<DialogSafeCracker>(prize().jackpot);
    help_->listen("close", this, &VodedudoBonusSafeCracker::begin);
    help_->showModal();
    sndMusic_->play(0, RoomSound::kEndless);
}

void VodedudoBonusSafeCracker::begin() {
    help_ = nullptr;
    play_->setVisible(true);
    ClipHelper::play(rat_.get(), "jump in", 24);
}

void VodedudoBonusSafeCracker::animateOut() {
    if (const auto help = std::exchange(help_, nullptr)) help->close();
    sndMusic_->stop();
    sndThink_->stop();
    BonusGame::animateOut();
}

// --- a try ---

void VodedudoBonusSafeCracker::onEntered(int value) {
    digits_[current_].value = value;
    shown_[current_]->show(digits_[current_], false);
    dial_->setTries(--triesLeft_);
    sndThink_->play(0, 10);
    say(LS("slotmachine.safe.verifying"), LS("slotmachine.safe.wait"));
    Delayer::call(1500, {this, &VodedudoBonusSafeCracker::answer});
}

void VodedudoBonusSafeCracker::answer() {
    if (!parent()) return;
    sndThink_->stop();
    SafeDigit& digit = digits_[current_];
    const int value = digit.value;
    if (digit.attempt(value, Chance::series())) {
        onCracked();
    } else {
        sndWrong_->play();
        ClipHelper::play(rat_.get(), "wrong", rat_->labelFrame("wrong") + 23);
        say(LS("slotmachine.safe.error"), LS(digit.fHigher ? "slotmachine.safe.low" : "slotmachine.safe.high"),
            0xCC0000);
    }
    const bool fGoesOn = triesLeft_ > 0 && current_ < digits_.size();
    if (current_ < digits_.size()) {
        shown_[current_]->show(digits_[current_], fGoesOn);
        dial_->setRange(digits_[current_].min, digits_[current_].max);
    }
    if (fGoesOn) return dial_->setEnabled(true);
    dial_->rest();
    Delayer::call(2000, {this, &VodedudoBonusSafeCracker::end});
}

void VodedudoBonusSafeCracker::onCracked() {
    shown_[current_++]->showCheck();
    sndRight_->play();
    ClipHelper::play(rat_.get(), "correct", rat_->labelFrame("correct") + 23);
    const int left = int(digits_.size() - current_);
    say(LS("slotmachine.safe.correct"), left == 0 ? LS("slotmachine.safe.opening") : LS("slotmachine.safe.togo", left),
        Colors::LeafDark);
    if (left == 1 || left == 2) dropWinnings();
}

// What the prize comes to, as far as one has got.
void VodedudoBonusSafeCracker::dropWinnings() {
    const double parts[] = {1, 2, 1500};
    const double amount = std::floor(prize().winnings / parts[std::clamp(prize().rank, 0, kJackpotRank)]);
    if (amount < 1) return;
    sndEarn_->play();
    auto drop = addChild(make<BigMoney>(kWidth));
    drop->setAmount(amount);
    drop->setScale(120 / drop->width());
    const Rect from = shown_[current_ - 1]->bounds(this);
    const Rect to = rat_->bounds(this);
    make<TweenHelper>(drop, "x", from.center().x, to.center().x, 750, Easing::linear)->start();
    make<TweenHelper>(drop, "y", from.center().y, to.y + to.height - 20, 750, Easing::backIn)->start();
    make<TweenHelper>(drop, "alpha", 1, 0, 2000)->start(750, true);
}

// --- the end ---

void VodedudoBonusSafeCracker::end() {
    if (!parent()) return;
    if (prize().rank == kJackpotRank) return open();
    night_->setVisible(true);
    addChild(night_);
    addChild(rat_);
    addChild(busted_);
    busted_->setVisible(true);
    busted_->gotoAndPlay(1);
    sndBusted_->play();
    ClipHelper::play(rat_.get(), "busted", rat_->totalFrames());
    Delayer::call(3000, {this, [this] { animateOut(); }});
}

void VodedudoBonusSafeCracker::open() {
    play_->setVisible(false);
    ClipHelper::play(door_.get(), 1, door_->totalFrames(), 1, {door_, [door = door_.get()] { door->stop(); }});
    addChild(won_)->setPosition(kWidth / 2, kHeight / 2);
    make<TweenHelper>(won_, "scaleX", 0, 1, 3000, Easing::bounceOut)->start();
    make<TweenHelper>(won_, "scaleY", 0, 1, 3000, Easing::bounceOut)->start();
    counter_->setValue(0);
    counter_->setValue(prize().winnings, 3000);
    Delayer::call(8000, {this, [this] { animateOut(); }});
}

}  // namespace zantalia

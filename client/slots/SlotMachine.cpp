#include "client/slots/SlotMachine.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/audio/Musicman.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/URLHelper.h"
#include "client/slots/SlotLines.h"
#include "client/slots/bonus/DrawersGame.h"
#include "client/slots/bonus/PlatesGame.h"
#include "client/slots/bonus/SafeGame.h"
#include "client/slots/paytable/PayTable.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLinesPlayed = int(kSlotLines.size());
static constexpr char kMusicKey[] = "slotMachineMusic";

SlotMachine::SlotMachine(const SlotTheme& theme, ISlotHost& host) : theme_(theme), host_(host) {
    const bool fSushi = theme.key == "ziziruraz";
    background_ = addChild(ArtLibrary::create(theme.art + "Background"));
    ClipHelper::stopRecursive(background_.get(), 1);
    SpriteHelper::replaceTextWithLocalizedStrings(background_.get());
    if (fSushi) {
        for (const auto& [art, where] : {std::pair{"Logo", "logo"}, {"Bet_UI", "tray"}, {"Jackpot_Upsell", "upsell"}}) {
            const Rect at = place(where);
            addChild(ArtLibrary::create(theme.art + art))->setPosition(at.x, at.y);
        }
    }
    auto numbers = addChild(ArtLibrary::create(theme.art + "Paylines"));
    ClipHelper::stopRecursive(numbers.get(), 1);
    reels_ = addChild(make<SpriteReels>(theme, SpriteReels::Listener{{this, &SlotMachine::onReelLockin},
                                                                     {this, &SlotMachine::onReelsStop},
                                                                     {this, [this](int reel, int row) {
                                                                          if (fSpinning_) return;
                                                                          reels_->clearWins();
                                                                          payTable_->showSymbol(
                                                                              *this, reels_->symbolAt(reel, row), bet(),
                                                                              reels_->bounds(this), reel, row);
                                                                      }}}));
    reels_->setName("reels");
    reels_->setPosition(place("reels").x, place("reels").y);

    coins_ = addFigure("coins", fSushi ? 15 : 16);
    won_ = addFigure("won", fSushi ? 15 : 16);
    lines_ = addFigure("lines", 17);
    perLine_ = addFigure("perLine", 17);
    bet_ = addFigure("bet", 20);
    coinCounter_ = make<NumberTweened>(
        0, NumberTweened::Function(this, [this](double value) { show(coins_, StringUtils::formatInteger(value)); }));
    wonCounter_ = make<NumberTweened>(
        0, NumberTweened::Function(this, [this](double value) { show(won_, StringUtils::formatInteger(value)); }));
    show(lines_, std::to_string(kLinesPlayed));
    show(won_, "0");

    less_ = addButton("Left", "less", {this, [this] { changeBet(-1); }});
    more_ = addButton("Right", "more", {this, [this] { changeBet(1); }});
    spin_ = addButton("Spin", "spin", {this, [this] { onPressSpin(false); }});
    spin_->setName("spin");
    jackpotSpin_ = addButton("SpinJ", fSushi ? "spin" : "jackpot", {this, [this] { onPressSpin(true); }});
    jackpotSpin_->setName("jackpotSpin");
    buy_ = addButton(fSushi ? "Btn_Blue" : "JackpotBuy", fSushi ? "buy" : "jackpot",
                     {this, [this] { host_.buyTokens(); }});
    buy_->setName("buyTokens");
    if (fSushi) {
        auto label = TextHelper::buildDialogText(LS("slotmachine.tokens.buy"),
                                                 TextHelper::setFormat(13, "FFF_LT65Bold", Colors::White));
        label->setTouchable(false);
        buy_->addChild(label)->setPosition((129 - label->width()) / 2, (29 - label->height()) / 2);
        max_ = addButton("Max", "max", {this, [this] {
                                            iBet_ = bets_.size() - 1;
                                            fitBet();
                                            onPressSpin(tokens_ > 0);
                                        }});
        auto most = TextHelper::buildDialogText(LS("slotmachine.max"),
                                                TextHelper::setFormat(14, "FFF_LT65Bold", Colors::White));
        most->setTouchable(false);
        max_->addChild(most)->setPosition((70 - most->width()) / 2, (44 - most->height()) / 2);
        bonusGame_ = make<PlatesGame>();
    } else {
        overlay_ = make<Sprite>();
        overlay_->addChild(ArtLibrary::create("Vodedudo_Spin_overlay"));
        spinsLeft_ = overlay_->addChild(
            TextHelper::buildDialogText(FS("1"), TextHelper::setFormat(60, "FFF_LT65Bold", Colors::White)));
        times_ = overlay_->addChild(
            TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(60, "FFF_LT65Bold", Colors::White)));
        overlay_->setTouchable(false);
        bonusGame_ = make<DrawersGame>();
        safe_ = make<SafeGame>();
        safe_->onOver = {this, &SlotMachine::onBonusOver};
    }
    bonusGame_->onOver = {this, &SlotMachine::onBonusOver};
    tokensLeft_ = TextHelper::buildDialogText(FS(""), TextHelper::setFormat(12, "FFF_LT65Bold", Colors::GoldLight));
    tokensLeft_->setTouchable(false);
    jackpotSpin_->addChild(tokensLeft_);
    payTable_ = make<PayTable>(theme);

    press_ = sound(theme.sndPress);
    spinning_ = sound(theme.sndSpinning, 0.6);
    lockIn_ = sound(theme.sndLockIn);
    music_ = sound(theme.sndMusic, 0.6);
    for (const std::string& win : theme.sndWin) wins_.push_back(sound(win));
    if (fSushi) {
        bigWin_ = sound("i/world/slotmachine/ziziruraz/sounds/rice_bomb.mp3");
        hugeWin_ = sound("i/world/slotmachine/ziziruraz/sounds/wasabee.mp3");
    }
    addEventListener("swipe", {this, [this](SwipeEvent& event) {
                                   if (event.offsetY() == 1) onPressSpin(tokens_ > 0);
                               }});
    updateUI();
    setUIEnabled(false);
    showBet();
}

SlotMachine::~SlotMachine() = default;

Ref<RoomSound> SlotMachine::sound(const std::string& url, double volume) const {
    return make<RoomSound>(Interface::imagePathOffset() + URLHelper::urlWithVersion(url), -1, volume, true);
}

// The drawing says where things stand, by hidden boxes.
Rect SlotMachine::place(const char* name) const {
    const DisplayObject* box = SpriteHelper::getByName(background_.get(), name);
    return box ? box->bounds(this) : Rect{};
}

Ref<SpriteButton> SlotMachine::addButton(const char* art, const char* where, const Callback<void()>& pressed) {
    std::string name = theme_.art + (std::string_view(art).starts_with("Btn_") ? "" : "Btn_") + art;
    auto skin = make<Kbutton>(name + "_Default", name + "_MouseOver", name + "_MouseDown");
    auto button = addChild(make<SpriteButton>(skin, Btncontrol::Function(this, [pressed] { pressed(); })));
    const Rect at = place(where);
    button->setPosition(at.x, at.y);
    return button;
}

Ref<LocaleTextField> SlotMachine::addFigure(const char* where, double size) {
    auto figure =
        addChild(TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(size, "FFF_LT65Bold", Colors::White)));
    figure->setName(where);
    figure->setTouchable(false);
    return figure;
}

void SlotMachine::show(const Ref<LocaleTextField>& figure, const std::string& text) {
    const Rect at = place(figure->name().c_str());
    figure->setText(FS(text));
    figure->setPosition(at.center().x - figure->width() / 2, at.center().y - figure->height() / 2);
}

// --- bets ---

double SlotMachine::stake() const {
    return double(bet()) * kLinesPlayed;
}

void SlotMachine::showBet() {
    show(perLine_, StringUtils::formatInteger(bet()));
    show(bet_, StringUtils::formatInteger(stake()));
    if (fSpinning_ || !fDetails_) return;
    less_->setFEnabled(iBet_ > 0);
    more_->setFEnabled(iBet_ + 1 < bets_.size() && host_.canAffordBet(double(bets_[iBet_ + 1]) * kLinesPlayed));
}

void SlotMachine::changeBet(int by) {
    reels_->clearWins();
    const int wanted = int(iBet_) + by;
    if (wanted < 0 || wanted >= int(bets_.size())) return;
    if (by > 0 && !host_.canAffordBet(double(bets_[wanted]) * kLinesPlayed)) return;
    iBet_ = std::size_t(wanted);
    press_->play();
    showBet();
}

void SlotMachine::fitBet() {
    while (iBet_ > 0 && !host_.canAffordBet(stake())) --iBet_;
    showBet();
}

void SlotMachine::setDetails(const SlotMachineDetails& details) {
    const auto ranges = details.betRanges();
    bets_ = ranges.empty() || ranges[0].empty() ? std::vector<int>{1} : ranges[0];
    iBet_ = bets_.size() - 1;
    reels_->setSamples(details.reelSamples());
    pearls_ = details.retention;
    showPearls();
    payTable_->setPays(details.details);
    fDetails_ = true;
    fitBet();
    setUIEnabled(true);
}

void SlotMachine::showCoins(double coins, double dtick) {
    coinCounter_->setValue(coins, dtick);
}

// --- tokens ---

void SlotMachine::setJackpotTokens(int tokens) {
    tokens_ = std::max(0, tokens);
    updateUI();
}

void SlotMachine::updateUI() {
    const bool fTokens = tokens_ > 0, fSushi = theme_.key == "ziziruraz";
    jackpotSpin_->setVisible(fTokens);
    spin_->setVisible(!fSushi || !fTokens);
    buy_->setVisible(fSushi || !fTokens);
    if (!fTokens) return;
    tokensLeft_->setText(tokens_ == 1 ? LS("slotmachine.tokens.one") : LS("slotmachine.tokens.left", tokens_));
    const Point size = ArtLibrary::size(theme_.art + "Btn_SpinJ_Default");
    tokensLeft_->setPosition((size.x - tokensLeft_->width()) / 2, size.y / 2 + (fSushi ? 0 : 5));
}

void SlotMachine::setUIEnabled(bool fEnabled) {
    for (const Ref<SpriteButton>& button : {spin_, jackpotSpin_, buy_, less_, more_, max_}) {
        if (button) button->setFEnabled(fEnabled);
    }
    if (fEnabled) showBet();
}

// --- a spin ---

void SlotMachine::after(double dtick, const Callback<void()>& next) {
    next_ = Delayer::call(dtick, next);
}

void SlotMachine::onPressSpin(bool fForJackpot) {
    if (fSpinning_ || !fDetails_) return;
    if (!host_.canAffordBet(stake())) return host_.noCoins();
    if (next_) next_->cancel();
    if (winClip_) winClip_->removeFromParent();
    fSpinning_ = true;
    fJackpot_ = false;
    winnings_ = 0;
    setUIEnabled(false);
    wonCounter_->setValue(0);
    show(won_, "0");
    startReels(fForJackpot && tokens_ > 0);
    host_.play(kLinesPlayed, bet(), fForJackpot && tokens_ > 0);
    if (fForJackpot && tokens_ > 0) setJackpotTokens(tokens_ - 1);
}

void SlotMachine::startReels(bool) {
    press_->play();
    reels_->spin();
    spinning_->play(0, RoomSound::kEndless);
}

void SlotMachine::completeReelSpin(const SlotMachinePlay& play) {
    results_.assign(play.spinResults.begin(), play.spinResults.end());
    if (results_.empty()) return giveUp();
    nextResult(false);
}

void SlotMachine::nextResult(bool fSpedUp) {
    shown_ = std::move(results_.front());
    results_.pop_front();
    if (freeSpins_ > 0) --freeSpins_;
    showFreeSpins();
    const std::vector<Column> columns = shown_.reels();
    std::vector<int> codes;
    int scatters = 0;
    for (const Column& column : columns) {
        codes.push_back(fSpedUp        ? SpriteReels::kSpeedFast
                        : scatters < 2 ? SpriteReels::kSpeedRegular
                                       : SpriteReels::kSpeedSlow);
        scatters += int(std::ranges::count(column, &KposType::Scatter));
    }
    DataPayout payout;
    for (const DataScatter& win : shown_.winningScatters) payout.add(win.winnings());
    for (const DataPayline& win : shown_.winningPaylines) payout.add(win.winnings());
    fJackpot_ |= payout.getValue(DataPayout::TYPE_JACKPOT) > 0;
    winnings_ += payout.getValue(DataPayout::TYPE_COINS) + payout.getValue(DataPayout::TYPE_JACKPOT);
    pearls_ += int(payout.getValue(DataPayout::TYPE_RETENTION));
    fBonusDue_ = payout.getValue(DataPayout::TYPE_BONUS_GAME) > 0;
    reels_->stop(columns, codes, fSpedUp);
}

void SlotMachine::onReelLockin(int) {
    lockIn_->play();
}

void SlotMachine::onReelsStop() {
    spinning_->stop();
    if (!fSpinning_) return;
    for (const DataScatter& win : shown_.winningScatters) {
        if (win.type == DataPayout::TYPE_SPINS) freeSpins_ += int(win.amount);
    }
    shown_.winningScatters.clear();  // counted once, though this comes again after each game
    showPearls();
    if (safe_ && pearls_ >= kPearlsNeeded) {
        return after(1500, {this, [this] { host_.askBonus(SlotPowerUp::kLottery); }});
    }
    if (std::exchange(fBonusDue_, false)) {
        return after(1500, {this, [this] { host_.askBonus(SlotPowerUp::kBonusGame); }});
    }
    if (results_.empty()) return finish();
    showFreeSpins();
    if (!shown_.winningPaylines.empty()) reels_->showWins(shown_.winningPaylines);
    wonCounter_->setValue(winnings_, 800);
    after(1000, {this, [this] {
                     setJackpotTokens(tokens_ - 1);
                     startReels(true);
                     after(300, {this, [this] { nextResult(true); }});
                 }});
}

void SlotMachine::finish() {
    freeSpins_ = 0;
    showFreeSpins();
    if (winnings_ > 0) {
        const double times = winnings_ / bet();
        wins_[times >= 100 ? 2 : times >= 20 ? 1 : 0]->play();
        if (times >= 20) playWinClip(times >= 100);
        reels_->showWins(shown_.winningPaylines);
        wonCounter_->setValue(winnings_, 1000);
        if (fJackpot_) host_.wonJackpot(winnings_);
        host_.showWinnings(winnings_, stake());
    }
    fSpinning_ = false;
    host_.spinOver();
    setUIEnabled(true);
    fitBet();
    showSpinsLeft();
    if (!host_.fSpinsItself()) return;
    after(winnings_ >= stake() * kBigWin ? 5000 : 500, {this, [this] {
                                                            if (host_.fSpinsItself()) onPressSpin(false);
                                                        }});
}

// The sushi bar's cooks have their own way to be glad.
void SlotMachine::playWinClip(bool fHuge) {
    if (theme_.key != "ziziruraz") return;
    if (winClip_) winClip_->removeFromParent();
    winClip_ = addChild(ArtLibrary::create<Clip>(fHuge ? "ZizirUraz_WasaBee" : "ZizirUraz_RiceBomb"));
    winClip_->setY(40);
    winClip_->setTouchable(false);
    const Ref<Clip>& clip = winClip_;
    ClipHelper::playRealtime(clip.get(), 1, clip->totalFrames(), 24, {},
                             {clip, [clip = clip.get()] { clip->removeFromParent(); }});
    (fHuge ? hugeWin_ : bigWin_)->play();
}

// In a tournament, when the credits go to their end.
void SlotMachine::showSpinsLeft() {
    const int left = int(std::ceil(host_.coins() / stake()));
    if (!host_.isTournament() || left < 1 || left > 3) return;
    auto notice = addChild(ArtLibrary::create<Clip>("MC_tourney_spins_left"));
    notice->setPosition(place("coins").x - 20, place("coins").y - 64);
    notice->setTouchable(false);
    if (auto* text = SpriteHelper::getByName<TextField>(notice.get(), "tfSpinsLeft")) {
        text->setText((left == 1 ? LS("tourney.spins") : LS("tourney.spins.plural", left)).toString());
    }
    ClipHelper::playRealtime(notice.get(), 1, notice->totalFrames());
    make<TweenHelper>(notice, "alpha", 1, 0, 400, Easing::cubicOut)->start(2000, true);
}

void SlotMachine::giveUp() {
    if (next_) next_->cancel();
    spinning_->stop();
    fSpinning_ = fBonusDue_ = false;
    results_.clear();
    freeSpins_ = 0;
    showFreeSpins();
    reels_->stopAsTheyAre();
    host_.spinOver();
    setUIEnabled(fDetails_);
}

// --- between a spin and its end ---

void SlotMachine::onBonusResult(const SlotPowerUp& result) {
    const bool fSafe = result.action == SlotPowerUp::kLottery;
    const Ref<BonusGame>& game = fSafe ? safe_ : bonusGame_;
    if (!game) return onReelsStop();
    if (fSafe) pearls_ -= kPearlsTaken;
    const double multiplier = result.multiplier.value_or(1), coins = double(result.coins.value_or(0));
    winnings_ += coins * multiplier;
    game->update({.winnings = coins,
                  .type = result.kind.value_or(DataPayout::TYPE_COINS),
                  .multiplier = multiplier,
                  .betPerLine = bet(),
                  .jackpot = double(result.jackpot.value_or(0)),
                  .rank = result.prizeRank.value_or(0)});
    Kpopnotify::setFSuppress(true);
    music_->mute(true);
    host_.showBonusGame(game);
    game->animateIn();
}

void SlotMachine::onBonusOver() {
    Kpopnotify::setFSuppress(false);
    music_->mute(Musicman::fIsMuted());
    setVisible(true);
    onReelsStop();
}

void SlotMachine::showPearls() {
    auto* meter = SpriteHelper::getByName<Clip>(background_.get(), "VodedUdo_Pearls");
    if (meter) meter->gotoAndStop(std::max(0, pearls_) + 1);
}

void SlotMachine::showFreeSpins() {
    if (!overlay_) return;
    const bool fShow = freeSpins_ > 0 || (overlay_->parent() && !results_.empty());
    if (!fShow) return overlay_->removeFromParent();
    const auto put = [](const Ref<LocaleTextField>& field, int number, double x) {
        field->setText(FS(std::to_string(number)));
        field->setPosition(x - field->width() / 2, 47 - field->height() / 2);
    };
    put(spinsLeft_, freeSpins_, 162);
    put(times_, 2, 277);
    if (overlay_->parent()) return;
    addChild(overlay_)->setY(427);
    make<TweenHelper>(overlay_, "x", 700, 288, 1000, Easing::bounceOut)->start();
}

// --- the rest ---

void SlotMachine::showPaytable() {
    reels_->clearWins();
    payTable_->open(bet());
}

void SlotMachine::playBackgroundMusic() {
    Musicman::removeMusic(kMusicKey);
    const Ref<RoomSound> music = music_;
    Musicman::pushAndPlayMusic(kMusicKey, nullptr, 65535,
                               {music,
                                [m = music.get()](const Ref<Sound>&, int) -> Ref<SoundChannel> {
                                    m->play(0, RoomSound::kEndless);
                                    return nullptr;
                                }},
                               {music, [m = music.get()](const Ref<SoundChannel>&, bool fMute) { m->mute(fMute); }},
                               {music, [m = music.get()](const Ref<SoundChannel>&) { m->stop(); }});
}

void SlotMachine::prepareForUnload() {
    Kpopnotify::setFSuppress(false);
    if (next_) next_->cancel();
    fSpinning_ = false;
    for (const Ref<BonusGame>& game : {bonusGame_, safe_}) {
        if (!game) continue;
        game->onOver = nullptr;
        game->animateOut();
    }
    Musicman::removeMusic(kMusicKey);
    reels_->clearWins();
    for (const Ref<RoomSound>& sound : {music_, spinning_, lockIn_, press_}) sound->destroy();
    for (const Ref<RoomSound>& sound : wins_) sound->destroy();
    for (const Ref<RoomSound>& sound : {bigWin_, hugeWin_}) {
        if (sound) sound->destroy();
    }
}

}  // namespace zantalia

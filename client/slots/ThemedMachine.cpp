/*
 * Builds a slot machine out of a SlotTheme and looks after its bets, figures, token offers and
 * music. The background art holds named boxes, and place() turns them into positions for parts,
 * buttons, reels and figures. Buttons stay disabled until updateSlotMachineFromMessage has brought
 * the reels and bets and set fDetails_. The bet is kept as iBet_, an index into betOptions_;
 * whatever changes it ends in showBet, which brings figures, pay table and bet buttons into line.
 * prepareForUnload takes down timers, games, music and sounds before it reports back.
 */
#include "client/slots/ThemedMachine.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/catalog/Tourney.h"
#include "client/core/audio/Musicman.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/model/Pcache.h"
#include "client/slots/SlotDialogs.h"
#include "client/slots/SlotLines.h"
#include "client/slots/SlotMachineSpinOverlay.h"
#include "client/slots/SpriteTournamentsEnding.h"
#include "client/slots/paytable/DialogPayTable.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldSounds.h"
#include "runtime/InputEvents.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

static constexpr char kMusicKey[] = "slotMachineMusic";
static constexpr int kReels = 5;

ThemedMachine::ThemedMachine(const SlotTheme& theme) : SlotMachine(theme.gameID), theme_(theme) {
    setName(theme.name);
    // From here on, all positions are in the theme's own units: a theme half as wide as GAME_WIDTH
    // is drawn at twice its size.
    setScale(GAME_WIDTH / theme.width);
    setClipRect(Rect{0, 0, theme.width, theme.height});  // what slides in comes from nowhere
    // Must be there before the first place(), which looks for its boxes in it. What is added later
    // lies on top, so the order of these calls is also the order of depth.
    background_ = addChild(ArtLibrary::create(theme.art + "Background"));
    ClipHelper::stopRecursive(background_.get(), 1);
    SpriteHelper::replaceTextWithLocalizedStrings(background_.get());
    for (const auto& [art, where] : theme.parts) {
        const Rect at = place(where.c_str());
        addChild(ArtLibrary::create(theme.art + art))->setPosition(at.x, at.y);
    }
    ClipHelper::stopRecursive(addChild(ArtLibrary::create(theme.art + "Paylines")).get(), 1);
    buildReels();
    buildFigures();
    btnBetSub_ = addButton("Left", "less", {this, [this] { changeBet(-1); }});
    btnBetAdd_ = addButton("Right", "more", {this, [this] { changeBet(1); }});
    for (const Ref<SpriteButton>& step : {btnBetSub_, btnBetAdd_}) countEachTap(*step);
    btnSpin_ = addButton("Spin", "spin", {this, [this] { pressSpin(false); }});
    btnSpin_->setName("spin");
    btnSpin_->setKsoundClick(Ksound::mk(theme.sndSpin, theme.volume));
    btnStop_ = addButton("Stop", "spin", {this, &ThemedMachine::pressStop});
    btnStop_->setName("stop");
    btnStop_->setVisible(false);
    // Made after buildFigures(), which already calls showBet(); that is why showBet() checks this
    // pointer.
    dlgPayTable_ = make<DialogPayTable>(theme);

    sndSpin_ = sound(theme.sndSpin, theme.volume);
    sndSpinning_ = sound(theme.sndSpinning, theme.volume);
    sndLockIn_ = sound(theme.sndLockIn, theme.volume);
    sndAmbient_ = sound(theme.sndMusic);
    WorldSounds::instance().listen("change", sndAmbient_, &RoomSound::resume);
    sndChangeBet_ = sound("i/qv/world/shared/sounds/betamount.mp3");
    sndRBMeter_ = sound(theme.sndRBMeter, theme.volume);
    sndRBEarned_ = sound(theme.sndRBEarned, theme.volume);
    for (const std::string& win : theme.sndWin) sndWin_.push_back(sound(win, theme.volume));
    for (const std::string& bonus : theme.sndBonus) sndBonus_.push_back(sound(bonus, theme.volume));
    if (Plat::current().fSupportsTouchInput()) {
        listen("swipe", this, [this](SwipeEvent& event) {
            // The spin button passes false; a swipe passes whether there are jackpot tokens, as
            // pressMaxBet() does.
            if (event.offsetY() == 1) pressSpin(getJackpotTokens() > 0);
        });
    }
    // The buttons start disabled. btnJSpin_ and btnBuy_ are not made in this constructor, so
    // setUIEnabled() checks each button for null.
    ThemedMachine::setUIEnabled(false);
}

ThemedMachine::~ThemedMachine() = default;

// --- making ---

Ref<RoomSound> ThemedMachine::sound(const std::string& url, double volume) {
    // An empty address gives null and leaves no entry. The others are gathered in sounds_, through
    // which prepareForUnload() destroys them all.
    if (url.empty()) return nullptr;
    sounds_.push_back(make<RoomSound>(Interface::imagePathOffset() + URLHelper::urlWithVersion(url), -1, volume, true));
    return sounds_.back();
}

Rect ThemedMachine::place(const char* name) const {
    const DisplayObject* box = SpriteHelper::getByName(background_.get(), name);
    // The box is measured in the machine's coordinates, wherever it is nested in the background. A
    // name that is not found gives an empty Rect instead of an error.
    return box ? box->bounds(this) : Rect{};
}

Ref<SpriteButton> ThemedMachine::addButton(const char* art, const char* where, const Callback<void()>& pressed) {
    // The art name picks three pictures, so "Left" asks for the theme's art followed by
    // Btn_Left_Default, _MouseOver and _MouseDown. The box named by where gives the position but
    // not the size.
    const std::string name = theme_.art + "Btn_" + art;
    auto skin = make<Kbutton>(name + "_Default", name + "_MouseOver", name + "_MouseDown");
    auto button = addChild(make<SpriteButton>(skin, Btncontrol::Function(this, [pressed] { pressed(); })));
    const Rect at = place(where);
    button->setPosition(at.x, at.y);
    return button;
}

void ThemedMachine::label(const Ref<SpriteButton>& button, const Ref<DisplayObject>& text) {
    text->setTouchable(false);
    constexpr double kLip = 3, kBeside = 7;  // below the key's face, and beside the words
    const double x = button->width() / 2, y = (button->height() - kLip) / 2;
    // Text is shrunk but not enlarged: a button 100 wide has room for 86, so words 172 wide are
    // drawn at half size.
    if (const double room = button->width() - 2 * kBeside; text->width() > room) text->setScale(room / text->width());
    button->addChild(text);
    // Centred by its measured bounds, since a text's origin need not be its upper left corner. It
    // has to be a child of the button by then, as the bounds are taken in the button's
    // coordinates.
    const Point middle = text->bounds(button.get()).center();
    text->setPosition(text->x() + x - middle.x, text->y() + y - middle.y);
}

void ThemedMachine::buildReels() {
    auto symbols = make<ReelPositionMap>(theme_.classReelBackground, theme_.dxSymbol, theme_.dySymbol);
    for (const auto& [type, picture] : theme_.symbols) symbols->putPos(*type, {picture});
    auto paylines = make<SpritePaylines>(theme_.dxSymbol + theme_.gap, theme_.dxSymbol, theme_.dySymbol);
    // The offsets and the theme's colours are read by the same index, so both need an entry for
    // each line.
    for (std::size_t i = 0; i < kSlotLines.size(); ++i) {
        paylines->addPayline(kSlotLines[i], kSlotLineOffsets[i], theme_.lineColors[i]);
    }
    const auto tapped = [this](int reel, int row) {
        // A tap counts only while the reels stand and their symbols are known.
        if (fIsSpinning_ || !fDetails_) return;
        reels_->stopPaylineAnimation();
        frame().hideWinnings();
        // The point handed over is the middle of the tapped symbol: for reel 2, two and a half
        // symbols and two gaps from the left edge of the reels.
        dlgPayTable_->showPositionPayout(
            *this, reels_->getVisiblePosType(reel, row),
            {place("reels").x + (reel + 0.5) * theme_.dxSymbol + reel * theme_.gap,
             place("reels").y + (row + 0.5) * theme_.dySymbol});
    };
    reels_ = addChild(make<SpriteReels>(
        symbols, paylines, kReels,
        SpriteReels::Options{
            .gap = theme_.gap, .outline = theme_.colorOutline, .tapped = Callback<void(int, int)>(this, tapped)}));
    reels_->setName("reels");
    reels_->setPosition(place("reels").x, place("reels").y);
    reels_->listen(SpriteReels::LOCK_IN, this, &ThemedMachine::onReelLockin);
    reels_->listen(SpriteReels::SPIN_COMPLETE, this, &ThemedMachine::onReelsStop);
}

void ThemedMachine::buildFigures() {
    tfChips_ = addFigure("coins", 16);
    tfChipsWon_ = addFigure("won", 16);
    tfPaylines_ = addFigure("lines", 17);
    tfBetPerLine_ = addFigure("perLine", 17);
    tfBet_ = addFigure("bet", 20);
    const auto counter = [this](const Ref<LocaleTextField>& figure) {
        // Runs whenever the counter's value changes, so show() fits and centres the text anew for
        // each number on the way. The plain pointer keeps the counter from holding the figure.
        const auto onChange = [this, figure = figure.get()](double value) {
            show(Ref<LocaleTextField>(figure), StringUtils::formatInteger(value));
        };
        return make<NumberTweened>(0, NumberTweened::Function(this, onChange));
    };
    chips_ = counter(tfChips_);
    won_ = counter(tfChipsWon_);
    show(tfChipsWon_, "0");
    show(tfPaylines_, std::to_string(getPaylines()));
    showBet();
}

Ref<LocaleTextField> ThemedMachine::addFigure(const char* where, double size) {
    auto figure =
        addChild(TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(size, Klocalefont::BOLD, Colors::White)));
    // The name is also that of the box in the background, by which show() finds the figure's place
    // again.
    figure->setName(where);
    figure->setTouchable(false);
    return figure;
}

void ThemedMachine::show(const Ref<LocaleTextField>& figure, const std::string& text) const {
    const Rect at = place(figure->name().c_str());
    constexpr double kBeside = 4;
    figure->setText(FS(text));
    // Back to full size first, or a short number after a long one would keep the long one's scale.
    // Centring comes last because it needs the final width.
    figure->setScale(1);
    TextHelper::scaleToSize(*figure, at.width - 2 * kBeside);
    figure->setPosition(at.center().x - figure->width() / 2, at.center().y - figure->height() / 2);
}

// --- what the room tells ---

void ThemedMachine::updateSlotMachineFromMessage(const SlotMachineDetails& details, int betRange) {
    const std::vector<Column> samples = details.reelSamples();
    // After a lost connection the reels stand as he has left them.
    for (int reel = 0; reel < int(samples.size()) && !fDetails_; ++reel) {
        reels_->setReel(reel, samples[std::size_t(reel)]);
    }
    retentionBonus_ = details.retention;
    setRetentionBonus(retentionBonus_);
    dlgPayTable_->readPayouts(details.details, frame().isTournament());
    // Read before the new ranges come in, because setBetRanges() replaces betOptions_ and
    // setMaxBet() moves iBet_. On the first message there is no choice to keep, and the highest
    // bet he can afford stands.
    const std::optional<int> chosen = fDetails_ ? std::optional(getBet()) : std::nullopt;
    // Until the reels are ready this stays false, so the next message sets their samples again.
    fDetails_ = reels_->isReady();
    setBetRanges(details.betRanges(), betRange);
    setMaxBet();
    if (!chosen) return;
    // Who has chosen a bet keeps it, or the next smaller one that is offered now.
    const auto larger = std::ranges::upper_bound(betOptions_, *chosen);
    // Needs betOptions_ in rising order. With 10, 25, 50 and 100 on offer, a former bet of 30
    // finds 50 and steps back to 25; a former bet of 5 finds 10 and stays there, as the index is
    // kept from going below 0.
    iBet_ = std::size_t(std::max<std::ptrdiff_t>(larger - betOptions_.begin(), 1) - 1);
    verifyChipsAndPaylines();
}

// What the first figure counts.
void ThemedMachine::setTournamentUI(bool fTournament) {
    updateUI();
    auto* label = SpriteHelper::getByName<LocaleTextField>(background_.get(), "slotmachine.label.coins");
    // A background without this label is left as it is.
    if (label) label->setText(moneyName(fTournament));
}

void ThemedMachine::setChipCount(double chips, bool animate) {
    chips_->setValue(chips, animate ? 1000 : 0);
    // During a spin the bet is left alone, so that a change in chips does not alter it under the
    // running reels.
    if (!fIsSpinning_) verifyChipsAndPaylines();
}

void ThemedMachine::setUIEnabled(bool fEnabled) {
    for (const Ref<SpriteButton>& button : {btnSpin_, btnJSpin_, btnBuy_, btnBetSub_, btnBetAdd_}) {
        if (button) button->setFEnabled(fEnabled && fDetails_);
    }
    // The loop treats both bet buttons alike; showBet() then disables the one that has no further
    // step, provided no spin is running.
    if (fEnabled) showBet();
}

// --- bets ---

int ThemedMachine::getPaylines() const { return int(kSlotLines.size()); }

void ThemedMachine::setBetRanges(const std::vector<std::vector<int>>& ranges, int betRange) {
    if (frame().isTournament()) {
        // In a tournament the bets follow from its entry coins, and the ranges sent by the room
        // are ignored.
        betOptions_ = betsOfTournament(TourneyMan::inst().tourneyPlaying().coinEntry.toNumber());
        return;
    }
    // betRange counts from 1: with three ranges, 2 picks the second, while 0 or 4 falls back to
    // the first. If the picked range is empty, the earlier options stay.
    const std::size_t wanted = betRange >= 1 && betRange <= int(ranges.size()) ? std::size_t(betRange) - 1 : 0;
    if (wanted < ranges.size() && !ranges[wanted].empty()) betOptions_ = ranges[wanted];
}

void ThemedMachine::setMaxBet() {
    reels_->stopPaylineAnimation();
    // Starts at the top and lets verifyChipsAndPaylines() step down to what he can pay.
    // betOptions_ must not be empty, or the index would wrap.
    iBet_ = betOptions_.size() - 1;
    verifyChipsAndPaylines();
}

// Not more than he has; the smallest bet stays in any case.
void ThemedMachine::verifyChipsAndPaylines() {
    while (iBet_ > 0 && !frame().canAffordBet(getTotalBet())) --iBet_;
    showBet();
}

void ThemedMachine::changeBet(int by) {
    reels_->stopPaylineAnimation();
    const int wanted = int(iBet_) + by;
    if (wanted < 0 || wanted >= int(betOptions_.size())) return;
    // Only a step up has to be affordable; a step down is allowed even when the chips no longer
    // cover it.
    if (by > 0 && !frame().canAffordBet(double(betOptions_[std::size_t(wanted)]) * getPaylines())) return;
    iBet_ = std::size_t(wanted);
    sndChangeBet_->play();
    showBet();
}

void ThemedMachine::showBet() {
    show(tfBetPerLine_, StringUtils::formatInteger(getBet()));
    show(tfBet_, StringUtils::formatInteger(getTotalBet()));
    if (dlgPayTable_) dlgPayTable_->setBet(getBet());
    // The figures are brought up to date in any case, but the buttons are left as they are during
    // a spin or before the details have come.
    if (fIsSpinning_ || !fDetails_) return;
    btnBetSub_->setFEnabled(iBet_ > 0);
    btnBetAdd_->setFEnabled(
        iBet_ + 1 < betOptions_.size() && frame().canAffordBet(double(betOptions_[iBet_ + 1]) * getPaylines()));
}

void ThemedMachine::pressMaxBet() {
    setMaxBet();
    pressSpin(getJackpotTokens() > 0);
}

void ThemedMachine::showPaytable() {
    reels_->stopPaylineAnimation();
    dlgPayTable_->open();
}

// --- tokens ---

void ThemedMachine::onConfirmTokenBuy() {
    // The purchase itself is left to the callback handed to the dialog.
    SlotDialogs::confirmTokenBuy(*this, TOKENS_PER_GEM, frame().getProgressive(),
                                 {this, [this] { frame().buyJackpotTokens(TOKENS_PER_GEM, 1); }});
}

void ThemedMachine::popUpBuyJackpotTokenUpsell() {
    const auto buy = [this] {
        // An adult player with at least one gem buys straight away; anyone else is led through
        // onConfirmTokenBuy().
        const Player* me = Pcache::playerMe();
        // That dialog tells where gems are, and who plays for chips that they stay chips.
        if (!me || me->getGems() < 1 || !me->isAdult()) return onConfirmTokenBuy();
        frame().buyJackpotTokens(TOKENS_PER_GEM, 1);
    };
    make<DialogJackpotTokenUpsell>(theme_, Callback<void()>(this, buy), frame().getProgressive(), TOKENS_PER_GEM)
        ->showFor(*this);
}

// The whole town may read it.
void ThemedMachine::toastJackpot(double winnings) const {
    const Player* me = Pcache::playerMe();
    if (!me) return;
    // theme_.name is the key, used for the text and the link alike; displayName is what people
    // read.
    const LString words = LS("slotmachine.jackpot.told." + theme_.name, me->getName(),
                             StringUtils::formatInteger(winnings), theme_.displayName);
    SystemLink::toast(words.toString() + "&icon=Coin_Big&link=place/slotmachine/" + theme_.name);
}

// --- music, and the end ---

void ThemedMachine::playBackgroundMusic() {
    // Takes out an earlier entry under this key, so that a second call does not leave two.
    Musicman::removeMusic(kMusicKey);
    const Ref<RoomSound> music = sndAmbient_;
    Musicman::pushAndPlayMusic(
        kMusicKey, nullptr, 65535,
        {music,
         [m = music.get()](const Ref<Sound>&, int) -> Ref<SoundChannel> {
             // The RoomSound plays by itself and there is no channel to hand back, which is why
             // muting and stopping also go to it and ignore the channel they are given.
             m->play(0, RoomSound::kEndless);
             return nullptr;
         }},
        {music, [m = music.get()](const Ref<SoundChannel>&, bool fMute) { m->mute(fMute); }},
        {music, [m = music.get()](const Ref<SoundChannel>&) { m->stop(); }});
}

void ThemedMachine::prepareForUnload(const Callback<void()>& onReady) {
    Kpopnotify::setFSuppress(false);
    // A step still waiting would otherwise run on a machine that is being taken down.
    if (next_) next_->cancel();
    fIsSpinning_ = false;
    setAutoSpins(0);
    spinResults_.clear();
    for (const Ref<BonusGame>& game : {bonusgame_, lotteryBonusGame_}) {
        if (!game) continue;
        // Cleared before the game leaves, so that its end no longer calls back into this machine.
        game->onOver = nullptr;
        game->animateOut();
    }
    // Must come before the sounds are destroyed, as the music's callbacks use sndAmbient_, which
    // is one of them.
    Musicman::removeMusic(kMusicKey);
    reels_->stopPaylineAnimation();
    dlgPayTable_->close();
    for (const Ref<RoomSound>& sound : sounds_) sound->destroy();
    // Comes last, when nothing here is left to do, since the caller may let go of the machine in
    // it.
    onReady();
}

}  // namespace zantalia

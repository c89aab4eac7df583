/*
 * Draws the table of payouts, with a row for each hand and a column for each bet of one to five
 * credits, and the bet buttons above it. selectBet changes the chosen bet, and the hover and
 * winner methods change their own marks; all of them end in colourTexts, which repaints the texts
 * from that state. Lines count from above while hands_ is shown from its end, so the two indexes
 * run against each other. A timer can light the buttons in turn until a bet is chosen.
 */
#include "client/videopoker/SpritePayTable.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/StringUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "client/videopoker/SpriteCard.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "runtime/Meant.h"

namespace zantalia {

using runtime::make;

static constexpr int kMostCredits = VideoPokerMessages::kMostCredits;
// The columns are 100.75 apart; texts, buttons, the column behind them and the winner's bar are
// placed from these middles.
static constexpr double kBetMiddles[kMostCredits] = {145, 245.75, 346.5, 447.25, 548};
static constexpr double kEachLit = 200;
static constexpr double kPanelTop = 8, kBetTop = -32, kNamesWidth = 96;

// The limits themselves stay in the smaller unit: 1000 is written as it is, 2500 becomes 2.5 with
// a K, and exactly one million is still counted in thousands.
std::string SpritePayTable::payoutText(int amount) {
    constexpr int kMillion = 1000000, kThousand = 1000;
    if (amount > kMillion) return HelperNumber::toText(double(amount) / kMillion) + "M";
    if (amount > kThousand) return HelperNumber::toText(double(amount) / kThousand) + "K";
    return std::to_string(amount);
}

SpritePayTable::SpritePayTable(const VideoPokerGameType& gameType, int chipsPerCredit, bool isPlayingWithCoins)
    : gameType_(gameType),
      hands_(VideoPokerWinningHand::getHands(gameType)),
      chipsPerCredit_(chipsPerCredit),
      buttonRow_(make<runtime::Sprite>()),
      spriteHighlight_(make<runtime::Sprite>()) {
    // Added before the panel, so that the buttons lie behind it and can sink out of sight.
    addChild(buttonRow_);
    const auto panel = addChild(ArtLibrary::create("MC_Panel_Front"));
    panel->setPosition(2.5, 0);
    panel->setTouchable(false);
    selectedColumn_ = addChild(ArtLibrary::create("MC_Column_Default"));
    selectedColumn_->setVisible(false);
    selectedColumn_->setTouchable(false);
    addChild(spriteHighlight_);
    // The order matters: addTexts puts its stripes below spriteHighlight_, which must be a child
    // already, and measures lineHeight_, which addTip needs.
    addTexts(hands_.size() > 10);
    drawLight();
    for (int credits = 1; credits <= kMostCredits; ++credits) addBet(credits, isPlayingWithCoins);
    for (int line = 0; line < int(hands_.size()); ++line) addTip(line);
    // With 0 no bet is chosen and no sound is played, but the buttons get their first look; all
    // five must exist by now.
    selectBet(0);
}

void SpritePayTable::addTexts(bool fMany) {
    const auto addText = [&](double x, double width, runtime::TextAlign align) {
        auto text = make<LocaleTextField>();
        text->setDefaultTextFormat(
            {.font = Klocalefont::NORMAL,
             .size = fMany ? 10 : 11,
             .color = Palette::here(Colors::LilacLight),
             .align = align,
             .leading = fMany ? 0 : 3});
        text->setMultiline(true);
        text->setSize(width, 180);
        text->setPosition(x, kPanelTop);
        text->setTouchable(false);
        return addChild(text);
    };
    tfWinningHands_ = addText(3, kNamesWidth, runtime::TextAlign::Right);
    std::string names;
    for (auto hand = hands_.rbegin(); hand != hands_.rend(); ++hand) names += hand->name + "\n";
    tfWinningHands_->setText(names);
    // Measured from the text just set, because the font size and leading depend on the number of
    // hands.
    lineHeight_ = tfWinningHands_->lineMetrics(0).height;
    for (std::size_t line = 1; line < hands_.size(); line += 2) {
        // Inserted just below the highlight, so that the winner's bar covers the stripes.
        const auto stripe = addChildAt(ArtLibrary::create("MC_Paytable_Underline"), childIndex(spriteHighlight_.get()));
        stripe->setWidth(kNamesWidth);
        stripe->setHeight(lineHeight_);
        stripe->setPosition(5, kPanelTop + 2 + lineHeight_ * double(line));
        stripe->setTouchable(false);
    }
    for (int credits = 1; credits <= kMostCredits; ++credits) {
        std::string lines;
        for (auto hand = hands_.rbegin(); hand != hands_.rend(); ++hand)
            lines += payoutText(hand->getPayout(gameType_, credits) * chipsPerCredit_) + "\n";
        // Pushed in order of credits, so column i belongs to a bet of i + 1. A width of 80 set 40
        // to the left centres it on its middle.
        payoutColumns_.push_back(addText(kBetMiddles[credits - 1] - 40, 80, runtime::TextAlign::Center));
        payoutColumns_.back()->setText(lines);
    }
}

void SpritePayTable::addBet(int credits, bool isPlayingWithCoins) {
    constexpr double kIcon = 17, kTop = 6;
    SpriteBet bet{.button = buttonRow_->addChild(make<runtime::Sprite>())};
    bet.plain = bet.button->addChild(ArtLibrary::create("MC_Bet_Amount_Default"));
    bet.chosen = bet.button->addChild(ArtLibrary::create("MC_Bet_Amount_Selected"));
    bet.lit = bet.button->addChild(ArtLibrary::create("MC_Bet_Amount_MouseOver"));
    bet.lit->setVisible(false);
    auto icon = bet.button->addChild(ArtLibrary::create(isPlayingWithCoins ? "Coin_Big" : "MC_Icon_Chips"));
    icon->setScale(kIcon / icon->width());
    icon->setPosition(8, kTop + 2);
    auto label = make<LocaleTextField>();
    label->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 14, .color = Colors::White, .align = runtime::TextAlign::Center});
    label->setSize(64, 22);
    label->setPosition(26, kTop);
    label->setReduceFontSizeToFit(true);
    // The button names the price in chips: 3 credits at 100 chips each read 300.
    label->setText(StringUtils::formatInteger(credits * chipsPerCredit_));
    bet.button->addChild(label);
    bet.button->setName("bet" + std::to_string(credits));
    bet.button->setMouseChildren(false);
    bet.button->setButtonMode(true);
    bet.button->setPosition(kBetMiddles[credits - 1] - 48, kBetTop);
    // Only a click raises "change"; a bet chosen through selectBetAmount or getBetAmount does not.
    bet.button->listen("click", this, [this, credits] {
        selectBet(credits);
        dispatchEvent(runtime::Event("change"));
    });
    bet.button->listen("rollOver", this, [this, credits] { light(credits - 1, true); });
    bet.button->listen("rollOut", this, [this, credits] { light(credits - 1, false); });
    buttons_.push_back(bet);
}

void SpritePayTable::drawLight() {
    constexpr double kWidth = 80, kHeight = 13;
    runtime::Paint glow;
    glow.kind = runtime::Paint::Linear;
    glow.stops = {{0, 0x00FFFFFF}, {0.5, 0xCCFFFFFF}, {1, 0x00FFFFFF}};
    glow.matrix = {kWidth, 0, 0, kWidth, 0, 0};
    spriteHighlight_->graphics().beginFill(glow);
    spriteHighlight_->graphics().drawRect(0, 0, kWidth, kHeight);
    spriteHighlight_->graphics().endFill();
    spriteHighlight_->setVisible(false);
    spriteHighlight_->setTouchable(false);
}

// The chosen column is yellow, the line under the pointer white, and the hand that has won stands out from both.
void SpritePayTable::colourTexts() {
    constexpr std::uint32_t kChosen = 0xFFFF00, kWon = 0x002288;
    const auto colour = [](LocaleTextField& text, int line, std::uint32_t color) {
        const int begin = text.lineOffset(line);
        text.setTextFormat({.color = color}, begin, begin + text.lineLength(line));
    };
    // Later colours paint over earlier ones, so the base comes first, then the line under the
    // pointer, then the winner.
    tfWinningHands_->setTextColor(Palette::here(Colors::LilacLight));
    if (lineMouseOver_ >= 0) colour(*tfWinningHands_, lineMouseOver_, Colors::White);
    if (lineWinner_ >= 0) colour(*tfWinningHands_, lineWinner_, Colors::White);
    // A white bar lies below the amount that has won, and phones have the large list.
    setMeant(*tfWinningHands_, runtime::Meant::Pale, bool(payouts_));
    for (const auto& column : payoutColumns_) setMeant(*column, runtime::Meant::Pale, lineWinner_ >= 0 || payouts_);
    for (int i = 0; i < int(payoutColumns_.size()); ++i) {
        LocaleTextField& column = *payoutColumns_[std::size_t(i)];
        const bool fChosen = i + 1 == credits_;
        column.setTextColor(fChosen ? kChosen : Palette::here(Colors::LilacLight));
        if (lineMouseOver_ >= 0) colour(column, lineMouseOver_, Colors::White);
        // Only the column of the bet that won is marked, even if another bet is chosen afterwards.
        if (lineWinner_ >= 0 && i + 1 == creditsWinner_) colour(column, lineWinner_, kWon);
    }
    if (!payouts_) return;
    std::vector<SpritePayouts::Row> rows;
    for (auto hand = hands_.rbegin(); hand != hands_.rend(); ++hand) {
        // Without a chosen bet the large list shows what one credit pays.
        rows.push_back({hand->name, payoutText(hand->getPayout(gameType_, std::max(1, credits_)) * chipsPerCredit_)});
    }
    payouts_->show(rows, creditsWinner_ == credits_ ? lineWinner_ : -1);  // it tells what this bet pays
}

void SpritePayTable::showBeside(const Ref<SpritePayouts>& payouts) {
    payouts_ = payouts;
    colourTexts();
}

void SpritePayTable::pointAt(int line) {
    lineMouseOver_ = line;
    colourTexts();
}

// What a hand is, for whoever rests on its name: five cards and a few words.
void SpritePayTable::addTip(int line) {
    constexpr double kWidth = 160, kCardScale = 0.4, kCardStep = 31;
    const VideoPokerWinningHand& hand = hands_[hands_.size() - 1 - std::size_t(line)];
    auto place = addChild(make<runtime::Sprite>());
    // A fill without opacity can't be seen but gives the empty sprite an area for the pointer to
    // meet.
    place->graphics().beginFill(0, 0);
    place->graphics().drawRect(3, kPanelTop + 2 + lineHeight_ * line, kNamesWidth, lineHeight_);
    place->graphics().endFill();
    place->listen("rollOut", this, [this] { pointAt(-1); });
    // The hand is a reference into hands_, which this table doesn't own, so that list must outlive
    // it. The raw pointer keeps the sprite from being owned by its own listener.
    place->listen("rollOver", this, [this, line, &hand, place = place.get()] {
        pointAt(line);
        auto tip = make<runtime::Sprite>();
        for (std::size_t i = 0; i < hand.exampleCards.size(); ++i) {
            const auto card = tip->addChild(SpriteCard::buildFace(hand.exampleCards[i]));
            card->setScale(kCardScale);
            card->setX(kCardStep * double(i) - 1);
        }
        auto words = make<LocaleTextField>();
        words->setDefaultTextFormat(
            {.font = Klocalefont::NORMAL, .size = 11, .color = Colors::Black, .align = runtime::TextAlign::Center});
        words->setWordWrap(true);
        words->setWidth(kWidth);
        words->setAutoSize(runtime::TextField::AutoSize::Center);
        words->setText(hand.description);
        words->setY(56);
        tip->addChild(words);
        // Made when the pointer first rests on a hand, then used again for the other lines.
        if (!tooltip_) tooltip_ = make<ToolTip>(stage2d(), int(kWidth));
        const runtime::Rect at = place->bounds(stage2d());
        tooltip_->show(place, at.center().x, at.y, Ref<DisplayObject>(tip), ToolTip::kAlignBotLeft);
        tooltip_->keepSide();  // above its line, not above the whole list
    });
}

void SpritePayTable::moveButton(SpriteBet& bet, double y) {
    constexpr double kSlide = 300;
    static const EasingFunction backOut = Easing::out(&Easing::backIn);
    // selectBet asks this of all the buttons, and those already in place need no tween.
    if (bet.button->y() == y) return;
    if (bet.motion) bet.motion->stop(false, true);
    bet.motion = make<TweenHelper>(Ref<DisplayObject>(bet.button), "y", bet.button->y(), y, kSlide, backOut);
    bet.motion->start();
}

// Takes 0 for no bet, else 1 to 5. It doesn't return early when the bet is the same, because
// setEnabled relies on it to raise the sunken buttons again.
void SpritePayTable::selectBet(int credits) {
    constexpr double kBetButtonSelectedOffsetY = 7;
    credits_ = credits;
    if (credits > 0) VideoPokerAssets::playSound("PickBet", this);
    // A choice ends the invitation to press, and clears a light left on the button that is now
    // chosen.
    highlightButtons(false);
    selectedColumn_->setVisible(credits > 0);
    for (int i = 0; i < kMostCredits; ++i) {
        const bool fChosen = i + 1 == credits;
        SpriteBet& bet = buttons_[std::size_t(i)];
        bet.plain->setVisible(!fChosen);
        bet.chosen->setVisible(fChosen);
        // The chosen button sits 7 lower, at -25 instead of -32.
        moveButton(bet, kBetTop + (fChosen ? kBetButtonSelectedOffsetY : 0));
        if (fChosen) selectedColumn_->setPosition(kBetMiddles[i] - 46, kPanelTop + 1);
    }
    colourTexts();
}

void SpritePayTable::setEnabled(bool fEnabled) {
    constexpr double kBetButtonDisabledY = 12;
    setTouchable(fEnabled);
    // credits_ is kept while the table is off, so the former bet comes back, with its sound.
    if (fEnabled) return selectBet(credits_);
    removeHighlight();
    for (SpriteBet& bet : buttons_) moveButton(bet, kBetButtonDisabledY);
}

// Takes an index from 0, not a number of credits. The chosen button stays unlit, so in the running
// light its turn passes with none lit.
void SpritePayTable::light(int bet, bool fLit) {
    buttons_[std::size_t(bet)].lit->setVisible(fLit && bet + 1 != credits_);
}

// Lights one button, puts out the others and books its own next call; the chain runs until
// highlightButtons cancels the pending one.
void SpritePayTable::onTimer() {
    for (int i = 0; i < kMostCredits; ++i) light(i, i == lit_);
    lit_ = (lit_ + 1) % kMostCredits;
    timerHighlight_ = Delayer::call(kEachLit, {this, &SpritePayTable::onTimer});
}

void SpritePayTable::highlightButtons(bool fEnable) {
    // Cancelled even when lighting is wanted, else a second call would leave two chains running.
    if (timerHighlight_) std::exchange(timerHighlight_, nullptr)->cancel();
    for (int i = 0; i < kMostCredits; ++i) light(i, false);
    if (!fEnable) return;
    // The round begins after 200 ms with the button for two credits and comes to the first one
    // last.
    lit_ = 1;
    timerHighlight_ = Delayer::call(kEachLit, {this, &SpritePayTable::onTimer});
}

// More than a getter: without a bet it chooses one credit, with the sound and the new look, so it
// doesn't return 0 for want of a choice.
int SpritePayTable::getBetAmount() {
    if (credits_ == 0) selectBet(1);
    return credits_ * chipsPerCredit_;
}

// Amounts that no button stands for are ignored: at 100 chips per credit 300 picks the third,
// while 250 and 600 change nothing. chipsPerCredit_ must not be 0.
void SpritePayTable::selectBetAmount(int amount) {
    const int credits = amount / chipsPerCredit_;
    if (amount % chipsPerCredit_ == 0 && credits >= 1 && credits <= kMostCredits) selectBet(credits);
}

void SpritePayTable::highlightHand(const VideoPokerWinningHand& winningHand) {
    // Found by name, so the hand passed in may be a copy. An unknown hand, or one without a bet,
    // leaves the marks as they are.
    const auto found = std::ranges::find(hands_, winningHand.name, &VideoPokerWinningHand::name);
    if (found == hands_.end() || credits_ == 0) return;
    constexpr double kHalf = 40;
    lineWinner_ = int(hands_.end() - found) - 1;
    creditsWinner_ = credits_;
    spriteHighlight_->setPosition(kBetMiddles[credits_ - 1] - kHalf, kPanelTop + 2 + lineHeight_ * lineWinner_);
    spriteHighlight_->setVisible(true);
    colourTexts();
}

void SpritePayTable::removeHighlight() {
    // creditsWinner_ may keep its old value, since it has no effect while lineWinner_ is -1.
    lineWinner_ = -1;
    spriteHighlight_->setVisible(false);
    colourTexts();
}

}  // namespace zantalia

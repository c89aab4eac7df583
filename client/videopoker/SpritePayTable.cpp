#include "client/videopoker/SpritePayTable.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "client/videopoker/SpriteCard.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "runtime/Meant.h"

namespace zantalia {

using runtime::make;

static constexpr int kMostCredits = VideoPokerMessages::kMostCredits;
static constexpr double kBetMiddles[kMostCredits] = {145, 245.75, 346.5, 447.25, 548};
static constexpr double kEachLit = 200;
static constexpr double kPanelTop = 8, kBetTop = -32, kNamesWidth = 96;

std::string SpritePayTable::payoutText(int amount) {
    constexpr int kMillion = 1000000, kThousand = 1000;
    if (amount > kMillion) return HelperNumber::toText(double(amount) / kMillion) + "M";
    if (amount > kThousand) return HelperNumber::toText(double(amount) / kThousand) + "K";
    return std::to_string(amount);
}

SpritePayTable::SpritePayTable(const VideoPokerGameType& gameType, int chipsPerCredit, bool isPlayingWithCoins)
    : m_gameType(gameType),
      m_hands(VideoPokerWinningHand::getHands(gameType)),
      m_chipsPerCredit(chipsPerCredit),
      m_buttonRow(make<runtime::Sprite>()),
      m_spriteHighlight(make<runtime::Sprite>()) {
    addChild(m_buttonRow);
    const auto panel = addChild(ArtLibrary::create("MC_Panel_Front"));
    panel->setPosition(2.5, 0);
    panel->setTouchable(false);
    m_selectedColumn = addChild(ArtLibrary::create("MC_Column_Default"));
    m_selectedColumn->setVisible(false);
    m_selectedColumn->setTouchable(false);
    addChild(m_spriteHighlight);
    addTexts(m_hands.size() > 10);
    drawLight();
    for (int credits = 1; credits <= kMostCredits; ++credits) addBet(credits, isPlayingWithCoins);
    for (int line = 0; line < int(m_hands.size()); ++line) addTip(line);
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
    m_tfWinningHands = addText(3, kNamesWidth, runtime::TextAlign::Right);
    std::string names;
    for (auto hand = m_hands.rbegin(); hand != m_hands.rend(); ++hand) names += hand->name + "\n";
    m_tfWinningHands->setText(names);
    m_lineHeight = m_tfWinningHands->lineMetrics(0).height;
    for (std::size_t line = 1; line < m_hands.size(); line += 2) {
        const auto stripe =
            addChildAt(ArtLibrary::create("MC_Paytable_Underline"), childIndex(m_spriteHighlight.get()));
        stripe->setWidth(kNamesWidth);
        stripe->setHeight(m_lineHeight);
        stripe->setPosition(5, kPanelTop + 2 + m_lineHeight * double(line));
        stripe->setTouchable(false);
    }
    for (int credits = 1; credits <= kMostCredits; ++credits) {
        std::string lines;
        for (auto hand = m_hands.rbegin(); hand != m_hands.rend(); ++hand)
            lines += payoutText(hand->getPayout(m_gameType, credits) * m_chipsPerCredit) + "\n";
        m_payoutColumns.push_back(addText(kBetMiddles[credits - 1] - 40, 80, runtime::TextAlign::Center));
        m_payoutColumns.back()->setText(lines);
    }
}

void SpritePayTable::addBet(int credits, bool isPlayingWithCoins) {
    constexpr double kIcon = 17, kTop = 6;
    SpriteBet bet{.button = m_buttonRow->addChild(make<runtime::Sprite>())};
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
    label->setText(StringUtils::formatInteger(credits * m_chipsPerCredit));
    bet.button->addChild(label);
    bet.button->setName("bet" + std::to_string(credits));
    bet.button->setMouseChildren(false);
    bet.button->setButtonMode(true);
    bet.button->setPosition(kBetMiddles[credits - 1] - 48, kBetTop);
    bet.button->listen("click", this, [this, credits] {
        selectBet(credits);
        dispatchEvent(runtime::Event("change"));
    });
    bet.button->listen("rollOver", this, [this, credits] { light(credits - 1, true); });
    bet.button->listen("rollOut", this, [this, credits] { light(credits - 1, false); });
    m_buttons.push_back(bet);
}

void SpritePayTable::drawLight() {
    constexpr double kWidth = 80, kHeight = 13;
    runtime::Paint glow;
    glow.kind = runtime::Paint::Linear;
    glow.stops = {{0, 0x00FFFFFF}, {0.5, 0xCCFFFFFF}, {1, 0x00FFFFFF}};
    glow.matrix = {kWidth, 0, 0, kWidth, 0, 0};
    m_spriteHighlight->graphics().beginFill(glow);
    m_spriteHighlight->graphics().drawRect(0, 0, kWidth, kHeight);
    m_spriteHighlight->graphics().endFill();
    m_spriteHighlight->setVisible(false);
    m_spriteHighlight->setTouchable(false);
}

// The chosen column is yellow, the line under the pointer white, and the hand that has won stands out from both.
void SpritePayTable::colourTexts() {
    constexpr std::uint32_t kChosen = 0xFFFF00, kWon = 0x002288;
    const auto colour = [](LocaleTextField& text, int line, std::uint32_t color) {
        const int begin = text.lineOffset(line);
        text.setTextFormat({.color = color}, begin, begin + text.lineLength(line));
    };
    m_tfWinningHands->setTextColor(Palette::here(Colors::LilacLight));
    if (m_lineMouseOver >= 0) colour(*m_tfWinningHands, m_lineMouseOver, Colors::White);
    if (m_lineWinner >= 0) colour(*m_tfWinningHands, m_lineWinner, Colors::White);
    // A white bar lies below the amount that has won, and phones have the large list.
    setMeant(*m_tfWinningHands, runtime::Meant::Pale, bool(m_payouts));
    for (const auto& column : m_payoutColumns) setMeant(*column, runtime::Meant::Pale, m_lineWinner >= 0 || m_payouts);
    for (int i = 0; i < int(m_payoutColumns.size()); ++i) {
        LocaleTextField& column = *m_payoutColumns[std::size_t(i)];
        const bool fChosen = i + 1 == m_credits;
        column.setTextColor(fChosen ? kChosen : Palette::here(Colors::LilacLight));
        if (m_lineMouseOver >= 0) colour(column, m_lineMouseOver, Colors::White);
        if (m_lineWinner >= 0 && i + 1 == m_creditsWinner) colour(column, m_lineWinner, kWon);
    }
    if (!m_payouts) return;
    std::vector<SpritePayouts::Row> rows;
    for (auto hand = m_hands.rbegin(); hand != m_hands.rend(); ++hand) {
        rows.push_back(
            {hand->name, payoutText(hand->getPayout(m_gameType, std::max(1, m_credits)) * m_chipsPerCredit)});
    }
    m_payouts->show(rows, m_creditsWinner == m_credits ? m_lineWinner : -1);  // it tells what this bet pays
}

void SpritePayTable::showBeside(const Ref<SpritePayouts>& payouts) {
    m_payouts = payouts;
    colourTexts();
}

void SpritePayTable::pointAt(int line) {
    m_lineMouseOver = line;
    colourTexts();
}

// What a hand is, for whoever rests on its name: five cards and a few words.
void SpritePayTable::addTip(int line) {
    constexpr double kWidth = 160, kCardScale = 0.4, kCardStep = 31;
    const VideoPokerWinningHand& hand = m_hands[m_hands.size() - 1 - std::size_t(line)];
    auto place = addChild(make<runtime::Sprite>());
    place->graphics().beginFill(0, 0);
    place->graphics().drawRect(3, kPanelTop + 2 + m_lineHeight * line, kNamesWidth, m_lineHeight);
    place->graphics().endFill();
    place->listen("rollOut", this, [this] { pointAt(-1); });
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
        if (!m_tooltip) m_tooltip = make<ToolTip>(stage2d(), int(kWidth));
        const runtime::Rect at = place->bounds(stage2d());
        m_tooltip->show(place, at.center().x, at.y, Ref<DisplayObject>(tip), ToolTip::kAlignBotLeft);
        m_tooltip->keepSide();  // above its line, not above the whole list
    });
}

void SpritePayTable::moveButton(SpriteBet& bet, double y) {
    constexpr double kSlide = 300;
    static const EasingFunction backOut = Easing::out(&Easing::backIn);
    if (bet.button->y() == y) return;
    if (bet.motion) bet.motion->stop(false, true);
    bet.motion = make<TweenHelper>(Ref<DisplayObject>(bet.button), "y", bet.button->y(), y, kSlide, backOut);
    bet.motion->start();
}

void SpritePayTable::selectBet(int credits) {
    constexpr double kBetButtonSelectedOffsetY = 7;
    m_credits = credits;
    if (credits > 0) VideoPokerAssets::playSound("PickBet", this);
    highlightButtons(false);
    m_selectedColumn->setVisible(credits > 0);
    for (int i = 0; i < kMostCredits; ++i) {
        const bool fChosen = i + 1 == credits;
        SpriteBet& bet = m_buttons[std::size_t(i)];
        bet.plain->setVisible(!fChosen);
        bet.chosen->setVisible(fChosen);
        moveButton(bet, kBetTop + (fChosen ? kBetButtonSelectedOffsetY : 0));
        if (fChosen) m_selectedColumn->setPosition(kBetMiddles[i] - 46, kPanelTop + 1);
    }
    colourTexts();
}

void SpritePayTable::setEnabled(bool fEnabled) {
    constexpr double kBetButtonDisabledY = 12;
    setTouchable(fEnabled);
    if (fEnabled) return selectBet(m_credits);
    removeHighlight();
    for (SpriteBet& bet : m_buttons) moveButton(bet, kBetButtonDisabledY);
}

void SpritePayTable::light(int bet, bool fLit) {
    m_buttons[std::size_t(bet)].lit->setVisible(fLit && bet + 1 != m_credits);
}

void SpritePayTable::onTimer() {
    for (int i = 0; i < kMostCredits; ++i) light(i, i == m_lit);
    m_lit = (m_lit + 1) % kMostCredits;
    m_timerHighlight = Delayer::call(kEachLit, {this, &SpritePayTable::onTimer});
}

void SpritePayTable::highlightButtons(bool fEnable) {
    if (m_timerHighlight) std::exchange(m_timerHighlight, nullptr)->cancel();
    for (int i = 0; i < kMostCredits; ++i) light(i, false);
    if (!fEnable) return;
    m_lit = 1;
    m_timerHighlight = Delayer::call(kEachLit, {this, &SpritePayTable::onTimer});
}

int SpritePayTable::getBetAmount() {
    if (m_credits == 0) selectBet(1);
    return m_credits * m_chipsPerCredit;
}

void SpritePayTable::selectBetAmount(int amount) {
    const int credits = amount / m_chipsPerCredit;
    if (amount % m_chipsPerCredit == 0 && credits >= 1 && credits <= kMostCredits) selectBet(credits);
}

void SpritePayTable::highlightHand(const VideoPokerWinningHand& winningHand) {
    const auto found = std::ranges::find(m_hands, winningHand.name, &VideoPokerWinningHand::name);
    if (found == m_hands.end() || m_credits == 0) return;
    constexpr double kHalf = 40;
    m_lineWinner = int(m_hands.end() - found) - 1;
    m_creditsWinner = m_credits;
    m_spriteHighlight->setPosition(kBetMiddles[m_credits - 1] - kHalf, kPanelTop + 2 + m_lineHeight * m_lineWinner);
    m_spriteHighlight->setVisible(true);
    colourTexts();
}

void SpritePayTable::removeHighlight() {
    m_lineWinner = -1;
    m_spriteHighlight->setVisible(false);
    colourTexts();
}

}  // namespace zantalia

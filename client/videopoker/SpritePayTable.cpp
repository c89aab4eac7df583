#include "client/videopoker/SpritePayTable.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteStage2d.h"
#include "client/videopoker/SpriteCard.h"
#include "client/videopoker/VideoPokerSounds.h"

namespace zantalia {

using runtime::make;

static constexpr double kBetMiddles[] = {145, 245.75, 346.5, 447.25, 548};
static constexpr double kEachLit = 200;
static constexpr double kPanelTop = 8, kBetTop = -32, kNamesWidth = 96;

std::string SpritePayTable::payoutText(int amount) {
    constexpr int kMillion = 1000000, kThousand = 1000;
    if (amount > kMillion) return HelperNumber::toText(double(amount) / kMillion) + "M";
    if (amount > kThousand) return HelperNumber::toText(double(amount) / kThousand) + "K";
    return std::to_string(amount);
}

SpritePayTable::SpritePayTable(const VideoPokerGameType& type, int chipsPerCredit, bool isPlayingWithCoins)
    : type_(type), price_(chipsPerCredit), buttons_(make<runtime::Sprite>()), light_(make<runtime::Sprite>()) {
    const auto& hands = VideoPokerWinningHand::getHands(type);
    addChild(buttons_);
    const auto panel = addChild(ArtLibrary::create("MC_Panel_Front"));
    panel->setPosition(2.5, 0);
    panel->setTouchable(false);
    column_ = addChild(ArtLibrary::create("MC_Column_Default"));
    column_->setVisible(false);
    column_->setTouchable(false);
    addChild(light_);
    addTexts(hands.size() > 10);
    drawLight();
    for (int credits = 1; credits <= 5; ++credits) addBet(credits, isPlayingWithCoins);
    for (int line = 0; line < int(hands.size()); ++line) addTip(line);
    select(0);
}

void SpritePayTable::addTexts(bool fMany) {
    const auto& hands = VideoPokerWinningHand::getHands(type_);
    const auto addText = [&](double x, double width, runtime::TextAlign align) {
        auto text = make<LocaleTextField>();
        text->setDefaultTextFormat({.font = Klocalefont::NORMAL,
                                    .size = fMany ? 10 : 11,
                                    .color = Colors::LilacLight,
                                    .align = align,
                                    .leading = fMany ? 0 : 3});
        text->setMultiline(true);
        text->setSize(width, 180);
        text->setPosition(x, kPanelTop);
        text->setTouchable(false);
        return addChild(text);
    };
    names_ = addText(3, kNamesWidth, runtime::TextAlign::Right);
    std::string names;
    for (auto hand = hands.rbegin(); hand != hands.rend(); ++hand) names += hand->name + "\n";
    names_->setText(names);
    lineHeight_ = names_->lineMetrics(0).height;
    for (std::size_t line = 1; line < hands.size(); line += 2) {
        const auto stripe = addChildAt(ArtLibrary::create("MC_Paytable_Underline"), childIndex(light_.get()));
        stripe->setWidth(kNamesWidth);
        stripe->setHeight(lineHeight_);
        stripe->setPosition(5, kPanelTop + 2 + lineHeight_ * double(line));
        stripe->setTouchable(false);
    }
    for (int credits = 1; credits <= 5; ++credits) {
        std::string lines;
        for (auto hand = hands.rbegin(); hand != hands.rend(); ++hand)
            lines += payoutText(hand->getPayout(type_, credits) * price_) + "\n";
        columns_.push_back(addText(kBetMiddles[credits - 1] - 40, 80, runtime::TextAlign::Center));
        columns_.back()->setText(lines);
    }
}

void SpritePayTable::addBet(int credits, bool isPlayingWithCoins) {
    constexpr double kIcon = 17, kTop = 6;
    Bet bet{.button = buttons_->addChild(make<runtime::Sprite>())};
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
    label->setText(StringUtils::formatInteger(credits * price_));
    bet.button->addChild(label);
    bet.button->setName("bet" + std::to_string(credits));
    bet.button->setMouseChildren(false);
    bet.button->setButtonMode(true);
    bet.button->setPosition(kBetMiddles[credits - 1] - 48, kBetTop);
    bet.button->addEventListener("click", {this, [this, credits] {
                                               select(credits);
                                               dispatchEvent(runtime::Event("change"));
                                           }});
    bet.button->addEventListener("rollOver", {this, [this, credits] { light(credits - 1, true); }});
    bet.button->addEventListener("rollOut", {this, [this, credits] { light(credits - 1, false); }});
    bets_.push_back(bet);
}

void SpritePayTable::drawLight() {
    constexpr double kWidth = 80, kHeight = 13;
    runtime::Paint glow;
    glow.kind = runtime::Paint::Linear;
    glow.stops = {{0, 0x00FFFFFF}, {0.5, 0xCCFFFFFF}, {1, 0x00FFFFFF}};
    glow.matrix = {kWidth, 0, 0, kWidth, 0, 0};
    light_->graphics().beginFill(glow);
    light_->graphics().drawRect(0, 0, kWidth, kHeight);
    light_->graphics().endFill();
    light_->setVisible(false);
    light_->setTouchable(false);
}

// The chosen column is yellow, the line under the pointer white, and the hand that has won stands out from both.
void SpritePayTable::colourTexts() {
    constexpr std::uint32_t kChosen = 0xFFFF00, kWon = 0x002288;
    const auto colour = [](LocaleTextField& text, int line, std::uint32_t color) {
        const int begin = text.lineOffset(line);
        text.setTextFormat({.color = color}, begin, begin + text.lineLength(line));
    };
    names_->setTextColor(Colors::LilacLight);
    if (lineOver_ >= 0) colour(*names_, lineOver_, Colors::White);
    if (lineWon_ >= 0) colour(*names_, lineWon_, Colors::White);
    for (int i = 0; i < int(columns_.size()); ++i) {
        LocaleTextField& column = *columns_[std::size_t(i)];
        const bool fChosen = i + 1 == credits_;
        column.setTextColor(fChosen ? kChosen : Colors::LilacLight);
        if (lineOver_ >= 0) colour(column, lineOver_, Colors::White);
        if (lineWon_ >= 0 && fChosen) colour(column, lineWon_, kWon);
    }
}

void SpritePayTable::pointAt(int line) {
    lineOver_ = line;
    colourTexts();
}

// What a hand is, for whoever rests on its name: five cards and a few words.
void SpritePayTable::addTip(int line) {
    constexpr double kWidth = 160, kCardScale = 0.4, kCardStep = 31;
    const auto& hands = VideoPokerWinningHand::getHands(type_);
    const VideoPokerWinningHand& hand = hands[hands.size() - 1 - std::size_t(line)];
    auto place = addChild(make<runtime::Sprite>());
    place->graphics().beginFill(0, 0);
    place->graphics().drawRect(3, kPanelTop + 2 + lineHeight_ * line, kNamesWidth, lineHeight_);
    place->graphics().endFill();
    place->addEventListener("rollOut", {this, [this] { pointAt(-1); }});
    place->addEventListener(
        "rollOver", {this, [this, line, &hand, place = place.get()] {
                         pointAt(line);
                         auto tip = make<runtime::Sprite>();
                         for (std::size_t i = 0; i < hand.exampleCards.size(); ++i) {
                             const auto card = tip->addChild(SpriteCard::buildFace(hand.exampleCards[i]));
                             card->setScale(kCardScale);
                             card->setX(kCardStep * double(i) - 1);
                         }
                         auto words = make<LocaleTextField>();
                         words->setDefaultTextFormat({.font = Klocalefont::NORMAL,
                                                      .size = 11,
                                                      .color = Colors::Black,
                                                      .align = runtime::TextAlign::Center});
                         words->setWordWrap(true);
                         words->setWidth(kWidth);
                         words->setAutoSize(runtime::TextField::AutoSize::Center);
                         words->setText(hand.description);
                         words->setY(56);
                         tip->addChild(words);
                         if (!tooltip_) tooltip_ = make<ToolTip>(stage2d(), int(kWidth));
                         const runtime::Rect at = place->bounds(stage2d());
                         tooltip_->show(place, at.center().x, at.y, Ref<DisplayObject>(tip), ToolTip::kAlignBotLeft);
                     }});
}

void SpritePayTable::moveButton(Bet& bet, double y) {
    constexpr double kSlide = 300;
    static const EasingFunction backOut = Easing::out(&Easing::backIn);
    if (bet.button->y() == y) return;
    if (bet.motion) bet.motion->stop(false, true);
    bet.motion = make<TweenHelper>(Ref<DisplayObject>(bet.button), "y", bet.button->y(), y, kSlide, backOut);
    bet.motion->start();
}

void SpritePayTable::select(int credits) {
    constexpr double kPressed = 7;
    credits_ = credits;
    if (credits > 0) VideoPokerSounds::play("PickBet", this);
    highlightButtons(false);
    column_->setVisible(credits > 0);
    for (int i = 0; i < 5; ++i) {
        const bool fChosen = i + 1 == credits;
        Bet& bet = bets_[std::size_t(i)];
        bet.plain->setVisible(!fChosen);
        bet.chosen->setVisible(fChosen);
        moveButton(bet, kBetTop + (fChosen ? kPressed : 0));
        if (fChosen) column_->setPosition(kBetMiddles[i] - 46, kPanelTop + 1);
    }
    colourTexts();
}

void SpritePayTable::setEnabled(bool fEnabled) {
    constexpr double kSunk = 12;
    setTouchable(fEnabled);
    if (fEnabled) return select(credits_);
    removeHighlight();
    for (Bet& bet : bets_) moveButton(bet, kSunk);
}

void SpritePayTable::light(int bet, bool fLit) {
    bets_[std::size_t(bet)].lit->setVisible(fLit && bet + 1 != credits_);
}

void SpritePayTable::lightNext() {
    for (int i = 0; i < 5; ++i) light(i, i == lit_);
    lit_ = (lit_ + 1) % 5;
    chase_ = Delayer::call(kEachLit, {this, &SpritePayTable::lightNext});
}

void SpritePayTable::highlightButtons(bool fEnable) {
    if (chase_) std::exchange(chase_, nullptr)->cancel();
    for (int i = 0; i < 5; ++i) light(i, false);
    if (!fEnable) return;
    lit_ = 1;
    chase_ = Delayer::call(kEachLit, {this, &SpritePayTable::lightNext});
}

int SpritePayTable::getBetAmount() {
    if (credits_ == 0) select(1);
    return credits_ * price_;
}

void SpritePayTable::selectBetAmount(int amount) {
    if (amount % price_ == 0 && amount / price_ >= 1 && amount / price_ <= 5) select(amount / price_);
}

void SpritePayTable::highlightHand(const std::string& name) {
    const auto& hands = VideoPokerWinningHand::getHands(type_);
    const auto found = std::ranges::find(hands, name, &VideoPokerWinningHand::name);
    if (found == hands.end() || credits_ == 0) return;
    constexpr double kHalf = 40;
    lineWon_ = int(hands.end() - found) - 1;
    light_->setPosition(kBetMiddles[credits_ - 1] - kHalf, kPanelTop + 2 + lineHeight_ * lineWon_);
    light_->setVisible(true);
    colourTexts();
}

void SpritePayTable::removeHighlight() {
    lineWon_ = -1;
    light_->setVisible(false);
    colourTexts();
}

}  // namespace zantalia

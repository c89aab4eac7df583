#include "client/videopoker/SpritePayTable.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/HelperNumber.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/ToolTip.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using runtime::make;

static constexpr double kBetMiddles[] = {145, 245.75, 346.5, 447.25, 548};
static constexpr double kPanelTop = 8, kBetTop = -32;

std::string SpritePayTable::payoutText(int amount) {
    constexpr int kMillion = 1000000, kThousand = 1000;
    if (amount > kMillion) return HelperNumber::toText(double(amount) / kMillion) + "M";
    if (amount > kThousand) return HelperNumber::toText(double(amount) / kThousand) + "K";
    return std::to_string(amount);
}

SpritePayTable::SpritePayTable(const VideoPokerGameType& type, int chipsPerCredit)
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
    const bool fMany = hands.size() > 10;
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
    names_ = addText(3, 96, runtime::TextAlign::Right);
    std::string names;
    for (auto hand = hands.rbegin(); hand != hands.rend(); ++hand) names += hand->name + "\n";
    names_->setText(names);
    lineHeight_ = names_->lineMetrics(0).height;
    for (int credits = 1; credits <= 5; ++credits) {
        const double middle = kBetMiddles[credits - 1];
        auto column = addText(middle - 40, 80, runtime::TextAlign::Center);
        std::string lines;
        for (auto hand = hands.rbegin(); hand != hands.rend(); ++hand)
            lines += payoutText(hand->getPayout(type, credits) * price_) + "\n";
        column->setText(lines);
        columns_.push_back(column);

        auto bet = make<runtime::Sprite>();
        for (const char* look : {"MC_Bet_Amount_Default", "MC_Bet_Amount_Selected"})
            bet->addChild(ArtLibrary::create(look));
        auto label = make<LocaleTextField>();
        label->setDefaultTextFormat(
            {.font = Klocalefont::BOLD, .size = 15, .color = Colors::White, .align = runtime::TextAlign::Center});
        label->setSize(92, 22);
        label->setPosition(2, 5);
        label->setText(StringUtils::formatInteger(credits * price_));
        bet->addChild(label);
        bet->setName("bet" + std::to_string(credits));
        bet->setMouseChildren(false);
        bet->setButtonMode(true);
        bet->setPosition(middle - 48, kBetTop);
        TouchButtonHelper::addClickSound(bet.get());
        bet->addEventListener("click", {this, [this, credits] { select(credits); }});
        bets_.push_back(buttons_->addChild(bet));
    }
    // What a hand is, for whoever rests on its name.
    for (std::size_t i = 0; i < hands.size(); ++i) {
        auto line = make<runtime::Sprite>();
        line->graphics().beginFill(0, 0);
        line->graphics().drawRect(3, kPanelTop + 2 + lineHeight_ * double(i), 96, lineHeight_);
        line->graphics().endFill();
        addChild(line);
        ToolTip::addTooltipToObject(line.get(), FS(hands[hands.size() - 1 - i].description));
    }
    select(0);
}

void SpritePayTable::select(int credits) {
    constexpr double kPressed = 7;
    credits_ = credits;
    column_->setVisible(credits > 0);
    for (int i = 0; i < 5; ++i) {
        const bool fChosen = i + 1 == credits;
        bets_[std::size_t(i)]->childAt(0)->setVisible(!fChosen);
        bets_[std::size_t(i)]->childAt(1)->setVisible(fChosen);
        bets_[std::size_t(i)]->setY(kBetTop + (fChosen ? kPressed : 0));
        columns_[std::size_t(i)]->setTextColor(fChosen ? 0xFFFF00 : Colors::LilacLight);
        if (fChosen) column_->setPosition(kBetMiddles[i] - 46, kPanelTop + 1);
    }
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
    const double line = double(hands.end() - found - 1);
    light_->graphics().clear();
    light_->graphics().beginFill(Colors::White, 0.35);
    light_->graphics().drawRect(3, kPanelTop + 2 + lineHeight_ * line, kBetMiddles[credits_ - 1] + 43, lineHeight_);
    light_->graphics().endFill();
}

void SpritePayTable::removeHighlight() {
    light_->graphics().clear();
}

}  // namespace zantalia

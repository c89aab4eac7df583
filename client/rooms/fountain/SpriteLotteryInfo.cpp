#include "client/rooms/fountain/SpriteLotteryInfo.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/text/StringUtils.h"
#include "client/rooms/addons/Soho.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;
using runtime::TextFormat;
using runtime::Timer;

static constexpr double kPanelWidth = 220, kPanelHeight = 210;

static TextFormat panelText(double size, bool fBold = true) {
    return {.font = fBold ? Klocalefont::BLACK : Klocalefont::NORMAL, .size = size, .color = Colors::Cream};
}

static double smallText() {
    return TextHelper::isOnPhone() ? 19 : 14;  // the panel stands back in the room
}

static Ref<LocaleTextField> addCentred(Sprite& panel, const FString& text, const TextFormat& format, double y) {
    auto field = panel.addChild(TextHelper::buildDialogText(text, format));
    field->setPosition((kPanelWidth - field->width()) / 2, y);
    return field;
}

static void addCoins(Sprite& panel, const Ref<LocaleTextField>& amount, double x, double y, double size) {
    auto coin = panel.addChild(ArtLibrary::create("Coin_Med"));
    SpriteHelper::scaleToFit(*coin, size, size);
    coin->setPosition(x, y);
    amount->setPosition(x + size + 5, y + (size - amount->height()) / 2);
    panel.addChild(amount);
}

SpriteLotteryInfo::SpriteLotteryInfo(const LotteryStatus& status) : jackpot_(std::max(status.coinTotal - 1000, 0)) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, kPanelWidth, kPanelHeight, Colors::PlumDeep, 24, 0.92);
    DrawUtils::drawRoundRect(graphics(), 0, 0, kPanelWidth, kPanelHeight, Colors::Gold, 24, 1, 2);
    const bool fPhone = TextHelper::isOnPhone();
    addCentred(*this, LS("lottery.soho.last_winner"), panelText(smallText()), fPhone ? 5 : 8);
    if (status.last && !status.last->thumbnail.empty()) addWinner(*status.last, 28);
    addCentred(*this, LS("lottery.soho.current_jackpot"), panelText(smallText()), fPhone ? 80 : 84);

    constexpr double kCoin = 28, kWidest = 94;
    amount_ = TextHelper::buildDialogText(FString(StringUtils::formatInteger(status.coinTotal)), panelText(22));
    amount_->setTextColor(Colors::Gold);
    if (amount_->width() > kWidest) amount_->setScale(kWidest / amount_->width());
    addCoins(*this, amount_, (kPanelWidth - kCoin - 5 - amount_->width()) / 2, fPhone ? 108 : 102, kCoin);
    showJackpot();

    auto call = addChild(make<LocaleTextField>());
    TextFormat format = panelText(13, false);
    format.align = runtime::TextAlign::Center;
    call->setDefaultTextFormat(format);
    call->setMultiline(true);
    call->setWordWrap(true);
    call->setWidth(kPanelWidth - 10);
    call->setAutoSize(runtime::TextField::AutoSize::Center);
    call->setText(LS("lottery.soho.click"));
    call->setPosition(5, 136);
    call->setVisible(!fPhone);  // there the arrow says it
    auto arrow = addChild(Soho::makeArrow());
    arrow->setScale(0.6);
    arrow->setPosition(kPanelWidth / 2 - 18, 158);

    setMouseChildren(false);
    setButtonMode(true);
    const int left = status.coinTotal - int(jackpot_);
    counting_ = make<Timer>(50, left, runtime::Listener(this, [this] {
                                ++jackpot_;
                                showJackpot();
                            }));
    if (left > 0) counting_->start();
    listen("removedFromStage", this, [this] { counting_->stop(); });
}

void SpriteLotteryInfo::addWinner(const LotteryWinner& winner, double y) {
    constexpr double kHead = 48, kNameWidth = 122;
    auto head = addChild(
        make<SpriteLoader>(int(kHead), int(kHead), Interface::cdnDynamicPersonal() + winner.thumbnail + "/head.png"));
    head->setPosition(22, y);
    auto name = addChild(TextHelper::buildDialogText(FString(winner.name), panelText(smallText())));
    if (name->width() > kNameWidth) name->setScale(kNameWidth / name->width());
    name->setPosition(80, y + 2);
    auto coins = TextHelper::buildDialogText(FString(StringUtils::formatInteger(winner.coins)), panelText(smallText()));
    addCoins(*this, coins, 80, y + 24, 18);
}

void SpriteLotteryInfo::add(int coins) {
    jackpot_ += coins;
    showJackpot();
}

void SpriteLotteryInfo::showJackpot() { amount_->setText(StringUtils::formatInteger(jackpot_)); }

// --- the arrow ---

BouncingArrow::BouncingArrow() : shape_(addChild(make<Sprite>())) {
    auto& g = shape_->graphics();
    g.beginFill(Colors::Gold);
    g.drawRect(10, 0, 40, 20);
    g.moveTo(0, 20);
    g.lineTo(60, 20);
    g.lineTo(30, 40);
    g.lineTo(0, 20);
    g.endFill();
    FilterHelper::setFiltersFor(shape_.get(), {runtime::Filter::glow(Colors::Cream, 0.8, 6, 6)});
    move();
}

void BouncingArrow::move() {
    constexpr double kTop = 10, kBottom = 30, kFall = 800, kRise = 400;
    const bool fRises = shape_->y() > kTop;
    tween_ = make<TweenHelper>(shape_, "y", shape_->y(), fRises ? kTop : kBottom, fRises ? kRise : kFall,
                               fRises ? EasingFunction() : EasingFunction(&Easing::bounceOut));
    tween_->start(0, false, {this, &BouncingArrow::move});
}

}  // namespace zantalia

#include "client/prizes/bubbler/PrizesWon.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/core/text/StringUtils.h"
#include "client/prizes/bubbler/PrizeBubblerMessageHandler.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Palette.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia::bubbler {

using namespace runtime;

static constexpr double kCoinPulse = 500, kCoinLarge = 0.3;

PrizesWon::PrizesWon(int width, int height, Ref<PrizeBubblerMessageHandler> handler)
    : width_(width), height_(height), next_{double(kPrizeLeft), height / 2.0 - 1}, handler_(std::move(handler)) {
    setName("tray");
    Paint fall;
    fall.kind = Paint::Linear;
    fall.matrix = Matrix::scaling(height, height) * Matrix::rotation(std::numbers::pi / 2);
    fall.stops = {
        {0, 0xFF000000 | Palette::here(Colors::VioletDeep)}, {1, 0xFF000000 | Palette::here(Colors::PlumDeep)}};
    graphics().beginFill(fall);
    graphics().drawRect(0, 0, width, height);
    graphics().endFill();
    setMouseEnabled(false);

    constexpr double kLargest = 17;  // below the coin
    coins_ = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = std::min(TextHelper::legible(12), kLargest), .color = Colors::White},
        FS(""), 60);
    coins_->setY(height - 20);
    coins_->setTouchable(false);
    addChild(coins_);
}

// --- what is in it ---

Point PrizesWon::getNextPosition() {
    const Point position = next_;
    next_.x += kPrizeSpacing;
    if (next_.x > width_ - 20) next_.x = kPrizeLeft;
    removePrizeAtPosition(position.x);
    return position;
}

void PrizesWon::addPrize(const Ref<PrizeItem>& item) {
    if (!item->getImage()) return;
    item->listen("complete", this, [this, item = item.get()] { onLanded(*item); });
    addChild(item->getImage());
    prizes_.push_back(item);
}

void PrizesWon::removePrize(const Ref<PrizeItem>& item) {
    const auto found = std::ranges::find(prizes_, item);
    if (found == prizes_.end()) return;
    const Ref<PrizeItem> kept = item;
    prizes_.erase(found);
    if (kept->getImage()) kept->getImage()->removeFromParent();
    kept->setImage(nullptr);
    if (kept->isCoins()) addCoins(-kept->getCoinAmount());
}

void PrizesWon::removeAllPrizes() {
    const std::vector<Ref<PrizeItem>> all = prizes_;
    for (auto item = all.rbegin(); item != all.rend(); ++item) {
        if (!(*item)->isCoins()) removePrize(*item);
    }
    next_.x = kPrizeLeft;
}

void PrizesWon::removePrizeAtPosition(double x) {
    const std::vector<Ref<PrizeItem>> all = prizes_;
    for (const auto& item : all) {
        if (!item->isCoins() && std::abs(item->getDest().x - x) < kPrizeSpacing / 4.0) removePrize(item);
    }
}

// --- landing ---

void PrizesWon::onLanded(PrizeItem& item) {
    if (std::ranges::find(prizes_, &item, &Ref<PrizeItem>::get) == prizes_.end()) return;
    if (item.isCoins()) return onCoinsLanded(item);
    PrizeImage& image = *item.getImage();
    image.setName("wonThing");
    ToolTip::addTooltipToObject(&image, item.getName(), ToolTip::kAlignTopCenter, nullptr, 0);
    if (item.getSellPrice() <= 0) return;
    image.setButtonMode(true);
    image.listen("click", this, [this, item = &item] { askToSell(*item); });
}

void PrizesWon::onCoinsLanded(PrizeItem& item) {
    if (!coinImage_) {
        coinImage_ = item.getImage();
    } else {
        item.getImage()->removeFromParent();
    }
    item.setImage(nullptr);
    addCoins(item.getCoinAmount());
    addChild(coins_);
    pulse_ = make<ValueTween>(this, coinImage_->scaleX(), kCoinLarge, kCoinPulse);
}

void PrizesWon::onTweenUpdate(double scale) { coinImage_->setScale(scale); }

void PrizesWon::onTweenEnd(double scale) {
    onTweenUpdate(scale);
    if (scale > PrizeImage::kRest) pulse_ = make<ValueTween>(this, scale, PrizeImage::kRest, kCoinPulse);
}

void PrizesWon::addCoins(int amount) {
    coinTotal_ = std::max(0, coinTotal_ + amount);
    coins_->setText(FS(coinTotal_ > 0 ? "x " + StringUtils::formatInteger(coinTotal_) : ""));
    if (coinImage_) coinImage_->setVisible(coinTotal_ > 0);
}

// --- selling ---

void PrizesWon::askToSell(PrizeItem& item) {
    toSell_ = Ref<PrizeItem>(&item);
    auto sell = make<Dlb>(LS("prizewheel.sell"), Dlb::Function(this, [this] { this->sell(); }));
    make<DialogMessageBox>(
        LS("prizewheel.sell_title", item.getName()),
        LS("prizewheel.sell_text", StringUtils::formatInteger(item.getSellPrice())),
        DialogBase2::Dlbs{sell, DialogBase2::createDlbCancel()})
        ->showModal();
}

void PrizesWon::sell() {
    const Ref<PrizeItem> item = std::exchange(toSell_, nullptr);
    if (item && handler_->sellItem(*item)) removePrize(item);
}

}  // namespace zantalia::bubbler

#include "client/shopping/PurchaseConfirmation.h"

#include "client/assets/ArtLibrary.h"
#include "client/catalog/SpriteCharmStars.h"
#include "client/model/Item.h"
#include "client/shopping/SpriteButtonPrice.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr int kWidth = 620, kHeight = 400, kPicture = 225, kColumn = 290;

DialogVisualPurchaseConformation::DialogVisualPurchaseConformation(
    const Ref<Item>& item, const FString& title, const Price& price, const Charm& charm, Answer onComplete)
    : DialogBase2(kWidth, kHeight, {}, title, {.fCloseX = true}), item_(item), complete_(onComplete) {
    layout();
    picture_ = make<LoaderItem>(*item_, LoaderItem::Function(this, &DialogVisualPurchaseConformation::showPicture));
    addWords(charm);
    addPrice(price, charm);
    if (item_->isEliteFood()) addCashBack();
    listen("close", this, [this] { answer(false); });
}

// Whatever closes it answers, and nothing answers twice.
void DialogVisualPurchaseConformation::answer(bool fYes) { std::exchange(complete_, nullptr)(fYes); }

void DialogVisualPurchaseConformation::showPicture(LoaderItem& picture) {
    addChild(Ref<LoaderItem>(&picture));
    SpriteHelper::scaleToFit(picture, kPicture, kPicture, true);
    SpriteHelper::centerUsingImageBounds(picture, xLeft() + kPicture / 2 + 16, yCenter());
    const char* ribbon = item_->type_ == "le" ? "Ribbon_Limited" : item_->type_ == "mo" ? "Ribbon_Monthly" : nullptr;
    if (!ribbon) return;
    auto mark = addChild(ArtLibrary::create(ribbon));
    mark->setPosition(xLeft() + kPicture + 16 - mark->width(), yTop());
}

void DialogVisualPurchaseConformation::addWords(const Charm& charm) {
    const int width = int(xRight()) - kColumn;
    const std::uint32_t color = *Styles::textformatDialogText.color;  // the frame is the world's
    auto name = TextHelper::buildDialogText(FS(item_->getName()), TextHelper::setFormat(24, Klocalefont::BOLD, color));
    name->setScale(std::min(1.0, width / name->width()));
    auto about = make<LocaleTextField>();
    about->setDefaultTextFormat(TextHelper::setFormat(17, Klocalefont::NORMAL, color));
    about->setMultiline(true);
    about->setWordWrap(true);
    about->setWidth(width);
    about->setText(FS(item_->getDescription()));
    about->setHeight(about->textHeight() + 4);
    Layr::List column = {name, 5, about};
    if (charm.fIsCharmTotem) {
        auto luck = make<Sprite>();
        auto words = TextHelper::addDialogText(
            *luck, LS("dialog.buy_totems_direct.payout"), 0, 4, TextHelper::setFormat(16, Klocalefont::BOLD, color));
        constexpr double kStar = 32;
        luck->addChild(make<SpriteCharmStars>(item_->getBuyPriceGems(), item_->isAnyFoodBox(), kStar))
            ->setPosition(words->width() + 14, words->y() + (words->height() - kStar) / 2);
        column.insert(column.end(), {14, luck});
    }
    if (item_->type_ == "le") {
        column.insert(column.end(),
                      {14, TextHelper::buildCenteredLabel(
                               Styles::textformatDialogText, LS("dialog.buy_totems_direct.confirmation.ltd"), width)});
    }
    Layr::listV(Layr::Center, int(yCenter()) - 26, column, this);
    Layr::alignX(Layr::Left, kColumn, column);
}

void DialogVisualPurchaseConformation::addPrice(const Price& price, const Charm& charm) {
    constexpr int kMargin = 10;
    auto buy = addChild(make<SpriteButtonPrice>(
        price.kcurrency, price.amount,
        Btncontrol::Function(this,
                             [this] {
                                 answer(true);
                                 close();
                             }),
        130, Kbutton::Positive()));
    buy->setName("Buy");
    buy->setPosition(xRight() - buy->width() - kMargin, yBottom() - buy->height() - kMargin);
    addExtras(buy->x() - 14, buy->y() + buy->height() / 2, charm);
    if (price.before <= price.amount) return;
    auto before = addChild(make<SpriteMoney>(price.before, price.kcurrency, 16, Colors::FadedDark, true));
    before->setPosition(buy->x() - before->width() - 14, buy->y() + (buy->height() - before->height()) / 2);
    setMeant(*before, Meant::Loose);  // struck out
    auto line = addChild(make<Sprite>());
    DrawUtils::fillRect(line->graphics(), before->x() - 3, before->y() + before->height() / 2 - 1, before->width() + 6,
                        2, Colors::Rose);
}

// Beside the price: a second one, and what a jackpot would bring.
void DialogVisualPurchaseConformation::addExtras(double right, double middle, const Charm& charm) {
    constexpr int kLine = 20;
    const TextFormat format = TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Gold);
    std::vector<Ref<Sprite>> lines;
    if (charm.coinJackpotBonus > 0) {
        auto line = lines.emplace_back(make<Sprite>());
        auto coins = line->addChild(make<SpriteMoney>(charm.coinJackpotBonus, Kcurrency::Coin, 15, Colors::Gold, true));
        auto words =
            line->addChild(TextHelper::buildDialogText(LS("dialog.buy_totems_direct.confirmation.jackpot"), format));
        words->setPosition(coins->width() + 6, (coins->height() - words->height()) / 2);
    }
    if (charm.f2for1Charm) {
        lines.emplace_back(make<Sprite>())
            ->addChild(TextHelper::buildDialogText(LS("dialog.buy_totems_direct.confirmation.2for1"), format));
    }
    double y = middle - kLine * double(lines.size()) / 2;
    for (const Ref<Sprite>& line : lines) {
        line->setPosition(right - line->width(), y);
        addChild(line);
        y += kLine;
    }
}

void DialogVisualPurchaseConformation::addCashBack() {
    constexpr int kLogo = 44, kWords = 150;
    auto logo = addChild(ArtLibrary::create("MC_VIP_CashBack_Logo"));
    SpriteHelper::scaleToFit(*logo, kLogo, kLogo);
    SpriteHelper::centerUsingImageBounds(*logo, xLeft() + kLogo / 2, yBottom() - kLogo / 2);
    auto words = addChild(TextHelper::buildWrappedText(
        TextHelper::setFormat(12, Klocalefont::NORMAL, *Styles::textformatDialogText.color),
        LS("dialog.buy_totems_direct.only_elete_members"), kWords));
    words->setPosition(xLeft() + kLogo + 8, yBottom() - (kLogo + words->height()) / 2);
}

}  // namespace zantalia

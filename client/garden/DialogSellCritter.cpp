#include "client/garden/DialogSellCritter.h"

#include "client/assets/ArtLibrary.h"
#include "client/condo/CondoInfo.h"
#include "client/core/text/StringUtils.h"
#include "client/garden/CritterPicture.h"
#include "client/inventory/list/LibAsset.h"
#include "client/model/Mcache.h"
#include "client/model/Player.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFrameHeight = 155, kIcon = 20, kBesideText = 8;
static constexpr int kButtonWidth = 142, kButtonHeight = 28, kButtonRow = 356, kPetRow = 32;

DialogSellCritter::DialogSellCritter(const Ref<FurnitureItem>& nest, const Ref<Hatchling>& critter, Sold onSold,
                                     Kept onKept)
    : SpriteModal(true), nest_(nest), critter_(critter), onSold_(std::move(onSold)), onKept_(std::move(onKept)) {
    const FurnitureItem& item = *critter->getItem();
    auto background = addChild(ArtLibrary::create("NestStore_Background"));
    background->setWidth(kWidth);
    background->setHeight(kHeight);
    auto frame = addChild(make<Sprite>());
    DrawUtils::fillRoundRect(frame->graphics(), kLeft, kLeft, kWidth - 2 * kLeft, kFrameHeight, Colors::PlumDeep, 10);
    auto picture = addChild(make<CritterPicture>(*critter, 300, 130));
    picture->setPosition(kWidth / 2.0, kLeft + kFrameHeight / 2);
    auto logo = addChild(make<CritterGardenLogo>());
    logo->setScale(0.25);
    logo->setPosition(kWidth - kLeft - 8 - logo->width(), kLeft + kFrameHeight - 6 - logo->height());

    auto name =
        TextHelper::buildDialogText(critter->getName(), TextHelper::setFormat(22, Klocalefont::BOLD, Colors::Cream));
    TextHelper::scaleToSize(*name, kWidth - 2 * kLeft);
    name->setPosition((kWidth - name->width()) / 2, kLeft + kFrameHeight + 8);
    addChild(name);
    y_ = name->y() + name->height() + 8;

    const int sale = item.sellPrice_, cost = item.buyPriceCoins_;
    const bool fSells = cost > 0 && sale >= cost;
    if (fSells) addLine(LS("condo.hatch.sell_price", StringUtils::formatInteger(sale)), false);
    addLine(LS("condo.hatch.sell_cost", StringUtils::formatInteger(cost > 0 ? cost : item.buyPriceGems_)), cost == 0);
    if (fSells) addLine(LS("condo.hatch.sell_profit", StringUtils::formatInteger(sale - cost)), false);
    addButtons(kButtonRow - (item.upgradeItemID_ ? kPetRow : 0), fSells);

    auto close = addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { this->close(); })));
    close->setPosition(kWidth - close->width() + 6, -6);
    if (!item.upgradeItemID_) return;
    Mcache::getItemInfo({item.upgradeItemID_}, {this, [this](ParamsGetItemInfo* info) {
                                                    if (info && info->item()) showPet(info->item());
                                                }});
}

DialogSellCritter::~DialogSellCritter() = default;

void DialogSellCritter::addLine(const FString& text, bool fGems) {
    auto line =
        addChild(TextHelper::buildDialogText(text, TextHelper::setFormat(15, Klocalefont::NORMAL, Colors::Cream)));
    const Ref<DisplayObject> icon = addChild(fGems ? LibAsset::createIconGem() : Asset::createIconCoin());
    icon->setScale(icon->scaleX() * std::min(kIcon / icon->width(), kIcon / icon->height()));
    const double width = line->width() + kBesideText + icon->width();
    line->setPosition((kWidth - width) / 2, y_);
    icon->setPosition(line->x() + line->width() + kBesideText, y_ + (line->height() - icon->height()) / 2);
    y_ += line->height() + 4;
}

void DialogSellCritter::addButtons(double y, bool fSells) {
    Layr::List row;
    const auto add = [&](const FString& label, void (DialogSellCritter::*action)()) {
        auto button = make<SpriteButtonText>(
            Kbutton::SmallClear(), label, Btncontrol::Function(this, action), kButtonWidth, kButtonHeight);
        button->setTextColor(Colors::Ink);
        button->setY(y);
        if (!row.empty()) row.push_back(12);
        row.push_back(button);
        return button;
    };
    const int sale = critter_->getItem()->sellPrice_;
    if (fSells) {
        add(LS("condo.hatch.btn_sell", StringUtils::formatInteger(sale)), &DialogSellCritter::onClickSell)
            ->setName("sellCritter");
    }
    if (SocialHelper::isConnected()) add(LS("profile.button.fbshare"), &DialogSellCritter::share);
    Layr::listH(Layr::Center, kWidth / 2, row, this);
}

void DialogSellCritter::share() {
    SocialHelper::publishTouch(
        {.trackingTag = "shareCritter",
         .title = LS("share.facebook.crittertitle", critter_->getName()).toString(),
         .description = LS("share.facebook.critterdesc", critter_->getName(), nest_->getName()).toString(),
         .linkArgs = "?act=garden&landing=1004",
         .imgUrl = critter_->getImageURL()});
}

void DialogSellCritter::showPet(const Ref<Item>& pet) {
    pixiePetItem_ = pet;
    const int gems = pet->getBuyPriceGems();
    auto text = TextHelper::buildDialogText(
        LS("condo.hatch.buycritter"), TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Cream));
    auto buy = make<SpriteButtonText>(
        Kbutton::SmallClear(), gems > 0 ? LS("condo.hatch.btn_buy", gems) : LS("condo.hatch.btn_keep"),
        Btncontrol::Function(this, [this] { onClickBuy(); }), 120, kButtonHeight);
    buy->setTextColor(Colors::Ink);
    buy->setName("keepCritter");
    const double width = text->width() + 12 + buy->width(), x = (kWidth - width) / 2, y = kButtonRow + 4;
    text->setPosition(x, y + (kButtonHeight - text->height()) / 2);
    buy->setPosition(x + text->width() + 12, y);
    auto frame = addChild(make<Sprite>());
    DrawUtils::drawRoundRect(frame->graphics(), x - 8, y - 4, width + 16, kButtonHeight + 8, Colors::White, 8, 0.6, 1);
    addChild(text);
    addChild(buy);
}

void DialogSellCritter::onClickSell() {
    const Ref<DialogSellCritter> keep(this);
    close();
    onSold_({critter_});
}

void DialogSellCritter::onClickBuy() {
    Player* owner = CondoInfo::getOwner();
    if (!pixiePetItem_ || purchase_ || !owner) return;
    purchase_ = make<HelperBuyItem>();
    for (const char* type : {HelperBuyItem::BUY_ITEM_INITIAL_ERROR, HelperBuyItem::BUY_ITEM_USER_CANCEL}) {
        purchase_->listen(type, this, &DialogSellCritter::close);
    }
    purchase_->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, &DialogSellCritter::onPetBought);
    purchase_->buyItem(
        *pixiePetItem_, *owner,
        {.kshoppingmethod = KshoppingMethod::BuyCritters, .fShowSuccess = false, .fConfirm = pixiePetItem_->isGems()});
}

void DialogSellCritter::onPetBought(EventBuyItemComplete& event) {
    const Ref<DialogSellCritter> keep(this);
    close();
    if (!event.kserror.fSuccess()) return;
    const char* text = pixiePetItem_->isGems() ? "condo.hatch.buyconfirm" : "condo.hatch.buyconfirm0";
    inform(FString(), LS(text, pixiePetItem_->getName()));
    onKept_();
}

}  // namespace zantalia

#include "client/party/wizard/SpritePanelEntranceFee.h"

#include "client/catalog/CharmAutoEquip.h"
#include "client/model/Kcurrency.h"
#include "client/model/Kpartyset.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/shopping/SpriteSimpleShop.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static Ref<LocaleTextField> feeText(const FString& text, const char* face, std::uint32_t color) {
    return TextHelper::buildDialogText(text, TextHelper::setFormat(14, face, color));
}

// Of what stands below the charms.
static int lineHeight() { return int(TextHelper::legible(14) * 1.2) + 6; }

SpritePanelEntranceFee::SpritePanelEntranceFee(int width, int height)
    : SpritePanelBase(
          width, height, LS("event_dialog.create.entrance_fee.title"), FString::Empty, true, Ends::WithPublish) {
    constexpr int kStrip = 28;
    setFShowContinueButton(false);
    auto strip = addChild(make<Sprite>());
    strip->setY(-kStrip - 1);  // in the row of the subtitle, which it has none of
    DrawUtils::fillRoundRect(strip->graphics(), 0, 0, width, kStrip, Colors::PlumDeep, 12, 0.9);
    const int guests = Props::Shell::cplayerMaximumToStartParty();
    const Layr::List words{
        feeText(LS("event_dialog.create.hostcharm.1"), Klocalefont::BOLD, Colors::Gold), 8,
        feeText(LS("event_dialog.create.hostcharm.3", guests, guests), Klocalefont::NORMAL, Colors::Cream)};
    Layr::listH(Layr::Center, width / 2, words, strip.get());
    Layr::alignY(Layr::Center, kStrip / 2, words);

    constexpr int kInARow = 6;
    shop_ = addChild(make<SpriteSimpleShop>(width, height - 2 * lineHeight() - 12, width / kInARow));
    shop_->setY(6);
    shop_->showItemIds(Pcache::playerMe()->kpartyset->rgitemidCharm(), {this, &SpritePanelEntranceFee::onShown});
}

void SpritePanelEntranceFee::onShown() {
    constexpr int kCountWidth = 100;
    if (shop_->fEmpty()) {
        auto none = TextHelper::buildCenteredLabel(
            TextHelper::setFormat(16, Klocalefont::NORMAL, colorText()), LS("event_dialog.create.entrance_fee.empty"),
            dxWidth - 80);
        Layr::centerX(dxWidth / 2, none, this);
        return Layr::centerY(dyHeight / 2, {none});
    }
    shop_->setItemidSelected(Pcache::playerMe()->kpartyset->rgitemidCharm().front());
    const int foot = dyHeight - 2 * lineHeight();
    auto quantity = addChild(feeText(LS("event_dialog.create.entrance_fee.quantity"), Klocalefont::BOLD, colorText()));
    quantity->setPosition(0, foot);
    count_ = addChild(make<SpriteCombobox>(kCountWidth, SpriteCombobox::Options{.fListAbove = true}));
    count_->setName("charmCount");
    for (const int count : PartyWish::RG_CHARMS_PER_PLAYER) count_->addTextItem(std::to_string(count), count);
    count_->selectItem(0);
    count_->setPosition(quantity->width() + 8, foot - 3);
    addChild(feeText(LS("event_dialog.create.extra_charm", kCharmsWorn), Klocalefont::NORMAL, colorHint()))
        ->setPosition(0, foot + lineHeight());
    labelTotal_ = addChild(feeText(LS("event_dialog.create.entrance_fee.total_cost"), Klocalefont::BOLD, colorText()));
    total_ = addChild(make<SpriteMoney>(0, Kcurrency::Gem, 18, colorText(), true));
    for (const Ref<DisplayObject>& part : {Ref<DisplayObject>(labelTotal_), Ref<DisplayObject>(total_)})
        part->setY(foot);
    showTotal();
    shop_->listen(SpriteSimpleShop::SELECTION, this, &SpritePanelEntranceFee::showTotal);
    count_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, &SpritePanelEntranceFee::showTotal);
    setFShowContinueButton(true);
}

void SpritePanelEntranceFee::showTotal() {
    total_->setMoney(getTotalPrice());
    Layr::listH(Layr::Right, dxWidth, {labelTotal_, 8, total_});
}

int SpritePanelEntranceFee::count() const { return count_ ? int(count_->getSelectedValue().number().value_or(0)) : 0; }

int SpritePanelEntranceFee::getTotalPrice() const {
    const Item* item = shop_->itemSelected();
    return item ? item->getBuyPriceGems() * count() : 0;
}

void SpritePanelEntranceFee::updateEventMessage(PartyWish& wish) {
    const Item* item = shop_->itemSelected();
    wish.itemidEntranceFee = item ? item->getItemID() : 0;
    wish.countEntranceFee = count();
}

}  // namespace zantalia

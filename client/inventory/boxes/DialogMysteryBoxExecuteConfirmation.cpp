#include "client/inventory/boxes/DialogMysteryBoxExecuteConfirmation.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/inventory/boxes/BoxDialogs.h"
#include "client/inventory/boxes/buyAnotherBox.h"
#include "client/model/Mcache.h"
#include "client/model/Player.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kRevealScale = 0.75;
static constexpr int kRevealHeight = 420, kBurst = 100, kBoxHeight = 180, kButtonWidth = 116;

DialogMysteryBoxExecuteConfirmation::DialogMysteryBoxExecuteConfirmation(Ref<Item> item, Confirmed confirmed)
    : DialogBase2(510, 440, {}, LS("store.shop_category_label.general.special.mystery.long"), {.fCloseX = true}),
      itemBox(std::move(item)),
      confirmed_(std::move(confirmed)),
      below_(make<Sprite>()) {
    layout();
    reveal_ = ArtLibrary::create<Clip>("MC_MysteryBox_Reveal");
    ClipHelper::stop(reveal_.get(), 1);
    reveal_->setScale(kRevealScale);
    addChild(reveal_)->setPosition(xCenter() - reveal_->width() / 2, yTop());
    showBox();
}

void DialogMysteryBoxExecuteConfirmation::showBox() {
    auto* star = dynamic_cast<Container*>(SpriteHelper::getByName(reveal_.get(), "star"));
    if (!star) throw std::logic_error("MC_MysteryBox_Reveal has no star");
    for (int i = 0; i < 2 && star->numChildren() > 0; ++i) star->removeChildAt(0);
    picture_ = make<LoaderItem>(*itemBox, LoaderItem::Function(this, [star = Ref<Container>(star)](LoaderItem& box) {
        star->addChild(Ref<LoaderItem>(&box));
        SpriteHelper::scaleToFit(box, 2 * kBoxHeight, kBoxHeight, true);
        SpriteHelper::centerUsingImageBounds(box, 0, 0);
    }));
    auto name = TextHelper::buildDialogText(itemBox->getName(), Styles::textformatMysteryItemLabel);
    Layr::centerX(xCenter(), name, below_.get());
    const double floor = reveal_->y() + kRevealHeight * kRevealScale;
    name->setY(reveal_->y() + 8);  // the stage leaves no room below it
    auto open = make<SpriteButtonText>(
        Kbutton::BigSilver(), LS("profile.mystery_box.button_open"),
        Btncontrol::Function(this, &DialogMysteryBoxExecuteConfirmation::onOpenBox), kButtonWidth);
    Layr::centerX(xCenter(), open, below_.get());
    Layr::centerY(int(floor + yBottom()) / 2, {open});
    addChild(below_);
}

void DialogMysteryBoxExecuteConfirmation::onOpenBox() {
    if (!below_->parent()) return;
    below_->removeFromParent();
    confirmed_(itemBox);
    ClipHelper::playRealtime(
        reveal_.get(), kBurst, reveal_->totalFrames() - 1, 30, {}, {this, [this] { reveal_->removeFromParent(); }});
}

// --- what was inside ---

void DialogMysteryBoxExecuteConfirmation::addItem(const Ref<Item>& itemMysteryBox, int itemid, Callback<void()> onClose,
                                                  const Ref<Player>& player) {
    itemBox = itemMysteryBox;
    onClose_ = std::move(onClose);
    player_ = player;
    Mcache::getItemInfo({itemid}, {this, &DialogMysteryBoxExecuteConfirmation::onReward});
}

void DialogMysteryBoxExecuteConfirmation::onReward(ParamsGetItemInfo* info) {
    if (!info || !info->item()) return close();  // it lies among the player's things all the same
    itemMysteryBoxReward_ = info->item();
    picture_ = make<LoaderItem>(
        *itemMysteryBoxReward_, LoaderItem::Function(this, &DialogMysteryBoxExecuteConfirmation::showReward), nullptr,
        true);
}

void DialogMysteryBoxExecuteConfirmation::showReward(LoaderItem& picture) {
    constexpr int kPicture = 220, kNameTop = 280, kButtons = 40;
    auto group = make<Sprite>();
    group->addChild(Ref<LoaderItem>(&picture));
    SpriteHelper::scaleToFit(picture, kPicture * 1.25, kPicture, true);
    SpriteHelper::centerUsingImageBounds(picture, xCenter(), kPicture / 2 + 20);
    // In Dazmora the ground is dark, and only the burst is light.
    const std::uint32_t color = Kworld::current().fDazmora() ? Colors::Cream : Styles::colorStoreTitle;
    auto name =
        TextHelper::buildDialogText(itemMysteryBoxReward_->getName(), Styles::textformatMysteryItemCaptionLarge, color);
    name->setScale(std::min(1.0, (dxWidthInner() - 10) / name->width()));
    Layr::centerX(xCenter(), name, group.get());
    name->setY(kNameTop);
    const Layr::List buttons = makeButtons();
    Layr::listH(Layr::Center, xCenter(), buttons, group.get());
    Layr::alignY(Layr::Top, kNameTop + kButtons, buttons);
    group->setY(48);
    // The burst ends over it.
    const int place = reveal_->parent() == this ? childIndex(reveal_.get()) : numChildren();
    addChildAt(group, place);
    onClose_();
}

Layr::List DialogMysteryBoxExecuteConfirmation::makeButtons() {
    Layr::List buttons;
    if (itemBox->isForSale()) {
        buttons = {make<SpriteButtonText>(
                       Kbutton::BigOrange(), LS("profile.mystery_box.button_buy_another"),
                       Btncontrol::Function(this, &DialogMysteryBoxExecuteConfirmation::buyAnother), kButtonWidth),
                   10};
    }
    if (SocialHelper::isConnected()) {
        const auto share = [this] { shareReward(*itemBox, *itemMysteryBoxReward_); };
        buttons.push_back(make<SpriteButtonText>(
            Kbutton::BigOrange(), LS("profile.button.share"), Btncontrol::Function(this, share), 60));
        buttons.push_back(10);
    }
    buttons.push_back(make<SpriteButtonText>(Kbutton::BigSilver(), LS("dialog.button_close"),
                                             Btncontrol::Function(this, [this] { close(); }), kButtonWidth));
    return buttons;
}

void DialogMysteryBoxExecuteConfirmation::buyAnother() {
    onClose_();
    close();
    buyAnotherBox(*itemBox, *player_, [self = Ref<DialogMysteryBoxExecuteConfirmation>(this)](const Ref<Item>& box) {
        self->dispatchEvent(EventMysteryBoxOpened(box));
    });
}

}  // namespace zantalia

#include "client/inventory/boxes/BoxDialogs.h"

#include "client/boot/Interface.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/inventory/SpriteInventoryItems2.h"
#include "client/inventory/boxes/buyAnotherBox.h"
#include "client/model/ItemEvents.h"
#include "client/model/Mcache.h"
#include "client/model/Player.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr int kBoxDialogWidth = 490, kBoxDialogHeight = 404;

static DialogBase2::Dlbs closing(const Callback<void()>& onClose) {
    auto button = DialogBase2::createDlbNegative(DialogBase2::stCloseLabel());
    button->listen(EventDlbClick::DLB_CLICK, button, [onClose] { onClose(); });
    return {button};
}

void shareReward(const Item& box, const Item& reward) {
    SocialHelper::publishTouch(
        {.trackingTag = "shareMystery",
         .title = LS("profile.sharing.mystery_share.title").toString(),
         .description = LS("profile.sharing.mystery_share.description", box.getName(), reward.getName()).toString(),
         .linkArgs = SocialHelper::linkToProfile(Interface::userID()),
         .imgUrl = reward.getFBImageURL()});
}

// --- one thing ---

DialogMysteryBox::DialogMysteryBox(Ref<Item> itemBox, int itemid, Callback<void()> onClose, Ref<Player> player,
                                   const Ref<SpriteInventoryItems2>& items)
    : DialogBase2(
          kBoxDialogWidth, kBoxDialogHeight,
          [&] {
              Dlbs buttons = closing(onClose);
              const auto add = [&](const char* key) {
                  buttons.insert(buttons.begin(), make<Dlb>(LS(key), nullptr, false));
              };
              if (SocialHelper::isConnected()) add("profile.button.share");
              if (itemBox->isForSale()) add("profile.mystery_box.button_buy_another");
              return buttons;
          }(),
          LS("profile.mystery_box.dialog.title")),
      itemBox_(std::move(itemBox)),
      onClose_(std::move(onClose)),
      player_(std::move(player)),
      items_(items) {
    layout();
    std::size_t next = 0;
    if (itemBox_->isForSale()) {
        rgdlb[next++]->listen(EventDlbClick::DLB_CLICK, this, &DialogMysteryBox::buyAnother);
    }
    if (next + 1 < rgdlb.size()) {
        rgdlb[next]->listen(EventDlbClick::DLB_CLICK, this, &DialogMysteryBox::share);
    }
    Mcache::getItemInfo({itemid}, {this, &DialogMysteryBox::onReward});
}

void DialogMysteryBox::onReward(ParamsGetItemInfo* info) {
    if (!info || !info->item()) return;
    reward_ = info->item();
    auto caption = TextHelper::buildDialogText(
        info->item()->getName(), Styles::textformatMysteryItemCaption, Styles::colorStoreTitle);
    caption->setScale(std::min(1.0, dxWidthInner() / caption->width()));
    Layr::centerX(xCenter(), caption, this);
    caption->setY(yBottom() - caption->height());
    caption->setAlpha(0);
    caption_ = caption;
    picture_ = make<LoaderItem>(*info->item(), LoaderItem::Function(this, &DialogMysteryBox::onLoaded), nullptr, true);
}

void DialogMysteryBox::onLoaded(LoaderItem& picture) {
    addChild(Ref<LoaderItem>(&picture));
    SpriteHelper::scaleToFit(picture, dxWidthInner() - 40, dyHeightInner() - 50, true);
    SpriteHelper::centerUsingImageBounds(picture, xCenter(), yCenter() - 15);
    for (const Ref<DisplayObject>& shown : {Ref<DisplayObject>(&picture), caption_}) {
        make<TweenHelper>(shown, "alpha", 0, 1, 1000)->start();
    }
}

void DialogMysteryBox::share() {
    if (reward_) shareReward(*itemBox_, *reward_);
}

void DialogMysteryBox::buyAnother() {
    close();
    onClose_();
    buyAnotherBox(*itemBox_, *player_, [items = items_](const Ref<Item>& box) {
        if (const auto list = items.lock()) list->executeItem(box);
    });
}

// --- a set ---

DialogSetBox::DialogSetBox(std::vector<int> rgitemid, std::vector<int> rgcitem, Callback<void()> onClose,
                           Ref<Player> player)
    : DialogBase2(kBoxDialogWidth, kBoxDialogHeight, closing(onClose), LS("profile.set_box.dialog.title")),
      ids_(std::move(rgitemid)),
      counts_(std::move(rgcitem)),
      player_(std::move(player)),
      since_(Clock::now()) {
    layout();
    auto loading = TextHelper::buildDialogText(
        LS("profile.set_box.dialog.loading"), TextHelper::setFormat(18, Klocalefont::BOLD, Styles::colorStoreTitle));
    Layr::centerX(xCenter(), loading, this);
    Layr::centerY(yCenter(), {loading});
    loading_ = loading;
    Mcache::getItemInfo(ids_, {this, &DialogSetBox::onItems});
}

void DialogSetBox::onItems(ParamsGetItemInfo* info) {
    if (!info) return;
    Item::List items;
    for (const auto& [itemid, item] : info->mpitemid_item()) {
        const auto place = std::ranges::find(ids_, itemid);
        if (!item || place == ids_.end()) continue;
        const int count = counts_[std::size_t(place - ids_.begin())];
        for (int i = 0; i < count; ++i) items.push_back(item->clone());
    }
    constexpr double kShortest = 1000;  // nobody reads what is gone sooner
    Delayer::call(std::max(since_ + kShortest - Clock::now(), 0.0), {this, [this, items] { showItems(items); }});
}

void DialogSetBox::showItems(const Item::List& items) {
    loading_->removeFromParent();
    auto list =
        make<ListboxItems>(StyListboxItems{.fEntriesAreUnique = true}, player_, dxWidthInner(), dyHeightInner());
    addChild(list)->setPosition(xLeft(), yTop());
    list->showItems(Itg::rgitgBuild(items, false, false));
}

}  // namespace zantalia

// What can be done with an owned thing: selling, using, opening and changing it.
#include "client/avatar/ClothingManager.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/DialogItemSelling.h"
#include "client/inventory/MessageHandlerInventory.h"
#include "client/inventory/SpriteInventoryItems2.h"
#include "client/inventory/boxes/DialogDoItemEvolve.h"
#include "client/inventory/boxes/DialogMagicBoxOpened.h"
#include "client/inventory/boxes/DialogMysteryBoxExecuteConfirmation.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerRequests.h"
#include "client/model/Purse.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static void askWith(const FString& title, const FString& text, const char* yes, const char* no, int width,
                    const Callback<void()>& onYes) {
    auto button = make<Dlb>(LS(yes));
    button->listen(EventDlbClick::DLB_CLICK, button, [onYes] { onYes(); });
    const DialogBase2::Dlbs buttons = {button, DialogBase2::createDlbNegative(LS(no))};
    make<DialogMessageBox>(title, text, buttons, width)->showModal();
}

// --- selling ---

void SpriteInventoryItems2::sellItem(const Ref<Item>& item) {
    if (!item) return;
    if (options_.player->isCrew()) return sellForCrew(item);
    if (item->isEvolvingItem()) return boxUp(item);
    // Who parts with what he has just taken off wears something else by now.
    if (item->hasStatusChanged()) options_.onApplyClothingUpdates();
    auto dialog = make<DialogItemSelling>(*options_.player, item, options_.lostWith(*item));
    dialog->listen(EventItemSold::EVENT, this, &SpriteInventoryItems2::onItemSold);
    dialog->showModal();
}

void SpriteInventoryItems2::sellForCrew(const Ref<Item>& item) {
    askWith(LS("profile.inventory.dialog.delete_crew.title", item->getName()),
            LS("profile.inventory.dialog.delete_crew.message"), "dialog.button_yes", "dialog.button_no", 500,
            {this, [this, item] {
                 EventItemSold sold(Ksaletype::Store, item, item->getSellPriceCoins());
                 onItemSold(sold);
             }});
}

void SpriteInventoryItems2::onItemSold(EventItemSold& event) {
    const Ref<Item> item = event.item = listed(event.item);
    if (*event.ksaletype == Ksaletype::Store && !options_.msghandler->sellItem(*item)) return;
    if (options_.kinventory == Kinventory::Personal && item->isWorn()) {
        event.fWorn = true;
        takeOff(item);
    }
    if (options_.clothingmanager) options_.clothingmanager->partWith(item);
    if (*event.ksaletype == Ksaletype::Store) {
        item->setStatus(Item::kStatusSold);
        if (!options_.player->isCrew()) Purse::expect(event.ccoinPrice);
        removeItem(item);
    } else {
        item->marketpost = Marketpost(std::nullopt, *event.ksaletype, event.ccoinPrice, event.tradeDescription);
        listboxItems_->updateItem(*item);
    }
    dispatchEvent(*event.clone());
}

// What changes goes back into its box first, and can be sold then.
void SpriteInventoryItems2::boxUp(const Ref<Item>& item) {
    HelperEvolveItem::boxUpEvolvingItemToSell(
        item, false, {this, [this](const ParamsOpenCloseEvolvingBox& result) {
                          if (!result.fSuccess) return;
                          if (result.itemOld->isWorn()) {
                              takeOff(result.itemOld);
                              options_.onApplyClothingUpdates();
                          }
                          replaceItem(result.itemOld, result.itemNew, false);
                      }});
}

// --- from the marketplace back ---

void SpriteInventoryItems2::onCancelMarket(EventCancelMarket& event) {
    askWith(LS("inventory.cancel_item.confirm.title"), LS("inventory.cancel_item.confirm.message"),
            "profile.button.yes", "profile.button.no", 400, {this, [this, item = event.item] { cancelMarket(item); }});
}

void SpriteInventoryItems2::cancelMarket(const Ref<Item>& item) {
    cancelling_ = WaitBox::open(
        {.text = LS("inventory.cancel_item.canceling"),
         .failed = {this, [] { SystemLink::navigateTo("invalidateinventory"); }},
         .fAtOnce = true});
    tickCancelSent_ = Clock::now();
    if (!options_.msghandler->cancelMarket(item)) cancelling_->end(WaitBox::End::ConnectionLost);
}

void SpriteInventoryItems2::onCancelAnswer(EventCancelMarket& event) {
    constexpr double kShortest = 1000;  // nobody reads what is gone sooner
    if (!cancelling_ || !cancelling_->end(WaitBox::End::Answered)) return;
    // The box stands a little longer, whatever becomes of the connection.
    cancelling_ = WaitBox::open({.text = LS("inventory.cancel_item.canceling"), .fGame = false, .fAtOnce = true});
    Delayer::call(std::max(tickCancelSent_ + kShortest - Clock::now(), 0.0),
                  {this, [this, item = event.item, fSuccess = event.fSuccess] { onMarketCancelled(item, fSuccess); }});
}

void SpriteInventoryItems2::onMarketCancelled(const Ref<Item>& cancelled, bool fSuccess) {
    const auto waiting = std::exchange(cancelling_, nullptr);
    if (!waiting || !waiting->end(WaitBox::End::Answered)) return;
    const Ref<Item> item = listed(cancelled);
    if (!fSuccess) {
        inform(LS("inventory.cancel_item.sold.title"), LS("inventory.cancel_item.sold.message"));
        return removeItem(item);
    }
    item->setStatus(item->isFurniture() ? Item::kStatusInAttic : Item::kStatusCarried);
    item->marketpost.reset();
    listboxItems_->updateItem(*item);
    dispatchEvent(EventCancelMarket(item, true, true));
}

// --- using ---

// Says why not.
bool SpriteInventoryItems2::fRefusesUse(const Item& item) const {
    const Player& player = *options_.player;
    if (const auto shut = HelperBuyItem::staysShut(item, player)) {
        make<DialogMessageBox>(shut->title, shut->text, std::nullopt, 425)->showModal();
        return true;
    }
    if (item.isResidentMonthlyPass() && (player.getHasRecurringSubscription() || player.isPlatinum)) {
        const std::string key = "profile.inventory.dialog.use_resident_pass_error.";
        inform(LS(key + "title"), LS(key + (player.isPlatinum ? "club" : "message"), item.getName()));
        return true;
    }
    const auto tooSmall =
        item.parseActionVerb() == "inv" ? HelperBuyItem::question(item, player, &invcap) : std::nullopt;
    if (tooSmall) {
        inform(tooSmall->title, tooSmall->text);
        return true;
    }
    if (!player.isCrew() || player.crewRank == 1) return false;
    inform(LS("profile.inventory.dialog.use.title"), LS("profile.inventory.dialog.use_crew.body"));
    return true;
}

void SpriteInventoryItems2::useItem(const Ref<Item>& item) {
    if (item->isEvolvingBox()) return openMagicBox(item);
    if (fRefusesUse(*item)) return;
    if (item->isMysteryBox()) return openMysteryBox(item, false);
    askWith(LS("profile.inventory.dialog.use.title"), LS("profile.inventory.dialog.use.body", item->getName()),
            "profile.button.yes", "profile.button.no", 350, {this, [this, item] { executeItem(item); }});
}

void SpriteInventoryItems2::executeItem(const Ref<Item>& item) {
    if (!options_.msghandler->useItem(*item, options_.player->getUserID())) {
        if (dialogMysteryBox) dialogMysteryBox->close();  // it was about to open
        return;
    }
    removeItem(listed(item));
    dispatchEvent(EventItemExecute(item));
    if (!item->isResidentMonthlyPass()) return;
    Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true);
    make<SreqNotifyServer>(false, true, true)->send();
}

void SpriteInventoryItems2::openMysteryBox(const Ref<Item>& item, bool fAtOnce) {
    auto dialog = make<DialogMysteryBoxExecuteConfirmation>(
        item, DialogMysteryBoxExecuteConfirmation::Confirmed(this, &SpriteInventoryItems2::executeItem));
    dialogMysteryBox = dialog;
    dialog->listen(
        EventMysteryBoxOpened::EVENT, this, [this](EventMysteryBoxOpened& event) { openMysteryBox(event.item, true); });
    // What can't be opened gives nothing.
    options_.msghandler->listen(MessageHandlerInventory::REFUSED, dialog, [dialog = dialog.get()] { dialog->close(); });
    dialog->showModal();
    if (fAtOnce) dialog->onOpenBox();
}

void SpriteInventoryItems2::openMagicBox(const Ref<Item>& item) {
    HelperEvolveItem::openEvolvingBox(
        item,
        {this, [this](const ParamsOpenCloseEvolvingBox& result) {
             if (!result.fSuccess) return;
             replaceItem(result.itemOld, result.itemNew, false);
             make<DialogMagicBoxOpened>(result.itemNew, LS("profile.magic_box.dialog.title"), !result.fDoneEvolving)
                 ->showModal();
         }});
}

// --- changing ---

void SpriteInventoryItems2::evolve(const Ref<Item>& item) {
    make<DialogDoItemEvolve>(
        item,
        DialogDoItemEvolve::Replaced(
            this,
            [this](const ParamsDoEvolveReplace& change) {
                replaceItem(change.itemChangeFrom, change.itemChangeTo, true);
            }),
        DialogDoItemEvolve::Chosen(this, &SpriteInventoryItems2::onEvolveChoice))
        ->showModal();
    CacheEvolveItems::clearNewTransmutation(item->getRank());
}

// Shows the enchantment that did it, over the next choice.
void SpriteInventoryItems2::onEvolveChoice(const ParamsDoEvolveChoice& choice) {
    const Ref<Item> changed = choice.itemChangeTo;
    const Ref<WaitBox> wait = WaitBox::open({.text = LS("evolving_item.open_box.please_wait")});
    replaceItem(choice.itemChangeFrom, changed, true);
    Mcache::getItemInfo(
        {changed->itemidEvolveParent_},
        {this, [this, wait, changed](ParamsGetItemInfo* info) {
             if (!wait->end(WaitBox::End::Answered)) return;
             evolve(changed);
             if (!info || !info->item()) return;
             make<DialogMagicBoxOpened>(info->item(), LS("profile.magic_box.dialog.enchantment"), false)->showModal();
         }});
}

}  // namespace zantalia

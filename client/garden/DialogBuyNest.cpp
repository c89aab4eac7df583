#include "client/garden/DialogBuyNest.h"

#include "client/assets/ArtLibrary.h"
#include "client/condo/CondoInfo.h"
#include "client/garden/Tutorial.h"
#include "client/model/Player.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/shopping/SpriteBuyItems.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

static constexpr int kContentTop = 54;  // below the title

static DialogBase2::Options nestStoreOptions() {
    return {
        .fCloseX = true, .fEnableAutoDialogScaling = true, .dobBackground = ArtLibrary::create("NestStore_Background")};
}

DialogBuyNest::DialogBuyNest(Player& player, const std::vector<int>& nests, Bought onBought,
                             const Ref<GameState>& gameState)
    : DialogBase2(kWidth, kHeight, Dlbs{createDlbClose()}, nullptr, nestStoreOptions()),
      onBought_(std::move(onBought)) {
    auto title = TextHelper::addDialogText(
        *this, LS("condo.hatch.buynest"), xLeft(), 14, TextHelper::setFormat(20, Klocalefont::BOLD, Colors::White));
    title->setMouseEnabled(false);
    if (gameState->getNestCapacity() > 0) showCapacity(gameState);
    auto list = make<SpriteBuyItems>(dxWidthInner(), yBottom() - kContentTop, LS("quickshop.buying.button_buy"), player,
                                     nests, false, Purchase{.fShowSuccess = false});
    list->setPosition(xLeft(), kContentTop);
    list->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, &DialogBuyNest::onNest);
    addChild(list);
}

void DialogBuyNest::showCapacity(const Ref<GameState>& gameState) {
    const auto format = TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::LilacLight);
    auto capacity =
        TextHelper::addDialogText(*this, LS("condo.hatch.nest_cap", gameState->getNestCapacity()), 0, 9, format);
    capacity->setX(xRight() - capacity->width() - 32);
    if (!gameState->canUpgradeNestCapacity() || garden::Tutorial::isActive()) return;
    auto link = TextHelper::addDialogText(*this, FString(), 0, 26, format);
    link->setHtmlText(LS("condo.hatch.nest_cap_link"));
    link->setX(xRight() - link->width() - 32);
    link->listen("link", this, [this, gameState](Event&) {
        const Ref<DialogBuyNest> keep(this);
        make<DialogBuyNestCapacity>(gameState)->showFor(gameState->dialogs());
        close();
    });
}

void DialogBuyNest::onNest(EventBuyItemComplete& event) {
    if (HelperBuyItem::isUnsure(event.kserror)) return close();  // he may have it: nobody offers him another one
    if (!event.kserror.fSuccess() || event.rgitem.empty()) return;
    const Ref<DialogBuyNest> keep(this);
    boughtSomething_ = true;
    close();
    onBought_(event.rgitem[0]);
    garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveBuy, this);
}

void DialogBuyNest::close() {
    const Ref<DialogBuyNest> keep(this);
    const bool fOpen = !fClosed();
    DialogBase2::close();
    if (fOpen && !boughtSomething_ && garden::Tutorial::isActive()) garden::Tutorial::cancel();
}

static DialogBuyItemsBase::Words capacityWords() {
    return {LS("condo.hatch.capacity.title"), LS("quickshop.buying.button_buy")};
}

DialogBuyNestCapacity::DialogBuyNestCapacity(const Ref<GameState>& gameState)
    : DialogBuyItemsBase(capacityWords(), *CondoInfo::getOwner(), {gameState->getCapacityUpgradeItem()}, false,
                         Purchase{.fShowSuccess = false}),
      gameState_(gameState) {}

void DialogBuyNestCapacity::onBuyItemComplete(EventBuyItemComplete& event) {
    if (event.kserror.fSuccess()) {
        gameState_->dispatchEvent(Event(GameState::CAPACITY_BOUGHT));
        inform(LS("condo.hatch.capacity.title"), LS("condo.hatch.capacity.done"));
    }
    DialogBuyItemsBase::onBuyItemComplete(event);
}

}  // namespace zantalia

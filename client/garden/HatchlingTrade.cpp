// What the critter manager does when nests are tapped: eggs and nests bought, eggs hatched, critters sold.
#include "client/condo/Condo.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoInfoMessageHandler.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/garden/DialogBuyNest.h"
#include "client/garden/DialogNestCapacity.h"
#include "client/garden/DialogNestShop.h"
#include "client/garden/DialogSellAll.h"
#include "client/garden/DialogSellCritter.h"
#include "client/garden/EggShop.h"
#include "client/garden/HatchlingManager.h"
#include "client/garden/Tutorial.h"
#include "client/model/Player.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

static constexpr int kVeskOfEgg = 250;
static constexpr double kNeverEmpty = 0.01;  // of a progress bar

void HatchlingManager::handleHatchlingEvent(HatchlingEvent& event) {
    const Ref<NestFurnitureObject> nest(event.targetAs<NestFurnitureObject>());
    if (!nest || !condo_) return;
    const runtime::EventType type = event.type();
    if (type == HatchlingEvent::ADD_EGG_TO_NEST) onAddEgg(*nest);
    if (type == HatchlingEvent::SELL) onSell(nest);
    if (type == HatchlingEvent::HATCH) onHatch(*nest);
    if (type == HatchlingEvent::BUY) onBuy(nest);
    if (type == HatchlingEvent::BUY_CLICK) endOneClickBuying();
    if (type == HatchlingEvent::PREPARE_CLICK && standsHere(kOneClickPrepareItems)) onPrepare();
}

// --- eggs ---

void HatchlingManager::onAddEgg(NestFurnitureObject& nest) {
    const Ref<FurnitureItem> item = condo_->getEditor()->getFurnitureItemForObject(&nest);
    combine(item, *nest.nest().getEgg());
    gameState_->earnVesk(kVeskOfEgg);
    endOneClickBuying();
}

void HatchlingManager::endOneClickBuying() {
    if (getNumPreparedNests() == 0) EggShop::disableBuyOnClick();
}

void HatchlingManager::onPrepare() {
    for (const Ref<FurnitureItem>& item : nests_) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        if (nest && item->status_ == FurnitureItem::kHome && nest->isUnprepared()) nest->nest().tidy();
    }
}

void HatchlingManager::onHatch(const NestFurnitureObject& nest) {
    const Ref<Hatchling> tapped = nest.getHatchling();
    if (garden::Tutorial::isActive()) return completeHatch(tapped->getRank(), 0);
    const auto hatch = [this](const Hatchling& egg) {
        hatching().insert(egg.getRank());
        condo_->getInfoMessageHandler()->hatchEgg(*egg.getItem());
    };
    hatch(*tapped);
    if (!standsHere(kOmniHatchItems)) return;
    for (const Ref<Hatchling>& other : activeHatchlings()) {
        other->updateState();  // it may have ripened just now
        const bool fReady = other->getState() == HatchlingState::kReadyToHatch && other->canHatch();
        if (other != tapped && fReady) hatch(*other);
    }
}

void HatchlingManager::onBuy(const Ref<NestFurnitureObject>& nest) {
    const Ref<FurnitureItem> item = condo_->getEditor()->getFurnitureItemForObject(nest.get());
    const bool fTutorial = garden::Tutorial::isActive();
    const int next = gameState_->getNextEggToUnlock();
    std::vector<int> eggs = gameState_->getEggsCanBuy(!fTutorial);
    std::ranges::reverse(eggs);
    const int better =
        fTutorial ? 0
        : item->upgradeItemID_ != 0
            ? item->upgradeItemID_
            : gameState_->getNestUpgradeItem(item->itemID_);
    DialogNestShop::shop(
        {.rules = gameState_,
         .eggs = eggs,
         .nestRank = item->rank_,
         .nestItem = item->itemID_,
         .upgradeItem = better,
         .progress = gameState_->getUnlockProgress(next) + kNeverEmpty,
         .nextEggURL = gameState_->getEggURL(next),
         .nextEgg = gameState_->getUnlockText(next),
         .onEgg = {this,
                   [this, nest = Weak<NestFurnitureObject>(nest)](const Ref<Item>& egg) {
                       if (nest) onBuyEgg(*nest, egg);
                   }},
         .onUpgrade = {this, [this, item](const ParamsNestUpgrade& upgrade) { onUpgradeNest(item, upgrade); }}});
}

void HatchlingManager::onBuyEgg(NestFurnitureObject& nest, const Ref<Item>& egg) {
    const Player* owner = CondoInfo::getOwner();
    const bool fCanPay = owner && owner->money.to64() >= egg->getBuyPriceCoins();
    if (standsHere(kOneClickBuyItems) && !garden::Tutorial::isActive() && fCanPay) {
        EggShop::enableBuyOnClick(egg, condo_->getUIParent());
    }
    nest.nest().onBuyEgg(egg);
}

void HatchlingManager::onUpgradeNest(const Ref<FurnitureItem>& item, const ParamsNestUpgrade& upgrade) {
    if (HelperBuyItem::isUnsure(upgrade.kserror)) return DialogNestShop::leave();  // he looks at the nest itself
    if (!upgrade.kserror.fSuccess() || !condo_) return;
    const Ref<NestFurnitureObject> nest = objectOf(*item);
    item->rank_ = upgrade.rank;
    item->itemID_ = upgrade.itemUpgradedTo->getItemID();
    item->baseURL_ = upgrade.itemUpgradedTo->getBaseURL();
    item->name_ = upgrade.itemUpgradedTo->getNameBase();
    item->upgradeItemID_ = gameState_->getNestUpgradeItem(item->itemID_);
    if (nest) nest->upgrade(item->getBaseURL());
    DialogNestShop::updateNest(item->rank_, item->itemID_, item->upgradeItemID_);
}

// --- sales ---

void HatchlingManager::onSell(const Ref<NestFurnitureObject>& nest) {
    if (saleDialog_) saleDialog_->close();
    std::vector<Ref<Hatchling>> all = activeHatchlings();
    std::erase_if(all, [](const Ref<Hatchling>& one) {
        return !one->canSell() || one->getItem()->buyPriceCoins_ <= 0 ||
               getRarityType(*one->getItem()) == GameState::kTypeMutant;
    });
    const DialogSellCritter::Sold onSold(this, &HatchlingManager::onConfirmSell);
    Ref<SpriteModal> dialog;
    if (standsHere(kQuickSellItems) && all.size() >= 2) {
        dialog = make<DialogSellAll>(all, onSold);
    } else {
        const auto keep = [this, nest = Weak<NestFurnitureObject>(nest)] {
            if (!nest || !condo_) return;
            const Ref<Hatchling> kept = nest->getHatchling();
            setNestState(*nest, NestBehavior::kStateUnprepared);
            if (kept) deleteRemoved();
        };
        const Ref<FurnitureItem> item = condo_->getEditor()->getFurnitureItemForObject(nest.get());
        dialog = make<DialogSellCritter>(item, nest->getHatchling(), onSold, DialogSellCritter::Kept(this, keep));
    }
    saleDialog_ = dialog.get();
    dialog->showFor(*condo_);
}

void HatchlingManager::onConfirmSell(const std::vector<Ref<Hatchling>>& sold) {
    if (!condo_) return;
    for (const Ref<FurnitureItem>& item : std::vector(nests_)) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        const Ref<Hatchling> hatchling = nest ? nest->getHatchling() : nullptr;
        if (!hatchling || std::ranges::find(sold, hatchling) == sold.end()) continue;
        const Ref<FurnitureItem> critter = hatchling->getItem();
        nest->setState(NestBehavior::kStateUnprepared);
        item->setState(NestBehavior::kStateUnprepared);
        critter->setState(HatchlingState::kHatched);  // it is sold, not taken out
        condo_->setItemStatus(*critter, FurnitureItem::kSell);
        garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveSell, nest.get());
        gameState_->hatchlingSold(*hatchling);
        condo_->updateFurniture();
        std::erase(critters_, critter);
        showScore();
    }
}

// --- nests ---

// Whoever was called away from the lesson has bought a nest already, and perhaps an egg, or somebody has hatched: he
// goes on with them.
bool HatchlingManager::teachWithOwnNest() {
    using garden::Tutorial;
    const Items nests = nests_;
    for (const Ref<FurnitureItem>& item : nests) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        const Ref<Hatchling> egg = nest ? nest->getHatchling() : nullptr;
        const bool fHatched = egg && egg->canSell();
        if (!nest || (egg ? !fHatched && egg->getState() > HatchlingState::kReadyToHatch : item->isFull())) continue;
        if (egg) egg->hurry(true);
        Tutorial::registerTarget(Tutorial::kTargetNest, nest.get());
        tutorial_->goOnWith(
            fHatched               ? Tutorial::kSell
            : egg                  ? Tutorial::kHatch
            : nest->isUnprepared() ? Tutorial::kTidyUp
                                   : Tutorial::kTapAgain);
        return true;
    }
    const auto stored = std::ranges::find(nests, FurnitureItem::kAttic, [](const auto& nest) { return nest->status_; });
    if (stored == nests.end()) return false;
    tutorial_->goOnWith(Tutorial::kPutDown);
    condo_->takeInHand(*stored);
    return true;
}

void HatchlingManager::shopForNest() {
    if (garden::Tutorial::isActive() && teachWithOwnNest()) return;
    const int capacity = gameState_->getNestCapacity();
    Player* owner = CondoInfo::getOwner();
    if (!owner) return;
    const auto store = make<DialogBuyNest>(
        *owner, gameState_->getNestsCanBuy(), DialogBuyNest::Bought(this, &HatchlingManager::onNestBought), gameState_);
    store->showFor(*condo_);
    garden::Tutorial::registerTarget(garden::Tutorial::kTargetNestShop, store.get());
    if (capacity == 0 || getNumPlacedNests() < capacity) return;
    make<DialogNestCapacity>(true, gameState_)->showFor(*store);
    tutorial_->stop();
}

void HatchlingManager::onNestBought(const Ref<Item>& item) {
    if (!condo_) return;
    const int capacity = gameState_->getNestCapacity();
    const bool fRoom = capacity == 0 || getNumPlacedNests() < capacity;
    condo_->onBuyFromQuickShop(item, fRoom);
    if (!fRoom) tutorial_->stop();
}

}  // namespace zantalia

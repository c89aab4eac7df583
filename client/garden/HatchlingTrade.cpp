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
    if (!nest || !m_condo) return;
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
    const Ref<FurnitureItem> item = m_condo->getEditor()->getFurnitureItemForObject(&nest);
    combine(item, *nest.nest().getEgg());
    m_gameState->earnVesk(kVeskOfEgg);
    endOneClickBuying();
}

void HatchlingManager::endOneClickBuying() {
    if (getNumPreparedNests() == 0) EggShop::disableBuyOnClick();
}

void HatchlingManager::onPrepare() {
    for (const Ref<FurnitureItem>& item : m_nests) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        if (nest && item->m_status == FurnitureItem::kHome && nest->isUnprepared()) nest->nest().tidy();
    }
}

void HatchlingManager::onHatch(const NestFurnitureObject& nest) {
    const Ref<Hatchling> tapped = nest.getHatchling();
    if (garden::Tutorial::isActive()) return completeHatch(tapped->getRank(), 0);
    const auto hatch = [this](const Hatchling& egg) {
        hatching().insert(egg.getRank());
        m_condo->getInfoMessageHandler()->hatchEgg(*egg.getItem());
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
    const Ref<FurnitureItem> item = m_condo->getEditor()->getFurnitureItemForObject(nest.get());
    const bool fTutorial = garden::Tutorial::isActive();
    const std::int32_t next = m_gameState->getNextEggToUnlock();
    std::vector<std::int32_t> eggs = m_gameState->getEggsCanBuy(!fTutorial);
    std::ranges::reverse(eggs);
    const std::int32_t better =
        fTutorial ? 0
        : item->m_upgradeItemID != 0
            ? item->m_upgradeItemID
            : m_gameState->getNestUpgradeItem(item->m_itemID);
    DialogNestShop::shop(
        {.rules = m_gameState,
         .eggs = eggs,
         .nestRank = item->m_rank,
         .nestItem = item->m_itemID,
         .upgradeItem = better,
         .progress = m_gameState->getUnlockProgress(next) + kNeverEmpty,
         .nextEggURL = m_gameState->getEggURL(next),
         .nextEgg = m_gameState->getUnlockText(next),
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
        EggShop::enableBuyOnClick(egg, m_condo->getUIParent());
    }
    nest.nest().onBuyEgg(egg);
}

void HatchlingManager::onUpgradeNest(const Ref<FurnitureItem>& item, const ParamsNestUpgrade& upgrade) {
    if (HelperBuyItem::isUnsure(upgrade.kserror)) return DialogNestShop::leave();  // he looks at the nest itself
    if (!upgrade.kserror.fSuccess() || !m_condo) return;
    const Ref<NestFurnitureObject> nest = objectOf(*item);
    item->m_rank = upgrade.rank;
    item->m_itemID = upgrade.itemUpgradedTo->getItemID();
    item->m_baseURL = upgrade.itemUpgradedTo->getBaseURL();
    item->m_name = upgrade.itemUpgradedTo->getNameBase();
    item->m_upgradeItemID = m_gameState->getNestUpgradeItem(item->m_itemID);
    if (nest) nest->upgrade(item->getBaseURL());
    DialogNestShop::updateNest(item->m_rank, item->m_itemID, item->m_upgradeItemID);
}

// --- sales ---

void HatchlingManager::onSell(const Ref<NestFurnitureObject>& nest) {
    if (m_saleDialog) m_saleDialog->close();
    std::vector<Ref<Hatchling>> all = activeHatchlings();
    std::erase_if(all, [](const Ref<Hatchling>& one) {
        return !one->canSell() || one->getItem()->m_buyPriceCoins <= 0 ||
               getRarityType(*one->getItem()) == GameState::kTypeMutant;
    });
    const DialogSellCritter::Sold onSold(this, &HatchlingManager::onConfirmSell);
    Ref<SpriteModal> dialog;
    if (standsHere(kQuickSellItems) && all.size() >= 2) {
        dialog = make<DialogSellAll>(all, onSold);
    } else {
        const auto keep = [this, nest = Weak<NestFurnitureObject>(nest)] {
            if (!nest || !m_condo) return;
            const Ref<Hatchling> kept = nest->getHatchling();
            setNestState(*nest, NestBehavior::kStateUnprepared);
            if (kept) deleteRemoved();
        };
        const Ref<FurnitureItem> item = m_condo->getEditor()->getFurnitureItemForObject(nest.get());
        dialog = make<DialogSellCritter>(item, nest->getHatchling(), onSold, DialogSellCritter::Kept(this, keep));
    }
    m_saleDialog = dialog.get();
    dialog->showFor(*m_condo);
}

void HatchlingManager::onConfirmSell(const std::vector<Ref<Hatchling>>& sold) {
    if (!m_condo) return;
    for (const Ref<FurnitureItem>& item : std::vector(m_nests)) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        const Ref<Hatchling> hatchling = nest ? nest->getHatchling() : nullptr;
        if (!hatchling || std::ranges::find(sold, hatchling) == sold.end()) continue;
        const Ref<FurnitureItem> critter = hatchling->getItem();
        nest->setState(NestBehavior::kStateUnprepared);
        item->setState(NestBehavior::kStateUnprepared);
        critter->setState(HatchlingState::kHatched);  // it is sold, not taken out
        m_condo->setItemStatus(*critter, FurnitureItem::kSell);
        garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveSell, nest.get());
        m_gameState->hatchlingSold(*hatchling);
        m_condo->updateFurniture();
        std::erase(m_critters, critter);
        showScore();
    }
}

// --- nests ---

// Whoever was called away from the lesson has bought a nest already, and perhaps an egg, or somebody has hatched: he
// goes on with them.
bool HatchlingManager::teachWithOwnNest() {
    using garden::Tutorial;
    const Items nests = m_nests;
    for (const Ref<FurnitureItem>& item : nests) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        const Ref<Hatchling> egg = nest ? nest->getHatchling() : nullptr;
        const bool fHatched = egg && egg->canSell();
        if (!nest || (egg ? !fHatched && egg->getState() > HatchlingState::kReadyToHatch : item->isFull())) continue;
        if (egg) egg->hurry(true);
        Tutorial::registerTarget(Tutorial::kTargetNest, nest.get());
        m_tutorial->goOnWith(
            fHatched               ? Tutorial::kSell
            : egg                  ? Tutorial::kHatch
            : nest->isUnprepared() ? Tutorial::kTidyUp
                                   : Tutorial::kTapAgain);
        return true;
    }
    const auto stored =
        std::ranges::find(nests, FurnitureItem::kAttic, [](const auto& nest) { return nest->m_status; });
    if (stored == nests.end()) return false;
    m_tutorial->goOnWith(Tutorial::kPutDown);
    m_condo->takeInHand(*stored);
    return true;
}

void HatchlingManager::shopForNest() {
    if (garden::Tutorial::isActive() && teachWithOwnNest()) return;
    const int capacity = m_gameState->getNestCapacity();
    Player* owner = CondoInfo::getOwner();
    if (!owner) return;
    const auto store = make<DialogBuyNest>(
        *owner, m_gameState->getNestsCanBuy(), DialogBuyNest::Bought(this, &HatchlingManager::onNestBought),
        m_gameState);
    store->showFor(*m_condo);
    garden::Tutorial::registerTarget(garden::Tutorial::kTargetNestShop, store.get());
    if (capacity == 0 || getNumPlacedNests() < capacity) return;
    make<DialogNestCapacity>(true, m_gameState)->showFor(*store);
    m_tutorial->stop();
}

void HatchlingManager::onNestBought(const Ref<Item>& item) {
    if (!m_condo) return;
    const int capacity = m_gameState->getNestCapacity();
    const bool fRoom = capacity == 0 || getNumPlacedNests() < capacity;
    m_condo->onBuyFromQuickShop(item, fRoom);
    if (!fRoom) m_tutorial->stop();
}

}  // namespace zantalia

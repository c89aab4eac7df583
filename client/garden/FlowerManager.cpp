/*
 * Runs the garden: takes in flowers as they are placed, works out their growth from the time since
 * planting and has them painted. The timer and the factory's "complete" both lead to onTimer()
 * and, once the room is revealed, to update(), which asks for pieces, calls grow() and then draws.
 * flowersInBloom and CanBuyFlowers::fBuyable are static and outlive a garden, so the constructor
 * and destroy() both set them.
 */
#include "client/garden/FlowerManager.h"

#include <cmath>

#include "client/condo/Condo.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoInfoMessageHandler.h"
#include "client/garden/FlowerFactory.h"
#include "client/garden/GardenClock.h"
#include "client/rooms/Room.h"
#include "client/shopping/CanBuyFlowers.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

static constexpr double kUpdateEvery = 2000;
// With an update every 2 seconds, a flower's turn comes round after 6.
static constexpr std::size_t kRounds = 3;  // a third of the garden is painted at a time
// Seconds.
static constexpr double kLeavesFrom = kBloomFrom * 5 / 18, kBudFrom = kBloomFrom * 13 / 18, kWithersFor = 3600;

FlowerManager::FlowerManager(Condo& condo) : condo_(&condo), factory_(make<FlowerFactory>()) {
    flowersInBloom = 0;
    CanBuyFlowers::fBuyable = true;
    CacheSystemInfo::ensureSystemInfo();
    // Shows new pieces as soon as the last has come, without waiting for the timer.
    factory_->listen("complete", this, &FlowerManager::onTimer);
    timer_ = make<Timer>(kUpdateEvery, 0, Listener(this, &FlowerManager::onTimer));
    timer_->start();
    const Ref<WorldClientInterface>& world = condo.getWorldInterface();
    revealed_ = world->getRoom()->isRevealed();
    if (!revealed_) world->listen(WorldEvent::REVEAL, this, &FlowerManager::onRoomReveal);
}

FlowerManager::~FlowerManager() = default;

void FlowerManager::destroy() {
    // Needs condo_, so it comes before that is cleared. From then on isMyCondo() and isAtRest()
    // give false.
    condo_->getWorldInterface()->removeEventListener(WorldEvent::REVEAL, {this, &FlowerManager::onRoomReveal});
    timer_ = nullptr;
    flowers_.clear();
    flowersInBloom = 0;
    CanBuyFlowers::fBuyable = false;
    condo_ = nullptr;
}

void FlowerManager::reset() {
    renderRound_ = 0;
    flowers_.clear();
    flowersInBloom = 0;
    updateBuyable();
}

void FlowerManager::onRoomReveal() { revealed_ = true; }

bool FlowerManager::isMyCondo() const { return condo_ && CondoInfo::isMyCondo(); }
bool FlowerManager::isAtRest() const {
    return condo_ && condo_->getMode() == Condo::kModeNormal && !condo_->getEditor()->isEditing();
}

void FlowerManager::updateBuyable() { CanBuyFlowers::fBuyable = flowers_.size() < MAX_FLOWERS; }

// --- coming and going ---

// A piece is placed again whenever it was moved.
bool FlowerManager::addFlower(const Ref<FlowerFurnitureObject>& flower) {
    const Ref<FurnitureItem> item = condo_->getEditor()->getFurnitureItemForObject(flower.get());
    // A flower that was merely moved keeps its entry and isn't planted twice.
    if (!item || std::ranges::find(flowers_, flower, &Flower::object) != flowers_.end()) return true;
    // State 0 means that the flower has no code yet. The new one is kept in the item, so a later
    // placing finds it and doesn't change the looks or the planting time.
    if (item->getState() == 0) {
        item->setState(std::uint32_t(FlowerCode::generateFlowerCode(item->itemID_)));
        const double now = elapsedSince(0);
        if (!std::isnan(now)) item->timeAdded_ = now;
    }
    // Type, code and manager must be set before update() below, which may draw the flower at once.
    flower->look.type = FlowerCode::getTypeByItemID(item->itemID_);
    flower->setState(int(item->getState()));
    flower->setManager(this);
    flowers_.push_back({flower, item});
    updateBuyable();
    condo_->getInfoMessageHandler()->plantFlower(*item);
    update();
    return true;
}

void FlowerManager::removeFlower(FlowerFurnitureObject& flower) {
    const auto found = std::ranges::find(flowers_, &flower, [](const Flower& one) { return one.object.get(); });
    if (found == flowers_.end()) return;
    // A copy, because forgetFlower() erases the entry it comes from while the item and the object
    // are still needed below.
    const Flower picked = *found;
    condo_->getInfoMessageHandler()->deleteItems({picked.item});
    forgetFlower(flower);
    condo_->forgetItem(picked.item);
    picked.object->destroy();
}

void FlowerManager::forgetFlower(const FlowerFurnitureObject& flower) {
    std::erase_if(flowers_, [&](const Flower& one) { return one.object.get() == &flower; });
    updateBuyable();
}

// --- growing ---

void FlowerManager::onTimer() {
    if (revealed_) update();
}

void FlowerManager::update() {
    // Nothing grows or is painted until the system info is there; a later tick tries again.
    if (!CacheSystemInfo::systeminfo()) return;
    updateBuyable();
    renderRound_ = (renderRound_ + 1) % kRounds;
    int blooming = 0;
    for (std::size_t i = 0; i < flowers_.size(); ++i) {
        Flower& flower = flowers_[i];
        const int code = flower.object->look.code;
        // Asked for at each update, as ensurePiece() passes over pieces it knows. If a file is
        // ready, "complete" may lead back into update() from here, so the loop must not change
        // flowers_.
        if (const auto leaf = FlowerCode::getLeafHeadFromCode(code)) factory_->ensurePiece(FlowerFactory::LEAF, *leaf);
        if (const auto head = FlowerCode::getFlowerHeadFromCode(code))
            factory_->ensurePiece(FlowerFactory::HEAD, *head);
        factory_->ensurePiece(FlowerFactory::BUD, FlowerCode::getBudFromType(flower.object->look.type));
        grow(flower);
        blooming += flower.object->look.growth == Growth::Bloom;
        // With 7 flowers, round 1 paints those at 1 and 4. The first update that finds flowers
        // paints them all, and new pieces don't wait for their turn.
        const bool fTurn = first_ || i % kRounds == renderRound_;
        if (fTurn || flower.object->hasNewPieces()) flower.object->drawFlower();
    }
    flowersInBloom = blooming;
    first_ = first_ && flowers_.empty();
}

void FlowerManager::grow(Flower& flower) {
    FlowerLook& look = flower.object->look;
    const double elapsed = elapsedSince(flower.item->timeAdded_), age = elapsed / 1000;
    const double lasts = flower.item->duration_;
    look.hPct = look.statePct = 1;
    // Written with ! so that an age that isn't a number counts as dead too. With a duration of
    // 86400 seconds, counted from planting, a flower withers from 86400 on and is dead from 90000.
    if (!(age < lasts + kWithersFor) || lasts == 0) {
        look.growth = Growth::Dead;
    } else if (age >= lasts) {
        look.growth = Growth::Wither;
    } else if (age >= kBloomFrom) {
        look.growth = Growth::Bloom;
    } else {
        // Of 18 parts until bloom, Sprout takes 5, Leaf 8 and Bud 5.
        look.growth = age >= kBudFrom ? Growth::Bud : age >= kLeavesFrom ? Growth::Leaf : Growth::Sprout;
        // A planting time ahead of the clock makes the age negative, so the height stops at 0.
        look.hPct = std::max(0.0, age / kBloomFrom);
        // Runs from 0 to 1 within Leaf. At half of kBloomFrom it is (9 - 5) / 8 = 0.5, as is the
        // height.
        if (look.growth == Growth::Leaf) look.statePct = (age - kLeavesFrom) / (kBudFrom - kLeavesFrom);
    }
    flower.object->setToolTipText(elapsed, lasts, kBloomFrom);
}

}  // namespace zantalia

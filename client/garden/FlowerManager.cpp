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
static constexpr std::size_t kRounds = 3;  // a third of the garden is painted at a time
// Seconds.
static constexpr double kLeavesFrom = kBloomFrom * 5 / 18, kBudFrom = kBloomFrom * 13 / 18, kWithersFor = 3600;

FlowerManager::FlowerManager(Condo& condo) : m_condo(&condo), m_factory(make<FlowerFactory>()) {
    flowersInBloom = 0;
    CanBuyFlowers::fBuyable = true;
    CacheSystemInfo::ensureSystemInfo();
    m_factory->listen("complete", this, &FlowerManager::onTimer);
    m_timer = make<Timer>(kUpdateEvery, 0, Listener(this, &FlowerManager::onTimer));
    m_timer->start();
    const Ref<WorldClientInterface>& world = condo.getWorldInterface();
    m_revealed = world->getRoom()->isRevealed();
    if (!m_revealed) world->listen(WorldEvent::REVEAL, this, &FlowerManager::onRoomReveal);
}

FlowerManager::~FlowerManager() = default;

void FlowerManager::destroy() {
    m_condo->getWorldInterface()->removeEventListener(WorldEvent::REVEAL, {this, &FlowerManager::onRoomReveal});
    m_timer = nullptr;
    m_flowers.clear();
    flowersInBloom = 0;
    CanBuyFlowers::fBuyable = false;
    m_condo = nullptr;
}

void FlowerManager::reset() {
    m_renderRound = 0;
    m_flowers.clear();
    flowersInBloom = 0;
    updateBuyable();
}

void FlowerManager::onRoomReveal() { m_revealed = true; }

bool FlowerManager::isMyCondo() const { return m_condo && CondoInfo::isMyCondo(); }
bool FlowerManager::isAtRest() const {
    return m_condo && m_condo->getMode() == Condo::kModeNormal && !m_condo->getEditor()->isEditing();
}

void FlowerManager::updateBuyable() { CanBuyFlowers::fBuyable = m_flowers.size() < MAX_FLOWERS; }

// --- coming and going ---

// A piece is placed again whenever it was moved.
bool FlowerManager::addFlower(const Ref<FlowerFurnitureObject>& flower) {
    const Ref<FurnitureItem> item = m_condo->getEditor()->getFurnitureItemForObject(flower.get());
    if (!item || std::ranges::find(m_flowers, flower, &Flower::object) != m_flowers.end()) return true;
    if (item->getState() == 0) {
        item->setState(std::uint32_t(FlowerCode::generateFlowerCode(item->m_itemID)));
        const double now = elapsedSince(0);
        if (!std::isnan(now)) item->m_timeAdded = now;
    }
    flower->look.type = FlowerCode::getTypeByItemID(item->m_itemID);
    flower->setState(std::int32_t(item->getState()));
    flower->setManager(this);
    m_flowers.push_back({flower, item});
    updateBuyable();
    m_condo->getInfoMessageHandler()->plantFlower(*item);
    update();
    return true;
}

void FlowerManager::removeFlower(FlowerFurnitureObject& flower) {
    const auto found = std::ranges::find(m_flowers, &flower, [](const Flower& one) { return one.object.get(); });
    if (found == m_flowers.end()) return;
    const Flower picked = *found;
    m_condo->getInfoMessageHandler()->deleteItems({picked.item});
    forgetFlower(flower);
    m_condo->forgetItem(picked.item);
    picked.object->destroy();
}

void FlowerManager::forgetFlower(const FlowerFurnitureObject& flower) {
    std::erase_if(m_flowers, [&](const Flower& one) { return one.object.get() == &flower; });
    updateBuyable();
}

// --- growing ---

void FlowerManager::onTimer() {
    if (m_revealed) update();
}

void FlowerManager::update() {
    if (!CacheSystemInfo::systeminfo()) return;
    updateBuyable();
    m_renderRound = (m_renderRound + 1) % kRounds;
    int blooming = 0;
    for (std::size_t i = 0; i < m_flowers.size(); ++i) {
        Flower& flower = m_flowers[i];
        const std::int32_t code = flower.object->look.code;
        if (const auto leaf = FlowerCode::getLeafHeadFromCode(code)) m_factory->ensurePiece(FlowerFactory::LEAF, *leaf);
        if (const auto head = FlowerCode::getFlowerHeadFromCode(code))
            m_factory->ensurePiece(FlowerFactory::HEAD, *head);
        m_factory->ensurePiece(FlowerFactory::BUD, FlowerCode::getBudFromType(flower.object->look.type));
        grow(flower);
        blooming += flower.object->look.growth == Growth::Bloom;
        const bool fTurn = m_first || i % kRounds == m_renderRound;
        if (fTurn || flower.object->hasNewPieces()) flower.object->drawFlower();
    }
    flowersInBloom = blooming;
    m_first = m_first && m_flowers.empty();
}

void FlowerManager::grow(Flower& flower) {
    FlowerLook& look = flower.object->look;
    const double elapsed = elapsedSince(flower.item->m_timeAdded), age = elapsed / 1000;
    const double lasts = flower.item->m_duration;
    look.hPct = look.statePct = 1;
    if (!(age < lasts + kWithersFor) || lasts == 0) {
        look.growth = Growth::Dead;
    } else if (age >= lasts) {
        look.growth = Growth::Wither;
    } else if (age >= kBloomFrom) {
        look.growth = Growth::Bloom;
    } else {
        look.growth = age >= kBudFrom ? Growth::Bud : age >= kLeavesFrom ? Growth::Leaf : Growth::Sprout;
        look.hPct = std::max(0.0, age / kBloomFrom);
        if (look.growth == Growth::Leaf) look.statePct = (age - kLeavesFrom) / (kBudFrom - kLeavesFrom);
    }
    flower.object->setToolTipText(elapsed, lasts, kBloomFrom);
}

}  // namespace zantalia

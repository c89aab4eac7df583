#include "client/garden/HatchlingManager.h"

#include "client/condo/Condo.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoInfoMessageHandler.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/diag/Output.h"
#include "client/garden/DialogHatchedRare.h"
#include "client/garden/DialogNestCapacity.h"
#include "client/garden/DialogNestShop.h"
#include "client/garden/EggShop.h"
#include "client/garden/FlowerManager.h"
#include "client/garden/Tutorial.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Pcache.h"
#include "client/model/RoomMessages.h"
#include "client/model/UIFlag.h"
#include "client/protocol/ClientSocket.h"
#include "client/rooms/Room.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

static constexpr double kUpdateEvery = 60000, kBetweenSounds = 8000;
static constexpr double kStillGarden = 5000, kSoonestAnimation = 1000, kLatestAnimation = 15000;
static constexpr double kTutorialAfter = 3000;
static constexpr int kFewNests = 3;
static constexpr Point kScoreAt{92, 42}, kStatsAt{390, 70};

std::set<int>& HatchlingManager::hatching() {
    static auto& ranks = *new std::set<int>;
    return ranks;
}
static const PlayerReset::Entry kForgetHatching([] { HatchlingManager::hatching().clear(); });

static Ref<FurnitureItem> withRank(const std::vector<Ref<FurnitureItem>>& items, int rank) {
    const auto found = std::ranges::find(items.rbegin(), items.rend(), rank, [](const auto& i) { return i->rank_; });
    return found == items.rend() ? nullptr : *found;
}

HatchlingManager::HatchlingManager(Condo& condo) : condo_(&condo), lastLook_(Clock::now()) {
    const Ref<WorldClientInterface>& world = condo.getWorldInterface();
    const Ref<Container> dialogs(condo.getUIParent());
    gameState_ = make<GameState>(world, dialogs);
    gameState_->listen("complete", this, &HatchlingManager::onGameState);
    gameState_->listen(GameState::CAPACITY_BOUGHT, this, [this] {
        if (condo_) condo_->requestFurniture();
    });
    CacheSystemInfo::ensureSystemInfo({this, [this](ParamsEnsureSystemInfo*) { updateStates(); }});
    CacheFriends::changed().registerObserver({this, &HatchlingManager::updateRights});
    updateTimer_ = make<Timer>(kUpdateEvery, 0, Listener(this, &HatchlingManager::updateStates));
    updateTimer_->start();
    stageGlobal()->listen("foreground", this, &HatchlingManager::updateStates);
    ClientSocket::addLostListener({this, &HatchlingManager::onLost});
    tutorial_ = garden::Tutorial::init(*dialogs);
    score_ = dialogs->addChild(make<HatchlingScore>());
    score_->setPosition(kScoreAt.x, kScoreAt.y);
    animationTimer_ = make<Timer>(2000, 1, Listener(this, &HatchlingManager::animateNests));
    animationTimer_->start();
    if (world->getRoom()->isRevealed()) {
        onRoomReveal();
    } else {
        world->listen(WorldEvent::REVEAL, this, &HatchlingManager::onRoomReveal);
    }
}

HatchlingManager::~HatchlingManager() = default;

void HatchlingManager::destroy() {
    condo_->getWorldInterface()->removeEventListener(WorldEvent::REVEAL, {this, &HatchlingManager::onRoomReveal});
    stageGlobal()->removeEventListener("foreground", {this, &HatchlingManager::updateStates});
    gameState_->destroy();
    updateTimer_ = animationTimer_ = tutorialTimer_ = nullptr;
    tutorial_->stop();
    DialogNestShop::leave();
    EggShop::disableBuyOnClick();
    condo_ = nullptr;
}

void HatchlingManager::showScore() { score_->update(gameState_->getScore()); }
void HatchlingManager::onGameState() {
    if (!condo_) return;
    endLeftHatches();
    showScore();
}

// Eggs wait for whoever is away, or looks at something else: then the server knows how long they still have.
void HatchlingManager::updateStates() {
    if (!condo_ || stageGlobal()->isInBackground() || ClientSocket::isAway(ClientSocket::kTypeInfo)) return;
    if (Clock::now() - lastLook_ > 1.5 * kUpdateEvery) return condo_->requestFurniture();
    lastLook_ = Clock::now();
    for (const Ref<Hatchling>& hatchling : activeHatchlings()) hatchling->updateState();
}

// --- what the home has ---

// The owner may become a friend while one looks at his garden.
void HatchlingManager::updateRights() {
    canHatch_ =
        CondoInfo::isMyCondo() || (standsHere(kFriendHatchItems) && CacheFriends::fMyFriend(CondoInfo::ownerID()));
    for (const Ref<Hatchling>& hatchling : activeHatchlings()) hatchling->setCanHatch(canHatch_);
}

void HatchlingManager::updateFurniture(const Items& items) {
    lastLook_ = Clock::now();
    gameState_->setCapacityUpgradeItem(nullptr);
    updateRights();
    Items nests, critters, eggs;
    bool fFromServer = false;
    for (const Ref<FurnitureItem>& item : items) {
        fFromServer = fFromServer || item->rank_ >= 0;
        const bool fHome = item->status_ == FurnitureItem::kHome;
        if (item->subtype_ == "pixi" || item->subtype_ == "hatc") critters.push_back(item);
        if (item->subtype_ == "egg") eggs.push_back(item);
        if (item->subtype_.empty()) gameState_->setCapacityUpgradeItem(item);
        if (!item->isNest()) continue;
        if (!fHome) item->setState(NestBehavior::kStateUnprepared);
        nests.push_back(item);
    }
    nests_ = std::move(nests);
    critters_ = critters;
    const bool fFirst = fFromServer && !listReceived_ && !ClientSocket::isAway(ClientSocket::kTypeInfo);
    listReceived_ = listReceived_ || fFirst;
    if (CondoInfo::isMyCondo()) {
        if (fFirst) checkIntegrity(nests_, critters, eggs);
        deleteRemoved();
    }
    if (fFirst) endLostHatches();
    for (const Ref<FurnitureItem>& item : nests_) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        if (!nest || !item->isFull()) continue;
        if (const Ref<FurnitureItem> critter = withRank(critters_, int(item->getState()))) {
            nest->addHatchling(critter, canHatch_);
        }
    }
    showScore();
}

bool HatchlingManager::standsHere(std::span<const int> helpers) const {
    return std::ranges::any_of(condo_->getFurniture(), [&](const Ref<FurnitureItem>& item) {
        return item->status_ == FurnitureItem::kHome && std::ranges::find(helpers, item->itemID_) != helpers.end();
    });
}

// What a lost connection left undone: eggs that became no critter, nests that name somebody who is gone.
void HatchlingManager::checkIntegrity(const Items& nests, const Items& critters, const Items& eggs) {
    Items candidates = eggs, claimed;
    candidates.insert(candidates.end(), critters.begin(), critters.end());
    const auto isClaimed = [&](const Ref<FurnitureItem>& one) {
        return std::ranges::find(claimed, one) != claimed.end();
    };
    const auto setState = [this](const FurnitureItem& nest, std::uint32_t state) {
        const_cast<FurnitureItem&>(nest).setState(state);
        if (const Ref<NestFurnitureObject> object = objectOf(nest)) object->setState(std::int32_t(state));
    };
    for (const Ref<FurnitureItem>& nest : nests) {
        if (nest->status_ != FurnitureItem::kHome) continue;
        nest->setRoom(CondoInfo::getCurrentRoom());
        if (nest->getState() == NestBehavior::kStatePurchasingEgg) setState(*nest, NestBehavior::kStatePrepared);
        if (!nest->isFull()) continue;
        const auto content = std::ranges::find(
            candidates, int(nest->getState()), [](const Ref<FurnitureItem>& item) { return item->rank_; });
        if (content == candidates.end() || isClaimed(*content)) {
            Output::trace(content == candidates.end() ? "found nest without egg/hatchling"
                                                      : "error, same hatchling in multiple nests");
            const Ref<NestFurnitureObject> object = content == candidates.end() ? objectOf(*nest) : nullptr;
            if (object && object->getHatchling()) object->nest().prepare();  // whoever still shows there
            setState(*nest, NestBehavior::kStatePrepared);
            continue;
        }
        claimed.push_back(*content);
        if ((*content)->subtype_ == "egg") combine(nest, **content);
    }
    for (const Ref<FurnitureItem>& egg : eggs) {
        if (isClaimed(egg)) continue;
        const auto free = std::ranges::find_if(nests, [](const Ref<FurnitureItem>& nest) {
            return nest->status_ == FurnitureItem::kHome && nest->getState() == NestBehavior::kStatePrepared;
        });
        if (free == nests.end()) break;
        setState(**free, std::uint32_t(egg->rank_));
        combine(*free, *egg);
        DialogNestShop::leave();  // he may be choosing another one for that nest
    }
    for (const Ref<FurnitureItem>& critter : critters) {
        if (!isClaimed(critter)) critter->setState(HatchlingState::kRemoved);
    }
}

void HatchlingManager::deleteRemoved() {
    Items removed;
    std::ranges::copy_if(critters_, std::back_inserter(removed), [](const Ref<FurnitureItem>& critter) {
        return critter->getState() == HatchlingState::kRemoved;
    });
    if (removed.empty()) return;
    condo_->getInfoMessageHandler()->deleteItems(removed);
    for (const Ref<FurnitureItem>& critter : removed) {
        std::erase(critters_, critter);
        condo_->forgetItem(critter);
    }
}

// A nest that is put away loses what was in it.
void HatchlingManager::updateItemStatus(FurnitureItem& item) {
    if (!item.isNest() || item.status_ == FurnitureItem::kHome) return;
    item.setState(NestBehavior::kStateUnprepared);
    if (const Ref<NestFurnitureObject> nest = objectOf(item)) removeNest(*nest);
    tutorial_->missNest();
}

// --- nests ---

Ref<NestFurnitureObject> HatchlingManager::objectOf(const FurnitureItem& nest) const {
    return Ref<NestFurnitureObject>(
        dynamic_cast<NestFurnitureObject*>(condo_->getEditor()->getFurnitureObjectForItem(nest)));
}

Ref<FurnitureItem> HatchlingManager::nestWith(int rank) const {
    const auto found =
        std::ranges::find(nests_, std::uint32_t(rank), [](const auto& nest) { return nest->getState(); });
    return found == nests_.end() ? nullptr : *found;
}

std::vector<Ref<Hatchling>> HatchlingManager::activeHatchlings() const {
    std::vector<Ref<Hatchling>> all;
    if (!condo_) return all;
    for (const Ref<FurnitureItem>& item : nests_) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        if (nest && nest->getHatchling()) all.push_back(nest->getHatchling());
    }
    return all;
}

int HatchlingManager::getNumPlacedNests() const {
    return int(std::ranges::count(nests_, FurnitureItem::kHome, [](const auto& nest) { return nest->status_; }));
}

int HatchlingManager::getNumPreparedNests() const {
    return int(std::ranges::count_if(nests_, [this](const Ref<FurnitureItem>& item) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        return item->status_ == FurnitureItem::kHome && nest && nest->getState() == NestBehavior::kStatePrepared;
    }));
}

bool HatchlingManager::canAddNest(const FurnitureItem& nest) {
    const int capacity = gameState_->getNestCapacity();
    if (!CondoInfo::isMyCondo() || capacity == 0) return true;
    const bool fKnown = std::ranges::any_of(nests_, [&](const auto& one) { return one->rank_ == nest.rank_; });
    const int placed = getNumPlacedNests();
    if (fKnown) return placed <= capacity;
    nests_.emplace_back(const_cast<FurnitureItem*>(&nest));
    return placed < capacity;
}

bool HatchlingManager::addNest(const Ref<NestFurnitureObject>& nest) {
    const Ref<FurnitureItem> item = condo_->getEditor()->getFurnitureItemForObject(nest.get());
    if (!item) return true;
    if (!canAddNest(*item)) {
        constexpr int kBelowQuestions = 500;
        const auto box = make<DialogNestCapacity>(false, gameState_);
        box->setName("popup");  // the home takes it away before the next one
        box->show(condo_->getUIParent(), 495, kBelowQuestions);
        return false;
    }
    listenToNest(*nest, true);
    addHatchlingToNest(*nest);
    endLeftHatches();
    return true;
}

void HatchlingManager::listenToNest(NestFurnitureObject& nest, bool fOn) {
    for (const char* type : {HatchlingEvent::ADD_EGG_TO_NEST, HatchlingEvent::SELL, HatchlingEvent::HATCH,
                             HatchlingEvent::BUY, HatchlingEvent::BUY_CLICK, HatchlingEvent::PREPARE_CLICK}) {
        const Listener listener(this, &HatchlingManager::handleHatchlingEvent);
        fOn ? nest.addEventListener(type, listener) : nest.removeEventListener(type, listener);
    }
}

void HatchlingManager::removeNest(NestFurnitureObject& nest) {
    nest.setState(NestBehavior::kStateUnprepared);
    listenToNest(nest, false);
}

bool HatchlingManager::addHatchlingToNest(NestFurnitureObject& nest) {
    const Ref<FurnitureItem> critter = withRank(critters_, nest.getState());
    return critter && nest.addHatchling(critter, canHatch_);
}

// The nest changes in the piece and in its record, which the next list would bring back otherwise.
void HatchlingManager::setNestState(NestFurnitureObject& nest, int state) {
    nest.setState(state);
    nest.dispatchEvent(FurnitureEvent(&nest, state));
}

void HatchlingManager::combine(const Ref<FurnitureItem>& nest, const FurnitureItem& egg) {
    nestQueue_.push_back(nest);
    condo_->getInfoMessageHandler()->combineNestEgg(*nest, egg, FlowerManager::flowersInBloom);
}

// Eggs and nests may have become something that nobody has told: the next list is looked through as the first one was.
void HatchlingManager::onLost(const std::string& connectionType) {
    if (!condo_ || !listReceived_ || connectionType != ClientSocket::kTypeInfo) return;
    nestQueue_.clear();
    listReceived_ = false;
    condo_->requestFurniture();
}

void HatchlingManager::endLostHatches() {
    for (const Ref<Hatchling>& egg : activeHatchlings()) {
        const Ref<FurnitureItem> critter = withRank(critters_, egg->getRank());
        if (!critter || !hatching().contains(egg->getRank())) continue;
        completeHatch(egg->getRank(), critter->getState() == HatchlingState::kHatched ? 0 : 1);
    }
}

// The player was out of the garden before he heard that these had hatched.
void HatchlingManager::endLeftHatches() {
    if (!gameState_->isKnown()) return;
    for (const Ref<Hatchling>& one : activeHatchlings()) {
        const bool fHatched = one->getState() == HatchlingState::kHatched;
        if (fHatched && hatching().contains(one->getRank())) completeHatch(one->getRank(), 0);
    }
}

// --- the server's answers ---

void HatchlingManager::createHatchling(int status, int, int rank) {
    if (nestQueue_.empty()) return;
    const Ref<FurnitureItem> item = nestQueue_.front();
    nestQueue_.pop_front();
    const Ref<NestFurnitureObject> nest = objectOf(*item);
    if (!nest) return Output::trace("create hatchling called but no nestObject");
    if (status != 0) {
        Output::error("combine nest+egg error " + std::to_string(status));
        nest->nest().cancelPurchase();
        return setNestState(*nest, NestBehavior::kStatePrepared);
    }
    setNestState(*nest, rank);
    if (addHatchlingToNest(*nest)) return;
    Output::info("hatchling not found, update furniture");
    condo_->requestFurniture();
}

void HatchlingManager::completeHatch(int rank, int status) {
    const bool fAsked = hatching().erase(rank) > 0;
    const Ref<FurnitureItem> item = nestWith(rank);
    if (!item) return Output::error("nest not found for hatchling " + std::to_string(rank));
    const Ref<NestFurnitureObject> nest = objectOf(*item);
    const Ref<Hatchling> hatchling = nest ? nest->getHatchling() : nullptr;
    // News of the moment in which the connection broke come twice.
    if (hatchling && !fAsked && hatchling->getItem()->getState() == HatchlingState::kHatched) return;
    if (hatchling) {
        hatchling->hatch(status == 0);
        if (status == 0) {
            gameState_->eggHatched(*hatchling);
            if (CondoInfo::isMyCondo() && getRarityType(*hatchling->getItem()) == GameState::kTypeMutant) {
                const auto dialog = make<DialogHatchedRare>(hatchling);
                condo_->getUIParent()->addChild(dialog);
                dialog->setPosition(Point{495, 658});
            }
            condo_->updateFurniture(true);
            nest->updateCursor();
            const std::string sound = gameState_->getSound(hatchling->getEggItemID());
            if (!sound.empty()) condo_->getWorldInterface()->playSound(sound);
        } else {
            condo_->requestFurniture();  // somebody else may have been quicker
        }
    } else {
        Output::error("ERROR: completeHatch no hatchling?");
        if (nest) setNestState(*nest, NestBehavior::kStateUnprepared);
    }
    showScore();
}

// --- a garden that lives ---

void HatchlingManager::animateNests() {
    std::vector<Ref<NestFurnitureObject>> lively;
    for (const Ref<FurnitureItem>& item : nests_) {
        const Ref<NestFurnitureObject> nest = objectOf(*item);
        if (nest && nest->getLevel() >= NestBehavior::kAnimatedLevel) lively.push_back(nest);
    }
    if (!lively.empty()) {
        const Ref<NestFurnitureObject>& nest = Chance::oneOf(lively);
        if (!nest->isUnprepared()) nest->playAnimation(false, true);
    }
    if (Clock::now() - lastSound_ > kBetweenSounds) {
        lastSound_ = Clock::now();
        auto critters = activeHatchlings();
        std::erase_if(critters, [](const auto& one) { return one->getState() != HatchlingState::kHatched; });
        if (!critters.empty()) {
            const Ref<Hatchling>& one = Chance::oneOf(critters);
            const std::string sound = gameState_->getSound(one->getEggItemID());
            if (!sound.empty()) condo_->getWorldInterface()->playSound(sound);
        }
    }
    animationTimer_->reset();
    animationTimer_->setDelay(
        lively.empty() ? kStillGarden : kSoonestAnimation + Chance::part() * kLatestAnimation / double(lively.size()));
    animationTimer_->start();
}

// --- the first time ---

void HatchlingManager::onRoomReveal() {
    if (!CondoInfo::isMyCondo()) return;
    tutorialTimer_ = make<Timer>(kTutorialAfter, 1, Listener(this, &HatchlingManager::startTutorial));
    tutorialTimer_->start();
}

void HatchlingManager::startTutorial() {
    if (tutorial_->getState() != garden::Tutorial::kStateNotStarted || gameState_->getLevel() >= 2 ||
        getNumPlacedNests() >= kFewNests || UIFlag::HatchlingTutorialFinished.fEnabled()) {
        return;
    }
    condo_->enableToolbar(false);
    tutorial_->listen("close", this, [this] {
        if (!condo_ || !condo_->getEditor()) return;  // on the way out
        condo_->enableToolbar(true);
        for (const Ref<Hatchling>& egg : activeHatchlings()) egg->hurry(false);
    });
    tutorial_->listen("complete", this, &HatchlingManager::finishTutorial);
    tutorial_->start(gameState_->priceOfFirst());
}

void HatchlingManager::finishTutorial() { UIFlag::HatchlingTutorialFinished.setFEnabled(true); }

void HatchlingManager::showStats() {
    condo_->toggleWindow("critterBook", [this] { return gameState_->getStatsDialog(); }, kStatsAt);
}

// --- for developers ---

bool HatchlingManager::doCheat(const std::string& command) {
    if (command.starts_with("stats")) {
        showStats();
        return true;
    }
    if (!CondoInfo::isMyCondo()) return false;
    if (command.starts_with("unlock"))
        gameState_->unlockEgg(std::atoi(command.c_str() + std::min<std::size_t>(7, command.size())));
    if (!command.starts_with("exp")) return false;
    const std::string rest = command.substr(std::min<std::size_t>(4, command.size()));
    if (rest == "reset") {
        gameState_->reset();
    } else {
        gameState_->addExp(std::atoi(rest.c_str()));
        showScore();
    }
    const RoomChat line{
        CondoInfo::ownerID(),
        "EXP: " + std::to_string(gameState_->getExp()) + "\nLVL: " + std::to_string(gameState_->getLevel())};
    condo_->getWorldInterface()->keep(MsgTag::kTagMessageChat, line);
    return true;
}

}  // namespace zantalia
